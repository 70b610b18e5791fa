#include "educational/letters/words/sounding_games.h"

#include "educational/framework/items/scene_objects_animator.h"
#include "educational/letters/letter_rounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/buttons/button_physics.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Letters::Blending {

REGISTER_TYPE(SoundingCard)
REGISTER_TYPE(Game_Cards)
REGISTER_TYPE(Game_Photos)
REGISTER_TYPE(Game_FirstLetterAnimals)

constexpr float kSlideDistance = 32;  // out of sight on every screen
constexpr float kRed = 0.5f;          // seconds that a wrong card is; then one hears "Try again!"

SoundingGame::SoundingGame() {
  _help.words = 1;
  _help.wordAfter = kRed;
}

void SoundingGame::Activate(const StartData& startData) {
  _wordsToAsk = _tweaker.Words;
  _roundFinishDelay = _tweaker.RFDelayAfterCelebrate;
  Utils::Shuffle(_wordsToAsk);
  ChooseWords();
  onWishBubbleTap.Set(this, &SoundingGame::PlayQuestionAudio);
  EducationalTapGameBase::Activate(startData);
  PlayerTapEvent.Clear();
}

Routine SoundingGame::StartRoundSequence() {
  StartRoundStartActions();
  _wasAsked = false;
  _rightCard.Next([this] {
    Utils::Shuffle(_tapItemsList);
    return _tapItemsList[0];
  });
  Deal();
  co_await Seconds(_tweaker.SGDelayBeforeAnimation);
  co_await BringIn();
  onQuestionUpdated(LumoQuestion::OfAudio());
  co_await EducationalTapGameBase::StartRoundSequence();
}

// From left to right, so that the order gives nothing away.
Routine SoundingGame::BringIn() {
  auto cards = _tapItemsList;
  std::ranges::sort(cards, {}, [](auto& card) { return card->Position().x; });
  for (auto& card : cards) {
    Sounds::Play(_tweaker.SGCardAnimationSound);
    Tween::Scale(card, 1, _tweaker.SGCardAnimationDuration).SetEase(Ease::OutBack);
    co_await Seconds(_tweaker.SGCardAnimationDelay);
  }
  co_await Seconds(_tweaker.SGCardAnimationDuration);
}

void SoundingGame::PlayQuestionAudio() {
  if (_initialized && !_asking.IsRunning()) _asking = StartRoutine(Ask());
}

Routine SoundingGame::Ask() {
  for (char letter : AskedWord().text) {
    co_await Seconds(_tweaker.SGLettersSpellingDelay);
    Sounds::Play(Alphabet::Of({&letter, 1}).SoundLine());
    co_await Seconds(_tweaker.SGLettersSpellingDelay);
  }
  if (std::exchange(_wasAsked, true)) Sounds::Play(AskedWord().Line());
}

void SoundingGame::SayWhatItIs(const Ref<EducationalTapItemBase>& wrongCard) {
  Interrupt(WordLine(wrongCard->_mainText->text));
}

void SoundingGame::Interrupt(const std::string& line) {
  if (_asking.IsRunning()) {
    _asking.Stop();
    _asking = StartRoutine(AskAfterwards());
  }
  Sounds::Play(line);
}

Routine SoundingGame::AskAfterwards() {
  co_await Seconds(2 * kRed);  // "Try again!" is due by then
  co_await Speech::Silence();
  co_await Ask();
}

Routine SoundingGame::FinishRoundSequence() {
  const Word& word = AskedWord();
  _asking.Stop();
  Solved();
  onProgressUpdate(_roundsPlayed + 2, _roundsToPlay);  // this one isn't counted yet
  FinishRoundStartActions();
  co_await Praise(word);
  onQuestionHide();
  TakeOut();
  co_await Seconds(_tweaker.RFDelayAfterCardFinishAnimations);
  co_await EducationalTapGameBase::FinishRoundSequence();
}

Routine SoundingGame::Praise(const Word& word) {
  const bool wasLast = _roundsPlayed == _roundsToPlay;
  Sounds::Play(word.Line());
  Sounds::Play(_tweaker.RFSuccessSound);
  co_await Seconds(_tweaker.RFDelayAfterSuccessSound);
  Sounds::Play(wasLast ? "fx_tx_lumo_well_done" : Sounds::Praise());
  if (!wasLast) Sounds::Play(_tweaker.RFSuccessSound);
}

void SoundingGame::TakeOut() { SceneObjectsAnimator::AnimateObjects(this, _tapItemsList, {}, 0.35f, "fx_page15"); }

