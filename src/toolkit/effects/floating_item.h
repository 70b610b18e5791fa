#pragma once

#include "engine/engine.h"

namespace lumo {

// Swings something for ever, beginning towards a random side. `to` makes the tween to one side, 1 or -1, in so many
// seconds; `seconds` is the time from side to side.
void SwingForEver(const Ref<Transform>& moved, float seconds, Ease ease,
                  std::function<Tween(float side, float seconds)> to);

// Swings it along x and along y about `rest` in its parent, each way with its own reach and time.
void DriftForEver(const Ref<Transform>& moved, Vec2 rest, Vec2 reach, Vec2 seconds, Ease easeX = Ease::InOutQuad,
                  Ease easeY = Ease::Linear);

// Keeps a picture drifting about its resting point: clouds, bubbles, toys on water.
class FloatingItem : public Component {
  FIELDS(Component, _visual, _localPivotTrans, xOffset, timingX, yOffset, timingY, _xAxisEase, _yAxisEase)
  float xOffset = 0.2f, yOffset = 0.2f;  // to each side, 0 to 1
  float timingX = 2, timingY = 1.5f;     // seconds from side to side, 0.5 to 5

  void Init();
  void StartFloatingInTheAir();
  void StartFloatingInTheAir(float xoffset, float xtiming, float yoffset, float ytiming, Ease xease, Ease yease);
  void StopFloatingInTheAir(bool moveToPos);  // back to its resting point, or where it is

 private:
  Ref<Transform> _visual;
  Ref<Transform> _localPivotTrans;  // the resting point; else where the picture is at Init
  Ease _xAxisEase = Ease::InOutQuad, _yAxisEase = Ease::Linear;
  Vec3 _localPivot;
};

class FloatingItemsContainer : public Component {
  FIELDS(Component, _items)
  METHODS(Component, Init, StartFloating, StopFloating)
  const std::vector<Ref<FloatingItem>>& Items() const { return _items; }
  void Init();
  void StartFloating();  // one after the other, so that they don't move in step
  void StopFloating();

 private:
  Routine StartOneByOne();
  std::vector<Ref<FloatingItem>> _items;
  RoutineHandle _start;
};

class GlobalBehaviours {
 public:
  // A speech bubble for the length of a spoken line.
  static void PopupTalkBox(const Ref<Transform>& messageBox, float speakDuration);
};

}  // namespace lumo
