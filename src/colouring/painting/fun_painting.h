#pragma once

#include "colouring/painting/painting_base.h"

namespace lumo::Colouring {

// The effects that follow one touch.
class FunParticle : public Component {
  FIELDS(Component, _particles)
  void Show(const Ref<Sprite>& texture);
  void DeactivateLooping();
  bool IsPlaying() const { return std::ranges::any_of(_particles, &ParticleSystem::IsPlaying); }

 private:
  std::vector<Ref<ParticleSystem>> _particles;
};

// The finger draws a trail of sparks that fades, and plays notes; each touch brings other shapes. Nothing stays to be
// saved.
class FunPaintingSystem : public PaintingBase {
  FIELDS(PaintingBase, _arrayTexture, _particleTemplate)
  FunPaintingSystem() { _soundFade = 1; }

 protected:
  bool Press(Vec2 place) override;
  void MoveTo(Vec2 place) override;
  void Release() override { _activeFunParticle->DeactivateLooping(); }

 private:
  void PlayNote(Vec2 place);
  Ref<FunParticle> GetNewParticle();
  Ref<Sprite> GetTexture() const { return _arrayTexture.at(_textureIndex % _arrayTexture.size()); }

  std::vector<Ref<Sprite>> _arrayTexture;
  Ref<FunParticle> _particleTemplate;
  size_t _textureIndex = 0;
  Ref<FunParticle> _activeFunParticle;
  std::vector<Ref<FunParticle>> particlePool;
  Vec2 _lastNote;  // where it was played
};

}  // namespace lumo::Colouring
