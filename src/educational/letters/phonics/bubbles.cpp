#include "educational/letters/phonics/phonics_items.h"
#include "educational/letters/phonics/tap_games.h"

namespace lumo::Educational::Letters::Phonics {

// Bubbles with three letters keep rising: pop those with the letter that is heard. A walk through three letters or more
// is one round; with each letter that is found, a flower opens on the pond.
class Game_Bubbles : public TunedPhonicsTapGame<TapLettersTD> {
  FIELDS(TunedPhonicsTapGame, _bubbleGenerator, _lilyPads)
  Ref<BubbleGenerator> _bubbleGenerator;
  std::vector<Ref<Transform>> _lilyPads;

  void OnUpdate() override {
    _timeLeft -= Time::Delta();
    if (question.letter.empty()) return;
    if (MayGoOn()) ForgetLastLetter();
    BringAskedLetter();
  }

  std::optional<Move> NextMove() const override {
    constexpr float kLowest = -6.5f, kHighest = 1;
    for (auto& bubble : _bubbleGenerator->_bubbleItemsList) {
      float y = bubble->Position().y;
      if (!CarriesAskedLetter(bubble) || !bubble->_collider->Enabled() || y < kLowest || y > kHighest) continue;
      if (IsNew(bubble)) continue;
      return Move{.from = bubble->Position() + Vec3(0, 0.8f), .glow = bubble->_helperGlow};
    }
    return {};
  }

 private:
  static constexpr int kWindow = 3, kPopsAtLeast = 3;
  static constexpr size_t kLongestWalk = 6;

  Routine StartRoundSequence() override {
    StartRoundStartActions();
    _allLettersList = ShortWalk(Random::Element(_phonicsGameStartData->LetterWalks));
    ReportLetter();
    for (auto& bubble : _bubbleGenerator->_bubbleItemsList) SetBubbleData(bubble);
    for (size_t i = _allLettersList.size(); i < _lilyPads.size(); ++i) _lilyPads[i]->SetActive(false);
    co_await Seconds(_tweaker.SGDelay);
    _bubbleGenerator->onBubbleRisen.Set(this, &Game_Bubbles::SetBubbleData);
    _bubbleGenerator->StartMoving(0.5f, _phonicsGameStartData->BubbleMoveSpeed);
    AskNextLetter();
    co_await EducationalTapGameBase::StartRoundSequence();
  }

  // The whole walk is one round, but each letter has its star.
  void ReportLetter() { onProgressUpdate(_correctLetterIndex + 1, static_cast<int>(_allLettersList.size())); }

  // Of a longer walk, the first four letters and the last two are asked.
  static LetterList ShortWalk(LetterList letters) {
    if (letters.size() > kLongestWalk) letters.erase(letters.begin() + 4, letters.end() - 2);
    return letters;
  }

  // Chance alone may keep the child waiting for it: then the next bubble to come into sight carries it.
  void BringAskedLetter() {
    constexpr float kRadius = 1.7f, kSoonGone = 3, kOthersCome = 1.5f;
    const float edge = Camera::Main()->View().y - kRadius;
    _missing += Time::Delta();
    Ref<TapBubbleItem> next;
    for (auto& bubble : _bubbleGenerator->_bubbleItemsList) {
      const float height = bubble->Position().y;
      if (!bubble->IsMoving || !bubble->_collider->Enabled()) continue;
      if (CarriesAskedLetter(bubble) && height < kSoonGone) _missing = 0;
      // Out of the pond they come at once: a quick child would see the right ones alone.
      const bool isToCome = height < edge || (IsNew(bubble) && _missing > kOthersCome);
      if (isToCome && (!next || height > next->Position().y)) next = bubble;
    }
    if (!next || _missing == 0) return;
    next->_mainText->text = Asked();
    next->IsCorrect = true;
  }

  bool MayGoOn() const { return _timeLeft <= 0.5f && _correctClickedCount >= kPopsAtLeast; }

  // What leads on to the next letter is one with this letter.
  void ForgetLastLetter() {
    for (auto& bubble : _bubbleGenerator->_bubbleItemsList) bubble->IsCorrect = CarriesAskedLetter(bubble);
  }

  void AskNextLetter() {
    question.Ask(*this, Asked());
    for (auto& bubble : _bubbleGenerator->_bubbleItemsList) {
      if (!bubble->IsMoving) SetBubbleData(bubble);
      bubble->IsCorrect |= CarriesAskedLetter(bubble);  // those with the last letter stay right
    }
    _timeLeft = static_cast<float>(_phonicsGameStartData->TimerTimeStep);
    SetRoundOpen(true);
  }

  // One of the first three letters, and of the last three once the walk has left those.
  void SetBubbleData(Ref<TapBubbleItem> bubble) {
    int first = _correctLetterIndex < kWindow ? 0 : static_cast<int>(_allLettersList.size()) - kWindow;
    const std::string& letter = _allLettersList.at(static_cast<size_t>(first + Random::Range(0, kWindow)));
    bubble->SetData({.Sprite = PictureOf(0), .IsCorrect = letter == Asked(), .MainText = letter});
  }

  void CheckWin() override {
    if (!MayGoOn()) return;
    SetRoundOpen(false);
    const bool isLast = _correctLetterIndex + 1 == static_cast<int>(_allLettersList.size());
    if (isLast) StartRoutine(FinishRoundSequence());
    question.Answer(*this);
    const Ref<Transform> flower = _lilyPads.at(static_cast<size_t>(_correctLetterIndex))->Find("Flower");
    flower->Find("Letter")->Get<Label>()->text = Asked();
    PopIn(flower, 0.6f);
    if (isLast) return;
    ++_correctLetterIndex;
    ReportLetter();
    CallLater(_tweaker.SGDelay, {this, &Game_Bubbles::AskNextLetter});
  }

  Routine FinishRoundSequence() override {
    constexpr int kBehindTheGuests = 40;
    FinishRoundStartActions();
    Log::Info("RoundFinished");
    _bubbleGenerator->StopMoving();
    for (auto& bubble : _tapItemsList) bubble->Get<SortingGroup>()->order = kBehindTheGuests;
    co_await Praise();
  }

  static bool IsNew(const Ref<TapBubbleItem>& bubble) { return bubble->transform->LocalScale().x < 0.5f; }  // it grows
  bool CarriesAskedLetter(const Ref<TapBubbleItem>& bubble) const { return bubble->_mainText->text == Asked(); }
  const std::string& Asked() const { return _allLettersList.at(static_cast<size_t>(_correctLetterIndex)); }

  LetterList _allLettersList;
  int _correctLetterIndex = 0;
  float _timeLeft = 0, _missing = 0;
};
REGISTER_TYPE(Game_Bubbles)

}  // namespace lumo::Educational::Letters::Phonics
