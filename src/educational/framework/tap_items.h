#pragma once

#include "educational/framework/tap_game.h"
#include "toolkit/sequencing/tween_actions.h"

// Tap items with reactions of their own.
namespace lumo::Educational {

// A box or a hat; out of the right one hops a rabbit.
class TapBoxItem : public EducationalTapItemBase {
  FIELDS(EducationalTapItemBase, _rabbit)
  Ref<SceneObject> _rabbit;

  void SetCorrect(bool doesScale = true) override;
  void SetWrong() override { Shake(); }
};

// A letter in a bubble. Popped, it stays an active item: its game judges the round.
class TapBubbleItem : public EducationalTapItemBase {
  FIELDS(EducationalTapItemBase, _popParticles, _collider)
  bool IsMoving = false;  // for its game
  Ref<ParticleSystem> _popParticles;
  Ref<Collider> _collider;

  void SetCorrect(bool doesScale = true) override;
  void SetWrong() override {}
  void Burst();
  void SetBubbleColor(const std::vector<ColorsSharedData>& colorsSharedDataList);  // remembers place and picture
  void ResetBubble();
  void SetGODeactivated() { SetActive(false); }

 private:
  Vec3 _startPosition;
  Ref<Sprite> _startSprite;
};

// A cup or a can.
class TapPourItem : public EducationalTapItemBase {
  FIELDS(EducationalTapItemBase, _pouringParticle)
  Ref<ParticleSystem> _pouringParticle;

  void PourWater(Vec3 pourPosition, float moveDuration, float pouringDuration);  // there, tilts, and comes back
};

// Its clips move and scale it to where the game says.
class AnimatingTapItem : public EducationalTapItemBase {
  FIELDS(EducationalTapItemBase, _moveAnimation, _scaleAnimation)
  Ref<Anim_MoveTo> _moveAnimation;
  Ref<Anim_Scale> _scaleAnimation;

  void UpdateMoveParameters(const Ref<Transform>& targetLocation);
  void UpdateScaleParameters(Vec3 targetScale);
};

}  // namespace lumo::Educational
