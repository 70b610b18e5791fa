#pragma once

#include "framework/core/analytics/game_parameters.h"

namespace lumo::Educational {

// Reports each start of a hosted game, and at most one end for it.
class EducationalGamesAnalytics : public Component {
 public:
  void GameStarted(const std::string& gameID, const GameParameterBuilder& extras);
  void GameDone(const GameParameterBuilder& extras) { GameEnded("game_done", extras); }
  void GameExit(const GameParameterBuilder& extras) { GameEnded("game_exit", extras); }

 private:
  void GameEnded(const std::string& event, const GameParameterBuilder& extras);
  GameParameterBuilder AboutTheGame() const;

  std::optional<std::string> _currentGameID;
  int64_t _lastTimeStamp = 0;
};

}  // namespace lumo::Educational
