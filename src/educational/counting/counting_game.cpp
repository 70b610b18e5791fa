/*
 * Keeps what the counting games share: the number range, the pictures, the answers to tap and the
 * things to count. ReadStartData fills the range and pictures; answers and countables are
 * registered with their colliders off. DealNumbers then numbers the answers and sets
 * _correctAnswer, which the spoken question and NextMove both use. SetRoundOpen lets the answers
 * be tapped.
 */
#include "educational/counting/counting_game.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(CountingGamesStarterData)
REGISTER_TYPE(CountingGamesDataMultiple)

std::vector<int> DrawDifferentNumbers(int min, int max, int count) {
  // Both ends belong to the range; it is empty if max is below min.
  std::vector<int> range;
  for (int number = min; number <= max; ++number) range.push_back(number);
  return Utils::GetElementsDistinctRandomly(range, count);
}

const CountingGamesStarterData& CountingGamesBase::ReadStartData(const StartData& startData) {
  auto& data = StartDataAs<CountingGamesStarterData>(startData);
  _minimumAnswerValue = data.MinimumNumber;
  _maximumAnswerValue = data.MaximumNumber;
  // Appends to the list, so reading the same data twice would hold each picture twice.
  std::ranges::copy(data.CountingGameContentSpriteList, std::back_inserter(_countingGameContentSpritesList));
  return data;
}

void CountingGamesBase::PrepareRound() {
  EducationalGamesCommonMethodsBase::PrepareRound();
  _countableNumber = 0;
}

CountingSprites CountingGamesBase::TakeRandomSprite() {
  // With three pictures, three calls use up the list; the fourth takes the used ones back, and any
  // of the three may come. At least one picture is needed.
  if (_countingGameContentSpritesList.empty()) _countingGameContentSpritesList.swap(_usedSprites);
  return _usedSprites.emplace_back(Utils::GetRandomElementAndRemove(_countingGameContentSpritesList));
}

void CountingGamesBase::OnItemCountableClicked(Ref<ItemCountable> countable) {
  // Counts up first, so the first tap of a round says 1. A countable sends no event while its
  // number shows, so it isn't counted twice.
  std::string number = std::to_string(++_countableNumber);
  Sounds::Play(_countingCharacter + number);
  countable->SetNumber(number);
}

void CountingGamesBase::AddAnswer(const Ref<ItemCountingClickable>& answer) {
  answer->EnableCollider(false);
  answer->ClickableClickedEvent.Set(this, &CountingGamesBase::OnClickableClicked);
  _countingClickableList.push_back(answer);
}

void CountingGamesBase::SetRoundOpen(bool open) {
  EducationalGamesCommonMethodsBase::SetRoundOpen(open);
  for (auto& answer : _countingClickableList) answer->EnableCollider(open);
}

int CountingGamesBase::DealNumbers() {
  std::vector<int> numbers =
      DrawDifferentNumbers(_minimumAnswerValue, _maximumAnswerValue, static_cast<int>(_countingClickableList.size()));
  // The range must hold at least as many numbers as there are answers, or at() throws.
  for (size_t i = 0; i < _countingClickableList.size(); ++i) _countingClickableList[i]->SetNumber(numbers.at(i));
  // The previous right number may be dealt to a card again but isn't asked twice running. It must
  // be struck out before the draw overwrites _correctAnswer. Two answers or more keep the draw
  // from running empty.
  std::erase_if(numbers, [this](int number) { return std::to_string(number) == _correctAnswer; });  // the last one
  _rightCard.Next([&] {
    // Set in the same step that finds its card, so number and card agree however often the draw is
    // called.
    _correctAnswer = std::to_string(Random::Element(numbers));
    return WithID(_countingClickableList, _correctAnswer);
  });
  return std::stoi(_correctAnswer);
}

void CountingGamesBase::AddCountable(const Ref<ItemCountable>& countable) {
  _countables.push_back(countable);
  // Init records the current position as home, so the countable must already stand there.
  countable->Init();
  countable->EnableCollider(false);
  countable->ItemCountableClickEvent.Set(this, &CountingGamesBase::OnItemCountableClicked);
}

std::vector<Mover> CountingGamesBase::ThingsToCount() const {
  std::vector<Mover> things;
  for (auto& countable : _countables)
    if (countable->CanBeCounted()) things.emplace_back(countable->_spriteSizer);  // the rest of it may sway
  return things;
}

void CountingGamesBase::AskByVoice() {
  onQuestionUpdated(LumoQuestion::OfAudio());
  // The name is built now and copied, so a later change of _correctAnswer doesn't alter what is
  // spoken.
  CallLater(0.3f, [number = AskedNumber()] { Sounds::Play(number); });
}

void CountingGamesBase::RepeatOnTapsAtTheGuide() {
  PlayerTapEvent.Set(this, &CountingGamesBase::OnLumoClicked);
  onWishBubbleTap.Set(this, &CountingGamesBase::OnLumoClicked);
}

void CountingGamesBase::OnLumoClicked() {
  // A tap while the number is being spoken is ignored, so it doesn't talk over itself.
  if (!_initialized || Sounds::IsPlaying(AskedNumber())) return;
  Sounds::Play(AskedNumber());
  BubbleTapAnimationEvent();
}

std::optional<Move> CountingGamesBase::NextMove() const {
  Ref<ItemCountingClickable> right = WithID(_countingClickableList, _correctAnswer);
  if (!right) return {};
  return Move{.from = right->GetContentTransform()->Position()};
}

}  // namespace lumo::Educational::Counting
