#include "framework/core/date_time.h"

#include <charconv>
#include <chrono>
#include <cstdio>
#include <ctime>

namespace lumo {

constexpr int64_t kSecondsOfADay = 86400;

static int64_t LocalOffset(int64_t unixSeconds) {
  std::time_t seconds = static_cast<std::time_t>(unixSeconds);
  std::tm local{};
  localtime_r(&seconds, &local);
  return local.tm_gmtoff;
}

DateTime DateTime::UtcNow() {
  return {kUnixEpoch + static_cast<int64_t>(Time::Unix() * static_cast<double>(kTicksPerSecond)), DateTimeKind::Utc};
}

DateTime DateTime::At(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) {
  std::chrono::sys_days date = std::chrono::year(year) / month / day;
  int64_t seconds = date.time_since_epoch().count() * kSecondsOfADay + hour * 3600 + minute * 60 + second;
  return {FromUnix(seconds).ticks, kind};
}

DateTime DateTime::ToUtc() const {
  if (kind == DateTimeKind::Utc) return *this;
  int64_t asUnix = (ticks - kUnixEpoch) / kTicksPerSecond;
  int64_t offset = LocalOffset(asUnix - LocalOffset(asUnix));
  return {std::max<int64_t>(ticks - offset * kTicksPerSecond, 0), DateTimeKind::Utc};
}

DateTime DateTime::ToLocal() const {
  if (kind == DateTimeKind::Local) return *this;
  int64_t offset = LocalOffset((ticks - kUnixEpoch) / kTicksPerSecond);
  return {std::max<int64_t>(ticks + offset * kTicksPerSecond, 0), DateTimeKind::Local};
}

int64_t DateTime::ToUnix() const {
  int64_t since = ToUtc().ticks - kUnixEpoch;
  return since >= 0 ? since / kTicksPerSecond : -((-since + kTicksPerSecond - 1) / kTicksPerSecond);
}

std::string DateTime::ToText() const {
  std::chrono::days sinceEpoch((Date().ticks - kUnixEpoch) / kTicksPerSecond / kSecondsOfADay);
  std::chrono::year_month_day date{std::chrono::sys_days(sinceEpoch)};
  int second = static_cast<int>(ticks / kTicksPerSecond % kSecondsOfADay);
  char text[64];
  int length = std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d.%07d", static_cast<int>(date.year()),
                             static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), second / 3600,
                             second / 60 % 60, second % 60, static_cast<int>(ticks % kTicksPerSecond));
  if (kind == DateTimeKind::Utc) return std::string(text, static_cast<size_t>(length)) + "Z";
  if (kind == DateTimeKind::Unspecified) return text;
  int64_t offset = (ticks - ToUtc().ticks) / kTicksPerSecond / 60;
  std::snprintf(text + length, sizeof text - static_cast<size_t>(length), "%c%02d:%02d", offset < 0 ? '-' : '+',
                static_cast<int>(std::abs(offset) / 60), static_cast<int>(std::abs(offset) % 60));
  return text;
}

// As it stands in a text: not yet known to be a date.
struct Civil {
  int year, month, day, hour, minute, second;
  int fraction;  // of 100 ns
};

static bool IsDate(const Civil& c) {
  return c.year >= 1 && c.year <= 9999 && (std::chrono::year(c.year) / c.month / c.day).ok() && c.hour >= 0 &&
         c.hour < 24 && c.minute >= 0 && c.minute < 60 && c.second >= 0 && c.second < 60;
}

// A zero in the form stands for any digit.
static bool Fits(std::string_view text, std::string_view form) {
  return std::ranges::equal(
      text, form, [](unsigned char c, char wanted) { return wanted == '0' ? std::isdigit(c) != 0 : c == wanted; });
}

static int Number(std::string_view digits) {
  int number = 0;
  std::from_chars(digits.data(), digits.data() + digits.size(), number);
  return number;
}

// What follows the time: nothing, Z, or an offset. False when it is none of them.
static bool ApplyZone(std::string_view zone, DateTime& time) {
  if (zone.empty()) return true;
  if (zone == "Z") {
    time.kind = DateTimeKind::Utc;
    return true;
  }
  if (!Fits(zone, "+00:00") && !Fits(zone, "-00:00")) return false;
  int64_t offset = (Number(zone.substr(1, 2)) * 60 + Number(zone.substr(4))) * (zone[0] == '-' ? -60 : 60);
  time = DateTime{time.ticks - offset * DateTime::kTicksPerSecond, DateTimeKind::Utc}.ToLocal();
  return true;
}

static std::optional<DateTime> Combine(const Civil& c, std::string_view zone) {
  if (!IsDate(c)) return std::nullopt;
  DateTime time = DateTime::At(c.year, c.month, c.day, c.hour, c.minute, c.second);
  time.ticks += c.fraction;
  return ApplyZone(zone, time) ? std::optional(time) : std::nullopt;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  constexpr std::string_view form = "0000-00-00T00:00:00.0000000";
  if (!Fits(text.substr(0, form.size()), form)) return std::nullopt;
  auto part = [&](size_t at, size_t length) { return Number(text.substr(at, length)); };
  return Combine({part(0, 4), part(5, 2), part(8, 2), part(11, 2), part(14, 2), part(17, 2), part(20, 7)},
                 text.substr(form.size()));
}

std::optional<DateTime> DateTime::ParseLoosely(std::string_view text) {
  std::string copy(text);
  Civil c{};
  int used = 0;
  if (std::sscanf(copy.c_str(), "%4d-%2d-%2d%n", &c.year, &c.month, &c.day, &used) != 3 &&
      std::sscanf(copy.c_str(), "%2d/%2d/%4d%n", &c.month, &c.day, &c.year, &used) != 3)
    return std::nullopt;
  std::string_view rest = std::string_view(copy).substr(static_cast<size_t>(used));
  if (!rest.empty() && (rest[0] == 'T' || rest[0] == ' ')) rest.remove_prefix(1);
  if (rest.empty()) return Combine(c, "");
  int timeLength = 0;
  std::string time(rest);
  if (std::sscanf(time.c_str(), "%2d:%2d%n", &c.hour, &c.minute, &timeLength) != 2) return std::nullopt;
  int secondLength = 0;
  if (std::sscanf(time.c_str() + timeLength, ":%2d%n", &c.second, &secondLength) == 1) timeLength += secondLength;
  rest.remove_prefix(static_cast<size_t>(timeLength));
  if (!rest.empty() && rest[0] == '.') {
    int scale = static_cast<int>(kTicksPerSecond);
    for (rest.remove_prefix(1); !rest.empty() && std::isdigit(static_cast<unsigned char>(rest[0]));
         rest.remove_prefix(1))
      c.fraction += (rest[0] - '0') * (scale /= 10);
  }
  while (!rest.empty() && rest[0] == ' ') rest.remove_prefix(1);
  return Combine(c, rest);
}

}  // namespace lumo
