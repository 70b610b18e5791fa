#include "engine/time/time.h"

#include <time.h>

#include <algorithm>
#include <chrono>
#include <fstream>

#include "engine/scene/world.h"

namespace lumo {

namespace {

using Clock = std::chrono::steady_clock;

struct Clocks {
  double now = 0, real = 0;
  double delta = 0, unscaledDelta = 0;
  float scale = 1;
  int64_t frame = 0;
  bool stepped = false;
  Clock::time_point start;
} clocks;

constexpr double kLongestFrame = 0.1;  // a hitch must not throw things across the screen

}  // namespace

double Time::Now() { return clocks.now; }
float Time::Delta() { return static_cast<float>(clocks.delta); }
float Time::UnscaledDelta() { return static_cast<float>(clocks.unscaledDelta); }
int64_t Time::Frame() { return clocks.frame; }
float Time::Scale() { return clocks.scale; }
void Time::SetScale(float scale) { clocks.scale = std::max(scale, 0.0f); }

double Time::Real() {
  return clocks.stepped ? clocks.real : std::chrono::duration<double>(Clock::now() - clocks.start).count();
}

double Time::Unix() {
  constexpr double kFirstDate = 1735732800;  // noon of 2025-01-01, UTC
  if (clocks.stepped) return kFirstDate + clocks.real;
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

double Time::SinceBoot() {
  if (clocks.stepped) return clocks.real;
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

std::string Time::BootId() {
  std::string id = "stepped";
  if (!clocks.stepped) std::getline(std::ifstream("/proc/sys/kernel/random/boot_id"), id);
  return id;
}

void StartClock(bool stepped) {
  clocks = {};
  clocks.stepped = stepped;
  clocks.start = Clock::now();
}

void AdvanceClock(double seconds) {
  clocks.real += seconds;
  clocks.unscaledDelta = std::min(seconds, kLongestFrame);
  clocks.delta = clocks.unscaledDelta * clocks.scale;
  clocks.now += clocks.delta;
  ++clocks.frame;
}

}  // namespace lumo
