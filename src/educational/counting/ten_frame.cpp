#include "educational/counting/ten_frame.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(ItemFrame)

void ItemFrame::Init() {
  _defPosition = Position();
  _defScale = transform->LocalScale();
}

void ItemFrame::SetCountableSprites(const Ref<Sprite>& sprite, int countableCount) {
  _countableActiveList.clear();
  for (int i = 0; i < countableCount; ++i) _countableActiveList.emplace_back(_countableList.at(i))->SetSprite(sprite);
}

void ItemFrame::HideActiveCountable(float scaleVal, bool useAnim, float time) {
  for (auto& counter : _countableActiveList) counter->ScaleOverTime(scaleVal, useAnim, time, Ease::InQuad);
}

void ItemFrame::EnterScene(float time, Ease ease, bool goUp, float offsetFromCenter) {
  SetPosition(Position() + Vec3(0, goUp ? offsetFromCenter : -offsetFromCenter));
  SetActive(true);
  Tween::Move(this, _defPosition, time).SetEase(ease);
}

void ItemFrame::CorrectAction() {
  DoScaleObject(0.7f, Ease::InCirc, Ease::OutCirc, Blush({_contentRenderer}, kRightGreen));
}

void ItemFrame::ShakeObject(Callback<> afterRotatingAction) {
  RockInRed(transform, {_contentRenderer}, std::move(afterRotatingAction));
}

void ItemFrame::Hide(float time, float scale, Ease ease, Callback<>) {
  ItemCountingClickable::Hide(time, scale, ease, [this] {
    transform->SetLocalScale(_defScale);
    for (auto& counter : _countableActiveList) counter->ResetCountable();
    HideActiveCountable(0, false, 0);
  });
}

}  // namespace lumo::Educational::Counting
