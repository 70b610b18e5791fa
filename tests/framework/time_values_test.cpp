#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/time_utils.h"

namespace lumo {

class Times : public testing::Test {
 protected:
  Times() {
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
  }
  Player player;
};

constexpr int64_t kSummer = 1688205600;  // 2023-07-01 10:00 UTC

TEST_F(Times, TextsOfTimes) {
  struct Case {
    const char* text;
    const char* again;  // none: it can't be read
  };
  for (auto& [text, again] :
       {Case{"2023-07-01T10:00:00.1234567Z", "2023-07-01T10:00:00.1234567Z"},
        Case{"2023-07-01T10:00:00.0000000", "2023-07-01T10:00:00.0000000"},
        Case{"2023-07-01T10:00:00.0000000+00:00", "2023-07-01T12:00:00.0000000+02:00"},
        Case{"2023-12-31T20:30:00.0000000-03:30", "2024-01-01T01:00:00.0000000+01:00"},
        Case{"2024-02-29T23:59:59.9999999Z", "2024-02-29T23:59:59.9999999Z"},
        Case{"2023-02-29T10:00:00.0000000Z", nullptr}, Case{"2023-07-01T24:00:00.0000000Z", nullptr},
        Case{"2023-07-01T10:00:00Z", nullptr}, Case{"2023- 7-01T10:00:00.0000000Z", nullptr},
        Case{"2023-07-01T10:00:00.0000000+2:00", nullptr}, Case{"2023-07-01T10:00:00.0000000 ", nullptr},
        Case{"", nullptr}}) {
    DateTime time;
    EXPECT_EQ(TimeUtils::TryLoadTime(text, time), again != nullptr) << text;
    EXPECT_EQ(TimeUtils::TimeToString(time), again ? again : TimeUtils::TimeToString(DateTime::Now()));
  }
}

TEST_F(Times, EqualMeansTheSameSecondOfTheWorld) {
  SDateTime utc = SDateTime::FromLong(kSummer, DateTimeKind::Utc),
            local = SDateTime::FromLong(kSummer, DateTimeKind::Local);
  EXPECT_EQ(utc.ToString(), "2023-07-01 10:00:00");
  EXPECT_EQ(local.ToString(), "2023-07-01 12:00:00");
  EXPECT_EQ(local.EpochTime(), kSummer);
  EXPECT_EQ(utc, local);
  EXPECT_EQ(utc.GetHashCode(), local.GetHashCode());
  EXPECT_EQ(utc.CompareTo(local), 0);
  SDateTime later = utc.Value().PlusSeconds(0.3);
  EXPECT_EQ(later, utc);
  EXPECT_LT(local, later);
}

TEST_F(Times, TextsOfPeopleAndServers) {
  using enum DateTimeKind;
  struct Case {
    const char* text;
    DateTimeKind kind;
    int64_t seconds;
  };
  for (auto& [text, kind, seconds] :
       {Case{"2023-07-01 10:00", Utc, kSummer}, Case{"2023-07-01 12:00:00", Local, kSummer},
        Case{"2023-07-01T10:00:00Z", Local, kSummer}, Case{"2023-07-01T12:00:00.5+02:00", Utc, kSummer}})
    EXPECT_EQ(SDateTime::FromString(text, kind).EpochTime(), seconds) << text;
  EXPECT_TRUE(player.errors.empty());
  EXPECT_EQ(SDateTime::FromString("soon", Utc), SDateTime::UtcMin());
  EXPECT_THAT(player.errors, testing::ElementsAre("Unable To parse soon To DateTime"));
}

TEST_F(Times, Spans) {
  for (auto& [text, seconds] :
       {std::pair("01:30:00", 5400.0), std::pair("1.02:00:00", 93600.0), std::pair("-00:00:01.5000000", -1.5)}) {
    EXPECT_EQ(STimeSpan::FromString(text).timeSpanInSeconds(), seconds);
    EXPECT_EQ(STimeSpan::FromDouble(seconds).ToString(), text);
  }
  EXPECT_EQ(STimeSpan::FromString("1:30").timeSpanInSeconds(), 5400);
  EXPECT_TRUE(STimeSpan::FromDouble(1e300).ToString().starts_with("10675199.")) << "the longest there is";
  for (auto text : {"", "soon", "25:00", "1:60", "1:-5", "1:00:00 h"}) {
    player.errors.clear();
    EXPECT_EQ(STimeSpan::FromString(text), STimeSpan::Zero());
    EXPECT_THAT(player.errors, testing::ElementsAre("Unable To parse " + std::string(text) + " To timeSpan"));
  }
}

}  // namespace lumo
