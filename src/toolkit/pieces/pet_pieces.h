#pragma once

#include "engine/engine.h"

namespace lumo {

// A pet gets dirty, one layer after the other, until it is washed.
class ManagerDirt : public Component {
  FIELDS(Component, ID_arrayDirt)
  METHODS(Component, Check, SetDirtAll)
  std::vector<Ref<SpriteRenderer>> ID_arrayDirt;  // in the order in which they appear
  Callback<bool> OnDirtyAction;                   // true: all dirty; false: clean

  void Init();
  void SetDirt(float time);                 // the next layer
  void UnsetDirt(float alpha, float time);  // washing; at 0.1 or less it is clean
  void SetDirtAll();
  void Check();
  void SetDirtParent();                          // takes the layers back from where a game has put them, and hides them
  void SetDirtNewScene(int index, float alpha);  // as it was saved
  int GetIndex() const { return _index; }
  float GetAlpha() const { return _alpha; }

 private:
  int Count() const { return static_cast<int>(ID_arrayDirt.size()); }
  int _index = 0;  // layers that show
  float _alpha = 1;
};

// Sounds for frames of the pets' animations.
class AnimationEventHelper : public Component {
  FIELDS(Component, _arrayPiu)
  METHODS(Component, MouseEnterFrame, mouseExitFrame, BallTouch)
  void MouseEnterFrame();
  void mouseExitFrame();
  void BallTouch();

 private:
  std::vector<std::string> _arrayPiu{"fx_piu1", "fx_piu2"};
};

}  // namespace lumo
