#pragma once

#include "educational/framework/symbol_start_data.h"
#include "educational/letters/alphabet.h"
#include "toolkit/education/education_data.h"

// What the rounds of all letter games are made with.
namespace lumo::Educational::Letters {

using LetterList = std::vector<std::string>;

// The records of all games whose letters or words lie on things to tap. The values are the template's.
struct TapLettersTD {
  Ref<AudioClip> SGAnimationSound, RFSuccessSound;  // of the things as they come and go
  float SGDelay, SGAnimationDuration, SGAnimationDelay, RFDelayAfterAnswer;
  Ref<ColorDataContainer> ColorsData;
  RECORD(SGAnimationSound, RFSuccessSound, SGDelay, SGAnimationDuration, SGAnimationDelay, RFDelayAfterAnswer,
         ColorsData)
};

// `count` letters in a random order: the answer, and others that can't be taken for it or for each other. They are of
// the pool, and of the alphabet where that is too small. Those of `never` would be right, too: none looks or sounds
// like one of them.
LetterList DealLetters(const std::string& answer, LetterList pool, size_t count, const LetterList& never = {});

// The places in which a word's letters lie before it is put together: by chance, but never so that it can be read.
std::vector<size_t> MixUp(const std::string& word);

void PopIn(const Mover& thing, float duration, const Sounds::Sound& sound = "");
void PopOut(const Mover& thing, float duration, const Sounds::Sound& sound = "");

// "h, hat!" What was right is heard, and the guide's bubble shows it.
void TellLetter(EducationalGames_GameBase& game, const std::string& letter);
// The picture of the letter's word jumps out of a thing, is looked at, and goes.
void LetWordJumpOut(const Component& game, const std::string& letter, Vec3 from, Vec3 to);
// It bounces on a thing, and is off.
constexpr float kBounceSeconds = 1.5f;
void LetWordBounce(const Component& game, const std::string& letter, Vec3 at);

// It hops while its word is said.
Routine SayWord(Ref<Component> picture, Word word);

// Sets a colour to `wrong` and back, twice.
Routine BlinkTwice(std::function<void(Color)> paint, Color wrong, Color normal);

}  // namespace lumo::Educational::Letters
