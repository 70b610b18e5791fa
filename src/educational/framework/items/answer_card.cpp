#include "educational/framework/items/answer_card.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Addition {

REGISTER_TYPE(AnswerCard)

void AnswerCard::RememberLabel() {
  if (_initialParentTR || !AnswerText) return;
  _initialParentTR = AnswerText->transform->Parent();
  _answerTextInitialPosition = AnswerText->transform->LocalPosition();
}

void AnswerCard::SetData(int number, const lumo::ColorData& colordata, bool isCorrect) {
  Fill(std::to_string(number), colordata.ShapeColor, colordata.StrokeColor, isCorrect);
}

void AnswerCard::SetData(const std::string& letter, WhichPicture::ColorData& colordata, bool isCorrect) {
  Color color = Utils::GetRandomElementAndRemove(colordata.FontColors);
  Fill(letter, color, Utils::GetRandomElementAndRemove(colordata.FontOutlineColors), isCorrect);
}

void AnswerCard::Fill(std::string text, Color color, Color outline, bool isCorrect) {
  RememberLabel();  // a hidden card hasn't woken yet
  _initialLocalPosition = transform->LocalPosition();
  IsCorrect = isCorrect;
  AnswerText->transform->SetParent(_initialParentTR, false);
  AnswerText->transform->SetLocalPosition(_answerTextInitialPosition);
  AnswerText->transform->SetLocalScale(1);
  AnswerText->text = std::move(text);
  AnswerText->color = color;
  AnswerText->outlineColor = outline;
  SetNormal();
}

void AnswerCard::SetRandomBackgroundColor(const Ref<Renderer>& objToColor, std::vector<Color>& colors,
                                          bool backgroundColoringNeeded) {
  if (backgroundColoringNeeded) objToColor->color = Utils::GetRandomElementAndRemove(colors);
}

void AnswerCard::SetNormal() { _backgroundImage->sprite = _normalBackgroundSprite; }

void AnswerCard::TurnToCorrect() { _backgroundImage->sprite = _correctBackgroundSprite; }

void AnswerCard::SetCorrect() {
  if (_correctPaticles) _correctPaticles->Play();
  TurnToCorrect();
  Tween::Scale(this, 1.15f, 0.15f);
}

void AnswerCard::SetWrong() {
  _backgroundImage->sprite = _wrongBackgroundSprite;
  TwitchOnce(transform, _initialLocalPosition);
}

Routine AnswerCard::SetCorrectSequence() {
  SetCorrect();
  Sounds::Play("fx_successhigh1");
  if (ResetCardScaleAfterWinningWithAnimation) {
    co_await Seconds(0.15f);
    ResetScale();
  }
  co_await Seconds(1);
}

Routine AnswerCard::SetWrongSequence() {
  _backgroundImage->sprite = _wrongBackgroundSprite;
  TwitchTwice(transform, _initialLocalPosition);
  co_await Seconds(0.4f);
  SetNormal();
}

void AnswerCard::PlayStartAnimation(float cardAnimationDuration, Ref<AudioClip> cardAnimationSound) {
  StartRoutine([=, this]() -> Routine {
    co_await NextFrame();
    Sounds::Play(cardAnimationSound);
    Tween::Scale(this, 1, cardAnimationDuration);
  });
}

void AnswerCard::StartWinNumberAnimationSequence(float cardAnimationDuration, float delayBeforeAnimation,
                                                 Ref<AudioClip> cardAnimationSound, Ref<Transform> targetTR) {
  StartRoutine([=, this]() -> Routine {
    co_await Seconds(delayBeforeAnimation);
    Tween::Move(AnswerText, targetTR->Position(), cardAnimationDuration).OnComplete(this, [this, targetTR] {
      AnswerText->transform->SetParent(targetTR->Parent());
    });
    Sounds::Play(cardAnimationSound);
  });
}

Routine AnswerCard::FinishAnimationSequence() {
  if (ResetCardScaleAfterWinningWithAnimation) {
    ResetScale();
    co_await Seconds(0.15f);
  }
  Sounds::Play("fx_page15");
  Tween::Scale(this, 0.0f, 0.35f);
}

}  // namespace lumo::Educational::Addition
