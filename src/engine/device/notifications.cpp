/*
 * Keeps the scheduled notifications in memory, sorted by time, and writes them to a JSON file in
 * the data folder. LoadNotifications fills the list, the DeviceServices methods change it and
 * request a write through Save, and RemindWhenDue starts the program set by CallOnDesktop when its
 * moment has come. That moment, call.next, is shared: Save moves it up, and RemindWhenDue works
 * out the following one from the list.
 */
#include "engine/device/notifications.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/register.h"
#include "engine/device/program.h"
#include "engine/storage/files.h"
#include "engine/time/time.h"

namespace lumo {

using Notification = DeviceServices::Notification;

static constexpr char kFile[] = "device/notifications.json";
static std::vector<Notification> notifications;

static struct {
  std::vector<std::string> words;  // none: this is no desktop
  double next = 0;                 // Unix seconds
} call;

// A repeat stays on the grid of its first time: with at 100, repeat 60 and now 250 it is 150 late,
// 30 into a period, so next comes 250 + 60 - 30 = 280. A single one that has passed gives
// INFINITY, which never wins the minimum in RemindWhenDue.
static double NextTime(const Notification& notification) {
  double now = Time::Unix(), late = now - notification.at;
  if (late < 0) return notification.at;
  return notification.repeat > 0 ? now + notification.repeat - std::fmod(late, notification.repeat) : INFINITY;
}

static void Save() {
  Files::WriteLater(kFile, ValueTypeOf<decltype(notifications)>().write(&notifications).ToText(true), {});
  call.next = Time::Unix() + 2;  // several changes follow each other, and the list must have been written
}

std::vector<Notification> ReadNotifications() {
  std::vector<Notification> kept;
  std::string text;
  Data saved;
  ReadContext context;
  context.ignoreUnknown = true;
  // A file that is missing or can't be parsed leaves the list empty.
  if (Files::Read(kFile, text) && Data::TryParse(text, saved))
    Guarded([&] { ValueTypeOf<decltype(kept)>().read(&kept, saved, context); });
  return kept;
}

void LoadNotifications() { notifications = ReadNotifications(); }

void DeviceServices::CreateNotificationChannel(std::string_view id, std::string_view name, std::string_view) {
  Log::Info("device: notification channel " + std::string(id) + ", \"" + std::string(name) + "\"");
}

void DeviceServices::Schedule(const Notification& notification) {
  // An id stands for one notification, so scheduling it again replaces the old one.
  std::erase_if(notifications, [&](auto& other) { return other.id == notification.id; });
  auto later =
      std::find_if(notifications.begin(), notifications.end(), [&](auto& other) { return other.at > notification.at; });
  // Inserting before the first later one keeps the list sorted; equal times stay in the order they
  // were scheduled.
  notifications.insert(later, notification);
  Log::Info("device: notification \"" + notification.title + "\" is scheduled");
  Save();
}

void DeviceServices::CancelNotification(int id) {
  if (std::erase_if(notifications, [id](auto& notification) { return notification.id == id; })) Save();
}

void DeviceServices::CancelAllNotifications() {
  notifications.clear();
  Save();
  Files::WriteLater(kWithdrawnFile, "", {});
}

std::vector<Notification> DeviceServices::ScheduledNotifications() {
  std::erase_if(notifications,
                [](auto& notification) { return !notification.repeat && notification.at < Time::Unix(); });
  return notifications;
}

void CallOnDesktop(std::vector<std::string> app) {
  call.words = std::move(app);
  call.words.push_back(kRemindOption);
}

void NameOpenButton(const std::string& word) { Files::WriteLater(kOpenButtonFile, word, {}); }

void RemindWhenDue() {
  if (call.words.empty() || Time::Unix() < call.next) return;
  StartProgram(call.words);
  // With nothing left to come this stays INFINITY, and only the next Save has the program started
  // again.
  call.next = INFINITY;
  for (auto& notification : notifications) call.next = std::min(call.next, NextTime(notification));
}

}  // namespace lumo
