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

// The finger draws a trail of sparks that fades, and plays notes; each touch brings other shapes. When it rests, the
// firefly flies the same way and plays them again. Nothing stays to be saved.
class FunPaintingSystem : public PaintingBase {
  FIELDS(PaintingBase, _arrayTexture, _particleTemplate)
  FunPaintingSystem() { _soundFade = 1; }
  void OnUpdate() override;
  void Clear() override;

 protected:
  bool Press(Vec2 place) override;
  void MoveTo(Vec2 place) override;
  void Release() override { _activeFunParticle->DeactivateLooping(); }

 private:
  void TouchNote(Vec2 place);
  void PlayNote(Vec2 place) const;
  void Echo(Vec2 place);
  void EndEcho();
  Ref<FunParticle> GetNewParticle();
  Ref<Sprite> GetTexture() const { return _arrayTexture.at(_textureIndex % _arrayTexture.size()); }

  std::vector<Ref<Sprite>> _arrayTexture;
  Ref<FunParticle> _particleTemplate;
  size_t _textureIndex = 0;
  Ref<FunParticle> _activeFunParticle;
  std::vector<Ref<FunParticle>> particlePool;
  std::vector<Vec2> _melody;  // where the finger has played its notes
  size_t _echoed = 0;         // of them
  float _rest = 0;            // seconds since the finger or the firefly played one
  Ref<FunParticle> _echo;
};

}  // namespace lumo::Colouring
