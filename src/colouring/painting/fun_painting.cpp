#include "colouring/painting/fun_painting.h"

namespace lumo::Colouring {

REGISTER_TYPE(FunParticle)
REGISTER_TYPE(FunPaintingSystem)

bool FunPaintingSystem::Press(Vec2 place) {
  if (!activeArtboard->OverlapBackGround(place)) return false;
  _activeFunParticle = GetNewParticle();
  _activeFunParticle->SetPosition(place);
  _activeFunParticle->Show(GetNextTexture());
  return true;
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
