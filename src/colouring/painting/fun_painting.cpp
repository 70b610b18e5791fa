#include "colouring/painting/fun_painting.h"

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
  PlayNote(place);
  return true;
}

void FunPaintingSystem::MoveTo(Vec2 place) {
  constexpr float kNoteEvery = 1.5f;
  _activeFunParticle->SetPosition(place);
  if (Distance(place, _lastNote) > kNoteEvery) PlayNote(place);
}

// The higher the finger, the higher the note. Any two of these sound well together.
void FunPaintingSystem::PlayNote(Vec2 place) {
  static constexpr std::array kNotes{"c4", "d4", "e4", "g4", "a4", "c5"};
  const Rect sheet = activeArtboard->Bounds();
  const float height = std::clamp((place.y - sheet.y) / sheet.height, 0.0f, 0.999f);
  const std::string note = kNotes.at(static_cast<size_t>(height * kNotes.size()));
  ManagerSounds::PlayEffect("fx_instruments_marimba_" + note, 0, 0, false, {}, 0.6f);
  _lastNote = place;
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
