#include "educational/shapes/flat/count_shapes.h"

#include "educational/framework/symbol_start_data.h"

namespace lumo::Educational::Shapes::Flat {

REGISTER_TYPE(Game_CountShapes)
REGISTER_TYPE(ItemCountableShape)

void Game_CountShapes::Activate(const StartData& startData) {
  auto& data = StartDataAs<ShapeGamesIDStartedData>(startData);
  _arraySymbolsToPlay = DrawKindsOfRounds(data.RequiredShapesList, _roundsToPlay);
  _arrayOptionalSymbols = data.OptionalShapesLit;
  CountInCrowdGame::Activate(startData);
}

Game_CountShapes::Round Game_CountShapes::DealRound() {
  constexpr int kFewest = 2, kMost = 6, kLargestBalloon = 9;
  ShapeObjectHelper& shapes = *_shapeObjectHelper;
  std::string asked = shapes.GetVariatedShape(_arraySymbolsToPlay.at(static_cast<size_t>(_roundsPlayed)));
  shapes.RefillArrays();
  int answer = Random::Range(kFewest, kMost + 1);
  std::vector<std::string> ids{asked};
  while (std::ssize(ids) < answer) ids.push_back(shapes.GetVariatedShape(KindOf(asked)));
  ids = Utils::GetMergedArray(
      ids, DrawOtherShapes(shapes, _arrayOptionalSymbols, KindOf(asked), _crowd.size() - ids.size()));
  for (size_t i = 0; i < ids.size(); ++i) _crowd[i].As<ItemCountableShape>()->SetData(*shapes.GetShape(ids[i]));
  PlayAtVolume(CountingShapeSpawnSound, 1, 0.3f);
  return {answer, kLargestBalloon, LumoQuestion::OfShape(Colourless(*shapes.GetShape(asked))),
          QuestionAbout(_questionPrefix, asked), SpokenName(asked)};
}

Routine Game_CountShapes::LetQuestionSinkIn(std::string line) {
  while (Sounds::IsPlaying(line)) co_await NextFrame();
}

// No mistake: it only tells what it is.
void Game_CountShapes::TouchOther(const Ref<CountableObject>& other) {
  std::string name = SpokenName(other.As<ItemCountableShape>()->GetID());
  if (Sounds::IsPlaying("fx_wrong7") || Sounds::IsPlaying(name)) return;
  Sounds::Play(name);
  PlayAtVolume("fx_wrong7", 0.6f, 0.1f);
}

// ---- a shape of the crowd

void ItemCountableShape::SetData(const ShapePropertiesData& shape) {
  constexpr int kLowerRight = 2;
  Tween::KillTarget(transform);
  Tween::KillTarget(_shapeObject);
  transform->SetLocalScale(1);
  _shapeObject->transform->SetLocalScale(_startScale);
  _shapeObject->Show(Painted(shape, RandomToyColor()));
  constexpr float kInwards = 0.55f;
  const Vec3 corner = _shapeObject->GetCorner(kLowerRight);
  GO_Number->transform->SetPosition(corner + Vec3(Vec2(_shapeObject->Position() - corner).Normalized() * kInwards));
}

bool ItemCountableShape::PlayBumpAnimation(float scale, float duration) {
  if (Number == 0) Tween::Scale(this, 1 + scale, duration).SetEase(Ease::InSine);
  return true;
}

void ItemCountableShape::FlyIn() {
  SetPosition(_startingPosition + FarOff(25));
  Tween::Move(this, _startingPosition, CountingShapesSpawnTime).SetEase(Ease::InSine).OnComplete(this, [this] {
    SetIdle();
  });
}

void ItemCountableShape::FlyAway() {
  HideCount();
  Sounds::PlayUnlessPlaying(FlyUpSound);
  Tween::KillTarget(transform);
  Tween::Move(this, Position() + FarOff(20), FlyUpTime).SetEase(Ease::InSine);  // else it is gone at once
}

void ItemCountableShape::StepAside() { Tween::Scale(_shapeObject, 0.0f, IncorrectShapeHideTime).SetEase(Ease::InSine); }

void ItemCountableShape::MoveToPosition(Vec3 point, float time) {
  CountableObject::MoveToPosition(point, time);
  Tween::Scale(this, 1, 0.15f).SetEase(Ease::InSine);
}

}  // namespace lumo::Educational::Shapes::Flat
