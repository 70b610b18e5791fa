#include "educational/shapes/shape_drag_game.h"

namespace lumo::Educational::Shapes {

void ShapeDragGame::Begin(const ShapeDragTD& td, const StartData& startData) {
  for (auto& piece : _draggableItemBasesList) _layout.emplace_back(piece, piece->Position());
  SetData(td.DragCollisionDistance, td.DraggingSound, td.DragOnCorrectPositionSound, td.DragOnWrongPositionSound);
  EducationalDraggingGameBase::Activate(startData);
}

void ShapeDragGame::RestoreLayout() {
  for (auto& [piece, place] : _layout) {
    piece->SetPosition(place);
    piece->SortingBehaviour->SetDefaultSort();
  }
}

}  // namespace lumo::Educational::Shapes
