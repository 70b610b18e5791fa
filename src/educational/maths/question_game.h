#pragma once

#include "educational/framework/tap_reading_game.h"

namespace lumo::Educational::Maths {

// The frame of the comparing and adding games: a round is laid out, opened, in some of them with a spoken question, and
// closed by the right answer.
class QuestionGame : public TapReadingGame {
  FIELDS(TapReadingGame)
  QuestionGame() {
    _help = {.until = Help::Until::Game, .hand = 0, .word = "fx_tx_try_again", .wordAfter = 0.5f, .guideIsSad = false};
    _roundsToPlay = 4;
  }
  void Activate(const StartData& startData) override;

 protected:
  virtual Routine StartSequence() = 0;  // lays a round out and opens it
  virtual std::string Praise() const { return RoundsRemain() ? Sounds::Praise() : "fx_tx_lumo_well_done"; }

  void ReportOnlyWhenOpen() {
    _reportsAtStart = false;
    _reportsWhenOpen = true;
  }
  void StartRound();
  void OpenRound();
  bool AsksInThisRound() const { return _roundsPlayed == 0 || (_asksEvery && _roundsPlayed % _asksEvery == 0); }
  void Ask(Lines question);  // of several clips: RepeatQuestion() says it
  void PlayQuestionAudio() override;
  void CloseRound();
  void CloseRoundWithStar();                   // for games that don't celebrate: the last star needn't wait
  void PraiseRound(const Lines& reason = {});  // after what is being said
  void NextRoundOrComplete();
  Routine NextRoundOrCelebrate(float celebrationTime);
  Routine CelebrateWithWellDone(Ref<AudioClip> sound, float celebrationTime);  // or the next round, too

  // A tapped thing says its number. One of those that are counted already says it again.
  void Count(const Ref<SpriteRenderer>& thing, std::vector<Ref<SpriteRenderer>>& counted);
  // What was counted goes, one after the other, to who wants it.
  void Send(const std::vector<Ref<SpriteRenderer>>& things, const Ref<Transform>& goal);

  int _asksEvery = 0;  // rounds from one question to the next; with 0 only the first round asks
  bool _reportsAtStart = true, _reportsWhenOpen = false;  // when a round tells its number
  std::string _bubbleLine;                                // said at a tap on the bubble; without one, the question is

 private:
  void PlayBubbleAudio();
};

// Grows or shrinks a thing, with a sound.
void Pop(const Mover& thing, float scale, float duration, const Sounds::Sound& sound);

}  // namespace lumo::Educational::Maths
