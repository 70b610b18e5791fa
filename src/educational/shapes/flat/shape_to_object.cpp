#include "educational/shapes/flat/shape_to_object.h"

#include "educational/framework/symbol_start_data.h"

namespace lumo::Educational::Shapes::Flat {

REGISTER_TYPE(Game_ShapeToObject)
REGISTER_TYPE(ShapeAssociatedObject)

// ---- the rules

void Game_ShapeToObject::Activate(const StartData& startData) {
  ListenToTheGuide();
  _arraySymbolsToPlay = StartDataAs<ShapeGamesIDStartedData>(startData).RequiredShapesList;
  Utils::Shuffle(_arraySymbolsToPlay);
  ShapeObjectHelper::GetUniqueOfTwiceOccurrences(_arraySymbolsToPlay);
  _roundsToPlay = static_cast<int>(_arraySymbolsToPlay.size());
  for (auto& balloon : _ArrayAnswersList) balloon->SetDefaultVariables();
  onProgressUpdate(0, _roundsToPlay);
  StartRoutine(StartGameSequence());
}

Routine Game_ShapeToObject::StartGameSequence() {
  const ShapeToObjectTD& td = _tweaker;
  for (auto& balloon : _ArrayAnswersList) balloon->transform->SetLocalScale(0);
  co_await Seconds(td.DelayBeforeRoundStart);
  _currentAnswer = _arraySymbolsToPlay.at(static_cast<size_t>(_roundsPlayed));
  _shapeAssociatedItem->GetCorrectRandomSprite(_currentAnswer);
  _shapeAssociatedItem->Activate(true, td.ShapeObjectSpawnTime, td.ShapeObjectSpawnEase);
  PlayAtVolume(td.ShapeObjectSpawnSound, 1, 0.2f);
  co_await Seconds(td.DelayAfterShapeObjectSpawn);
  if (_roundsPlayed == 0) co_await Sounds::Say(gameIntroductionAudio());
  co_await ShowBalloons();
  co_await Seconds(td.DelayAfterAllBalloonSpawned);
  SetRoundOpen(true);
}

Routine Game_ShapeToObject::ShowBalloons() {
  std::vector<std::string> ids =
      Utils::GetElementsDistinctRandomly(Utils::DistinctSubtractArrays(_arraySymbolsToPlay, {_currentAnswer}),
                                         static_cast<int>(_ArrayAnswersList.size()) - 1);
  ids.push_back(_currentAnswer);
  Utils::Shuffle(ids);
  std::vector<SpriteColorCombo> looks = ItemAnswerBalloon::Looks();
  for (size_t i = 0; i < ids.size(); ++i) {
    const Ref<ItemAnswerBalloon>& balloon = _ArrayAnswersList[i];
    const ShapePropertiesData* known = _shapeObjectHelper->GetShape(ids[i]);
    ShapePropertiesData shape = Painted(known ? *known : _shapeObjectHelper->_availableShapeList.at(0), _shapeColor);
    balloon->SetData(ids[i], Utils::GetRandomElementAndRemove(looks), GameType::SHAPES, &shape);
    if (ids[i] == _currentAnswer) _rightBalloon = balloon;
    if (ids[i] == _currentAnswer && _shapeAssociatedItem->GetShouldRotate()) balloon->RotateShape();
    Sounds::Play(_tweaker.BalloonSpawnSound);
    co_await Seconds(_tweaker.DelayAfterBalloonSpawned);
  }
}

// A finger may slide onto a balloon; a wrong one counts once against it.
void Game_ShapeToObject::OnUpdate() {
  _fingers.Follow([this](Vec2 point, int finger) {
    if (_initialized) TouchAt(point, finger);
  });
}

void Game_ShapeToObject::TouchAt(Vec2 point, int finger) {
  Ref<Collider> topmost = Query::At(point);
  Ref<ItemAnswerBalloon> balloon = topmost ? topmost->Get<ItemAnswerBalloon>() : nullptr;
  if (!balloon || _fingers.HasTried(finger, balloon)) return;
  ResetHelper();
  if (balloon != _rightBalloon) {
    _fingers.NoteTry(finger, balloon);
    balloon->PlayWrongAnimation();
    return Mistake();
  }
  SetRoundOpen(false);
  Sounds::Play(SpokenName(_currentAnswer));
  onCorrectAction();
  balloon->Pop();
  _CorrectParticles->Play();
  ++_roundsPlayed;
  ReportProgress();
  StartRoutine(RoundEndSequence());
}

Routine Game_ShapeToObject::RoundEndSequence() {
  constexpr float kAfterItsName = 1.2f;  // the same word at once again would be dropped
  const ShapeToObjectTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundEnd);
  for (auto& balloon : _ArrayAnswersList)
    if (balloon != _rightBalloon) balloon->Hide();
  co_await Seconds(td.DelayAfterBalloonHide);
  _rightBalloon->transform->SetAngles({});  // it popped in mid-sway, which would skew the shape
  _shapeAssociatedItem->MoveShapeToObject(*_rightBalloon->GetShape(), td.ShapeMoveTime, td.ShapeMoveEase);
  co_await Seconds(kAfterItsName);
  if (RoundsRemain()) Sounds::Play(SpokenName(_currentAnswer));
  co_await Seconds(td.DelayBeforeObjectHide - kAfterItsName);
  Tween::Scale(_rightBalloon->GetShape()->GetObjectRenderer(), 0.0f, td.ShapeObjectHideTime)
      .SetEase(td.ShapeObjectHideEase);
  _shapeAssociatedItem->Activate(false, td.ShapeObjectHideTime, td.ShapeObjectHideEase);
  const SpriteRenderer& thing = _shapeAssociatedItem->Picture();
  _keepsakes->Add(thing.sprite, thing.Position());
  Sounds::Play(td.ShapeObjectHideSound);
  co_await Seconds(td.DelayAfterShapeObjectHide);
  StartRoutine(RoundsRemain() ? StartGameSequence() : FinishGameSequence());
}

