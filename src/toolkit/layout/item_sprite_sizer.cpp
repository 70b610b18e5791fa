#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo {

REGISTER_TYPE(ItemSpriteSizer)
REGISTER_TYPE(CustomItemSpriteSizer)

void ItemSpriteSizer::OnWake() {
  if (DontRecalculateOnStart) return;
  if (SR_Rect && SR_Rect->sprite) {
    rectSize = SR_Rect->DrawnSize();
    SR_Rect->sprite = nullptr;  // it only guides the layout; a copy made later has its size from here
  }
  SetSprite(nullptr);
}

float ItemSpriteSizer::GetScale(Vec2 box, const Ref<Sprite>& picture) {
  Vec2 size = picture->Size();
  return std::min(box.x / size.x, box.y / size.y);
}

void ItemSpriteSizer::SetSprite(const Ref<Sprite>& sprite) {
  if (sprite) {
    if (IsActive) SetActive(true);
    SR_Sprite->sprite = sprite;
  }
  Vec2 place{rectSize.x * (0.5f - pivotX), rectSize.y * (0.5f - pivotY)};
  if (SR_Rect) {
    SR_Rect->size = rectSize;
    SR_Rect->transform->SetLocalPosition(Vec3(place));
  }
  if (!SR_Sprite->sprite) return;
  float scale = GetScale(rectSize, SR_Sprite->sprite);
  // What is left of the box on each axis goes to the side away from the inner pivot.
  Vec2 rest = rectSize - SR_Sprite->sprite->Size() * scale;
  place.x += rest.x * 0.5f * static_cast<float>(static_cast<int>(pivotInnerX) - 1);
  place.y += rest.y * 0.5f * static_cast<float>(static_cast<int>(pivotInnerY) - 1);
  SR_Sprite->transform->SetLocalScale(Vec3{scale, scale, 0});
  SR_Sprite->transform->SetLocalPosition(Vec3(place));
}

}  // namespace lumo
