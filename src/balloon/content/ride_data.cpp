/*
 * Searches the rides' shared data by type or id and fits pictures into their boxes. The searches
 * go through the lists in order, and the pointers they return lead into those lists, so they hold
 * only while the lists stay unchanged.
 */
#include "balloon/content/ride_data.h"

#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::DataLevel)
REGISTER_TYPE(BalloonAdventure::DataGuid)

void ShowFitted(const Ref<SpriteRenderer>& renderer, const Ref<Sprite>& sprite, Vec2 box) {
  renderer->sprite = sprite;
  if (!sprite) return;
  // A pivot at 0.5 leaves the box as it is. At 0.4 the height is divided by 0.8 and grows by a
  // quarter, which leaves room for what stands above the letter.
  box.y /= 2 * sprite->pivot.y;  // the dots of an Ä stand above it
  renderer->transform->SetLocalScale(ItemSpriteSizer::GetScale(box, sprite));
}

const DataBalloon* DataGuid::GetDataBalloon(BalloonType type) const {
  auto found = std::ranges::find(arrayBalloons, type, &DataBalloon::balloonType);
  return found == arrayBalloons.end() ? nullptr : &*found;
}

const DataShape* DataGuid::GetDataShape(ShapeType type) const {
  auto found = std::ranges::find(arrayShapes, type, &DataShape::shapeType);
  return found == arrayShapes.end() ? nullptr : &*found;
}

static const DataElement* ElementOf(const DataLevel& level, const std::string& id) {
  auto found = std::ranges::find(level.arrayElements, id, &DataElement::elementID);
  return found == level.arrayElements.end() ? nullptr : &*found;
}

const DataElement* DataGuid::GetElement(const std::string& elementId) const {
  for (auto& level : arrayLevels)
    if (auto* element = ElementOf(*level, elementId)) return element;
  return nullptr;
}

Color DataGuid::GetColor(ColorType type) const {
  auto found = std::ranges::find(arrayColors, type, &DataColor::colorType);
  return found == arrayColors.end() ? Color() : found->color;
}

Color DataGuid::GetColor(const std::string& elementId) const {
  Color found = Color::White;
  // Doesn't stop at the first find as GetElement does, so a later level's colour replaces an
  // earlier one's.
  for (auto& level : arrayLevels)
    if (auto* element = ElementOf(*level, elementId)) found = GetColor(element->colorSprite);
  return found;
}

}  // namespace lumo::BalloonAdventure
