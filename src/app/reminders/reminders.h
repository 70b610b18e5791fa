#pragma once

#include "framework/core/module_data.h"
#include "framework/core/notifications/notification_manager.h"
#include "framework/core/persistent_variable.h"

// When the app reminds parents of itself. What a reminder says is the key of a text.

namespace lumo {

// A reminder in several wordings, of which each installation keeps to one.
class VariantNotification : public NotificationBehaviour {
  FIELDS(NotificationBehaviour, arrayNotificationInfos)
  void Init() override {}
  void OnNotificationOpen(const std::string& data) override { Log::Info(data); }
  bool CanRegisterNotification(const std::string& id) override;
  bool CompareData(const std::string& id) override;
  void RegisterTestNotification(const std::string& notificationID) override;
  void ActivateTestNotification() override { OnNotificationOpen(arrayNotificationInfos.at(0).notificationID()); }

 protected:
  virtual const char* VariantKey() const = 0;
  void Schedule(const DateTime& time, double repeatSeconds = 0);

 private:
  const NotificationInfo& Variant() const;
  std::vector<NotificationInfo> arrayNotificationInfos;
};

// After a day without play, and again three days later. Evening play is followed up in the morning.
class NewDefaultNotification : public VariantNotification {
 public:
  void UpdateNotification() override { ScheduleFrom(DateTime::Now()); }
  void ScheduleFrom(const DateTime& now);

 private:
  const char* VariantKey() const override { return "NewDefaultNotification"; }
};

// The same at any hour. No scene uses it yet.
class DefaultNotification : public VariantNotification {
 public:
  void UpdateNotification() override;

 private:
  const char* VariantKey() const override { return "DefaultNotification"; }
};

// Every third afternoon, for those who open the app on most days.
class LoyalUserNotification : public VariantNotification {
  FIELDS(VariantNotification, sendPercentage)
  void UpdateNotification() override;
  void OnNotificationOpen(const std::string&) override {}
  bool CanRegisterNotification(const std::string& id) override;
  static bool OnGameStarts();  // asks for stars; false: it leads into no game

 private:
  // For each day, oldest first: whether the app was opened. Each change is stored.
  class PlayHistory {
   public:
    void LoadOrCreateHistory();
    void AddHistory(bool wasOpened, size_t days = 1);
    void SetLast(bool wasOpened);
    void Clear();  // down to today
    const std::vector<bool>& Days() const { return playedDayesInWeek; }

   private:
    void Store() const;
    std::vector<bool> playedDayesInWeek;
  };
  const char* VariantKey() const override { return "LoyalUserNotification"; }
  void RegisterNotification();

  float sendPercentage = 55;
  PlayHistory playHistory;
};

struct ControllerNotificationInfo {
  std::string _notificationID, _notificationContent, GameID;
  Ref<ModuleData> ModuleIdentifier;
  RECORD(_notificationID, _notificationContent, GameID, ModuleIdentifier)
};

// Knows reminders of single games and which module an opened one meant. It schedules none by itself.
class UnplayedGameNotification : public NotificationBehaviour {
  FIELDS(NotificationBehaviour, arrayControllerNotifications)
  void Init() override {}
  void UpdateNotification() override { Log::Error("Not Implemented"); }
  bool CanRegisterNotification(const std::string&) override;
  bool CompareData(const std::string& id) override { return GetNotificationInfoByNotID(id); }
  void OnNotificationOpen(const std::string& data) override;
  void RegisterTestNotification(const std::string& notificationID) override;
  void ActivateTestNotification() override { OnNotificationOpen(arrayControllerNotifications.at(0)._notificationID); }
  const Ref<ModuleData>& ModuleIdentifier() const { return _moduleIdentifier; }
  const ControllerNotificationInfo* GetNotificationInfo(const std::string& gameID) const {
    return Choose(&ControllerNotificationInfo::GameID, gameID);
  }
  const ControllerNotificationInfo* GetNotificationInfoByNotID(const std::string& id) const {
    return Choose(&ControllerNotificationInfo::_notificationID, id);
  }

 private:
  const ControllerNotificationInfo* Choose(std::string ControllerNotificationInfo::* field,
                                           const std::string& wanted) const;

  std::vector<ControllerNotificationInfo> arrayControllerNotifications;
  Ref<ModuleData> _moduleIdentifier;
};

// A notification that the cloud sends: its opening is counted.
class RemoteNotificationRule : public NotificationBehaviour {
  FIELDS(NotificationBehaviour, arrayNotificationID)
  void Init() override {}
  void UpdateNotification() override {}
  void OnNotificationOpen(const std::string&) override {}
  void OnRemoteNotificationOpen(const std::string& key, const std::string& value) override;
  bool CanRegisterNotification(const std::string&) override { return false; }
  bool CompareData(const std::string& id) override;
  void RegisterTestNotification(const std::string& notificationID) override;
  void ActivateTestNotification() override { OnRemoteNotificationOpen(arrayNotificationID.at(0), "0"); }

 private:
  virtual const char* TestText() const = 0;
  std::vector<std::string> arrayNotificationID;
};

class ChurnUserNotifications : public RemoteNotificationRule {
  const char* TestText() const override { return "Letters, numbers, shapes and colours are waiting"; }
};

class UserReviewNotification : public RemoteNotificationRule {
 public:
  static bool OnGameStarts();  // offers a letter to the support; false: it leads into no game

 private:
  const char* TestText() const override { return "Tell us what would you improve in our app"; }
};

}  // namespace lumo
