#pragma once

#include "framework/core/date_time.h"

namespace lumo {

// Counts launches and the days on which the app was used.
class ApplicationSessionInfo {
 public:
  static inline int64_t SessionCount = 0;  // earlier launches
  static inline bool IsFistSession = false;
  static inline int PlayedDayCount = 0;  // launches on a later day than the one before
  static inline DateTime LastSessionStartLocalDate;

  static void OnSessionStarts();  // runs at each launch, before the first scene
  static void SaveUpdates() { Preferences::Save(); }
};

}  // namespace lumo
