#pragma once

#include "educational/framework/drag_game.h"
#include "educational/framework/items/scene_objects_animator.h"

namespace lumo::Educational::Shapes {

struct ShapeDragTD {
  float DragCollisionDistance = 0, RFDelay = 0;
  Ref<AudioClip> DraggingSound, DragOnCorrectPositionSound, DragOnWrongPositionSound;
  RECORD(DragCollisionDistance, RFDelay, DraggingSound, DragOnCorrectPositionSound, DragOnWrongPositionSound)
};

// A dragging game that deals the same pieces anew in every round.
class ShapeDragGame : public EducationalDraggingGameBase {
  FIELDS(EducationalDraggingGameBase)

 protected:
  void Begin(const ShapeDragTD& td, const StartData& startData);
  void RestoreLayout();  // every piece lies where the template has it
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) override { Sounds::Play(NameOf(*dragItem)); }
  virtual std::string NameOf(const DraggableItemBase& piece) const { return "fx_tx_" + piece.ItemID; }

 private:
  std::vector<std::pair<Ref<DraggableItemBase>, Vec3>> _layout;
};

struct PoppingShapesTD : ShapeDragTD {
  FIELDS(ShapeDragTD, SGDelay, SGShapeAnimationDuration, SGShapeAnimationSound, SGShapeAnimationDelay)
  float SGDelay = 0, SGShapeAnimationDuration = 0, SGShapeAnimationDelay = 0;
  Ref<AudioClip> SGShapeAnimationSound;
};

// What the box and the outline puzzles share: shapes in different colours that pop in and out.
class PoppingShapesGame : public ShapeDragGame {
  FIELDS(ShapeDragGame, _tweaker, _spritesDatasList, _colorDataList)

 protected:
  // Then waits `secondsEach` for each of them.
  template <class T>
  Routine ScaleInTurn(std::vector<Ref<T>> things, float scale, float secondsEach) {
    SceneObjectsAnimator::AnimateObjects(this, things, {scale, scale, scale}, _tweaker.SGShapeAnimationDuration,
                                         _tweaker.SGShapeAnimationSound, true, true, _tweaker.SGShapeAnimationDelay);
    co_await Seconds(secondsEach * static_cast<float>(things.size()));
  }
  void ScaleTargetsTogether(float scale, bool playSound) {
    SceneObjectsAnimator::AnimateObjects(this, _dragTargetItemsBasesList, {scale, scale, scale},
                                         _tweaker.SGShapeAnimationDuration, _tweaker.SGShapeAnimationSound, playSound);
  }

  PoppingShapesTD _tweaker;
  std::vector<SpritesData> _spritesDatasList;
  Ref<ColorDataContainer> _colorDataList;
};

}  // namespace lumo::Educational::Shapes
