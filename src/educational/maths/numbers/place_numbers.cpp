#include "educational/maths/numbers/place_numbers.h"

#include "toolkit/effects/effects.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_PlaceNumbersV1)
REGISTER_TYPE(Game_PlaceTheNumbersV2)
REGISTER_TYPE(ItemNumberTarget)

static constexpr size_t kMostDigits = 2;
static constexpr float kDigitWidth = 0.58f, kDigitHeight = 0.75f;  // of the font size
static constexpr float kOffTheScreen = 30;

static void Resize(const DragItem& card, float fontSize) {
  Tween::KillTarget(card->_textField);
  Tween::FontSize(card->_textField, fontSize, 0.2f);
  card->Get<BoxCollider>()->size = Vec2(kDigitWidth, kDigitHeight) * fontSize;
}

void Game_PlaceNumbersV1::LayOut() {
  std::string digits = std::to_string(_current.number);
  _cards.clear();
  for (size_t i = 0; i < SC_ArrayItemDrags.size(); ++i) {
    const DragItem& card = SC_ArrayItemDrags[i];
    const Ref<ItemNumberTarget>& target = SC_ArrayItemTargets.at(i);
    size_t digit = i % kMostDigits;
    target->targetEnabled = digit < digits.size();
    target->SetActive(target->targetEnabled);
    card->SetActive(target->targetEnabled);
    if (!target->targetEnabled) continue;
    float shift = (static_cast<float>(digit) - static_cast<float>(digits.size() - 1) / 2) * kDigitWidth;
    target->Text_Number->text = digits.substr(digit, 1);
    target->Text_Number->fontSize = Fitting(_fontSize);
    target->transform->SetLocalPosition(Vec2(shift * target->Text_Number->fontSize, 0));
    card->SetData(target->Text_Number->text, target->Text_Number->text);
    card->SetPosition(target->Position());
    card->InitialPosition = _restingPlaces.at(i / kMostDigits)->Position() + Vec3(shift * Fitting(_restingFontSize), 0);
    Unsettle(card);
    Listen(card);
    Resize(card, target->Text_Number->fontSize);
    PopUp(target, 0.2f, Ease::OutQuad);  // no sooner than the card that covers it
    _cards.push_back(card);
  }
}

Routine Game_PlaceNumbersV1::IntroSequence() {
  LayOut();
  Sounds::Play("fx_page15");
  co_await Seconds(0.75f);
  ShowVisuals();
  co_await Seconds(0.75f);
  for (auto& card : _cards)
    Tween::MoveY(card, card->Position().y + kOffTheScreen * static_cast<float>(Utils::RandomDirection()), 0.7f);
  Sounds::Play("fx_swoosh1");
  co_await Seconds(0.85f);
  for (auto& card : _cards) {
    card->SetPosition(Vec2(kOffTheScreen, card->InitialPosition.y));
    SendToRest(card);
  }
  Sounds::Play("fx_swoosh3");
  SetRoundOpen(true);
}

void Game_PlaceNumbersV1::SendToRest(const DragItem& card) {
  Resize(card, Fitting(_restingFontSize));
  card->GetBackToDefaultPosition();
}

bool Game_PlaceNumbersV1::Fits(const DragItem& card, const Ref<ItemNumberTarget>& target) {
  return target->targetEnabled && target->Text_Number->text == card->ItemID;
}

void Game_PlaceNumbersV1::OnDragStart(const DragItem& card) {
  Resize(card, SC_ArrayItemTargets.front()->Text_Number->fontSize);
}

void Game_PlaceNumbersV1::OnDrag(const DragItem&) {
  for (auto& target : SC_ArrayItemTargets)
    target->SetHighlighted(
        IsAnyHeld(_cards, [&](auto& card) { return Fits(card, target) && IsOver(card, target->Position()); }));
}

void Game_PlaceNumbersV1::OnDragEnd(const DragItem& card) {
  Ref<ItemNumberTarget> hit;
  for (auto& target : SC_ArrayItemTargets) {
    target->SetHighlighted(false);
    if (Fits(card, target) && IsOver(card, target->Position())) hit = target;
  }
  if (!hit) {
    SendToRest(card);
    return Mistake();
  }
  hit->targetEnabled = false;
  Accept(card, hit->Position(), 0.3f);
  if (std::ranges::all_of(_cards, [](auto& each) { return each->IsOnCorrectLocation; })) StartRoutine(FinishSequence());
}

Routine Game_PlaceNumbersV1::FinishSequence() {
  co_await SayTheNumber();
  co_await ClearSequence();
  co_await Seconds(0.5f);
  onComplete();
}

void Game_PlaceNumbersV1::ClearCards() {
  Sounds::Play("fx_page15");
  for (auto& target : SC_ArrayItemTargets) target->SetActive(false);
  for (auto& card : _cards) Resize(card, 0);
}

Routine Game_PlaceNumbersV1::ClearSequence() {
  ClearCards();
  co_await Seconds(0.5f);
  HideVisuals();
}

Routine Game_PlaceTheNumbersV2::ClearSequence() {
  HideVisuals();
  co_await Seconds(0.75f);
  ClearCards();
}

std::optional<Move> Game_PlaceNumbersV1::NextMove() const {
  return MoveFirst(_cards, [this](auto& card) {
    return (*std::ranges::find_if(SC_ArrayItemTargets, [&](auto& each) { return Fits(card, each); }))->Position();
  });
}

void ItemNumberTarget::SetHighlighted(bool on) {
  if (std::exchange(_isTargetHighlighted, on) == on) return;
  if (on) Sounds::PlayUnlessPlaying("fx_page17");
  Text_Number->SetAlpha(on ? 1 : 0.6f);
}

}  // namespace lumo::Educational::Maths
