#pragma once

#include "educational/framework/classic_game.h"

namespace lumo::Educational::Maths {

struct BalloonVariation {
  Ref<Sprite> sprite;
  Color color;  // of its shreds
  RECORD(sprite, color)
};

// Template "MathBalloon": a drifting balloon. Popped, it lets its symbol fly to the question.
class ItemMathBalloon : public Component {
  FIELDS(Component, SC_HelperGlow, Text_Number, SR_WrongStroke, SC_SuccessParticles, PS_ExplosionParticles,
         successAnimationTime, SR_Visuals, arrayVisualVariations, paintNumber)
  bool isPopped = false;
  Event<std::string> onPop;

  void SetDefaultVariables();  // once, in Activate: every round starts from here
  void SetData(const std::string& symbol);
  const std::string& Symbol() const { return _symbol; }
  void Pop(const Ref<Transform>& targetPosition, float fontSize);
  void PopVisuals();
  void PlayWrongAnimation();
  void FlyAway(float time);

  Ref<HelperGlow> SC_HelperGlow;
  Ref<Label> Text_Number;
  Ref<SpriteRenderer> SR_WrongStroke, SR_Visuals;
  Ref<ItemParticleSystem> SC_SuccessParticles;
  Ref<ParticleSystem> PS_ExplosionParticles;
  float successAnimationTime = 0.7f;
  std::vector<BalloonVariation> arrayVisualVariations;
  bool paintNumber = false;  // the symbol gets a colour, and the balloon keeps its picture

 protected:
  void FloatAtHome(const std::string& symbol);  // whole and touchable again, from whatever state
  void Burst();
  void PlaySuccessAt(Vec3 position);
  Routine MoveBalloon();

  Ref<Collider> _collider;
  std::string _symbol;
  float _textFontSize = 1, _driftStrength = 1;
  Vec3 _startingPosition, _textStartingPosition;
};

// Games in which all balloons with the asked symbol are to be popped. A round sets _generatedNumbers and _correctCount.
class BalloonPickGame : public ClassicGame {
  FIELDS(ClassicGame, arrayMathBalloons, Text_GreatJob)
  std::optional<Move> NextMove() const override;
  void RepeatQuestion() override;
  bool AsksAgainAtOnce() const override { return !Sounds::IsPlaying(AskedLine()); }  // it waits behind the instruction

 protected:
  virtual std::string AskedLine() const = 0;  // names what is asked for
  virtual bool IsAsked(const Ref<ItemMathBalloon>& balloon) const = 0;
  virtual void PopBalloon(const Ref<ItemMathBalloon>& balloon) = 0;
  virtual Routine RoundFinishedSequence() = 0;  // the round is closed, counted and reported by then
  void ProcessClick(Vec2 point) override;
  void ShowGreatJob(float duration);

  std::vector<Ref<ItemMathBalloon>> arrayMathBalloons;
  Ref<Label> Text_GreatJob;
  int _generatedNumbers = 1, _correctCount = 0;  // right balloons of this round, and those popped
  bool _mistakeResetsHelper = true;
};

}  // namespace lumo::Educational::Maths
