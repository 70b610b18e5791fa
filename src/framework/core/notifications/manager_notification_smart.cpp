/*
 * Stands between the app and the device's notifications: it sets up the channel, schedules,
 * cancels, and raises one event for both the initialization and an opened notification. A
 * component has to wake first and InitNotifications has to follow; until then scheduling and
 * cancelling log an error and do nothing.
 */
#include "framework/core/notifications/manager_notification_smart.h"

namespace lumo {

REGISTER_TYPE(ManagerNotificationSmart)

static constexpr char kChannel[] = "channel1";

static bool HasInstance() {
  if (!ManagerNotificationSmart::Instance) Log::Error("Make Sure that instance of Manager Notification New Exists");
  return static_cast<bool>(ManagerNotificationSmart::Instance);
}

// HasInstance logs its own error, so each failed check leaves one message.
static bool CanBeUsed() {
  if (!HasInstance()) return false;
  if (!ManagerNotificationSmart::IsInitialized)
    Log::Error("Unabel To Cancel Notifications, Make Sure that Notification Manager is initialized properly");
  return ManagerNotificationSmart::IsInitialized;
}

void ManagerNotificationSmart::OnWake() {
  Instance = this;
  // Covers notifications opened from now on; the one that launched the app is asked for in
  // InitNotifications.
  DeviceServices::OnNotificationOpened().Add(this, OnOpened);
}

void ManagerNotificationSmart::OnOpened(std::string data) {
  CallBack_OnNotificationReceive.Raise({NotificationSource::UserInteraction, true, data});
}

void ManagerNotificationSmart::InitNotifications() {
  if (!HasInstance()) return;
  DeviceServices::CreateNotificationChannel(kChannel, "MainChannel", "Main Channel");
  // Set before the event is raised, so that a listener may already schedule or cancel from its
  // callback.
  IsInitialized = true;
  CallBack_OnNotificationReceive.Raise({NotificationSource::Initialization, true, ""});
  std::string data;
  if (DeviceServices::OpenedByNotification(data)) OnOpened(data);
}

void ManagerNotificationSmart::RegisterNotification(const DateTime& notificationTime, const STimeSpan& repeatInterval,
                                                    const std::string& title, const std::string& content,
                                                    const std::string& data) {
  if (!CanBeUsed()) return;
  int lastId = 0;
  // One above the highest pending ID, so that the new notification doesn't share an ID with a
  // pending one: with 3 and 7 scheduled it gets 8, with none it gets 1.
  for (auto& other : DeviceServices::ScheduledNotifications()) lastId = std::max(lastId, other.id);
  DeviceServices::Schedule({.id = lastId + 1,
                            .title = title,
                            .text = content,
                            .channel = kChannel,
                            .smallIcon = Instance->_smallIcon,
                            .largeIcon = Instance->_largeIcon,
                            .data = data,
                            .at = static_cast<double>(notificationTime.ToUnix()),
                            .repeat = repeatInterval.timeSpanInSeconds()});
}

void ManagerNotificationSmart::ClearAllNotifications() {
  if (CanBeUsed()) DeviceServices::CancelAllNotifications();
}

}  // namespace lumo
