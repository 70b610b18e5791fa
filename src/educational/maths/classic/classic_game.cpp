#include "educational/maths/classic/classic_game.h"

#include "framework/core/json_handler.h"

namespace lumo::Educational::Maths {

void Flash(const Ref<Renderer>& renderer, Color wrong, Color normal) {
  Sequence()
      .AppendCallback([=] { renderer->color = wrong; })
      .AppendInterval(0.15f)
      .AppendCallback([=] { renderer->color = normal; })
      .AppendInterval(0.1f)
      .SetLoops(2)
      .SetTarget(renderer);
}

std::string ClassicGame::Line(const std::string& what) const {
  return (_gameType == GameType::ABC ? "fx_tx_tessa_" : "fx_tx_lumo_") + StringUtils::InLowerCase(what);
}

std::string ClassicGame::Praise() const {
  return _gameType == GameType::ABC ? Sounds::OneOf("fx_tx_tessa_success_", 8) : Sounds::Praise();
}

void ClassicGame::AnswerMistake() { AnswerMistakeWith(Line("try_again")); }

Routine ClassicGame::Celebrate(float seconds) {
  onCelebrate();
  Sounds::Play(Line("well_done"));
  co_await Seconds(seconds);
  onComplete();
}

}  // namespace lumo::Educational::Maths
