#include "pets/bath/bath.h"

#include "framework/ui/audio/speech.h"
#include "pets/yard/pets_controller.h"
#include "toolkit/effects/refuse.h"

namespace lumo::Pets {

REGISTER_TYPE(MiniGame_Pets_Tub)
REGISTER_TYPE(ItemPet_Tub)
REGISTER_TYPE(ItemDraggableTub)
REGISTER_TYPE(ItemShower)

void MiniGame_Pets_Tub::Init(const Ref<PetProfile>& pet) {
  Pet().Become(pet);
  for (auto& tool : Tools()) {
    tool->OnFinishedDrag.Add(this, &MiniGame_Pets_Tub::SetStateButton);
    tool->AnimationHelper.Add(this, &MiniGame_Pets_Tub::PlayTubAnimations);
  }
  _itemShower->AssignAction.Add(this, &MiniGame_Pets_Tub::CheckShower);
  _childHelper->CallBackHelpNeeded.Add(this, &MiniGame_Pets_Tub::HelpNeeded);
  _yardBackButton->AddListener({this, [this] { Trigger_OnClick_Unload(true); }});
  _frontFoamGO->SetParent(Pet().puppet->Bone("hat"), false);
}

void MiniGame_Pets_Tub::SetCharacter(int dirtCount, float alpha) {
  _itemPet->transform->SetLocalPosition(_itemPet->_localpos);
  Pet().dirt->SetDirtNewScene(dirtCount, alpha);
  _frontFoamGO->SetLocalScale(0);
}

void MiniGame_Pets_Tub::ActivateScene() {
  ManagerSounds::PlayBackground("music_phone_gameplay", 0, 0, 0.5f);
  SetActive(true);
  _childHelper->Init();
  SetBusy(false);
  StartRoutine(TubWelcome());
  MiniGame_PetsAnalytics::StartRun(MiniGame_PetsAnalytics::kBath);
}

void MiniGame_Pets_Tub::DeactivateScene() {
  _order = kSoap;
  _childHelper->Kill();
  ManagerSounds::StopAllSounds();
  SetActive(false);
  for (auto& tool : Tools()) tool->Reset();
  _itemShower->Kill(false);
  _bathTubeGO->SetActive(true);
  _carpetTransform->SetActive(false);
}

void MiniGame_Pets_Tub::Leave(bool isDone, bool playSound) {
  if (_isDoingRoutineAnimation || PetsSceneLoader::IsSwitching()) return;
  if (playSound) Play("fx_page11", 0.7f);
  PetsSceneLoader::UnloadTubScene();
  MiniGame_PetsAnalytics::EndRun(isDone);
}

Routine MiniGame_Pets_Tub::TubWelcome() {
  co_await Seconds(1);
  Play("fx_tx_pets_bath_time");
  co_await Seconds(0.8f);
  if (!_isDoingRoutineAnimation) Pet().PlayTalk();
}

MiniGame_Pets_Tub::Tool MiniGame_Pets_Tub::ExpectedTool() const {
  if (_order == kSoap) return _soap;
  if (_order == kTowel) return _towel;
  return _order == kDryer ? _dryer : nullptr;
}

void MiniGame_Pets_Tub::PlayTubAnimations(Tool tubItem) {
  if (_order == kDone) return void(tubItem->StartRoutine(tubItem->Return()));  // who goes on washing isn't wrong
  if (tubItem != ExpectedTool() || _isDoingRoutineAnimation) {
    Refuse();
    MiniGame_PetsAnalytics::IncreaseMistakes();
    tubItem->StartRoutine(tubItem->ShakeAndBack());
    return;
  }
  tubItem->_state = ItemDraggableTub::State::SNAPPED;
  if (_order == kSoap) return void(StartRoutine(DoStep(PlaySoapAnimation())));
  StartRoutine(DoStep(_order == kTowel ? PlayTowelAnimations() : PlayDryerAnimation()));
}

void MiniGame_Pets_Tub::CheckShower() {
  if (PetsSceneLoader::IsSwitching() || _order == kDone) return;
  if (_order == kShower && !_isDoingRoutineAnimation) return void(StartRoutine(DoStep(DoShowerAnim())));
  if (_order == kShower) return;  // a second finger in the same frame
  _itemShower->Shake();
  Refuse();
  SetStateButton(true);
}

void MiniGame_Pets_Tub::Refuse() {
  Play("fx_wrong7");
  if (!_isDoingRoutineAnimation) Pet().PlaySad();
}

Routine MiniGame_Pets_Tub::DoStep(Routine step) {
  SetBusy(true);
  co_await step;
  ++_order;
  MiniGame_PetsAnalytics::IncreaseRound();
  SetBusy(false);
  if (_order == kShower) _itemShower->DoShowerScale();
  if (_order == kDone) co_await OnRoutineComplete();
}

Routine MiniGame_Pets_Tub::Bring(Tool tool, Vec3 to) {
  co_await Hop(tool, to, 4, 0.5f);
  PlayAt(_starsParticleSystem, to);
}

Routine MiniGame_Pets_Tub::PlaySoapAnimation() {
  const Vec3 middle = _itemPet->TR_SoapPos->Position(), offset{-0.5f, -0.2f, 0};
  co_await Bring(_soap, middle + offset);
  Play("fx_bubble_burst5");
  co_await Seconds(0.2f);
  Play("fx_bubbling");
  _itemPet->Enjoy(2);
  _soap->IPS_particle->Play();
  _bubblesParticleSystem->Play();
  Tween::Scale(_frontFoamGO, 1.3f, 3);
  Pet().dirt->UnsetDirt(0.5f, 3);
  auto rub = [this, middle, offset](float degrees) {
    _soap->SetPosition(middle + Rotation::FromAngles({0, 0, degrees}).Apply(offset));
  };
  Tween rubbing = Tween::Value(0.0f, 360.0f, 1, rub).SetTarget(this).SetEase(Ease::InOutSine).SetLoops(3);
  co_await rubbing;
  _soap->StartRoutine(_soap->Return());
  _bubblesParticleSystem->Stop(true);
  ManagerSounds::StopSound("fx_bubbling");
  Play("fx_cartoonsuccess2");
  _bigBubbleParticleSystem->Play();
  _stars1ParticleSystem->Play();
  Pet().PlayTalk();
  co_await Seconds(4);
}

Routine MiniGame_Pets_Tub::DoShowerAnim() {
  PlayAt(_starsParticleSystem, _itemShower->Position());
  _itemShower->Get<Collider>()->SetEnabled(false);
  _itemShower->Kill(true);
  co_await Seconds(0.9f);
  _itemShower->IPS_water->Play();
  PlayLooped("fx_bath_water", 0.6f);
  Pet().dirt->UnsetDirt(0, 3);
  co_await Tween::Scale(_frontFoamGO, 0, 4).SetEase(Ease::InQuad);
  _itemShower->IPS_water->Stop(true);
  ManagerSounds::StopSound("fx_bath_water");
  Play(Pet().Actions().HelloSoundFx, 1, 0.7f);
  _itemPet->Enjoy(1);
  co_await Seconds(4);
  _smokeParticleElement->Play();
  PopAway(_bathTubeGO, 0.2f);
  Play("fx_smoke1");
  PopUp(_carpetTransform, 0.5f, Ease::InOutBounce);
  Vec3 onCarpet = IsNarrowScreen() ? Vec3{1.37f, 3.94f, 0} : Vec3{1.48f, 3.93f, 0};
  _itemShower->MakeWay(true);
  Tween jump = Tween::JumpLocal(_itemPet, onCarpet, {.power = 5, .duration = 0.8f});
  co_await jump;
  _itemShower->MakeWay(false);
  _itemShower->Get<Collider>()->SetEnabled(true);
  Pet().PlayTalk();
  _stars1ParticleSystem->Play();
}

Routine MiniGame_Pets_Tub::PlayTowelAnimations() {
  const Vec3 middle = _itemPet->TR_SoapPos->Position(), reach{0.55f, 0.85f, 0};
  co_await Bring(_towel, middle);
  _towel->SetActive(false);
  _towelActiveGO->SetPosition(middle);
  _towelActiveGO->SetActive(true);
  co_await Seconds(0.15f);
  _itemPet->Enjoy(2);
  PlayLooped("fx_towel1", 0.5f);
  co_await Tween::Move(_towelActiveGO, middle + reach, 0.5f);
  co_await Tween::Move(_towelActiveGO, middle - reach, 0.5f).SetLoops(6, LoopType::Yoyo);
  ManagerSounds::StopSound("fx_towel1");
  _towelActiveGO->SetActive(false);
  _towel->SetActive(true);
  _towel->StartRoutine(_towel->Return());
  Pet().PlayTalk();
  _stars1ParticleSystem->Play();
}

Routine MiniGame_Pets_Tub::PlayDryerAnimation() {
  const Vec3 place = _itemPet->TR_DryerPos->Position() + Vec3(-1.4f, 3.5f, 0), sway{0.1f, 0.1f, 0};
  Tween::Rotate(_dryer, {0, 0, -20}, 0.5f);
  co_await Bring(_dryer, place);
  co_await Seconds(0.2f);
  PlayLooped("fx_dye1", 0.6f);
  _itemPet->Enjoy(2);
  _dryer->IPS_particle->Play();
  Tween::Rotate(_dryer, {0, 0, 3}, 1).SetLoops(4, LoopType::Yoyo);
  co_await Tween::Move(_dryer, place + sway, 1);
  co_await Tween::Move(_dryer, place - sway, 1).SetLoops(3, LoopType::Yoyo);
  ManagerSounds::StopSound("fx_dye1");
  _dryer->StartRoutine(_dryer->Return());
  _stars1ParticleSystem->Play();
  Pet().PlayTalk();
}

Routine MiniGame_Pets_Tub::OnRoutineComplete() {
  co_await Seconds(2.5f);
  _confettiParticleSystem->Play();
  Play("fx_correct1", 0.5f);
  co_await Seconds(0.4f);
  Pet().PlayTalk();
  co_await Seconds(Pet().puppet->ClipLength());
  Play("fx_tx_pets_so_clean");
  co_await Pet().WaitBeforeAnim("Happy");
  co_await Seconds(1.5f);
  Leave(true, false);
}

void MiniGame_Pets_Tub::SetBusy(bool busy) {
  _isDoingRoutineAnimation = busy;
  for (auto& tool : Tools()) tool->SetStateContent(busy);
  SetStateButton(!busy);
}

void MiniGame_Pets_Tub::SetStateButton(bool free) {
  free = free && !_isDoingRoutineAnimation;
  _yardBackButton->GetInChildren<ButtonScale>()->buttonEnabled = free;
  _childHelper->Playing();
  if (!free) _childHelper->StopHelperHandCountDown();
}

void MiniGame_Pets_Tub::HelpNeeded() {
  if (_order == kShower) {
    _childHelper->question = _itemShower->called;
    return _childHelper->Activate(_itemShower->Position());
  }
  Tool tool = ExpectedTool();
  if (!tool) return;
  _childHelper->question = tool->called;
  _childHelper->Activate(tool->Position(), _itemPet->TR_SoapPos->Position());
}

void ItemPet_Tub::Enjoy(int playTimes) {
  _enjoying.Stop();
  _enjoying = StartRoutine(figure->WaitBeforeAnim("Happy", playTimes));
}

void ItemPet_Tub::OnPointerClick(PointerEvent&) {
  if (figure->puppet->IsResting() && !_enjoying.IsRunning()) figure->PlayHappy(0.5f);
}

void ItemDraggableTub::Init() {
  PetsDraggable::Init();
  _defPos = transform->LocalPosition();
  _defScale = transform->LocalScale();
}

void ItemDraggableTub::CheckCollision() {
  if (Below<ItemPet_Tub>().empty() || PetsSceneLoader::IsSwitching()) return void(StartRoutine(Return()));
  AnimationHelper.Raise(this);
}

void ItemDraggableTub::SetStateContent(bool locked) {
  _isLocked = locked;
  SR_Renderer->color = locked && _state != State::SNAPPED ? kLockedTint : Color::White;
}

Routine ItemDraggableTub::Return() {
  _state = State::RETURNING;
  if (IPS_particle) IPS_particle->Stop(true);
  Tween::KillTarget(transform);
  Tween::Scale(this, _defScale, 0.2f);
  Tween::Rotate(this, Vec3(), 0.2f);
  co_await Tween::MoveLocal(this, _defPos, 0.2f);
  Reset();
}

Routine ItemDraggableTub::ShakeAndBack() {
  _state = State::RETURNING;
  co_await Refuse(this, {SR_Renderer});
  co_await JumpHome();
  Reset();
}

void ItemDraggableTub::Reset() {
  Tween::KillTarget(transform);
  transform->SetLocalPosition(_defPos);
  transform->SetLocalScale(_defScale);
  transform->SetAngle(0);
  Lower();
  _state = State::IDLE;
  SetStateContent(_isLocked);
}

void ItemShower::OnPointerClick(PointerEvent&) {
  if (_shaking.IsActive()) return;
  Play("fx_page14");
  Play(called);
  AssignAction.Raise();
}

void ItemShower::DoShowerScale() {
  _pulse = Tween::Scale(this, _initScale * 1.1f, 0.7f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

void ItemShower::Kill(bool anim) {
  _pulse.Kill();
  Tween::Scale(this, _initScale, anim ? 0.7f : 0);
}

void ItemShower::MakeWay(bool isUp) {
  constexpr float kOutOfSight = 4;
  Tween::MoveLocalY(this, isUp ? kOutOfSight : -kOutOfSight, isUp ? 0.2f : 0.5f).SetRelative();
}

void ItemShower::Shake() { _shaking = Refuse(this, {SR_Renderer}, {.shake = 0.2f, .strength = 35}); }

}  // namespace lumo::Pets
