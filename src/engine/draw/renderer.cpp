/*
 * Turns the names of sorting layers into numbers and back, and works out the bounds of what is
 * drawn. The layers are read from settings.json on first use and then kept in a PerRun; building,
 * naming and reading a SortingLayer all go through that list. An index is relative to the default
 * layer, so defaultPlace has to be subtracted on the way in and added on the way out.
 */
#include "engine/draw/renderer.h"

#include <optional>

#include "engine/core/log.h"
#include "engine/core/per_run.h"

namespace lumo {

REGISTER_TYPE(Renderer)
REGISTER_TYPE(SortingGroup)
REGISTER_TYPE(SpriteMask)

namespace {

// Layers behind the default one have indices below 0.
struct SortingLayers {
  // Stays as it is when there is no settings file.
  std::vector<std::string> names{"Default"};
  int defaultPlace = 0;

  SortingLayers() {
    if (!Assets::FileExists("settings.json")) return;
    ReadContext context;
    context.file = "settings.json";
    const Data settings = Data::Parse(Assets::ReadFile(context.file), context.file);
    const Data& layers = settings["sortingLayers"];
    ValueCodec<std::vector<std::string>>::Read(names, layers, context);
    auto found = std::ranges::find(names, "Default");
    if (found == names.end()) context.Fail(layers, "the layer \"Default\" is missing");
    defaultPlace = static_cast<int>(found - names.begin());
  }
  static const SortingLayers& Get() {
    static PerRun<std::optional<SortingLayers>> layers;
    return layers ? *layers : layers.emplace();
  }
};

}  // namespace

SortingLayer::SortingLayer(std::string_view name) {
  const SortingLayers& layers = SortingLayers::Get();
  auto found = std::ranges::find(layers.names, name);
  if (found == layers.names.end()) {
    Log::Error("there is no sorting layer \"" + std::string(name) + "\"");
    return;
  }
  // With the layers Far, Default, Near, they get -1, 0 and 1. An unknown name has returned above
  // with index 0, the default layer.
  index = static_cast<int>(found - layers.names.begin()) - layers.defaultPlace;
}

const std::string& SortingLayer::Name() const {
  const SortingLayers& layers = SortingLayers::Get();
  // at() throws for an index outside the list.
  return layers.names.at(static_cast<size_t>(index + layers.defaultPlace));
}

void ValueCodec<SortingLayer>::Read(SortingLayer& value, const Data& data, ReadContext& context) {
  const SortingLayers& layers = SortingLayers::Get();
  // Asked before the constructor is, which would merely log the name; here the failure goes to the
  // context together with its data.
  if (std::ranges::find(layers.names, data.AsText()) == layers.names.end()) {
    context.Fail(data, "there is no sorting layer \"" + data.AsText() + "\"");
  }
  value = SortingLayer(data.AsText());
}

Rect BoundsOf(const Affine& toWorld, const Rect& local) {
  Vec2 center = toWorld.Apply(local.Center());
  Vec2 half = local.Size() / 2;
  // Absolute values add up how far both half sides reach along each axis. A 4 x 2 rectangle turned
  // by 90 degrees has a reach of 1 and 2, so its bounds are 2 x 4.
  Vec2 reach{std::abs(toWorld.axisX.x * half.x) + std::abs(toWorld.axisY.x * half.y),
             std::abs(toWorld.axisX.y * half.x) + std::abs(toWorld.axisY.y * half.y)};
  return Rect::Around(center, reach * 2);
}

Rect BoundsOf(const std::vector<Vec3>& points) {
  if (points.empty()) return {};
  // Starts from the first point rather than zero, which would pull the origin into the bounds.
  Vec2 min = points[0], max = min;
  for (Vec2 point : points) {
    min = {std::min(min.x, point.x), std::min(min.y, point.y)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y)};
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

std::array<Vec2, 4> CornersOf(const Affine& toWorld, const Rect& local) {
  const Vec2 min = local.Min(), max = local.Max();
  return {toWorld.Apply(min), toWorld.Apply({max.x, min.y}), toWorld.Apply(max), toWorld.Apply({min.x, max.y})};
}

Ref<Material> Renderer::OwnMaterial() {
  // Once the material is this renderer's own, further calls return it unchanged.
  if (!material || !material->IsOwnedBy(*this)) material = Material::For(*this, material);
  return material;
}

Rect Renderer::WorldBounds() const { return BoundsOf(transform->World(), LocalBounds()); }

}  // namespace lumo
