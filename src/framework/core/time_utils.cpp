#include "framework/core/time_utils.h"

#include <cstdio>

namespace lumo {

bool TimeUtils::TryLoadTime(std::string_view timeString, DateTime& time) {
  auto parsed = DateTime::Parse(timeString);
  time = parsed ? *parsed : DateTime::Now();
  return parsed.has_value();
}

SDateTime SDateTime::FromString(const std::string& timeString, DateTimeKind dateTimeKind) {
  auto parsed = lumo::DateTime::ParseLoosely(timeString);
  if (!parsed) Log::Error("Unable To parse " + timeString + " To DateTime");
  return lumo::DateTime{parsed ? parsed->ticks : 0, dateTimeKind};
}

SDateTime SDateTime::FromLong(int64_t timeSinceEpoch, DateTimeKind dateTimeKind) {
  auto time = lumo::DateTime::FromUnix(timeSinceEpoch);
  return dateTimeKind == DateTimeKind::Local ? time.ToLocal() : time;
}

std::string SDateTime::ToString() const {
  std::string text = _dateTime.ToText().substr(0, 19);
  text[10] = ' ';
  return text;
}

int SDateTime::CompareTo(const SDateTime& other) const {
  int64_t mine = _dateTime.ToUtc().ticks, theirs = other._dateTime.ToUtc().ticks;
  return mine < theirs ? -1 : mine > theirs;
}

void SDateTime::OnBeforeSerialize() {
  _timeSinceEpoch = _dateTime.ToUnix();
  _kind = static_cast<int>(_dateTime.kind);
}

void SDateTime::OnAfterDeserialize() {
  _dateTime = lumo::DateTime::FromUnix(_timeSinceEpoch);
  if (Kind() != DateTimeKind::Utc) _dateTime = _dateTime.ToLocal();
}

STimeSpan STimeSpan::FromDouble(double timeSeconds) {
  STimeSpan span;
  span._timeSpanInSeconds = timeSeconds;
  return span;
}

STimeSpan STimeSpan::FromString(const std::string& timeString) {
  const char* text = timeString.c_str();
  bool isNegative = *text == '-';
  text += isNegative;
  int days = 0, hours = 0, minutes = 0, used = 0;
  double seconds = 0;
  if (std::sscanf(text, "%d.%d:%d%n", &days, &hours, &minutes, &used) != 3) {
    days = 0;
    if (std::sscanf(text, "%d:%d%n", &hours, &minutes, &used) != 2) used = 0;
  }
  int secondLength = 0;
  if (used && text[used] == ':' && std::sscanf(text + used, ":%lf%n", &seconds, &secondLength) == 1) used += secondLength;
  if (!used || text[used] != 0 || hours > 23 || minutes > 59 || seconds >= 60) {
    Log::Error("Unable To parse " + timeString + " To timeSpan");
    return Zero();
  }
  double total = ((days * 24.0 + hours) * 60 + minutes) * 60 + seconds;
  return FromDouble(isNegative ? -total : total);
}

std::string STimeSpan::ToString() const {
  int64_t seconds = static_cast<int64_t>(std::abs(_timeSpanInSeconds));
  char text[48];
  std::snprintf(text, sizeof text, "%02d:%02d:%02d", static_cast<int>(seconds / 3600 % 24), static_cast<int>(seconds / 60 % 60),
                static_cast<int>(seconds % 60));
  std::string days = seconds >= 86400 ? std::to_string(seconds / 86400) + "." : "";
  return (_timeSpanInSeconds < 0 ? "-" : "") + days + text;
}

}  // namespace lumo
