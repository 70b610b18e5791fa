#pragma once

#include "educational/framework/game_base.h"
#include "educational/framework/start_data.h"

namespace lumo::Educational::Maths {

// The front-most thing of that kind under a point.
template <class T>
Ref<T> ItemAt(Vec2 point) {
  for (auto& collider : Query::AllAt(point))
    if (Ref<T> item = collider->Get<T>()) return item;
  return nullptr;
}

// All required ones, filled up to `count` with draws from the optional ones, shuffled.
template <class T>
std::vector<T> DrawRounds(std::vector<T> required, const std::vector<T>& optional, size_t count) {
  while (required.size() < count) required.push_back(Utils::GetRandomElement(optional));
  Utils::Shuffle(required);
  return required;
}

std::string InLowerCase(std::string symbol);
void Flash(const Ref<Renderer>& renderer, Color wrong, Color normal);  // twice

// The frame of the games that read taps and judge drops themselves.
class ClassicGame : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _gameType, _roundsToPlay)
  void OnUpdate() override;

 protected:
  virtual void ProcessClick(Vec2 point) {}  // only while the round is open, so two fingers answer once
  virtual void PlayQuestionAudio();         // a tap on the guide
  void ListenToTheGuide() { PlayerTapEvent.Set(this, &ClassicGame::PlayQuestionAudio); }

  // By the narrator in letter games, else by the guide: Line("well_done"), Line("3").
  std::string Line(const std::string& what) const;
  std::string Praise() const;
  void AnswerMistake();              // every second one gets a kind word and the hint
  Routine Celebrate(float seconds);  // and then complete
  bool CanHint() const { return _initialized && _helper && !_helper->IsHelperDisabled(); }
  void ReportProgress() { onProgressUpdate(_roundsPlayed + 1, _roundsToPlay); }
  bool RoundsRemain() const { return _roundsPlayed < _roundsToPlay; }

  static constexpr float kGlowTime = 2;
  GameType _gameType = GameType::MATH;
  int _roundsToPlay = 3, _roundsPlayed = 0;
  bool _initialized = false;  // the round is open
};

}  // namespace lumo::Educational::Maths
