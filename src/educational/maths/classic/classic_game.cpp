#include "educational/maths/classic/classic_game.h"

namespace lumo::Educational::Maths {

std::string InLowerCase(std::string symbol) {
  for (char& letter : symbol) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return symbol;
}

void Flash(const Ref<Renderer>& renderer, Color wrong, Color normal) {
  Sequence()
      .AppendCallback([=] { renderer->color = wrong; })
      .AppendInterval(0.15f)
      .AppendCallback([=] { renderer->color = normal; })
      .AppendInterval(0.1f)
      .SetLoops(2)
      .SetTarget(renderer);
}

void ClassicGame::OnUpdate() {
  for (const Touch& touch : Input::Touches())
    if (_initialized && touch.phase == TouchPhase::Began) ProcessClick(Camera::Main()->ScreenToWorld(touch.position));
}

void ClassicGame::PlayQuestionAudio() {
  if (_initialized) Sounds::PlayUnlessPlaying(gameIntroductionAudio());
}

std::string ClassicGame::Line(const std::string& what) const {
  return (_gameType == GameType::ABC ? "fx_tx_tessa_" : "fx_tx_lumo_") + InLowerCase(what);
}

std::string ClassicGame::Praise() const {
  return _gameType == GameType::ABC ? Sounds::OneOf("fx_tx_tessa_success_", 8) : Sounds::Praise();
}

void ClassicGame::AnswerMistake() {
  Sounds::Play("fx_wrong7");
  if (!CountMistake()) return;
  Sounds::PlayUnlessPlaying(Line("try_again"));
  onWrongAction();
  ForceHelper();
}

Routine ClassicGame::Celebrate(float seconds) {
  onCelebrate();
  Sounds::Play(Line("well_done"));
  co_await Seconds(seconds);
  onComplete();
}

}  // namespace lumo::Educational::Maths
