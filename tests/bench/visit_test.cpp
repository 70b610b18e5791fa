#include <gmock/gmock.h>

#include "../engine/test_folder.h"
#include "framework/core/game_controller_base.h"
#include "framework/core/manager_time.h"
#include "play/game_list.h"
#include "play/visitor.h"

// The tests of all games are only as good as what they notice: here they meet a module that does wrong on request.

namespace lumo {

// Its tile opens a hall with two games. One is begun with a tap, and left by a knob; the hall is left by the usual
// button.
class PretendController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase, knob)
  Ref<AbstractExitButton> knob;
  int taps = 0;

  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& start) override { StartRoutine(Begin()); }
  void OnUpdate() override {
    for (const Touch& touch : Input::Touches()) taps += touch.phase == TouchPhase::Began;
  }
  void BeginGame() {
    taps = 0;
    _exitButtonInstance->Hide();
    knob->Show();
  }

 private:
  Routine Begin() {
    co_await NextFrame();
    FinishLoadingSceneEvent.Raise(_activeModuleGame, _moduleData);
    _exitButtonInstance = Copy(_exitButtonTemplate, transform);
    _exitButtonInstance->AddListener(
        {this, [this] { UnloadGameplaySceneEvent.Raise(_activeModuleGame, _moduleData); }});
    knob->AddListener({this, [this] {
                         knob->Hide();
                         _exitButtonInstance->Show();
                       }});
    StartGameplayEvent.Raise(_activeModuleGame, _moduleData);
  }
};
REGISTER_TYPE(PretendController)

static std::function<void(Child&)> mischief;

HOW_TO_PLAY(PretendController, {.hosted = [] { return std::vector<std::string>{"Taps", "Free play"}; },
                                .open = [](Child&) { FindFirst<PretendController>()->BeginGame(); },
                                .move = [](Child& child) { mischief ? mischief(child) : child.Tap(Vec2{}); },
                                .isDone = [](Child&) { return FindFirst<PretendController>()->taps >= 200; },
                                .patience = 60})
HOW_TO_PLAY_GAME("Free play", {.play = [](Child& child) { child.Trace({{0, 0}, {3, 3}, {-3, 3}}); }})

static const char* const kSlider = R"({ "name": "Knob", "active": false, "at": [-8, 6], "SpriteRenderer": {},
  "ExitSystem": { "SR_Back": ".", "Text_Instruction": "Words", "TR_X": "Handle", "buttonCollider2D": "Handle" },
  "children": [{ "name": "Words", "Label": {} }, { "name": "Handle", "BoxCollider": { "size": [2, 2] } }] })";
static const char* const kSwipe = R"({ "name": "Screen", "rect": { "anchor": "stretch" }, "Canvas": {}, "children": [
  { "name": "Knob", "active": false, "rect": { "at": [-5, 6], "size": [8, 2] }, "Image": {},
    "SwipeExitButton": { "_swipeRectTransform": "Handle", "_swipeTargetPoint": "End", "_swipeImage": "Handle",
                         "_bodyImage": ".", "_dragToExitText": "Words" },
    "children": [{ "name": "Handle", "rect": { "at": [-3, 0], "size": [2, 2] }, "Image": { "order": 1 } },
                 { "name": "End", "rect": { "at": [3, 0] } }, { "name": "Words", "rect": {}, "Label": {} }] }] })";

class Visits : public testing::Test {
 protected:
  Visits() {
    folder.Write("content/data/LobbyModules.json", R"({ "type": "ModuleViewCollection", "_moduleCollectionList": [{
        "type": "ModuleViewData", "_moduleGridItemTemplate": "PretendPanel", "_descriptionText": "TEXT_LOBBY_COLOURS",
        "_moduleData": { "type": "ModuleData", "_moduleName": "Pretend", "_sharedScene": "PretendModule" },
        "_moduleViewGameDataList": [{ "type": "ModuleViewGameData", "_moduleGameData":
          { "type": "ModuleGameData", "_displayName": "Hall", "_sceneReference": "PretendHall" } }] }] })");
    folder.Write("content/templates/PretendPanel.json",
                 R"({ "template": "GamePanel", "with": { "Tiles": { "children": [{ "template": "GameTile" }] } } })");
    folder.Write("content/scenes/PretendHall.json", R"({ "objects": [] })");
    LeaveBy(kSlider);
    Player::content = folder.path / "content";
    unsetenv("LUMO_GAMES");  // that list is of another catalogue
  }
  ~Visits() override {
    Player::content = content;
    mischief = nullptr;
  }
  void LeaveBy(const std::string& knob) {
    folder.Write("content/scenes/PretendModule.json",
                 R"({ "objects": [{ "name": "Camera", "tag": "MainCamera", "Camera": {}, "EventSystem": {} },
                      { "name": "Module", "PretendController": { "knob": "Knob" } }, )" +
                     knob + "] }");
  }
  // What the visit complains of.
  static std::string Visit(const std::string& path, bool isWild = false) {
    try {
      Visitor child(FindGame(path), kWide);
      child.Open();
      if (isWild) child.PlayClumsily();
      child.PlayToTheEnd();
      child.Leave();
      return "";
    } catch (const std::runtime_error& problem) {
      return problem.what();
    }
  }

  TestFolder folder;
  const std::string content = Player::content;
};

TEST_F(Visits, HostedGamesAndFreePlayAreListedPlayedAndLeftByEachKindOfButton) {
  std::vector<ListedGame> games = ListGames();
  ASSERT_EQ(games.size(), 2u);
  EXPECT_THAT(games[1].controller, testing::EndsWith("PretendController"));
  EXPECT_EQ(Visit(PathOf(games[0]), true), "");
  LeaveBy(kSwipe);
  EXPECT_EQ(Visit(PathOf(games[1]), true), "");
}

TEST_F(Visits, WhatGoesWrongIsNamed) {
  static auto once = [](std::function<void()> fault) {
    return [fault](Child& child) {
      fault();
      child.Done();
    };
  };
  static Ref<Texture> kept;
  const std::pair<std::function<void(Child&)>, const char*> faults[] = {
      {[](Child&) {}, "is stuck"},
      {[](Child& child) { child.Drag(Vec2{}, Vec2{20, 0}); }, "outside the screen"},
      {[](Child& child) { child.Done(), child.Done(); }, "ended 2 times"},
      {once([] { Log::Warning("odd"); }), "a warning is logged: odd"},
      {once([] { SceneObject::Create("Crumb")->Add<SpriteRenderer>(); }), "object \"Crumb\""},
      {once([] { Tween::Value(0, 1, 100, [](float) {}); }), "tween of no object"},
      {once([] { ManagerTime::Delay(100, [] {}); }), "routine of ManagerTime"},
      {once([] { ManagerTime::Instance()->CallRepeating(1, 1, [] {}); }), "timer of ManagerTime"},
      {once([] { kept = Texture::FromPixels(1, 1, {0, 0, 0, 0}, "Dot"); }), "texture \"Dot\""},
      // A module's end stops what sounds, so this one begins afterwards.
      {once([] {
         ManagerTime::Instance()->CallRepeating(1, 1, [] { Audio::Play("fx_sparklesdrag", {.loop = true}); });
       }),
       "sound \"fx_sparklesdrag\""},
  };
  for (auto& [fault, complaint] : faults) {
    mischief = fault;
    EXPECT_THAT(Visit("Pretend/Hall/Taps"), testing::HasSubstr(complaint));
  }
}

}  // namespace lumo
