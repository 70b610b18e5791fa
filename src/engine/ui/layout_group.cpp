#include "engine/ui/layout_group.h"

#include <bit>

namespace lumo {

REGISTER_TYPE(LayoutGroup)

namespace {

class Hash {
 public:
  void Add(uint64_t value) { hash_ = (hash_ ^ value) * 0x9E3779B97F4A7C15u, hash_ ^= hash_ >> 32; }
  void Add(float value) { Add(uint64_t{std::bit_cast<uint32_t>(value)}); }
  void Add(Vec2 value) { Add(value.x), Add(value.y); }
  uint64_t Value() const { return hash_; }

 private:
  uint64_t hash_ = 1;
};

// Puts the upper left corner there, whatever the child's pivot.
void PlaceChild(Transform& child, Vec2 corner, Vec2 size) {
  auto* rect = dynamic_cast<RectTransform*>(&child);
  if (rect) rect->SetSize(size);
  if (rect && rect->keepsPlace) return;
  Vec2 pivot = rect ? rect->Pivot() : Vec2{0.5f, 0.5f};
  child.SetLocalPosition(Vec2{corner.x + pivot.x * size.x, corner.y - (1 - pivot.y) * size.y});
}

}  // namespace

Rect LayoutGroup::Inner() const {
  Rect rect = LocalRectOf(*this);
  return {rect.x + paddingLeft, rect.y + paddingBottom, rect.width - paddingLeft - paddingRight,
          rect.height - paddingTop - paddingBottom};
}

std::vector<LayoutGroup::Item> LayoutGroup::Items() const {
  std::vector<Item> items;
  for (int i = 0; i < transform->ChildCount(); ++i) {
    Ref<Transform> child = transform->Child(i);
    if (!child->object->IsActive()) continue;
    Vec2 own = LocalRectOf(*child).Size();
    items.push_back({&*child, {cell.x > 0 ? cell.x : own.x, cell.y > 0 ? cell.y : own.y}, {}});
  }
  return items;
}

Vec2 LayoutGroup::ArrangeLine(std::vector<Item>& items, Vec2 room) const {
  bool isRow = kind == LayoutKind::Row;
  float width = 0;  // across the line
  for (const Item& item : items) width = std::max(width, isRow ? item.size.y : item.size.x);
  if (stretchChildren) width = isRow ? room.y : room.x;
  float align = isRow ? 1 - childAlign.y : childAlign.x;
  float gap = isRow ? spacing.x : spacing.y;
  float length = items.empty() ? 0 : -gap;
  for (Item& item : items) {
    float& own = isRow ? item.size.y : item.size.x;
    if (stretchChildren) own = width;
    float aside = (width - own) * align;
    length += gap;
    item.corner = isRow ? Vec2{length, aside} : Vec2{aside, length};
    length += isRow ? item.size.x : item.size.y;
  }
  return isRow ? Vec2{length, width} : Vec2{width, length};
}

// All places of a grid are as large as its largest child.
Vec2 LayoutGroup::ArrangeGrid(std::vector<Item>& items, Vec2 room) const {
  if (items.empty()) return {};
  Vec2 place;
  for (const Item& item : items) place = {std::max(place.x, item.size.x), std::max(place.y, item.size.y)};
  Vec2 step = place + spacing;
  constexpr float kRounding = 0.001f;
  int count = static_cast<int>(items.size());
  int fitting = step.x > 0 ? static_cast<int>((room.x + spacing.x + kRounding) / step.x) : 1;
  int wide = std::clamp(columns > 0 ? columns : fitting, 1, count);
  int high = (count + wide - 1) / wide;
  for (int i = 0; i < count; ++i) {
    Item& item = items[static_cast<size_t>(i)];
    Vec2 cornerOfPlace = step * Vec2{static_cast<float>(i % wide), static_cast<float>(i / wide)};
    item.corner = cornerOfPlace + (place - item.size) * Vec2{childAlign.x, 1 - childAlign.y};
  }
  return step * Vec2{static_cast<float>(wide), static_cast<float>(high)} - spacing;
}

void LayoutGroup::FitTo(Vec2 needed) {
  Ref<RectTransform> rect = RectOf(*this);
  if (!fitSelf || !rect) return;
  Vec2 size = needed + Vec2{paddingLeft + paddingRight, paddingTop + paddingBottom};
  bool widthGivesColumns = kind == LayoutKind::Grid && columns == 0;
  rect->SetSize({widthGivesColumns ? rect->Size().x : size.x, size.y});
}

void LayoutGroup::Rebuild() {
  std::vector<Item> items = Items();
  Vec2 room = Inner().Size();
  Vec2 needed = kind == LayoutKind::Grid ? ArrangeGrid(items, room) : ArrangeLine(items, room);
  FitTo(needed);
  Rect inner = Inner();
  Vec2 free = inner.Size() - needed;
  Vec2 start{inner.x + free.x * childAlign.x, inner.Max().y - free.y * (1 - childAlign.y)};
  for (const Item& item : items) PlaceChild(*item.child, {start.x + item.corner.x, start.y - item.corner.y}, item.size);
  placed_ = Fingerprint();
}

uint64_t LayoutGroup::Fingerprint() const {
  Hash hash;
  hash.Add(LocalRectOf(*this).Size());
  for (Vec2 value : {spacing, cell, childAlign, Vec2{paddingLeft, paddingRight}, Vec2{paddingTop, paddingBottom}})
    hash.Add(value);
  hash.Add(static_cast<uint64_t>(kind) | static_cast<uint64_t>(columns) << 8 | uint64_t{stretchChildren} << 40 |
           uint64_t{fitSelf} << 41);
  for (int i = 0; i < transform->ChildCount(); ++i) {
    Ref<Transform> child = transform->Child(i);
    if (!child->object->IsActive()) continue;
    hash.Add(reinterpret_cast<uint64_t>(child.Handle()));  // which one and in which place; its value means nothing
    hash.Add(LocalRectOf(*child).Size());
    if (const Ref<RectTransform> rect = RectOf(*child)) hash.Add(uint64_t{rect->keepsPlace});
  }
  return hash.Value();
}

void RebuildLayout(const Ref<Transform>& root) {
  std::vector<Ref<LayoutGroup>> groups = root->GetAllInChildren<LayoutGroup>();
  std::erase_if(groups, [](const Ref<LayoutGroup>& group) { return !group->Enabled(); });
  // Inner ones first, as the outer ones need their size; then again from the outside, as those may stretch them.
  for (size_t i = groups.size(); i-- > 0;) groups[i]->Rebuild();
  for (auto& group : groups)
    if (group->HasChanged()) group->Rebuild();
}

}  // namespace lumo
