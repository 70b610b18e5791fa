#include "educational/shapes/sizes/size_item.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Shapes::Sizes {

REGISTER_TYPE(ItemSizesComparable)
REGISTER_TYPE(SizeGamesHelper)

static constexpr float kLeastTapSize = 2.2f;

void ItemSizesComparable::OnPointerClick(PointerEvent&) {
  // A second finger may have been down before the round closed.
  if (IsTappable()) SizeComparableClickEvent(this);
}

void ItemSizesComparable::SetPicture(const Ref<Sprite>& sprite, Vec2 scale) {
  _objectRenderer->sprite = sprite;
  _objectRenderer->transform->SetLocalScale(Vec3(scale, 1));
}

void ItemSizesComparable::SetOutline(const Ref<Sprite>& sprite) {
  if (!_objectOutlineRenderer) return;
  _objectOutlineRenderer->sprite = sprite;
  _objectOutlineRenderer->flipX = _objectRenderer->flipX;
}

void ItemSizesComparable::Spawn(bool spawnWithGO, bool resizeCollider, float time, Ease ease) {
  Tween::KillTarget(transform);  // it may still be leaving
  Ref<Transform> target = spawnWithGO ? _objectGO : Ref<Transform>(transform);
  target->SetLocalScale(0);
  SetActive(true);
  Tween::Scale(target, 1, time).SetEase(ease).OnComplete(this, [this, resizeCollider] {
    if (resizeCollider) ResizeCollider(true);
  });
}

void ItemSizesComparable::Hide(float time, Ease ease) {
  Scale(0, time, ease).OnComplete(this, &ItemSizesComparable::HideAtOnce);
}

void ItemSizesComparable::HideAtOnce() {
  SetActive(false);
  transform->SetLocalScale(1);
}

Tween ItemSizesComparable::Scale(float size, float time, Ease ease) {
  _pulse.Kill();
  return Tween::Scale(this, size, time).SetEase(ease);
}

void ItemSizesComparable::ScaleObject(float size, float time, Ease ease) {
  _pulse = Sequence()
               .Append(Tween::Scale(this, size, time).SetEase(ease))
               .Append(Tween::Scale(this, 1, time).SetEase(ease))
               .SetTarget(transform);
}

void ItemSizesComparable::ShakeRotateObject(bool shakeGO, Callback<> actionAfterShake) {
  EnableCollider(false);
  Ref<Transform> target = shakeGO ? _contentPivotGO : Ref<Transform>(transform);
  RockInRed(target, {_objectRenderer, _objectOutlineRenderer}, std::move(actionAfterShake));
}

void ItemSizesComparable::SetPositionWithPivot(Vec3 position) {
  SetPosition(position);
  _objectGO->SetLocalPosition(Vec2{0, PictureSize().y / 2});
}

void ItemSizesComparable::SetShadow(float ySize) {
  float width = PictureSize().x / _objectShadowRenderer->DrawnSize().x;
  _objectShadowRenderer->transform->SetLocalScale(Vec3{width, ySize, 1});
  EnableShadow(true);
}

void ItemSizesComparable::ResizeCollider(bool useOffset) {
  auto box = _objectCollider.As<BoxCollider>();
  if (!box) return;
  Vec2 size = PictureSize();
  box->size = {std::max(size.x, kLeastTapSize), std::max(size.y, kLeastTapSize)};
  if (useOffset) box->offset = {0, size.y / 2};
}

std::vector<Vec3> SizeGamesHelper::GeneratePaddings(const SizeItems& items) const {
  constexpr float kLeastPadding = 0.63f, kMostPadding = 10;
  Vec3 start = _startBorder->Position();
  float room = std::abs(_endBorder->Position().x - start.x);
  for (auto& item : items) room -= item->PictureSize().x;
  float padding = std::clamp(room / static_cast<float>(items.size()), kLeastPadding, kMostPadding);
  std::vector<Vec3> places;
  float x = start.x;
  for (auto& item : items) {
    float width = item->PictureSize().x;
    x += padding / 2 + width;
    places.push_back({x - width / 2, start.y, 0});
  }
  return places;
}

}  // namespace lumo::Educational::Shapes::Sizes
