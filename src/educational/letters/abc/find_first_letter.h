#pragma once

#include "educational/letters/abc/alphabet_game.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Letters {

class ItemSpelledWordLetter : public Component {
  FIELDS(Component, _letterText, _activeLetterColor, _inactiveLetterColor)
  void SetLetter(const std::string& letter, bool isActive);
  void HideLetter() { _letterText->text = "?"; }
  void ShowLetter();

  static constexpr float kTurn = 0.3f;  // seconds until the question mark is gone, and again until the letter stands
  Ref<Label> _letterText;
  Color _activeLetterColor, _inactiveLetterColor;
  std::string _letter;
};

struct FindFirstLetterTD {
  float TileSpacing;
  Ref<AudioClip> GSMainSpriteAnimationSound, GSLetterSpawnAnimationSound, GSAnswersSpawnSound;
  float GSStartDelay, GSMainSpriteAnimationDuration, GSDelayAfterMainSpriteAnimation;
  float GSLetterSpawnAnimationDuration, GSDelayafterLetterSpawnAnimation;
  float GSDelayAfterWordAudio, GSDelayAfterAnswersSpawn;

  Ref<AudioClip> RGLetterShowSound, RGLetterDissappearAnimationSound;
  float RGStartDelay, RGDelayAfterAnswersFlyAway, RGDelayAfterLetterShow;
  float RGLetterDissappearAnimationDuration, RGWordSpriteAnimationDuration, RGDelayAfterSpriteAnimation;
  float FGDelayAfterCelebrate, FGDelayAfterWellDone;
  RECORD(TileSpacing, GSMainSpriteAnimationSound, GSLetterSpawnAnimationSound, GSAnswersSpawnSound, GSStartDelay,
         GSMainSpriteAnimationDuration, GSDelayAfterMainSpriteAnimation, GSLetterSpawnAnimationDuration,
         GSDelayafterLetterSpawnAnimation, GSDelayAfterWordAudio, GSDelayAfterAnswersSpawn, RGLetterShowSound,
         RGLetterDissappearAnimationSound, RGStartDelay, RGDelayAfterAnswersFlyAway, RGDelayAfterLetterShow,
         RGLetterDissappearAnimationDuration, RGWordSpriteAnimationDuration, RGDelayAfterSpriteAnimation,
         FGDelayAfterCelebrate, FGDelayAfterWellDone)
};

// A picture and its word, whose first letter is missing: pop the balloon that carries it.
class Game_FindFirstLetter : public LetterBalloonGame {
  FIELDS(LetterBalloonGame, _tweaker, _wordSpriteSizer, _tiles, _movingText)
  FindFirstLetterTD _tweaker{};
  Ref<ItemSpriteSizer> _wordSpriteSizer;
  std::vector<Ref<ItemSpelledWordLetter>> _tiles;  // enough for the longest word
  Ref<Label> _movingText;                          // flies from the balloon to its gap

 private:
  void PlayQuestionAudio() override { Sounds::Play(gameIntroductionAudio()); }  // also between rounds
  Routine ShowQuestion() override;
  Routine ShowAnswer(Vec3 poppedAt) override;
  Routine TakeLeave() override;
  void Touched(const Ref<Collider>& collider) override;
  std::string AskedLine() const override { return _word.Line(); }
  void SpellWord();

  Word _word;
};

}  // namespace lumo::Educational::Letters
