#include <gmock/gmock.h>

#include "engine/test_folder.h"
#include "modules/occupations/audio_player.h"
#include "modules/occupations/character_scene.h"
#include "modules/occupations/occupations_controller.h"
#include "modules/occupations/occupations_lobby.h"
#include "modules/occupations/play_scene.h"
#include "modules/occupations/scene_helpers.h"
#include "play/drops.h"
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
  if (auto lobby = FindFirst<ParallaxBackLogic>())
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

// A goal may cover a ball and a shoe at once, but not its own silhouette, too.
std::string FindSilhouettesTooClose() {
  std::string found;
  for (auto& tool : FindAll<PlaySceneUiObject>()) {
    const std::vector<Ref<PlayPlaceholderObject>> silhouettes = FindAll<PlayPlaceholderObject>();
    const auto own = std::ranges::find(silhouettes, tool->id, &PlayPlaceholderObject::id);
    const bool isHeld = !tool->transform->Parent();
    if (!isHeld || own == silhouettes.end()) continue;
    auto place = [](auto& silhouette) {
      return DropPlace{silhouette->template Get<Collider>(), Vec2(silhouette->Position())};
    };
    for (auto& other : silhouettes)
      if (other != *own)
        found +=
            FindPlacesTooClose(tool->transform, tool->Get<Collider>(), tool->Position(), {place(*own), place(other)});
  }
  return found;
}
const bool addedDropRule = AddDropRule(FindSilhouettesTooClose);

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

TEST_F(Trade, TheCardIsThereOnlyWithATool) {
  Ref<PlaySceneUiObject> tool = GoToWork();
  auto size = [] { return FindObject("Board")->transform->LocalScale().x; };
  EXPECT_EQ(size(), 1);
  child.Press(tool->Position());
  child.MoveTo(Vec2(tool->Position()) + Vec2{0, 3});
  child.Wait(0.4f);
  EXPECT_EQ(size(), 0);
  child.Release();
  child.Wait(0.8f);
  EXPECT_EQ(size(), 1);
}

TEST_F(Trade, TheCardLeavesTheBearAndItsWishInSight) {
  GoToWork();
  auto bounds = [](const char* name) { return FindObject(name)->GetInChildren<Renderer>()->WorldBounds(); };
  for (const char* name : {"Bear", "Wish"}) EXPECT_FALSE(bounds("Board").Overlaps(bounds(name))) << name;
}

TEST_F(Trade, WhatTheCookHasMadeIsEaten) {
  child.PlayToTheEnd();
  for (auto& tool : Trades::Selected()->objectInfos) EXPECT_TRUE(child.Heard(tool.descriptionClipName));
  EXPECT_GT(FindObject("Cream")->transform->LocalScale().y, 0.9f);
  EXPECT_LT(FindObject("Bear")->transform->Position().x, Camera::Main()->View().Max().x);
  for (const char* food : {"Fried", "Pretzel"}) EXPECT_EQ(FindObject(food)->transform->LocalScale().x, 0) << food;
}

TEST_F(Trade, WhoWaitsAtWorkIsGladOfATap) {
  PrefManager::SetValue(PrefManager::kCharacter, CharacterType::Vet);
  OccupationsSceneLoader::UnloadScene({kCharacterScene}, kPlayScene);
  ASSERT_TRUE(Reaches<PlayGameManager>());
  auto cat = FindObject("Cat")->Get<Puppet>();
  child.Tap(Vec2(cat->Position()) + Vec2{0, 1});
  EXPECT_EQ(cat->ClipName(), "happy");
  EXPECT_NE(FindObject("Dog")->Get<Puppet>()->ClipName(), "happy");
}

TEST_F(Trade, AToolThatIsDroppedOnWhoWaitsComesBackToTheBar) {
  PrefManager::SetValue(PrefManager::kCharacter, CharacterType::Vet);
  OccupationsSceneLoader::UnloadScene({kCharacterScene}, kPlayScene);
  ASSERT_TRUE(Reaches<PlayGameManager>());
  child.IdleUntil([] { return static_cast<bool>(OfferedTool()); });
  const Ref<PlaySceneUiObject> tool = OfferedTool();
  child.Drag(Vec2(tool->Position()), Vec2(FindObject("Dog")->transform->Position()) + Vec2{0, 3});
  child.Idle(0.5f);
  EXPECT_NE(tool->transform->Parent(), FindFirst<PlayGameManager>()->SilhouetteOf(*tool)->transform);
  child.Idle(1);
  EXPECT_EQ(OfferedTool(), tool);
}

