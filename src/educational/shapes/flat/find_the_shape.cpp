#include "educational/shapes/flat/find_the_shape.h"

#include "educational/framework/items/motions.h"
#include "educational/framework/symbol_start_data.h"
#include "framework/ui/audio/speech.h"
#include "toolkit/effects/effects.h"

namespace lumo::Educational::Shapes::Flat {

REGISTER_TYPE(Game_FindTheShape)
REGISTER_TYPE(ItemShapeBalloon)

// ---- the rules

void Game_FindTheShape::Activate(const StartData& startData) {
  auto& data = StartDataAs<ShapeGamesIDStartedData>(startData);
  ListenToTheGuide();
  onWishBubbleTap.Set(this, [this] {
    if (MayRepeat()) Sounds::Play(AskedLine());
  });
  for (auto& balloon : arrayMathBalloons) _balloons.emplace_back(balloon.As<ItemShapeBalloon>())->SetDefaultVariables();
  _arraySymbolsToPlay = DrawKindsOfRounds(data.RequiredShapesList, data.roundsToPlay);
  _arrayOptionalSymbols = data.OptionalShapesLit;
  _roundsToPlay = static_cast<int>(_arraySymbolsToPlay.size());
  _asksEveryRound = _randomizeSymbol;
  _mistakeResetsHelper = false;
  StartRoutine(StartSequence());
}

std::vector<std::string> Game_FindTheShape::DealRound() {
  ShapeObjectHelper& shapes = *_shapeObjectHelper;
  shapes.RefillArrays();
  std::string id = _arraySymbolsToPlay.at(static_cast<size_t>(_roundsPlayed));
  if (_randomizeSymbol) id = shapes.GetVariatedShape(id);
  _currentCorrectID = KindOf(id);
  _correctCount = 0;
  _generatedNumbers = _isDuplicateAnswers ? Random::Range(_correctAnswerMinInc, _correctAnswerMaxExc) : 1;
  size_t wrongCount = _balloons.size() - static_cast<size_t>(_generatedNumbers);
  std::vector<std::string> ids = DrawOtherShapes(shapes, _arrayOptionalSymbols, _currentCorrectID, wrongCount);
  ids.push_back(id);
  while (ids.size() < _balloons.size()) ids.push_back(shapes.GetVariatedShape(_currentCorrectID));
  return ids;
}

Routine Game_FindTheShape::StartSequence() {
  const FindTheShapeTD& td = _tweaker;
  ReportProgress();
  co_await Seconds(td.GameStartDelay);
  PopAway(Text_GreatJob);
  const bool asksAnew = AsksAnew();
  std::vector<std::string> ids = DealRound();
  ShapePropertiesData question = Colourless(*_shapeObjectHelper->GetShape(ids.back()));
  Utils::Shuffle(ids);
  for (size_t i = 0; i < ids.size(); ++i) {
    _balloons[i]->SetActive(true);
    _balloons[i]->SetData(*_shapeObjectHelper->GetShape(ids[i]));
    _balloons[i]->Spawn(td.BalloonSpawnTime, td.BalloonSpawnEase);
    Sounds::Play(td.BalloonSpawnSound);
    co_await Seconds(td.BalloonSpawnDelay);
  }
  if (_roundsPlayed == 0) {
    co_await Sounds::Say(gameIntroductionAudio());
    co_await Seconds(0.3f);
  }
  _asksEveryRound |= _currentCorrectID != "circle" && _currentCorrectID != "square";
  if (asksAnew) {
    co_await Speech::Silence();  // "the airbed is a rectangle" isn't said when a triangle is asked for
    onQuestionUpdated(LumoQuestion::OfShape(question));
    co_await Seconds(0.5f);
    Sounds::Play(AskedLine());
  }
  SetRoundOpen(true);
}

// Between two rounds: the next one asks for another shape than the last one did, or is to be asked anyway.
bool Game_FindTheShape::AsksAnew() const {
  return _asksEveryRound || KindOf(_arraySymbolsToPlay.at(static_cast<size_t>(_roundsPlayed))) != _currentCorrectID;
}

bool Game_FindTheShape::IsAsked(const Ref<Maths::ItemMathBalloon>& balloon) const {
  return KindOf(balloon->Symbol()) == _currentCorrectID;
}

void Game_FindTheShape::PopBalloon(const Ref<Maths::ItemMathBalloon>& balloon) {
  balloon.As<ItemShapeBalloon>()->PopRight(_shouldChangePosition ? questionPosition : nullptr);
  if (_correctCount < _generatedNumbers) return;
  if (_gameType == GameType::ABC || _gameType == GameType::MATH)
    Sounds::Play(AskedLine());  // once, though it may still be asked for
}

Routine Game_FindTheShape::RoundFinishedSequence() {
  const FindTheShapeTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundEnd);
  ClearTheSky();
  const std::string sentence = WakeThing();
  co_await Seconds(td.DelayAfterBalloonsFlewAway);
  if (!_shouldChangePosition) {
    co_await Seconds(0.3f);
    Sounds::Play("fx_cartoonjump1");
  }
  if (!_shouldChangePosition || !RoundsRemain())  // the last one leaves with the guide's bubble
    for (auto& balloon : _balloons) balloon->ResetShape(true);
  ShowGreatJob(0.5f);
  co_await Seconds(td.DelayAfterGoodJob);
  Sounds::Play(Praise());
  Sounds::Play(sentence);
  co_await Seconds(td.DelayAfterSuccessSounds);
  if (!RoundsRemain()) {
    PopAway(Text_GreatJob);
    onComplete();
    co_return;
  }
  if (AsksAnew()) onQuestionHide();
  co_await Seconds(td.DelayBeforeRestarting);
  StartRoutine(StartSequence());
}

