#include "engine/window/frame_pace.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace lumo {

int RefreshesOfAFrame(double refresh) {
  constexpr double kLongest = 1 / 59.0;
  int count = 1;
  while (2 * count * refresh <= kLongest) count *= 2;
  return count;
}

bool FramePace::IsTooSlow(double now) {
  const bool isLate = refresh_ > 0 && now - began_ > RefreshesOfAFrame(refresh_) * refresh_;
  return std::exchange(wasLate_, isLate) && isLate;
}

NextFrameTimes FramePace::AfterRefresh(double now, int refreshesASecond) {
  constexpr double kHitch = 0.1, kPull = 0.1, kLearn = 0.0025;
  const double since = now - began_;
  if (std::exchange(refreshesASecond_, refreshesASecond) != refreshesASecond) {
    refresh_ = 1.0 / refreshesASecond;
    isInStep_ = false;
  }
  if (!std::exchange(isInStep_, true) || since > kHitch) {
    began_ = now;
    return {0, since};
  }
  const int passed = std::max(1, static_cast<int>(std::lround(since / refresh_)));
  const int wanted = std::max(passed, RefreshesOfAFrame(refresh_));
  const double late = since - passed * refresh_;
  refresh_ += late / passed * kLearn;
  const double length = wanted * refresh_ + late * kPull;  // so that its sum never leaves the true time
  began_ += length;
  return {wanted > passed ? began_ - now : 0, length};
}

// Waking late shortens the next frame's wait. A frame that lasted too long puts off all after it: no burst follows.
NextFrameTimes FramePace::WithoutRefresh(double now) {
  isInStep_ = false;
  const double next = std::max(began_ + 1.0 / 60, now);
  return {next - now, next - std::exchange(began_, next)};
}

void RefreshTrust::Waited(double from, double until, int refreshesASecond) {
  constexpr int kUsual = 60;
  constexpr double kPatience = 0.05, kPause = 10;
  constexpr double kRounded = 1.03;  // 29.97 are told as 30
  lost_ = std::max(0.0, lost_ + until - std::max(from, due_));
  due_ = until + kRounded / std::min(refreshesASecond, kUsual);
  if (lost_ < kPatience) return;
  lost_ = 0;
  resumes_ = until + kPause;
}

}  // namespace lumo
