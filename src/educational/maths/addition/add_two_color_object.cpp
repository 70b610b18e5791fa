/*
 * Plays an addition round in which two rows of shapes stand for the two numbers. DrawSum splits a
 * total so that each part fits its row, and ShowSum puts the parts on the card and into the rows.
 * ShowAnswer takes its keepsakes from the filled rows, so it must run before they change again.
 */
#include "educational/framework/items/round_story.h"
#include "educational/maths/addition/question_card.h"
#include "educational/maths/addition/sum_game.h"

namespace lumo::Educational::Maths {

// A sum up to ten, written on a card and laid out below it: a row in one colour and a row in another.
class Game_AddTwoColorObject : public SumGame {
  FIELDS(SumGame, _questionCard, _firstRowSRList, _secondRowSRList, _shapeSprites, _colorData, _objectPanel,
         SRCorrectAnswerAnimationDuration, SRCorrectAnswerDelay, SRQuestionAnimationDuration, SRQuestionAnimationDelay,
         SRObjectPanelAnimationDuration, SRPanelAnimationDelay)

 private:
  using Row = std::vector<Ref<SpriteRenderer>>;
  static constexpr int kRowLength = 5;

  Sum DrawSum() override {
    int total = Random::Element(_numbersList);
    // Neither part may outgrow its row: 8 split as 7 and 1 is clamped to between 3 and 5, giving 5
    // and 3. A total above ten would cross the bounds, which std::clamp forbids.
    int first = std::clamp(SplitInTwo(total).first, total - kRowLength, kRowLength);
    return {first, total - first};
  }

  Routine ShowSum() override {
    // One index serves both lists, so the second needs at least as many shapes as the first, or
    // at() throws.
    int pair = Random::Range(0, static_cast<int>(_shapeSprites.FirstNumberSprites.size()));
    Fill(_firstRowSRList, _sum.first, _shapeSprites.FirstNumberSprites.at(pair));
    Fill(_secondRowSRList, _sum.second, _shapeSprites.SecondNumberSprites.at(pair));
    // Undoes the shrinking in ShowAnswer before the card is seen again.
    _questionMark->SetLocalScale(1);
    _questionCard->SetQuestion(_sum, Shuffled(_colorData), true);
    return ScaleCardAndPanel(1);
  }

  // One of each colour moves into the greenhouse.
  void ShowAnswer() override {
    for (auto& row : {_firstRowSRList, _secondRowSRList}) RoundStory::Keep(*this, row.at(0)->sprite);
    _currentAnswer->StartWinNumberAnimationSequence(SRCorrectAnswerAnimationDuration, SRCorrectAnswerDelay,
                                                    _tweaker.SGCardAnimationSound, _questionMark);
    Tween::Scale(_questionMark, 0.0f, 0.2f);
    PraiseRound(_sum.AsSentence());
  }
  void PraiseSum() override {}  // it came with the answer

  Routine ClearRound() override {
    co_await ScaleCardAndPanel(0);
    co_await HideCards();
  }

  std::string Praise() const override { return "fx_tx_lumo_well_done"; }

  std::vector<Ref<SpriteRenderer>> Countables() const override {
    return Utils::GetMergedArray(_firstRowSRList, _secondRowSRList);
  }

  static void Fill(const Row& row, int count, const Ref<Sprite>& shape) {
    // Clearing the rest wipes shapes left by a larger number in an earlier round.
    for (int i = 0; i < std::ssize(row); ++i) row[i]->sprite = i < count ? shape : nullptr;
  }

  Routine ScaleCardAndPanel(float scale) {
    Pop(_questionCard, scale, SRQuestionAnimationDuration, _tweaker.SGCardAnimationSound);
    co_await Seconds(SRQuestionAnimationDelay);
    Pop(_objectPanel, scale, SRObjectPanelAnimationDuration, _tweaker.SGCardAnimationSound);
    // With the default times the panel starts at 0.3 s and the caller goes on at 0.6 s, when it
    // has its full size.
    co_await Seconds(SRPanelAnimationDelay);
  }

  Ref<QuestionCard> _questionCard;
  Row _firstRowSRList, _secondRowSRList;
  ShapeSprites _shapeSprites;
  FontPalette _colorData;
  Ref<Transform> _objectPanel;
  float SRCorrectAnswerAnimationDuration = 0.45f, SRCorrectAnswerDelay = 0.15f;
  float SRQuestionAnimationDuration = 0.3f, SRQuestionAnimationDelay = 0.3f;
  float SRObjectPanelAnimationDuration = 0.3f, SRPanelAnimationDelay = 0.3f;
};
REGISTER_TYPE(Game_AddTwoColorObject)

}  // namespace lumo::Educational::Maths
