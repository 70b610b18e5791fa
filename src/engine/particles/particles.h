#pragma once

#include "engine/draw/renderer.h"
#include "engine/tween/ease.h"

namespace lumo {

struct Span {
  float min = 0, max = 0;  // drawn evenly between them
};
template <>
struct ValueCodec<Span> {  // a number or [min, max]
  static void Read(Span& value, const Data& data, ReadContext& context);
  static Data Write(const Span& value);
  static void Copy(Span& to, const Span& from, const CopyContext&) { to = from; }
};

enum class EmitShape { Point, Circle, Ring, Box, Cone };

// Small pictures born in world space: they stay behind when the emitter moves on.
class ParticleSystem : public Renderer {
  FIELDS(Renderer, sprites, duration, loop, playOnEnable, rate, burst, maxParticles, lifetime, speed, startSize, angle, spin,
         gravity, drag, shape, shapeSize, direction, spread, colors, fadeIn, fadeOut, sizeOverLife, localSpace, simulationSpeed)
 public:
  std::vector<Ref<Sprite>> sprites;
  float duration = 1;
  bool loop = false, playOnEnable = false;
  float rate = 0;  // a second
  int burst = 0;   // at once at the start of each pass
  int maxParticles = 200;
  Span lifetime{1, 1}, speed{1, 1}, startSize{0.3f, 0.3f}, angle{0, 0}, spin{0, 0};
  Vec2 gravity;
  float drag = 0;
  EmitShape shape = EmitShape::Point;
  Vec2 shapeSize;
  float direction = 90, spread = 360;  // degrees
  std::vector<Color> colors;           // one is drawn for each particle
  float fadeIn = 0, fadeOut = 0.3f;    // shares of the lifetime
  Curve sizeOverLife;
  bool localSpace = false;
  float simulationSpeed = 1;

  void Play();  // again from empty when it was not playing
  void StopEmitting();  // living particles end by themselves
  void Clear();
  void Emit(int count);
  bool IsPlaying() const;  // emitting, or particles still live
  bool IsEmitting() const { return emitting_; }
  int Count() const;

  ParticleSystem();
  ~ParticleSystem() override;
  void OnEnable() override;
  void OnDisable() override;
  Rect LocalBounds() const override;
  void Draw(DrawList& list) override;
  void Simulate(float seconds);

 private:
  struct Pool;
  std::unique_ptr<Pool> pool_;
  bool emitting_ = false;
  float time_ = 0;
};

}  // namespace lumo
