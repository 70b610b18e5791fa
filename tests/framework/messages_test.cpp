/*
 * Opens message popups, presses their buttons and reads the labels back. The fixture loads the
 * main scene; Shown and Press find labels and buttons by name, so the names in the popup's
 * template must stay as they are here. Besides the texts, the tests check the language, the logged
 * events and the place of the close button.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo {

class MessagesTest : public testing::Test {
 protected:
  MessagesTest() { player.LoadScene("TestMain"); }
  static std::string Shown(const char* label) {
    Ref<SceneObject> found = FindObject(label);
    // A label that isn't found reads as empty, just like one without text.
    return found ? found->Get<Label>()->text : "";
  }
  void Press(const char* button) {
    player.Wait(0.4f);
    player.Tap(FindObject(button)->Get<ButtonScale>());
  }
  Player player;
};

TEST_F(MessagesTest, TheActionMayLeadToTheNextMessage) {
  // The action opens the second message while the first is being left, and closing the first must
  // not take the second along.
  PopUp_MessageInfo::Activate(MessageInfoType::NoInternet, "fairy_tales", [] {
    PopUp_MessageInfo::Activate(MessageInfoType::SomethingWentWrong, "fairy_tales", {}, "Timed out");
  });
  EXPECT_EQ(Shown("Header"), "No internet connection");
  EXPECT_EQ(Shown("Error"), "");
  Press("Submit");
  EXPECT_EQ(Shown("Header"), "Something went wrong");
  EXPECT_EQ(Shown("Error"), "Error: Timed out");
  // The message is open at this moment, so its text has to change in place.
  LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName("de"));
  EXPECT_EQ(Shown("Info"), "Bitte gleich noch einmal versuchen.");
  Press("Close");
  EXPECT_FALSE(FindFirst<PopUp_MessageInfo>());

  player.Wait(1);
  std::string events;
  Files::Read("cloud/events.jsonl", events);
  size_t at = 0;
  for (auto name : {"no_internet_show", "no_internet_close", "error_show", "error_close"}) {
    // Each search begins where the last one ended, so the events must stand in this order; once
    // one is missing, those after it fail too.
    at = events.find(std::string("{\"event\":\"") + name + R"(","parameters":{"bid":"fairy_tales"})", at);
    EXPECT_NE(at, std::string::npos) << name;
  }
  PopUp_MessageInfo::Activate("TEXT_WELL_DONE");
  EXPECT_EQ(Shown("Error"), "") << "that was another message's";
}

TEST_F(MessagesTest, WithoutAStorePageAnUpdateIsOnlyAskedFor) {
  PopUp_MessageInfo::Activate(MessageInfoType::UpdateApp, "auto");
  EXPECT_EQ(Shown("Info"), "Please update the app in the Play Store to go on.");
  EXPECT_FALSE(FindObject("Submit"));

  PopUp_MessageInfo::Activate("TEXT_WELL_DONE");
  EXPECT_EQ(Shown("Info"), "Well done!");
}

TEST_F(MessagesTest, CanBeClosedOnAnUprightScreen) {
  Device::SetScreenOrientation(Orientation::Portrait);
  Screen::SetSize(324, 720);
  player.Step();
  PopUp_MessageInfo::Activate(MessageInfoType::UpdateApp, "auto");
  player.Wait(0.4f);
  Rect button = FindObject("Close")->Get<Image>()->WorldBounds();
  // The part of the button within the view is as wide as the button, so nothing is cut off at the
  // sides.
  EXPECT_NEAR(button.Intersection(Camera::Main()->View()).width, button.width, 0.01f);
}

}  // namespace lumo