void Game_Cards::Deal() {
  std::vector<std::string> words = _wrongCardDataList.empty() ? _tweaker.Words : _wrongCardDataList;
  if (std::ranges::find(words, AskedWord().text) == words.end()) words.push_back(AskedWord().text);
  Utils::Shuffle(words);
  auto isAnother = [this](auto& word) { return !Utils::Contains(Alphabet::Pictured(word).also, AskedWord().text); };
  std::ranges::stable_partition(words, isAnother);  // a cap is a hat, too
  std::iter_swap(words.begin(), std::ranges::find(words, AskedWord().text));
  for (size_t i = 0; i < _tapItemsList.size(); ++i)
    _tapItemsList[i]->SetData(
        {.Sprite = Alphabet::Pictured(words.at(i)).Picture(), .IsCorrect = i == 0, .MainText = words[i]});
  _asking = StartRoutine(Ask());
}

Vec3 Game_Cards::PlaceOfRightCard() const {
  return (*std::ranges::find_if(_tapItemsList, [](auto& card) { return card->IsCorrect; }))->Position();
}

void Game_Cards::Solved() {
  const Ref<Transform> rider =
      _keepsakes->Add(AskedWord().Picture(), PlaceOfRightCard(), _tweaker.RFDelayAfterSuccessSound);
  rider->GetInChildren<Label>(true)->text = AskedWord().text;
}

// The base mixes its list in each round.
void Game_Photos::Activate(const StartData& startData) {
  _photos = _tapItemsList;
  Game_Cards::Activate(startData);
}

Vec3 Game_Photos::PlaceOutside(size_t photo, const Places& places) const {
  return places.empty() ? _photos[photo]->InitialPosition + Vec2{kSlideDistance, 0} : places.at(photo)->Position();
}

Routine Game_Photos::BringIn() {
  Sounds::Play(_tweaker.SGCardAnimationSound);
  for (size_t i = 0; i < _photos.size(); ++i) {
    const auto& photo = _photos[i];
    photo->transform->SetLocalScale(1);
    photo->transform->SetAngle(Random::Range(-5.0f, 5.0f));
    photo->SetPosition(PlaceOutside(i, _cardStartingTansformList));
    Tween::Move(photo, photo->InitialPosition, _tweaker.SGCardAnimationDuration);
  }
  co_await Seconds(_tweaker.SGCardAnimationDuration);
}

void Game_Photos::Solved() {
  Sounds::Play("fx_screenshot");
  Tween::PunchScale(_camera, {0.25f, 0.25f}, {.duration = 0.5f, .vibrato = 3});
  _flash->SetPosition(PlaceOfRightCard());
  _flash->SetAlpha(0.85f);
  Tween::Fade(_flash, 0, 0.6f);
  _keepsakes->Add(AskedWord().Picture(), PlaceOfRightCard(), 0.4f);
}

void Game_Photos::TakeOut() {
  Sounds::Play(_tweaker.SGCardAnimationSound);
  for (size_t i = 0; i < _photos.size(); ++i)
    Tween::Move(_photos[i], PlaceOutside(i, _cardFinishTransfromList), _tweaker.SGCardAnimationDuration)
        .OnComplete(this, [photo = _photos[i]] {
          photo->transform->SetLocalScale(0);
          photo->ResetPosition();
        });
}

// The guide says the introduction alone.
void Game_FirstLetterAnimals::Activate(const StartData& startData) {
  SoundingGame::Activate(startData);
  PlayerTapEvent.Set(this, [this] {
    if (_initialized) Interrupt(gameIntroductionAudio()->name);
  });
  if (auto animal = _picture->Get<ButtonPhysics>())  // it is as glad of a tap as the dog and the cat are
    animal->onClick.Set(this, &Game_FirstLetterAnimals::Solved);
}

// The dog or the cat comes last, the other one earlier.
void Game_FirstLetterAnimals::ChooseWords() {
  if (_isNotFirstLetterAnimals) return;
  const bool dogIsLast = Random::Range(0, 2) == 0;
  _wordsToAsk.resize(_roundsToPlay - 2);
  _wordsToAsk.push_back(dogIsLast ? "cat" : "dog");
  Utils::Shuffle(_wordsToAsk);
  _wordsToAsk.push_back(dogIsLast ? "dog" : "cat");
}

static void Paint(Label& letter, Addition::WhichPicture::ColorData& colors) {
  letter.color = Utils::GetRandomElementAndRemove(colors.FontColors);
  letter.outlineColor = Utils::GetRandomElementAndRemove(colors.FontOutlineColors);
}

