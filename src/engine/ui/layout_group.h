#pragma once

#include "engine/core/listed.h"
#include "engine/ui/rect_transform.h"

namespace lumo {

enum class LayoutKind { Row, Column, Grid };

// Places its active children in a row, a column or a grid, in their order, left to right and top to bottom. It works
// again when its own size, a child's size or the list of children changes, so a child may move in between. Rebuild
// works at once; switched off, all stays in place.
class LayoutGroup : public Component, public Listed<LayoutGroup> {
  FIELDS(Component, kind, spacing, paddingLeft, paddingRight, paddingTop, paddingBottom, cell, columns, childAlign,
         stretchChildren, fitSelf)
 public:
  LayoutKind kind = LayoutKind::Row;
  Vec2 spacing;
  float paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
  Vec2 cell;        // size of each child; zero keeps the children's own
  int columns = 0;  // of a grid; 0: as many as fit
  Vec2 childAlign{0.5f, 0.5f};
  bool stretchChildren = false;  // a row's children to its height, a column's to its width
  bool fitSelf = false;          // takes the size its children need
  void Rebuild();
  void OnEnable() override { Rebuild(); }

  bool HasChanged() const { return Fingerprint() != placed_; }

 private:
  struct Item {
    Transform* child;
    Vec2 size;
    Vec2 corner;  // its upper left, to the right and down from that of the first
  };
  std::vector<Item> Items() const;
  // Set the corners and return what all take together.
  Vec2 ArrangeLine(std::vector<Item>& items, Vec2 room) const;
  Vec2 ArrangeGrid(std::vector<Item>& items, Vec2 room) const;
  void FitTo(Vec2 needed);
  Rect Inner() const;
  uint64_t Fingerprint() const;
  uint64_t placed_ = 0;  // what it looked like when it was last rebuilt
};

// Lays out the whole subtree now.
void RebuildLayout(const Ref<Transform>& root);

}  // namespace lumo
