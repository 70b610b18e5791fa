#pragma once

#include "educational/shapes/sizes/size_item.h"

namespace lumo::Educational::Shapes::Sizes {

// An animal that comes and goes in its own time, and tells of taps by an event of its own. No scene uses it yet.
class ItemHeightsAnimals : public ItemSizesComparable {
  FIELDS(ItemSizesComparable)
  Event<Ref<ItemHeightsAnimals>> ObjectClickedEvent;

  void SetData(const Ref<Sprite>& sprite, const Ref<Sprite>& spriteOutline, float spriteDefSize);
  void Spawn();
  void Hide();
  void OnPointerClick(PointerEvent&) override { ObjectClickedEvent(this); }
};

}  // namespace lumo::Educational::Shapes::Sizes
