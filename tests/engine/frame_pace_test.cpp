#include "engine/window/frame_pace.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/random.h"

namespace lumo {

// Plays a monitor and a thread that wakes up to two milliseconds late.
struct Monitor {
  double rate;  // refreshes a second
  int told;     // as the desktop rounds them
  double work = 0.003;

  int Refreshes(double until) const { return static_cast<int>(std::ceil(until * rate)); }
};

TEST(FramePace, EachPictureStandsForAsManyRefreshes) {
  struct Case {
    Monitor monitor;
    int refreshes;  // of a picture
  };
  for (auto& [monitor, refreshes] : std::vector<Case>{{{60, 60}, 1},
                                                      {{59.94, 60}, 1},
                                                      {{62.5, 60}, 1},
                                                      {{30, 30}, 1},
                                                      {{74.97, 75}, 1},
                                                      {{90, 90}, 1},
                                                      {{100, 100}, 1},
                                                      {{119.88, 120}, 2},
                                                      {{144, 144}, 2},
                                                      {{144, 144, 0.009}, 2},
                                                      {{240, 240, 0.002}, 4},
                                                      {{75, 60}, 1}}) {
    SCOPED_TRACE(monitor.rate);
    RandomGenerator random(1);
    FramePace pace(0);
    double now = 0, passed = 0;
    int seen = 0;
    for (int frame = 0; frame < 1200; ++frame) {
      const int taken = monitor.Refreshes(now + monitor.work);
      now = taken / monitor.rate + random.Range(0.0f, 0.002f);
      const NextFrameTimes next = pace.AfterRefresh(now, monitor.told);
      now += next.wait;
      passed += next.length;
      const int before = std::exchange(seen, monitor.Refreshes(now + monitor.work));
      if (frame < 300) continue;  // it learns
      EXPECT_EQ(seen - before, refreshes) << frame;
      EXPECT_NEAR(next.length * monitor.rate, refreshes, 0.03 * refreshes) << frame;
      EXPECT_NEAR(passed, now, 0.003) << frame;
    }
  }
}

// Plays X, where a frame's refresh is asked for by its number, before the work.
TEST(FramePace, APictureOfAFastMonitorAwaitsItsOwnRefresh) {
  for (const Monitor& monitor : {Monitor{60, 60}, {119.88, 120}, {144, 144}, {240, 240, 0.002}}) {
    SCOPED_TRACE(monitor.rate);
    const int refreshes = RefreshesOfAFrame(1.0 / monitor.told);
    FramePace pace(0);
    double now = 0;
    for (int last = 0, seen = 0, frame = 0; frame < 600; ++frame) {
      last = std::max(last + refreshes, static_cast<int>(now * monitor.rate));
      now = std::max(now, last / monitor.rate);
      now += pace.AfterRefresh(now, monitor.told).wait + monitor.work;
      const int before = std::exchange(seen, monitor.Refreshes(now));
      if (frame > 0) EXPECT_EQ(seen - before, refreshes) << frame;
    }
  }
}

TEST(FramePace, AFrameThatTakesLongerThanARefreshWaitsForNone) {
  constexpr double kRefresh = 1.0 / 60, kWork = 1.2 / 60;
  FramePace pace(0);
  double now = 0, passed = 0;
  int frames = 0;
  for (; now < 10; ++frames) {
    now += kWork;
    const bool waits = !pace.IsTooSlow(now);
    if (waits) now = std::ceil(now / kRefresh) * kRefresh;
    passed += (waits ? pace.AfterRefresh(now, 60) : pace.WithoutRefresh(now)).length;
  }
  EXPECT_GT(frames, 490) << "not 30 a second";
  EXPECT_NEAR(passed, now, kRefresh);
}

// Plays a minute with a driver that tells refreshes as it likes.
TEST(FramePace, MadeUpRefreshesCostNoPictures) {
  struct Case {
    double rate;  // at which they come
    int told, pictures;
    bool isTrusted;
  };
  for (auto& [rate, told, pictures, isTrusted] : {Case{1, 60, 58, false},
                                                  {40, 60, 58, false},
                                                  {50, 144, 58, false},
                                                  {240, 60, 58, true},
                                                  {59.94, 60, 59, true},
                                                  {50, 50, 49, true},
                                                  {29.97, 30, 29, true},
                                                  {23.976, 24, 23, true}}) {
    SCOPED_TRACE(rate);
    constexpr double kMinute = 60, kWork = 0.01, kLongestWait = 0.05;
    RandomGenerator random(1);
    FramePace pace(0);
    RefreshTrust trust;
    double now = 0, asked = 0;
    int frames = 0, unasked = 0;
    for (; now < kMinute; ++frames) {
      const double done = now += kWork;
      bool hasCome = false;
      if (trust.IsWorthWaiting(done)) {
        const double next = std::floor(asked * rate + 1) / rate, latest = asked + kLongestWait;
        hasCome = next < latest;
        asked = now = std::max(done, std::min(next, latest)) + random.Range(0.0f, 0.002f);
        trust.Waited(done, now, told);
      } else {
        ++unasked;
      }
      now += (hasCome ? pace.AfterRefresh(now, told) : pace.WithoutRefresh(now)).wait;
    }
    EXPECT_GE(frames, pictures * kMinute);
    EXPECT_EQ(unasked == 0, isTrusted);
  }
}

TEST(FramePace, WithoutAMonitorThereAreSixtyASecondAndNoBurstAfterALongOne) {
  FramePace pace(0);
  EXPECT_NEAR(pace.WithoutRefresh(0.004).wait, 1 / 60.0 - 0.004, 1e-9);
  EXPECT_NEAR(pace.WithoutRefresh(0.018).length, 1 / 60.0, 1e-9) << "it woke late";
  const NextFrameTimes after = pace.WithoutRefresh(1);
  EXPECT_EQ(after.wait, 0);
  EXPECT_NEAR(after.length, 1 - 2 / 60.0, 1e-9);
  EXPECT_NEAR(pace.WithoutRefresh(1.002).wait, 1 / 60.0 - 0.002, 1e-9);
}

}  // namespace lumo
