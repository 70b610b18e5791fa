/*
 * Leads the game through its rounds: a rocket is put together, a bear boards, the stars are
 * pressed and the rocket flies. Init subscribes to the rockets' events, and from then on these
 * drive the rounds: Constructed brings the bears, Boarding the launch pad, and Flown either the
 * next rocket or the end. The steps share _spawnedRocket, which is empty until the first
 * SpawnRocket and is replaced in each round.
 */
#include "minigames/rocket/builder/rocket_builder.h"

#include "minigames/rocket/builder/sfx_name.h"

namespace lumo::RocketAdventure {

REGISTER_TYPE(Minigame_RocketAdventurePart1)
REGISTER_TYPE(SceneRepositioner_RocketAdventurePart1)

void Minigame_RocketAdventurePart1::OnFirstFrame() {
  Init();
  InitHelperHandCallback();
  StartRoutine(RunStartUp());
}

void Minigame_RocketAdventurePart1::Init() {
  MiniGameBase::Init();
  _clouds->Init();
  _floatingClouds->Init();
  // The spots are collected before the first bear moves, because Init sends it off the screen.
  // Taking each spot out of the list as it is given keeps two bears from sharing one.
  std::vector<Vec2> spots;
  for (auto& bear : _bears) spots.push_back(bear->Position());
  for (auto& bear : _bears) {
    bear->SetDefaultPosition(Utils::GetRandomElementAndRemove(spots));
    bear->Init();
  }
  for (auto& rocket : _rockets) {
    rocket->OnConstructed.Add(this, [this] { StartRoutine(Constructed()); });
    rocket->CallBack.Add(this, &Minigame_RocketAdventurePart1::Boarding);
    rocket->OnFly.Add(this, [this] { StartRoutine(Flown()); });
  }
  SC_ProgressIndicator->SetTotalCount(INDICATOR_COUNT, true);
}

Routine Minigame_RocketAdventurePart1::RunStartUp() {
  _clouds->Move();
  _floatingClouds->StartFloating();
  PlayMusic(SfxName::BgMusic);
  SC_TextTitle->Announce(SfxName::Title);
  co_await Seconds(1.5f);
  SC_TextTitle->Burst();
  co_await Seconds(1);
  SpawnRocket();
}

void Minigame_RocketAdventurePart1::SpawnRocket() {
  // The random choice stands unless this is the first rocket of the run and one matches
  // _firstRocketType. The flag is static, so playing the game again in the same run starts with a
  // random rocket.
  _spawnedRocket = RandomElement(_rockets);
  for (auto& rocket : _rockets)
    if (!oneHasSpawned && rocket->placeID == _firstRocketType) _spawnedRocket = rocket;
  oneHasSpawned = true;
  // Keeps a rocket from coming twice, so the list must hold at least INDICATOR_COUNT of them at
  // the start.
  std::erase(_rockets, _spawnedRocket);
  _spawnedRocket->Spawn(_puzzle_ShapePieces);
  childHelper->Playing();
}

Routine Minigame_RocketAdventurePart1::Constructed() {
  _onRocketConstructParticles->Play();
  PlayGoodJob();
  co_await Seconds(_onRocketConstructParticles->time);
  for (auto& bear : _bears) bear->Spawn();
  co_await Seconds(1);
  // The placeID is part of the sound's name: "red" gives "fx_tx_rocket_red_bear".
  ManagerSounds::PlayEffect("fx_tx_rocket_" + _spawnedRocket->placeID + "_bear");
  childHelper->Playing();
}

void Minigame_RocketAdventurePart1::Boarding(std::string message, Ref<ItemPlaceBase>) {
  if (message == ItemRocket_RocketAdventurePart1::kIsReady) StartRoutine(ShowLaunchPad());
  if (message != ItemRocket_RocketAdventurePart1::kBearIsIn) return;
  // The passenger leaves the list before the loop, or Hide would make it leap out of its rocket.
  // It also no longer comes back with the bears of later rounds.
  std::erase(_bears, _spawnedRocket->PickedBear());
  for (auto& bear : _bears) bear->Hide(true);
}

Routine Minigame_RocketAdventurePart1::ShowLaunchPad() {
  co_await _sceneRepositioner->RepositionUp();
  ManagerSounds::PlayEffect(SfxName::RocketNeedLaunchTalk);
  co_await Seconds(0.75f);
  _rocketStarter->ShowStuff(_spawnedRocket);
}

Routine Minigame_RocketAdventurePart1::Flown() {
  SC_ProgressIndicator->AddPoint();
  co_await _sceneRepositioner->RepositionDown();
  co_await Seconds(0.5f);
  // Must come before SpawnRocket, which puts another rocket into _spawnedRocket. By now the scene
  // is down again.
  _spawnedRocket->ComeDownUnseen();
  // The count goes up first: the third flight makes it 3 and brings another rocket, the fourth
  // makes it 4 and ends the level.
  if (++_currentScore == INDICATOR_COUNT) co_return FinishLevel();
  SpawnRocket();
}

void Minigame_RocketAdventurePart1::FinishLevel() {
  StartRoutine(RunCelebrationFxes());
  End(SC_ProgressIndicator);
}

Routine Minigame_RocketAdventurePart1::RunCelebrationFxes() {
  _celebrationParticles->Play();
  ManagerSounds::PlayEffect(SfxName::FinishLevelCelebrate);
  co_await Seconds(_celebrationParticles->time);
  _fireworks->Play();
}

void Minigame_RocketAdventurePart1::OnHelperNeeded(const Ref<ItemDrag>& tapped) {
  // A hint may be asked for during the title, before there is a rocket, and RocketIsConstructing
  // would then read an empty reference.
  if (!_spawnedRocket) return;
  childHelper->question =
      RocketIsConstructing() ? "fx_tx_vehicles_rocket1_construct" : "";  // the others are said each time
  if (RocketIsConstructing()) return ShowPieceHint(tapped ? tapped->Get<SliceItemDrag>() : nullptr);
  childHelper->indexTime = 2;
  // A star waiting to be pressed goes before the way of a bear. Once the right bear has boarded it
  // is no longer in _bears, so ShowWay gets none and shows nothing unless an item was tapped.
  if (auto button = _rocketStarter->NextButton()) return childHelper->Activate(button->Position());
  auto pilot = std::ranges::find(_bears, _spawnedRocket->placeID, [](auto& bear) { return bear->objectID; });
  ShowWay(pilot == _bears.end() ? nullptr : *pilot, _spawnedRocket, tapped);
}

void Minigame_RocketAdventurePart1::ShowPieceHint(const Ref<SliceItemDrag>& tapped) {
  std::vector<Ref<SliceItemDrag>> loose = _puzzle_ShapePieces->LoosePieces();
  // A tapped piece is shown even if no other is loose; without one, the random choice needs a list
  // that is not empty.
  if (!tapped && loose.empty()) return;
  Ref<SliceItemDrag> piece = tapped ? tapped : RandomElement(loose);
  childHelper->indexTime = 1;
  childHelper->Activate(Vec3(piece->DefaultPosition()), piece->place->Position());
}

void Minigame_RocketAdventurePart1::RemoveGame() {
  // The puzzle may still be half done, so its routines are stopped and its pieces released first.
  _puzzle_ShapePieces->Hide();
  MiniGameBase::RemoveGame();
}

}  // namespace lumo::RocketAdventure
