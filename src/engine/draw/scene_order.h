#pragma once

#include <vector>

#include "engine/draw/renderer.h"

namespace lumo {

// Subtrees of the hierarchy that have something in common, such as a sorting group. They may lie inside each other.
template <class T>
class Subtrees {
 public:
  struct Subtree {
    const T* owner;
    uint32_t first, last;
    int outer = -1;  // the next one around it
  };

  // `rootOf` tells an owner's topmost transform; none leaves it out.
  template <class RootOf>
  void Collect(RootOf rootOf) {
    all_.clear();
    for (size_t i = 0; i < Listed<T>::Count(); ++i) {
      const T* owner = Listed<T>::At(i);
      const Transform* root = owner->IsDestroyed() ? nullptr : rootOf(*owner);
      if (root && root->object->IsActiveInHierarchy()) all_.push_back({owner, root->drawIndex, root->lastDrawIndex});
    }
    std::ranges::sort(all_, {}, &Subtree::first);
    for (size_t i = 0; i < all_.size(); ++i) all_[i].outer = ClimbTo(all_[i].first, static_cast<int>(i) - 1);
  }
  // -1 when there is none.
  int Around(uint32_t drawIndex) const {
    if (all_.empty()) return -1;
    auto after = std::ranges::upper_bound(all_, drawIndex, {}, &Subtree::first);
    return ClimbTo(drawIndex, static_cast<int>(after - all_.begin()) - 1);
  }
  const Subtree& operator[](int index) const { return all_[static_cast<size_t>(index)]; }
  int Count() const { return static_cast<int>(all_.size()); }

 private:
  int ClimbTo(uint32_t drawIndex, int from) const {
    while (from >= 0 && (*this)[from].last < drawIndex) from = (*this)[from].outer;
    return from;
  }
  std::vector<Subtree> all_;
};

inline const Transform* RootWhileEnabled(const Component& owner) { return owner.Enabled() ? owner.transform : nullptr; }

// All that can be seen in this frame, back to front: the order that IsDrawnInFront tells of two.
class SceneOrder {
 public:
  struct Entry {
    Renderer* renderer = nullptr;  // none: a sorting group
    Rect bounds;
    int group = -1;  // the group that it is
    int outer = -1;  // the group around it
    int layer = 0, order = 0;
    float depth = 0;
    uint32_t drawIndex = 0;
  };

  // Leaves out what no view shows.
  void Update(const std::vector<Rect>& views);
  const std::vector<const Entry*>& BackToFront() const { return sorted_; }
  // Adds those that the entry has to ask.
  void FindMasks(const Entry& entry, std::vector<const SpriteMask*>& masks) const;

 private:
  void AddGroups();
  void AddRenderer(Renderer& renderer, const std::vector<Rect>& views);
  void Append(int group);
  bool Reaches(const SpriteMask& mask, int maskGroup, const Entry& entry) const;

  Subtrees<SortingGroup> groups_;
  std::vector<Entry> entries_;
  std::vector<size_t> firstOfGroup_;  // of group -1 at place 0
  std::vector<const Entry*> sorted_;
  struct PlacedMask {
    const SpriteMask* mask;
    int group;
  };
  std::vector<PlacedMask> masks_;
};

}  // namespace lumo
