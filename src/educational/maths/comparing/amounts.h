#pragma once

#include "educational/maths/item_choice.h"
#include "educational/maths/question_game.h"

namespace lumo::Educational::Maths {

// Where so many pictures lie, in the order in which they pop in.
struct AmountLayout {
  std::vector<Vec2> LocationsList;
  RECORD(LocationsList)
};

// Template "Amount": one to six copies of a picture, laid out like the pips of a die.
class ItemAmount : public Component {
  FIELDS(Component, _layouts, _pictureTemplate)
  std::vector<Ref<ItemSpriteSizer>> Pictures;

  void SetData(int count, const Ref<Sprite>& sprite);  // in place of the last ones, and not to be seen yet
  int Count() const { return static_cast<int>(Pictures.size()); }
  void Hide(float duration);

  struct Pace {
    float duration, delay;
    int soundRate = 1;  // every so many pictures; 0 for the first alone
  };
  Routine ScaleOneByOne(float scale, Pace pace, Sounds::Sound sound);

 private:
  std::vector<AmountLayout> _layouts;
  Ref<ItemSpriteSizer> _pictureTemplate;
};

// Template "CountText": tells at the end of a round how many there were.
class ItemObjectCountText : public Component {
  FIELDS(Component, _correctText, _wrongText)

  void SetData(const std::string& text, bool isCorrect);
  void Hide();
  void OnWake() override;

 private:
  Ref<Label> _correctText, _wrongText, _shown;
  float _correctFontSize = 0, _wrongFontSize = 0;
};

// Template "AmountCard".
class ItemCard : public ItemChoice {
  FIELDS(ItemChoice, _amount, _waitingBackgroundSprite, _countText)

  void SetData(int count, const Ref<Sprite>& sprite);
  int CardNumber() const { return _amount->Count(); }
  void SetWaiting() { SetFace(_waitingBackgroundSprite); }
  void PlayCorrectAnimation();
  RoutineHandle PlayStartAnimation() { return StartRoutine(StartAnimationSequence()); }
  void PlayFinishAnimation();

 private:
  Routine StartAnimationSequence();
  Ref<ItemAmount> _amount;
  Ref<Sprite> _waitingBackgroundSprite;
  Ref<Label> _countText;  // may be left out
};

Lines Comparison(int count, int other);        // "five is more than three"
Lines PraiseWithReason(int count, int other);  // "Great! Five is more than three"

// Two different counts from `least` to `most`, ten at the most together.
std::pair<int, int> DrawUnequalCounts(int least, int most);

}  // namespace lumo::Educational::Maths
