#pragma once

#include "framework/ui/item_particle_system.h"
#include "toolkit/slicing/slicer.h"

namespace lumo::RocketAdventure {

struct Shape {
  std::vector<Vec2> arrayPoints;
  float defaultSize = 1;  // its scale while it waits
  RECORD(arrayPoints, defaultSize)
};

// One way to cut a rocket, into five or six shapes.
struct Pattern {
  Vec2 createPosition;
  std::vector<Shape> arrayShapes;
  RECORD(createPosition, arrayShapes)
};

class ElementData : public DataAsset {
  FIELDS(DataAsset, arrayPatterns)
  std::vector<Pattern> arrayPatterns;
};

class ItemObject : public Component {
  FIELDS(Component, elementData)
  Ref<ElementData> elementData;
};

class SliceItemDrag : public SlicePiece {
 public:
  void PopUp(Vec2 slot, float scale);
  void TouchDown() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;
};

// Shows a rocket in grey, with its pieces beside it, until the child has put them all in.
class Puzzle_ShapePiecesNew : public Component {
  FIELDS(Component, sliceElementSystem, particle_star1)
  Callback<> CallBackDone;

  void Activate(const Ref<ItemObject>& element, const Ref<Transform>& strokes, const std::string& rocketId);
  void Hide();
  std::vector<Ref<SliceItemDrag>> LoosePieces() const;

 private:
  Routine Deal(Pattern pattern, std::string rocketId);
  void IncressScore(Ref<SlicePlace> place);

  Ref<Slicer> sliceElementSystem;
  Ref<ItemParticleSystem> particle_star1;
  std::vector<Ref<SliceItemDrag>> _pieces;
  size_t _currentScore = 0;
};

}  // namespace lumo::RocketAdventure
