#pragma once

#include "framework/core/localization_manager.h"
#include "framework/core/notifications/manager_notification_smart.h"

namespace lumo {

struct NotificationInfo {
  std::string _notificationID, _notificationContent;
  RECORD(_notificationID, _notificationContent)
  const std::string& notificationID() const { return _notificationID; }
  const std::string& notificationContent() const { return _notificationContent; }
};

// One kind of reminder: when it comes, and what happens when a parent opens it.
class NotificationBehaviour : public Component {
  FIELDS(Component, activationID)
  std::vector<std::string> activationID;

  virtual void Init() = 0;
  virtual void OnNotificationOpen(const std::string& data) = 0;
  virtual void OnRemoteNotificationOpen(const std::string& key, const std::string& value);
  virtual void UpdateNotification() = 0;  // schedules its notifications; all earlier ones are gone
  virtual bool CanRegisterNotification(const std::string& activationID) = 0;
  virtual bool CompareData(const std::string& id) = 0;  // whether a notification with this data is one of its own
  virtual void RegisterTestNotification(const std::string& notificationID) = 0;
  virtual void ActivateTestNotification() = 0;
};

// Lets every behaviour schedule its reminders once the start-up is over, and again in the new language after a change.
class NotificationManager : public Component {
  FIELDS(Component, arrayLocalNotification, arrayRemoteNotification)
  std::vector<Ref<NotificationBehaviour>> arrayLocalNotification, arrayRemoteNotification;

  void UpdateNotifications();
  void InitializeNotifications();
  void OnNotificationReceive(NotificationEventData notificationEventData);
  void OnRemoteNotificationReceive(const std::string& key, const std::string& value);

  // For the debug tools.
  static void ReceiveTestNotification(const std::string& data);
  static void ClearTestNotifications() { ManagerNotificationSmart::ClearAllNotifications(); }
  static void RegisterTestNotification(const std::string& data);

  void OnWake() override;
  void OnEnable() override {
    LocalizationManager::OnLanguageChangeEvent.Add(this, &NotificationManager::UpdateNotifications);
  }
  void OnDisable() override {
    LocalizationManager::OnLanguageChangeEvent.Remove(this, &NotificationManager::UpdateNotifications);
  }
  void OnFirstFrame() override { StartRoutine(WaitForStartUp()); }

 private:
  Routine WaitForStartUp();
  static inline Ref<NotificationManager> _instance;
  bool _canUpdateSendNotifications = false;
};

}  // namespace lumo
