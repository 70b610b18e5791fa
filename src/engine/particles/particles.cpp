#include "engine/particles/particles.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/draw/draw_list.h"
#include "engine/phases.h"
#include "engine/time/time.h"

namespace lumo {

REGISTER_TYPE(ParticleSystem)

struct ParticleSystem::Particle {
  Vec2 position, velocity;
  float age, lifetime, size, angle, spin;
  float phase;  // 0 to 1: where its swaying and fluttering begin
  Color color;
  int sprite;

  float Share() const { return age / lifetime; }
};

struct ParticleSystem::Pool {
  std::vector<Particle> particles;
  RandomGenerator random{Random::NewSeed()};
  float owed = 0;   // particles not yet emitted
  Vec2 lastOrigin;  // where the emitter was
  Vec2 place;       // of the present burst, when it keeps together
  Color color;
};

// ---- content

void ValueCodec<Span>::Read(Span& value, const Data& data, ReadContext& context) {
  Vec2 read;
  ValueCodec<Vec2>::Read(read, data, context);
  value = {read.x, read.y};
}
Data ValueCodec<Span>::Write(const Span& value) { return ValueCodec<Vec2>::Write({value.min, value.max}); }

void ValueCodec<ParticlePreset>::Read(ParticlePreset& value, const Data& data, ReadContext& context) {
  if (!Assets::FileExists("particles/" + data.AsText() + ".json")) {
    context.Fail(data, "there are no particles \"" + data.AsText() + "\"");
  }
  value.owner->LoadPreset(data.AsText());
}

void ParticleSystem::LoadPreset(std::string_view name) {
  ReadContext context;
  context.file = "particles/" + std::string(name) + ".json";
  ReadRecord(this, *TypeInfo::Find("ParticleSystem"), Data::Parse(Assets::ReadFile(context.file), context.file),
             context);
  preset.name = name;
}

// ---- playing

ParticleSystem::ParticleSystem() : pool_(std::make_unique<Pool>()) {}
ParticleSystem::~ParticleSystem() = default;

int ParticleSystem::Count() const { return static_cast<int>(pool_->particles.size()); }

void ParticleSystem::OnEnable() {
  if (playOnEnable) Play();
}

void ParticleSystem::OnDisable() {
  if (playsHidden) return;
  StopEmitting();
  Clear();
}

void ParticleSystem::Play() {
  if (emitting_ || !MayPlay()) return;
  emitting_ = begins_ = true;
}

void ParticleSystem::StopEmitting() { emitting_ = false; }
void ParticleSystem::Clear() { pool_->particles.clear(); }

void ParticleSystem::Simulate(float seconds) {
  Move(seconds);
  if (emitting_) EmitOverTime(seconds);
  pool_->lastOrigin = Position();
}

void ParticleSystem::Move(float seconds) {
  float kept = std::exp(-drag * seconds);
  auto& particles = pool_->particles;
  std::erase_if(particles, [&](Particle& particle) {
    particle.age += seconds;
    particle.velocity = (particle.velocity + gravity * seconds) * kept;
    particle.position += particle.velocity * seconds;
    particle.angle += particle.spin * seconds;
    return particle.age >= particle.lifetime;
  });
}

void UpdateParticles() {
  for (size_t i = 0; i < Listed<ParticleSystem>::Count(); ++i) {
    ParticleSystem* system = Listed<ParticleSystem>::At(i);
    if (system->IsPlaying()) system->Simulate(Time::Delta() * system->simulationSpeed);
  }
}

// ---- emitting

namespace {

Vec2 OnUnitCircle(RandomGenerator& random) { return Rotated({1, 0}, random.Range(0.0f, 360.0f)); }

float Pick(const Span& span, RandomGenerator& random) { return random.Range(span.min, span.max); }

Color PickColor(const std::vector<Color>& colors, RandomGenerator& random) {
  return colors.empty() ? Color::White : colors[static_cast<size_t>(random.Range(0, static_cast<int>(colors.size())))];
}

}  // namespace

// World space without the parents' scale: an effect shows even where its parent is shrunk to nothing.
Affine ParticleSystem::EmitterPose() const {
  Rotation rotation = transform->WorldRotation();
  float scale = std::abs(transform->LocalScale().x);
  return {rotation.Apply({scale, 0, 0}), rotation.Apply({0, scale, 0}), rotation.Apply({0, 0, scale}), Position()};
}

void ParticleSystem::BeginPass() {
  pool_->place = shape == EmitShape::Box
                     ? Vec2{pool_->random.Range(-0.5f, 0.5f), pool_->random.Range(-0.5f, 0.5f)} * shapeSize
                     : OnUnitCircle(pool_->random) * std::sqrt(pool_->random.Value()) * 0.5f * shapeSize;
  pool_->color = PickColor(colors, pool_->random);
  Emit(burst);
}

// In the frame's own phase, so that the emitter may still be placed after Play.
void ParticleSystem::Begin() {
  pool_->owed = 0;
  pool_->lastOrigin = Position();
  time_ = 0;
  BeginPass();
  constexpr float step = 0.1f, longest = 120;
  for (float passed = 0; passed < std::min(prewarm, longest); passed += step) Simulate(step);
}

void ParticleSystem::EmitOverTime(float seconds) {
  if (std::exchange(begins_, false)) Begin();
  time_ += seconds;
  pool_->owed = std::max(0.0f, std::min(pool_->owed + rate * seconds, static_cast<float>(maxParticles)));
  int count = static_cast<int>(pool_->owed);
  pool_->owed -= static_cast<float>(count);
  for (int i = 1; i <= count; ++i) {  // spread along the way that the emitter took
    EmitAt(Lerp(pool_->lastOrigin, Vec2(Position()), static_cast<float>(i) / static_cast<float>(count)));
  }
  if (time_ < duration) return;
  emitting_ = loop;
  time_ = std::min(time_ - duration, duration);
  if (loop) BeginPass();
}

void ParticleSystem::Emit(int count) {
  if (!MayPlay()) return;
  for (int i = 0; i < std::min(count, maxParticles); ++i) EmitAt(Position());
}

void ParticleSystem::EmitAt(Vec2 origin) {
  if (Count() >= maxParticles) return;
  RandomGenerator& random = pool_->random;
  float side = random.Range(-0.5f, 0.5f), across = random.Range(-0.5f, 0.5f);
  float heading = direction + spread * side;
  Vec2 place;
  switch (shape) {
    case EmitShape::Point: break;
    case EmitShape::Box: place = Vec2{random.Range(-0.5f, 0.5f), across} * shapeSize; break;
    case EmitShape::Circle: place = OnUnitCircle(random) * std::sqrt(across + 0.5f) * 0.5f * shapeSize; break;
    case EmitShape::Ring:
      heading = 360 * across;
      place = Rotated({1, 0}, heading) * 0.5f * shapeSize;
      break;
    case EmitShape::Cone: place = Rotated({0, side * shapeSize.x}, direction); break;
  }
  Particle particle{together ? pool_->place : place,
                    Rotated({Pick(speed, random), 0}, heading),
                    0,
                    std::max(Pick(lifetime, random), 0.01f),
                    Pick(startSize, random),
                    Pick(angle, random),
                    Pick(spin, random),
                    random.Value(),
                    PickColor(colors, random),
                    random.Range(0, static_cast<int>(sprites.size()))};
  if (together) particle.color = pool_->color;
  if (!localSpace) {
    Affine pose = EmitterPose();
    particle.position = origin + pose.ApplyVector(particle.position);
    particle.velocity = pose.ApplyVector(particle.velocity);
    particle.size *= std::abs(transform->LocalScale().x);
  }
  // One picture after the other: each change between them costs a draw call.
  pool_->particles.insert(std::ranges::upper_bound(pool_->particles, particle.sprite, {}, &Particle::sprite), particle);
}

// ---- drawing

Rect ParticleSystem::LocalBounds() const {
  Rect world = WorldBounds();
  Vec2 center = transform->ToLocal(world.Center());
  return Rect::Around(center, world.Size());
}

Rect ParticleSystem::WorldBounds() const {
  Affine pose = localSpace ? EmitterPose() : Affine();
  Rect bounds{Position().x, Position().y, 0, 0};
  bool isFirst = true;
  for (const Particle& particle : pool_->particles) {
    float reach = 2 * (particle.size + sway) * pose.axisX.Length();
    Rect around = Rect::Around(pose.Apply(particle.position), {reach, reach});
    bounds = std::exchange(isFirst, false) ? around : bounds.Union(around);
  }
  return bounds;
}

// The list may have become shorter since the particle's birth.
const Sprite* ParticleSystem::SpriteOf(const Particle& particle) const {
  return sprites.empty() ? nullptr : sprites[static_cast<size_t>(particle.sprite) % sprites.size()].Get();
}

void ParticleSystem::Draw(DrawList& list) {
  Affine pose = localSpace ? EmitterPose() : Affine();
  for (const Particle& particle : pool_->particles) {
    const Sprite* sprite = SpriteOf(particle);
    if (!sprite || !sprite->texture) continue;
    float share = particle.Share(), turn = 2 * kPi * (particle.phase + particle.age * flutter);
    float alpha = std::min({fadeIn > 0 ? share / fadeIn : 1, fadeOut > 0 ? (1 - share) / fadeOut : 1, 1.0f});
    float size = particle.size * (sizeOverLife.keys.empty() ? 1 : sizeOverLife.At(share));
    Vec2 half = sprite->Size();
    half *= size / 2 / std::max({half.x, half.y, 1e-6f});
    if (flutter != 0) half.x *= std::cos(turn);

    Vec2 center = particle.position;
    if (sway != 0) center.x += sway * std::sin(2 * kPi * (particle.phase + particle.age / 2));
    Vec2 right = Rotated({half.x, 0}, particle.angle), up = Rotated({0, half.y}, particle.angle);
    const Vec2 corners[] = {pose.Apply(center - right - up), pose.Apply(center + right - up),
                            pose.Apply(center + right + up), pose.Apply(center - right + up)};
    const Rect& pixels = sprite->pixels;
    const Texture& texture = *sprite->texture;
    float width = static_cast<float>(texture.width), height = static_cast<float>(texture.height);
    Rect uv{pixels.x / width, (pixels.y + pixels.height) / height, pixels.width / width, -pixels.height / height};
    Color tint = color * particle.color;
    list.Quad(&texture, corners, uv, tint.WithAlpha(tint.a * alpha));
  }
}

}  // namespace lumo
