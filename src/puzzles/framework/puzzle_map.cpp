/*
 * Runs the island on which a child picks an item and hands that item to the puzzle scene. Init
 * loads that scene beside the island and fills the stands, whose items then move three at a time.
 * A tap, accepted once JoinPuzzleScene has set the ready flag, leads through StartGameDelay to
 * StartScenePuzzle, which fires StartPuzzleGameEvent and slides the island away. ShowAgain undoes
 * all this for the next choice, and OnGameExit takes both down. The idle show, the tap sequence
 * and the hiding share one set of routines, so each begins with StopRoutines where it must end the
 * one before.
 */
#include "puzzles/framework/puzzle_map.h"

#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/json_handler.h"
#include "framework/core/manager_time.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "puzzles/framework/map_controller.h"
#include "puzzles/framework/scene_puzzle.h"
#include "puzzles/scene/touch_input.h"
#include "toolkit/effects/effects.h"

namespace lumo::Puzzles {

REGISTER_TYPE(ItemStand)
REGISTER_TYPE(PuzzleMap)

static constexpr const char* kPuzzleScene = "ScenePuzzle";
static constexpr float kOffScreen = 30;

void PuzzleMap::Init(const Ref<ModuleGameData>& game, const Ref<ModuleData>& module,
                     const Ref<AbstractExitButton>& exitButton) {
  _moduleGame = game;
  _moduleData = module;
  _exitButton = exitButton;
  SceneLoader::LoadScene(kPuzzleScene, LoadSceneMode::Additive, {this, [this] { StartRoutine(JoinPuzzleScene()); }},
                         {this, &PuzzleMap::LetLeave});
  CrossPlatformInputRoreDiziro::mainCamera()->background = backGroundColor;
  PlayMapAudio();
  ManagerSounds::PlayEffect(mapNameSound);
  // Stand i gets template i, so this has to run before the shuffle below. There must be at least
  // as many templates as stands, or at() throws.
  for (size_t i = 0; i < arrayStands.size(); ++i) {
    Ref<ItemStand> stand = arrayStands[i];
    stand->Init(MapController::Instance->arrayObjectTemplates.at(i));
    stand->CallBack_Start = {this, &PuzzleMap::Trigger_ButtonClick_Select};
  }
  // Only the order of the list changes, not where the stands are: it makes the idle show visit
  // them in a new order.
  Utils::Shuffle(arrayStands);
  StartRoutine(StartThreeAnimation());
}

Routine PuzzleMap::JoinPuzzleScene() {
  // The rounds show what this scene holds, though the newer one took its room.
  for (auto& root : object->scene()->Roots()) WantPicturesBelow(*root);
  co_await NextFrame();
  _isPuzzleSceneReady = true;
  ScenePuzzle::Instance->Init(PLB_puzzleLevel);
  LetLeave();
}

void PuzzleMap::LetLeave() {
  if (_exitButton) _exitButton->AddListener({this, &PuzzleMap::OnGameExit});
}

Routine PuzzleMap::StartThreeAnimation() {
  constexpr size_t together = 3;
  constexpr float playsEach = 3;
  std::array<Ref<ItemObject>, together> animated;
  // A ring of three slots. The first three turns find empty slots and start three items at once.
  // From then on each turn waits for the item begun three turns earlier, puts it to rest and
  // starts the next: turn 3 replaces stand 0's item with stand 3's. With five stands, turn 5 is
  // back at stand 0. It runs until StopRoutines and needs at least one stand.
  for (size_t next = 0;; ++next) {
    Ref<ItemObject>& item = animated[next % together];
    if (item) {
      co_await NextFrame();  // its clip has begun by then
      co_await Seconds(item->AN_Main->ClipLength() * playsEach * item->AN_Main->speed);
      item->SetAnimationActive(false);
    }
    item = arrayStands[next % arrayStands.size()]->itemObject;
    item->SetAnimationActive(true);
  }
}

void PuzzleMap::Trigger_ButtonClick_Select(const Ref<ItemStand>& stand) {
  // An early tap is dropped, not kept for later. StopRoutines below would otherwise end
  // JoinPuzzleScene during its one-frame wait, and ScenePuzzle::Init, which sets
  // StartPuzzleGameEvent, would not run.
  if (!_isPuzzleSceneReady) return;
  // Ends the idle show, which could otherwise switch off the chosen item's animation in the middle
  // of its performance.
  StopRoutines();
  StartRoutine(StartGameDelay(stand));
}

Routine PuzzleMap::StartGameDelay(Ref<ItemStand> stand) {
  constexpr float growth = 2.3f, growTime = 0.5f;
  Ref<ItemObject> item = stand->itemObject;
  // A second tap would restart this sequence halfway; ShowMap enables the buttons again.
  SetStandsActive(false);
  item->SG_Main->order = 11;
  PS_ConfettiParticle->SetPosition(stand->Position() - Vec2{0, 0.2f});
  PS_ConfettiParticle->Play();
  ManagerSounds::PlayEffect(standClickSound);
  item->SetAnimationActive(true);
  item->PlayActionAnimation();
  // The stands go halfway through the action. An item without an action clip gives 0, and they go
  // at once.
  co_await Seconds(stand->GetAnimTime() / 2);

  StartRoutine(MakeStandAnimationAnim(stand));
  Tween::KillTarget(item);
  // Position minus middle is the pivot's offset within the item, so the target is the same from
  // whichever stand it comes. A pivot at (3, 1) with its middle at (3, 2) moves to (0, -1.65).
  Vec2 middle = item->Bounds().Center();
  Tween::MoveLocal(item, item->Position() - middle - Vec2{0, 0.65f}, growTime);
  Tween::Scale(item, item->transform->LocalScale() * growth, growTime);
  co_await Seconds(growTime);

  // Without a sound for the name, the second action and the item's own sound are skipped too, and
  // the puzzle starts straight away.
  if (auto name = ManagerSounds::PlayEffect(item->elementName)) {
    co_await Seconds(name->playTime + 0.1f);
    item->SetAnimationActive(true);
    item->PlayActionAnimation();
    if (auto call = ManagerSounds::PlayEffect(item->GetSoundName())) co_await Seconds(call->playTime);
  }
  StartScenePuzzle(item);
}

Routine PuzzleMap::MakeStandAnimationAnim(Ref<ItemStand> chosen) {
  constexpr float distance = 20, seconds = 0.5f;
  for (auto& stand : arrayStands) {
    PopAway(stand);
    // The other items fly outwards from the island's origin: a stand at (3, 4) sends its item to
    // (12, 16).
    Vec3 away = stand->transform->LocalPosition().Normalized() * distance;
    if (stand != chosen) Tween::MoveLocal(stand->itemObject, away, seconds).SetEase(Ease::OutSine);
  }
  co_await Seconds(seconds);
  // Only the chosen item stays visible, to leave with the island; BackToNormal brings the others
  // back.
  for (auto& stand : arrayStands) stand->itemObject->SetActive(stand == chosen);
}

void PuzzleMap::StartScenePuzzle(const Ref<ItemObject>& item) {
  if (_exitButton) _exitButton->Hide();
  StartPuzzleGameEvent(item->Name());
  ModuleGameAnalytics::GameStart(
      ProcessGameID(item->Name()), _moduleData ? _moduleData->ModuleName() : "Puzzles",
      _moduleGame ? ModuleGameAnalytics::GetSubModuleName(_moduleGame) : GameParameterBuilder());
  StopMapAudio();
  PlayParallaxSound();
  // Comes last because HideMap stops the map's routines, and this call is made from one of them.
  HideMap(true, 1.8f);
}

std::string PuzzleMap::ProcessGameID(std::string gameID) {
  constexpr std::string_view blank = "_white";
  // The search goes on from the place of the cut, so marks in a row are all removed: "bear_white"
  // and "bear_white_white" both become "Bear".
  for (size_t at = 0; (at = gameID.find(blank, at)) != std::string::npos;) gameID.erase(at, blank.size());
  return gameID.empty() ? gameID : StringUtils::FirstCharToUpper(gameID);
}

void PuzzleMap::HideMap(bool anim, float time) {
  StopRoutines();
  Tween::KillTarget(TR_Island);
  if (!anim) return SetActive(false);
  FadeDecorations(1, 0, time * 0.7f);
  // The island stays active until the slide is over. The decorations fade in 0.7 of that time,
  // 1.26 of 1.8 seconds, so they are gone first.
  SlideIsland(0, -kOffScreen, time).OnComplete(this, [this] { SetActive(false); });
}

void PuzzleMap::ShowAgain() {
  if (_exitButton) _exitButton->Show();
  SetActive(true);
  PlayMapAudio();
  ShowMap(true, 1);
}

void PuzzleMap::ShowMap(bool anim, float time) {
  SetStandsActive(true);
  // The last choice left the items scattered, hidden or enlarged, so each is put back before the
  // island slides in.
  for (auto& stand : arrayStands) stand->BackToNormal();
  Tween::KillTarget(TR_Island);
  FadeDecorations(anim ? 0.0f : 1.0f, 1, time * 0.8f);
  // It enters from the side opposite to the one it left by: out to -30, in from 30.
  SlideIsland(anim ? kOffScreen : 0, 0, time);
  if (!anim) return;
  StartRoutine([this, time]() -> Routine {
    co_await Seconds(time);
    co_await StartThreeAnimation();  // unless a stand is tapped first
  });
}

Tween PuzzleMap::SlideIsland(float fromX, float toX, float seconds) {
  return Tween::MoveX(TR_Island, toX, seconds).SetFrom(fromX);
}

void PuzzleMap::FadeDecorations(float from, float to, float seconds) {
  for (auto& decoration : arrayBackDecorations) {
    Tween::KillTarget(decoration);
    decoration->SetAlpha(from);
    Tween::Fade(decoration, to, seconds);
  }
}

void PuzzleMap::SetStandsActive(bool active) {
  for (auto& stand : arrayStands) stand->Button_Main->SetButtonEnabled(active);
}

void PuzzleMap::PlayMapAudio() {
  ManagerSounds::PlayBackground(globalMapSound, 0, 0, 0.4f);
  // Empty until the first puzzle has begun, so there is nothing to stop on the first showing.
  if (!_paralaxSound.empty()) ManagerSounds::StopSound(_paralaxSound);
}

void PuzzleMap::StopMapAudio() {
  if (!arrayMapSounds.empty()) ManagerSounds::StopSound(arrayMapSounds.front());
}

void PuzzleMap::StopAllSounds() {
  StopMapAudio();
  ManagerSounds::StopSound(globalMapSound);
  ManagerSounds::StopSound(_paralaxSound);
}

void PuzzleMap::StopSoundFully() {
  for (auto& sounds : {arrayParalexSounds, arrayMapSounds})
    for (auto& sound : sounds) ManagerSounds::StopSound(sound, 0.3f);
}

void PuzzleMap::PlayParallaxSound() {
  if (arrayParalexSounds.empty()) return;
  _paralaxSound = Random::Element(arrayParalexSounds);
  ManagerSounds::PlayBackground(_paralaxSound, 0, 0, _ambientVolume);
}

void PuzzleMap::OnGameExit() {
  if (_exitButton) _exitButton->RemoveListener({this, &PuzzleMap::OnGameExit});
  // Goes first, as it stops the routines: a tap sequence still waiting could otherwise start a
  // puzzle during the exit.
  HideMap(false, 0);
  StopAllSounds();
  StopSoundFully();
  Tween::KillAll();
  ManagerTime::StopRoutines();
  SceneLoader::UnloadScene(kPuzzleScene);
  EndPuzzleGameEvent("Back");
}

void ItemStand::Init(const Ref<ItemObject>& original) {
  itemObject = original->Instantiate();
  // Sharing the stand's parent gives both the same local space, which BackToNormal relies on when
  // it copies the stand's local position.
  itemObject->transform->SetParent(transform->Parent());
  // Has to be saved before BackToNormal, which writes it back.
  _defaultSoringOrderObject = itemObject->SG_Main->order;
  Button_Main->onClick.Set(this, &ItemStand::Trigger_ButtonClick_Select);
  BackToNormal();
}

void ItemStand::Select() {
  Tween::KillTarget(itemObject);
  // Two yoyo loops go up and back: 0.4 to 0.46 to 0.4 in 0.26 seconds. Starting from itemScale
  // keeps repeated calls from adding up.
  Tween::Scale(itemObject, 1.15f * itemScale, 0.13f).SetFrom(itemScale).SetLoops(2, LoopType::Yoyo);
}

void ItemStand::BackToNormal() {
  Tween::KillTarget(itemObject);
  SetActive(true);
  itemObject->SetActive(true);
  itemObject->SetAnimationActive(false);
  itemObject->SG_Main->order = _defaultSoringOrderObject;
  itemObject->transform->SetLocalScale(itemScale);
  itemObject->transform->SetLocalPosition(transform->LocalPosition());
}

float ItemStand::GetAnimTime() const {
  for (auto& clip : itemObject->AN_Main->controller->clips)
    if (clip.name.ends_with("action")) return clip.length;
  return 0;
}

}  // namespace lumo::Puzzles