TEST_F(Trade, NothingJumpsWhenTheWorkIsDoneWhileTheLastToolIsAtIt) {
  constexpr float fromToolToEnd = 1.5f, mostInAFrame = 0.3f;
  struct Seen {
    Ref<Renderer> thing;
    Vec3 place, scale;
  };
  auto figure = FindFirst<CharacterSpineAnimator>();
  for (auto& trade : Trades::All()) {
    figure->Dress(*trade);
    std::vector<Ref<TradeWork>> works;  // one for each tool that may be the last
    for (size_t last = 0; last < trade->objectInfos.size(); ++last) {
      works.push_back(Copy(FindTemplate(trade->work), figure->transform->Parent())->Get<TradeWork>());
      works[last]->worker = figure->puppet;
      for (size_t tool = 0; tool < trade->objectInfos.size(); ++tool)
        if (tool != last) works[last]->Use(tool);
    }
    child.Idle(3);
    for (size_t last = 0; last < works.size(); ++last) works[last]->Use(last);
    child.Wait(fromToolToEnd);
    std::vector<Seen> before;
    for (auto& work : works)
      for (auto& thing : work->GetAllInChildren<Renderer>())
        before.push_back({thing, thing->Position(), thing->transform->WorldScale()});
    for (auto& work : works) work->Finish();
    child.Step();
    for (auto& [thing, place, scale] : before) {
      EXPECT_LT((thing->transform->WorldScale() - scale).Length(), mostInAFrame) << trade->work << " " << thing->Name();
      if (scale.x == 0) continue;
      EXPECT_LT((thing->Position() - place).Length(), mostInAFrame) << trade->work << " " << thing->Name();
    }
    for (auto& work : works) Destroy(Ref<SceneObject>(work->object));
  }
}

