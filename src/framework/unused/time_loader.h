#pragma once

#include "framework/core/time_utils.h"

namespace lumo {

// Times under preference keys.
class TimeLoader {
 public:
  static void SaveCurrentTime(const std::string& id) { SaveTime(id, DateTime::Now()); }
  static void SaveTime(const std::string& id, const DateTime& time) {
    Preferences::SetString(id, TimeUtils::TimeToString(time));
  }
  static bool TryLoadTime(const std::string& id, DateTime& time) {
    return TimeUtils::TryLoadTime(Preferences::GetString(id), time);
  }
};

}  // namespace lumo
