#include "colouring/painting/fun_painting.h"

#include "colouring/painting/finger.h"
#include "colouring/painting/on_the_sheet.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

REGISTER_TYPE(FunParticle)
REGISTER_TYPE(FunPaintingSystem)

bool FunPaintingSystem::Press(Vec2 place) {
  if (!activeArtboard->OverlapBackGround(place)) return false;
  _activeFunParticle = GetNewParticle();
  _activeFunParticle->SetPosition(place);
  ++_textureIndex;
  _activeFunParticle->Show(GetTexture());
  TouchNote(place);
  return true;
}

void FunPaintingSystem::MoveTo(Vec2 place) {
  constexpr float kNoteEvery = 1.5f;
  _activeFunParticle->SetPosition(place);
  if (_melody.empty() || Distance(place, _melody.back()) > kNoteEvery) TouchNote(place);
}

void FunPaintingSystem::TouchNote(Vec2 place) {
  constexpr size_t kLongest = 16;
  if (_melody.size() == kLongest) _melody.erase(_melody.begin());
  _melody.push_back(place);
  PlayNote(place);
}

void FunPaintingSystem::OnUpdate() {
  constexpr float kPause = 1.5f, kBeat = 0.3f;
  constexpr size_t kShortest = 3;
  if (!Finger::IsUp()) {
    if (_echo) EndEcho();
    _rest = 0;
    return PaintingBase::OnUpdate();
  }
  PaintingBase::OnUpdate();
  _rest += Time::Delta();
  if (_melody.size() < kShortest || _rest < (_echoed == 0 ? kPause : kBeat)) return;
  _rest = 0;
  _echoed < _melody.size() ? Echo(_melody[_echoed++]) : EndEcho();
}

void FunPaintingSystem::Clear() {
  PaintingBase::Clear();
  if (_echo) EndEcho();
  _melody.clear();
}

void FunPaintingSystem::Echo(Vec2 place) {
  if (const Ref<Firefly> firefly = activeArtboard->GetInChildren<Firefly>()) firefly->FlyTo(place);
  const bool begins = !_echo;
  if (begins) _echo = GetNewParticle();
  _echo->SetPosition(place);
  if (begins) _echo->Show(GetTexture());
  PlayNote(place);
}

void FunPaintingSystem::EndEcho() {
  std::exchange(_echo, nullptr)->DeactivateLooping();
  _melody.clear();
  _echoed = 0;
}

// The higher the finger, the higher the note. Any two of these sound well together.
void FunPaintingSystem::PlayNote(Vec2 place) const {
  static constexpr std::array kNotes{"c4", "d4", "e4", "g4", "a4", "c5"};
  const Rect sheet = activeArtboard->Bounds();
  const float height = std::clamp((place.y - sheet.y) / sheet.height, 0.0f, 0.999f);
  const std::string note = kNotes.at(static_cast<size_t>(height * kNotes.size()));
  ManagerSounds::PlayEffect("fx_instruments_marimba_" + note, 0, 0, false, {}, 0.6f);
}

Ref<FunParticle> FunPaintingSystem::GetNewParticle() {
  for (const auto& particle : particlePool)
    if (!particle->IsPlaying()) return particle;
  return particlePool.emplace_back(Copy(_particleTemplate, transform));
}

void FunParticle::Show(const Ref<Sprite>& texture) {
  for (const auto& particle : _particles) {
    particle->sprites = {texture};
    particle->Play();
  }
}

void FunParticle::DeactivateLooping() {
  for (const auto& particle : _particles) particle->StopEmitting();
}

}  // namespace lumo::Colouring
