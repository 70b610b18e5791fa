#include "educational/shapes/time/puzzle_clock.h"

#include <numeric>

#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Shapes::Times {

REGISTER_TYPE(DigitalClockSpot)
REGISTER_TYPE(ItemCard)
REGISTER_TYPE(Game_PuzzleClock)

static constexpr int kRounds = 2, kClocks = 6;
static constexpr float kCardMoveTime = 0.1f;
static constexpr Vec3 kDeedBesideClock{3.03f, 1.9f};
static constexpr std::array kPraise{"fx_tx_good_job", "fx_tx_nice", "fx_tx_smart", "fx_tx_good_one"};

// ---- the rules

void Game_PuzzleClock::Activate(const StartData&) {
  ListenToTheGuide();
  StartRoutine(RoundStartSequence());
}

Routine Game_PuzzleClock::RoundStartSequence() {
  onProgressUpdate(_roundsPlayed + 1, kRounds);
  co_await Seconds(_tweaker.SGStartDelay);
  Tween::Scale(_spritePanelGO, 1, _tweaker.SGPanelSpawnDuration);
  co_await Seconds(_tweaker.SGAfterPanelSpawnDelay);
  co_await ShowClocks();
  for (auto& point : _pointTransformsList) {
    DealCard(point->Position());
    co_await Seconds(_tweaker.SGDigitalClockSpawnDelay);
  }
  SetRoundOpen(true);
  if (_roundsPlayed == 0) PlayQuestionAudio();
}

Routine Game_PuzzleClock::ShowClocks() {
  std::vector<int> hours(kClocks);
  std::iota(hours.begin(), hours.end(), _roundsPlayed * kClocks + 1);
  Utils::Shuffle(hours);
  for (size_t i = 0; i < hours.size(); ++i) {
    _analogClocksList.at(i)->SetClockData(_clockData.ClockColor.at(i), _clockData.ClockStrokeColor.at(i), hours[i]);
    _analogClocksList[i]->StartAnimationSequence(_tweaker.SGClockAnimationDuration, _tweaker.SGClockAnimationSound);
    _itemSpotsList.at(i)->Index = hours[i];
    _undealtClocks.push_back(i);
    co_await Seconds(_tweaker.SGAnalogClockSpawnDelay);
  }
}

void Game_PuzzleClock::DealCard(Vec3 place) {
  if (_undealtClocks.empty()) return;
  size_t clock = Utils::GetRandomElementAndRemove(_undealtClocks);
  Ref<ItemCard> card = _itemCardsList.emplace_back(Copy(_cardTemplate, transform));
  card->SetPosition(card->InitialPosition = place);
  card->SetData(_clockData.ClockColor[clock], _itemSpotsList[clock]->Index);
  card->Interactable->onDragStart.Add(this, &Game_PuzzleClock::OnDragStart);
  card->Interactable->onDragEnd.Add(this, &Game_PuzzleClock::OnDragEnd);
  Tween::Scale(card, 1, _tweaker.SGClockAnimationDuration);
  Sounds::Play(_tweaker.SGClockAnimationSound);
}

void Game_PuzzleClock::OnDragStart(Ref<ItemInteractable> item) {
  ResetHelper();
  item->transform->SetLocalScale(1);  // it may be taken while it grows
  Sounds::Play(_tweaker.SGDraggingSound);
  Speech::DropNames();  // another card's hour would be taken for this one's
  Sounds::Play(SpokenHour(item->Get<ItemCard>()->Index));
}

void Game_PuzzleClock::OnDragEnd(Ref<ItemInteractable> item) {
  Sounds::Stop(_tweaker.SGDraggingSound);
  Ref<ItemCard> card = item->Get<ItemCard>();
  Ref<DigitalClockSpot> found;
  for (auto& spot : _itemSpotsList) {
    const bool isBelow = (spot->Position() - card->Position()).Length() <= _tweaker.DragCollisionDistance;
    if (isBelow && (!found || spot->Index == card->Index)) found = spot;  // between two clocks its own takes it
  }
  if (found && found->Index == card->Index) return Accept(card, found);

  card->GetBackToPosition();
  if (found) return Mistake();
  if (++_totalMistakesCount % 2 == 0) ForceHelper();  // a drop beside all clocks is silent
}

