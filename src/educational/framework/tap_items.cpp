/*
 * Gives some tap items their own reactions: a rabbit hops out, a bubble pops, a cup pours, clips
 * get new goals. A bubble goes through a cycle: SetBubbleColor remembers its place and picture,
 * Burst empties it, and ResetBubble restores what was remembered.
 */
#include "educational/framework/tap_items.h"

namespace lumo::Educational {

REGISTER_TYPE(TapBoxItem)
REGISTER_TYPE(TapBubbleItem)
REGISTER_TYPE(TapPourItem)
REGISTER_TYPE(AnimatingTapItem)

void TapBoxItem::SetCorrect(bool doesScale) {
  EducationalTapItemBase::SetCorrect(doesScale);
  constexpr float kStep = 0.4f;
  // The rabbit grows, hops up by 1 and down again in two yoyo loops, then shrinks away.
  Sequence()
      .Append(Tween::Scale(_rabbit, 1, kStep))
      .Append(Tween::MoveY(_rabbit, 1, kStep).SetRelative().SetLoops(2, LoopType::Yoyo))
      .Append(Tween::Scale(_rabbit, 0.0f, kStep))
      .SetTarget(_rabbit->transform);
}

void TapBubbleItem::SetBubbleColor(const std::vector<ColorsSharedData>& colorsSharedDataList) {
  _startPosition = Position();
  // Burst clears the picture, so this must run while the bubble still shows it.
  _startSprite = _objectImage->sprite;
  _collider->SetEnabled(true);
  ColorsSharedData colors = Random::Element(colorsSharedDataList);
  _mainText->color = colors.MainColor;
  _mainText->outlineColor = colors.OutlineColor;
  _popParticles->colors = {colors.MainColor};
}

void TapBubbleItem::SetCorrect(bool) {
  Sounds::Play("fx_successhigh1");
  Burst();
  // The object stays on for a second so that the particles can be seen.
  CallLater(1, {this, &TapBubbleItem::SetGODeactivated});
}

void TapBubbleItem::Burst() {
  _popParticles->Play();
  _helperGlow->SetActive(false);  // the others' may be helping
  _objectImage->sprite = nullptr;
  _mainText->text.clear();
  _collider->SetEnabled(false);
}

void TapBubbleItem::ResetBubble() {
  Tween::KillTarget(transform);
  CancelCalls();  // popped less than a second ago, it would vanish again
  // Only picture and place come back here; the text needs SetData, and the collider
  // SetBubbleColor.
  _objectImage->sprite = _startSprite;
  SetPosition(_startPosition);
  SetActive(true);
  IsMoving = false;
}

void TapPourItem::PourWater(Vec3 pourPosition, float moveDuration, float pouringDuration) {
  const JumpOptions overTheOthers{.power = 3, .duration = moveDuration};
  Vec3 angles = transform->Angles();
  // The last jump's goal, Position(), is read while the sequence is being built, before anything
  // moves, so it leads back to where the item stands now.
  Sequence()
      .Append(Tween::Jump(this, pourPosition, overTheOthers))
      .AppendCallback(_pouringParticle, &ParticleSystem::Play)
      .Append(Tween::Rotate(this, {-angles.x, -angles.y, 35}, pouringDuration).SetLoops(2, LoopType::Yoyo))
      .AppendCallback(_pouringParticle, &ParticleSystem::StopEmitting)
      .Append(Tween::Jump(this, Position(), overTheOthers))
      .SetTarget(transform);
}

void AnimatingTapItem::UpdateMoveParameters(const Ref<Transform>& targetLocation) {
  if (_moveAnimation) _moveAnimation->SetToPoint(targetLocation->Position());
}

void AnimatingTapItem::UpdateScaleParameters(Vec3 targetScale) {
  if (_scaleAnimation) _scaleAnimation->SetEndValue(targetScale);
}

}  // namespace lumo::Educational
