#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "toolkit/interaction/showcase.h"

namespace lumo {

using LumoInteractions::InteractionMessage;
using Item = Ref<LumoInteractions::InteractableItemBase>;

class InteractionTest : public testing::Test {
 protected:
  void Listen(const Ref<LumoInteractions::InteractionControllerBase>& controller) {
    controller->ActionEvent.Add([this](InteractionMessage message, Item item, Item target) {
      if (message == InteractionMessage::HIGHLIGHT || message == InteractionMessage::HIGHLIGHT_OFF) return;
      told.push_back(std::string(EnumName(message)) + " " + (item ? item->Name() : "-") + " " +
                     (target ? target->Name() : "-"));
    });
  }
  std::vector<std::string> Told() { return std::exchange(told, {}); }

  Player player;
  std::vector<std::string> told;
};

using Lines = std::vector<std::string>;

TEST_F(InteractionTest, AFlickedLetterStaysUnderTheFinger) {
  ASSERT_TRUE(player.LoadScene("InteractionShowcase"));
  player.Wait(2);
  Listen(FindFirst<LumoInteractions::DragController>());
  player.Drag(FindObject("Letter 1")->transform->Find("Content"),
              FindObject("Picture 1")->transform->Find("Content/Slot"), 0.03f);
  EXPECT_EQ(Told(), (Lines{"DRAG_BEGIN Letter 1 -", "CORRECT Letter 1 Picture 1"}));
}

TEST_F(InteractionTest, LettersAreDraggedOntoTheirThings) {
  ASSERT_TRUE(player.LoadScene("InteractionShowcase"));
  player.Wait(2);
  auto controller = FindFirst<LumoInteractions::DragController>();
  Listen(controller);
  bool complete = false;
  FindFirst<GameStageBase_Showcase>()->OnCompleteEvent.Add([&] { complete = true; });
  auto letter = [](int i) { return FindObject("Letter " + std::to_string(i))->transform->Find("Content"); };
  auto slot = [](int i) { return FindObject("Picture " + std::to_string(i))->transform->Find("Content/Slot"); };

  Vec2 home = letter(1)->Position();
  player.Drag(letter(1), slot(2));
  EXPECT_EQ(Told(), (Lines{"DRAG_BEGIN Letter 1 -", "WRONG Letter 1 Picture 2"}));
  player.Drag(letter(2), slot(2));
  EXPECT_EQ(Told(), Lines{}) << "nothing else moves before the game has answered";
  player.Wait(1);
  EXPECT_LT(Distance(letter(1)->Position(), home), 0.01f);
  EXPECT_TRUE(player.Heard("fx_wrong7"));

  player.Drag(home, {0, 7});
  EXPECT_EQ(Told(), (Lines{"DRAG_BEGIN Letter 1 -", "WRONG Letter 1 -"}));
  player.Wait(1);
  controller->GetHelp();
  EXPECT_EQ(Told(), Lines{"HELP Letter 1 Picture 1"});

  for (int i = 1; i <= 3; ++i) {
    player.Drag(letter(i), slot(i));
    std::string which = " Letter " + std::to_string(i);
    EXPECT_EQ(Told(), (Lines{"DRAG_BEGIN" + which + " -", "CORRECT" + which + " Picture " + std::to_string(i)}));
    player.Wait(0.6f);
    EXPECT_LT(Distance(letter(i)->Position(), slot(i)->Position()), 0.01f);
  }
  EXPECT_EQ(Told(), Lines{"FINISH Letter 3 Picture 3"});
  EXPECT_TRUE(complete);
  controller->GetHelp();
  EXPECT_EQ(Told(), Lines{"HELP - -"});
  EXPECT_TRUE(player.errors.empty() && player.warnings.empty());
}

TEST_F(InteractionTest, RightThingsAreTapped) {
  ASSERT_TRUE(player.LoadScene("TapStage"));
  auto stage = FindFirst<TapGameStage_Showcase>();
  auto controller = FindFirst<LumoInteractions::TapController>();
  stage->Init();
  Listen(controller);
  stage->SetData({"True", "true", "True"}, 2);
  stage->Show(nullptr);
  player.Wait(0.1f);

  struct Case {
    const char* name;
    float x;
    Lines told;
  } cases[] = {
      {"beside them", 2, {}},
      {"the wrong one", 0, {"WRONG Thing 2 -"}},
      {"the right one", -4, {"CORRECT Thing 1 -"}},
      {"one that is done", -4, {}},
      {"the last one", 4, {"CORRECT Thing 3 -"}},
      {"after the end", 0, {"FINISH Thing 3 -"}},
  };
  for (auto& each : cases) {
    player.Tap(Vec2{each.x, 0});
    EXPECT_EQ(Told(), each.told) << each.name;
    player.Wait(0.3f);
  }
}

}  // namespace lumo
