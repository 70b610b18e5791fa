#pragma once

#include <span>

#include "educational/framework/classic_game.h"
#include "educational/framework/fair_draw.h"
#include "educational/framework/items/sliding_fingers.h"
#include "toolkit/layout/item_sprite_sizer.h"

// Games in which the child counts things by touching them, and pops the balloon that says how many there are.
namespace lumo::Educational {

// Template "CountableObject". Counted, it wears its number.
class CountableObject : public Component {
  FIELDS(Component, _sizer, GO_Number, Text_Number, PS_GlowParticles)
  int Number = 0;  // not counted yet
  Ref<ItemSpriteSizer> _sizer;
  Ref<SceneObject> GO_Number;
  Ref<Label> Text_Number;
  Ref<ItemParticleSystem> PS_GlowParticles;

  void ShowCount(int number);
  void HideCount();
  virtual bool PlayBumpAnimation(float scale, float duration);                    // false while it still bumps
  virtual Ref<Transform> Picture() const { return _sizer->transform->Parent(); }  // without its place, where it sways
  void SetIdle() { Utils::ShakePositionXY(transform, 0.15f, 0.15f, 1.5f, true); }

  // As one of a crowd.
  void SetDefaultVariables() { _startingPosition = Position(); }
  virtual void FlyIn();
  virtual void FlyAway();
  virtual void StepAside() { FlyAway(); }  // it is not of the asked kind
  virtual void Dim(bool dimmed) { _sizer->SR_Sprite->SetAlpha(dimmed ? 0.5f : 1); }
  virtual void MoveToPosition(Vec3 point, float time);
  void PlayJumpAnimation();

 protected:
  static Vec3 FarOff(float least);  // diagonally
  Vec3 _startingPosition;

 private:
  Tween _bump;
};

class CountAndAnswerGame : public ClassicGame {
  FIELDS(ClassicGame, SC_ArrayAnswers)
  std::optional<Move> NextMove() const override;

 protected:
  // Shows the answer among the wrong values, one balloon after the other.
  Routine ShowBalloons(std::vector<int> wrongValues, std::string sound, float delay);
  bool IsAnswer(const Ref<ItemAnswerBalloon>& balloon) const;
  void PopAnswer(const Ref<ItemAnswerBalloon>& balloon);  // closes, counts and reports the round
  void RefuseAnswer(const Ref<ItemAnswerBalloon>& balloon);
  void Count(const Ref<CountableObject>& thing);  // a counted one only says its number again

  std::vector<Ref<ItemAnswerBalloon>> SC_ArrayAnswers;
  int _currentAnswer = 0, _countedSoFar = 0;

 private:
  FairDraw<std::ptrdiff_t> _rightPlace;
};

// ---- one kind among a crowd

struct CountTheInsectsTD {
  std::string InsectClickedBumpAnimationSound = "fx_pop1", SGMoveToLocationSound = "fx_swoosh1";
  std::string SGAnswerSpawnSound = "fx_pop1", RFMoveToCountSound = "fx_cartoonjump1";
  float InsectClickedBumpAnimationDuration = 0.4f, InsectClickedBumpAnimationScale = 0.25f;
  float SGStartDelay = 0.2f, SGDelayAfterMoveToLocation = 1.1f, SGDelayAfterQuestionAudio = 0.6f;
  float SGDelayAfterBubbleShow = 0.6f, SGAnswerSpawnDelay = 0.2f;
  float RFStartDelay = 0.8f, RFBalloonAnimationDuration = 0.3f, RFDelayAfterBalloonSpawnAnimation = 0.6f;
  float RFMoveToPositionAnimationDuration = 0.6f, RFDelayAfterMoveToPositionAnimation = 0.8f;
  float RFDelayAfterCountAudio = 0.1f, RFDelayAfterCountFinished = 1, GFStartDelay = 0.2f,
        GFDelayAfterWellDoneSound = 2;
  RECORD(InsectClickedBumpAnimationSound, SGMoveToLocationSound, SGAnswerSpawnSound, RFMoveToCountSound,
         InsectClickedBumpAnimationDuration, InsectClickedBumpAnimationScale, SGStartDelay, SGDelayAfterMoveToLocation,
         SGDelayAfterQuestionAudio, SGDelayAfterBubbleShow, SGAnswerSpawnDelay, RFStartDelay,
         RFBalloonAnimationDuration, RFDelayAfterBalloonSpawnAnimation, RFMoveToPositionAnimationDuration,
         RFDelayAfterMoveToPositionAnimation, RFDelayAfterCountAudio, RFDelayAfterCountFinished, GFStartDelay,
         GFDelayAfterWellDoneSound)
};

// Two or three less, one or two more, kept within 1 and `largest`; never the answer.
std::vector<int> NearMisses(int answer, int largest);

// A crowd flies in; those of the asked kind are counted, and at the end once more in a row.
class CountInCrowdGame : public CountAndAnswerGame {
  FIELDS(CountAndAnswerGame, _tweaker, _crowd, _countingRow, maxHelperCountdown, helpShowDuration)
  // The hint is a glow on what is to be counted; the hand would give the number away.
  CountInCrowdGame() { _help = {.idle = Help::Idle::Never, .hand = 0}; }
  void Activate(const StartData& startData) override;
  void OnUpdate() override;

 protected:
  struct Round {
    int answer = 1, largestBalloon = 9;
    LumoQuestion question;
    std::string questionLine, nameLine;
  };
  virtual Round DealRound() = 0;  // makes the first `answer` of _crowd the asked kind, and the rest others
  virtual Routine LetQuestionSinkIn(std::string line);  // before the balloons come
  virtual void TouchOther(const Ref<CountableObject>& other) { Sounds::PlayUnlessPlaying("fx_wrong7"); }

  std::vector<Ref<CountableObject>> _crowd;

 private:
  Routine StartGameSequence();
  Routine RoundFinishedSequence();
  Routine CountInARow();
  Routine ShowHelperSequence();
  void PlayQuestionAudio() override;
  bool MayRepeat() const;
  void TouchAt(Vec2 point, int finger);
  void Highlight(bool on);
  std::vector<Mover> ThingsToCount() const override;
  std::span<Ref<CountableObject>> Asked() { return std::span(_crowd).first(static_cast<size_t>(_currentAnswer)); }
  std::span<Ref<CountableObject>> Others() { return std::span(_crowd).subspan(static_cast<size_t>(_currentAnswer)); }

  CountTheInsectsTD _tweaker;
  Ref<Transform> _countingRow;  // its middle
  float maxHelperCountdown = 10, helpShowDuration = 3;
  Round _round;
  float _currentHelperCountdown = 0;
  SlidingFingers _fingers;
};

}  // namespace lumo::Educational
