#include "educational/shapes/outlines/sides_and_corners.h"

#include "educational/framework/items/motions.h"
#include "educational/framework/symbol_start_data.h"
#include "framework/ui/audio/speech.h"
#include "toolkit/minigame/taps.h"

namespace lumo::Educational::Shapes::Outlines {

REGISTER_TYPE(Game_SidesAndCorners)
REGISTER_TYPE(ItemShapeWithSides)
REGISTER_TYPE(ShapeSideCorner)

// ---- the rules

void Game_SidesAndCorners::Activate(const StartData& startData) {
  auto& data = StartDataAs<ShapeGamesIDStartedData>(startData);
  _shapeIDList = data.RequiredShapesList;
  _useSides = data.IsDefault;
  Init();
  Utils::Shuffle(_shapeIDList);
  Utils::Shuffle(_colorList);
  for (auto& button : _answerList) button->EnableCollider(false);
  PrepareRound();
}

void Game_SidesAndCorners::Init() {
  for (auto& button : _answerList) button->ClickableClickedEvent.Add(this, &Game_SidesAndCorners::OnClickableClicked);
  PlayerTapEvent.Set(this, &Game_SidesAndCorners::Ask);
}

void Game_SidesAndCorners::PrepareRound() {
  EducationalGamesCommonMethodsBase::PrepareRound();
  auto round = static_cast<size_t>(_roundsPlayed);
  auto shape = std::ranges::find(_shapeSidesList, _shapeIDList.at(round), [](auto& item) { return item->GetID(); });
  if (shape == _shapeSidesList.end()) return Log::Error("Couldnt find the shape");
  _currentShape = *shape;
  _currentShape->SetColor(_colorList.at(round));
  _currentShape->Init();
  ChooseAnswers();
  StartRoutine(RoundStartSequence());
}

void Game_SidesAndCorners::ChooseAnswers() {
  int count = _currentShape->GetCornerAndSideCount();
  _correctAnswer = std::to_string(count);
  std::vector<int> others = {1, 2, 3, 4, 5, 6, 7, 8, 9};
  std::erase(others, count);
  Ref<Counting::Item_Answer> right = _rightAnswer.Of(_answerList);
  for (size_t i = 0; i < _answerList.size(); ++i) {
    _answerList[i]->SetNumber(_answerList[i] == right ? count : Utils::GetRandomElementAndRemove(others));
    _answerList[i]->SetColor(_colorList.at(i));
  }
}

Routine Game_SidesAndCorners::RoundStartSequence() {
  const SidesAndCornersTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  Sounds::Play(td.ShapeSpawnSound);
  _currentShape->Spawn(td.ShapeSpawnTime, td.ShapeSpawnEase);
  co_await Seconds(td.DelayAfterShapeSpawn);
  co_await SpawnOneByOne(_answerList, td);
  co_await Seconds(0.1f);
  SetRoundOpen(true);
  onQuestionUpdated(LumoQuestion::OfSprite(_useSides ? _sidesPicture : _cornersPicture));
  Ask();
}

void Game_SidesAndCorners::Ask() {
  if (_initialized) Sounds::Play(_useSides ? "fx_tx_how_many_sides" : "fx_tx_how_many_corners");
}

void Game_SidesAndCorners::SetRoundOpen(bool open) {
  EducationalGamesCommonMethodsBase::SetRoundOpen(open);
  for (auto& button : _answerList) button->EnableCollider(open);
}

void Game_SidesAndCorners::OnClickableClicked(Ref<ItemClickableBase> clickable) {
  _idleTime = 0;
  EducationalGamesCommonMethodsBase::OnClickableClicked(clickable);
}

Routine Game_SidesAndCorners::RoundEndSequence() {
  const SidesAndCornersTD& td = _tweaker;
  _currentShape->PrepareForCounting(_useSides);
  co_await Seconds(td.DelayBeforeRoundEnd);
  co_await _currentShape->CountSidesAndCorners(_useSides);
  Sounds::Play((_useSides ? "fx_tx_sides_of_" : "fx_tx_corners_of_") + _currentShape->GetID());
  if (_useSides) CallLater(0.5f, {this, [this] { _currentShape->WakeUp(_face); }});  // the last number is the answer
  co_await Seconds(td.DelayBeforeShapeHide);
  Sounds::Play(td.ShapeHideSound);
  _class.push_back(CopyAt(_currentShape, _currentShape->Position(), transform));
  if (_roundsPlayed + 1 == _roundsToPlay) {
    _currentShape->SetActive(false);  // its copy stays for the party
  } else {
    _useSides ? JoinClass() : FlyAway();
  }
  _currentShape->Hide(td.ShapeHideTime, td.ShapeHideEase);
  co_await Seconds(td.DelayAfterHide);
  Sounds::Play(td.AnswerHideSound);
  for (auto& button : _answerList) button->Hide(td.AnswerHideTime, 0, td.AnswerHideEase);
  co_await Seconds(td.DelayAfterAnswerHide);
  if (_roundsPlayed + 1 == _roundsToPlay) MeetForTheDance();
  CheckForGameCompletion();
}

// It hops down to the others, and gets small.
void Game_SidesAndCorners::JoinClass() {
  constexpr float kSmall = 0.24f;
  const Ref<ItemShapeWithSides>& pupil = _class.back();
  const Vec3 place = _classPlaces.at(static_cast<size_t>(_roundsPlayed))->Position();
  Tween::Jump(pupil, place, {.power = 2, .duration = 0.7f});
  Tween::Scale(pupil, kSmall, 0.7f);
  _currentShape->SetActive(false);
}

static constexpr float kIntoTheSky = 11;

// It comes back as a small kite, above its place in the dance.
void Game_SidesAndCorners::FlyAway() {
  const Ref<Transform>& place = _dancePlaces.at(static_cast<size_t>(_roundsPlayed));
  _class.back()->SetActive(false);
  _class.back()->SetPosition(Vec2{place->Position().x, kIntoTheSky});
  _class.back()->transform->SetLocalScale(place->LocalScale());
  Tween::MoveY(_currentShape, kIntoTheSky, _tweaker.ShapeHideTime).SetEase(Ease::InSine);
}

void Game_SidesAndCorners::MeetForTheDance() {
  constexpr float kWay = 0.8f, kBetween = 0.12f;
  for (size_t i = 0; i < _class.size(); ++i) {
    const Ref<ItemShapeWithSides>& shape = _class[i];
    if (!_useSides) {
      shape->SetActive(true);
      shape->HideCorners();
      shape->WakeUp(_face);
    }
    shape->transform->SetParent(_dancePlaces.at(i));
    const float delay = kBetween * static_cast<float>(i);
    Tween::JumpLocal(shape, Vec3(), {.power = 1, .duration = kWay}).SetDelay(delay);
    Tween::Scale(shape, 1, kWay).SetDelay(delay);
  }
}

void Game_SidesAndCorners::OnUpdate() {
  if (!_initialized) return;
  for (Vec2 tap : NewTaps()) {
    _currentShape->PrepareForCounting(_useSides);  // a touch breaks the counting off
    if (_currentShape->IsAt(tap)) return CountForTheChild();
  }
  if (_currentShape->IsBlinking()) return;
  _idleTime += Time::Delta();
  if (_idleTime <= _idleToShowHelp) return;
  _idleTime = 0;
  _currentShape->HelperBlink(_useSides);
}

Routine Game_SidesAndCorners::CountWhatIsAsked() {
  auto lightUp = [this](size_t part) {
    _idleTime = 0;
    _currentShape->LightUp(_useSides, part);
  };
  co_await CountAloud(static_cast<size_t>(_currentShape->GetCornerAndSideCount()), lightUp, {.beat = 0.7f});
  _currentShape->PrepareForCounting(_useSides);
}

std::optional<Move> Game_SidesAndCorners::NextMove() const {
  return Move{.from = Counting::WithID(_answerList, _correctAnswer)->Position()};
}

// ---- a shape

static constexpr float kPopTime = 0.2f;
static constexpr Color kLit{1, 0.9f, 0.25f};

void ItemShapeWithSides::Init() {
  for (auto& side : _shapeSideList) side->Init();
}

void ItemShapeWithSides::SetColor(const std::string& colorHtml) {
  Color color;
  if (!Color::TryParse(colorHtml, color)) return;
  _shapeRenderer->color = color;
  for (auto& side : _shapeSideList) side->SetColor(color);
}

void ItemShapeWithSides::Spawn(float time, Ease SpawnEase) {
  _shapeContentTR->SetLocalScale(0);
  SetActive(true);
  Tween::Scale(_shapeContentTR, 1, time).SetEase(SpawnEase);
}

void ItemShapeWithSides::Hide(float time, Ease SpawnEase) {
  Tween::Scale(_shapeContentTR, 0.0f, time).SetEase(SpawnEase).OnComplete(this, [this] { SetActive(false); });
}

void ItemShapeWithSides::HelperBlink(bool blinkSides, Callback<> AfterBlinkEvent) {
  _blinking = StartRoutine(blinkSides ? BlinkSides(AfterBlinkEvent) : BlinkCorners(AfterBlinkEvent));
}

Routine ItemShapeWithSides::BlinkSides(Callback<> AfterBlinkEvent) {
  for (auto& side : _shapeSideList) {
    side->BlinkSides(0.4f, Ease::InSine);
    co_await Seconds(0.8f);
  }
  AfterBlinkEvent();
}

Routine ItemShapeWithSides::BlinkCorners(Callback<> AfterBlinkEvent) {
  for (bool shown : {true, false}) {
    for (auto& corner : _shapeCornerList) {
      corner->ScaleCorner(shown, kPopTime, Ease::OutSine);
      co_await Seconds(0.25f);
    }
    co_await Seconds(shown ? 0.3f : 0.1f);
  }
  AfterBlinkEvent();
}

void ItemShapeWithSides::LightUp(bool side, size_t number) {
  _blinking.Stop();
  side ? _shapeSideList.at(number)->BlinkSides(0.35f, Ease::InSine)
       : _shapeCornerList.at(number)->ScaleCorner(true, kPopTime, Ease::OutSine);
}

void ItemShapeWithSides::PrepareForCounting(bool useSides) {
  _blinking.Stop();
  if (useSides) {
    for (auto& side : _shapeSideList) side->ScaleSide(0, kPopTime, Ease::OutSine);
    return;
  }
  for (auto& corner : _shapeCornerList)
    if (corner->object->IsActive()) corner->ScaleCorner(false, kPopTime, Ease::OutSine);
}

// At a pace of its own, which is fixed: first a part shows itself, then its number is said.
Routine ItemShapeWithSides::CountSidesAndCorners(bool countSides) {
  int number = 0;
  for (auto& part : countSides ? _shapeSideList : _shapeCornerList) {
    part->Count(countSides ? 0.5f : 0.4f, countSides ? Ease::InSine : Ease::OutSine);
    const float untilItsNumber = countSides ? 0.3f : 0.2f;
    co_await Seconds(untilItsNumber);
    co_await Speech::Silence();
    Sounds::Play(Sounds::Number(++number));
    co_await Seconds(0.7f - untilItsNumber);
  }
}

void ItemShapeWithSides::WakeUp(const Ref<Transform>& face) {
  constexpr float kToTheLegs = 3.5f;  // from the middle of its body, which looks out from behind it
  Vec3 middle;
  float lowest = 0;
  for (auto& corner : _shapeCornerList) {
    middle += corner->transform->LocalPosition() / static_cast<float>(_shapeCornerList.size());
    lowest = std::min(lowest, corner->transform->LocalPosition().y);
  }
  for (auto& side : _shapeSideList) side->HideNumber();
  Ref<Transform> own = Copy(face, _shapeContentTR);
  own->SetLocalPosition(middle);
  own->Child(0)->SetLocalPosition(Vec2{0, (lowest - middle.y + kToTheLegs) / own->LocalScale().y});
  PopUp(own);
  Tween::PunchRotation(_shapeContentTR, {0, 0, 10}, {.duration = 0.6f, .vibrato = 5});
  Sounds::Play("giggle");
}

void ItemShapeWithSides::HideCorners() {
  for (auto& corner : _shapeCornerList) PopAway(corner);
}

// ---- a side or a corner

void ShapeSideCorner::ScaleSide(float scaleAdditionalValue, float time, Ease ease, Callback<> AfterScaleEvent) {
  Tween::KillTarget(_sideRenderer->transform);
  Tween::ScaleX(_sideRenderer, _defScale.x + scaleAdditionalValue, time)
      .SetEase(ease)
      .OnComplete(this, [AfterScaleEvent] { AfterScaleEvent(); });
}

void ShapeSideCorner::ScaleCorner(bool scaleUp, float time, Ease ease) {
  SetActive(true);
  if (scaleUp) transform->SetLocalScale(0);
  Tween::Scale(this, scaleUp ? 1.0f : 0.0f, time).SetEase(ease);
}

void ShapeSideCorner::Count(float time, Ease ease) {
  if (_isSide) return ScaleSide(0.02f, time, ease, {this, [this] { _sideText->SetActive(true); }});
  ScaleCorner(true, time, ease);
  _sideText->SetActive(true);
  if (!_visitor) return;
  _visitor->object->SetActive(true);
  Tween::MoveLocal(_visitor, _visitor->LocalPosition(), time).SetFrom({3, 6, 0}).SetEase(Ease::OutSine);
}

void ShapeSideCorner::BlinkSides(float time, Ease ease) {
  ScaleSide(0.05f, time, ease, {this, [this, time, ease] { ScaleSide(0, time, ease); }});
  for (auto& chalk : _sideRenderer->GetAllInChildren<SpriteRenderer>())
    Tween::Color(chalk, Color::White, 2 * time).SetFrom(kLit).SetEase(Ease::InQuad);
}

}  // namespace lumo::Educational::Shapes::Outlines
