#pragma once

#include "framework/core/date_time.h"

namespace lumo {

// Counts launches and the days on which the app was used.
class ApplicationSessionInfo {
 public:
  static inline PerRun<int64_t> SessionCount = 0;  // earlier launches
  static inline PerRun<bool> IsFistSession = false;
  static inline PerRun<int> PlayedDayCount = 0;  // launches on a later day than the one before
  static inline PerRun<DateTime> LastSessionStartLocalDate;

  static void OnSessionStarts();  // runs at each launch, before the first scene
  static void SaveUpdates() { Preferences::Save(); }
};

}  // namespace lumo
