#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/json_handler.h"
#include "framework/unused/time_loader.h"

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

struct Visit {
  SDateTime time = SDateTime::UtcMin();
  STimeSpan span;
  RECORD(time, span)
};

TEST_F(Times, InJsonAreReadInAllTheirForms) {
  struct Case {
    const char* json;
    int64_t time;
    double span;
    size_t complaints;
  };
  const int64_t never = SDateTime::UtcMin().EpochTime();
  for (auto& [json, time, span, complaints] :
       {Case{R"({"time": 1700000000, "span": 90})", 1700000000, 90, 0},
        Case{R"({"time": "2023-05-01 10:00:00", "span": "1.5"})", 1682935200, 1.5, 0},
        Case{R"({"time": "2023-05-01T10:00:00+02:00"})", 1682928000, 0, 0},
        Case{R"({"time": "{\"time\":5,\"kind\":2}"})", 5, 0, 0},
        Case{R"({"time": "soon", "span": "long"})", never, 0, 5}, Case{R"({"time": null, "span": true})", never, 0, 2},
        Case{R"({"time": 99999999999999999})", 253402300799, 0, 0}}) {
    player.errors.clear();
    player.warnings.clear();
    Visit visit, again;
    std::string written;
    EXPECT_TRUE(JsonHandler::TryPopulateObjectFromJson(json, visit)) << json;
    EXPECT_EQ(visit.time.EpochTime(), time) << json;
    EXPECT_EQ(visit.span.timeSpanInSeconds(), span) << json;
    EXPECT_EQ(player.errors.size() + player.warnings.size(), complaints) << json;
    JsonHandler::TrySerializeObjectToJson(visit, written);
    JsonHandler::TryPopulateObjectFromJson(written, again);
    EXPECT_EQ(again.time, visit.time) << written;
    if (!complaints) EXPECT_EQ(again.time.Kind(), visit.time.Kind()) << written;
    EXPECT_EQ(again.span, visit.span) << written;
  }
}

TEST_F(Times, UnderAPreferenceKey) {
  DateTime noon = DateTime::At(2026, 5, 1, 12), read;
  TimeLoader::SaveTime("noon", noon);
  EXPECT_TRUE(TimeLoader::TryLoadTime("noon", read));
  EXPECT_EQ(read, noon);
  EXPECT_FALSE(TimeLoader::TryLoadTime("never", read));
}

}  // namespace lumo
