#include "seen.h"

#include <bitset>
#include <typeindex>

#include "engine/draw/picture.h"
#include "engine/puppet/puppet.h"
#include "engine/query/collider.h"
#include "engine/text/label.h"

namespace lumo {

namespace {

// Where a picture shows something, coarsely.
class SeenShape {
 public:
  static const SeenShape& Of(const Texture& texture) {
    static std::map<std::string, SeenShape> known;
    auto [shape, isNew] = known.try_emplace(texture.name);
    if (isNew && Assets::FileExists(texture.name)) shape->second.Read(texture);
    return shape->second;
  }
  bool IsSeenAt(Vec2 uv) const {
    const auto at = [](float share) { return static_cast<size_t>(Clamp01(share) * (kSize - 0.01f)); };
    return seen_[at(uv.y) * kSize + at(uv.x)];
  }

 private:
  static constexpr int kSize = 48;

  void Read(const Texture& texture) {
    const Pixels pixels = Pixels::Decode(Assets::ReadFile(texture.name));
    int left = pixels.width - texture.width, top = pixels.height - texture.height;  // the rest of the file is empty
    for (int y = 0; y < pixels.height; ++y)
      for (int x = 0; x < pixels.width; ++x)
        if (pixels.At(x, y)[3]) left = std::min(left, x), top = std::min(top, y);
    for (int i = 0; i < kSize * kSize; ++i) {
      const int x = left + (2 * (i % kSize) + 1) * texture.width / (2 * kSize);
      const int y = top + (2 * (i / kSize) + 1) * texture.height / (2 * kSize);
      seen_[static_cast<size_t>(i)] = x < pixels.width && y < pixels.height && pixels.At(x, y)[3] > 127;
    }
  }

  std::bitset<kSize * kSize> seen_ = std::bitset<kSize * kSize>().set();
};

Rect Around(std::span<const Vec2> points) {
  Vec2 min{INFINITY, INFINITY}, max = -min;
  for (Vec2 point : points) {
    min = {std::min(min.x, point.x), std::min(min.y, point.y)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y)};
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace

Ref<Transform> ThingOf(const Renderer& renderer) {
  Ref<Transform> group;
  for (Ref<Transform> at = renderer.transform; at; at = at->Parent()) {
    if (at->Get<Collider>()) return at;
    if (!group && (at->Get<SortingGroup>() || at->Get<Puppet>())) group = at;
  }
  return group ? group : renderer.transform;
}

bool AreAlike(const Transform& a, const Transform& b) {
  auto kind = [](auto& part) { return std::type_index(typeid(*part)); };
  return std::ranges::equal(a.object->Components(), b.object->Components(), {}, kind, kind);
}

Sight::Sight(const Rect& view, float cell)
    : view_(view),
      cell_(cell),
      columns_(static_cast<int>(view.width / cell) + 1),
      rows_(static_cast<int>(view.height / cell) + 1),
      isFilled_(CellCount()) {
  order_.Update({view});
}

std::vector<const Sight::Picture*> Sight::FrontToBack() const {
  return {order_.BackToFront().rbegin(), order_.BackToFront().rend()};
}

const std::vector<int>& Sight::CellsOf(const Picture& picture) {
  Renderer& renderer = *picture.renderer;
  Clear();
  if (auto* label = dynamic_cast<Label*>(&renderer)) {
    for (auto& character : label->Characters())
      if (character.visible)
        Fill(BoundsOf(label->transform->World(), Around(character.corners)), [](Vec2) { return true; });
  } else {
    renderer.Draw(*this);
  }
  if (renderer.mask == MaskInteraction::None) return cells_;
  std::vector<const SpriteMask*> masks;
  order_.FindMasks(picture, masks);
  CutBy(masks, renderer.mask == MaskInteraction::InsideMask);
  return cells_;
}

void Sight::Clear() {
  for (int cell : cells_) isFilled_[static_cast<size_t>(cell)] = false;
  cells_.clear();
}

void Sight::CutBy(const std::vector<const SpriteMask*>& masks, bool keepsInside) {
  std::vector<int> cut = cells_;
  Clear();
  for (const SpriteMask* mask : masks)
    DrawSprite(*this, *mask->sprite, DrawMode::Simple, mask->sprite->Area(mask->sprite->Size()),
               mask->transform->World(), Color::White);
  std::erase_if(cut, [&](int cell) { return isFilled_[static_cast<size_t>(cell)] != keepsInside; });
  Clear();
  cells_ = cut;
}

Vec2 Sight::MiddleOf(int cell) const {
  const auto column = static_cast<float>(cell % columns_), row = static_cast<float>(cell / columns_);
  return view_.Min() + Vec2{column + 0.5f, row + 0.5f} * cell_;
}

int Sight::CellAt(Vec2 point) const {
  const Vec2 at = (point - view_.Min()) / cell_;
  const int column = static_cast<int>(std::floor(at.x)), row = static_cast<int>(std::floor(at.y));
  const bool isInside = column >= 0 && column < columns_ && row >= 0 && row < rows_;
  return isInside ? row * columns_ + column : -1;
}

void Sight::Triangles(const Texture* texture, const Vertex* vertices, size_t, const uint16_t* indices,
                      size_t indexCount) {
  const SeenShape* shape = texture ? &SeenShape::Of(*texture) : nullptr;
  for (size_t i = 0; i + 2 < indexCount; i += 3) {
    const Vertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
    const Vec2 toB = b.position - a.position, toC = c.position - a.position;
    const float area = Cross(toB, toC);
    if (area == 0 || (a.color >> 24) < 128) continue;
    Fill(Around(std::array{a.position, b.position, c.position}), [&](Vec2 point) {
      const Vec2 to = point - a.position;
      const float shareB = Cross(to, toC) / area, shareC = Cross(toB, to) / area;
      if (shareB < 0 || shareC < 0 || shareB + shareC > 1) return false;
      return !shape || shape->IsSeenAt(a.uv + (b.uv - a.uv) * shareB + (c.uv - a.uv) * shareC);
    });
  }
}

template <class IsIn>
void Sight::Fill(const Rect& bounds, IsIn isIn) {
  if (!bounds.Overlaps(view_)) return;
  const Rect seen = bounds.Intersection(view_);
  const auto cell = [this](float way, int count) { return std::min(static_cast<int>(way / cell_), count - 1); };
  for (int row = cell(seen.y - view_.y, rows_); row <= cell(seen.Max().y - view_.y, rows_); ++row) {
    for (int column = cell(seen.x - view_.x, columns_); column <= cell(seen.Max().x - view_.x, columns_); ++column) {
      const int index = row * columns_ + column;
      if (isFilled_[static_cast<size_t>(index)] || !isIn(MiddleOf(index))) continue;
      isFilled_[static_cast<size_t>(index)] = true;
      cells_.push_back(index);
    }
  }
}

}  // namespace lumo
