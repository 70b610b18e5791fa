/*
 * Cycles the dots through one, two, three and none shown, in an endless sequence that Stop ends.
 */
#include "framework/unused/loading_dots.h"

namespace lumo {

REGISTER_TYPE(LoadingDots)

void LoadingDots::ShowDots(size_t count) {
  for (size_t i = 0; i < arrayDots.size(); ++i) arrayDots[i]->SetActive(i < count);
}

void LoadingDots::Play() {
  // Kills the former sequence while _s still refers to it.
  Stop();
  Sequence steps;
  for (size_t count : {1, 2, 3, 0}) {
    steps.AppendCallback(this, [this, count] { ShowDots(count); });
    steps.AppendInterval(speed);
  }
  steps.SetLoops(-1).SetTarget(this);
  _s = steps;
}

void LoadingDots::Stop() {
  _s.Kill();
  ShowDots(0);
}

}  // namespace lumo
