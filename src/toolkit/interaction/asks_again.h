#pragma once

#include "toolkit/minigame/child_helper.h"

namespace lumo {

// Where a child chooses: who waits without a touch hears again what to do.
class AsksAgain : public Component {
 public:
  static Ref<AsksAgain> Of(const Ref<SceneObject>& choice, std::vector<std::string> questions);  // in turn
  // And the hand taps one of the things, unless something lies over it: then a grown-up is busy there.
  void PointWith(const Ref<ChildHelper>& hand, std::function<Ref<Transform>()> findThing);
  void OnEnable() override { StartAnew(); }
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void StartAnew();
  void Ask();
  void Point();

  std::vector<std::string> _questions;
  size_t _next = 0;
  float _untouched = 0;  // seconds
  Ref<ChildHelper> _hand;
  std::function<Ref<Transform>()> _findThing;
};

}  // namespace lumo
