#include "balloon/minigames/crack_eggs.h"

#include "balloon/minigames/child_helper.h"
#include "toolkit/effects/effects.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(CrackEggs_BabyDino)
REGISTER_TYPE(CrackEggs_Nest)
REGISTER_TYPE(CrackedEgg)
REGISTER_TYPE(Minigame_CrackEggs)

static constexpr size_t kEggsInPlay = 3;

// ---- the game

void Minigame_CrackEggs::Init(bool levelIsAirborne) {
  std::vector<Vec3> eggSpots, nestSpots;
  for (size_t i = 0; i < kEggsInPlay; ++i) {
    eggSpots.push_back(arrayEggs.at(i)->Position());
    nestSpots.push_back(arrayEggs[i]->_nest->Position());
  }
  for (auto& egg : arrayEggs) egg->Init(_tapNeedToCrack);
  Utils::Shuffle(eggSpots);
  Utils::Shuffle(nestSpots);
  Utils::Shuffle(arrayEggs);
  arrayEggs.resize(kEggsInPlay);
  for (size_t i = 0; i < kEggsInPlay; ++i) {
    Ref<CrackedEgg> egg = arrayEggs[i];
    egg->SetPosition(eggSpots[i]);
    egg->_nest->SetPosition(nestSpots[i]);
    egg->onDone = Callback<>(this, &Minigame_CrackEggs::EggHatched);
    _places.push_back(egg->_nest);
    _dragables.push_back(egg->_dino);
  }
  MiniGameBase::Init(levelIsAirborne);
}

Routine Minigame_CrackEggs::Arrive() {
  co_await Seconds(0.5f);
  for (auto& egg : arrayEggs) {
    egg->Spawn();
    co_await Seconds(0.2f);
  }
  co_await Seconds(0.8f);
  Ask("fx_tx_tap_on_eggs_to_crack");
  AddCallbackToHelper();
}

void Minigame_CrackEggs::EggHatched() {
  if (++eggCrackDoneCounter == kEggsInPlay) SpawnNests();
}

void Minigame_CrackEggs::SpawnNests(Callback<> onComplete) {
  StartRoutine([this, onComplete]() -> Routine {
    co_await Seconds(1.3f);
    co_await SpawnPlaces(0.5f);
    onComplete();
    _nestsAreSpawned = true;
    Ask("fx_tx_stop_babies_to_nests");
  });
}

void Minigame_CrackEggs::RunHelper() {
  if (_nestsAreSpawned) return MiniGameBase::RunHelper();
  for (auto& egg : arrayEggs)
    if (egg->buttonEnabled) return ChildHelper::Activate(Vec2(egg->Position()));
}

// ---- an egg

void CrackedEgg::Init(int tapNeedToCrack) {
  _tapNeedToCrack = std::max(1, tapNeedToCrack);
  buttonEnabled = false;
  onClick.Add(this, &CrackedEgg::RecieveTap);
  SetActive(false);
  _nest->SetActive(false);
}

void CrackedEgg::Spawn() {
  PlayOneOf(_spawnSfxes);
  PopUp(this, 0.15f).OnComplete(this, [this] {
    buttonEnabled = true;
    Utils::StartFloatingInTheAir(_visual);
  });
}

void CrackedEgg::RecieveTap() {
  Tween::KillTarget(transform, true);  // a shake begun in the middle of another would leave the egg askew
  ShakeOptions shake{.duration = 0.3f, .strength = 0.1f, .vibrato = 10, .randomness = 20};
  Tween::ShakePosition(this, shake);
  Tween::ShakeScale(this, shake);
  if (++_tapCounter % _tapNeedToCrack != 0) return;
  ChildHelper::Playing();
  if (_crackCounter == _cracks.size()) return Break();
  _crackRenderer->sprite = _cracks[_crackCounter++];
  PlayOneOf(_tapSfxes);
}

void CrackedEgg::Break() {
  buttonEnabled = false;
  Utils::StopFloatingInAir(_visual);
  PlayOneOf(_hideSfxes);
  _hideParticles->transform->SetParent(transform->Parent());
  _hideParticles->Play();
  _dino->transform->SetParent(transform->Parent());
  _dino->Hatch(Utils::GetRandomElement(_dinoPopSfxes));
  SetActive(false);
  onDone();
}

// ---- a baby and its nest

void CrackEggs_BabyDino::Hatch(std::string sfx) {
  _defaultPosition = Position();
  defaultScale = 1;
  transform->SetLocalScale(1);
  SetActive(true);
  Tween::Scale(_visualBody, _visualBody->LocalScale() * 1.9f, 0.4f).SetFrom(0.0f);
  Sequence hop;
  hop.SetTarget(this);
  hop.Append(Tween::Jump(this, _defaultPosition, {.power = 1.5f, .duration = 0.4f}));
  hop.InsertCallback(0.3f, this, [sfx] { ManagerSounds::PlayEffect(sfx); });
  hop.OnComplete(this, [this] { Rest(); });
}

void CrackEggs_Nest::Spawn(Vec3 pos, bool, Callback<> onComplete) {
  DropIn(pos, 2 * Utils::ScreenBounds2D().extents.y + 5.75f, std::move(onComplete));
}

void CrackEggs_Nest::Resize(const Ref<ItemDrag>& baby) {
  Tween::KillTarget(baby);
  Tween::Scale(baby, 0.8f, 0.1f).SetEase(Ease::OutBounce);
}

Routine CrackEggs_Nest::Celebrate() {
  co_await ItemPlace::Celebrate();
  co_await Seconds(1);
  CallBack(this);
}

}  // namespace lumo::BalloonAdventure
