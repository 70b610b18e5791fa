#include "educational/framework/items/round_story.h"
#include "educational/maths/addition/question_card.h"
#include "educational/maths/drag_piece.h"
#include "engine/puppet/puppet.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Maths {

struct AdditionSentencesTD {
  float SRCardAnimationDuration = 0.2f, SRCardAnimationDelay = 0.22f;
  float DragCollisionDistance = 6;  // from a sum's middle: beyond the far corners of its question mark
  float FRDelay = 0.8f;
  Ref<AudioClip> SRCardAnimationSound;
  RECORD(SRCardAnimationDuration, SRCardAnimationDelay, SRCardAnimationSound, DragCollisionDistance, FRDelay)
};

// Six sums lack their results. The child drags each number to the sum that it completes, and a neighbour looks out of
// the window above.
class Game_AdditionSentences : public QuestionGame {
  FIELDS(QuestionGame, _numbersList, _questionCardsList, _answerCardsList, _colorData, _answerPanel, _tweaker)

  void Activate(const StartData& startData) override {
    for (auto& card : _answerCardsList) {
      card->Init();
      card->onDragStart.Add(this, [this, card] {
        ResetHelper();
        if (_solvedSum.IsRunning()) return;
        StopSpeaking();
        Sounds::PlayIfNumber(card->Text->text);
      });
      card->onDragEnd.Add(this, [this, card] { OnDragEnd(card); });
    }
    QuestionGame::Activate(startData);
  }

 private:
  static constexpr float kMoveTime = 0.1f, kPlacedScale = 0.7f;

  // Afterwards each number card belongs to the sentence at its own index.
  void Deal() {
    auto results = Utils::GetElementsDistinctRandomly(Utils::GetMergedArray(_numbersList, NumbersFrom(2, 9)),
                                                      static_cast<int>(_questionCardsList.size()));
    Utils::Shuffle(_questionCardsList);
    const FontPalette colors = Shuffled(_colorData);
    for (size_t i = 0; i < _questionCardsList.size(); ++i) {
      _questionCardsList[i]->SetQuestion(SplitInTwo(results.at(i)), Shuffled(_colorData), false);
      Label& number = *_answerCardsList.at(i)->Text;
      number.text = std::to_string(results[i]);
      number.color = colors.FontColors.at(i);
      number.outlineColor = colors.FontOutlineColors.at(i);
    }
  }

  Routine StartSequence() override {
    Deal();
    std::vector<Mover> things(_questionCardsList.begin(), _questionCardsList.end());
    things.emplace_back(_answerPanel);
    things.insert(things.end(), _answerCardsList.begin(), _answerCardsList.end());
    co_await Seconds(_tweaker.SRCardAnimationDelay);
    for (auto& thing : things) {
      Pop(thing, 1, _tweaker.SRCardAnimationDuration, _tweaker.SRCardAnimationSound);
      co_await Seconds(_tweaker.SRCardAnimationDelay);
    }
    for (auto& card : _answerCardsList) card->SetDraggable(true);
    OpenRound();
  }

  Ref<QuestionCard> SentenceOf(const Ref<DragPiece>& card) const {
    return _questionCardsList.at(std::ranges::find(_answerCardsList, card) - _answerCardsList.begin());
  }

  // What covers a question mark is its answer, though the next sum's middle may be nearer.
  Ref<QuestionCard> SentenceUnder(const Ref<DragPiece>& card) const {
    constexpr float kOnMark = 2.2f;
    const Vec3 place = card->Position();
    for (auto& sentence : _questionCardsList)
      if (Distance(sentence->AnswerPosition(), place) < kOnMark) return sentence;
    if (_answerPanel->Get<SpriteRenderer>()->WorldBounds().Contains(Vec2(place))) return nullptr;  // still in its tray
    auto distance = [&](auto& sentence) { return Distance(sentence->Position(), place); };
    Ref<QuestionCard> nearest = std::ranges::min(_questionCardsList, {}, distance);
    return distance(nearest) <= _tweaker.DragCollisionDistance ? nearest : nullptr;
  }

  // Who can't read the sums listens to them.
  void ProcessClick(Vec2 point) override {
    const Ref<QuestionCard> sentence = ItemAt<QuestionCard>(point);
    if (!sentence) return;
    ResetHelper();
    Speak(sentence->IsOnSpot ? sentence->Shown.AsSentence() : sentence->Shown.AsQuestion());
  }

  void OnDragEnd(const Ref<DragPiece>& card) {
    ResetHelper();
    Ref<QuestionCard> target = SentenceUnder(card);
    if (target == SentenceOf(card)) return PutInCorrectPosition(card, target);
    card->GoHome(kMoveTime);
    if (target) target->WarnQuestionMark();
    _help.words = target ? 1 : 0;
    Mistake(++_wrongDrops);
  }

  void PutInCorrectPosition(const Ref<DragPiece>& card, const Ref<QuestionCard>& sentence) {
    static const Lines kPraise = {"fx_tx_good_job", "fx_tx_nice", "fx_tx_smart", "fx_tx_good_one"};
    sentence->IsOnSpot = true;
    sentence->HideQuestionMark();
    card->SetDraggable(false);
    card->MoveToLocation(sentence->AnswerPosition(), kMoveTime, false,
                         {this, [card, sentence] {
                            card->SortingBehaviour->SetRestingSort();
                            card->transform->SetParent(sentence->transform);  // the house will rise with all its sums
                          }});
    Pop(card, kPlacedScale, kMoveTime, "fx_successhigh1");
    sentence->GetInChildren<Animator>()->Play("open");
    bool isLast = std::ranges::all_of(_questionCardsList, [](auto& each) { return each->IsOnSpot; });
    if (isLast) CloseRound();
    Speak(Utils::GetMergedArray(Lines{Random::Element(kPraise)}, sentence->Shown.AsSentence()));
    _solvedSum = _speech;
    if (isLast) StartRoutine(RoundFinishSequence());
  }

  Routine RoundFinishSequence() {
    co_await _speech;
    for (auto& sentence : _questionCardsList)
      sentence->GetInChildren<Puppet>(true)->Play("happy");  // the last may still hide
    co_await Seconds(_tweaker.FRDelay);
    Pop(_answerPanel, 0, _tweaker.SRCardAnimationDuration, _tweaker.SRCardAnimationSound);
    RoundStory::GoOn(*this, _roundsPlayed);
    co_await Seconds(1);
    NextRoundOrComplete();
  }

  bool AsksAgainAtOnce() const override { return Speech::IsQuestionCut(); }  // not when a solved sum was cut short

  std::optional<Move> NextMove() const override {
    auto card = std::ranges::find_if(_answerCardsList, [](auto& each) { return each->RestsAtHome(); });
    if (card == _answerCardsList.end()) return {};
    return Move{.from = (*card)->Position(), .to = SentenceOf(*card)->AnswerPosition(), .glow = (*card)->_helperGlow};
  }

  std::vector<int> _numbersList;  // sums besides two to nine
  std::vector<Ref<QuestionCard>> _questionCardsList;
  std::vector<Ref<DragPiece>> _answerCardsList;
  FontPalette _colorData;
  Ref<Transform> _answerPanel;
  AdditionSentencesTD _tweaker;
  int _wrongDrops = 0;       // the lobby counts no mistakes here
  RoutineHandle _solvedSum;  // is heard out, though the next number is picked up meanwhile
};
REGISTER_TYPE(Game_AdditionSentences)

}  // namespace lumo::Educational::Maths
