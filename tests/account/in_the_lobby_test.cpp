/*
 * Starts the Main scene with a test catalogue and follows two paths through it: from the
 * suggestion of a new game into the lobby of its module, and from the sea lobby into the settings
 * above it. Both wait for a lobby or a text to appear instead of counting frames.
 */
#include "../app/test_catalogue.h"
#include "account/promotion/new_game_popup.h"
#include "account/settings/settings_pop_up.h"
#include "app/grid_lobby/grid_lobby_controller.h"
#include "app/sea_lobby/sea_lobby.h"
#include "framework/core/application_session_info.h"
#include "parent.h"

// The pop-ups within the whole app.

namespace lumo {

class ParentInTheLobby : public testing::Test, protected Parent {
 protected:
  ParentInTheLobby() {
    UseTestCatalogue();
    DeclineTheInvitation();
    player.LoadScene("Main");
  }
  template <class T>
  static bool IsOpen() {
    // The search takes in hidden objects too, so a lobby that is found need not be open.
    Ref<T> lobby = FindFirst<T>(true);
    return lobby && lobby->IsActivated();
  }
};

TEST_F(ParentInTheLobby, OnTheSecondDayASuggestionLeadsToItsModule) {
  // The count of played days starts at zero, so 1 is the second day.
  ApplicationSessionInfo::PlayedDayCount = 1;
  PopupManager::GetPopup<NewGamePopupController>([](Ref<NewGamePopupController> popup) {
    Set(popup->GetInChildren<NewGamePopupPanel>(true), R"({"_moduleIdentifier": "TestNumbersView"})");
  });
  ASSERT_TRUE(player.WaitUntil([] { return Sees("A new game!"); }, 40));
  Press("Play");
  EXPECT_TRUE(player.WaitUntil(IsOpen<GridLobbyController>));
  EXPECT_THAT(Events(), testing::Contains(testing::StartsWith("click_suggested_game")));
}

TEST_F(ParentInTheLobby, TheSeaRestsBehindTheSettingsAndAWildChildBreaksNothingThere) {
  ASSERT_TRUE(player.WaitUntil(IsOpen<SeaLobby>, 40));
  player.Wait(5);
  SettingsPopUp::Activate();
  Ref<LobbyIcon> icon = FindFirst<LobbyIcon>();
  float before = icon->Position().x;
  player.Drag(Vec2{12, 0}, Vec2{-12, 0});
  player.Drag(Vec2{-12, -1}, Vec2{-10, -1});
  // The drags cross up to 24 units, so 0.3 leaves room for a slight drift but not for scrolling.
  EXPECT_NEAR(icon->Position().x, before, 0.3f);

  player.errors.clear();
  // Fixed seeds make a failure repeatable. The settings are opened anew each round, and the loop
  // ends early once the play has left the sea.
  for (uint64_t seed = 1; seed <= 10 && IsOpen<SeaLobby>(); ++seed) {
    SettingsPopUp::Activate();
    player.PlayWildly(1.5f, seed);
  }
  EXPECT_THAT(player.errors, testing::IsEmpty());
}

}  // namespace lumo
