/*
 * Turns touches on an instrument's keys into sound, movement and a notice to the instrument.
 * Pointer events end in the virtual SetDown, whose base version lets only a change of state
 * through. KeyBase then starts or stops the clips and calls ShowDown, in which the kinds of key
 * differ. Init has to hand over the DataKey beforehand, since a key without a sound stays mute.
 */
#include "modules/instruments/keys.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/utils.h"
#include "modules/instruments/instrument.h"

namespace lumo::Instruments {

REGISTER_TYPE(ButtonPhysicsMS)
REGISTER_TYPE(KeyBase)
REGISTER_TYPE(ItemDrum)
REGISTER_TYPE(ItemFlute)
REGISTER_TYPE(ItemPianoKey)
REGISTER_TYPE(ItemSaxaphone)

static constexpr float kKeySeconds = 0.1f;

void ButtonPhysicsMS::OnWake() {
  if (!TR_Content) TR_Content = transform;
  // The height at rest is read once, on waking, so that a release returns to it however often the
  // button was pressed.
  _scale = TR_Content->LocalScale().y;
  SetCollider(_buttonCollider2D ? _buttonCollider2D : Get<Collider>());
}

void ButtonPhysicsMS::SetCollider(Ref<Collider> collider) {
  _buttonCollider2D = collider;
  // Passes the stored state on, so that a newly set collider agrees with buttonEnabled.
  SetButtonEnabled(buttonEnabled);
}

void ButtonPhysicsMS::SetButtonEnabled(bool enabled) {
  buttonEnabled = enabled;
  if (_buttonCollider2D) _buttonCollider2D->SetEnabled(enabled);
}

void ButtonPhysicsMS::OnPointerDown(PointerEvent&) {
  if (SetDown(true)) onClick.Raise();
}

bool ButtonPhysicsMS::SetDown(bool isDown) {
  // Stores the new state and compares it with the old one: a release of a button that is up, as
  // when it is disabled untouched, ends here.
  if (std::exchange(_isDown, isDown) == isDown) return false;
  if (!doScale) return true;
  Tween::KillTarget(TR_Content);
  Tween::Scale(TR_Content, isDown ? _scale * 1.1f : _scale, kKeySeconds);
  return true;
}

Vec3 KeyBase::Perch() const {
  constexpr float feet = 0.55f;  // of the height from the middle to the edge: its claws hold on to it
  if (!KeyShadow) return TR_Content->Position();
  const Rect disc = KeyShadow->Get<Renderer>()->WorldBounds();
  // A disc 2 units high gives 0.45 * 2 / 2, so the perch is 0.45 above its middle.
  return KeyShadow->Position() + Vec3{0, (1 - feet) * disc.height / 2};
}

void KeyBase::Init(const DataKey& data) {
  _data = data;
  if (IsDrum) return;
  Icon->sprite = data.icon ? data.icon : KeyIcon;
  KeyShadow->SetLocalScale(data.icon ? 1 : 0.8f);
}

bool KeyBase::SetDown(bool isDown) {
  if (!ButtonPhysicsMS::SetDown(isDown)) return false;
  isDown ? StartSound() : StopSound();
  ShowDown(isDown);
  return true;
}

void KeyBase::StartSound() {
  if (!_data.sound) return;
  auto instrument = GetInParents<InstrumentBase>();
  if (_data.secondSoundTrack && Speech::IsLine(*_data.secondSoundTrack))
    instrument->HushBefore(_data.secondSoundTrack->name);
  for (auto& clip : {_data.secondSoundTrack, _data.sound})
    if (clip) ManagerSounds::PlayEffect(clip->name);
  if (particles) particles->Play();
  instrument->PlayParticleSystem();
  instrument->AnimateInstrument();
  instrument->BeStruck(this, particles ? particles->Position() : Position());
}

void KeyBase::StopSound() const {
  if (!_data.stopSoundOnKeyUp) return;
  for (auto& clip : {_data.secondSoundTrack, _data.sound})
    if (clip) ManagerSounds::StopSound(clip->name, _data.soundFadeDelay);
}

void ItemDrum::Init(const DataKey& data) {
  KeyBase::Init(data);
  GO_Badge->SetActive(static_cast<bool>(data.icon));
  SR_Badge->sprite = data.icon;
}

void ItemDrum::ShowDown(bool isDown) {
  if (!isDown) return;
  const float swing = 8.0f * static_cast<float>(Utils::RandomDirection());
  _shake.Kill();
  // A second hit during the shake starts upright, not from the angle where the first was cut off.
  TR_Content->SetAngle(0);
  // The middle swing covers twice the angle in twice the time, so the pace stays even: with 8
  // degrees it goes 0, 8, -8, 0.
  _shake = Sequence()
               .Append(Tween::RotateLocal(TR_Content, {0, 0, swing}, 0.05f))
               .Append(Tween::RotateLocal(TR_Content, {0, 0, -swing}, 0.1f))
               .Append(Tween::RotateLocal(TR_Content, {}, 0.05f))
               .SetTarget(this);
}

void ItemFlute::ShowDown(bool isDown) {
  Tween::KillTarget(TR_Content);
  // The fixed start keeps the stroke whole even if the tween before it was killed halfway.
  Tween::MoveLocalY(TR_Content, isDown ? animLiftAmount : 0, kKeySeconds).SetFrom(isDown ? 0 : animLiftAmount);
}

void ItemPianoKey::ShowDown(bool isDown) {
  Tween::KillTarget(PianoKeyShadow);
  if (isDown) return PianoKeyShadow->SetAlpha(1);
  Tween::Fade(PianoKeyShadow, 0, kKeySeconds);
}

}  // namespace lumo::Instruments
