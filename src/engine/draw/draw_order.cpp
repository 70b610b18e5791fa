/*
 * Decides which of two pictures covers the other. IsDrawnInFront writes both as paths from the
 * outermost sorting group down to the picture and compares the first entries that differ, so a
 * group's content stays together against what lies outside it. Entries are compared by layer,
 * order and depth, and at last by their place in the hierarchy.
 */
#include <array>

#include "engine/draw/renderer.h"

namespace lumo {
namespace {

// What takes part in one level of the order: a sorting group with all in it, or a single picture.
struct Entry {
  const Component* component;
  int layer;
  int order;
};

struct EntryPath {
  std::array<Entry, 16> entries;  // outermost group first, the picture itself last
  size_t count = 0;
};

EntryPath PathOf(const Renderer& renderer) {
  EntryPath path;
  path.entries[path.count++] = {&renderer, renderer.layer.index, renderer.order};
  // The search begins at the picture's own object, so a group on that object counts as well. Once
  // 16 entries are filled, groups further out are left out.
  for (Ref<Transform> at = renderer.transform; at && path.count < path.entries.size(); at = at->Parent()) {
    Ref<SortingGroup> group = at->Get<SortingGroup>();
    if (group && group->Enabled()) path.entries[path.count++] = {&*group, group->layer.index, group->order};
  }
  std::reverse(path.entries.begin(), path.entries.begin() + static_cast<std::ptrdiff_t>(path.count));
  return path;
}

int DepthInHierarchy(Ref<Transform> at) {
  int depth = 0;
  while ((at = at->Parent())) ++depth;
  return depth;
}

bool IsLaterRoot(const Ref<Transform>& a, const Ref<Transform>& b) {
  if (a->object->scene() == b->object->scene()) return a->SiblingIndex() > b->SiblingIndex();
  // Sibling numbers say nothing across scenes, so the root met first, the newer one, is the later.
  for (SceneObject* root : RootsNewestFirst()) {
    if (root == a->object) return true;
    if (root == b->object) return false;
  }
  return false;
}

// Of two on one object: whether a comes after b.
bool IsLaterComponent(const Component* a, const Component* b) {
  for (auto& component : a->object->Components())
    if (component == a || component == b) return component == b;
  return false;
}

bool IsInFront(const Entry& a, const Entry& b) {
  if (a.layer != b.layer) return a.layer > b.layer;
  if (a.order != b.order) return a.order > b.order;
  float depthA = a.component->Position().z, depthB = b.component->Position().z;
  // The smaller z is in front: a picture at -1 covers one at 0.
  if (depthA != depthB) return depthA < depthB;
  if (a.component->object == b.component->object) return IsLaterComponent(a.component, b.component);
  return IsLaterInHierarchy(a.component->transform, b.component->transform);
}

}  // namespace

bool IsLaterInHierarchy(Ref<Transform> a, Ref<Transform> b) {
  int depthA = DepthInHierarchy(a), depthB = DepthInHierarchy(b);
  bool belowB = depthA > depthB;
  // Both are brought to the same level first. If they meet there, one lay below the other, and the
  // lower one is the later: a child comes after its parent.
  for (; depthA > depthB; --depthA) a = a->Parent();
  for (; depthB > depthA; --depthB) b = b->Parent();
  if (a == b) return belowB;
  while (a->Parent() != b->Parent()) {
    a = a->Parent();
    b = b->Parent();
  }
  return a->Parent() ? a->SiblingIndex() > b->SiblingIndex() : IsLaterRoot(a, b);
}

bool IsDrawnInFront(const Renderer& a, const Renderer& b) {
  EntryPath pathA = PathOf(a), pathB = PathOf(b);
  size_t common = std::min(pathA.count, pathB.count);
  for (size_t i = 0; i < common; ++i) {
    if (pathA.entries[i].component != pathB.entries[i].component) return IsInFront(pathA.entries[i], pathB.entries[i]);
  }
  // A picture compared with itself ends here, and a sort needs false for that.
  return false;
}

}  // namespace lumo
