#pragma once

#include "framework/core/analytics/game_parameters.h"

namespace lumo::Puzzles {

// What is counted from the tap on a stand to the return to the map, over any number of animals.
struct Animals_Analytics {
  static constexpr int kPuzzlesInARun = 6;

  void IncreaseStreaks() { ++_streak; }
  void IncreaseMistakes() { ++_mistakes; }
  void IncreaseBallonsShowed(int amount) { _balloonsShowed += amount; }
  void IncreaseBalloonPopped(int amount = 1) { _balloonsPopped += amount; }
  void ResetParams() { *this = {}; }

  GameParameterBuilder GetAnalyticsDataDone() const { return Counts("streak"); }
  GameParameterBuilder GetAnalyticsDataExit(const std::string& state) const {
    int solved = _streak == 0 ? 0 : (_streak - 1) % kPuzzlesInARun + 1;
    return Counts("streaks").Add("completion", static_cast<double>(solved) / kPuzzlesInARun).Add("state", state);
  }

 private:
  GameParameterBuilder Counts(const char* streakName) const {
    double popped = _balloonsShowed ? static_cast<double>(_balloonsPopped) / _balloonsShowed : 0;
    return GameParameterBuilder().Add(streakName, _streak).Add("mistakes", _mistakes).Add("balloons_popped", popped);
  }

  int _streak = 0, _mistakes = 0, _balloonsShowed = 0, _balloonsPopped = 0;
};

}  // namespace lumo::Puzzles
