/*
 * Works out when reminders are due, registers them with ManagerNotificationSmart and reacts when
 * one is opened or tested. For reminders with several wordings, UpdateNotification chooses the
 * times and Schedule adds the title and the wording this installation keeps. The loyal reminder
 * first brings a stored history of days up to date and schedules only if enough of them were days
 * of use. Reminders of single games and remote ones match IDs and register nothing but tests.
 */
#include "app/reminders/reminders.h"

#include "account/rate/feedback_popups.h"
#include "account/rate/rate_popup.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/application_config.h"
#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(NewDefaultNotification)
REGISTER_TYPE(DefaultNotification)
REGISTER_TYPE(LoyalUserNotification)
REGISTER_TYPE(UnplayedGameNotification)
REGISTER_TYPE(ChurnUserNotifications)
REGISTER_TYPE(UserReviewNotification)

static constexpr double kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
static constexpr const char* PlayerHistoryPref = "PlayerHistory";

// By the calendar and the clock on the wall, so a change to summer time shifts nothing.
static double SecondsBetween(const DateTime& from, const DateTime& to) {
  return static_cast<double>(to.ticks - from.ticks) / DateTime::kTicksPerSecond;
}

// Drawn at the first use, and anew when an update has shortened the list.
static size_t VariantIndex(const char* key, size_t count) {
  // The default of -1 marks an index not yet drawn. The count must be above 0; with a count of 3,
  // a stored 4 is drawn again from 0 to 2 and overwritten.
  int index = Preferences::GetInt(key, -1);
  if (index >= 0 && index < static_cast<int>(count)) return index;
  index = Random::Range(0, static_cast<int>(count));
  Preferences::SetInt(key, index);
  return index;
}

static void ScheduleTest(const std::string& content, const std::string& data) {
  // Due in a minute and without repeat, titled with the app's display name instead of the
  // configured title.
  ManagerNotificationSmart::RegisterNotification(
      DateTime::Now().PlusSeconds(kMinute), STimeSpan::Zero(),
      ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->DisplayName(), content, data);
}

const NotificationInfo& VariantNotification::Variant() const {
  return arrayNotificationInfos.at(VariantIndex(VariantKey(), arrayNotificationInfos.size()));
}

void VariantNotification::Schedule(const DateTime& time, double repeatSeconds) {
  Ref<NotificationConfig> config =
      ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->GetNotificationConfig();
  // Text and ID come from the same variant, so the ID that returns on opening tells which wording
  // was shown.
  const NotificationInfo& variant = Variant();
  ManagerNotificationSmart::RegisterNotification(time, STimeSpan::FromDouble(repeatSeconds),
                                                 Texts::Get(config->NotificationTitle()),
                                                 Texts::Get(variant.notificationContent()), variant.notificationID());
}

bool VariantNotification::CanRegisterNotification(const std::string& id) { return Utils::Contains(activationID, id); }

bool VariantNotification::CompareData(const std::string& id) {
  return std::ranges::count(arrayNotificationInfos, id, &NotificationInfo::_notificationID) > 0;
}

void VariantNotification::RegisterTestNotification(const std::string& notificationID) {
  // Any ID in the list starts the test, but the wording sent is the one this installation keeps.
  if (CompareData(notificationID))
    ScheduleTest(Texts::Get(Variant().notificationContent()), Variant().notificationID());
}

void NewDefaultNotification::ScheduleFrom(const DateTime& now) {
  double sinceMidnight = SecondsBetween(now.Date(), now);
  bool isNight = sinceMidnight < 9 * kHour || sinceMidnight >= 21 * kHour;
  // Play at 15:00 on Monday leads to 13:00 on Tuesday. At 23:00 on Monday it is 10:00 on Tuesday,
  // and at 7:00 on Tuesday it is 10:00 on Wednesday, as the night rule counts from the current
  // date.
  DateTime first = isNight ? now.Date().PlusSeconds(kDay + 10 * kHour) : now.PlusSeconds(22 * kHour);
  Schedule(first);
  // Counted from the first reminder, not from now: 13:00 on Tuesday is followed by 11:00 on
  // Friday.
  Schedule(first.PlusSeconds(70 * kHour));
  Log::Info("Register New Default Notification At " + first.ToText());
}

void DefaultNotification::UpdateNotification() {
  for (double hours : {22, 94}) Schedule(DateTime::Now().PlusSeconds(hours * kHour));
}

void LoyalUserNotification::UpdateNotification() {
  constexpr size_t daysToJudge = 8;
  DateTime today = DateTime::Now().Date();
  // Today is the default, so a first run finds no days to fill in.
  PersistentTime lastDay{"LoyalUserLastDay", today};
  playHistory.LoadOrCreateHistory();
  // Every day since the last one is added as missed, today included, and SetLast then corrects
  // today. From Monday to Thursday that adds three: Tuesday and Wednesday stay false, Thursday
  // becomes true. The test for at least 1 also keeps a clock set back from turning a negative
  // number into a huge count.
  if (double days = std::floor(SecondsBetween(lastDay.GetValue().Date(), today) / kDay); days >= 1)
    playHistory.AddHistory(false, static_cast<size_t>(days));
  playHistory.SetLast(true);
  lastDay.SetValue(today);

  const std::vector<bool>& days = playHistory.Days();
  if (days.size() < daysToJudge) return;
  const auto played = static_cast<double>(std::ranges::count(days, true)), all = static_cast<double>(days.size());
  // At the default of 55, five days of eight pass with 500 > 440, and four fail with 400.
  const bool isLoyal = 100 * played > sendPercentage * all;
  // A loyal history is kept and goes on growing, so later verdicts weigh all its days. Otherwise
  // the count starts again from today, and at least seven more days pass before the next verdict.
  isLoyal ? RegisterNotification() : playHistory.Clear();
}

