/*
 * Plays two tapped animations to their end and checks where position, scale and angles land. One
 * component jumps to a target and, when tapped away from its start, goes back there; the other
 * rises and starts to shake on the way up. Both record their start on the first frame, so the test
 * steps the player before it taps.
 */
#include <gtest/gtest.h>

#include "engine/player/player.h"

// Trials of how a thing should jump or shake, played by tapping it in the scene TweenTrials.

namespace lumo {

class Tester_PizzaCooking : public Component {
  FIELDS(Component, _moveOffset, _jumpStrength, _posTime, _duration, _scaleTimePosOffset, _ease)
  METHODS(Component, Trigger_Tap)

  static void JumpToPizza() { _instance->Jump(); }
  // The latest component to wake takes the slot, and JumpToPizza needs one to have woken.
  void OnWake() override { _instance = this; }
  void OnFirstFrame() override {
    _box = FindObject("box")->transform;
    _position = Position();
    _scale = transform->LocalScale();
    _angles = transform->Angles();
  }
  void Trigger_Tap() { Vec3(Position()) == _position ? Jump() : Restore(); }

 private:
  void Jump() {
    Sequence jump;
    jump.SetTarget(this);
    jump.Append(Tween::MoveY(this, _position.y - _moveOffset, 0.5f).SetEase(Ease::Linear));
    jump.Append(Tween::Jump(this, _box->Position(), {.power = _jumpStrength, .duration = 1}));
    // With the defaults this starts at 0.5 + 1 - 0.4 = 1.1 and ends at 1.6, just after the jump
    // and the turn finish at 1.5.
    jump.Insert(_posTime + _duration - _scaleTimePosOffset, Tween::Scale(this, Vec3{0.54f, 0.7f, 0.54f}, 0.5f));
    jump.Insert(_posTime, Tween::Rotate(this, {0, 0, 360}, _duration, TurnMode::Add).SetEase(_ease));
  }
  void Restore() {
    // Killed first, since a jump still running would go on writing over the restored values.
    Tween::KillTarget(this);
    SetPosition(_position);
    transform->SetLocalScale(_scale);
    transform->SetAngles(_angles);
  }

  static inline Ref<Tester_PizzaCooking> _instance;
  float _moveOffset = 0.5f, _jumpStrength = 3, _posTime = 0.5f, _duration = 1, _scaleTimePosOffset = 0.4f;
  Ease _ease = Ease::InOutQuad;
  Ref<Transform> _box;
  Vec3 _position, _scale, _angles;
};
REGISTER_TYPE(Tester_PizzaCooking)

class BaloonTest : public Component {
  FIELDS(Component, callBackTime, duration, strength, vibrato, randomness)
  METHODS(Component, Trigger_Tap)
  float callBackTime = 0.6f, duration = 0.8f, strength = 20, randomness = 90;
  int vibrato = 10;

  void OnFirstFrame() override { _position = Position(); }
  void Trigger_Tap() {
    SetPosition(_position);
    Sequence rise;
    rise.Append(Tween::Move(this, {0, 2, 0}, 1));
    // By default the shake runs from 0.6 to 1.4, outlasting the rise, and a last 0.1 turns the
    // angles back to zero.
    rise.InsertCallback(callBackTime, this, [this] {
      ShakeOptions shake{.duration = duration, .strength = strength, .vibrato = vibrato, .randomness = randomness};
      Tween::ShakeRotation(this, shake).OnComplete(this, [this] { Tween::Rotate(this, {}, 0.1f); });
    });
  }

 private:
  Vec3 _position;
};
REGISTER_TYPE(BaloonTest)

TEST(TweenTrials, EndWhereTheyShould) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TweenTrials"));
  player.Step(2);
  Ref<Transform> tomato = FindObject("Tomato")->transform, balloon = FindObject("Balloon")->transform;
  player.Tap(tomato);
  player.Tap(balloon);
  player.Wait(0.9f);
  EXPECT_NE(balloon->Angles(), Vec3()) << "it shakes";
  player.Wait(1.5f);
  EXPECT_EQ(Vec2(tomato->Position()), Vec2(5, -4));
  EXPECT_EQ(tomato->LocalScale(), Vec3(0.54f, 0.7f, 0.54f));
  // A full turn may read as just under 360, which DeltaAngle counts as close to 0.
  EXPECT_NEAR(DeltaAngle(tomato->Angles().z, 0), 0, 0.01f);
  EXPECT_EQ(Vec2(balloon->Position()), Vec2(0, 2));
  EXPECT_EQ(balloon->Angles(), Vec3());
  // The tomato is away from its start, so this tap restores it instead of jumping.
  player.Tap(tomato);
  EXPECT_EQ(Vec2(tomato->Position()), Vec2(-4, 3)) << "ready for the next trial";
  Tester_PizzaCooking::JumpToPizza();
  player.Wait(1.6f);
  EXPECT_EQ(Vec2(tomato->Position()), Vec2(5, -4));
}

}  // namespace lumo
