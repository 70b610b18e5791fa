#include "educational/framework/items/matching_card.h"

namespace lumo::Educational {

REGISTER_TYPE(ItemMatchingCardBase)

Tween ItemMatchingCardBase::Turn(const Ref<SceneObject>& side, float degrees) {
  return Tween::Rotate(side, {0, degrees, 0}, kTurn).SetEase(Ease::InSine);
}

void ItemMatchingCardBase::ShowSide(bool face) {
  _cardContentGO->SetActive(face);
  _cardBackgroundGO->SetActive(!face);
}

void ItemMatchingCardBase::ResetCard() {
  _content->SetActive(true);
  _isShown = false;
  _cardBackgroundGO->transform->SetAngles({});
  _cardContentGO->transform->SetAngles({0, -90, 0});
  ShowSide(false);
}

void ItemMatchingCardBase::ShowCard(Callback<> onShow) {
  if (_isShown) return;
  SetCanClick(false);
  _isShown = true;
  Turn(_cardBackgroundGO, 90).OnComplete(this, [this, onShow] {
    ShowSide(true);
    Turn(_cardContentGO, 0);
    onShow();
  });
}

void ItemMatchingCardBase::HideCard(Callback<> onHide) {
  SetCanClick(false);
  Turn(_cardContentGO, -90).OnComplete(this, [this, onHide] {
    _content->SetActive(true);
    ShowSide(false);
    Turn(_cardBackgroundGO, 0).OnComplete(this, [this, onHide] {
      SetCanClick(true);
      _isShown = false;
      onHide();
    });
  });
}

void ItemMatchingCardBase::PlayWrongAnimation() {
  Tween::Color(SR_Background, wrongColor, 0.1f).SetLoops(2, LoopType::Yoyo).OnComplete(this, [this] {
    SR_Background->color = normalColor;
  });
}

}  // namespace lumo::Educational
