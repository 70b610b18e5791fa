#pragma once

#include <memory>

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

// A circle and a ring fill the shape's size, a cone starts as wide as that and opens by its spread.
enum class EmitShape { Point, Circle, Ring, Box, Cone };

class ParticleSystem;

// The file content/particles/<name>.json with values for all other fields. In content it stands before those that
// differ.
struct ParticlePreset {
  std::string name;
  ParticleSystem* owner = nullptr;
};
template <>
struct ValueCodec<ParticlePreset> {
  static void Read(ParticlePreset& value, const Data& data, ReadContext& context);
  static Data Write(const ParticlePreset& value) { return Data(value.name); }
  static void Copy(ParticlePreset& to, const ParticlePreset& from, const CopyContext&) { to.name = from.name; }
};

// Small pictures born in world space: they stay behind when the emitter moves on. Hidden, they are gone, unless it
// plays on unseen. The emitter's own scale is that of the whole effect.
class ParticleSystem : public Renderer, public Listed<ParticleSystem> {
  FIELDS(Renderer, preset, sprites, duration, loop, playOnEnable, rate, burst, maxParticles, lifetime, speed, startSize,
         angle, spin, gravity, drag, sway, flutter, shape, shapeSize, together, direction, spread, colors, fadeIn,
         fadeOut, sizeOverLife, localSpace, simulationSpeed, prewarm)
 public:
  ParticlePreset preset{"", this};
  std::vector<Ref<Sprite>> sprites;  // one is drawn for each particle
  float duration = 1;                // seconds of a pass; without `loop` there is one
  bool loop = false, playOnEnable = false;
  float rate = 0;  // a second
  int burst = 0;   // at once at the start of each pass
  int maxParticles = 200;
  Span lifetime{1, 1}, speed{1, 1}, startSize{0.3f, 0.3f};  // a size is that of the longer side
  Span angle{0, 0}, spin{0, 0};                             // degrees, and degrees a second
  Vec2 gravity;
  float drag = 0;     // slows them down: at 1, a third of the speed is left after a second
  float sway = 0;     // units to each side, like a falling leaf
  float flutter = 0;  // turns a second about its own axis, like confetti
  EmitShape shape = EmitShape::Point;
  Vec2 shapeSize;
  bool together = false;               // each burst begins in one place of the shape, in one colour
  float direction = 90, spread = 360;  // degrees; from a ring they fly outwards
  std::vector<Color> colors;           // one is drawn for each particle
  float fadeIn = 0, fadeOut = 0.3f;    // shares of the lifetime
  Curve sizeOverLife;
  bool localSpace = false;  // they move with the emitter
  float simulationSpeed = 1;
  float prewarm = 0;  // seconds that have passed already when it begins
  bool playsHidden = false;

  void LoadPreset(std::string_view name);
  void Play();          // again from empty when it was not playing
  void StopEmitting();  // living particles end by themselves
  void Clear();
  void Emit(int count);  // at once, playing or not
  bool IsPlaying() const { return emitting_ || Count() > 0; }
  bool IsEmitting() const { return emitting_; }
  int Count() const;

  ParticleSystem();
  ~ParticleSystem() override;
  void OnEnable() override;
  void OnDisable() override;
  Rect LocalBounds() const override;
  Rect WorldBounds() const override;
  void Draw(DrawList& list) override;
  void Simulate(float seconds);

 private:
  struct Particle;
  struct Pool;

  bool MayPlay() const { return playsHidden || IsActiveAndEnabled(); }
  Affine EmitterPose() const;
  void Move(float seconds);
  void Begin();
  void EmitOverTime(float seconds);
  void EmitAt(Vec2 origin);
  void BeginPass();
  const Sprite* SpriteOf(const Particle& particle) const;

  std::unique_ptr<Pool> pool_;
  bool emitting_ = false, begins_ = false;
  float time_ = 0;  // in this pass
};

}  // namespace lumo
