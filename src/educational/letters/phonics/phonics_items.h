#pragma once

#include "educational/framework/tap_items.h"

// Things of the phonics games.
namespace lumo::Educational::Letters {

// Lets bubbles rise, one after the other.
class BubbleGenerator : public Component {
  FIELDS(Component, _bubbleItemsList, _colorsData, _bubbleYMaxValue)
  Event<Ref<TapBubbleItem>> onBubbleRisen;  // the game gives it its next letter
  std::vector<Ref<TapBubbleItem>> _bubbleItemsList;
  Ref<ColorDataContainer> _colorsData;
  float _bubbleYMaxValue = 15;

  void StartMoving(float delay, float bubbleMoveTime);
  void StopMoving() { StopRoutines(); }  // those in the air rise on
  void ResetBubble(const Ref<TapBubbleItem>& bubble);

 private:
  Routine Stream(float delay, float bubbleMoveTime);
  void ReleaseOne(float bubbleMoveTime);
  void EndRise(const Ref<TapBubbleItem>& bubble);
};

class WaterBowl : public Component {
  FIELDS(Component, _waterContent)
  Ref<Transform> _waterContent;

  void MoveUpWater(float animationDuration);
  void LowerWater(float duration);  // somebody drinks
  void ResetWaterLocalPosition() { _waterContent->SetLocalPosition(_waterInitialPosition); }
  void OnWake() override { _waterInitialPosition = _waterContent->LocalPosition(); }

 private:
  Vec3 _waterInitialPosition;
};

// A flying machine.
class TapItem : public EducationalTapItemBase {
 public:
  void FinishAnimation(float targetY, float duration);  // a wrong one flies off
  void LoopTheLoop(float duration);
  void CorrectItemFinishAnimation(float duration, const Sounds::Sound& sound);
  void ResetPosition() override;
};

}  // namespace lumo::Educational::Letters
