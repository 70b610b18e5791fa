#include <gtest/gtest.h>

#include "modules/occupations/character_scene.h"
#include "modules/occupations/occupations_controller.h"
#include "modules/occupations/occupations_lobby.h"
#include "modules/occupations/play_scene.h"
#include "play/visitor.h"

namespace lumo::Occupations {
namespace {

Ref<PlaySceneUiObject> OfferedTool() {
  auto bar = FindFirst<PlaySceneObjectsPanel>();
  Ref<PlaySceneUiObject> tool = bar ? bar->GetCurrentObject() : nullptr;
  return tool && tool->CanDrag() && tool->Position().x < Camera::Main()->View().Max().x - 1.8f ? tool : nullptr;
}

void LearnTheTrade(Child& child) {
  if (OccupationsSceneLoader::IsChanging()) return;
  if (auto button = FindObject("MeetTheTrades")) return child.Tap(button);
  if (auto lobby = FindFirst<OccupationsLobby>())
    return child.Tap(Vec2(lobby->SelectedCharacter()->Position()) + Vec2{0, 3});
  if (auto tool = OfferedTool()) return child.Drag(tool, FindFirst<PlayGameManager>()->SilhouetteOf(*tool));
  auto tools = FindAll<CharacterSceneObject>();
  if (std::ranges::any_of(tools, [](auto& tool) { return tool->IsDescribing(); })) return;
  for (auto& tool : tools)
    if (!tool->HasFinishedDescription) return child.Tap(tool);
}

void Leave(Child& child) {
  Ref<SceneObject> close = FindObject("CloseFinish");
  auto controller = FindFirst<OccupationsController>();
  if (close)
    child.Tap(close, Child::kFreeFinger);
  else if (controller)
    child.Tap(controller->ExitButton()->GetInChildren<ButtonScale>(true), Child::kFreeFinger);
}

std::vector<Ref<SceneObject>> WaysOut() {
  return {FindObject("CloseFinish"), FindObject("Back"), FindObject("Back track"), FindObject("ToAllTrades")};
}

HOW_TO_PLAY(OccupationsController, {.move = LearnTheTrade,
                                    .isDone = [](Child&) { return static_cast<bool>(FindFirst<FinishScreen>()); },
                                    .waysOut = WaysOut,
                                    .leave = Leave})

class Trade : public testing::Test {
 protected:
  Trade() { child.Open(); }
  template <class T>
  bool Reaches() {
    return child.IdleUntil([] { return FindFirst<T>() && !OccupationsSceneLoader::IsChanging(); });
  }
  std::vector<Ref<CharacterSceneObject>> Tools() {
    child.IdleUntil([] { return static_cast<bool>(FindFirst<PlayButtonMovement>()); });
    child.Idle(1);
    return FindAll<CharacterSceneObject>();
  }
  Ref<PlaySceneUiObject> GoToWork() {
    Tools();
    child.Tap(FindFirst<PlayButtonMovement>());
    child.IdleUntil([] { return static_cast<bool>(OfferedTool()); });
    child.Idle(0.5f);
    return OfferedTool();
  }
  Visitor child{{.module = "Occupations", .tile = "OccupationCook", .controller = "OccupationsController"}, kTablet};
};

TEST_F(Trade, ATapOnTheCharacterSkipsTheIntroduction) {
  child.Idle(1.5f);
  child.Tap(Vec2(FindFirst<CharacterSpineAnimator>()->Position()) + Vec2{0, 4});
  EXPECT_EQ(Tools().size(), 4u);
  EXPECT_FALSE(child.Heard(Trades::Selected()->clipName));
  EXPECT_EQ(Preferences::GetString("selected_character"), "2");
  EXPECT_EQ(Preferences::GetString("selected_character_gender"), "2");
}

TEST_F(Trade, BackDuringTheLastDescriptionLeadsToTheRowWhereAnotherIsChosen) {
  auto tools = Tools();
  for (auto& tool : tools) {
    child.Tap(tool);
    child.Idle(tool == tools.back() ? 1 : 7);
    EXPECT_TRUE(child.Heard(tool->info.descriptionClipName));
  }
  child.Tap(FindObject("Back"));
  ASSERT_TRUE(Reaches<OccupationsLobby>());
  EXPECT_FALSE(Scenes::IsLoaded(kPlayScene));

  child.Drag(Vec2{3, 6}, Vec2{-3, 6});
  child.Tap(Vec2{0, -2});
  ASSERT_TRUE(Reaches<CharacterScene>());
  EXPECT_EQ(Trades::Selected()->_type, CharacterType::Farmer);
  child.Leave();  // with the row still loaded below
}

TEST_F(Trade, AnInterruptedDescriptionDoesNotCount) {
  auto tools = Tools();
  child.Tap(tools[0]);
  child.Idle(1);
  child.Tap(tools[1]);
  child.Idle(7);
  EXPECT_FALSE(tools[0]->HasFinishedDescription);
  EXPECT_TRUE(tools[1]->HasFinishedDescription);
}

TEST_F(Trade, AToolOnAnotherSilhouetteGoesBack) {
  Ref<PlaySceneUiObject> tool = GoToWork();
  Vec3 home = tool->Position();
  auto silhouettes = FindAll<PlayPlaceholderObject>();
  child.Drag(tool, silhouettes.at(tool->id == 0 ? 3 : 0));
  child.Idle(2.5f);
  EXPECT_TRUE(child.Heard("fx_tx_try_again"));
  EXPECT_EQ(OfferedTool(), tool);
  EXPECT_NEAR(tool->Position().x, home.x, 0.01f);
}

TEST_F(Trade, BothSwipesLeadAwayFromWork) {
  GoToWork();
  Vec2 handle = FindFirst<SwipeBackButton>()->Position();
  child.Drag(handle, handle - Vec2{2.5f, 0});
  ASSERT_TRUE(Reaches<CharacterScene>());
  GoToWork();
  child.Drag(FindObject("TradesKnob"), FindObject("TradesEnd"));
  EXPECT_TRUE(Reaches<OccupationsLobby>());
  EXPECT_FALSE(Scenes::IsLoaded(kPlayScene));
}

TEST_F(Trade, BackButtonsLeadFromWorkToTheFrontPageWhoseButtonOpensTheRow) {
  GoToWork();
  child.Tap(FindObject("Back"));
  ASSERT_TRUE(Reaches<CharacterScene>());
  child.Tap(FindObject("Back"));
  ASSERT_TRUE(Reaches<OccupationsLobby>());
  child.Tap(FindObject("Back"));
  ASSERT_TRUE(Reaches<MainSceneUIHandler>());
  EXPECT_FALSE(Scenes::IsLoaded(kLobbyScene));
  child.Tap(FindObject("MeetTheTrades"));
  ASSERT_TRUE(Reaches<OccupationsLobby>());
  EXPECT_FALSE(FindFirst<MainSceneUIHandler>());

  child.Drag(Vec2{1, -2}, Vec2{-1, -2});  // on the one in the middle, and yet no tap
  child.Idle(1);
  EXPECT_FALSE(Scenes::IsLoaded(kCharacterScene));
  child.Leave();
}

TEST_F(Trade, AnEffectIsUsedAgainOnceItIsOver) {
  auto request = [] { return EventController::OnRequestVfx.TriggerEvent(VfxName::StarYellow).at(0); };
  Ref<VfxObject> first = request();
  first->Initialize(0, false, 0.5f, "Default");
  EXPECT_NE(request(), first);
  child.Idle(1);
  EXPECT_EQ(request(), first);
  child.Leave();
}

TEST_F(Trade, TheFinishScreenOpensAnotherTrade) {
  child.PlayToTheEnd();
  child.Idle(3);
  child.Tap(FindObject("Others")->GetInChildren<ButtonScale>());
  ASSERT_TRUE(Reaches<CharacterScene>());
  EXPECT_NE(Trades::Selected()->_type, CharacterType::Cook);
  child.Leave();
}

TEST_F(Trade, LeavingWhileASceneLoadsLeavesNothing) {
  OccupationsSceneLoader::ChangeScene({kCharacterScene}, kPlayScene);
  OccupationsSceneLoader::GoToLobby();  // refused
  ASSERT_TRUE(child.WaitUntil([] { return !Scenes::IsLoaded(kCharacterScene); }));
  child.Step();
  FindFirst<OccupationsController>()->OnGameExit();
  child.Leave();
  EXPECT_FALSE(Scenes::IsLoaded(kPlayScene) || Scenes::IsLoaded(kLobbyScene));
}

}  // namespace
}  // namespace lumo::Occupations
