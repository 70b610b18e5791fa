/*
 * Numbers the active transforms in hierarchy order, then sorts sorting groups and the renderers
 * that touch a view from back to front. The sort goes by the surrounding group first, so the
 * members of a group form one run; Append walks these runs from the outermost and puts members
 * where their group stands. Masks are placed last, by the same numbers. The sorted list points
 * into entries_, so its pointers hold until the next Update.
 */
#include "engine/draw/scene_order.h"

namespace lumo {

namespace {

// Numbers in preorder, so that a subtree is the range from drawIndex to lastDrawIndex: a root with
// two childless children gets 0 to 2, the children 1 and 2. An inactive child is skipped with all
// below it and keeps its old numbers.
uint32_t CountSubtree(const Transform& root, uint32_t next) {
  root.drawIndex = next++;
  for (int i = 0; i < root.ChildCount(); ++i) {
    Ref<Transform> child = root.Child(i);
    if (child->object->IsActiveInHierarchy()) next = CountSubtree(*child, next);
  }
  root.lastDrawIndex = next - 1;
  return next;
}

// Scenes that were loaded later lie in front.
void CountHierarchy() {
  std::vector<SceneObject*> roots = RootsNewestFirst();
  uint32_t next = 0;
  // Goes from the back of the list, one run of roots of the same scene at a time. Runs are taken
  // in reverse, but the roots inside a run keep their order.
  for (auto end = roots.end(); end != roots.begin();) {
    auto start = end - 1;
    while (start != roots.begin() && (*(start - 1))->scene() == (*start)->scene()) --start;
    for (auto root = start; root != end; ++root)
      if ((*root)->IsActiveInHierarchy()) next = CountSubtree(*(*root)->transform, next);
    end = start;
  }
}

bool IsBehind(const SceneOrder::Entry& a, const SceneOrder::Entry& b) {
  if (a.outer != b.outer) return a.outer < b.outer;
  if (a.layer != b.layer) return a.layer < b.layer;
  if (a.order != b.order) return a.order < b.order;
  // The keys around this one grow toward the front, but a greater z lies further back.
  if (a.depth != b.depth) return a.depth > b.depth;
  if (a.drawIndex != b.drawIndex) return a.drawIndex < b.drawIndex;
  return a.renderer && b.renderer && IsDrawnInFront(*b.renderer, *a.renderer);  // both on one object
}

}  // namespace

void SceneOrder::Update(const std::vector<Rect>& views) {
  CountHierarchy();
  // Has to follow CountHierarchy, whose numbers it reads, and precede what asks for a surrounding
  // group.
  groups_.Collect(RootWhileEnabled);
  entries_.clear();
  AddGroups();
  for (size_t i = 0; i < Listed<Renderer>::Count(); ++i) Guarded([&] { AddRenderer(*Listed<Renderer>::At(i), views); });
  std::ranges::sort(entries_, IsBehind);

  // Counting two places further on makes the running sum give starts: place g + 1 tells where
  // group g begins and g + 2 where it ends. With three entries in -1 and two in group 0, the
  // counts 0, 3, 2 become 0, 3, 5.
  firstOfGroup_.assign(static_cast<size_t>(groups_.Count()) + 2, 0);
  for (const Entry& entry : entries_) ++firstOfGroup_[static_cast<size_t>(entry.outer + 2)];
  for (size_t i = 1; i < firstOfGroup_.size(); ++i) firstOfGroup_[i] += firstOfGroup_[i - 1];
  sorted_.clear();
  Append(-1);

  masks_.clear();
  for (size_t i = 0; i < Listed<SpriteMask>::Count(); ++i) {
    const SpriteMask* mask = Listed<SpriteMask>::At(i);
    if (mask->IsDestroyed() || !mask->IsActiveAndEnabled() || !mask->sprite) continue;
    masks_.push_back({mask, groups_.Around(mask->transform->drawIndex)});
  }
}

// Groups skip the test against the views; one without visible members has an empty run and adds
// nothing.
void SceneOrder::AddGroups() {
  for (int i = 0; i < groups_.Count(); ++i) {
    const auto& group = groups_[i];
    entries_.push_back({.bounds = {},
                        .group = i,
                        .outer = group.outer,
                        .layer = group.owner->layer.index,
                        .order = group.owner->order,
                        .depth = group.owner->Position().z,
                        .drawIndex = group.first});
  }
}

void SceneOrder::AddRenderer(Renderer& renderer, const std::vector<Rect>& views) {
  if (renderer.IsDestroyed() || !renderer.IsActiveAndEnabled() || renderer.color.a <= 0) return;
  const Rect bounds = renderer.WorldBounds();
  if (std::ranges::none_of(views, [&](auto& view) { return view.Overlaps(bounds); })) return;
  const uint32_t drawIndex = renderer.transform->drawIndex;
  entries_.push_back({.renderer = &renderer,
                      .bounds = bounds,
                      .outer = groups_.Around(drawIndex),
                      .layer = renderer.layer.index,
                      .order = renderer.order,
                      .depth = renderer.Position().z,
                      .drawIndex = drawIndex});
}

// The recursion ends, as a group's outer one has a lower index than the group itself.
void SceneOrder::Append(int group) {
  for (size_t i = firstOfGroup_[static_cast<size_t>(group + 1)]; i < firstOfGroup_[static_cast<size_t>(group + 2)];
       ++i) {
    const Entry& entry = entries_[i];
    if (entry.renderer) {
      sorted_.push_back(&entry);
    } else {
      Append(entry.group);
    }
  }
}

void SceneOrder::FindMasks(const Entry& entry, std::vector<const SpriteMask*>& masks) const {
  for (const PlacedMask& placed : masks_)
    if (Reaches(*placed.mask, placed.group, entry)) masks.push_back(placed.mask);
}

bool SceneOrder::Reaches(const SpriteMask& mask, int maskGroup, const Entry& entry) const {
  // In the mask's group a group further in counts as one, with its own numbers.
  int layer = entry.layer, order = entry.order, outer = entry.outer;
  // Climbs outward and takes over the layer and order of each group it leaves. For an entry in
  // group 2, which lies in group 0, a mask of group 0 is compared with the numbers of group 2.
  while (outer != maskGroup && outer >= 0) {
    layer = groups_[outer].owner->layer.index;
    order = groups_[outer].owner->order;
    outer = groups_[outer].outer;
  }
  if (outer != maskGroup) return false;
  if (!mask.limited) return true;
  auto place = std::pair(layer, order);
  // Pairs compare the layer first, and both ends belong to the range: from layer 1, order 5 to
  // layer 2, order 0, layer 1 with order 9 is inside.
  return place >= std::pair(mask.backLayer.index, mask.backOrder) &&
         place <= std::pair(mask.frontLayer.index, mask.frontOrder);
}

}  // namespace lumo
