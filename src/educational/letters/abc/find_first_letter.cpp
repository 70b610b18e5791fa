#include "educational/letters/abc/find_first_letter.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(Game_FindFirstLetter)
REGISTER_TYPE(ItemSpelledWordLetter)

Routine Game_FindFirstLetter::ShowQuestion() {
  const FindFirstLetterTD& td = _tweaker;
  _word = Random::Element(Alphabet::Of(_currentAnswer).words);
  _wordSpriteSizer->SetSprite(_word.Picture());
  co_await Seconds(td.GSStartDelay);
  PopIn(_wordSpriteSizer->transform->Parent(), td.GSMainSpriteAnimationDuration, td.GSMainSpriteAnimationSound);
  co_await Seconds(td.GSDelayAfterMainSpriteAnimation);
  SpellWord();
  co_await Seconds(td.GSDelayafterLetterSpawnAnimation);
  if (_playedRoundCount == 0) co_await Sounds::Say(gameIntroductionAudio());
  co_await Sounds::Say(AskedLine());
  co_await Seconds(td.GSDelayAfterWordAudio);
  co_await DealBalloons(td.GSAnswersSpawnSound, td.GSDelayAfterAnswersSpawn);
}

void Game_FindFirstLetter::SpellWord() {
  float middle = static_cast<float>(_word.text.size() - 1) / 2;
  for (size_t i = 0; i < _word.text.size(); ++i) {
    _tiles.at(i)->SetLetter(_word.text.substr(i, 1), i == 0);
    _tiles[i]->transform->SetLocalPosition({(static_cast<float>(i) - middle) * _tweaker.TileSpacing, 0, 0});
    PopIn(_tiles[i], _tweaker.GSLetterSpawnAnimationDuration);
  }
  _tiles[0]->HideLetter();
  Sounds::Play(_tweaker.GSLetterSpawnAnimationSound);
}

Routine Game_FindFirstLetter::ShowAnswer(Vec3 poppedAt) {
  const FindFirstLetterTD& td = _tweaker;
  const float flight = td.RGDelayAfterAnswersFlyAway;
  _movingText->text = _currentAnswer;
  _movingText->SetPosition(poppedAt);
  _movingText->transform->SetLocalScale(1);
  co_await Seconds(td.RGStartDelay);
  LetBalloonsGo();
  Tween::Move(_movingText, _tiles[0]->_letterText->Position(), flight).SetEase(Ease::InOutSine);
  co_await Seconds(flight - ItemSpelledWordLetter::kTurn);
  _tiles[0]->ShowLetter();  // the question mark is gone when the letter lands
  co_await Seconds(ItemSpelledWordLetter::kTurn);
  Sounds::Play(td.RGLetterShowSound);
  co_await Sounds::Say(Alphabet::Of(_currentAnswer).NameLine());
  StartRoutine(SayWord(_wordSpriteSizer, _word));
  co_await Seconds(td.RGDelayAfterLetterShow);
  _movingText->transform->SetLocalScale(0);  // the tile's own stands below it
  _keepsakes->Add(_word.Picture(), _wordSpriteSizer->Position())->Find("Text")->Get<Label>()->text = _currentAnswer;
  for (auto& tile : _tiles) PopOut(tile, td.RGLetterDissappearAnimationDuration);
  PopOut(_wordSpriteSizer->transform->Parent(), td.RGWordSpriteAnimationDuration, td.RGLetterDissappearAnimationSound);
  co_await Seconds(td.RGDelayAfterSpriteAnimation);
}

Routine Game_FindFirstLetter::TakeLeave() {
  co_await Seconds(_tweaker.FGDelayAfterCelebrate);
  Sounds::Play("fx_tx_tessa_well_done");
  co_await Seconds(_tweaker.FGDelayAfterWellDone);
}

void Game_FindFirstLetter::Touched(const Ref<Collider>& collider) {
  if (collider->object == _wordSpriteSizer->object) Sounds::Play(AskedLine());
}

void ItemSpelledWordLetter::SetLetter(const std::string& letter, bool isActive) {
  _letterText->text = _letter = letter;
  _letterText->color = isActive ? _activeLetterColor : _inactiveLetterColor;
  transform->Find("Plate")->SetActive(letter != "-");  // that is no letter
}

void ItemSpelledWordLetter::ShowLetter() {
  Tween::Scale(_letterText, 0.0f, kTurn).OnComplete(this, [this] {
    _letterText->text = _letter;
    PopIn(_letterText, kTurn);
  });
}

}  // namespace lumo::Educational::Letters
