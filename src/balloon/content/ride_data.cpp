#include "balloon/content/ride_data.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::DataLevel)
REGISTER_TYPE(BalloonAdventure::DataGuid)

const DataBalloon* DataGuid::GetDataBalloon(BalloonType type) const {
  auto found = std::ranges::find(arrayBalloons, type, &DataBalloon::balloonType);
  return found == arrayBalloons.end() ? nullptr : &*found;
}

const DataShape* DataGuid::GetDataShape(ShapeType type) const {
  auto found = std::ranges::find(arrayShapes, type, &DataShape::shapeType);
  return found == arrayShapes.end() ? nullptr : &*found;
}

Color DataGuid::GetColor(ColorType type) const {
  auto found = std::ranges::find(arrayColors, type, &DataColor::colorType);
  return found == arrayColors.end() ? Color() : found->color;
}

}  // namespace lumo::BalloonAdventure
