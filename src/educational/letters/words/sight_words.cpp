#include "educational/letters/words/sight_words.h"

#include "educational/framework/items/scene_objects_animator.h"
#include "educational/letters/alphabet.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(SightWordsGameStartData)
REGISTER_TYPE(SightWordHat)
REGISTER_TYPE(Game_MagicRabbit)
REGISTER_TYPE(Game_MagicHat)

void SightWordsGame::Activate(const StartData& startData) {
  auto& data = StartDataAs<SightWordsGameStartData>(startData);
  _correctWordsList = data.CorrectWordsList.empty() ? Alphabet::SightWords() : data.CorrectWordsList;
  _allWordsList = data.AllWordsList.empty() ? Alphabet::SightWords() : data.AllWordsList;
  Utils::Shuffle(_correctWordsList);
  for (size_t i = 0; i < std::min(_correctWordsList.size(), static_cast<size_t>(_roundsToPlay)); ++i)
    _known.insert(_correctWordsList[i]);  // their turn comes
  EducationalTapGameBase::Activate(startData);
}

Routine SightWordsGame::StartRoundSequence() {
  co_await Seconds(_tweaker.SGDelay);
  StartRoundStartActions();
  const std::string word = _correctWordsList[_roundsPlayed % _correctWordsList.size()];
  std::vector<std::string> words = _allWordsList;
  std::erase(words, word);
  Utils::Shuffle(words);
  std::ranges::stable_partition(words, [this](auto& other) { return !_known.contains(other); });
  words.insert(words.begin(), word);
  words.resize(_tapItemsList.size());
  _known.insert(words.begin(), words.end());
  Dress(words);
  for (auto& hat : _tapItemsList)
    hat.As<SightWordHat>()->onOpened = {this, [this, hat] { Opened(hat.As<SightWordHat>()); }};
  co_await ScaleHats(1);
  co_await EducationalTapGameBase::StartRoundSequence();
}

Routine SightWordsGame::ScaleHats(float scale) {
  SceneObjectsAnimator::AnimateObjects(this, _tapItemsList, {scale, scale, scale}, _tweaker.SGAnimationDuration,
                                       _tweaker.SGAnimationSound, true, true, _tweaker.SGAnimationDelay);
  co_await Seconds(_tweaker.SGAnimationDelay * _tapItemsList.size() + 0.1f);
}

Routine SightWordsGame::FinishRoundSequence() {
  FinishRoundStartActions();
  const RoutineHandle reading = StartRoutine(ReadAll());
  co_await NextFrame();  // what hops out of the hat is enough for one
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
  co_await Seconds(_tweaker.RFDelayAfterAnswer + 1.5f);
  co_await reading;
  onQuestionHide();
  Keep();
  co_await ScaleHats(0);
  const bool wasLast = _roundsPlayed == _roundsToPlay;
  if (!wasLast) Sounds::Play(_tweaker.RFSuccessSound);
  Sounds::Play(wasLast ? "fx_tx_lumo_well_done" : Sounds::Praise());
  co_await EducationalTapGameBase::FinishRoundSequence();
}

void Game_MagicRabbit::Dress(const std::vector<std::string>& words) {
  _correctWord = words.front();
  std::vector<ColorsSharedData> colors = _tweaker.ColorsData->ColorsDatasList;
  Utils::Shuffle(colors);
  auto hats = _tapItemsList;
  Utils::Shuffle(hats);
  for (size_t i = 0; i < hats.size(); ++i) {
    hats[i]->SetData({.IsCorrect = i == 0, .MainText = words[i]});
    hats[i]->_backgroundImage->color = colors.at(i).MainColor;
    hats[i].As<SightWordHat>()->_rabbit->Get<SpriteRenderer>()->color = Lerp(Color::White, colors[i].MainColor, 0.2f);
  }
  constexpr int kRoundsWithTheWord = 2;
  onQuestionUpdated(_roundsPlayed < kRoundsWithTheWord ? LumoQuestion::OfText(_correctWord) : LumoQuestion::OfAudio());
  onWishBubbleTap.Set(this, &Game_MagicRabbit::PlayQuestionAudio);
}

