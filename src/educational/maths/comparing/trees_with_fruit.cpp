#include "educational/framework/fair_draw.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/maths/classic/fruit_basket.h"
#include "educational/maths/classic/math_balloon.h"
#include "educational/maths/classic/picture_group.h"
#include "educational/maths/comparing/amounts.h"
#include "educational/maths/question_game.h"

namespace lumo::Educational::Maths {

struct TreesWithFruitTD {
  float SGStartDelay = 0.3f, SGFruitAnimationTime = 0.25f, SGFruitAnimationDelay = 0.2f,
        SGDelayAfterFruitAnimations = 0.3f, SGBalloonsAnimationDelay = 0.35f;
  float RFDelayAfterSuccessSound = 0.7f, RFDelayBeforeFruitAnimations = 1.8f, RFFruitAnimationDuration = 0.5f,
        RFFruitAnimationDelay = 0.08f, RFDelayAfterFruitAnimations = 0.3f, RFDelayAfterWellDone = 1;
  int SGFruitAnimationSoundRate = 1, RFFruitAnimationRate = 2;
  Ref<AudioClip> SGFruitAnimationSound, SGBalloonsAnimationSound, RFSuccessSound, RFFruitAnimationSound,
      RFWellDoneSuccessSound;
  RECORD(SGStartDelay, SGFruitAnimationTime, SGFruitAnimationSound, SGFruitAnimationDelay, SGFruitAnimationSoundRate,
         SGDelayAfterFruitAnimations, SGBalloonsAnimationSound, SGBalloonsAnimationDelay, RFSuccessSound,
         RFDelayAfterSuccessSound, RFDelayBeforeFruitAnimations, RFFruitAnimationDuration, RFFruitAnimationSound,
         RFFruitAnimationDelay, RFFruitAnimationRate, RFDelayAfterFruitAnimations, RFWellDoneSuccessSound,
         RFDelayAfterWellDone)
};

// A tree. Tapped, it says how many fruits it carries, and its balloon glows.
class ItemFruitLocations : public Component {
  FIELDS(Component, Fruits, CountText)
  Ref<ItemAmount> Fruits;
  Ref<ItemObjectCountText> CountText;
};
REGISTER_TYPE(ItemFruitLocations)

// A balloon that carries a picture.
class ItemSpriteBalloon : public ItemMathBalloon {
  FIELDS(ItemMathBalloon, _picture)
  ItemSpriteBalloon() { _driftStrength = 0.5f; }

  void SetData(const Ref<Sprite>& sprite) {
    SetActive(true);
    ItemMathBalloon::SetData("");
    _picture->SetSprite(sprite);
  }
  void Pop() {
    Burst();
    Sounds::Play(AnyOf("fx_balloons", 3));
    _picture->Hide();
  }
  // It sways to the left and to the right on its way up.
  void FlyAway() {
    ItemMathBalloon::FlyAway(3.5f);
    float x = Position().x;
    Tween::MoveX(this, x - 2, 1.5f).OnComplete(this, [this, x] { Tween::MoveX(this, x + 1, 1.5f); });
  }

 private:
  Ref<ItemSpriteSizer> _picture;
};
REGISTER_TYPE(ItemSpriteBalloon)

// "Fewer?": the child pops the balloon with the fruit of the tree that carries fewer.
class Game_TreesWithFruit : public QuestionGame {
  FIELDS(QuestionGame, _availableSpritesList, _fruitLocations, _balloonsList, _basket, _tweaker)
  Game_TreesWithFruit() { _asksEvery = 1; }

  void Activate(const StartData& startData) override {
    for (auto& balloon : _balloonsList) balloon->SetDefaultVariables();
    _bubbleLine = "fx_tx_lumo_fewer";
    QuestionGame::Activate(startData);
  }

 private:
  // Gives the fruit of each tree. The balloons are then in the trees' order.
  std::array<Ref<Sprite>, 2> SetupRound() {
    auto [leftCount, rightCount] = DrawUnequalCounts(3, 6);
    std::vector<SpriteWithStroke> kinds = _availableSpritesList;
    SpriteWithStroke left = Utils::GetRandomElementAndRemove(kinds);
    std::erase_if(kinds, [&](auto& kind) { return kind.sprite == left.evilTwin; });
    SpriteWithStroke right = Random::Element(kinds);
    _fruitLocations.at(0)->Fruits->SetData(leftCount, left.sprite);
    _fruitLocations.at(1)->Fruits->SetData(rightCount, right.sprite);
    _correctSide = leftCount < rightCount ? 0 : 1;
    _rightBalloon.Next([this] {
      Utils::Shuffle(_balloonsList);
      return _balloonsList[_correctSide];
    });
    return {left.sprite, right.sprite};
  }

