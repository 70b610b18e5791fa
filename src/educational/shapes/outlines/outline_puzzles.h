#pragma once

#include "educational/shapes/shape_drag_game.h"

// Every shape goes onto its outline on a board.
namespace lumo::Educational::Shapes::Outlines {

// Solids, which all lie ready.
class Game_Puzlle : public PoppingShapesGame {
  FIELDS(PoppingShapesGame, _board)
  void Activate(const StartData& startData) override { Begin(_tweaker, startData); }

 protected:
  virtual void LayOutPieces() {}
  virtual Routine HideOutlines();

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  void DealOutlines();
  void DealPieces();
  Routine HopInTurn();

  Ref<SpriteRenderer> _board;
};

// Flat shapes, which wait their turn for a spot on a panel.
class Game_DragAndFill : public Game_Puzlle {
  FIELDS(Game_Puzlle, _dragItemsPanel)

 private:
  void LayOutPieces() override;
  Routine HideOutlines() override;
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) override;

  Ref<DragItemsPanel> _dragItemsPanel;
};

}  // namespace lumo::Educational::Shapes::Outlines
