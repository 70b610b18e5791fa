#include "educational/maths/classic/math_balloon.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(ItemMathBalloon)

// ---- the game

void BalloonPickGame::ProcessClick(Vec2 point) {
  // They drift, and the rims of two may meet: the nearer one is meant, unless it has popped.
  const auto rank = [point](auto& each) { return std::pair(each->isPopped, Distance(Vec2(each->Position()), point)); };
  const Ref<ItemMathBalloon> balloon = std::ranges::min(arrayMathBalloons, {}, rank);
  if (!balloon->Get<Collider>()->Contains(point)) return;
  if (_mistakeResetsHelper || IsAsked(balloon)) ResetHelper();
  if (!IsAsked(balloon)) {
    if (_gameType == GameType::ABC) Sounds::Play(Line(balloon->Symbol()));
    Sounds::PlayIfNumber(balloon->Symbol());
    balloon->PlayWrongAnimation();
    return Mistake();
  }
  ForgetMistakes();
  Sounds::Stop(gameIntroductionAudio(), 0.1f);  // who has begun isn't told again what to do
  ++_correctCount;
  PopBalloon(balloon);
  if (_correctCount < _generatedNumbers) return;
  SetRoundOpen(false);
  ++_roundsPlayed;
  ReportProgress();
  RoundsRemain() ? onCorrectAction() : onCelebrate();
  StartRoutine(RoundFinishedSequence());
}

std::optional<Move> BalloonPickGame::NextMove() const {
  auto& balloon =
      *std::ranges::find_if(arrayMathBalloons, [this](auto& each) { return !each->isPopped && IsAsked(each); });
  return Move{.from = balloon->Position(), .glow = balloon->SC_HelperGlow};
}

void BalloonPickGame::RepeatQuestion() {
  if (!_initialized) return;
  PlayQuestionAudio();
  Sounds::PlayUnlessPlaying(AskedLine());
}

void BalloonPickGame::ShowGreatJob(float duration) {
  constexpr float kFontSize = 2.4f;
  Text_GreatJob->SetActive(true);
  Tween::FontSize(Text_GreatJob, kFontSize, duration).SetFrom(0.1f);
}

// ---- a balloon

void ItemMathBalloon::SetDefaultVariables() {
  _collider = Get<Collider>();
  _startingPosition = Position();
  _textFontSize = Text_Number->fontSize;
  _textStartingPosition = Text_Number->transform->LocalPosition();
}

void ItemMathBalloon::FloatAtHome(const std::string& symbol) {
  StopRoutines();
  Tween::KillTarget(transform);
  _symbol = symbol;
  isPopped = false;
  _collider->SetEnabled(true);
  SR_Visuals->SetEnabled(true);
  SetPosition(_startingPosition);
  StartRoutine(MoveBalloon());
}

void ItemMathBalloon::SetData(const std::string& symbol) {
  FloatAtHome(symbol);
  Tween::Scale(this, 1, 0.3f).SetFrom(0.0f);
  Text_Number->text = symbol;
  Text_Number->fontSize = _textFontSize;
  Text_Number->transform->SetLocalPosition(_textStartingPosition);
  Text_Number->transform->SetLocalAngles({});
  Text_Number->SetActive(true);
  if (paintNumber) {
    Text_Number->color = arrayVisualVariations.empty() ? Color::FromHsv(Random::Value(), 1, Random::Range(0.5f, 1.0f))
                                                       : Random::Element(arrayVisualVariations).color;
    Text_Number->outlineColor = Darker(Text_Number->color, 0.4f);  // yellow must stand out on white
    return;
  }
  BalloonVariation look = Random::Element(arrayVisualVariations);
  SR_Visuals->sprite = look.sprite;
  PS_ExplosionParticles->colors = {look.color};
}

Routine ItemMathBalloon::MoveBalloon() {
  while (!isPopped) {
    float duration = Random::Range(5.0f, 10.0f);
    Tween::ShakePosition(this, {.duration = duration, .strength = _driftStrength, .vibrato = 0, .randomness = 0});
    Tween::RotateLocal(this, {0, 0, Random::Range(-15.0f, 15.0f)}, duration);
    co_await Seconds(duration);
  }
}

void ItemMathBalloon::PopVisuals() {
  PS_ExplosionParticles->Play();
  SR_Visuals->SetEnabled(false);
}

void ItemMathBalloon::Burst() {
  SC_HelperGlow->Disable();
  StopRoutines();
  Tween::KillTarget(transform);
  transform->SetLocalScale(1);  // it may still have been growing
  _collider->SetEnabled(false);
  isPopped = true;
  PopVisuals();
}

void ItemMathBalloon::Pop(const Ref<Transform>& targetPosition, float fontSize) {
  Burst();
  Sounds::Play(AnyOf("fx_balloons", 3));
  Tween::Move(Text_Number, targetPosition->Position(), successAnimationTime).OnComplete(this, [this] {
    PlaySuccessAt(Text_Number->Position());
    Text_Number->SetActive(false);
  });
  Tween::Rotate(Text_Number, {}, successAnimationTime);
  Tween::FontSize(Text_Number, fontSize, successAnimationTime);
  onPop(_symbol);
}

void ItemMathBalloon::PlaySuccessAt(Vec3 position) {
  Sounds::Play(Sounds::Success());
  SC_SuccessParticles->SetPosition(position);
  SC_SuccessParticles->Play();
}

void ItemMathBalloon::PlayWrongAnimation() { WobbleInStroke(this, SR_WrongStroke, 1); }

void ItemMathBalloon::FlyAway(float time) {
  constexpr float kAboveTheScreen = 20;
  SC_HelperGlow->Disable();
  StopRoutines();
  Tween::KillTarget(Text_Number);
  Tween::KillTarget(transform);
  Tween::MoveY(this, kAboveTheScreen, time);
}

}  // namespace lumo::Educational::Maths
