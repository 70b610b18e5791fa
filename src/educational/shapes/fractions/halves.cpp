#include "educational/shapes/fractions/halves.h"

#include "educational/framework/items/guests.h"
#include "educational/framework/items/motions.h"

namespace lumo::Educational::Shapes::Fractions {

REGISTER_TYPE(ItemCard)
REGISTER_TYPE(Game_Halves)

// Nothing is asked about other cuts.
static std::string QuestionFor(int parts) {
  switch (parts) {
    case 2: return "fx_tx_find_the_object_divided_into_halves";
    case 3: return "fx_tx_divided_into_thirds";
    case 4: return "fx_tx_divided_into_4th";
    default: return "";
  }
}

// ---- the rules

Routine Game_Halves::RoundStartSequence() {
  const FractionsHalvesTD& td = _tweaker;
  ShapeData shape = Utils::GetRandomElementAndRemove(_shapeDatasList);
  Ref<Sprite> picture = Random::Element(shape.AvailableSpritesList);
  CutVersions version = Random::Element(shape.CutVersionsList);
  Ref<OneRightCard> correct = DrawRightCard();
  _cutCount = version.CutCount;
  _partsOfRound = version.Parts;
  for (auto& card : _itemCardsList) {
    Cut cut = card == correct ? version.CorrectCut : Utils::GetRandomElementAndRemove(version.IncorrectCutsList);
    card.As<ItemCard>()->SetData(picture, cut, card == correct);
    co_await Seconds(td.SGDelayBetweenSpawnAnimation);
    CallLater(td.SGCardAnimationDelay,
              [this, card] { card->ScaleTo(1, _tweaker.SGCardAnimationDuration, _tweaker.SGCardAnimationSound); });
  }
  CallFriends();
  PlayQuestionAudio();
  if (!QuestionFor(_cutCount).empty())
    onQuestionUpdated(LumoQuestion::OfSprite(_questionSprites.at(static_cast<size_t>(_cutCount - 2))));
  co_await Seconds(td.SGCutDelay);
  for (auto& card : _itemCardsList) card.As<ItemCard>()->ShowCutObjects();
  co_await Seconds(td.SGCardAnimationDelay);
  SetRoundOpen(true);
}

void Game_Halves::PlayQuestionAudio() { Sounds::Play(QuestionFor(_cutCount)); }

Routine Game_Halves::RoundEndSequence() {
  const FractionsHalvesTD& td = _tweaker;
  Sounds::Stop(QuestionFor(_cutCount));
  Sounds::Play("fx_tx_lumo_well_done");
  const double named = Time::Now() + Sounds::Play("fx_tx_all_parts_of_" + std::to_string(_cutCount));
  onQuestionHide();
  co_await Seconds(td.RFCardAnimationDelay + td.RFDelayBeforeIncorrectHides);
  Ref<OneRightCard> correct = CorrectCard();
  for (auto& card : _itemCardsList) {
    if (card == correct) continue;
    card->ScaleTo(0, td.RFCardAnimationDuration, td.RFCardAnimationSound);
    co_await Seconds(td.RFCardHideAnimationDelay);
  }
  Sounds::Play(td.RFCardMoveAnimationSound);
  Tween::Move(correct, _middlePoint->Position(), td.RFCorrectCardAnimationDuration);
  co_await Seconds(td.RFDelayBeforeAnimationScales);
  const double gone = 2 * td.RFCardAnimationDuration;  // after the parting: "two halves" is heard out by then
  co_await Until([=] { return Time::Now() + gone >= named; });
  ShareOut(*correct.As<ItemCard>());
  Tween::Scale(correct, td.RFCorrectCardSizeIncrement, td.RFCardAnimationDuration);
  co_await Seconds(td.RFCardAnimationDuration);
  correct->ScaleTo(0, td.RFCardAnimationDuration, td.RFCardAnimationSound);
  co_await Seconds(td.RFRestartGameDelay);
  Sounds::Stop(QuestionFor(_cutCount));  // the guide may be repeating it
  co_await NextRoundOrFinish();
}

// As many as there are parts; the others step aside.
void Game_Halves::CallFriends() {
  constexpr float kBetween = 5.4f, kStep = 0.4f;
  for (size_t i = 0; i < _friends.size(); ++i) {
    const bool isInvited = static_cast<int>(i) < _cutCount;
    const float place = static_cast<float>(i) - static_cast<float>(_cutCount - 1) / 2;
    if (isInvited) Tween::MoveLocalX(_friends[i], place * kBetween, kStep);
    Tween::Scale(_friends[i], isInvited ? 1 : 0, kStep).SetEase(Ease::OutQuad);
  }
}

// The parts move apart, and each friend eats one.
void Game_Halves::ShareOut(const ItemCard& treat) {
  constexpr float kApart = 0.35f, kLook = 0.5f;
  treat._picture->SetActive(false);
  Ref<Transform> parts = _parts->Find(_partsOfRound);
  parts->SetPosition(treat.Position());
  for (size_t i = 0; i < parts->Children().size(); ++i) {
    const Ref<Transform> part = parts->Child(static_cast<int>(i));
    part->GetInChildren<SpriteRenderer>()->sprite = treat._picture->sprite;
    part->SetLocalPosition(Vec2{});
    part->SetLocalScale(1);
    part->SetActive(true);
    const Vec2 outwards = part->GetInChildren<SpriteMask>()->transform->LocalPosition();
    Tween::MoveLocal(part, outwards.Normalized() * kApart, kLook / 2);
    CallLater(kLook, {this, [part, guest = _friends.at(i % _friends.size())] { Feed(guest, part); }});
  }
}

// ---- a card

void ItemCard::SetData(const Ref<Sprite>& cardSprite, const Cut& cut, bool isCorrect) {
  transform->SetLocalPosition(_initialLocalPosition);
  transform->SetLocalScale(0);
  SetNormal();
  IsCorrect = isCorrect;
  _picture->sprite = cardSprite;
  SetMainSprite();
  _mask->sprite = _picture->sprite;
  _picture->SetActive(true);
  _cutGO->SetActive(false);
  for (auto& line : _lines) line->SetActive(false);
  for (size_t i = 0; i < cut.size(); ++i) {
    Ref<SpriteRenderer> line = _lines.at(i);
    Vec2 along = cut[i].To - cut[i].From;
    line->SetActive(true);
    line->size.x = along.Length() + line->size.y;  // with its round ends
    line->transform->SetLocalPosition(cut[i].From + along / 2);
    line->transform->SetLocalAngles({0, 0, std::atan2(along.y, along.x) * kRadToDeg});
  }
}

void ItemCard::SetMainSprite() {
  if (_mainSprite) _picture->sprite = _mainSprite;
  if (_mainSpriteSizer) _mainSpriteSizer->SetSprite(_picture->sprite);
}

void ItemCard::ShowCorrect() {
  OneRightCard::ShowCorrect();
  Tween::Scale(_picture, _picture->transform->LocalScale() * 1.1f, 0.3f).SetLoops(2, LoopType::Yoyo);
}

void ItemCard::ShowWrong() {
  _backgroundImage->sprite = _wrongBackgroundSprite;
  TwitchTwice(transform, _initialLocalPosition);
}

}  // namespace lumo::Educational::Shapes::Fractions
