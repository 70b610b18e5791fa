#pragma once

namespace lumo {

// When the next frame begins, and for how much time it stands. All in seconds.
struct NextFrameTimes {
  double wait = 0, length = 0;
};

// A frame has every second or fourth refresh of a fast monitor, but there are no fewer than 60 a second; 119.88 Hz has
// two of 59.94. Asked with the seconds of one.
int RefreshesOfAFrame(double refresh);

// In step with a monitor, a frame stands for its refreshes: a thread wakes now early, now late, and that would show in
// all that glides. Without one there are 60 frames a second.
class FramePace {
 public:
  explicit FramePace(double now) : began_(now) {}
  NextFrameTimes AfterRefresh(double now, int refreshesASecond);  // one was noticed now
  NextFrameTimes WithoutRefresh(double now);
  // Asked once a frame, when it is done. Where each takes longer than its refresh, waiting as well would halve them.
  bool IsTooSlow(double now);

 private:
  double began_;        // the last frame
  double refresh_ = 0;  // how long one lasts, as measured
  int refreshesASecond_ = 0;
  bool isInStep_ = false, wasLate_ = false;
};

// X tells refreshes as its driver does, and some drivers make them up. Who waits for those may not show fewer pictures
// than a clock would.
class RefreshTrust {
 public:
  bool IsWorthWaiting(double now) const { return now >= resumes_; }
  // From when a frame was done until the next refresh was told, or nobody waited any more.
  void Waited(double from, double until, int refreshesASecond);

 private:
  double due_ = 0;   // the next refresh, by the clock
  double lost_ = 0;  // waited beyond that
  double resumes_ = 0;
};

}  // namespace lumo
