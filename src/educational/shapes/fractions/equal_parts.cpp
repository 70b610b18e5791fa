#include "educational/shapes/fractions/equal_parts.h"

#include "educational/framework/items/guests.h"

namespace lumo::Educational::Shapes::Fractions {

REGISTER_TYPE(Item_Card)
REGISTER_TYPE(Game_Equals)

Routine Game_Equals::StartRoundSequence() {
  StartRoundStartActions();
  MirroredShape shape = Utils::GetRandomElementAndRemove(_shapes);
  ColorsSharedData colors = Utils::GetRandomElementAndRemove(_colors);
  Ref<EducationalTapItemBase> correct = _rightCard.Of(_tapItemsList);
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
  for (auto& card : _tapItemsList) {
    if (card->IsCorrect)
      card.As<Item_Card>()->ShareWith(_friends);
    else
      Tween::Scale(card, 0.0f, 0.3f).SetDelay(0.3f).SetEase(Ease::InBack);  // the halves fly where they were
  }
  co_await EducationalTapGameBase::FinishRoundSequence();
}

void Item_Card::SetData(const TapItemBaseParameters& parameters) {
  SetNormal();
  EducationalTapItemBase::SetData(parameters);
  _dottedLineMask->sprite = _objectImage->sprite;
  _additionalSpriteImage->color = _strokeImage->color;
  SetDottedLineLocation();
  ShowWhole(true);
}

void Item_Card::SetNormal() {
  if (_normalBackgroundSprite) _backgroundImage->sprite = _normalBackgroundSprite;
}

void Item_Card::ShowWhole(bool isWhole) {
  _objectImage->SetActive(isWhole);
  _additionalSpriteImage->SetActive(isWhole);
  for (auto& half : _halves) half->SetActive(!isWhole);
  if (isWhole) _backgroundImage->transform->SetLocalScale(1);
}

// The halves move apart, and each friend eats one. An empty card would be left.
void Item_Card::ShareWith(const std::vector<Ref<Puppet>>& friends) {
  constexpr float kApart = 0.5f, kLook = 0.8f;
  ShowWhole(false);
  Tween::Scale(_backgroundImage, 0.0f, 0.25f).SetDelay(kLook).SetEase(Ease::InBack);
  for (size_t i = 0; i < _halves.size(); ++i) {
    const Ref<Transform>& half = _halves[i];
    for (auto& [part, whole] : {std::pair{"Body", _objectImage}, std::pair{"Stroke", _strokeImage}}) {
      Ref<SpriteRenderer> picture = half->Find(part)->Get<SpriteRenderer>();
      picture->sprite = whole->sprite;
      picture->color = whole->color;
      picture->transform->SetLocalScale(_objectImage->transform->LocalScale());
    }
    half->SetLocalPosition(Vec2{});
    half->SetLocalScale(1);
    Tween::MoveLocalX(half, i == 0 ? -kApart : kApart, kLook / 4);
    CallLater(kLook, {this, [half, guest = friends.at(i)] { Feed(guest, half); }});
  }
}

void Item_Card::SetDottedLineLocation() {
  float offset = Random::Range(_minOffset, _maxOffset) * static_cast<float>(Utils::RandomDirection());
  _additionalSpriteImage->transform->SetLocalPosition(Vec2{IsCorrect ? 0 : offset, 0});
}

}  // namespace lumo::Educational::Shapes::Fractions
