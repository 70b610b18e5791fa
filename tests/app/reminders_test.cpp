#include "app/reminders/reminders.h"

#include "launch.h"

namespace lumo {

class Reminders : public testing::Test {
 protected:
  static std::vector<DeviceServices::Notification> Scheduled() { return DeviceServices::ScheduledNotifications(); }
  Player player;
};

TEST_F(Reminders, TheAppSchedulesTwoInItsLanguageAndDrawsALostWordingAnew) {
  Preferences::SetInt("NewDefaultNotification", 7);
  StartEdition(player, "toddler");
  ASSERT_EQ(Scheduled().size(), 2u);
  std::string wording = Scheduled()[0].data;
  for (int change = 0; change < 6; ++change) {
    bool isEnglish = change % 2;
    LocalizationManager::SetActiveLanguage(isEnglish ? LocalizationManager::English()
                                                     : LocalizationManager::Georgian());
    ASSERT_EQ(Scheduled().size(), 2u);
    EXPECT_EQ(Scheduled()[1].title, isEnglish ? "Time to play!" : "თამაშის დროა!");
    EXPECT_EQ(Scheduled()[1].data, wording);
  }
  EXPECT_THAT(player.errors, testing::IsEmpty());
}

TEST_F(Reminders, PlayAtNightIsFollowedUpInTheMorning) {
  StartEdition(player, "toddler");
  auto at = [](int day, int hour, int minute) {
    return DateTime::At(2040, 1, day, hour, minute, 0, DateTimeKind::Local);
  };
  const DateTime cases[][3] = {{at(1, 20, 59), at(2, 18, 59), at(5, 16, 59)},
                               {at(1, 21, 0), at(2, 10, 0), at(5, 8, 0)},
                               {at(1, 8, 59), at(2, 10, 0), at(5, 8, 0)},
                               {at(1, 9, 0), at(2, 7, 0), at(5, 5, 0)}};
  for (auto& [now, first, second] : cases) {
    ManagerNotificationSmart::ClearAllNotifications();
    FindFirst<NewDefaultNotification>()->ScheduleFrom(now);
    EXPECT_EQ(Scheduled().at(0).at, first.ToUnix()) << now.ToText();
    EXPECT_EQ(Scheduled().at(1).at, second.ToUnix()) << now.ToText();
  }
}

TEST_F(Reminders, LoyalIsWhoPlaysOnMostDays) {
  StartEdition(player, "toddler");
  auto stored = [](std::string days) {
    std::string list;
    for (char day : days) list += std::string(list.empty() ? "" : ",") + (day == '1' ? "true" : "false");
    return Data::Parse("{\"playedDayesInWeek\": [" + list + "]}").ToText();
  };
  const std::tuple<const char*, int, const char*, bool> cases[] = {
      {"", 0, "1", false},        {"1", 3, "1001", false},   {"1111000", 1, "11110001", true},
      {"1110000", 1, "1", false}, {"110", -2, "111", false}, {"1111111111", 10, "1", false}};
  for (auto [before, daysAgo, after, isLoyal] : cases) {
    ManagerNotificationSmart::ClearAllNotifications();
    Preferences::SetString("PlayerHistory", stored(before));
    StoreValue("LoyalUserLastDay", DateTime::Now().Date().PlusSeconds(-86400.0 * daysAgo));
    FindFirst<LoyalUserNotification>()->UpdateNotification();
    EXPECT_EQ(Preferences::GetString("PlayerHistory"), stored(after)) << before;
    ASSERT_EQ(Scheduled().size(), isLoyal ? 1u : 0u) << before;
    if (isLoyal) EXPECT_EQ(Scheduled()[0].repeat, 3 * 86400);
  }
}

TEST_F(Reminders, AGamesReminderKeepsToOneWordingAndRemembersItsModule) {
  StartEdition(player, "toddler");
  Ref<UnplayedGameNotification> rule = SceneObject::Create("Unplayed")->Add<UnplayedGameNotification>();
  Set(rule, R"({"arrayControllerNotifications": [{"_notificationID": "a", "GameID": "socks"},
      {"_notificationID": "b", "GameID": "socks", "ModuleIdentifier": "TestNumbers"}]})");
  Preferences::SetInt("UnplayedGameNotificationIndex", 1);
  EXPECT_EQ(rule->GetNotificationInfo("socks")->_notificationID, "b");
  EXPECT_FALSE(rule->GetNotificationInfo("fridge"));
  for (auto opened : {"b", "unknown"}) rule->OnNotificationOpen(opened);
  EXPECT_EQ(rule->ModuleIdentifier(), Assets::Find<ModuleData>("TestNumbers"));
}

}  // namespace lumo
