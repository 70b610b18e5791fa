#include "educational/framework/lobby/guide.h"

#include "engine/core/strings.h"

namespace lumo::Educational {

REGISTER_TYPE(Player)

static constexpr float kShapeScale = 0.8f;

// As many as a number up to ten says, with a gap after five.
static std::string DotsFor(const std::string& text) {
  const int number = ParseNumber<int>(text).value_or(0);
  if (number < 1 || number > 10) return "";
  std::string dots;
  for (int i = 0; i < number; ++i) dots += i == 5 ? " •" : "•";
  return dots;
}

void Player::OnWake() {
  for (auto& part : _arrayQuestionObjs) _defQuestionPositionsList.push_back(part->LocalPosition());
  HideQuestion(false);
}

// ---- walking and feeling

void Player::SetData(Vec3 idlePosition, Vec3 walkingPosition, bool bubbleIsBeside) {
  _idlePosition = idlePosition;
  _walkingPosition = walkingPosition;
  if (!bubbleIsBeside) return;
  transform->SetLocalScale(0.87f);  // seen from nearer, it is as large as ever
  _defQuestionPositionsList = _placesBesideHead;
  StopBubble();
}

void Player::MoveTo(Vec3 target, float moveSpeed) {
  _targetPosition = target;
  _moveSpeed = moveSpeed;
}

void Player::OnUpdate() {
  SpeakNewestLine();
  Vec3 way = _targetPosition - Position();
  if (way.Length() <= 0.05f) return;
  SetPosition(Position() + way.Normalized() * std::min(way.Length(), _moveSpeed * Time::Delta()));
}

void Player::SetWalking(bool value) {
  constexpr float kBrisk = 2.5f;
  _animator->SetTrigger(value ? "SetWalking" : "SetIdle");
  _animator->speed = value ? kBrisk : 1;
}

void Player::StandInFront(bool value) {
  constexpr float kStepSpeed = 3;
  Get<SortingGroup>()->layer = value ? "IndicatorLayer" : "Default";
  if (value) MoveTo({_idlePosition.x, _walkingPosition.y}, kStepSpeed);
}

void Player::SpeakNewestLine() {
  Ref<Voice> line;
  for (auto& voice : Audio::Playing())
    if (voice->Clip() && voice->Clip()->name.starts_with("fx_tx_")) line = voice;
  if (line && line != _spoken) _animator->Say(_spoken = line);
}

ANIMATION_STATE Player::State() const {
  using enum ANIMATION_STATE;
  static const std::map<std::string, ANIMATION_STATE> kByClip = {
      {"wave", Greeting}, {"walk", Walking}, {"sad", Dissapointed}, {"happy", Happy}, {"dance", Dancing}};
  auto state = kByClip.find(_animator->ClipName());
  return state == kByClip.end() ? Idle : state->second;
}

void Player::PlayWrongAnimation() {
  if (State() != ANIMATION_STATE::Dissapointed) _animator->SetTrigger("SetDissapointed");
}

void Player::PlayTapAnimation() {
  if (State() == ANIMATION_STATE::Idle) return PlayCorrectAnimation();
  if (State() == ANIMATION_STATE::Happy) PlayDancingAnimation();
}

// ---- the bubble

void Player::ShowQuestion(LumoQuestion question) {
  FillBubble(question);
  if (std::exchange(_isBubbleShown, true)) return;
  StopBubble();
  _bubbleScaling = StartRoutine(ScaleBubble(true, _bubbleTime));
}

void Player::FillBubble(const LumoQuestion& question) {
  using Type = LUMO_QUESTION_TYPE;
  std::string text = question.type == Type::Text ? question.textValue : "";
  Text_Question->text = question.spriteValue ? "" : text;
  Text_Caption->text = question.spriteValue ? text : "";
  Text_Dots->text = question.spriteValue ? "" : DotsFor(text);
  _questionImageSizer->SR_Sprite->sprite = nullptr;
  if (question.spriteValue) {
    _questionImageSizer->SetSprite(question.spriteValue);
    _questionImageSizer->SR_Sprite->SetActive(true);
  }
  GO_AudioIcon->SetActive(question.type == Type::Audio);
  if (!_shapeObject) return;
  _shapeObject->ResetShape();
  _shapeObject->Activate(false);
  if (question.type != Type::Shape) return;
  _shapeObject->Show(question.shapePropertiesData);
  _shapeObject->Activate(true, true, kShapeScale);
}

void Player::HideQuestion(bool animate) {
  bool wasShown = std::exchange(_isBubbleShown, false);
  if (animate && !wasShown) return;
  StopBubble();
  if (animate) {
    _bubbleScaling = StartRoutine(ScaleBubble(false, 0.2f));
  } else {
    for (auto& part : _arrayQuestionObjs) part->SetLocalScale(0);
  }
}

void Player::StopBubble() {
  _bubbleScaling.Stop();
  for (size_t i = 0; i < _arrayQuestionObjs.size(); ++i) {
    Tween::KillTarget(_arrayQuestionObjs[i]);
    _arrayQuestionObjs[i]->SetLocalPosition(_defQuestionPositionsList.at(i));
  }
}

Routine Player::ScaleBubble(bool show, float partSeconds) {
  ManagerSounds::PlayEffect("fx_page17", 0, 0, false, {}, _bubbleSoundVolume);
  for (auto& part : _arrayQuestionObjs) {
    Tween::Scale(part, show ? 1.0f : 0.0f, partSeconds);
    co_await Seconds(partSeconds);
  }
  if (!show) co_return;
  for (auto& part : _arrayQuestionObjs) Utils::ShakePositionXY(part, 0.15f, 0.15f, 2, true);
}

void Player::ResetShape() {
  if (_shapeObject) _shapeObject->Activate(false, true, kShapeScale);
}

void Player::TryAnimateBubbleContent() {
  if (!GO_AudioIcon->IsActive()) return;
  _iconPulse.Stop();
  _iconPulse = StartRoutine(PulseAudioIcon());
}

Routine Player::PulseAudioIcon() {
  for (auto& part : _audioIconParts) {
    Tween::Scale(part, 1.2f, 0.15f).SetEase(Ease::InSine).OnComplete(this, [part] {
      Tween::Scale(part, 1, 0.15f).SetEase(Ease::OutSine);
    });
    co_await Seconds(0.3f);
  }
}

}  // namespace lumo::Educational
