#include "minigames/rocket/gems/gem_hunt.h"

#include "framework/ui/audio/speech.h"
#include "minigames/rocket/gems/sfx_name.h"
#include "toolkit/effects/effects.h"

namespace lumo::RocketAdventure {

REGISTER_TYPE(Minigame_RocketAdventurePart2)
REGISTER_TYPE(GroundController)

void Minigame_RocketAdventurePart2::OnFirstFrame() {
  Init();
  InitHelperHandCallback();
  StartRoutine(RunLevel());
}

void Minigame_RocketAdventurePart2::Init() {
  MiniGameBase::Init();
  _character->Init();
  _ufoShip->Init();
  _earth->StartRotating();
  _gemCart->CallBack.Add(this, &Minigame_RocketAdventurePart2::CartTold);
  _rocket->CallBack.Add(this, &Minigame_RocketAdventurePart2::RocketTook);
  _startButton->clickCallback.Add(this, [this] { StartRoutine(FinishGame()); });
}

Routine Minigame_RocketAdventurePart2::RunLevel() {
  PlayMusic("music_spaceshort");
  SC_TextTitle->Show("", true);
  ManagerSounds::PlayEffect(SfxName::TitleName);
  co_await Seconds(1.5f);
  SC_TextTitle->Burst();
  co_await Seconds(1);
  _character->Spawn();
  _gemCart->Spawn();
  _ufoShip->Spawn();
  co_await Seconds(3);
  co_await NextFrame();  // the cart has arrived and stopped by then
  StartRoutine(ScrollGround());
  co_await Seconds(2);
  AppearGems();
  co_await Seconds(7.7f);
  ManagerSounds::PlayEffect(SfxName::CollectCrystalsTalk);
  SC_ProgressIndicator->SetTotalCount(INDICATOR_COUNT, true);
  co_await Seconds(1.8f);
  DemandGem();
}

// What sets out two seconds after it arrives as the ground stops.
Routine Minigame_RocketAdventurePart2::ScrollGround() {
  _ground->StartScrolling();
  _character->WalkAnimation();
  _gemCart->Animate();
  co_await Seconds(9.5f);
  _ground->StopScrolling();
  _character->IdleAnimation();
  _gemCart->StopAnimating();
}

void Minigame_RocketAdventurePart2::AppearGems() {
  _otherGems = Utils::GetElementsDistinctRandomly(_arrayGems, static_cast<int>(_arrayGemSpawnPositions.size()));
  for (size_t i = 0; i < _otherGems.size(); ++i) _otherGems[i]->Spawn(_arrayGemSpawnPositions[i]);
  _demandedGem = Utils::GetRandomElementAndRemove(_otherGems);
  std::erase(_arrayGems, _demandedGem);
}

void Minigame_RocketAdventurePart2::DemandGem() {
  _gemCart->DemandGem(_demandedGem);
  ManagerSounds::PlayEffect("fx_tx_color_" + _demandedGem->objectID);
  _character->puppet->LookAt(_gemCart->cloud->transform);
  childHelper->Playing();
}

void Minigame_RocketAdventurePart2::CartTold(std::string message, Ref<ItemPlaceBase>) {
  if (message == ItemGemCart_RocketAdventurePart2::kTakes) {
    for (auto& gem : _otherGems) gem->GoBackToAirAftercartRecieve();
  } else if (message == ItemGemCart_RocketAdventurePart2::kHasIt) {
    SC_ProgressIndicator->AddPoint();
    _collected.push_back(_demandedGem->Visual());
    _character->puppet->Play("happy");
  } else if (message == ItemGemCart_RocketAdventurePart2::kOthersMayGo) {
    StartRoutine(HideSpawnedGems());
  } else {
    StartRoutine(_gemCart->IsFull() ? rocketRoutine() : cartRoutine());
    PlayGoodJob();
  }
}

Routine Minigame_RocketAdventurePart2::HideSpawnedGems() {
  for (auto& gem : _otherGems) {
    gem->Hide(true);
    co_await Seconds(0.75f);
  }
}

Routine Minigame_RocketAdventurePart2::cartRoutine() {
  co_await Seconds(2.5f);
  _ufoShip->FlyOver();
  co_await Seconds(2);
  StartRoutine(ScrollGround());
  co_await Seconds(2);
  AppearGems();
  co_await Seconds(8.5f);
  DemandGem();
}

Routine Minigame_RocketAdventurePart2::rocketRoutine() {
  co_await Seconds(1);
  RoutineHandle scroll = StartRoutine(ScrollGround());
  co_await Seconds(2);
  _rocket->Spawn();
  _gemCart->antena->StopAnimating();
  co_await scroll;
  _dragableGemCart = _gemCart->ConverToDragable();
  _character->MakeDragable();
  childHelper->question.clear();  // what is to do now is said each time
  Speech::ForgetQuestion();       // no more crystals
  namesThings = false;            // bear, cart and hood all bear the rocket's id
  co_await Seconds(1.5f);
  childHelper->Playing();
  PointHelperOnRocket();
  const bool areAboard = _character->state == ItemDrag::kHidden && _dragableGemCart->state == ItemDrag::kHidden;
  if (!areAboard) ManagerSounds::PlayEffect(SfxName::BeforeBearDragInRocketTalk);
}

void Minigame_RocketAdventurePart2::PointHelperOnRocket() {
  ShowWay(Utils::GetRandomBoolean() ? Ref<ItemDrag>(_character) : Ref<ItemDrag>(_dragableGemCart), _rocket, nullptr);
}

void Minigame_RocketAdventurePart2::RocketTook() {
  constexpr float besideTheRocket = -11.5f;
  if (_rocket->NeedHood()) _rocket->SpawnHood({besideTheRocket, _ground->Position().y});
  if (_rocket->HoodIsPlaced()) StartRoutine(OfferStart());
}

Routine Minigame_RocketAdventurePart2::OfferStart() {
  PopUp(_startButton, 0.3f);
  Speech::ForgetQuestion();  // the hood is on
  co_await Seconds(1);
  OnHelperNeeded(nullptr);
  co_await Seconds(0.75f);
  if (_startButton->IsWaiting()) ManagerSounds::PlayEffect(SfxName::LetsGoTalk());  // else it counts down already
  co_await Seconds(1.25f);
  childHelper->Kill();
}

Routine Minigame_RocketAdventurePart2::FinishGame() {
  childHelper->Kill();
  PopAway(SC_ProgressIndicator);
  co_await _startButton->RunIntro();
  co_await Seconds(1);
  co_await _rocket->Fly({this, [this] {
                           PopAway(_startButton);
                           _earthMask->SetActive(true);
                           _fireworks->Play();
                         }});
  _fireworks->Stop();
  ArriveHome();
  End();
}

// The Earth comes near, and the bear shows what the child has found.
void Minigame_RocketAdventurePart2::ArriveHome() {
  Vec3 place = _home->Position();
  _rocket->SetActive(false);
  _earth->SetActive(false);
  _home->SetActive(true);
  Tween::MoveY(_ground, _ground->Position().y - 12, 0.8f).SetEase(Ease::InSine);  // the moon stays behind
  Tween::Move(_home, place, 0.8f).SetFrom(_earth->Position()).SetEase(Ease::OutSine);
  Tween::Scale(_home, 1, 0.8f).SetFrom(0.3f).SetEase(Ease::OutBack);
  for (size_t i = 0; i < _treasure.size(); ++i) {
    _treasure[i]->sprite = _collected.at(i);
    PopUp(_treasure[i], 0.3f).SetDelay(0.6f + 0.1f * i);
  }
}

void Minigame_RocketAdventurePart2::OnHelperNeeded(const Ref<ItemDrag>& tapped) {
  if (_startButton->IsWaiting()) return childHelper->Activate(_startButton->Position());
  if (_rocket->HoodIsPlaced()) return;
  if (_dragableGemCart) return ShowWay(NextCargo(), _rocket, tapped);
  childHelper->question = SfxName::CollectCrystalsTalk;
  ShowWay(_demandedGem, _gemCart, tapped);
}

Ref<ItemDrag> Minigame_RocketAdventurePart2::NextCargo() const {
  if (_rocket->NeedHood()) return _rocket->hood;
  if (_dragableGemCart->state == ItemDrag::kHidden) return _character;
  return _dragableGemCart;
}

void GroundController::OnUpdate() {
  if (_isPaused) return;
  _time += Time::Delta();
  for (auto& strip : _strips) strip->OwnMaterial()->numbers["_Move"] = _time;
}

}  // namespace lumo::RocketAdventure
