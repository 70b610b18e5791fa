#include "educational/framework/fair_draw.h"
#include "educational/maths/comparing/amounts.h"
#include "educational/maths/question_game.h"

namespace lumo::Educational::Maths {

// "Same?": all cards but one show the same amount. The child taps two of them.
class Game_SameAmount : public QuestionGame {
  FIELDS(QuestionGame, _itemCardsList, _availableSpritesList, _numbersToPlay)

  void Activate(const StartData& startData) override {
    Utils::Shuffle(_numbersToPlay);
    Utils::Shuffle(_availableSpritesList);
    QuestionGame::Activate(startData);
  }

 private:
  static constexpr float kPause = 0.5f, kDealingPause = 1, kSecondHintDelay = 2.2f;

  void PlayQuestionAudio() override { Sounds::Play(gameIntroductionAudio()); }  // at any time

  void SetupRoundParameters() {
    _selectedCardsList.clear();
    _correctNumber = _numbersToPlay.at(_roundsPlayed);
    Ref<Sprite> picture = _availableSpritesList.at(_roundsPlayed);
    Ref<ItemCard> odd = _oddCard.Of(_itemCardsList);
    for (auto& card : _itemCardsList)
      if (card != odd) card->SetData(_correctNumber, picture);
    odd->SetData(Utils::GetRandomUniqueFromLists(_numbersToPlay, {_correctNumber}),
                 Utils::GetRandomUniqueFromLists(_availableSpritesList, {picture}));
  }

  Routine StartSequence() override {
    SetupRoundParameters();
    co_await Seconds(kPause);
    RoutineHandle dealing;
    for (auto& card : _itemCardsList) {
      dealing = card->PlayStartAnimation();
      co_await Seconds(kDealingPause);
    }
    co_await dealing;
    onQuestionUpdated(LumoQuestion::OfWord("TEXT_ASK_SAME"));
    OpenRound();
  }

  void ProcessClick(Vec2 point) override {
    Ref<ItemCard> card = ItemAt<ItemCard>(point);
    if (!card) return;
    StopSpeaking();
    Sounds::Play(Sounds::Number(card->CardNumber()));
    if (_selectedCardsList.size() == 2 || Utils::Contains(_selectedCardsList, card)) return;
    _selectedCardsList.push_back(card);
    Sounds::Play("fx_page15");
    if (_selectedCardsList.size() == 1) return card->SetWaiting();
    bool alike = _selectedCardsList[0]->CardNumber() == card->CardNumber();
    alike ? void(StartRoutine(FinishRoundSequence())) : RefuseCards();
  }

  void RefuseCards() {
    for (auto& card : _selectedCardsList) card->SetWrong();
    CallLater(kPause, [this] {
      for (auto& card : std::exchange(_selectedCardsList, {})) card->SetNormal();
    });
    Mistake();
  }

  Routine FinishRoundSequence() {
    CloseRound();
    for (auto& card : _selectedCardsList) card->PlayCorrectAnimation();
    onCorrectAction();
    co_await Seconds(kPause);
    PraiseRound({Sounds::Number(_correctNumber), "fx_tx_sums_equals", Sounds::Number(_correctNumber)});
    Sounds::Play("fx_successhigh2");
    co_await _speech;
    for (auto& card : _itemCardsList) {
      card->PlayFinishAnimation();
      co_await Seconds(kPause);
    }
    co_await Seconds(kPause);
    co_await NextRoundOrCelebrate(kPause);
  }

  // Of these none is chosen yet.
  std::vector<Ref<ItemCard>> AlikeCards() const {
    std::vector<Ref<ItemCard>> cards = _itemCardsList;
    std::erase_if(cards, [this](auto& card) {
      return card->CardNumber() != _correctNumber || Utils::Contains(_selectedCardsList, card);
    });
    return cards;
  }

  std::optional<Move> NextMove() const override {
    Ref<ItemCard> card = AlikeCards().front();
    return Move{.from = card->Position(), .glow = card->_helperGlow};
  }

  // Two taps, one after the other. An odd card that is chosen is put back, or they would lead to a mistake.
  void CallHelper(bool isForced) override {
    if (_selectedCardsList.size() == 1 && _selectedCardsList[0]->CardNumber() != _correctNumber)
      std::exchange(_selectedCardsList, {})[0]->SetNormal();
    QuestionGame::CallHelper(isForced);
    CallLater(kSecondHintDelay, [this] {
      if (!_initialized) return;
      Ref<ItemCard> other = AlikeCards().back();
      other->_helperGlow->Animate(1);
      _helper->ShowTapHelper(other->Position(), true);
    });
  }

  std::vector<Ref<ItemCard>> _itemCardsList, _selectedCardsList;
  std::vector<Ref<Sprite>> _availableSpritesList;
  std::vector<int> _numbersToPlay;
  int _correctNumber = 0;
  FairDraw<Ref<ItemCard>> _oddCard;
};
REGISTER_TYPE(Game_SameAmount)

}  // namespace lumo::Educational::Maths
