#include "educational/shapes/fractions/equal_parts.h"

namespace lumo::Educational::Shapes::Fractions {

REGISTER_TYPE(Item_Card)
REGISTER_TYPE(Game_Equals)

Routine Game_Equals::StartRoundSequence() {
  StartRoundStartActions();
  MirroredShape shape = Utils::GetRandomElementAndRemove(_shapes);
  ColorsSharedData colors = Utils::GetRandomElementAndRemove(_colors);
  Ref<EducationalTapItemBase> correct = Utils::GetRandomElement(_tapItemsList);
  for (auto& card : _tapItemsList)
    card->SetData(
        {.Sprite = shape.Body, .IsCorrect = card == correct, .ColorSharedData = colors, .Stroke = shape.Stroke});
  Sounds::Play("fx_pop1");
  _lumoAnimator->Play("IntroAnimation");
  co_await Seconds(_lumoAnimator->GetAnimationDuration("IntroAnimation"));
  onQuestionUpdated(LumoQuestion::OfSprite(_questionSprite));
  co_await EducationalTapGameBase::StartRoundSequence();
}

Routine Game_Equals::FinishRoundSequence() {
  FinishRoundStartActions();
  onQuestionHide();
  Sounds::Stop(gameIntroductionAudio());
  Sounds::Play("fx_tx_all_parts_of_2");
  Sounds::Play(Sounds::Praise());
  _lumoAnimator->Play("OutroAnimation");
  co_await EducationalTapGameBase::FinishRoundSequence();
}

void Item_Card::SetData(const TapItemBaseParameters& parameters) {
  EducationalTapItemBase::SetData(parameters);
  _dottedLineMask->sprite = _objectImage->sprite;
  _additionalSpriteImage->color = _strokeImage->color;
  SetDottedLineLocation();
}

void Item_Card::SetDottedLineLocation() {
  float offset = Random::Range(_minOffset, _maxOffset) * static_cast<float>(Utils::RandomDirection());
  _additionalSpriteImage->transform->SetLocalPosition(Vec2{IsCorrect ? 0 : offset, 0});
}

}  // namespace lumo::Educational::Shapes::Fractions
