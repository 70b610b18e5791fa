#include "educational/framework/lobby/analytics.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/time_utils.h"

namespace lumo::Educational {

REGISTER_TYPE(EducationalGamesAnalytics)

GameParameterBuilder EducationalGamesAnalytics::AboutTheGame() const {
  return GameParameterBuilder()
      .Add("game_id", *_currentGameID)
      .Add("game_type", ModuleGameAnalytics::AgeAndHandPreferences())
      .Add("start_type", AnalyticsDictionary::GetValue(AnalyticConstant::LoadOrigin));
}

void EducationalGamesAnalytics::GameStarted(const std::string& gameID, const GameParameterBuilder& extras) {
  _currentGameID = CrashAnalyticsManager::CurrentGame = gameID;
  _lastTimeStamp = TimeUtils::UnixTimeInSeconds();
  AnalyticsManager::LogEvent("game_start", AboutTheGame().Add(extras));
}

void EducationalGamesAnalytics::GameEnded(const std::string& event, const GameParameterBuilder& extras) {
  if (!_currentGameID) return;
  AnalyticsManager::LogEvent(event, AboutTheGame()
                                        .Add("sec", TimeUtils::UnixTimeInSeconds() - _lastTimeStamp)
                                        .Add("sec_idle", AnalyticsInteraction::IdleSeconds())
                                        .Add("idle_count", AnalyticsInteraction::IdleCount())
                                        .Add(extras));
  _currentGameID.reset();
}

}  // namespace lumo::Educational
