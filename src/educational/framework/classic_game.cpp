#include "educational/framework/classic_game.h"

#include "framework/core/json_handler.h"

namespace lumo::Educational {

std::string ClassicGame::Line(const std::string& what) const {
  return (_gameType == GameType::ABC ? "fx_tx_tessa_" : "fx_tx_lumo_") + StringUtils::InLowerCase(what);
}

std::string ClassicGame::Praise() const {
  return _gameType == GameType::ABC ? Sounds::NarratorsPraise() : Sounds::Praise();
}

Routine ClassicGame::Celebrate(float seconds) {
  onCelebrate();
  Sounds::Play(Line("well_done"));
  co_await Seconds(seconds);
  onComplete();
}

}  // namespace lumo::Educational
