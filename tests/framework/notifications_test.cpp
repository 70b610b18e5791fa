/*
 * Checks which reminders the device would show and who learns of the one that opened the app.
 * Reminder_Test registers itself with the manager in the active language, and ShownToday reads the
 * schedule back from the device services. The first test steps through a month day by day; the
 * second delivers a notification before the player exists, as a start from it would.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/notifications/notification_manager.h"

namespace lumo {

using testing::ElementsAre;

constexpr float kDay = 86400;

// Comes so many days after it was scheduled, and again after an interval.
class Reminder_Test : public NotificationBehaviour {
  FIELDS(NotificationBehaviour, text, days, repeatDays)
  std::string text;
  float days = 1, repeatDays = 0;
  int opened = 0;

  void Init() override {}
  // The language goes into the text when it is registered, so a reminder must be registered anew
  // after the language changes. The last argument is the id that CompareData later recognises.
  void UpdateNotification() override {
    ManagerNotificationSmart::RegisterNotification(DateTime::Now().PlusSeconds(days * kDay),
                                                   STimeSpan::FromDouble(repeatDays * kDay), "Lumo",
                                                   text + " " + LocalizationManager::ActiveLanguageName(), text);
  }
  void OnNotificationOpen(const std::string&) override { ++opened; }
  bool CompareData(const std::string& id) override { return id == text; }
  bool CanRegisterNotification(const std::string&) override { return true; }
  void RegisterTestNotification(const std::string&) override {}
  void ActivateTestNotification() override {}
};
REGISTER_TYPE(Reminder_Test)

// What the device shows within the next day.
static std::vector<std::string> ShownToday() {
  std::vector<std::string> shown;
  for (auto& reminder : DeviceServices::ScheduledNotifications()) {
    // A repeating reminder whose time has passed moves on by whole intervals: one due 2 days ago
    // that repeats every 7 is next due in 5. The end of the day is left out, so no reminder counts
    // on two days.
    double from = Time::Unix(), at = reminder.at;
    while (at < from && reminder.repeat > 0) at += reminder.repeat;
    if (at >= from && at < from + kDay) shown.push_back(reminder.text);
  }
  return shown;
}

TEST(Notifications, OverAMonth) {
  Player player;
  player.LoadScene("Reminders");
  ManagerNotificationSmart::InitNotifications();
  LocalizationManager::SetActiveLanguage(LocalizationManager::Georgian());
  player.Wait(1);
  EXPECT_TRUE(DeviceServices::ScheduledNotifications().empty()) << "the start-up isn't over";
  player.Wait(2);

  std::vector<std::string> shown;
  for (int day = 1; day <= 30; ++day) {
    // The switch registers both reminders afresh, and their days count from here: 3 - 1 = 2 days
    // lead to day 12, and 8 - 1 = 7 lead to day 17. The repeat follows a week later, on day 24.
    if (day == 10) LocalizationManager::SetActiveLanguage(LocalizationManager::English());
    for (auto& text : ShownToday()) shown.push_back(std::to_string(day) + " " + text);
    player.Running().Step(kDay);
  }
  EXPECT_THAT(shown,
              ElementsAre("3 miss you ka", "8 new game ka", "12 miss you en", "17 new game en", "24 new game en"));
  EXPECT_THAT(player.errors, ElementsAre());
}

TEST(Notifications, TheOneThatOpenedTheAppIsToldToItsBehaviour) {
  DeviceServices::ReceiveNotification("new game");
  Player player;
  // No manager is loaded yet, so this call only logs an error.
  ManagerNotificationSmart::ClearAllNotifications();
  EXPECT_THAT(player.errors, ElementsAre("Make Sure that instance of Manager Notification New Exists"));
  player.LoadScene("Reminders");
  // Passes the waiting notification to the behaviour that knows its id, and the other one must not
  // count it.
  ManagerNotificationSmart::InitNotifications();
  EXPECT_EQ(FindObject("MissYou")->Get<Reminder_Test>()->opened, 0);
  EXPECT_EQ(FindObject("NewGame")->Get<Reminder_Test>()->opened, 1);
  player.Wait(1);
  std::string events;
  Files::Read("cloud/events.jsonl", events);
  EXPECT_THAT(events, testing::HasSubstr(R"({"event":"n_login","parameters":{"type":"new game"})"));
}

}  // namespace lumo
