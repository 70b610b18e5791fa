#include "account/sign_in/deep_link_listener.h"

#include "engine/core/strings.h"
#include "framework/core/application_config.h"

namespace lumo {

REGISTER_TYPE(RegistrationDeepLinkListener)

static constexpr const char* kWaitingSince = "RegistrationPendingSince";  // the boot's id and its seconds

void RegistrationDeepLinkListener::BeginWaiting() {
  Preferences::SetString(kWaitingSince, Time::BootId() + " " + std::to_string(Time::SinceBoot()));
  Preferences::Save();
}

void RegistrationDeepLinkListener::EndWaiting() {
  if (!Preferences::Has(kWaitingSince)) return;
  Preferences::Delete(kWaitingSince);
  Preferences::Save();
}

// A sign-in that was abandoned must not leave the door open, and the device's date can be set.
static bool IsWaiting() {
  constexpr double longest = 15 * 60;
  std::string since = Preferences::GetString(kWaitingSince), boot = Time::BootId() + " ";
  if (!since.starts_with(boot)) return false;
  std::optional<double> began = ParseNumber<double>(std::string_view(since).substr(boot.size()));
  return began && Time::SinceBoot() - *began < longest;
}

// None unless the mark stands exactly once.
static std::optional<std::string> Behind(const std::string& link, std::string_view mark) {
  size_t at = link.find(mark);
  if (at == std::string::npos || at != link.rfind(mark)) return {};
  return link.substr(at + mark.size());
}

void RegistrationDeepLinkListener::Listen() {
  DeviceServices::OnLinkOpened().Add(this, &RegistrationDeepLinkListener::OnLink);
  std::string link = DeviceServices::LaunchLink();
  if (link.empty()) EndWaiting();  // whoever opens the app by hand has left the browser
  OnLink(link);
}

void RegistrationDeepLinkListener::OnLink(std::string link) {
  bool isDone = link.find("loginDone") != std::string::npos;
  if (!isDone && link.find("loginFail") == std::string::npos) return;
  std::string scheme = ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->GetBundleID() + "://";
  if (!link.starts_with(scheme) || !IsWaiting()) return Log::Warning("A sign-in link that nobody waits for is ignored");

  std::optional<std::string> value = Behind(link, isDone ? "token=" : "error=");
  if (!value) {
    std::string harmless = link.substr(0, link.find("token="));
    return Log::Warning(isDone ? "Unable To Parse Login Done Url" : "Unable To Parse Login Fail Url " + harmless);
  }
  EndWaiting();
  (isDone ? Callback_OnDeepLinkLoginDone : Callback_OnDeepLinkLoginFail).Raise(*value);
}

}  // namespace lumo