  Routine StartSequence() override {
    const TreesWithFruitTD& td = _tweaker;
    auto fruits = SetupRound();
    co_await Seconds(td.SGStartDelay);
    ItemAmount::Pace pace{td.SGFruitAnimationTime, td.SGFruitAnimationDelay, td.SGFruitAnimationSoundRate};
    for (auto& tree : _fruitLocations) co_await tree->Fruits->ScaleOneByOne(1, pace, td.SGFruitAnimationSound);
    co_await Seconds(td.SGDelayAfterFruitAnimations);
    for (size_t side = 0; side < fruits.size(); ++side) {
      _balloonsList.at(side)->SetData(fruits[side]);
      Sounds::Play(td.SGBalloonsAnimationSound);
      co_await Seconds(td.SGBalloonsAnimationDelay);
    }
    onQuestionUpdated(LumoQuestion::OfWord("TEXT_ASK_FEWER"));
    OpenRound();
  }

  void ProcessClick(Vec2 point) override {
    if (auto tree = ItemAt<ItemFruitLocations>(point)) {
      StopSpeaking();
      Sounds::Play(Sounds::Number(tree->Fruits->Count()));
      _balloonsList[tree == _fruitLocations[0] ? 0 : 1]->SC_HelperGlow->Animate(kGlowTime);
    }
    Ref<ItemSpriteBalloon> balloon = ItemAt<ItemSpriteBalloon>(point);
    if (!balloon) return;
    if (balloon == _balloonsList[_correctSide]) {
      StartRoutine(RoundFinishedSequence());
      return;
    }
    balloon->PlayWrongAnimation();
    Mistake();
  }

  Routine RoundFinishedSequence() {
    const TreesWithFruitTD& td = _tweaker;
    CloseRound();
    _balloonsList[_correctSide]->Pop();
    _balloonsList[1 - _correctSide]->FlyAway();
    onCorrectAction();
    Speak(PraiseWithReason(_fruitLocations[_correctSide]->Fruits->Count(),
                           _fruitLocations[1 - _correctSide]->Fruits->Count()));
    Sounds::Play(td.RFSuccessSound);
    co_await Seconds(td.RFDelayAfterSuccessSound);
    for (auto& tree : _fruitLocations)
      tree->CountText->SetData(std::to_string(tree->Fruits->Count()), tree == _fruitLocations[_correctSide]);
    co_await Seconds(td.RFDelayBeforeFruitAnimations);
    co_await _speech;
    for (auto& tree : _fruitLocations) co_await Harvest(tree->Fruits);
    co_await Seconds(td.RFDelayAfterFruitAnimations);
    for (auto& tree : _fruitLocations) tree->CountText->Hide();
    if (RoundsRemain()) co_await Seconds(td.RFDelayAfterWellDone);
    co_await CelebrateWithWellDone(td.RFWellDoneSuccessSound, td.RFDelayAfterWellDone);
  }

  // They fall into the basket, and one looks out of it from now on.
  Routine Harvest(Ref<ItemAmount> fruits) {
    for (int i = 0; i < fruits->Count(); ++i) {
      const Ref<ItemSpriteSizer>& fruit = fruits->Pictures[i];
      const float time = _tweaker.RFFruitAnimationDuration;
      Tween::Jump(fruit, _basket->Position(), {.power = 2, .duration = time});
      Tween::Scale(fruit, 0.0f, time).SetEase(Ease::InCirc);
      if (IsSounded(i, _tweaker.RFFruitAnimationRate)) Sounds::Play(_tweaker.RFFruitAnimationSound);
      co_await Seconds(_tweaker.RFFruitAnimationDelay);
    }
    _basket->Add(fruits->Pictures.front()->SR_Sprite->sprite);
  }

  std::optional<Move> NextMove() const override {
    return Move{.from = _balloonsList[_correctSide]->Position(), .glow = _balloonsList[_correctSide]->SC_HelperGlow};
  }

  std::vector<SpriteWithStroke> _availableSpritesList;
  std::vector<Ref<ItemFruitLocations>> _fruitLocations;
  std::vector<Ref<ItemSpriteBalloon>> _balloonsList;
  Ref<Keepsakes> _basket;
  TreesWithFruitTD _tweaker;
  size_t _correctSide = 0;
  FairDraw<Ref<ItemSpriteBalloon>> _rightBalloon;
};
REGISTER_TYPE(Game_TreesWithFruit)

}  // namespace lumo::Educational::Maths
