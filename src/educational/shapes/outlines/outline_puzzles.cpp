#include "educational/shapes/outlines/outline_puzzles.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Shapes::Outlines {

REGISTER_TYPE(Game_Puzlle)
REGISTER_TYPE(Game_DragAndFill)

static constexpr float kOutlineScale = 0.975f;  // a placed piece covers it
static constexpr float kWaitingScale = 0.55f;
static constexpr float kLookBehind = 1.8f;  // until the next board comes

Routine Game_Puzlle::RoundStartSequence() {
  OnRoundStartSequenceStarted();
  RestoreLayout();
  if (_roundsPlayed > 0) co_await Seconds(kLookBehind);
  Tween::Scale(_board, 1, _tweaker.SGShapeAnimationDuration);
  co_await Seconds(_tweaker.RFDelay);
  DealOutlines();
  co_await ScaleInTurn(_dragTargetItemsBasesList, kOutlineScale, _tweaker.SGShapeAnimationDelay);
  DealPieces();
  LayOutPieces();
  RefreshDraggables();
  co_await ScaleInTurn(_draggableItemBasesList, kWaitingScale, _tweaker.SGShapeAnimationDelay);
  co_await ShapeDragGame::RoundStartSequence();
}

void Game_Puzlle::DealOutlines() {
  std::vector<SpritesData> shapes = _spritesDatasList;
  for (auto& outline : _dragTargetItemsBasesList) {
    SpritesData shape = Utils::GetRandomElementAndRemove(shapes);
    outline->SetData(shape.SpriteID, shape);
  }
}

void Game_Puzlle::DealPieces() {
  std::vector<SpritesData> shapes = _spritesDatasList;
  std::vector<ColorsSharedData> colors = _colorDataList->ColorsDatasList;
  for (auto& piece : _draggableItemBasesList) {
    SpritesData shape = Utils::GetRandomElementAndRemove(shapes);
    piece->SetData(shape, shape.SpriteID, Utils::GetRandomElementAndRemove(colors));
    if (auto face = piece->GetInChildren<Animator>()) face->SetActive(false);
  }
}

Routine Game_Puzlle::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  StartRoutine(SingInTurn());
  co_await HideOutlines();
  Sounds::Play(IsLastRound() ? "fx_tx_lumo_well_done" : Sounds::Praise());
  co_await ScaleInTurn(_draggableItemBasesList, 0, _tweaker.SGShapeAnimationDuration);
  _behind->Add();
  Tween::Scale(_board, 0.0f, _tweaker.SGShapeAnimationDuration);
  co_await ShapeDragGame::RoundFinishSequence();
}

// The full board is glad.
Routine Game_Puzlle::SingInTurn() {
  constexpr float kBeat = 0.22f;
  co_await Seconds(0.5f);  // the last piece has landed
  HopInTurn({_draggableItemBasesList.begin(), _draggableItemBasesList.end()},
            {.height = 0.9f, .hop = 0.4f, .beat = kBeat}, [this](size_t i) { return _melody.at(i); });
  for (auto& piece : _draggableItemBasesList) {
    if (auto face = piece->GetInChildren<Animator>()) face->Play("sing");
    co_await Seconds(kBeat);
  }
}

Routine Game_Puzlle::HideOutlines() {
  co_await ScaleInTurn(_dragTargetItemsBasesList, 0, _tweaker.SGShapeAnimationDuration);
}

// ---- with a panel

void Game_DragAndFill::LayOutPieces() {
  _dragItemsPanel->SetData(_draggableItemBasesList);
  _dragItemsPanel->ReturnAllItemsToInitialLocations();
}

void Game_DragAndFill::DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) {
  Game_Puzlle::DragItemPlacedOnCorrectLocation(dragItem);
  dragItem->GetInChildren<Animator>(true)->SetActive(true);
  if (auto next = _dragItemsPanel->ReplaceObject(dragItem)) next->ScaleDown();  // to the size in which they wait
}

Routine Game_DragAndFill::HideOutlines() {
  ScaleTargetsTogether(0, false);
  co_await Seconds(_tweaker.SGShapeAnimationDuration * static_cast<float>(_dragTargetItemsBasesList.size()));
}

}  // namespace lumo::Educational::Shapes::Outlines
