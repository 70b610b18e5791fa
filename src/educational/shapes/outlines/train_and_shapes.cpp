#include "educational/shapes/outlines/train_and_shapes.h"

#include "educational/shapes/spoken_names.h"

namespace lumo::Educational::Shapes::Outlines {

REGISTER_TYPE(Game_TrainAndShapes)
REGISTER_TYPE(TapShape)

static constexpr int kRoundsOfFirstRide = 4;

Routine Game_TrainAndShapes::StartRoundSequence() {
  if (_roundsPlayed == kRoundsOfFirstRide) {  // it is back before anybody can be sent to it
    for (auto& passenger : _instantiatedShapes) Tween::Scale(passenger, 0.0f, 0.35f);
    _train->Play("arrive");
  }
  co_await Seconds(_tweaker.SGDelay);
  StartRoundStartActions();
  Deal();
  ScaleItems(1, _tweaker);
  co_await EducationalTapGameBase::StartRoundSequence();
}

void Game_TrainAndShapes::Deal() {
  std::vector<ColorsSharedData> colors = _colorDataList->ColorsDatasList;
  std::vector<ShapeData> shapes = _shapeDataList;
  Ref<EducationalTapItemBase> right = Random::Element(_tapItemsList);
  for (auto& item : _tapItemsList) {
    ShapeData shape = Utils::GetRandomElementAndRemove(shapes);
    item->SetData({.Sprite = shape.ShapeSprite,
                   .IsCorrect = item == right,
                   .ColorSharedData = Utils::GetRandomElementAndRemove(colors),
                   .Background = Random::Element(_avaliableEmojisList)});
    if (item == right) Ask(shape);
  }
}

void Game_TrainAndShapes::Ask(const ShapeData& shape) {
  const Color slate{0.55f, 0.6f, 0.72f, 1};  // no item has it, so only the shape tells
  onQuestionUpdated(LumoQuestion::OfShape({.ShapeData = {.ShapeColor = slate, .ShapeSprite = shape.ShapeSprite}}));
  SetGameIntroductionAudio(shape.ShapeSound);
}

Routine Game_TrainAndShapes::FinishRoundSequence() {
  FinishRoundStartActions();
  onQuestionHide();
  for (auto& item : _tapItemsList)
    if (Ref<SceneObject> copy = std::exchange(item.As<TapShape>()->InstantiatedShape, nullptr)) {
      Sounds::Play(SpokenNameOf(item->_objectImage->sprite));
      Seat(copy);
    }
  if (_roundsPlayed == kRoundsOfFirstRide) StartRoutine(Leave());
  co_await Seconds(_tweaker.RFDelayAfterAnswer);
  if (_roundsPlayed < _roundsToPlay) {
    Sounds::Play(Sounds::Praise());
    Sounds::Play(_tweaker.RFSuccessSound);
  } else {
    Sounds::Play("fx_tx_lumo_well_done");
  }
  ScaleItems(0, _tweaker);
  co_await EducationalTapGameBase::FinishRoundSequence();
}

void Game_TrainAndShapes::Seat(const Ref<SceneObject>& passenger) {
  const Ref<Transform>& seat =
      _avaliableTransformsList.at(_instantiatedShapes.size() % _avaliableTransformsList.size());
  _instantiatedShapes.push_back(passenger);
  Tween::Move(passenger, seat->Position(), _tweaker.RFShapeToTrainAnimationTime);
}

// All seats are taken: it sets off with its passengers.
Routine Game_TrainAndShapes::Leave() {
  co_await Seconds(_tweaker.RFShapeToTrainAnimationTime);
  for (auto& passenger : _instantiatedShapes) passenger->transform->SetParent(_train->transform);
  _train->Play("leave");
  Sounds::Play("fx_whistle1");
}

void TapShape::SetCorrect(bool) {
  IsActive = false;
  Sounds::Play("fx_successhigh1");
  _helperGlow->Disable();
  Tween::KillTarget(transform);  // it may still be growing in
  Ref<TapShape> copy = CopyAt(Ref<TapShape>(this), Position(), transform->Parent());
  copy->transform->SetLocalScale(1);
  InstantiatedShape = copy->object;
  Destroy(Ref<Component>(copy));
  transform->SetLocalScale(0);
}

}  // namespace lumo::Educational::Shapes::Outlines
