#include "educational/shapes/flat/placing_game.h"

namespace lumo::Educational::Shapes::Flat {

void ShapePlacingGame::Listen(const Piece& piece) {
  piece->DragStartEvent.Set(this, &ShapePlacingGame::OnDragStart);
  piece->DragEvent.Set(this, &ShapePlacingGame::OnDrag);
  piece->DragEndEvent.Set(this, &ShapePlacingGame::OnDragEnd);
}

void ShapePlacingGame::OnDragStart(Piece piece) {
  piece->_draggableGLowGO->Disable();
  ResetHelper();
  Sounds::Loop(_placing.DragSound);
}

// Two hands may hold a piece over each.
void ShapePlacingGame::OnDrag(Piece) {
  std::vector<Place> under;
  for (auto& piece : _loosePieces)
    if (piece->IsHeld()) std::ranges::copy(PlacesUnder(piece), std::back_inserter(under));
  for (auto& place : _freePlaces) place->SetHighlight(Utils::Contains(under, place));
}

void ShapePlacingGame::OnDragEnd(Piece piece) {
  ResetHelper();
  for (auto& place : _freePlaces) place->SetHighlight(false);
  if (!IsAnyHeld()) Sounds::Stop(_placing.DragSound);
  std::vector<Place> under = PlacesUnder(piece);
  if (under.empty() && !LiesOnFilledPlaceOfOther(piece) && !LiesOnWhatTakesNone(*piece))
    return piece->GoHome(_placing.ShapeReturnTime, _placing.ShapeScaleDownTime);
  for (auto& place : under)
    if (place->_shapePlaceID == piece->_contentID) return PutOn(piece, place);
  for (auto& place : under) place->WrongAction();
  StartRoutine(WrongSequence(piece));
}

void ShapePlacingGame::PutOn(const Piece& piece, const Place& place) {
  ForgetMistakes();
  piece->EnableCollider(false);
  std::erase(_loosePieces, piece);
  std::erase(_freePlaces, place);
  _filledPlaces.push_back(place);
  Accepted(piece);
  Tween::KillTarget(piece->transform);
  piece->transform->SetParent(place->transform);
  piece->SortAbove(*place);
  Tween::Scale(piece, 1, _placing.ShapeJumpingTime);
  Tween::MoveLocal(piece, {}, _placing.ShapeJumpingTime).OnComplete(this, [this, piece, place] {
    piece->RestOn(*place);
    piece->PlayParticle();
    Landed(place);
  });
}

Routine ShapePlacingGame::WrongSequence(Piece piece) {
  piece->EnableCollider(false);
  piece->ShakeObject();
  WrongAction();
  co_await Seconds(_placing.DelayAfterShapeShake);
  piece->SetReturningSort();
  piece->GoHome(_placing.ShapeReturnTime, _placing.ShapeScaleDownTime);
}

std::optional<Move> ShapePlacingGame::NextMove() const {
  if (_loosePieces.empty()) return {};
  Piece piece = Random::Element(_loosePieces);
  auto place = std::ranges::find_if(_freePlaces, [&](auto& free) { return free->_shapePlaceID == piece->_contentID; });
  return Move{.from = piece->HomeInWorld(),
              .to = (*place)->Position(),
              .glow = piece->_draggableGLowGO,
              .ease = Ease::InOutExpo};
}

bool ShapePlacingGame::IsAnyHeld() const {
  return std::ranges::any_of(_loosePieces, [](auto& piece) { return piece->IsHeld(); });
}

bool ShapePlacingGame::LiesOnFilledPlaceOfOther(const Piece& piece) const {
  return std::ranges::any_of(_filledPlaces, [&](const Place& place) {
    return place->_shapePlaceID != piece->_contentID && Query::Touch(piece->Get<Collider>(), place->Get<Collider>());
  });
}

bool ShapePlacingGame::LiesOnWhatTakesNone(const ItemShapeDraggable& piece) {
  const QueryFilter filter = piece.ZDepth ? QueryFilter{.minDepth = *piece.ZDepth, .maxDepth = *piece.ZDepth}
                                          : QueryFilter{.layerMask = piece.DropLayerMask};
  return std::ranges::any_of(Query::Overlapping(piece.Get<Collider>(), filter),
                             [](auto& collider) { return !collider->template Get<ItemShapePlace>(); });
}

std::vector<ShapePlacingGame::Place> ShapePlacingGame::PlacesUnder(const Piece& piece) const {
  std::vector<Place> under = _freePlaces;
  std::erase_if(under,
                [&](auto& place) { return !Query::Touch(piece->Get<Collider>(), place->template Get<Collider>()); });
  std::ranges::sort(under, {}, [&](auto& place) { return (place->Position() - piece->Position()).SqrLength(); });
  return under;
}

}  // namespace lumo::Educational::Shapes::Flat
