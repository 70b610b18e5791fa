#include "educational/letters/phonics/start_data.h"

#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Letters::Phonics {

REGISTER_TYPE(PhonicsGameStartData)
REGISTER_TYPE(LettersPanel)
REGISTER_TYPE(LettersContainer)

void AskedLetters::Take(LetterList letters) {
  _letters = std::move(letters);
  Utils::Shuffle(_letters);
}

std::string AskedLetters::OfRound(int round) const {
  auto index = static_cast<size_t>(round);
  return index < _letters.size() ? _letters[index] : Random::Element(_letters);
}

void SoundQuestion::Ask(EducationalGames_GameBase& game, const std::string& asked) {
  letter = asked;
  game.onQuestionUpdated(LumoQuestion::OfAudio());
  game.onWishBubbleTap.Set(&game, [this, &game] {
    game.BubbleTapAnimationEvent();
    Repeat(game, false);
  });
  Repeat(game, std::exchange(_isFirst, false));
}

void SoundQuestion::Repeat(EducationalGames_GameBase& game, bool withIntroduction) {
  const Ref<AudioClip> introduction = game.gameIntroductionAudio();
  const bool isIntroducing = _speaking.IsRunning() && Sounds::IsPlaying(introduction);  // a mistake may cut it short
  if (letter.empty() || isIntroducing) return;
  _speaking.Stop();
  _speaking = game.StartRoutine(Speak(withIntroduction && hasIntroduction ? introduction : nullptr));
}

// Who was wrong, and may soon be again, hears the sound at once: that would cut the introduction short.
Routine SoundQuestion::Speak(Ref<AudioClip> introduction) {
  const std::string sound = Alphabet::Of(letter).SoundLine();
  if (introduction && Speech::IsLastAnswerWrong()) co_await Sounds::Say(sound);
  if (introduction) co_await Sounds::Say(introduction);
  co_await Sounds::Say(sound);
}

void SoundQuestion::Answer(EducationalGames_GameBase& game) {
  if (letter.empty()) return;
  _speaking.Stop();
  Sounds::Stop(game.gameIntroductionAudio(), 0.1f);  // it may still wait for the first sound
  TellLetter(game, std::exchange(letter, ""));
}

}  // namespace lumo::Educational::Letters::Phonics
