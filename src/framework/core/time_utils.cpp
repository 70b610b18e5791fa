/*
 * Converts times and time spans to text and JSON and back. The casters choose a reading by the
 * type of the JSON value: numbers go straight to FromLong or FromDouble, texts are parsed once
 * more, as WriteJson puts its result inside a text. Input that can't be read is logged and gives a
 * default value, so loading goes on.
 */
#include "framework/core/time_utils.h"

#include <cstdio>

namespace lumo {

bool TimeUtils::TryLoadTime(std::string_view timeString, DateTime& time) {
  auto parsed = DateTime::Parse(timeString);
  // The argument is overwritten on failure too, so a caller can't keep a fallback of its own in
  // it.
  time = parsed ? *parsed : DateTime::Now();
  return parsed.has_value();
}

SDateTime SDateTime::FromString(const std::string& timeString, DateTimeKind dateTimeKind) {
  auto parsed = lumo::DateTime::ParseLoosely(timeString);
  if (!parsed) Log::Error("Unable To parse " + timeString + " To DateTime");
  // A text without a zone keeps its clock reading and is only labelled with the wanted kind: 12:00
  // stays 12:00. An unreadable one becomes tick 0.
  if (!parsed || parsed->kind == DateTimeKind::Unspecified)
    return lumo::DateTime{parsed ? parsed->ticks : 0, dateTimeKind};
  return dateTimeKind == DateTimeKind::Utc ? parsed->ToUtc() : parsed->ToLocal();  // it named its zone
}

SDateTime SDateTime::FromLong(int64_t timeSinceEpoch, DateTimeKind dateTimeKind) {
  // The lower bound is tick 0, counted in seconds from 1970. Numbers outside the range end at the
  // calendar's first or last second.
  constexpr int64_t first = -DateTime::kUnixEpoch / DateTime::kTicksPerSecond,
                    last = 253'402'300'799;  // of the calendar
  auto time = DateTime::FromUnix(std::clamp(timeSinceEpoch, first, last));
  return dateTimeKind == DateTimeKind::Local ? time.ToLocal() : time;
}

std::string SDateTime::ToString() const {
  // Relies on a text such as "2024-05-01T12:30:45": 19 characters reach to the seconds, and
  // position 10 is the separator between date and time.
  std::string text = _dateTime.ToText().substr(0, 19);
  text[10] = ' ';
  return text;
}

int SDateTime::CompareTo(const SDateTime& other) const {
  // Both go to UTC first, so that a local and a UTC time compare by the same clock. The ticks are
  // compared, not subtracted, as a difference needn't fit an int.
  int64_t mine = _dateTime.ToUtc().ticks, theirs = other._dateTime.ToUtc().ticks;
  return mine < theirs ? -1 : mine > theirs;
}

STimeSpan STimeSpan::FromDouble(double timeSeconds) {
  STimeSpan span;
  constexpr double longest = 922'337'203'685;  // in steps of 100 ns it still fits 64 bits
  // ToString multiplies by the ticks per second and relies on this limit.
  span._timeSpanInSeconds = std::clamp(timeSeconds, -longest, longest);
  return span;
}

STimeSpan STimeSpan::FromString(const std::string& timeString) {
  const char* text = timeString.c_str();
  bool isNegative = *text == '-';
  text += isNegative;
  int days = 0, hours = 0, minutes = 0, used = 0;
  double seconds = 0;
  // "1.02:30" fills all three numbers. For "02:30" this attempt puts 2 into days before it fails
  // at the colon, hence the reset below.
  if (std::sscanf(text, "%d.%d:%d%n", &days, &hours, &minutes, &used) != 3) {
    days = 0;
    if (std::sscanf(text, "%d:%d%n", &hours, &minutes, &used) != 2) used = 0;
  }
  int secondLength = 0;
  // Seconds are optional. What they take is added to the used length, which must then reach the
  // end of the text.
  if (used && text[used] == ':' && std::sscanf(text + used, ":%lf%n", &seconds, &secondLength) == 1)
    used += secondLength;
  // sscanf would also take blanks, inner signs and exponents, so other characters are refused
  // here; the search starts behind a leading minus.
  bool isPlain = timeString.find_first_not_of("0123456789:.", isNegative) == std::string::npos;
  if (!isPlain || !used || text[used] != 0 || hours > 23 || minutes > 59 || seconds >= 60) {
    Log::Error("Unable To parse " + timeString + " To timeSpan");
    return Zero();
  }
  // "1.02:03:04.5" gives ((24 + 2) * 60 + 3) * 60 + 4.5 = 93784.5. The 24.0 makes the sum floating
  // point, so many days can't overflow an int.
  double total = ((days * 24.0 + hours) * 60 + minutes) * 60 + seconds;
  return FromDouble(isNegative ? -total : total);
}

std::string STimeSpan::ToString() const {
  // Rounding comes before the split, so that it carries over: 59.99999999 becomes 00:01:00, not 60
  // seconds. The sign is left off here and put in front at the end.
  int64_t ticks = std::llround(std::abs(_timeSpanInSeconds) * DateTime::kTicksPerSecond);
  int64_t seconds = ticks / DateTime::kTicksPerSecond, fraction = ticks % DateTime::kTicksPerSecond;
  char time[16], part[16] = "";
  std::snprintf(time, sizeof time, "%02d:%02d:%02d", static_cast<int>(seconds / 3600 % 24),
                static_cast<int>(seconds / 60 % 60), static_cast<int>(seconds % 60));
  if (fraction) std::snprintf(part, sizeof part, ".%07d", static_cast<int>(fraction));
  std::string days = seconds >= 86400 ? std::to_string(seconds / 86400) + "." : "";
  return (_timeSpanInSeconds < 0 ? "-" : "") + days + time + part;
}

static std::string KindName(const Data& data) {
  return data.IsText() ? "text" : data.IsNumber() ? "number" : data.IsObject() ? "object" : "value";
}

static std::string Failure(const char* caster, const Data& data, const std::string& path) {
  return std::string(caster) + ": Parsing FAILED - Value: " + data.AsText() + ", Path: " + path +
         ", Type: " + KindName(data) + " ";
}

static SDateTime ReadDateText(const Data& data, const std::string& path) {
  Data record;
  std::string why = "not a time";
  // The form that WriteJson makes comes first, a plain date second.
  if (Data::TryParse(data.AsText(), record, &why) && record.IsObject())
    return SDateTime::FromLong(record["time"].AsInteger(), static_cast<DateTimeKind>(record["kind"].AsInteger()));
  if (auto date = DateTime::ParseLoosely(data.AsText())) {
    // A date that names no zone counts as UTC before it is made local.
    if (date->kind == DateTimeKind::Unspecified) date->kind = DateTimeKind::Utc;
    return date->ToLocal();
  }
  for (int reading = 0; reading < 2; ++reading) Log::Warning(Failure("SDateTypeCaster", data, path));  // both failed
  Log::Warning("SDateTypeCaster: Load From Unknown String, Error: " + why);
  return DateTime();
}

SDateTime SDataTypeCaster::ReadJson(const Data& data, const std::string& path, DateTimeKind kind) {
  // The kind matters for plain integers only, since a text brings its own or is made local.
  if (data.kind() == Data::Kind::Integer) return SDateTime::FromLong(data.AsInteger(), kind);
  if (data.IsText()) return ReadDateText(data, path);
  Log::Error("Unable To Parse " + path + " " + data.ToText() + " As SDateTime");
  return DateTime();
}

Data SDataTypeCaster::WriteJson(const SDateTime& value) {
  Data record = Data::Object();
  record.Set("time", Data(value.EpochTime()));
  record.Set("kind", Data(static_cast<int>(value.Kind())));
  return Data(record.ToText());
}

STimeSpan STimeSpanTypeCaster::ReadJson(const Data& data, const std::string& path) {
  if (data.IsNumber()) return STimeSpan::FromDouble(data.AsNumber());
  if (!data.IsText()) {
    Log::Error("Unable To Parse " + path + " " + data.ToText() + " As STimeSpan");
    return STimeSpan::Zero();
  }
  Data seconds;
  std::string why = "not a number";
  // A quoted number such as "12.5" is read here; the clock format of STimeSpan::FromString is not
  // tried.
  if (Data::TryParse(data.AsText(), seconds, &why) && seconds.IsNumber())
    return STimeSpan::FromDouble(seconds.AsNumber());
  Log::Warning(Failure("STimeSpanTypeCaster", data, path));
  Log::Warning("STimeSpanTypeCaster: Load From Unknown String, Error: " + why);
  return STimeSpan::Zero();
}

}  // namespace lumo
