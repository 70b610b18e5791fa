#include "educational/letters/abc/find_first_letter.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(Game_FindFirstLetter)
REGISTER_TYPE(ItemSpelledWordLetter)

Routine Game_FindFirstLetter::ShowQuestion() {
  _word = Utils::GetRandomElement(Alphabet::Of(_currentAnswer).words);
  _wordSpriteSizer->SetSprite(_word.Picture());
  co_await Seconds(_tweaker.GSStartDelay);
  PopIn(_wordSpriteSizer->transform->Parent(), _tweaker.AnimationDuration, "fx_pop1");
  co_await Seconds(_tweaker.AnimationDuration);
  SpellWord();
  co_await Seconds(_tweaker.AnimationDuration);
  if (_playedRoundCount == 0) co_await Sounds::Say(gameIntroductionAudio());
  co_await Sounds::Say(AskedLine());
}

void Game_FindFirstLetter::SpellWord() {
  float middle = static_cast<float>(_word.text.size() - 1) / 2;
  for (size_t i = 0; i < _word.text.size(); ++i) {
    _tiles.at(i)->SetLetter(_word.text.substr(i, 1), i == 0);
    _tiles[i]->transform->SetLocalPosition({(static_cast<float>(i) - middle) * _tweaker.TileSpacing, 0, 0});
    PopIn(_tiles[i], _tweaker.AnimationDuration);
  }
  _tiles[0]->HideLetter();
  Sounds::Play("fx_page17");
}

Routine Game_FindFirstLetter::ShowAnswer(Vec3) {
  co_await Seconds(_tweaker.RGStartDelay);
  LetBalloonsGo();
  co_await Seconds(_tweaker.RGDelayAfterLetterShow);
  Sounds::Play("fx_cartoonwink");
  _tiles[0]->ShowLetter();
  co_await Sounds::Say(Alphabet::Of(_currentAnswer).NameLine());
  co_await Seconds(_tweaker.RGDelayAfterLetterShow);
  for (auto& tile : _tiles) PopOut(tile, _tweaker.AnimationDuration);
  PopOut(_wordSpriteSizer->transform->Parent(), _tweaker.AnimationDuration, "fx_page15");
  co_await Seconds(_tweaker.AnimationDuration);
}

void Game_FindFirstLetter::Touched(const Ref<Collider>& collider) {
  if (collider->object == _wordSpriteSizer->object) Sounds::Play(AskedLine());
}

void ItemSpelledWordLetter::SetLetter(const std::string& letter, bool isActive) {
  _letterText->text = _letter = letter;
  _letterText->color = isActive ? _activeLetterColor : _inactiveLetterColor;
}

void ItemSpelledWordLetter::ShowLetter() {
  Tween::Scale(_letterText, 0.0f, 0.3f).OnComplete(this, [this] {
    _letterText->text = _letter;
    PopIn(_letterText, 0.3f);
  });
}

}  // namespace lumo::Educational::Letters
