#include "educational/framework/fair_draw.h"
#include "educational/framework/items/guests.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/maths/comparing/amounts.h"
#include "educational/maths/question_game.h"

namespace lumo::Educational::Maths {

struct LargerSmallerTD {
  float GSCardAnimationStartDelay = 0.6f;
  float RFDelayAfterSuccessSound = 0.6f, RFDelayAfterNumberSound = 0.9f, RFDelayAfterQuestionHide = 0.9f,
        RFCardFinishAnimationDelay = 0.2f, RFDelayAfterCardFinishAnimations = 0.5f, RFDelayAfterCelebrate = 4.5f;
  Ref<AudioClip> RFSuccessSound;
  RECORD(GSCardAnimationStartDelay, RFSuccessSound, RFDelayAfterSuccessSound, RFDelayAfterNumberSound,
         RFDelayAfterQuestionHide, RFCardFinishAnimationDelay, RFDelayAfterCardFinishAnimations, RFDelayAfterCelebrate)
};

// The child taps the card with the most things, or with the fewest: first among two cards, then among three.
class Game_LargerSmaller : public QuestionGame {
  FIELDS(QuestionGame, _phaseOneQuestion, _phaseTwoQuestion, _phaseOneHint, _phaseTwoHint, _isLargeOriented,
         _availableSprites, _twoPartItemCards, _threePartItemCards, _availableNumbers, _guest, _guestGrowth, _presents,
         _tweaker)
  Game_LargerSmaller() { _asksEvery = kPhaseOneRounds; }

  void Activate(const StartData& startData) override {
    QuestionGame::Activate(startData);
    onWishBubbleTap.Set(this, [this] { Sounds::Play(IsPhaseOne() ? _phaseOneHint : _phaseTwoHint); });
  }

 private:
  static constexpr int kPhaseOneRounds = 3;
  bool IsPhaseOne() const { return _roundsPlayed < kPhaseOneRounds; }

  Routine StartSequence() override {
    _activeCards = IsPhaseOne() ? _twoPartItemCards : _threePartItemCards;
    int cards = static_cast<int>(_activeCards.size());
    auto pictures = Utils::GetElementsDistinctRandomly(_availableSprites, cards);
    std::vector<int> counts;
    int correctNumber = 0;
    _correctCard = _rightCard.Next([&] {
      counts = Utils::GetElementsDistinctRandomly(_availableNumbers, cards);
      correctNumber = _isLargeOriented ? std::ranges::max(counts) : std::ranges::min(counts);
      return _activeCards.at(std::ranges::find(counts, correctNumber) - counts.begin());
    });
    std::vector<RoutineHandle> dealing;
    for (int i = 0; i < cards; ++i) {
      _activeCards[i]->SetData(counts.at(i), pictures.at(i));
      if (counts[i] == correctNumber) _wanted = pictures[i];
      co_await Seconds(_tweaker.GSCardAnimationStartDelay);
      dealing.push_back(_activeCards[i]->PlayStartAnimation());
    }
    for (auto& card : dealing) co_await card;
    if (AsksInThisRound()) PutQuestion();
    OpenRound();
  }

  void PutQuestion() {
    SetGameIntroductionAudio(IsPhaseOne() ? _phaseOneQuestion : _phaseTwoQuestion);
    const char* larger = IsPhaseOne() ? "TEXT_ASK_LARGER" : "TEXT_ASK_LARGEST";
    const char* smaller = IsPhaseOne() ? "TEXT_ASK_SMALLER" : "TEXT_ASK_SMALLEST";
    onQuestionUpdated(LumoQuestion::OfWord(_isLargeOriented ? larger : smaller));
  }

  void ProcessClick(Vec2 point) override {
    Ref<ItemCard> card = ItemAt<ItemCard>(point);
    if (!card) return;
    if (card == _correctCard) {
      StartRoutine(RoundFinishedSequence());
      return;
    }
    card->SetWrong();
    CallLater(0.5f, {card, &ItemCard::SetNormal});
    StopSpeaking();
    Sounds::Play(Sounds::Number(card->CardNumber()));
    Mistake();
  }

  Routine RoundFinishedSequence() {
    CloseRound();
    _correctCard->PlayCorrectAnimation();
    onCorrectAction();
    Sounds::Play(_tweaker.RFSuccessSound);
    co_await Seconds(_tweaker.RFDelayAfterSuccessSound);
    Speak({Sounds::Number(_correctCard->CardNumber())});
    co_await Seconds(_tweaker.RFDelayAfterNumberSound);
    PraiseRound(Reason());
    if (_roundsPlayed == kPhaseOneRounds) onQuestionHide();
    co_await _speech;
    Vec3 place = _correctCard->Position();
    _isLargeOriented ? Feed(_guest, _correctCard) : HandOver(_guest, _correctCard);
    StartRoutine(Enjoy());
    co_await Seconds(_tweaker.RFDelayAfterQuestionHide);
    for (auto& card : _activeCards) {
      card->PlayFinishAnimation();
      co_await Seconds(_tweaker.RFCardFinishAnimationDelay);
    }
    co_await Seconds(_tweaker.RFDelayAfterCardFinishAnimations);
    _correctCard->SetPosition(place);
    co_await NextRoundOrCelebrate(_tweaker.RFDelayAfterCelebrate);
  }

  // Among three, its number says enough.
  Lines Reason() const {
    if (_activeCards.size() > 2) return {};
    return Comparison(_correctCard->CardNumber(), _activeCards[_correctCard == _activeCards[0] ? 1 : 0]->CardNumber());
  }

  // Who has eaten grows, at last so much that the cards must have gone from before his face. A toy goes into the cart.
  Routine Enjoy() {
    constexpr float kGift = 1.2f, kCardsGo = 0.8f, kTime = 0.6f, kLastSpurt = 5;
    co_await Seconds(kGift);
    if (_presents) _presents->Add(_wanted);
    if (!RoundsRemain()) co_await Seconds(kCardsGo);
    Tween::Scale(_guest, _guest->transform->LocalScale() * std::pow(_guestGrowth, RoundsRemain() ? 1 : kLastSpurt),
                 kTime)
        .SetEase(Ease::OutElastic);
    if (!RoundsRemain()) _guest->Loop("dance");
  }

  std::optional<Move> NextMove() const override {
    return Move{.from = _correctCard->Position(), .glow = _correctCard->_helperGlow};
  }

  Ref<AudioClip> _phaseOneQuestion, _phaseTwoQuestion, _phaseOneHint, _phaseTwoHint;
  bool _isLargeOriented = true;
  std::vector<Ref<Sprite>> _availableSprites;
  std::vector<Ref<ItemCard>> _twoPartItemCards, _threePartItemCards, _activeCards;
  std::vector<int> _availableNumbers;
  LargerSmallerTD _tweaker;
  Ref<Puppet> _guest;      // hungry for many fruits, or glad of a few toys
  float _guestGrowth = 1;  // with each round
  Ref<Keepsakes> _presents;
  Ref<ItemCard> _correctCard;
  FairDraw<Ref<ItemCard>> _rightCard;
  Ref<Sprite> _wanted;  // what is on it
};
REGISTER_TYPE(Game_LargerSmaller)

}  // namespace lumo::Educational::Maths
