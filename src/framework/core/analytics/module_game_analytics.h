#pragma once

#include <optional>

#include "framework/core/module_data.h"
#include "framework/core/singleton.h"

namespace lumo {

// How long the child was idle in the running game, told from its touches.
class AnalyticsInteraction : public GenericSingletonClass<AnalyticsInteraction> {
 public:
  static void Activate();
  static void Deactivate();
  static int64_t IdleSeconds() { return static_cast<int64_t>(_IdleTimeInSeconds); }
  static int IdleCount() { return _IdleTimeCount; }
  static inline PerRun<double> LastActiveTimeStamp = 0;

  void OnInstanceAwake() override { SetEnabled(false); }
  void OnUpdate() override;

 private:
  static inline PerRun<double> _IdleTimeInSeconds = 0;
  static inline PerRun<int> _IdleTimeCount = 0;
};

// Reports each game: its start, and its end as done or left, with play and idle times. Calls out of order do nothing.
class ModuleGameAnalytics {
 public:
  static void SetStartType(const std::string& startType);
  static void LobbyIconClick(const std::string& lobbyIconID, int lobbyClickCount);

  static void GameStart(const Ref<ModuleGameData>& game, const GameParameterBuilder& extras = {});
  static void GameStart(const std::string& gameID, const std::string& moduleName,
                        const GameParameterBuilder& extras = {});
  static void GameExit(const GameParameterBuilder& extras = {});
  static void GameDone(const GameParameterBuilder& extras = {});

  // For games inside a module's own screen.
  static void InnerGameClick(const Ref<ModuleGameData>& game, const GameParameterBuilder& extras = {});
  static void InnerGameClick(const std::string& gameID, const std::string& moduleName, const std::string& innerGameID,
                             const GameParameterBuilder& extras = {});
  static void InnerGameExit(const Ref<ModuleGameData>& game, const GameParameterBuilder& extras = {});
  static void InnerGameExit(const std::string& gameID, const std::string& innerGameID,
                            const GameParameterBuilder& extras = {});

  // Remembered for the game's exit, and given as an extra for its start.
  static GameParameterBuilder GetSubModuleName(const Ref<ModuleGameData>& game);
  static std::string AgeAndHandPreferences();

  static inline PerRun<int64_t> LastTimeStampInner = 0, LastTimeStamp = 0;
  static inline PerRun<std::optional<std::string>> InnerGameID, CurrentGameID, SubModuleName;
  static inline PerRun<std::string> ModuleName;
};

}  // namespace lumo
