/*
 * Dresses a size item with a picture, an outline and one scale for both axes, and gives its coming
 * and going a fixed time of 0.4 seconds.
 */
#include "educational/shapes/sizes/item_heights_animals.h"

namespace lumo::Educational::Shapes::Sizes {

REGISTER_TYPE(ItemHeightsAnimals)

static constexpr float kScaleTime = 0.4f;

void ItemHeightsAnimals::SetData(const Ref<Sprite>& sprite, const Ref<Sprite>& spriteOutline, float spriteDefSize) {
  SetPicture(sprite, {spriteDefSize, spriteDefSize});
  // Clears a tint left from earlier use.
  _objectRenderer->color = Color::White;
  SetOutline(spriteOutline);
}

void ItemHeightsAnimals::Spawn() { ItemSizesComparable::Spawn(false, false, kScaleTime, Ease::OutSine); }

void ItemHeightsAnimals::Hide() { ItemSizesComparable::Hide(kScaleTime, Ease::InSine); }

}  // namespace lumo::Educational::Shapes::Sizes
