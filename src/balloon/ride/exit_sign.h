#pragma once

#include "framework/ui/buttons/exit_buttons.h"

namespace lumo::BalloonAdventure {

// The way out of a ride takes two taps within a second, so that a finger that is after a balloon doesn't end it.
class ExitSystem2 : public AbstractExitButton {
  FIELDS(AbstractExitButton, SR_Back, Text_Instruction, TR_X, TR_Hand, buttonCollider2D)
  static constexpr int kOrder = -1;  // sees a balloon before the tap has popped it
  void Show() override;
  void OnUpdate() override;

 private:
  enum class State { Idle, FirstPress, Armed, SecondPress };
  void Press(Vec2 point);
  void Release();
  void ScaleMark(float to);
  void FadeInstruction(float to);
  void ShowTwoTaps(bool show);

  Ref<SpriteRenderer> SR_Back;
  Ref<Label> Text_Instruction;
  Ref<Transform> TR_X, TR_Hand;
  Ref<Collider> buttonCollider2D;
  State _state = State::Idle;
  double _firstPress = 0;
};

// The one that slides makes no sound.
class ExitSystem : public lumo::ExitSystem {
  FIELDS(lumo::ExitSystem)

 protected:
  void Exit() override { ExitEvent().Raise(); }
};

}  // namespace lumo::BalloonAdventure
