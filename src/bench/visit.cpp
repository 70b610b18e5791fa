/*
 * Drives the app as a child would, through taps and drags of a Player. OpenGridLobby comes first,
 * since OpenFromLobby works only from a lobby at rest; within a game DoWhatTheHandShows follows
 * the hints, and TakeWayOut tries the way back, after which the caller waits for IsInGridLobby.
 * PictureSomeGames strings all these together. Much rests on state the app shares: the module
 * collection, the current scene and the active popup.
 */
#include "bench/visit.h"

#include "app/grid_lobby/grid_lobby_controller.h"
#include "app/scenes/scene_controller.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/ui/popups/loader.h"
#include "toolkit/minigame/child_helper.h"
#include "toolkit/minigame/scene_finish.h"

namespace lumo {

static Ref<ModuleViewCollection> Modules() {
  return Assets::Find<ModuleViewSettings>("ModuleViewSettings")->ModuleViewCollectionData();
}

std::vector<CatalogueEntry> GamesOfCatalogue() {
  std::vector<CatalogueEntry> games;
  for (auto& module : *Modules()) {
    module->InitializeViewData(nullptr);
    for (auto& tile : module->ModuleViewGameDataList()) {
      // A tile that stands in several modules is listed once, with the first of them.
      bool isListed = std::ranges::find(games, tile, &CatalogueEntry::tile) != games.end();
      if (!isListed && !tile->IsComingSoon()) games.push_back({module, tile});
    }
  }
  return games;
}

// Changes the shared collection itself, so GamesOfCatalogue afterwards finds only this module's
// games too.
void KeepOnlyModule(const Ref<ModuleViewData>& module) {
  Modules()->Clear();
  Modules()->Add(module);
}

static bool IsLoading() {
  auto* loader = PopupManager::TryGetActivePopup(typeid(Loader));
  return loader && loader->PopupInstance && loader->PopupInstance->GetInChildren<Image>();
}

// Null while a scene is not yet activated, and when the current scene is another one.
static Ref<GridLobbyController> ShownLobby() {
  Ref<SceneBase> scene = SceneController::CurrentScene();
  return scene && scene->IsActivated() ? scene.As<GridLobbyController>() : nullptr;
}

// The lobby alone isn't enough: the loader may still cover it, or a game's controller may still
// exist, even an inactive one.
bool IsInGridLobby() { return ShownLobby() && !IsLoading() && !FindFirst<GameControllerBase>(true); }

bool OpenGridLobby(Player& player) {
  Ref<SceneIdentifierData> splash = Assets::Find<SceneIdentifierData>("SplashScene");
  // The splash must have loaded before it can be unloaded, and the remote configuration must have
  // arrived.
  auto isReady = [&] { return splash->IsLoaded && RemoteConfigManager::IsLoadFinished(); };
  if (!player.LoadScene("Main") || !player.WaitUntil(isReady)) return false;
  SceneController::UnloadScene(splash);  // at its end it would open the sea lobby over a grid lobby that loads slowly
  SceneController::LoadAndActivateSceneAsync(Assets::Find<SceneIdentifierData>("GridLobbyScene"));
  return player.WaitUntil(IsInGridLobby);
}

bool OpenFromLobby(Player& player, const CatalogueEntry& game) {
  if (!IsInGridLobby()) return false;
  for (auto& panel : ShownLobby()->ActiveInnerLobby()->GridItemList()) {
    for (auto& icon : panel->Icons()) {
      // Both must match, because the same tile can stand in more than one module.
      if (panel->ModuleIdentifier() != game.module || icon->ModuleGameViewData() != game.tile) continue;
      ShownLobby()->ActiveInnerLobby()->GoTo(game.module);  // a child taps what it sees
      icon->Trigger_ButtonClick_LoadGame();
      // The lobby goes first and the loader after it; only when both are gone is the game in view.
      return player.WaitUntil([] { return !ShownLobby() && !IsLoading(); }, 20);
    }
  }
  return false;
}

bool DoWhatTheHandShows(Player& player) {
  for (auto& hand : FindAll<ChildHelper>()) {
    auto hint = hand->ShownHint();
    if (!hint) continue;
    // A hint whose ends lie less than 0.1 apart means a tap, a longer one a drag.
    if (Distance(hint->from, hint->to) < 0.1f) {
      player.Tap(hand->TR_Selection);  // it goes along with what it shows
    } else {
      player.Drag(Vec2(hint->from), Vec2(hint->to));
    }
    // One move a call: the first hand with a hint is followed, and the others wait for the next
    // call.
    return true;
  }
  return false;
}

std::vector<Ref<SceneObject>> WaysOut() {
  // The order counts, as TakeWayOut uses only the first: the map button of a won game goes before
  // the exit buttons.
  std::vector<Ref<SceneObject>> ways;
  for (auto& finish : FindAll<SceneFinish>())
    if (finish->GO_ButtonToMap->IsActiveInHierarchy()) ways.push_back(finish->GO_ButtonToMap);
  for (auto& button : FindAll<AbstractExitButton>()) ways.push_back(button->object);
  return ways;
}

// Where a button's parts lie is told only to content, so it is read as content names it.
static Vec2 PlaceOfPart(const Ref<SwipeExitButton>& button, const char* field) {
  const TypeInfo* type = TypeInfo::Of(*button);
  // The cast is unchecked, so the named field has to be a Ref<RectTransform>; renaming it in
  // SwipeExitButton means changing the name here.
  return (*static_cast<Ref<RectTransform>*>(type->FindField(field)->address(type->fromObject(&*button))))->Position();
}

static void SlideKnob(Player& player, Vec2 knob, float way, int finger) {
  player.Drag(knob, knob + Vec2{way, 0}, 0.3f, finger);
}

bool TakeWayOut(Player& player, int finger) {
  std::vector<Ref<SceneObject>> ways = WaysOut();
  if (ways.empty()) return false;
  // The kind of control decides the gesture: two sorts of slider are dragged, a scaling button is
  // tapped once and a plain collider up to three times. With none of these the answer is false,
  // although a way out shows.
  if (Ref<SwipeExitButton> swipe = ways[0]->Get<SwipeExitButton>()) {
    Vec2 knob = PlaceOfPart(swipe, "_swipeRectTransform");
    // Stops just short of the target: from x 2 to a target at 6 the knob goes 3.8.
    SlideKnob(player, knob, (PlaceOfPart(swipe, "_swipeTargetPoint").x - knob.x) * 0.95f, finger);
  } else if (Ref<ExitSystem> slider = ways[0]->Get<ExitSystem>()) {
    SlideKnob(player, slider->GetInChildren<Collider>()->WorldBounds().Center(), 3 * slider->transform->WorldScale().x,
              finger);
  } else if (Ref<ButtonScale> button = ways[0]->GetInChildren<ButtonScale>()) {
    player.Tap(button, finger);
  } else if (Ref<Collider> sign = ways[0]->Get<Collider>()) {
    // It wants two taps in a row; the first may only end an earlier try.
    for (int taps = 0; taps < 3 && sign && sign->IsTouchable(); ++taps) player.Tap(sign, finger);
  } else {
    return false;
  }
  return true;
}

static void TapSomething(Player& player) {
  // Picks among all colliders, whether they react or not; with none there is no tap.
  if (std::vector<Ref<Collider>> things = FindAll<Collider>(); !things.empty())
    player.Tap(Utils::GetRandomElement(things)->WorldBounds().Center());
}

bool PictureSomeGames(Player& player, const std::string& folder) {
  constexpr size_t mostGames = 8;
  int taken = 0;
  auto picture = [&](const std::string& name) {
    ++taken;
    // Two digits keep the files in order by name: 01_Lobby.png comes first, and the tenth begins
    // with 10. With eight games there are 17 pictures at most.
    std::string file = folder + (taken < 10 ? "/0" : "/") + std::to_string(taken) + "_" + name + ".png";
    return player.SavePicture(file) && std::puts(file.c_str()) >= 0;
  };
  player.drawsEveryFrame = false;
  if (!OpenGridLobby(player)) return false;
  player.Wait(1);
  if (!picture("Lobby")) return false;
  std::vector<CatalogueEntry> games = GamesOfCatalogue();
  for (size_t i = 0, count = std::min(mostGames, games.size()); i < count; ++i) {
    // Spreads the choice evenly: of 20 games it takes 0, 2, 5, 7, 10, 12, 15 and 17. With eight or
    // fewer it takes each one.
    const CatalogueEntry& game = games[i * games.size() / count];
    if (!OpenFromLobby(player, game)) return false;
    player.Wait(4);
    if (!picture(game.Name())) return false;
    // Where no hand helps, the child tries what there is.
    for (int move = 0; move < 3; ++move)
      if (!player.WaitUntil([&] { return DoWhatTheHandShows(player); }, 15)) TapSomething(player);
    player.Wait(0.5f);
    if (!picture(game.Name())) return false;
    // Waits before each try, so a game that is already closing isn't touched. If ten tries don't
    // lead back, the next OpenFromLobby returns false and ends the tour.
    for (int tries = 0; tries < 10 && !player.WaitUntil(IsInGridLobby, 2); ++tries) TakeWayOut(player);
  }
  return true;
}

}  // namespace lumo
