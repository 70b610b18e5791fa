#pragma once

#include "framework/core/date_time.h"

namespace lumo {

class TimeUtils {
 public:
  static int64_t UnixTimeInSeconds() { return static_cast<int64_t>(Time::Unix()); }
  static std::string TimeToString(const DateTime& time) { return time.ToText(); }
  static bool TryLoadTime(std::string_view timeString, DateTime& time);  // the present local time when it can't be read
};

// A date and time that texts and caches can hold. Two within the same second are equal, whatever their kinds.
class SDateTime {
 public:
  SDateTime() : SDateTime(DateTime{0, DateTimeKind::Utc}) {}
  SDateTime(const lumo::DateTime& dateTime)
      : _dateTime(dateTime), _timeSinceEpoch(dateTime.ToUnix()), _kind(static_cast<int>(dateTime.kind)) {}

  static SDateTime FromString(const std::string& timeString, DateTimeKind dateTimeKind);
  static SDateTime FromLong(int64_t timeSinceEpoch, DateTimeKind dateTimeKind);
  static SDateTime UtcNow() { return lumo::DateTime::UtcNow(); }
  static SDateTime UtcMin() { return lumo::DateTime{0, DateTimeKind::Utc}; }  // never set

  DateTimeKind Kind() const { return static_cast<DateTimeKind>(_kind); }
  const lumo::DateTime& Value() const { return _dateTime; }
  int64_t EpochTime() const { return _timeSinceEpoch; }
  std::string ToString() const;
  size_t GetHashCode() const { return std::hash<int64_t>()(_timeSinceEpoch); }
  int CompareTo(const SDateTime& other) const;  // by the instant

  bool operator==(const SDateTime& other) const { return _timeSinceEpoch == other._timeSinceEpoch; }
  bool operator<(const SDateTime& other) const { return CompareTo(other) < 0; }

 private:
  lumo::DateTime _dateTime;
  int64_t _timeSinceEpoch = 0;
  int _kind = 0;
};

class STimeSpan {
 public:
  STimeSpan() = default;
  static STimeSpan FromDouble(double timeSeconds);
  static STimeSpan FromString(const std::string& timeString);  // [-][days.]hours:minutes[:seconds[.fraction]]
  static STimeSpan Zero() { return {}; }

  double timeSpanInSeconds() const { return _timeSpanInSeconds; }
  std::string ToString() const;
  bool operator==(const STimeSpan&) const = default;

 private:
  double _timeSpanInSeconds = 0;
};

// In JSON: a text that holds {"time": Unix seconds, "kind": 0 to 2}. Servers may also send plain seconds or a date.
class SDataTypeCaster {
 public:
  static SDateTime ReadJson(const Data& data, const std::string& path, DateTimeKind kind = DateTimeKind::Local);
  static Data WriteJson(const SDateTime& value);
};

// In JSON: a text that holds the seconds. Servers may also send a number.
class STimeSpanTypeCaster {
 public:
  static STimeSpan ReadJson(const Data& data, const std::string& path);
  static Data WriteJson(const STimeSpan& value) { return Data(Data(value.timeSpanInSeconds()).ToText()); }
};

template <>
struct ValueCodec<SDateTime> {
  static void Read(SDateTime& value, const Data& data, ReadContext& context) {
    value = SDataTypeCaster::ReadJson(data, context.file, value.Kind());
  }
  static Data Write(const SDateTime& value) { return SDataTypeCaster::WriteJson(value); }
  static void Copy(SDateTime& to, const SDateTime& from, const CopyContext&) { to = from; }
};
template <>
struct ValueCodec<STimeSpan> {
  static void Read(STimeSpan& value, const Data& data, ReadContext& context) {
    value = STimeSpanTypeCaster::ReadJson(data, context.file);
  }
  static Data Write(const STimeSpan& value) { return STimeSpanTypeCaster::WriteJson(value); }
  static void Copy(STimeSpan& to, const STimeSpan& from, const CopyContext&) { to = from; }
};

}  // namespace lumo
