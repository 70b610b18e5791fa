#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/shapes/shape_drag_game.h"

// Every shape goes onto its outline on a board.
namespace lumo::Educational::Shapes::Outlines {

// Solids, which all lie ready. What stands behind the board is seen until the next one comes.
class Game_Puzlle : public PoppingShapesGame {
  FIELDS(PoppingShapesGame, _board, _melody, _behind)
  void Activate(const StartData& startData) override { Begin(_tweaker, startData); }

 protected:
  virtual void LayOutPieces() {}
  virtual Routine HideOutlines();

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  void DealOutlines();
  void DealPieces();
  Routine SingInTurn();

  Ref<SpriteRenderer> _board;
  std::vector<std::string> _melody;  // one note for each piece
  Ref<Keepsakes> _behind;            // each full board adds to what is seen when it goes
};

// Flat shapes, which wait their turn for a spot on a panel, and wake up on the board.
class Game_DragAndFill : public Game_Puzlle {
  FIELDS(Game_Puzlle, _dragItemsPanel)

 private:
  void LayOutPieces() override;
  Routine HideOutlines() override;
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) override;

  Ref<DragItemsPanel> _dragItemsPanel;
};

}  // namespace lumo::Educational::Shapes::Outlines
