#pragma once

#include "framework/ui/item_particle_system.h"

namespace lumo::Instruments {

class InstrumentBase;

struct DataKey {
  Ref<Sprite> icon;
  Ref<AudioClip> sound, secondSoundTrack;
  bool stopSoundOnKeyUp = false;
  float soundFadeDelay = 0.5f;
  RECORD(icon, sound, secondSoundTrack, stopSoundOnKeyUp, soundFadeDelay)
};

// A button on a collider that clicks as soon as it is touched.
class ButtonPhysicsMS : public Component, public PointerDownHandler, public PointerUpHandler {
  FIELDS(Component, TR_Content, doScale, onClick, buttonEnabled)
  METHODS(Component, SetButtonEnabled, SetCollider)
  Event<> onClick;
  void SetButtonEnabled(bool enabled);
  void SetCollider(Ref<Collider> collider);  // its own, unless another is set
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override { SetDown(false); }
  void OnWake() override;
  void OnDisable() override { SetDown(false); }

 protected:
  virtual bool SetDown(bool isDown);  // false when it was so already

  Ref<Transform> TR_Content;  // what moves; its own transform unless set

 private:
  bool doScale = false, buttonEnabled = true, _isDown = false;
  float _scale = 1;
  Ref<Collider> _buttonCollider2D;
};

// Sounds when a finger enters it, so that sliding over the keys plays a run.
class KeyBase : public ButtonPhysicsMS, public PointerEnterHandler, public PointerExitHandler {
  FIELDS(ButtonPhysicsMS, particles, IsDrum, KeyShadow, Icon, KeyIcon)
  virtual void Init(const DataKey& data);
  const DataKey& Data() const { return _data; }
  Vec3 Perch() const;  // for a bird: on a picture's upper edge, so that the picture can be seen
  void OnPointerEnter(PointerEvent&) override { SetDown(true); }
  void OnPointerExit(PointerEvent&) override { SetDown(false); }
  void OnPointerDown(PointerEvent&) override {}
  void OnPointerUp(PointerEvent&) override {}

 protected:
  bool SetDown(bool isDown) override;
  virtual void ShowDown(bool isDown) {}

 private:
  void StartSound();
  void StopSound() const;

  Ref<ParticleSystem> particles;
  bool IsDrum = false;
  Ref<Transform> KeyShadow;
  Ref<SpriteRenderer> Icon;
  Ref<Sprite> KeyIcon;
  DataKey _data;
};

class ItemDrum : public KeyBase {
  FIELDS(KeyBase, GO_Badge, SR_Badge)
  void Init(const DataKey& data) override;

 private:
  void ShowDown(bool isDown) override;
  Ref<SceneObject> GO_Badge;  // shows what a drum sounds like when that isn't a drum of this kit
  Ref<SpriteRenderer> SR_Badge;
  Tween _shake;
};

class ItemFlute : public KeyBase {
  FIELDS(KeyBase, animLiftAmount)

 private:
  void ShowDown(bool isDown) override;
  float animLiftAmount = 0.1f;
};

class ItemPianoKey : public KeyBase {
  FIELDS(KeyBase, PianoKeyShadow)

 private:
  void ShowDown(bool isDown) override;
  Ref<SpriteRenderer> PianoKeyShadow;
};

class ItemSaxaphone : public KeyBase {
  FIELDS(KeyBase, glow)

 private:
  void ShowDown(bool isDown) override { glow->SetActive(isDown); }
  Ref<SceneObject> glow;
};

}  // namespace lumo::Instruments
