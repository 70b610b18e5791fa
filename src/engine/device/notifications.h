#pragma once

#include <string>
#include <vector>

#include "engine/device/device.h"

// The list of what is scheduled lies in the data folder. Desktops have no alarms for apps, so there this very program
// is called when a notification is due: by a timer of the user's, or by the app while it runs. It shows the
// notification, starts the app when somebody opens it, and has itself called again for the next.
namespace lumo {

std::vector<DeviceServices::Notification> ReadNotifications();
void LoadNotifications();

// The program and its words, as the app is started on this desktop. Until they are set, nobody is called.
void CallOnDesktop(std::vector<std::string> app);
void RemindWhenDue();  // once a frame

void NameOpenButton(const std::string& word);  // of the notifications that are shown from now on

// What the call does, without the app: only Files must have been started. It lasts until the notification is gone, and
// becomes the app when it was opened.
void ShowDueNotification(const std::string& appId, const std::vector<std::string>& app);

// Words that make the program do that, or open the app as a notification with this data does.
inline constexpr char kRemindOption[] = "--remind", kOpenedOption[] = "--opened";

inline constexpr char kOpenButtonFile[] = "device/open_button";
inline constexpr char kWithdrawnFile[] = "device/withdrawn";  // written anew, it takes back what is still shown

}  // namespace lumo
