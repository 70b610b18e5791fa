#pragma once

#include "app/catalogue/module_view_data.h"
#include "app/scenes/scene_base.h"
#include "framework/core/server/abstract_user_data.h"

// What the start-up and the lobbies call and the app doesn't have yet. Each answers as if there were nothing to show or
// do. What gets built leaves this file.

namespace lumo {

// The mini-games edition's own lobby.
class SceneMapGrid : public SceneBase {
  FIELDS(SceneBase)
  void UpdateMainLobbyUI() {}
  void DoAnimation() {}
};

// Parents can't sign in.
class NobodySignedIn : public AbstractUserData {
  FIELDS(AbstractUserData)
 public:
  bool isUserSignedIn() const override { return false; }
  std::string userEmail() const override { return ""; }
  std::string userName() const override { return ""; }
  std::string userID() const override { return ""; }
  std::string rawToken() const override { return ""; }
  STimeSpan tokenExpiresIn() const override { return {}; }
  bool GetRawUserToken(std::string& rawUserToken) const override {
    rawUserToken.clear();
    return false;
  }
};

// The settings pop-up, once there, tells AppPopUpController::OnSettingsPopUpClose when it closes.
struct NotThereYet {
  static void SuggestNewGames(bool playAudio, Callback<bool, Ref<ModuleViewData>> hidden) { hidden(false, nullptr); }
  static bool CanShowCommunityPopup() { return false; }
  static void ShowCommunityPopup() {}
  static void ShowRegistration(const std::string& sender) {}
};

}  // namespace lumo
