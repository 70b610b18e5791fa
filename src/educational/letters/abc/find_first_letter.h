#pragma once

#include "educational/letters/abc/alphabet_game.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Letters {

class ItemSpelledWordLetter : public Component {
  FIELDS(Component, _letterText, _activeLetterColor, _inactiveLetterColor)
  void SetLetter(const std::string& letter, bool isActive);
  void HideLetter() { _letterText->text = "?"; }
  void ShowLetter();

  Ref<Label> _letterText;
  Color _activeLetterColor, _inactiveLetterColor;
  std::string _letter;
};

struct FindFirstLetterTD {
  float GSStartDelay = 0.3f, AnimationDuration = 0.35f, RGStartDelay = 0.4f, RGDelayAfterLetterShow = 1;
  float TileSpacing = 2.2f;
  RECORD(GSStartDelay, AnimationDuration, RGStartDelay, RGDelayAfterLetterShow, TileSpacing)
};

// A picture and its word, whose first letter is missing: pop the balloon that carries it.
class Game_FindFirstLetter : public LetterBalloonGame {
  FIELDS(LetterBalloonGame, _tweaker, _wordSpriteSizer, _tiles)
  FindFirstLetterTD _tweaker;
  Ref<ItemSpriteSizer> _wordSpriteSizer;
  std::vector<Ref<ItemSpelledWordLetter>> _tiles;  // enough for the longest word

 private:
  Routine ShowQuestion() override;
  Routine ShowAnswer(Vec3 poppedAt) override;
  void Touched(const Ref<Collider>& collider) override;
  std::string AskedLine() const override { return _word.Line(); }
  void SpellWord();

  Word _word;
};

}  // namespace lumo::Educational::Letters