void LoyalUserNotification::PlayHistory::LoadOrCreateHistory() {
  playedDayesInWeek.clear();
  Data stored;
  if (Data::TryParse(Preferences::GetString(PlayerHistoryPref, "{}"), stored))
    for (auto& day : stored["playedDayesInWeek"].Items()) playedDayesInWeek.push_back(day.AsBool());
  // Text that can't be parsed ends here as well. The list must hold at least one day, because
  // SetLast writes to its last entry.
  if (playedDayesInWeek.empty()) AddHistory(false);
}

void LoyalUserNotification::PlayHistory::AddHistory(bool wasOpened, size_t days) {
  playedDayesInWeek.insert(playedDayesInWeek.end(), days, wasOpened);
  Store();
}

void LoyalUserNotification::PlayHistory::SetLast(bool wasOpened) {
  playedDayesInWeek.back() = wasOpened;
  Store();
}

void LoyalUserNotification::PlayHistory::Clear() {
  // Today stays as a day of use, since the app is open when this runs.
  playedDayesInWeek = {true};
  Store();
}

void LoyalUserNotification::PlayHistory::Store() const {
  Data stored = Data::Object();
  // The key has to match the one LoadOrCreateHistory reads, or the history would start over at
  // each load.
  Data& days = stored.Set("playedDayesInWeek", Data::List());
  for (bool wasOpened : playedDayesInWeek) days.Add(wasOpened);
  Preferences::SetString(PlayerHistoryPref, stored.ToText());
}

bool LoyalUserNotification::OnGameStarts() {
  RatePopup::Activate(ActivationType::NOTIFICATION, "notification");
  return false;
}

void LoyalUserNotification::RegisterNotification() {
  // Tomorrow at 16:00 by the calendar day, however late it is now; the repeats follow every three
  // days.
  DateTime time = DateTime::Now().Date().PlusSeconds(kDay + 16 * kHour);
  Schedule(time, 3 * kDay);
  Log::Info("Register Loyal User Notification At " + time.ToText());
}

bool LoyalUserNotification::CanRegisterNotification(const std::string& id) {
  // Opening this reminder leads to the rating popup, so it is held back once the automatic review
  // has been used.
  return !RatePopup::HasUserUsedAutoReview() && VariantNotification::CanRegisterNotification(id);
}

bool UnplayedGameNotification::CanRegisterNotification(const std::string&) {
  Log::Error("Not Implemented");
  return false;
}

const ControllerNotificationInfo* UnplayedGameNotification::Choose(std::string ControllerNotificationInfo::* field,
                                                                   const std::string& wanted) const {
  std::vector<const ControllerNotificationInfo*> fitting;
  for (auto& info : arrayControllerNotifications)
    if (info.*field == wanted) fitting.push_back(&info);
  // The pointer leads into arrayControllerNotifications and holds only while that list is
  // unchanged. All searches share one stored index, and one too large for the fitting entries is
  // drawn anew, so even a lookup such as CompareData can write to the preferences.
  return fitting.empty() ? nullptr : fitting[VariantIndex("UnplayedGameNotificationIndex", fitting.size())];
}

void UnplayedGameNotification::OnNotificationOpen(const std::string& data) {
  // An unknown ID leaves the module of an earlier opening in place.
  if (auto* info = GetNotificationInfoByNotID(data)) _moduleIdentifier = info->ModuleIdentifier;
}

void UnplayedGameNotification::RegisterTestNotification(const std::string& notificationID) {
  auto* info = GetNotificationInfoByNotID(notificationID);
  if (!info) return Log::Error("There is not ControllerNotificationInfo For " + notificationID);
  ScheduleTest(Texts::Get(info->_notificationContent), notificationID);
}

bool RemoteNotificationRule::CompareData(const std::string& id) {
  // An empty ID is refused even if the list has an empty entry.
  return !id.empty() && Utils::Contains(arrayNotificationID, id);
}

void RemoteNotificationRule::OnRemoteNotificationOpen(const std::string& key, const std::string& value) {
  // The key becomes part of the event's name: "abc" is logged as "abc_event", with the value as
  // its type. Keys outside the list are not logged.
  if (CompareData(key)) AnalyticsManager::LogEvent(key + "_event", "type", value);
}

void RemoteNotificationRule::RegisterTestNotification(const std::string& notificationID) {
  // The test text is a fixed sentence from the subclass, not the key of a text, so it isn't looked
  // up.
  if (CompareData(notificationID)) ScheduleTest(TestText(), notificationID);
}

bool UserReviewNotification::OnGameStarts() {
  PopUp_ThankAndReport::Activate(true);
  return false;
}

}  // namespace lumo
