#pragma once

#include "educational/shapes/shape_drag_game.h"

namespace lumo::Educational::Shapes::Solids {

// A box shows a solid. One of the pieces has that shape and goes into it; the others all have one other shape.
class Game_ShapesInBox : public PoppingShapesGame {
  FIELDS(PoppingShapesGame, _cart)
  void Activate(const StartData& startData) override;

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  SpritesData Deal();  // tells the shape for the box
  void Ask();
  Routine Leave();
  void ComeBack();

  Ref<Animator> _cart;  // its states "leave" and "come": each parcel is taken away
  Vec3 _parcelPlace;
  std::vector<SpritesData> _unusedShapes;
};

}  // namespace lumo::Educational::Shapes::Solids
