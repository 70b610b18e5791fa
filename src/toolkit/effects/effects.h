#pragma once

#include "engine/engine.h"
#include "framework/ui/item_particle_system.h"

namespace lumo {

// Shows a thing and lets it grow from nothing to its own size; one that has shrunk to nothing, to 1.
Tween PopUp(const Mover& thing, float seconds = 0.4f, Ease ease = Ease::OutBack);

// Its counterpart: shrinks a thing and hides it; then it has its own size again. It may be shown again meanwhile.
Tween PopAway(const Mover& thing, float seconds = 0.2f);

// A one-shot animation, such as a puff of smoke.
class ParticleElement : public Component {
  FIELDS(Component, anim, time)
  METHODS(Component, Play, Stop)
  Ref<Animator> anim;
  float time = 1;  // seconds it stays visible
  void Play();
  void Stop();

 private:
  Routine HideLater();
};

// Copies of one particle group for repeated use; they are given up again, one by one, when nobody asks any more.
class ParticlePool : public Component {
  FIELDS(Component, ParticleEffect, decrementOnIdleTime, prefillCount)
  Ref<SceneObject> ParticleEffect;  // the template
  float decrementOnIdleTime = 10;
  int prefillCount = 0;
  Ref<ItemParticleSystem> GetParticle();  // hidden: place it and play it
  void PrefillParticles();
  void OnFirstFrame() override { PrefillParticles(); }
  void OnUpdate() override;

 private:
  Ref<ItemParticleSystem> Make();
  std::vector<Ref<ItemParticleSystem>> _arrayParticlePool;
  float _currentTimer = 0;
};

class Randomize {
 public:
  static int Range(int min, int max) { return Random::Range(min, max); }
};

class SpriteEffectHue : public Component {
 public:
  enum class ColorState { NORMAL = 0, HUE = 1 };
  FIELDS(Component, colorHue, colorDefault, arraySR)
  METHODS(Component, SetColorState)
  Ref<Material> colorHue, colorDefault;
  std::vector<Ref<SpriteRenderer>> arraySR;
  void SetColorState(ColorState colorState);
};

class GraphicColorDimmer : public Component {
 public:
  struct GraphicElement {
    Ref<Renderer> Graphic;
    Color OriginalColor, DimmedColor;
    RECORD(Graphic, OriginalColor, DimmedColor)
  };
  FIELDS(Component, _graphicsToDimList)
  METHODS(Component, DimeColor, RestoreColor)
  void DimeColor();
  void RestoreColor();
  void DimeToColor(Color color);

 private:
  std::vector<GraphicElement> _graphicsToDimList;
};

// Pulses while it is shown.
class ItemBeat : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
};

// Sways about its place.
class ItemSwing : public Component {
  FIELDS(Component, active, horizontal, power, speed)
  bool active = true, horizontal = false;
  float power = 0.2f, speed = 1;
  void OnWake() override { _defaultPosition = Position(); }
  void OnUpdate() override;

 private:
  float _time = 0;
  Vec2 _defaultPosition;
};

class AnimationCurveObject : public DataAsset {
  FIELDS(DataAsset, animationCurve)
  Curve animationCurve;
};

// These let animations call code.
class AnimationEventTrigger : public Component {
  FIELDS(Component, _eventsList)
  METHODS(Component, InvokeEvent)
  void InvokeEvent(int eventIndex);

 private:
  std::vector<Event<>> _eventsList;
};

class AnimatorSounds : public Component {
  FIELDS(Component)
  METHODS(Component, Trigger_Animation_PlayEffect)
  void Trigger_Animation_PlayEffect(std::string soundName);
};

class AnimTrigger : public Component {
  FIELDS(Component)
  METHODS(Component, Trigger_Animation_Finish)
  Callback<> CallBack;
  void Trigger_Animation_Finish() { CallBack(); }
};

class AnimatorEvents : public Component {
  FIELDS(Component, CallBackAnimation)
  METHODS(Component, Trigger_Animation_CallBack)
  Event<> CallBackAnimation;
  void Trigger_Animation_CallBack() { CallBackAnimation.Raise(); }
};

}  // namespace lumo
