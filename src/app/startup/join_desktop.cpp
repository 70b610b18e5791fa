/*
 * Dresses the window and keeps a desktop entry for the running edition, both with the same decoded
 * picture. The window and the open button get their texts now and again at each change of
 * language, while the entry is handed to a worker once.
 */
#include "app/startup/join_desktop.h"

#include "engine/device/desktop_entry.h"
#include "engine/device/notifications.h"
#include "engine/draw/picture.h"
#include "engine/window/window.h"
#include "framework/core/application_config.h"

namespace lumo {

void JoinDesktop(const std::vector<std::string>& program) {
  static constexpr char icon[] = "device/icon.png";
  Ref<ApplicationConfig> edition = ApplicationConfigProvider::DefaultInstance()->CurrentConfig();
  DesktopEntry entry{edition->GetBundleID(), edition->DisplayName(), Texts::Get("TEXT_APP_INFO"),
                     Files::DataFolder() + "/" + icon, program};
  const Pixels picture = Pixels::Decode(Assets::ReadFile("sprites/" + edition->AppDisplayIcon()->name + ".webp"));
  // The lambda holds copies, because the worker may run it after JoinDesktop has returned.
  auto keep = [entry, picture] {
    Files::Write(icon, picture.ToPng());
    KeepDesktopEntry(entry);
  };
  auto dress = [edition, picture] { DressWindow(edition->DisplayName(), picture); };
  dress();
  Texts::OnLanguageChanged().Add(dress);
  App::OnWorker(keep, {});
  auto nameButton = [] { NameOpenButton(Texts::Get("TEXT_PLAY")); };
  nameButton();
  Texts::OnLanguageChanged().Add(nameButton);
  CallOnDesktop(program);
}

}  // namespace lumo
