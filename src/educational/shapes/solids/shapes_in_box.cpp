#include "educational/shapes/solids/shapes_in_box.h"

#include "toolkit/effects/effects.h"

namespace lumo::Educational::Shapes::Solids {

REGISTER_TYPE(Game_ShapesInBox)

static constexpr int kRoundsWithoutRepeat = 3;

void Game_ShapesInBox::Activate(const StartData& startData) {
  _parcelPlace = _dragTargetItemsBasesList.at(0)->Position();
  Utils::Shuffle(_things);  // each play unpacks others
  Begin(_tweaker, startData);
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
}

SpritesData Game_ShapesInBox::Deal() {
  if (_roundsPlayed == 0 || _roundsPlayed >= kRoundsWithoutRepeat) _unusedShapes = _spritesDatasList;
  SpritesData shape = Utils::GetRandomElementAndRemove(_unusedShapes);
  SpritesData other = Random::Element(_unusedShapes);
  std::vector<ColorsSharedData> colors = _colorDataList->ColorsDatasList;
  Ref<DraggableItemBase> right = Random::Element(_draggableItemBasesList);
  for (auto& piece : _draggableItemBasesList) {
    bool isRight = piece == right;
    piece->SetData(isRight ? shape : other, isRight ? shape.SpriteID : "", Utils::GetRandomElementAndRemove(colors));
  }
  return shape;
}

void Game_ShapesInBox::PlayQuestionAudio() {
  if (_initialized) Sounds::Play("fx_tx_solids_box_" + _dragTargetItemsBasesList.at(0)->ItemID);
}

Routine Game_ShapesInBox::Surprise() {
  constexpr float kLanding = 0.6f, kShaking = 0.6f, kLooking = 1.1f;
  co_await Seconds(kLanding);
  for (auto& piece : _draggableItemBasesList)
    if (piece->IsOnCorrectLocation) Tween::Scale(piece, 0.0f, 0.3f);
  Tween::PunchRotation(_dragTargetItemsBasesList.at(0), {0, 0, 7}, {.duration = kShaking, .vibrato = 7});
  Sounds::Play("fx_sparklesdrag");
  co_await Seconds(kShaking);
  Sounds::Stop("fx_sparklesdrag");
  ShowSurprise();
  co_await Seconds(kLooking);
  Leave();
}

void Game_ShapesInBox::ShowSurprise() {
  auto thing = std::ranges::find(_things, _dragTargetItemsBasesList.at(0)->ItemID, &ThingInBox::ShapeID);
  _surprise->SetSprite(thing->Picture);
  _load.at(static_cast<size_t>(_roundsPlayed))->SetSprite(thing->Picture);
  Sounds::Play("fx_cartoonjump1");
  Sounds::Play(thing->Sentence);
  Tween::Scale(_surprise, 1, 0.35f).SetEase(Ease::OutBack);
  Tween::MoveLocalY(_surprise, 1.1f, 0.35f).SetEase(Ease::OutBack);
  std::rotate(thing, thing + 1, _things.end());  // another one next time
}

void Game_ShapesInBox::Leave() {
  Sounds::Play(Sounds::Praise());
  if (IsLastRound()) return;
  _dragTargetItemsBasesList.at(0)->transform->SetParent(_cart->transform);
  _cart->Play("leave");
}

void Game_ShapesInBox::ComeBack() {
  const Ref<Transform>& parcel = _dragTargetItemsBasesList.at(0)->transform;
  parcel->SetParent(transform);
  parcel->SetPosition(_parcelPlace);
  parcel->SetLocalScale(0);
  _surprise->transform->SetLocalScale(0);
  _surprise->transform->SetLocalPosition(Vec2{});
  _cart->Play("come");
}

void Game_ShapesInBox::ShowAll() {
  // The last parcel shrinks into the cart, not above it.
  Tween::MoveY(_dragTargetItemsBasesList.at(0), _cart->Position().y, _tweaker.SGShapeAnimationDuration);
  for (auto& thing : _load) PopUp(thing);
  _cart->Play("show all");
}

Routine Game_ShapesInBox::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  StartRoutine(Surprise());
  co_await Seconds(_tweaker.RFDelay);
  co_await ScaleInTurn(_draggableItemBasesList, 0, _tweaker.SGShapeAnimationDuration);
  ScaleTargetsTogether(0, true);
  IsLastRound() ? ShowAll() : ComeBack();
  RestoreLayout();
  co_await ShapeDragGame::RoundFinishSequence();
}

}  // namespace lumo::Educational::Shapes::Solids
