/*
 * Plays one round for each letter picked, in shuffled order. StartGameSequence takes the next
 * letter and has the derived game show the question before the round opens. A touch then goes
 * through TouchAt: a wrong balloon says its name, the right one closes the round and starts
 * FinishRoundSequence, which loops back or says goodbye.
 */
#include "educational/letters/abc/alphabet_game.h"

#include "educational/framework/symbol_start_data.h"

namespace lumo::Educational::Letters {

void AlphabetGame::TakeLetters(const StartData& startData) {
  auto& data = StartDataAs<ABCGamesStartData>(startData);
  _arrayRequiredSymbols = data.requiredLettersList;
  // The full list is kept beside the picked one, because the wrong balloons are dealt from it.
  _arraySymbolsToPlay = PickForAPlay(_arrayRequiredSymbols, data.LettersPerPlay);
  ListenToTheGuide();
}

// ---- with balloons

void LetterBalloonGame::Activate(const StartData& startData) {
  TakeLetters(startData);
  Utils::Shuffle(_arraySymbolsToPlay);
  for (auto& balloon : SC_ArrayAnswers) balloon->SetDefaultVariables();
  onProgressUpdate(0, static_cast<int>(_arraySymbolsToPlay.size()));
  StartRoutine(StartGameSequence());
}

Routine LetterBalloonGame::StartGameSequence() {
  _currentAnswer = _arraySymbolsToPlay.at(static_cast<size_t>(_playedRoundCount));
  co_await ShowQuestion();
  SetRoundOpen(true);
}

Routine LetterBalloonGame::DealBalloons(Ref<AudioClip> sound, float delay) {
  LetterList letters = DealLetters(_currentAnswer, _arrayRequiredSymbols, SC_ArrayAnswers.size());
  std::vector<SpriteColorCombo> looks = ItemAnswerBalloon::Looks();
  for (size_t i = 0; i < letters.size(); ++i) {
    SC_ArrayAnswers[i]->transform->SetLocalScale(0.0f);
    // Each look is taken out once drawn, so one draw is not used for two balloons. There must be
    // at least as many looks as letters.
    SC_ArrayAnswers[i]->SetData(letters[i], Utils::GetRandomElementAndRemove(looks), GameType::MATH);
    Sounds::Play(sound);
    co_await Seconds(delay);
  }
}

void LetterBalloonGame::OnUpdate() {
  _fingers.Follow([this](Vec2 point, int finger) {
    if (_initialized) TouchAt(point, finger);
  });
}

void LetterBalloonGame::TouchAt(Vec2 point, int finger) {
  Ref<Collider> hit = Query::At(point);
  if (!hit) return;
  Ref<ItemAnswerBalloon> balloon = hit->Get<ItemAnswerBalloon>();
  // What is no balloon is left to the derived game.
  if (!balloon) return Touched(hit);
  // A finger that rests on a balloon or slides back over it answers only once.
  if (_fingers.HasTried(finger, balloon)) return;
  _fingers.NoteTry(finger, balloon);
  ResetHelper();
  if (balloon->Symbol != _currentAnswer) {
    balloon->PlayWrongAnimation();
    Sounds::Play(Alphabet::Of(balloon->Symbol).NameLine());
    return Mistake();
  }
  SetRoundOpen(false);
  StopSpeaking();
  Sounds::Stop(gameIntroductionAudio(), 0.1f);
  onCorrectAction();
  balloon->Pop();
  SC_CorrectParticles->SetPosition(balloon->Position());
  SC_CorrectParticles->Play();
  StartRoutine(FinishRoundSequence(balloon->Position()));
}

Routine LetterBalloonGame::FinishRoundSequence(Vec3 poppedAt) {
  // The count rises before the answer is shown, so IsLastRound already holds while ShowAnswer runs
  // for the last letter.
  onProgressUpdate(++_playedRoundCount + 1, static_cast<int>(_arraySymbolsToPlay.size()));
  co_await ShowAnswer(poppedAt);
  if (!IsLastRound()) {
    StartRoutine(StartGameSequence());
    co_return;
  }
  onCelebrate();
  co_await TakeLeave();
  onComplete();
}

void LetterBalloonGame::RepeatQuestion() {
  if (_initialized) Speak({gameIntroductionAudio()->name, AskedLine()});
}

void LetterBalloonGame::LetBalloonsGo() {
  for (auto& balloon : SC_ArrayAnswers) balloon->FlyAway();
}

std::optional<Move> LetterBalloonGame::NextMove() const {
  // Counts on a balloon with the asked letter having been dealt.
  const Ref<ItemAnswerBalloon>& right = *std::ranges::find(SC_ArrayAnswers, _currentAnswer, &ItemAnswerBalloon::Symbol);
  return Move{.from = right->Position(), .glow = right->SC_HelperGlow};
}

}  // namespace lumo::Educational::Letters
