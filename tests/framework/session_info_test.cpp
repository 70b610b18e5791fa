#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/application_session_info.h"
#include "framework/core/manager_app.h"

namespace lumo {

using testing::HasSubstr;
using testing::Not;

TEST(Sessions, CountLaunchesAndDays) {
  Player player;
  EXPECT_EQ(ApplicationSessionInfo::SessionCount, 0);
  EXPECT_TRUE(ApplicationSessionInfo::IsFistSession);
  EXPECT_EQ(Preferences::GetInt("Applicaton_Session_Count", -1), 0);

  constexpr double day = 86400;
  DateTime now = DateTime::Now(), midnight = now.Date();
  struct Case {
    std::string last;  // launch
    int days;          // counted after this one
  };
  int64_t launches = 0;
  for (auto& [last, days] :
       {Case{now.ToText(), 0}, Case{midnight.ToText(), 0}, Case{midnight.PlusSeconds(-60).ToText(), 1},
        Case{now.PlusSeconds(-9 * day).ToText(), 2}, Case{"long ago", 2}}) {
    Preferences::SetString("Applicaton_Last_Session_Date", last);
    ApplicationSessionInfo::OnSessionStarts();
    EXPECT_EQ(ApplicationSessionInfo::SessionCount, ++launches);
    EXPECT_FALSE(ApplicationSessionInfo::IsFistSession);
    EXPECT_EQ(ApplicationSessionInfo::PlayedDayCount, days) << last;
    EXPECT_EQ(Preferences::GetInt("Application_Played_Day_Count"), days);
    EXPECT_EQ(Preferences::GetString("Applicaton_Last_Session_Date"), now.ToText());
  }
  EXPECT_EQ(ApplicationSessionInfo::LastSessionStartLocalDate, now.PlusSeconds(-9 * day));
}

TEST(ManagerApp, TellsOfALongVisitToTheStore) {
  Player player;
  player.LoadScene("TestMain");
  player.Wait(1);
  auto sent = [&] {
    player.Step(2);
    std::string events;
    Files::Read("cloud/events.jsonl", events);
    return events;
  };
  for (int seconds : {7, 8}) {
    EXPECT_THAT(sent(), Not(HasSubstr("come_back")));
    ManagerApp::GoOutTimeSnap = static_cast<int64_t>(Time::Unix()) - seconds;
    App::SetPaused(true);
    EXPECT_NE(ManagerApp::GoOutTimeSnap, 0);
    App::SetPaused(false);
    EXPECT_EQ(ManagerApp::GoOutTimeSnap, 0);
  }
  EXPECT_THAT(sent(), HasSubstr(R"({"event":"come_back","parameters":{"sec":8})"));

  ManagerApp::GoOutTimeSnap = static_cast<int64_t>(Time::Unix()) - 60;
  App::SetFocused(false);
  App::SetFocused(true);
  EXPECT_THAT(sent(), HasSubstr(R"({"event":"come_back","parameters":{"sec":60})"));
}

}  // namespace lumo
