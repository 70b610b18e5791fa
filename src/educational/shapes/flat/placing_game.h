#pragma once

#include "educational/framework/click_game.h"
#include "educational/shapes/flat/drag_items.h"

namespace lumo::Educational::Shapes::Flat {

struct ShapePlacingTD {
  std::string DragSound = "fx_sparklesdrag", ShapeJumpingToPlaceSound = "fx_cartoonjump1";
  float DelayAfterShapeShake = 0.2f, ShapeReturnTime = 0.5f, ShapeScaleDownTime = 0.5f, ShapeJumpingTime = 0.5f;
  RECORD(DragSound, ShapeJumpingToPlaceSound, DelayAfterShapeShake, ShapeReturnTime, ShapeScaleDownTime,
         ShapeJumpingTime)
};

// Games in which shapes are dragged onto their outlines. Any free outline of a shape's id takes it.
class ShapePlacingGame : public EducationalGames_CommonActionsBase {
  FIELDS(EducationalGames_CommonActionsBase, _placing)
  using Piece = Ref<ItemShapeDraggable>;
  using Place = Ref<ItemShapePlace>;
  std::optional<Move> NextMove() const override;

 protected:
  virtual void Accepted(const Piece& piece) = 0;  // it still knows its home, and is about to jump
  virtual void Landed(const Place& place) = 0;
  void Listen(const Piece& piece);
  bool IsAnyHeld() const;

  ShapePlacingTD _placing;
  std::vector<Piece> _loosePieces;                // those on show
  std::vector<Place> _freePlaces, _filledPlaces;  // the latter by the child

 private:
  void OnDragStart(Piece piece);
  void OnDrag(Piece piece);
  void OnDragEnd(Piece piece);
  void PutOn(const Piece& piece, const Place& place);
  Routine WrongSequence(Piece piece);
  bool LiesOnFilledPlaceOfOther(const Piece& piece) const;
  static bool LiesOnWhatTakesNone(const ItemShapeDraggable& piece);
  std::vector<Place> PlacesUnder(const Piece& piece) const;  // the nearest first
};

}  // namespace lumo::Educational::Shapes::Flat