void Game_FindTheShape::ClearTheSky() {
  const PickSimilarShapesTD& td = _tweaker;
  Sounds::Play(td.BalloonFlyAwaySound);
  if (_popAllBalloons) Sounds::Play(AnyOf("fx_balloons", 3));
  for (auto& balloon : _balloons) {
    if (balloon->isPopped) {
      if (_popAllBalloons && !RoundsRemain()) balloon->ResetShape(true);  // else it hangs in the middle of the party
      continue;
    }
    if (_popAllBalloons)
      balloon->PopWrong(td.ShapeFallTime, Random::Range(td.ShapeRotateMinimum, td.ShapeRotateMaximum),
                        td.ShapeFallEase);
    else
      balloon->FlyAway(td.BalloonFlyAwayTime);
  }
}

// Tells what shape it has. In the end all of them dance.
std::string Game_FindTheShape::WakeThing() {
  std::string sentence;
  for (size_t i = 0; i < _things.size(); ++i) {
    const Ref<Transform>& thing = _things[i];
    const bool isNew = !thing->object->IsActive();
    if (thing->Name() == _currentCorrectID && isNew) {
      PopUp(thing);
      Sounds::Play("fx_cartoonjump1");
      if (!_sentences.empty()) sentence = _sentences.at(i);
    } else if (!isNew && (thing->Name() == _currentCorrectID || !RoundsRemain())) {
      Tween::Jump(thing, thing->Position(), {.power = 0.6f, .jumps = 3, .duration = 1.2f});
    }
  }
  return sentence;
}

bool Game_FindTheShape::MayRepeat() const {
  return _initialized && !Sounds::IsPlaying(gameIntroductionAudio()) && !Sounds::IsPlaying(AskedLine());
}

void Game_FindTheShape::PlayQuestionAudio() {
  if (MayRepeat()) Sounds::Play(gameIntroductionAudio());
}

// ---- a balloon

void ItemShapeBalloon::OnWake() {
  _shapeStartingPosition = _shapeObject->transform->LocalPosition();
  _shapeScale = _shapeObject->transform->LocalScale();
}

void ItemShapeBalloon::SetData(const ShapePropertiesData& data) {
  FloatAtHome(data.CardID);
  Maths::BalloonVariation look = Random::Element(arrayVisualVariations);
  SR_Visuals->sprite = look.sprite;
  PS_ExplosionParticles->colors = {look.color};
  Tween::KillTarget(_shapeObject);
  _shapeObject->transform->SetLocalPosition(_shapeStartingPosition);
  _shapeObject->transform->SetLocalAngles({});
  _shapeObject->transform->SetLocalScale(_shapeScale);
  _shapeObject->Show(_autoGenerateColor ? Painted(data, RandomToyColor())
                                        : Painted(data, Color::White, Darker(look.color, 0.3f)));
  _shapeObject->Activate(true);
}

void ItemShapeBalloon::PopRight(const Ref<Transform>& target) {
  constexpr float kTimeInTheBubble = 1.5f;
  Burst();
  Sounds::Play(AnyOf("fx_balloons", 3));
  Tween::Rotate(_shapeObject, {}, successAnimationTime - 0.1f);
  Tween::Scale(_shapeObject, target ? 1.25f : 1.0f, successAnimationTime).OnComplete(this, [this] {
    PlaySuccessAt(_shapeObject->Position());
  });
  if (!target) return;
  Tween::Move(_shapeObject, target->Position(), successAnimationTime);
  CallLater(kTimeInTheBubble, {this, [this] { ResetShape(false); }});
}

void ItemShapeBalloon::PopWrong(float time, float angle, Ease fallEase) {
  Burst();
  Tween::Rotate(_shapeObject, {0, 0, angle}, time);
  Tween::MoveY(_shapeObject, -Utils::ScreenBorders2D().y - 2, time).SetEase(fallEase);
}

}  // namespace lumo::Educational::Shapes::Flat
