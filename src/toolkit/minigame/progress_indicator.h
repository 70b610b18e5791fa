#pragma once

#include "engine/engine.h"

namespace lumo {

// One point of the row: lit or not.
class IndicatorElement : public Component {
  FIELDS(Component, GO_Active, GO_Passive)
  Ref<SceneObject> GO_Active, GO_Passive;
  void Activate(bool bl);
};

// The rounds of a game as a row of points.
class ProgressIndicator : public Component {
  FIELDS(Component, arrayElements)
  std::vector<Ref<IndicatorElement>> arrayElements;  // as many as it can ever show

  void SetTotalCount(int count, bool anim);
  void AddPoint();
  bool Win() const { return _index == _count; }
  int Count() const { return _count; }
  int AddedCount() const { return _index; }

 protected:
  Routine ShowPoints();
  float _pause = 0.05f;  // between two points that come up

 private:
  int _index = 0, _count = 0;
};

// Sets itself up whenever it is shown.
class ProgressIndicatorSimple : public ProgressIndicator {
  FIELDS(ProgressIndicator, count)
  int count = 0;
  ProgressIndicatorSimple() { _pause = 0.03f; }
  void SetTotoalCount(int newCount, bool anim) { SetTotalCount(count = newCount, anim); }
  void OnEnable() override { SetTotalCount(count, true); }
};

}  // namespace lumo
