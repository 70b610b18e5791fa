#include "framework/core/application_session_info.h"

namespace lumo {

static const bool hooked = Scenes::AddStartHook(ApplicationSessionInfo::OnSessionStarts);

static const char* const kSessionCount = "Applicaton_Session_Count";
static const char* const kLastDate = "Applicaton_Last_Session_Date";
static const char* const kDayCount = "Application_Played_Day_Count";

void ApplicationSessionInfo::OnSessionStarts() {
  int before = Preferences::GetInt(kSessionCount, -1);
  SessionCount = before + 1;
  IsFistSession = before == -1;
  Preferences::SetInt(kSessionCount, before + 1);

  DateTime now = DateTime::Now();
  PlayedDayCount = Preferences::GetInt(kDayCount, 0);
  if (auto last = DateTime::Parse(Preferences::GetString(kLastDate, now.ToText()))) {
    LastSessionStartLocalDate = *last;
    if (last->Date().ticks != now.Date().ticks) Preferences::SetInt(kDayCount, ++PlayedDayCount);
  }
  Preferences::SetString(kLastDate, now.ToText());
  SaveUpdates();
}

}  // namespace lumo
