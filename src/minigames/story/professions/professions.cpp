/*
 * Runs the level from the title to the final celebration. Vehicles pass from _arrayVehicles to
 * _arrayReadyVehicles when their professional appears, and from there to _currentSpawnedVehicle
 * when they drive in. After that the vehicles' own reports keep the game going: kIsIn scores a
 * point, and kLeaves brings the next professional and vehicle until the score is full.
 */
#include "minigames/story/professions/professions.h"

#include "framework/core/analytics/crash_analytics_manager.h"

namespace lumo::Story {

REGISTER_TYPE(Minigame_Professions)
REGISTER_TYPE(ItemSun_Professions)

static constexpr int PROFESSION_COUNT = 9;

void Minigame_Professions::OnFirstFrame() {
  Init();
  InitHelperHandCallback();
  StartRoutine(RunLevel());
  ManagerSounds::PlayBackground("music_sea");
}

void Minigame_Professions::Init() {
  MiniGameBase::Init();
  _clouds->Init();
  _sun->Init();
  SC_TextTitle->Announce(_titleSfx);
  SC_ProgressIndicator->SetActive(false);
  for (auto& vehicle : _arrayVehicles) {
    vehicle->_onCharacterPlaceInCarParticles = _onCharacterPlaceInCarParticles;
    vehicle->Init();
    vehicle->CallBack.Add(this, &Minigame_Professions::VehicleReports);
  }
}

Routine Minigame_Professions::RunLevel() {
  _clouds->Move();
  co_await Seconds(1.8f);
  SC_TextTitle->Burst();
  co_await Seconds(0.7f);
  co_await SpawnCharactersOnStart();
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect("fx_tx_sort_characters_by_their_occupations");
  SC_ProgressIndicator->SetTotalCount(PROFESSION_COUNT, true);
  co_await Seconds(3.2f);
  SpawnVehicle();
}

Routine Minigame_Professions::SpawnCharactersOnStart() {
  for (Vec2 point : _characterPositions) {
    SpawnCharacter(point);
    co_await Seconds(0.8f);
  }
}

Ref<ItemCharacter_Professions> Minigame_Professions::SpawnCharacter(Vec2 point) {
  // The vehicle is drawn first and its professional follows from it, so whoever floats has a
  // vehicle still to come. _arrayVehicles must not be empty here.
  _arrayReadyVehicles.push_back(Utils::GetRandomElementAndRemove(_arrayVehicles));
  Ref<ItemCharacter_Professions> character = _arrayReadyVehicles.back()->ReferencedCharacter();
  character->Spawn(point, RandomElement(arrayCharacterSpawnSfx));
  return character;
}

void Minigame_Professions::SpawnVehicle() {
  childHelper->Playing();
  _currentSpawnedVehicle = Utils::GetRandomElementAndRemove(_arrayReadyVehicles);
  _currentSpawnedVehicle->Spawn();
}

void Minigame_Professions::VehicleReports(std::string what, Ref<ItemPlaceBase>) {
  if (what == ItemVehicle_Professions::kIsIn) return ManageScore();
  // The point is counted at kIsIn, before kLeaves, so the ninth vehicle finds the score full and
  // calls no other.
  if (what == ItemVehicle_Professions::kLeaves && _currentScore < PROFESSION_COUNT) StartRoutine(ManageTraffic());
}

void Minigame_Professions::ManageScore() {
  PlayGoodJob();
  SC_ProgressIndicator->AddPoint();
  // The score alone ends the level, so the scene has to supply nine vehicles; with fewer,
  // SpawnVehicle would draw from an empty list.
  if (++_currentScore == PROFESSION_COUNT) StartRoutine(FinishLevel());
}

Routine Minigame_Professions::ManageTraffic() {
  // With three starting places, six professionals are left for the first six departures; after the
  // next two, just a vehicle comes.
  if (!_arrayVehicles.empty()) {
    co_await Pause(3);
    // _currentSpawnedVehicle is still the one that was just boarded, so the newcomer takes the
    // place in the air that its driver left.
    auto character = SpawnCharacter(_currentSpawnedVehicle->ReferencedCharacter()->AirPos());
    co_await Until([character] { return character->IsSpawned; });
  }
  co_await Seconds(1);
  SpawnVehicle();
}

Routine Minigame_Professions::FinishLevel() {
  // Set before the first wait, because Take's steps look at isLast when it is time to drive off;
  // the last vehicle stays in the scene.
  _currentSpawnedVehicle->isLast = true;
  childHelper->Kill();
  After(1.2f, [this] { PopAway(SC_ProgressIndicator); });  // its last star is seen
  co_await Seconds(6);
  ManagerSounds::PlayEffect(_celebrationSfx);
  _finalCelebrationParticles->Play();
  End();
}

void Minigame_Professions::OnHelperNeeded(const Ref<ItemDrag>& tapped) {
  Ref<ItemVehicle_Professions> vehicle = _currentSpawnedVehicle;
  if (!vehicle) {
    constexpr const char* early = "OnHelperNeeded: _currentSpawnedVehicle == null";
    Log::Info(early);
    return CrashAnalyticsManager::Log(early);
  }
  // State 1 means that the vehicle has braked and waits. A tapped professional gets the hint only
  // if it belongs to this vehicle; without a tap the hint is shown anyway.
  if (vehicle->state != 1 || (tapped && tapped->objectID != vehicle->placeID)) return;
  childHelper->Activate(vehicle->ReferencedCharacter()->HelpPoint(), vehicle->HelpPoint() + Vec2{0, tapped ? 2.0f : 0});
}

void ItemSun_Professions::Init() {
  _disco->SetLocalScale(_minScale);
  // With the default values it grows from 0.95 to 1.05 in 1.5 seconds and shrinks back in as many.
  Tween::Scale(_disco, _maxScale, _scalingAnimationDuration).SetEase(_discoEase).SetLoops(-1, LoopType::Yoyo);
  Tween::Rotate(_rays, {0, 0, -360}, _raysRotationCycleTime, TurnMode::Add)
      .SetEase(_raysEase)
      .SetLoops(-1, LoopType::Incremental);
}

}  // namespace lumo::Story
