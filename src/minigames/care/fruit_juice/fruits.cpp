#include "minigames/care/fruit_juice/fruits.h"

#include "minigames/care/fruit_juice/sfx_name.h"

namespace lumo::Care {

REGISTER_TYPE(ItemFruit_FruitJuice)

void ItemFruit_FruitJuice::Init() {
  _manner = {.pickUpSound = SfxName::FruitClick, .heldOrder = 100, .sparkle = Sparkle::UntilHome};
  _parent = transform->Parent();
  _pictureScale = SR_Body->transform->LocalScale();
  SetActive(false);
}

void ItemFruit_FruitJuice::Spawn(Vec2 placePos) {
  Tween::KillTarget(this);
  StopWiggling();
  transform->SetParent(_parent);
  transform->SetLocalScale(0);
  transform->SetAngle(0);
  SetDefaultPosition(placePos);
  SetPosition(placePos);
  SetActive(true);
  IsBlendered = false;
  ManagerSounds::PlayEffect(SfxName::FruitSpawn);
  Tween::Scale(this, 1.0f, 0.15f).OnComplete(this, [this] { MakeInteractable(); });
}

void ItemFruit_FruitJuice::MakeInteractable() {
  _isLocked = false;
  colliderProduct->SetEnabled(true);
  ArrivedHome();
}

void ItemFruit_FruitJuice::ArrivedHome() {
  StoryDragItem::ArrivedHome();
  if (_isLocked) SetState(kHidden);
}

void ItemFruit_FruitJuice::StartWiggling() {
  StopWiggling();
  Tween::ScaleY(SR_Body, _pictureScale.y * 0.93f, 0.6f).SetEase(Ease::OutSine).SetLoops(-1, LoopType::Yoyo);
}

void ItemFruit_FruitJuice::StopWiggling() {
  Tween::KillTarget(SR_Body->transform);
  SR_Body->transform->SetLocalScale(_pictureScale);
}

void ItemFruit_FruitJuice::OnBlenderEnter() {
  constexpr int inJarOrder = 21;
  objectID = "idk";
  IsBlendered = true;
  SetSortingOrder(inJarOrder);
}

void ItemFruit_FruitJuice::GetBackToFridgeAfterBlenderIsFull() {
  _isLocked = true;
  colliderProduct->SetEnabled(false);
  if (std::exchange(state, kHidden) != kDragged) return;
  MiniGameBase::TouchUpSimpleProduct();
  LeaveHand();
  HopHome();
}

}  // namespace lumo::Care
