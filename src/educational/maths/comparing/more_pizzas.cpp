#include "educational/framework/fair_draw.h"
#include "educational/framework/items/guests.h"
#include "educational/maths/comparing/amounts.h"
#include "educational/maths/question_game.h"

namespace lumo::Educational::Maths {

struct MorePizzasTD {
  float SGStartDelay = 0.3f, SGPizzaAnimationDuration = 0.4f, SGDelayAfterPizzaAnimation = 0.5f,
        SGPizzaIngredientAnimationDuration = 0.2f, SGPizzaIngredientAnimationDelay = 0.25f;
  float RFDelayAfterSuccessSound = 2, RFPizzaIngredientAnimationDuration = 0.3f, RFPizzaIngredientAnimationDelay = 0.3f,
        RFPizzaAnimationDuration = 0.35f, RFDelayAfterPizzaAnimations = 0.5f, RFDelayAfterWellDoneSound = 2;
  Ref<AudioClip> SGPizzaAnimationSound, SGPizzaIngredientAnimationSound, RFSuccessSound,
      RFPizzaIngredientAnimationSound, RFPizzaAnimationSound, RFWellDoneSuccessSound;
  RECORD(SGStartDelay, SGPizzaAnimationDuration, SGPizzaAnimationSound, SGDelayAfterPizzaAnimation,
         SGPizzaIngredientAnimationDuration, SGPizzaIngredientAnimationSound, SGPizzaIngredientAnimationDelay,
         RFSuccessSound, RFDelayAfterSuccessSound, RFPizzaIngredientAnimationSound, RFPizzaIngredientAnimationDuration,
         RFPizzaIngredientAnimationDelay, RFPizzaAnimationSound, RFPizzaAnimationDuration, RFDelayAfterPizzaAnimations,
         RFWellDoneSuccessSound, RFDelayAfterWellDoneSound)
};

class ItemPizza : public ItemChoice {
  FIELDS(ItemChoice, Toppings, CountText)
  Ref<ItemAmount> Toppings;
  Ref<ItemObjectCountText> CountText;
};
REGISTER_TYPE(ItemPizza)

// "More?": the child taps the pizza with more toppings, and a hungry guest eats it.
class Game_MorePizzas : public QuestionGame {
  FIELDS(QuestionGame, _availablePizzasList, _availableIngredientsList, _guest, _tweaker)

 private:
  void SetupGameParameters() {
    int first = 0, second = 0;
    _correctPizza = _rightPizza.Next([&] {
      std::tie(first, second) = DrawUnequalCounts(2, 5);
      return _availablePizzasList.at(second > first ? 1 : 0);
    });
    _availablePizzasList.at(0)->Toppings->SetData(first, _availableIngredientsList.at(_roundsPlayed));
    _availablePizzasList.at(1)->Toppings->SetData(second, _availableIngredientsList.at(_roundsPlayed));
    for (auto& pizza : _availablePizzasList) pizza->SetNormal();
    _bubbleLine = "fx_tx_lumo_more";
  }

  Routine StartSequence() override {
    const MorePizzasTD& td = _tweaker;
    SetupGameParameters();
    co_await Seconds(td.SGStartDelay);
    Sounds::Play(td.SGPizzaAnimationSound);
    for (auto& pizza : _availablePizzasList) Tween::Scale(pizza, 1, td.SGPizzaAnimationDuration);
    co_await Seconds(td.SGDelayAfterPizzaAnimation);
    ItemAmount::Pace pace{td.SGPizzaIngredientAnimationDuration, td.SGPizzaIngredientAnimationDelay};
    for (auto& pizza : _availablePizzasList)
      co_await pizza->Toppings->ScaleOneByOne(1, pace, td.SGPizzaIngredientAnimationSound);
    onQuestionUpdated(LumoQuestion::OfWord("TEXT_ASK_MORE"));
    OpenRound();
  }

  void ProcessClick(Vec2 point) override {
    Ref<ItemPizza> pizza = ItemAt<ItemPizza>(point);
    if (!pizza) return;
    if (pizza == _correctPizza) {
      StartRoutine(RoundFinishSequence());
      return;
    }
    pizza->PlayWrongAnimation();
    Mistake();
  }

  Routine RoundFinishSequence() {
    const MorePizzasTD& td = _tweaker;
    CloseRound();
    onCorrectAction();
    _correctPizza->SetCorrect();
    for (auto& pizza : _availablePizzasList)
      pizza->CountText->SetData(std::to_string(pizza->Toppings->Count()), pizza == _correctPizza);
    const Ref<ItemPizza>& other = _availablePizzasList[_correctPizza == _availablePizzasList[0] ? 1 : 0];
    Speak(PraiseWithReason(_correctPizza->Toppings->Count(), other->Toppings->Count()));
    Sounds::Play(td.RFSuccessSound);
    co_await Seconds(td.RFDelayAfterSuccessSound);
    co_await _speech;
    Vec3 place = _correctPizza->Position();
    Feed(_guest, _correctPizza);
    Sounds::Play(td.RFPizzaIngredientAnimationSound);
    _availablePizzasList[0]->Toppings->Hide(td.RFPizzaIngredientAnimationDuration);
    _availablePizzasList[1]->Toppings->Hide(td.RFPizzaIngredientAnimationDelay);
    co_await Seconds(td.RFDelayAfterPizzaAnimations);
    Sounds::Play(td.RFPizzaAnimationSound);
    for (auto& pizza : _availablePizzasList) {
      Tween::Scale(pizza, 0.0f, td.RFPizzaAnimationDuration);
      pizza->CountText->Hide();
    }
    co_await Seconds(td.RFDelayAfterPizzaAnimations);
    _correctPizza->SetPosition(place);
    co_await CelebrateWithWellDone(td.RFWellDoneSuccessSound, td.RFDelayAfterWellDoneSound);
  }

  std::optional<Move> NextMove() const override {
    return Move{.from = _correctPizza->Position(), .glow = _correctPizza->_helperGlow};
  }

  std::vector<Ref<ItemPizza>> _availablePizzasList;
  std::vector<Ref<Sprite>> _availableIngredientsList;  // one for each round
  Ref<Puppet> _guest;
  MorePizzasTD _tweaker;
  Ref<ItemPizza> _correctPizza;
  FairDraw<Ref<ItemPizza>> _rightPizza;
};
REGISTER_TYPE(Game_MorePizzas)

}  // namespace lumo::Educational::Maths
