#pragma once

#include <set>

#include "puzzles/colouring/stroke.h"
#include "puzzles/scene/picture_round.h"
#include "toolkit/slicing/slicer.h"

namespace lumo::Puzzles {

// How much of an item has been rubbed, told by cells of one unit and not by pixels.
class FillDetection {
 public:
  void CountHitPoints(const Ref<ItemObject>& item);
  void UpdateHitOnTap(Vec2 point);
  void UpdateHitCount(const std::vector<Vec2>& points, float brush);
  bool IsEnough() const;
  bool IsRubbed(Vec2 point) const { return _coords.contains(Round(point)); }

 private:
  static std::pair<int, int> Round(Vec2 point);
  bool Hits(Vec2 point, float radius) const;

  Ref<ItemObject> _item;
  std::set<std::pair<int, int>> _coords;
  int _maxHitCount = 0;
};

// The item is grey or muddy all over; the child rubs until most of it has its colours back.
class Puzzle_ClearFullGray : public PictureRound {
  FIELDS(PictureRound, slicer, brushSize, cover)
  void OnUpdate() override;
  const FillDetection& Coverage() const { return _fillDetection; }

  Ref<Material> cover;  // what is rubbed off

 private:
  void PrepareElement() override;
  void Activate() override;
  void Deactivate() override;
  void FadeRest();
  Routine StartTutorial();

  Ref<Slicer> slicer;
  float brushSize = 0.5f;  // its radius
  Ref<RenderTexture> _paintTexture;
  Stroke _stroke;
  FillDetection _fillDetection;
};

}  // namespace lumo::Puzzles
