#include "educational/shapes/solids/shapes_in_box.h"

namespace lumo::Educational::Shapes::Solids {

REGISTER_TYPE(Game_ShapesInBox)

static constexpr int kRoundsWithoutRepeat = 3;

void Game_ShapesInBox::Activate(const StartData& startData) {
  _parcelPlace = _dragTargetItemsBasesList.at(0)->Position();
  Begin(_tweaker, startData);
  PlayerTapEvent.Set(this, &Game_ShapesInBox::Ask);
}

Routine Game_ShapesInBox::RoundStartSequence() {
  OnRoundStartSequenceStarted();
  co_await Seconds(_tweaker.SGDelay);
  SpritesData shape = Deal();
  co_await ScaleInTurn(_draggableItemBasesList, 1, _tweaker.SGShapeAnimationDelay);
  for (auto& box : _dragTargetItemsBasesList) box->SetData(shape.SpriteID, shape);
  ScaleTargetsTogether(1, true);
  RefreshDraggables();
  co_await ShapeDragGame::RoundStartSequence();
  Ask();
}

SpritesData Game_ShapesInBox::Deal() {
  if (_roundsPlayed == 0 || _roundsPlayed >= kRoundsWithoutRepeat) _unusedShapes = _spritesDatasList;
  SpritesData shape = Utils::GetRandomElementAndRemove(_unusedShapes);
  SpritesData other = Utils::GetRandomElement(_unusedShapes);
  std::vector<ColorsSharedData> colors = _colorDataList->ColorsDatasList;
  Ref<DraggableItemBase> right = Utils::GetRandomElement(_draggableItemBasesList);
  for (auto& piece : _draggableItemBasesList) {
    bool isRight = piece == right;
    piece->SetData(isRight ? shape : other, isRight ? shape.SpriteID : "", Utils::GetRandomElementAndRemove(colors));
  }
  return shape;
}

void Game_ShapesInBox::Ask() {
  if (_initialized) Sounds::Play("fx_tx_solids_box_" + _dragTargetItemsBasesList.at(0)->ItemID);
}

Routine Game_ShapesInBox::Leave() {
  co_await Seconds(0.7f);  // the piece has landed
  Ref<DragTargetItemBase> parcel = _dragTargetItemsBasesList.at(0);
  for (auto& piece : _draggableItemBasesList)
    if (piece->IsOnCorrectLocation) piece->transform->SetParent(parcel->transform);
  parcel->transform->SetParent(_cart->transform);
  _cart->Play("leave");
}

void Game_ShapesInBox::ComeBack() {
  const Ref<Transform>& parcel = _dragTargetItemsBasesList.at(0)->transform;
  parcel->SetParent(transform);
  parcel->SetPosition(_parcelPlace);
  parcel->SetLocalScale(0);
  for (auto& piece : _draggableItemBasesList) piece->transform->SetParent(transform);
  _cart->Play("come");
}

Routine Game_ShapesInBox::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  StartRoutine(Leave());
  co_await Seconds(_tweaker.RFDelay);
  co_await ScaleInTurn(_draggableItemBasesList, 0, _tweaker.SGShapeAnimationDuration);
  ScaleTargetsTogether(0, true);
  if (_roundsPlayed + 1 < _roundsToPlay) ComeBack();
  RestoreLayout();
  co_await ShapeDragGame::RoundFinishSequence();
}

}  // namespace lumo::Educational::Shapes::Solids
