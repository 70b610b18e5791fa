#pragma once

#include "engine/draw/draw_list.h"
#include "engine/draw/scene_order.h"
#include "engine/engine.h"

namespace lumo {

// What belongs together: all of a card, a basket with what lies in it, an animal.
Ref<Transform> ThingOf(const Renderer& renderer);

// Made of the same components: two toys, or two boxes.
bool AreAlike(const Transform& a, const Transform& b);

// What a part of the screen shows, cell by cell. Nothing need be drawn for that: the pictures' files are there.
class Sight : private DrawList {
 public:
  using Picture = SceneOrder::Entry;

  Sight(const Rect& view, float cell);
  std::vector<const Picture*> FrontToBack() const;
  // Each once; good until the next call.
  const std::vector<int>& CellsOf(const Picture& picture);

  size_t Columns() const { return static_cast<size_t>(columns_); }
  size_t CellCount() const { return static_cast<size_t>(columns_ * rows_); }  // row by row
  Vec2 MiddleOf(int cell) const;
  int CellAt(Vec2 point) const;  // -1 outside

 private:
  void Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                 size_t indexCount) override;
  template <class IsIn>
  void Fill(const Rect& bounds, IsIn isIn);
  void Clear();
  void CutBy(const std::vector<const SpriteMask*>& masks, bool keepsInside);

  Rect view_;
  float cell_;
  int columns_, rows_;
  SceneOrder order_;
  std::vector<bool> isFilled_;
  std::vector<int> cells_;
};

}  // namespace lumo