void Game_PuzzleClock::Accept(const Ref<ItemCard>& card, const Ref<DigitalClockSpot>& spot) {
  card->PutInCorrectPosition(spot->_spriteRenderer->Position());
  ResetHelper();  // the hand may still be showing this very move
  Sounds::Play("fx_successhigh1");
  ClockFor(card)->LightUpHour();
  StrikeTogether();
  _mice->Add();
  Sounds::Play(SpokenDeed(card->Index));
  Sounds::Play(Random::Element(kPraise));
  DealCard(card->InitialPosition);
  if (WaitingCards().empty()) StartRoutine(RoundEndSequence());
}

// All clocks that are right by now strike one after the other, from the earliest hour to the latest: the scale that
// they play grows with each card.
void Game_PuzzleClock::StrikeTogether() {
  constexpr float kBetween = 0.16f;
  std::vector<Ref<ItemCard>> right = _itemCardsList;
  std::erase_if(right, [](auto& card) { return !card->IsOnSpot; });
  std::ranges::sort(right, {}, [](auto& card) { return card->Index; });
  for (size_t i = 0; i < right.size(); ++i)
    CallLater(kBetween * static_cast<float>(i), {this, [this, card = right[i]] { Strike(card); }});
}

void Game_PuzzleClock::Strike(const Ref<ItemCard>& card) {
  const Ref<ClockBase_TimesGames>& clock = ClockFor(card);
  Tween::KillTarget(clock, true);
  Tween::PunchRotation(clock, {0, 0, 12}, {.duration = 0.8f, .vibrato = 8});
  Tween::PunchScale(card->_deed, {0.3f, 0.3f}, {.duration = 0.5f, .vibrato = 4}).SetTarget(clock);
  Sounds::Play(Sounds::Note(static_cast<size_t>((card->Index - 1) % kClocks)));
}

const Ref<ClockBase_TimesGames>& Game_PuzzleClock::ClockFor(const Ref<ItemCard>& card) const {
  const auto spot = std::ranges::find(_itemSpotsList, card->Index, [](auto& each) { return each->Index; });
  return _analogClocksList.at(static_cast<size_t>(spot - _itemSpotsList.begin()));
}

Routine Game_PuzzleClock::RoundEndSequence() {
  SetRoundOpen(false);
  co_await Seconds(_tweaker.RFGameEndDelay);
  if (++_roundsPlayed == kRounds) {
    co_await Seconds(1.4f);
    co_return onComplete();
  }
  for (auto& clock : _analogClocksList) clock->FinishAnimationSequence(_tweaker.RFCardFinishAnimationDelay);
  for (auto& card : _itemCardsList) Tween::Scale(card, 0.0f, _tweaker.SGClockAnimationDuration);
  co_await Seconds(1);
  Sounds::Play(_tweaker.SGClockAnimationSound);
  for (auto& card : std::exchange(_itemCardsList, {})) Destroy(card->object);
  StartRoutine(RoundStartSequence());
}

std::vector<Ref<ItemCard>> Game_PuzzleClock::WaitingCards() const {
  std::vector<Ref<ItemCard>> cards = _itemCardsList;
  std::erase_if(cards, [](auto& card) { return card->IsOnSpot; });
  return cards;
}

std::optional<Move> Game_PuzzleClock::NextMove() const {
  const std::vector<Ref<ItemCard>> waiting = WaitingCards();
  if (waiting.empty()) return {};
  const Ref<ItemCard>& card = Random::Element(waiting);
  auto spot = std::ranges::find_if(_itemSpotsList, [&](auto& each) { return each->Index == card->Index; });
  return Move{.from = card->InitialPosition, .to = (*spot)->Position(), .glow = card->_helperGlow};
}

// ---- a card

void ItemCard::SetData(Color color, int hour) {
  Index = hour;
  _backgroundImage->color = color;
  _hourLabel->text = DigitalTime(hour);
  _deed->Show(hour);
}

void ItemCard::PutInCorrectPosition(Vec3 place) {
  IsOnSpot = true;
  Interactable->SetDragEnabled(false);
  Tween::Move(this, place, kCardMoveTime).OnComplete(this, [this] {
    SortingBehaviour->SetRestingSort();
    _confettiParticle->Play();
    Tween::MoveLocal(_deed, kDeedBesideClock, 0.3f);
  });
}

void ItemCard::GetBackToPosition() {
  SortingBehaviour->SetReturningSort();
  Interactable->SetDragEnabled(false);
  Tween::Move(this, InitialPosition, kCardMoveTime).OnComplete(this, [this] {
    SortingBehaviour->SetDefaultSort();
    Interactable->SetDragEnabled(true);
  });
}

}  // namespace lumo::Educational::Shapes::Times