Routine Game_ShapeToObject::FinishGameSequence() {
  co_await Seconds(_tweaker.DelayBeforeSuccessAnimation);
  onCelebrate();
  co_await Seconds(_tweaker.DelayBeforeSuccessSounds);
  Sounds::Play("fx_tx_lumo_well_done");
  Sounds::Play("fx_cartoonslip");
  co_await Seconds(_tweaker.DelayBeforeGameEnd);
  onComplete();
}

std::optional<Move> Game_ShapeToObject::NextMove() const {
  return Move{.from = _rightBalloon->Position(), .glow = _rightBalloon->SC_HelperGlow};
}

// ---- the thing

void ShapeAssociatedObject::GetCorrectRandomSprite(const std::string& shapeID) {
  auto things = std::ranges::find(_shapeAssociatedItemsList, shapeID, &ShapeAssociatedItem::ShapeID);
  if (things == _shapeAssociatedItemsList.end() || things->ShapeItemsList.empty()) return;  // the last one stays
  _currentShapeItem = Utils::GetRandomElementAndRemove(things->ShapeItemsList);
  _objectPicture->sprite = _currentShapeItem.ShapeSprite;
  if (ObjectSpriteSizer) ObjectSpriteSizer->SetSprite(_currentShapeItem.ShapeSprite);
}

void ShapeAssociatedObject::Activate(bool activate, float time, Ease ease) {
  Tween::Scale(&Thing(), activate ? 1.0f : 0.0f, time).SetEase(ease);
}

void ShapeAssociatedObject::MoveShapeToObject(ShapeObject& shape, float time, Ease ease) const {
  shape.MoveShapeToPosition(Thing().Position(), _currentShapeItem.Rotation, _currentShapeItem.Scale, true, time, ease);
}

}  // namespace lumo::Educational::Shapes::Flat