void Game_FirstLetterAnimals::Deal() {
  SpawnAnimal();
  const std::string first = AskedWord().text.substr(0, 1);
  LetterList ofOtherNames;  // who takes the hen for a chicken isn't to find a c
  for (auto& name : AskedWord().also) ofOtherNames.push_back(name.substr(0, 1));
  LetterList letters = DealLetters(first, _lettersWeUse, _tapItemsList.size(), ofOtherNames);
  std::iter_swap(letters.begin(), std::ranges::find(letters, first));
  auto colors = _colorDataForLettersList;
  for (size_t i = 0; i < _tapItemsList.size(); ++i) {
    if (i > 0) std::erase(_lettersWeUse, letters[i]);
    _tapItemsList[i]->SetData({.IsCorrect = i == 0, .MainText = letters[i]});
    if (!colors.empty()) Paint(*_tapItemsList[i]->_mainText, i == 0 ? colors.front() : Random::Element(colors));
    _tapItemsList[i].As<SoundingCard>()->onWrong = {this, &Game_FirstLetterAnimals::BeSad};
  }
}

void Game_FirstLetterAnimals::SpawnAnimal() {
  if (_instAnimal) _instAnimal->Hide();
  _instAnimal = AskedWord().text == "dog" ? _dog : AskedWord().text == "cat" ? _cat : nullptr;
  if (_instAnimal) _instAnimal->SetActive(true);
  _picture->SetActive(!_instAnimal);
  _picture->sprite = AskedWord().Picture();
  Tween::Scale(_animalHolderTransform, 1, _tweaker.SGCardAnimationDuration).SetEase(Ease::OutBack);
}

void Game_FirstLetterAnimals::SayWhatItIs(const Ref<EducationalTapItemBase>& wrongCard) {
  Interrupt(Alphabet::Of(wrongCard->_mainText->text).SoundLine());
  const bool needsHelp = GetMistakeCount() % 2 == 1;  // this one isn't counted yet
  if (needsHelp) CallLater(1, {this, &Game_FirstLetterAnimals::LetRightCardGlow});
}

Routine Game_FirstLetterAnimals::BringIn() {
  co_await SoundingGame::BringIn();
  if (_roundsPlayed == 0) co_await Sounds::Say(gameIntroductionAudio());
}

// "Well done! b, bat!"
Routine Game_FirstLetterAnimals::Praise(const Word& word) {
  Sounds::Stop(gameIntroductionAudio());
  Sounds::Play("fx_tx_lumo_well_done");
  Sounds::Play(Alphabet::Of(word.text.substr(0, 1)).SoundLine());
  co_await Seconds(_tweaker.RFDelayAfterCelebrate);
  co_await Sounds::Say(word.Line());
  KeepWithItsLetter(word);
}

void Game_FirstLetterAnimals::LetRightCardGlow() {
  if (auto move = _initialized ? NextMove() : std::nullopt) move->glow->Animate(2);
}

void Game_FirstLetterAnimals::BeSad() {
  if (_instAnimal) return _instAnimal->PlaySad();
  if (_isNotFirstLetterAnimals || Tween::IsTweening(_picture->transform)) return;
  Tween::PunchRotation(_picture, {0, 0, 12}, {.duration = 0.8f, .vibrato = 5});  // it shakes its head
}

void Game_FirstLetterAnimals::Solved() {
  if (_instAnimal) return _instAnimal->PlayHappy();
  Tween::KillTarget(_picture->transform, true);
  // It may be tapped as its holder grows or shrinks.
  Tween::JumpLocal(_picture, _picture->transform->LocalPosition(), {.jumps = 2, .duration = 0.8f});
}

// A thing goes into a present, an animal onto a block. For the last animal there is none: the stage stays its own.
void Game_FirstLetterAnimals::KeepWithItsLetter(const Word& word) {
  const Ref<Sprite> picture = _instAnimal ? Assets::Find<Sprite>("word_" + word.text) : word.Picture();
  const Ref<Transform> kept = _keepsakes->Add(picture, _picture->Position());
  if (!kept) return;
  kept->Find("Text")->Get<Label>()->text = word.text.substr(0, 1);
  Tween::Scale(_animalHolderTransform, 0.0f, _tweaker.SGCardAnimationDuration);
}

void SoundingCard::SetData(const TapItemBaseParameters& parameters) {
  EducationalTapItemBase::SetData(parameters);
  _backgroundImage->sprite = _normalBackgroundSprite;
}

void SoundingCard::SetCorrect(bool) {
  EducationalTapItemBase::SetCorrect(_grows);
  _backgroundImage->sprite = _correctBackgroundSprite;
  if (_grows) CallLater(1, {this, &SoundingCard::ResetScale});
}

void SoundingCard::SetWrong() {
  Shake();
  _backgroundImage->sprite = _wrongBackgroundSprite;
  onWrong();
  CallLater(kRed, {this, [this] { _backgroundImage->sprite = _normalBackgroundSprite; }});
}

}  // namespace lumo::Educational::Letters::Blending
