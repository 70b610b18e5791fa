/*
 * Decides when reminders are scheduled and passes opened notifications on to the behaviours. After
 * the start-up each local behaviour is initialized once, then the device's schedule is emptied and
 * each behaviour fills in its part again; later updates repeat only the emptying and filling. An
 * opened local notification goes to analytics and then to the behaviours that recognize its data.
 */
#include "framework/core/notifications/notification_manager.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/cloud/cloud_dependency_resolver.h"
#include "framework/core/remote/remote_config_manager.h"

namespace lumo {

REGISTER_TYPE(NotificationManager)

void NotificationBehaviour::OnRemoteNotificationOpen(const std::string& key, const std::string& value) {
  Log::Info("Remote Notification: key " + key + ", value " + value);
}

void NotificationManager::OnWake() {
  _instance = this;
  ManagerNotificationSmart::CallBack_OnNotificationReceive.Add(this, &NotificationManager::OnNotificationReceive);
}

Routine NotificationManager::WaitForStartUp() {
  co_await Seconds(2);
  co_await Until{
      [] { return CloudDependencyResolver::IsInitializationFinished() && RemoteConfigManager::IsLoadFinished(); }};
  // Must come before the update below, which returns at once while this is false. Until here a
  // language change schedules nothing.
  _canUpdateSendNotifications = true;
  InitializeNotifications();
  UpdateNotifications();
}

void NotificationManager::InitializeNotifications() {
  for (auto& behaviour : arrayLocalNotification) behaviour->Init();
}

void NotificationManager::UpdateNotifications() {
  if (!_canUpdateSendNotifications) return;
  // Each registration gets a new ID and replaces nothing, so without this every update would add a
  // second set of reminders.
  ManagerNotificationSmart::ClearAllNotifications();
  for (auto& behaviour : arrayLocalNotification) behaviour->UpdateNotification();
}

void NotificationManager::OnNotificationReceive(NotificationEventData notificationEventData) {
  // The initialization raises the same event, but nobody opened anything then.
  if (notificationEventData.source != NotificationSource::UserInteraction) return;
  const std::string& data = notificationEventData.notificationData;
  AnalyticsManager::LogEvent("n_login", "type", data);
  for (auto& behaviour : arrayLocalNotification)
    if (behaviour->CompareData(data)) behaviour->OnNotificationOpen(data);
}

void NotificationManager::OnRemoteNotificationReceive(const std::string& key, const std::string& value) {
  for (auto& behaviour : arrayRemoteNotification) {
    AnalyticsManager::LogEvent("n_login", "type", key);
    behaviour->OnRemoteNotificationOpen(key, value);
  }
}

// Takes the same path as a real tap, analytics event included. The manager must have woken before.
void NotificationManager::ReceiveTestNotification(const std::string& data) {
  _instance->OnNotificationReceive({NotificationSource::UserInteraction, true, data});
}

void NotificationManager::RegisterTestNotification(const std::string& data) {
  for (auto& behaviour : _instance->arrayLocalNotification) behaviour->RegisterTestNotification(data);
}

}  // namespace lumo