TEST(Trades, OneThatCannotBeOpenedGivesTheLobbyBack) {
  TestFolder folder;
  folder.Write(std::string("content/modules/occupations/scenes/") + kCharacterScene + ".json", "{");
  Player child(folder.Quiet());
  OpenAlone(child, "OccupationCook");
  child.Wait(1);
  EXPECT_FALSE(child.errors.empty()) << "it was tried";
  EXPECT_TRUE(IsInGridLobby());
  EXPECT_FALSE(FindFirst<OccupationsController>());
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

TEST_F(Trade, HoweverTheRowIsSwipedSomebodyStandsInTheSpotlight) {
  OccupationsSceneLoader::GoToLobby();
  ASSERT_TRUE(Reaches<OccupationsLobby>());
  auto swipe = [&](Vec2 from, Vec2 to, int times) {
    for (int i = 0; i < times; ++i) child.Drag(from, to);
    child.Idle(1);
    Ref<CharacterLogic> selected = FindFirst<ParallaxBackLogic>()->SelectedCharacter();
    EXPECT_NEAR(selected->Position().x, 0, 0.05f);
    return selected->model;
  };
  EXPECT_EQ(swipe({-9, 5}, {9, 5}, 4), Trades::All().front());
  child.Tap(Vec2(FindAll<CharacterLogic>().at(1)->Position()) + Vec2{0, 3});
  EXPECT_NE(swipe({9, 5}, {-9, 5}, 1), Trades::All()[1]) << "who swipes on at once was brought back";
  EXPECT_EQ(swipe({9, 5}, {-9, 5}, 4), Trades::All().back());
  swipe({-1.4f, 5}, {1.4f, 5}, 1);  // halfway to the next

  child.Press({-9, 5});
  child.Press({-9.5f, -7.4f}, Child::kFreeFinger);  // the palm of the same hand
  const double before = FindFirst<CharacterLogic>()->Position().x;
  for (float x = -9; x <= 0; ++x) child.MoveTo({x, 5});
  EXPECT_GT(FindFirst<CharacterLogic>()->Position().x, before + 6);
}

TEST_F(Trade, WhoeverIsTappedComesToTheMiddleAndOpensThere) {
  OccupationsSceneLoader::GoToLobby();
  ASSERT_TRUE(Reaches<OccupationsLobby>());
  child.Drag(Vec2{-9, 5}, Vec2{9, 5});
  child.Drag(Vec2{-9, 5}, Vec2{9, 5});
  child.Idle(1);
  Ref<CharacterLogic> second = FindAll<CharacterLogic>().at(1);
  const auto tap = [&] { child.Tap(Vec2(second->Position()) + Vec2{0, 3}); };
  const Vec2 aside = Vec2(second->Position()) + Vec2{0, 3};
  child.Press({-9.5f, -7.4f}, Child::kFreeFinger);  // a thumb that holds the tablet
  child.Tap(aside);
  child.Wait(0.2f);
  child.Tap(aside);  // by then somebody else has moved there
  child.Idle(1.5f);
  child.Release(Child::kFreeFinger);
  EXPECT_NEAR(second->Position().x, 0, 0.05f);
  EXPECT_EQ(FindFirst<ParallaxBackLogic>()->SelectedCharacter(), second);
  EXPECT_TRUE(child.Heard(second->model->clipName)) << "and says who they are";
  EXPECT_FALSE(Scenes::IsLoaded(kCharacterScene));
  tap();
  ASSERT_TRUE(Reaches<CharacterScene>());
  EXPECT_EQ(Trades::Selected(), second->model);
}

TEST_F(Trade, ANameChoosesToo) {
  OccupationsSceneLoader::GoToLobby();
  ASSERT_TRUE(Reaches<OccupationsLobby>());
  for (const char* name : {"Undifined", "vet", "Vet"})
    FindFirst<OccupationsLobby>()->OnCharacterSelectionButtonClick(name);
  EXPECT_THAT(std::exchange(child.errors, {}),
              testing::ElementsAre("Couldnt find character", "Couldnt find character"));
  ASSERT_TRUE(Reaches<CharacterScene>());
  EXPECT_EQ(Trades::Selected()->_type, CharacterType::Vet);
}

TEST_F(Trade, TheBusPlaysALineOnceAndEndsADescription) {
  auto tools = Tools();
  child.sounds.clear();
  for (int twice = 0; twice < 2; ++twice) {
    EventController::OnPlaySfxRequest.TriggerEvent("fx_tx_try_again", 1);
    EventController::OnCharacterDscrptnSfxRequest.TriggerEvent(CharacterType::Cook);
    EventController::OnItemClickSfxRequest.TriggerEvent("fx_children_cheer", 1);
    EventController::OnPlaySfxParallelRequest.TriggerEvent("fx_pop1", 0.5f);
    child.Wait(0.2f);
  }
  EXPECT_THAT(child.sounds, testing::ElementsAre("fx_tx_try_again", "fx_tx_trade_cook_work", "fx_children_cheer",
                                                 "fx_pop1", "fx_pop1"));
  child.Tap(tools[0]);
  child.Idle(1);
  EventController::OnSelectedObjectDscrptnFinished.TriggerEvent();
  child.Idle(7);
  EXPECT_FALSE(tools[0]->HasFinishedDescription);
}

TEST_F(Trade, AStageThatWasPutAwayGoesOnWhenItIsBack) {
  Tools();
  FindFirst<SceneController>()->DeActivateScene();
  EXPECT_FALSE(FindFirst<CharacterSceneObject>());
  child.Idle(1);
  FindFirst<SceneController>()->ActivateScene();
  EXPECT_TRUE(child.IdleUntil([] { return FindObject("Finger")->Get<SpriteRenderer>()->Alpha() > 0.9f; }, 6));
  child.Tap(FindFirst<PlayButtonMovement>());
  EXPECT_TRUE(Reaches<PlayGameManager>());
}

TEST(TradeInput, AThingFollowsOnlyTheFingerThatHeldIt) {
  Player player;
  Screen::SetSize(1024, 768);
  player.LoadScene("HeldThing");
  EXPECT_NEAR(Camera::Main()->halfHeight, 6.667f, 0.001f);
  auto thing = FindFirst<DraggableObject>();
  thing->SetSprite(Assets::Find<Sprite>("ball"));
  std::string told;
  auto input = thing->Get<InputHandler>();
  input->onBeginSelect = [&] { told += "select "; };
  input->onBeginDrag = [&] { told += "drag "; };
  input->onDeselect = [&] { told += "deselect"; };
  for (bool holds : {false, true}) {
    player.Press({0.8f, 0});
    player.Wait(holds ? 0.4f : 0.1f);
    player.MoveTo({3, 0});
    player.MoveTo({4, 1});
    player.Wait(0.4f);
    player.Release();
    player.Step();
    EXPECT_EQ(std::exchange(told, ""), holds ? "select drag deselect" : "select deselect");
    EXPECT_NEAR(thing->Position().x, holds ? 4 : 0, 0.05f);
  }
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

TEST_F(Trade, AToolIsTurnedSizedAndShadedAsItsDataSay) {
  for (auto& info : Trades::Selected()->objectInfos) {
    info.LocalRotation = 90;
    info.ScaleFactor = 1.5f;
    info.DraggableScaleDownFactor = 0.5f;
    info.RestingSortOrder = 8;
    info.HasShadow = true;
    info.ObjectShadowData = {Assets::Find<Sprite>("star"), Color::Black, {1, -1}, {2, 1, 1}, 45};
  }
  Ref<PlaySceneUiObject> tool = GoToWork();
  const Ref<PlayPlaceholderObject> silhouette = FindFirst<PlayGameManager>()->SilhouetteOf(*tool);
  const Ref<Transform> shadow = silhouette->transform->Find("Shadow");
  EXPECT_EQ(shadow->Get<SpriteRenderer>()->sprite->name, "star");
  EXPECT_NEAR(shadow->Angles().z, 135, 0.1f);
  child.Press(tool->Position());
  child.MoveTo(silhouette->Position());
  child.Wait(0.5f);
  EXPECT_NEAR(silhouette->transform->Find("Pivot")->LocalScale().x, 1.5f, 0.01f) << "below its tool";
  child.Release();
  child.Idle(2);
  EXPECT_EQ(tool->transform->Parent(), silhouette->transform);
  EXPECT_NEAR(tool->transform->LocalAngles().z, 0, 0.1f);
  EXPECT_NEAR(tool->transform->LocalScale().x, 0.5f * Trades::Selected()->objectInfos.at(tool->id).Scale(), 0.01f);
  EXPECT_EQ(tool->Get<SortingGroup>()->order, 8);
}

TEST_F(Trade, WhatWasPutAwayOrSetUpAnewIsThereOnce) {
  const auto tools = Tools();
  auto play = FindFirst<PlayButtonMovement>();
  play->MakeInvisible();
  EXPECT_FALSE(FindFirst<PlayButtonMovement>());
  play->MakeVisible(0.2f);
  FindFirst<CharacterSceneObjectsParent>()->CreateObjectsWithoutAnimation(tools.front(), {tools.front()->info});
  EXPECT_EQ(FindAll<CharacterSceneObject>().size(), tools.size() + 1);
  EXPECT_EQ(FindAll<CharacterSceneObject>().back()->transform->LocalScale().x, 1);

  auto place = FindFirst<PlaceView>();
  const size_t pictures = place->GetAllInChildren<SpriteRenderer>().size();
  place->Show(Trades::Selected()->characterPlace);
  child.Step();
  EXPECT_EQ(place->GetAllInChildren<SpriteRenderer>().size(), pictures);
  place->ClearObjects();
  child.Step();
  EXPECT_EQ(place->GetAllInChildren<SpriteRenderer>().size(), 1u) << "the backdrop";

  AudioPlayer::FadeOutBackground(0.3f);
  child.Idle(0.5f);
  for (auto& voice : Audio::Playing()) EXPECT_FALSE(voice->Clip()->name.starts_with("music")) << voice->Clip()->name;

  OccupationsSceneLoader::GoToLobby();
  ASSERT_TRUE(Reaches<OccupationsLobby>());
  FindFirst<ScenePopulatorLogic>()->CreateCharacters();
  child.Idle(1);
  EXPECT_EQ(FindAll<CharacterLogic>().size(), Trades::All().size());
  EXPECT_NEAR(FindFirst<ParallaxBackLogic>()->SelectedCharacter()->Position().x, 0, 0.05f);
}

TEST_F(Trade, TheFinishScreenOpensAnotherTrade) {
  child.PlayToTheEnd();
  auto finish = FindFirst<FinishScreen>();
  finish->Hide();
  EXPECT_FALSE(FindFirst<FinishScreen>());
  finish->Show();
  child.Idle(4);
  const Vec2 portrait(FindObject("Others")->GetInChildren<ButtonScale>()->Position());
  child.Tap(portrait - Vec2{0, 1.9f});  // on its star, which hangs over the rim
  ASSERT_TRUE(Reaches<CharacterScene>());
  EXPECT_NE(Trades::Selected()->_type, CharacterType::Cook);
  child.Leave();
}

TEST_F(Trade, TheFinishScreenIsLeftByATapBesideTheMiddleOfItsCross) {
  child.PlayToTheEnd();
  child.Idle(3);
  child.Tap(Vec2(FindObject("CloseFinish")->transform->Position()) + Vec2{0.4f, 0.4f});
  EXPECT_TRUE(child.WaitUntil([] { return !FindFirst<OccupationsController>(); }));
}

TEST_F(Trade, LeavingWhileASceneLoadsLeavesNothing) {
  OccupationsSceneLoader::UnloadScene({kCharacterScene}, kPlayScene);
  OccupationsSceneLoader::GoToLobby();  // refused
  ASSERT_TRUE(child.WaitUntil([] { return !Scenes::IsLoaded(kCharacterScene); }));
  child.Step();
  FindFirst<OccupationsController>()->OnGameExit();
  child.Leave();
  EXPECT_FALSE(Scenes::IsLoaded(kPlayScene) || Scenes::IsLoaded(kLobbyScene));
}

}  // namespace
}  // namespace lumo::Occupations
