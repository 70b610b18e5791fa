/*
 * Measures play and idle time of games and logs their clicks, starts and ends. A start stores the
 * game's id and start time and resets the idle counters; an end turns idle tracking off, builds
 * the parameters from that stored state, logs them and clears the id. The cleared id makes a
 * second end without a new start do nothing. Inner games have their own id and start time but
 * share the idle counters and the module name. Extras are added last, so that a logger which keeps
 * the last of repeated names lets them override the standard values.
 */
#include "framework/core/analytics/module_game_analytics.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/json_handler.h"
#include "framework/core/manager_app.h"
#include "framework/core/time_utils.h"

namespace lumo {

REGISTER_TYPE(AnalyticsInteraction)

static constexpr const char* SETTING_PARAMETERS = "game_type";
static constexpr const char* GAME_LOAD_SOURCE = "start_type";
static constexpr const char* GAMEPLAY_DURATION = "sec";
static constexpr const char* IDLE_GAMEPLAY_DURATION = "sec_idle";
static constexpr const char* IDLE_STATE_COUNT = "idle_count";

void AnalyticsInteraction::Activate() {
  // Counting starts from now, otherwise the time before the game could be taken for a first pause.
  LastActiveTimeStamp = Time::Real();
  _IdleTimeInSeconds = 0;
  _IdleTimeCount = 0;
  Instance()->SetEnabled(true);
}

// Only stops the updates. The totals stay, and the end events read them after this call.
void AnalyticsInteraction::Deactivate() { Instance()->SetEnabled(false); }

void AnalyticsInteraction::OnUpdate() {
  constexpr double longestPause = 10;
  for (const Touch& touch : Input::Touches()) {
    // Fingers that rest or lift are no sign of activity and leave the time stamp alone.
    if (touch.phase != TouchPhase::Began && touch.phase != TouchPhase::Moved) continue;
    double gap = Time::Real() - LastActiveTimeStamp;
    // Only a new touch can end a pause. A finger that rests for 20 seconds and then moves just
    // renews the time stamp.
    if (touch.phase == TouchPhase::Began && gap > longestPause) {
      // The whole gap counts, not just the part above the limit: 12 seconds without touch add 12
      // and one pause, while exactly 10 add nothing.
      _IdleTimeInSeconds += gap;
      ++_IdleTimeCount;
    }
    // Set for each active touch, so a second finger landing in the same frame doesn't count the
    // pause again.
    LastActiveTimeStamp = Time::Real();
  }
}

static std::string StartType() { return AnalyticsDictionary::GetValue(AnalyticConstant::LoadOrigin); }

// The start is in Unix seconds: from 1000 to 1090 gives 90. Idle time is contained in that figure,
// not taken off, and its fraction is cut, so 12.7 becomes 12.
static void AddTimes(GameParameterBuilder& parameters, int64_t start) {
  parameters.Add(GAMEPLAY_DURATION, TimeUtils::UnixTimeInSeconds() - start)
      .Add(IDLE_GAMEPLAY_DURATION, AnalyticsInteraction::IdleSeconds())
      .Add(IDLE_STATE_COUNT, AnalyticsInteraction::IdleCount());
}

std::string ModuleGameAnalytics::AgeAndHandPreferences() {
  Ref<ApplicationConfig> config = ManagerApp::Config();
  if (!config) return "";
  // Age group 0 without the hand flag gives "1/1", group 2 with it gives "3/2". With no
  // configuration the text is empty.
  return std::to_string(config->AgeGroup() + 1) + "/" + (config->HandSide() ? "2" : "1");
}

void ModuleGameAnalytics::SetStartType(const std::string& startType) {
  AnalyticsDictionary::StoreValue(AnalyticConstant::LoadOrigin, startType);
}

void ModuleGameAnalytics::LobbyIconClick(const std::string& lobbyIconID, int lobbyClickCount) {
  // Stored for the events that follow: the next game start and end report this icon as their start
  // type until another value is set.
  SetStartType(lobbyIconID);
  AnalyticsManager::LogEvent("click_lobby_icon",
                             GameParameterBuilder().Add("icon_id", lobbyIconID).Add("count", lobbyClickCount));
}

void ModuleGameAnalytics::GameStart(const Ref<ModuleGameData>& game, const GameParameterBuilder& extras) {
  // The game must not be null here; only GetSubModuleName accepts that.
  GameStart(game->AnalyticsID(), game->ModuleName(), extras);
}

void ModuleGameAnalytics::GameStart(const std::string& gameID, const std::string& moduleName,
                                    const GameParameterBuilder& extras) {
  AnalyticsInteraction::Activate();
  // The crash side gets the id before the event is logged, so an error during logging is already
  // recorded with this game.
  CurrentGameID = CrashAnalyticsManager::CurrentGame = gameID;
  LastTimeStamp = TimeUtils::UnixTimeInSeconds();
  ModuleName = moduleName;
  AnalyticsManager::LogEvent("game_start", GameParameterBuilder()
                                               .Add("module", moduleName)
                                               .Add("game_id", gameID)
                                               .Add(SETTING_PARAMETERS, AgeAndHandPreferences())
                                               .Add(GAME_LOAD_SOURCE, StartType())
                                               .Add(extras));
}

void ModuleGameAnalytics::GameExit(const GameParameterBuilder& extras) {
  // No game is running, or GameDone has already reported its end.
  if (!CurrentGameID) return;
  AnalyticsInteraction::Deactivate();
  GameParameterBuilder parameters;
  parameters.Add("game_id", *CurrentGameID)
      .Add(SETTING_PARAMETERS, AgeAndHandPreferences())
      .Add(GAME_LOAD_SOURCE, StartType());
  // Present only when GetSubModuleName was called for this game and the name wasn't empty.
  if (SubModuleName && !SubModuleName->empty()) parameters.Add("sub_module", *SubModuleName);
  AddTimes(parameters, LastTimeStamp);
  AnalyticsManager::LogEvent("game_exit", parameters.Add(extras));
  // Otherwise the next game's exit would carry this sub module.
  SubModuleName.reset();
  CurrentGameID.reset();
}

void ModuleGameAnalytics::GameDone(const GameParameterBuilder& extras) {
  if (!CurrentGameID) return;
  AnalyticsInteraction::Deactivate();
  GameParameterBuilder parameters;
  parameters.Add("game_id", *CurrentGameID).Add(SETTING_PARAMETERS, AgeAndHandPreferences());
  if (!ModuleName.empty()) parameters.Add("module", ModuleName);
  parameters.Add(GAME_LOAD_SOURCE, StartType());
  AddTimes(parameters, LastTimeStamp);
  AnalyticsManager::LogEvent("game_done", parameters.Add(extras));
  // Leaves nothing for a following GameExit to report, so a finished game isn't also logged as
  // left.
  CurrentGameID.reset();
}

void ModuleGameAnalytics::InnerGameClick(const Ref<ModuleGameData>& game, const GameParameterBuilder& extras) {
  // The module name in lower case becomes part of the event name: "Puzzle" gives "click_puzzle".
  InnerGameClick(StringUtils::InLowerCase(game->ModuleName()), game->ModuleName(), game->AnalyticsID(), extras);
}

void ModuleGameAnalytics::InnerGameClick(const std::string& gameID, const std::string& moduleName,
                                         const std::string& innerGameID, const GameParameterBuilder& extras) {
  AnalyticsInteraction::Activate();
  // Kept apart from the outer game's start, whose play time goes on counting from its own stamp.
  LastTimeStampInner = TimeUtils::UnixTimeInSeconds();
  InnerGameID = CrashAnalyticsManager::CurrentGame = innerGameID;
  ModuleName = moduleName;
  AnalyticsManager::LogEvent("click_" + gameID, GameParameterBuilder()
                                                    .Add("module", moduleName)
                                                    .Add("id", innerGameID)
                                                    .Add(SETTING_PARAMETERS, AgeAndHandPreferences())
                                                    .Add(GAME_LOAD_SOURCE, StartType())
                                                    .Add(extras));
}

void ModuleGameAnalytics::InnerGameExit(const Ref<ModuleGameData>& game, const GameParameterBuilder& extras) {
  InnerGameExit(StringUtils::InLowerCase(game->ModuleName()), game->AnalyticsID(), extras);
}

void ModuleGameAnalytics::InnerGameExit(const std::string& gameID, const std::string& innerGameID,
                                        const GameParameterBuilder& extras) {
  if (!InnerGameID) return;
  AnalyticsInteraction::Deactivate();
  GameParameterBuilder parameters;
  // An empty id falls back on the one remembered from the click.
  parameters.Add("id", innerGameID.empty() ? *InnerGameID : innerGameID)
      .Add("module", ModuleName)
      .Add(SETTING_PARAMETERS, AgeAndHandPreferences())
      .Add(GAME_LOAD_SOURCE, StartType());
  AddTimes(parameters, LastTimeStampInner);
  AnalyticsManager::LogEvent("exit_" + gameID, parameters.Add(extras));
  InnerGameID.reset();
}

GameParameterBuilder ModuleGameAnalytics::GetSubModuleName(const Ref<ModuleGameData>& game) {
  // With no game the remembered name stays as it was and nothing is added.
  if (!game) return {};
  SubModuleName = game->DisplayName();
  return GameParameterBuilder().Add("sub_module", game->DisplayName());
}

}  // namespace lumo
