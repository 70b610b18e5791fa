#pragma once

#include "framework/core/time_utils.h"

namespace lumo {

enum class NotificationSource { Initialization = 0, UserInteraction = 1 };

struct NotificationEventData {
  NotificationSource source = NotificationSource::Initialization;
  bool isPublisherAvailable = false;
  std::string notificationData;
};

// The device's notifications: to be scheduled, cancelled, and told when one of them opened the app.
class ManagerNotificationSmart : public Component {
  FIELDS(Component, _smallIcon, _largeIcon)
  static inline PerRun<Event<NotificationEventData>> CallBack_OnNotificationReceive;
  static inline Ref<ManagerNotificationSmart> Instance;  // the one that woke last
  static inline PerRun<bool> IsInitialized = false;

  static void InitNotifications();
  // Shows up once, or again after each interval.
  static void RegisterNotification(const DateTime& notificationTime, const STimeSpan& repeatInterval,
                                   const std::string& title, const std::string& content, const std::string& data);
  static void ClearAllNotifications();
  void OnWake() override;

 private:
  static void OnOpened(std::string data);
  std::string _smallIcon = "notification_small", _largeIcon = "notification_large";
};

}  // namespace lumo
