#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Letters {

// Colours and fades all that is drawn at and below its object.
class FadeEffect : public Component {
  FIELDS(Component, time)
  METHODS(Component, InitColor, FadeTo, FadeToNoAnim, SetLayer)
  float time = 0.2f;
  void InitColor();  // keeps that of its text, or else of its picture
  void SetColor(Color color);
  Color GetColor() const { return _color.value_or(Color::White); }
  void FadeTo(float alpha);
  void FadeToNoAnim(float alpha);
  void SetLayer(int order);

 private:
  std::vector<Ref<Renderer>> InItsColor();
  std::optional<Color> _color;  // while there is none, each thing keeps its own
};

// One effect of a pool. With a label it is a letter that floats away among its sparks.
class ParticleItem : public Component {
  FIELDS(Component, ParticleID, _system, _text)
  std::string ParticleID;
  bool IsReady() const { return !object->IsActive(); }
  void Play(Vec2 position, float scale, const std::string& symbol);

 private:
  Routine RecycleWhenOver();
  Ref<ParticleSystem> _system;
  Ref<Label> _text;
};

// Nothing shows while all effects of a kind are busy.
class ParticlesController : public Component {
  FIELDS(Component, _arrayParticles)
  static void ShowParticle(Vec2 position, const std::string& particleID, float scale, const std::string& symbol = "");
  static void ShowSymbol(Vec2 position, const std::string& symbol) { ShowParticle(position, "char", 1, symbol); }
  static void ShowSpriteParticle(Vec2 position, float scale);  // a puff of smoke, with its sound
  void OnWake() override { _instance = this; }

 private:
  static inline Ref<ParticlesController> _instance;
  std::vector<Ref<ParticleItem>> _arrayParticles;
};

// The card lobby's screens share one wall: each fades over to the next.
void FadeIn(const Ref<Component>& screen);
void FadeOut(const Ref<Component>& screen);

}  // namespace lumo::Educational::Letters
