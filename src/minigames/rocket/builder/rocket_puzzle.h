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
  FIELDS(Component, arraySounds, elementData, SR_Shadow)
  std::vector<std::string> arraySounds;
  Ref<ElementData> elementData;
  Ref<SpriteRenderer> SR_Shadow;  // or none

  std::string GetSoundName() const { return arraySounds.empty() ? "" : Random::Element(arraySounds); }
  void DisableShadow() { ShowShadow(false); }
  void EnableShadow() { ShowShadow(true); }

 private:
  void ShowShadow(bool shown) {
    if (SR_Shadow) SR_Shadow->SetActive(shown);
  }
};

class SliceItemDrag : public SlicePiece {
 public:
  void PopUp(Vec2 slot, float scale, const Ref<ItemParticleSystem>& sparkles);
  void TouchDown() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;

 private:
  void ArrivedHome() override;
  Ref<ItemParticleSystem> _dragTrail;  // its own, so that two fingers have one each
};

// Shows a rocket in grey, with its pieces beside it, until the child has put them all in.
class Puzzle_ShapePiecesNew : public Component {
  FIELDS(Component, sliceElementSystem, particle_star1, _sparklesDrag, _shelves)
  Callback<> CallBackDone;

  void Activate(const Ref<ItemObject>& element, const Ref<Transform>& strokes, const std::string& rocketId);
  void Hide();
  // In place of a hint hand: until this rocket is whole, a waiting piece blinks whenever none was placed for long.
  void StartTuitorial() { StartRoutine(StartTuit()); }
  std::vector<Ref<SliceItemDrag>> LoosePieces() const;

 private:
  void ShowGrayRednerQuad(const Ref<Transform>& strokes);
  Routine StartTuit();
  Routine StartFilckering(Ref<Renderer> render);
  bool IsTouching() const;
  Routine DrawSmart(Pattern pattern, std::string rocketId);
  std::vector<Vec2> RollShelvesIn(const Pattern& pattern, const std::string& rocketId);
  void RollShelvesOut();
  void IncressScore(Ref<SlicePlace> place);

  Ref<Slicer> sliceElementSystem;
  Ref<ItemParticleSystem> particle_star1, _sparklesDrag;  // or none
  std::vector<Ref<SpriteRenderer>> _shelves;  // one for each piece; they stand on their wheels where they are
  std::vector<Ref<SliceItemDrag>> _pieces;
  size_t _currentScore = 0;
};

}  // namespace lumo::RocketAdventure