void Game_MagicRabbit::SayWhatItIs(const Ref<EducationalTapItemBase>& wrongHat) {
  Sounds::Play(WordLine(wrongHat->_mainText->text));
  onQuestionUpdated(LumoQuestion::OfText(_correctWord));
}

// It goes on sitting in a small hat before the stage, with its word and both of the hat's colour.
void Game_MagicRabbit::Keep() {
  const Ref<SpriteRenderer> rabbit = _lastOpened->_rabbit->Get<SpriteRenderer>();
  const Ref<Transform> kept = _keepsakes->Add(rabbit);
  kept->Find("Small hat")->Get<SpriteRenderer>()->color = _lastOpened->_backgroundImage->color;
  kept->Find("Text")->Get<Label>()->text = _correctWord;
}

// A mistake may have cut it short.
void Game_MagicRabbit::PlayQuestionAudio() {
  if (!_initialized || (_asking.IsRunning() && Sounds::IsPlaying(gameIntroductionAudio()))) return;
  _asking.Stop();
  _asking = StartRoutine(Ask());
}

Routine Game_MagicRabbit::Ask() {
  if (!_useNewAudioSystem) co_await Sounds::Say(gameIntroductionAudio());
  if (_initialized) co_await Sounds::Say(WordLine(_correctWord));
}

void Game_MagicHat::OnFirstFrame() {
  if (_startData) Activate(_startData);
}

void Game_MagicHat::Dress(const std::vector<std::string>& words) {
  if (_roundsPlayed == 0) {
    Utils::Shuffle(_surprises);
    Utils::Shuffle(_guests);
    onWishBubbleTap.Clear();  // it tells what came out, and asks nothing
  }
  std::ranges::rotate(_surprises, _surprises.begin() + static_cast<std::ptrdiff_t>(words.size()));  // others each round
  for (size_t i = 0; i < words.size(); ++i) {
    _tapItemsList[i]->SetData({.IsCorrect = true, .MainText = words[i]});
    const Ref<Sprite> meaning = MeaningOf(words[i]);
    _tapItemsList[i].As<SightWordHat>()->_rabbit->Get<SpriteRenderer>()->sprite = meaning ? meaning : _surprises.at(i);
    _tapItemsList[i]->_backgroundImage->color = _tweaker.ColorsData->ColorsDatasList.front().MainColor;
  }
}

Ref<Sprite> Game_MagicHat::MeaningOf(const std::string& word) const {
  auto found = std::ranges::find(_meanings, word, &Word::text);
  return found == _meanings.end() ? nullptr : found->Picture();
}

void Game_MagicHat::Opened(const Ref<SightWordHat>& hat) {
  SightWordsGame::Opened(hat);
  onQuestionUpdated(LumoQuestion::OfText(hat->_mainText->text));
}

Routine Game_MagicHat::ReadAll() {
  co_await Seconds(1);
  for (auto& hat : _tapItemsList) {
    Tween::Jump(hat, hat->Position(), {.power = 0.5f, .duration = 0.4f});
    onQuestionUpdated(LumoQuestion::OfText(hat->_mainText->text));
    co_await Sounds::Say(WordLine(hat->_mainText->text));
  }
}

// The last one is far too big for a hat: "elephant!"
void Game_MagicHat::Keep() {
  for (auto& hat : _tapItemsList) _finds->Add(hat.As<SightWordHat>()->_rabbit->Get<SpriteRenderer>());
  const bool isLast = _roundsPlayed == _roundsToPlay;
  const Ref<Sprite> guest = isLast ? Random::Element(_bigGuests) : _guests.at(static_cast<size_t>(_roundsPlayed - 1));
  _keepsakes->Add(guest, _lastOpened->Position());
  if (isLast) Sounds::Play("fx_tx_" + guest->name);
}

void SightWordHat::SetCorrect(bool doesScale) {
  onOpened();
  TapBoxItem::SetCorrect(doesScale);
  Sounds::Play(WordLine(_mainText->text));
}

}  // namespace lumo::Educational::Letters
