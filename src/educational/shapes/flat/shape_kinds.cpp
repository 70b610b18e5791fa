#include "educational/shapes/flat/shape_kinds.h"

#include "educational/framework/classic_game.h"
#include "framework/core/json_handler.h"

namespace lumo::Educational::Shapes::Flat {

std::string TextKeyOf(const std::string& kind) { return "TEXT_SHAPE_" + StringUtils::InUpperCase(kind); }

// Full colours, each at the brightness that suits it: between them lie olive, maroon and navy.
Color RandomToyColor() {
  struct Paint {
    float hue, brightness;
  };
  static constexpr std::array kPaints = {Paint{0.01f, 0.95f}, Paint{0.08f, 1}, Paint{0.13f, 1},     Paint{0.36f, 0.74f},
                                         Paint{0.5f, 0.8f},   Paint{0.56f, 1}, Paint{0.76f, 0.95f}, Paint{0.92f, 1}};
  const Paint& paint = Random::Element(kPaints);
  return Color::FromHsv(paint.hue, 1, paint.brightness);
}

ShapePropertiesData Painted(ShapePropertiesData shape, Color fill, Color outline) {
  shape.ShapeData.ShapeColor = fill;
  shape.ShapeOutlineData.ShapeColor = outline;
  return shape;
}

ShapePropertiesData Painted(const ShapePropertiesData& shape, Color fill) {
  return Painted(shape, fill, Darker(fill, 0.3f));
}

ShapePropertiesData Colourless(const ShapePropertiesData& shape) {
  constexpr float kGrey = 0xe5 / 255.0f;
  return Painted(shape, {kGrey, kGrey, kGrey, 1}, Color::Black);
}

void PlayAtVolume(const std::string& sound, float volume, float delay, float fade) {
  ManagerSounds::PlayEffect(sound, fade, delay, false, {}, volume);
}

std::vector<std::string> DrawKindsOfRounds(const std::vector<std::string>& required, int rounds) {
  std::vector<std::string> kinds = DrawRounds(required, required, static_cast<size_t>(rounds));
  return ShapeObjectHelper::GetUniqueAdjacentElements(kinds);
}

std::vector<std::string> DrawOtherShapes(ShapeObjectHelper& shapes, const std::vector<std::string>& optional,
                                         const std::string& asked, size_t count) {
  // A square is a rectangle, too.
  auto isAsked = [&](auto& kind) { return kind == asked || (kind == "square" && asked == "rectangle"); };
  std::vector<std::string> ids;
  for (auto& kind : optional)
    if (!isAsked(kind) && ids.size() < count) ids.push_back(shapes.GetVariatedShape(kind));
  while (ids.size() < count) ids.push_back(shapes.GetVariatedShape(KindOf(Random::Element(ids))));
  return ids;
}

}  // namespace lumo::Educational::Shapes::Flat
