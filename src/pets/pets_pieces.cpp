#include "pets/pets_pieces.h"

#include "toolkit/effects/any_of.h"

namespace lumo::Pets {

REGISTER_TYPE(ItemDecoration)

Ref<Voice> Play(const std::string& sound, float volume, float delay) {
  if (sound.empty()) return nullptr;
  Ref<ItemAudioSource> played = ManagerSounds::PlayEffect(sound, 0, delay, false, {}, volume);
  return played ? played->source : nullptr;
}

void PlayLooped(const std::string& sound, float volume) { ManagerSounds::PlayEffect(sound, 0, 0, true, {}, volume); }

void PlayAmbientSound() { Play(AnyOf("fx_ambient_", 4)); }

void PlayAt(const Ref<ItemParticleSystem>& effect, Vec3 place) {
  effect->SetPosition(place);
  effect->Play();
}

Tween Hop(const Mover& thing, Vec3 to, float power, float seconds, Ease ease) {
  return Tween::Jump(thing, to, {.power = power, .duration = seconds}).SetEase(ease);
}

void StartFloating(const Ref<Transform>& thing) {
  Tween::MoveLocal(thing, {-0.1f, -0.1f, 0}, 0.8f).OnComplete([thing] {
    Tween::MoveLocal(thing, {0.1f, 0.1f, 0}, 0.8f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
}

void StopFloating(const Ref<Transform>& thing) {
  Tween::KillTarget(thing);
  thing->SetLocalPosition(Vec3());
}

void LetGoWhenTouchesStop(const Ref<InteractableBase>& thing) {
  ManagerInteractions::instance->OnInactive.Add(&*thing, [thing] {
    if (thing->isInteracted) thing->OnInteractEnd();
  });
}

void PetsDraggable::Init() {
  DraggableBase::Init();
  _restLayer = SG_group->layer;
  LetGoWhenTouchesStop(this);
}

void PetsDraggable::OnInteractBegin(Vec2 point) {
  if (!CanPickUp() || Input::IsOverUi(grip.Last().fingerId)) return;  // the gate or a pop-up may lie over it
  DraggableBase::OnInteractBegin(point);
  _state = State::DRAGGING;
  _hasMoved = false;
  Tween::KillTarget(transform);
  Tween::Scale(this, _defScale * _heldScale, 0.1f);
  SG_group->layer = "Foreground";
  PickedUp();
  SetInHand(true);
}

// Below a thumb that only holds the tablet it is as if nobody had it, until that slides away with it.
void PetsDraggable::Run() {
  const Touch* finger = isInteracted && grip.IsHeld() ? Input::Find(grip.Last().fingerId) : nullptr;
  if (!finger) return;
  SetInHand(IsBusy(*finger));
  if (finger->hasMoved && !std::exchange(_hasMoved, true)) DraggingAction.Raise();
}

void PetsDraggable::SetInHand(bool inHand) {
  if (std::exchange(_isInHand, inHand) == inHand) return;
  inHand ? IPS_trail->Play() : IPS_trail->Hide();
  inHand ? PlayLooped("fx_sparklesdrag") : ManagerSounds::StopSound("fx_sparklesdrag");
  OnFinishedDrag.Raise(!inHand);
}

void PetsDraggable::OnInteractEnd() {
  DraggableBase::OnInteractEnd();
  Tween::KillTarget(transform);
  Tween::Scale(this, _defScale, 0.1f);
  CheckCollision();
  SetInHand(false);
}

void PetsDraggable::Lower() { SG_group->layer = _restLayer; }

Routine PetsDraggable::JumpHome() {
  _state = State::RETURNING;
  co_await Hop(this, transform->Parent()->ToWorld(_defPos), 2, 0.3f, Ease::OutQuad);
  transform->SetLocalPosition(_defPos);
  Lower();
}

void ItemDecoration::OnWake() {
  if (!IsNarrowScreen()) return;
  _isLocal ? transform->SetLocalPosition(TR_TabletPos) : transform->SetPosition(TR_TabletPos);
  transform->SetLocalScale(TabletScale);
}

}  // namespace lumo::Pets
