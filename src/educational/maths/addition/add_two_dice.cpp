/*
 * Plays rounds in which two dice give the sum and a racer hops to the stone with that number. The
 * order of _diceDataList carries the roll: DrawSum shuffles it, and ShowSum and Tumble read the
 * faces from its front, so nothing may reorder it in between. _reached gains an entry with each
 * answer, and its size tells whose turn it is. After the last round ClearRound sends all who ran
 * to the cup.
 */
#include "educational/maths/addition/sum_game.h"
#include "toolkit/effects/effects.h"

namespace lumo::Educational::Maths {

struct DiceData {
  Ref<Sprite> DiceImage;
  int DiceValue = 0;
  RECORD(DiceImage, DiceValue)
};

// Two dice with different faces are rolled for each round, and an animal hops as many stones as they show.
class Game_AddTwoDice : public SumGame {
  FIELDS(SumGame, _dice, _diceDataList, _fullQuestion, _stones, _racers, _cup, SGQuestionAnimationDuration,
         SGQuestionAnimationSound, SGDiceAnimationDurtation, SGDiceAnimationSound, SGDiceRotationAngle,
         RFQuestionMarkAnimation, RFTextMoveAnimationTime)
  Game_AddTwoDice() { ReportOnlyWhenOpen(); }

 private:
  Sum DrawSum() override {
    // Taking the first two entries of a shuffled list means that no entry is drawn twice in a
    // round.
    Utils::Shuffle(_diceDataList);
    return {_diceDataList.at(0).DiceValue, _diceDataList.at(1).DiceValue};
  }

  Routine ShowSum() override {
    Tween::Scale(_questionMark, 1, RFQuestionMarkAnimation);
    for (size_t i = 0; i < _dice.size(); ++i) _dice[i]->sprite = _diceDataList.at(i).DiceImage;
    // The question stays up between rounds, so it pops up just once, and the first dice come with
    // it unrolled.
    if (_roundsPlayed == 0) {
      Pop(_fullQuestion, 1, SGQuestionAnimationDuration, SGQuestionAnimationSound);
      co_return;
    }
    Sounds::Play(SGDiceAnimationSound);
    // The default of -720 degrees is two whole turns, so the dice end upright.
    for (auto& die : _dice) Tween::Rotate(die, {0, 0, SGDiceRotationAngle}, SGDiceAnimationDurtation, TurnMode::Add);
    StartRoutine(Tumble());
  }

  // Other faces flash by while the dice roll.
  Routine Tumble() {
    constexpr int kFaces = 6;
    // Counting down to 0 ends the tumble on entry i for die i, the faces of the sum. Five waits of
    // 0.7 / 6 * 0.8 s take about 0.47 s, so the right faces show before the roll of 0.7 s is over.
    for (int face = kFaces - 1; face >= 0; --face) {
      for (size_t i = 0; i < _dice.size(); ++i) {
        size_t shown = (i + static_cast<size_t>(face)) % _diceDataList.size();
        _dice[i]->sprite = _diceDataList[shown].DiceImage;
      }
      if (face > 0) co_await Seconds(SGDiceAnimationDurtation / kFaces * 0.8f);
    }
  }

  void ShowAnswer() override {
    _currentAnswer->StartWinNumberAnimationSequence(RFTextMoveAnimationTime, 0, nullptr, _questionMark);
    Tween::Scale(_questionMark, 0.0f, RFQuestionMarkAnimation);
    Race();
  }

  // Where somebody sits already, two sit side by side.
  void Race() {
    constexpr float kHop = 0.11f, kAside = 0.6f, kMove = 0.3f;
    const int goal = _sum.Result();
    Vec3 seat;
    for (size_t i = 0; i < _reached.size(); ++i) {
      if (_reached[i] != goal) continue;
      // With one racer already on stone 7, that one shifts 0.6 to the left and the newcomer lands
      // 0.6 to the right of the middle.
      Tween::MoveX(_racers[i], -kAside, kMove).SetRelative();
      seat.x = kAside;
    }
    // This must come after the loop, or the newcomer would meet itself, and before Racer(), which
    // counts the entries.
    _reached.push_back(goal);
    PopUp(Racer(), 0.15f);
    Sequence run;
    for (int stone = 1; stone <= goal; ++stone) {
      Vec3 place = _stones.at(static_cast<size_t>(stone) - 1)->Position() + (stone == goal ? seat : Vec3());
      run.Append(Tween::Jump(Racer(), place, {.power = 0.5f, .duration = kHop}));
      // The note follows its hop, so it sounds on landing; the stone is captured by value because
      // the callback runs after the loop.
      run.AppendCallback([stone] { Sounds::Play(Sounds::Note(static_cast<size_t>(stone) - 1)); });
    }
    run.SetTarget(Racer());
  }
  const Ref<Transform>& Racer() const { return _racers.at(_reached.size() - 1); }

  // All of them climb onto the podium, round the cup.
  void Cheer() {
    constexpr float kTime = 0.6f, kLarge = 1.95f, kPause = 0.08f;
    // One place for each racer, from left to right; at() throws if there are more than four.
    constexpr std::array<Vec2, 4> kBesideTheCup{{{-7.3f, -2.6f}, {-3.8f, -1.3f}, {3.8f, -1.3f}, {7.3f, -2.6f}}};
    for (auto& stone : _stones) Tween::Scale(stone, 0.0f, kTime);
    Pop(_cup, 1, 0.4f, "fx_successhigh2");
    for (size_t i = 0; i < _reached.size(); ++i) {
      const float delay = kPause * static_cast<float>(i);
      const Vec3 place = _cup->Position() + Vec3(kBesideTheCup.at(i));
      Tween::Jump(_racers[i], place, {.power = 1.5f, .duration = kTime}).SetDelay(delay);
      Tween::Scale(_racers[i], kLarge, kTime).SetDelay(delay);
    }
  }

  Routine ClearRound() override {
    co_await HideCards();
    if (RoundsRemain()) co_return;
    Pop(_fullQuestion, 0, _tweaker.SGCardAnimationDuration, _tweaker.SGCardAnimationSound);
    co_await Seconds(_tweaker.SGCardAnimationDuration);
    Cheer();
  }

  std::vector<Ref<SpriteRenderer>> _dice;
  std::vector<DiceData> _diceDataList;
  Ref<Transform> _fullQuestion, _cup;
  std::vector<Ref<Transform>> _stones, _racers;  // a racer for each round
  std::vector<int> _reached;                     // how far they came
  Ref<AudioClip> SGQuestionAnimationSound, SGDiceAnimationSound;
  float SGQuestionAnimationDuration = 0.5f, SGDiceAnimationDurtation = 0.7f, SGDiceRotationAngle = -720;
  float RFQuestionMarkAnimation = 0.3f, RFTextMoveAnimationTime = 0.45f;
};
REGISTER_TYPE(Game_AddTwoDice)

}  // namespace lumo::Educational::Maths
