#pragma once

#include <compare>
#include <optional>

#include "engine/engine.h"

namespace lumo {

enum class DateTimeKind { Unspecified = 0, Utc = 1, Local = 2 };

// A date and a time of day in steps of 100 ns since the year 1.
struct DateTime {
  int64_t ticks = 0;
  DateTimeKind kind = DateTimeKind::Unspecified;

  static constexpr int64_t kTicksPerSecond = 10'000'000;
  static constexpr int64_t kUnixEpoch = 621'355'968'000'000'000;

  static DateTime UtcNow();
  static DateTime Now() { return UtcNow().ToLocal(); }
  static DateTime FromUnix(int64_t seconds) { return {kUnixEpoch + seconds * kTicksPerSecond, DateTimeKind::Utc}; }
  static DateTime At(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                     DateTimeKind kind = DateTimeKind::Unspecified);

  DateTime ToUtc() const;    // an unspecified time counts as local
  DateTime ToLocal() const;  // an unspecified time counts as UTC
  int64_t ToUnix() const;    // whole seconds, rounded down
  DateTime Date() const { return {ticks - ticks % (86400 * kTicksPerSecond), kind}; }
  DateTime PlusSeconds(double seconds) const { return {ticks + static_cast<int64_t>(seconds * kTicksPerSecond), kind}; }
  double SecondsSince(const DateTime& other) const {
    return static_cast<double>(ToUtc().ticks - other.ToUtc().ticks) / kTicksPerSecond;
  }

  // 2026-12-24T18:30:00.0000000 with Z for UTC or the local offset: survives writing and reading unchanged.
  std::string ToText() const;
  static std::optional<DateTime> Parse(std::string_view text);         // exactly that form
  static std::optional<DateTime> ParseLoosely(std::string_view text);  // dates as servers and people write them

  bool operator==(const DateTime&) const = default;
};

}  // namespace lumo
