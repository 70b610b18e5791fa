#include "educational/maths/classic/pick_similar_numbers.h"

#include "educational/framework/symbol_start_data.h"
#include "educational/letters/letter_rounds.h"
#include "framework/core/localization_manager.h"
#include "toolkit/effects/effects.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_PickSimilarNumbers)

static constexpr size_t kNumberRounds = 5;

void Game_PickSimilarNumbers::Activate(const StartData& startData) {
  ListenToTheGuide();
  onWishBubbleTap.Set(this, &Game_PickSimilarNumbers::PlayCurrentSymbolAudio);
  for (auto& balloon : arrayMathBalloons) balloon->SetDefaultVariables();
  Symbols symbols = Symbols::Of(startData, _gameType);
  _arraySymbolsToPlay = DrawRounds(symbols.required, symbols.optional, _gameType == GameType::ABC ? 0 : kNumberRounds);
  if (_gameType != GameType::ABC) _roundsToPlay = StartDataAs<MathGamesStartData>(startData).RoundsToPlay;
  int symbolCount = static_cast<int>(_arraySymbolsToPlay.size());
  _roundsToPlay = _useArrayCount ? symbolCount : std::min(_roundsToPlay, symbolCount);
  StartRoutine(StartSequence());
}

// Where a child names the numbers, only the second name is spoken in other languages.
std::string Game_PickSimilarNumbers::AskedLine() const {
  if (_gameType != GameType::NUMBERS_COUNTING) return Line(_asked);
  return (LocalizationManager::IsEnglish() ? "fx_kid_boy_" : "fx_tx_kid_boy_") + _asked;
}

// The wrong balloons show what other rounds ask for.
std::vector<std::string> Game_PickSimilarNumbers::DrawBalloonSymbols() const {
  std::vector<std::string> others = Utils::DistinctSubtractArrays(_arraySymbolsToPlay, {_asked});
  if (_gameType == GameType::ABC)
    std::erase_if(others, [this](auto& letter) { return Letters::Alphabet::CanBeConfused(letter, _asked); });
  return FillUp(std::vector(static_cast<size_t>(_generatedNumbers), _asked), others, arrayMathBalloons.size());
}

Routine Game_PickSimilarNumbers::StartSequence() {
  ReportProgress();
  PopAway(Text_GreatJob);
  if (_amount) _amount->PutAway();
  _asked = _arraySymbolsToPlay.at(static_cast<size_t>(_roundsPlayed));
  _correctCount = 0;
  _generatedNumbers = _hasDuplicateAnswers ? Random::Range(_minCorrectAnswer, _maxCorrectAnswer) : 1;
  std::vector<std::string> symbols = DrawBalloonSymbols();
  for (size_t i = 0; i < arrayMathBalloons.size(); ++i) {
    arrayMathBalloons[i]->SetActive(true);
    arrayMathBalloons[i]->SetData(symbols[i]);
    ManagerSounds::PlayEffect(_tweaker.GSBalloonSpawnSound, 0, 0, false, {}, 0.65f);
    co_await Seconds(_tweaker.GSDelayAfterEachBalloonSpawn);
  }
  if (_roundsPlayed == 0) {
    co_await Sounds::Say(gameIntroductionAudio());
    co_await Seconds(_tweaker.GSDelayAfterIntroductionAudio);
  }
  PlayCurrentSymbolAudio();
  onQuestionUpdated(_gameType == GameType::ABC ? LumoQuestion::OfAudio() : LumoQuestion::OfText(_asked));
  if (_waitForQuestion) co_await Seconds(0.5f);
  SetRoundOpen(true);
}

void Game_PickSimilarNumbers::PopBalloon(const Ref<ItemMathBalloon>& balloon) {
  ForceStopHelper();
  balloon->Pop(questionPosition, questionFontSize);
  if (_gameType != GameType::ABC) return PlayCurrentSymbolAudio();
  // What was only heard is seen, too, once the first one has flown to the guide.
  auto show = [this] {
    if (_initialized) onQuestionUpdated(LumoQuestion::OfText(_asked));
  };
  if (_correctCount == 1) CallLater(balloon->successAnimationTime, {this, show});
}

void Game_PickSimilarNumbers::ShowAmount() {
  constexpr float kBetween = 0.1f;
  for (int i = 0; i < std::stoi(_asked); ++i) _amount->Add(nullptr, {}, kBetween * static_cast<float>(i));
}

Routine Game_PickSimilarNumbers::RoundFinishedSequence() {
  if (_gameType == GameType::ABC) Letters::TellLetter(*this, _asked);
  co_await Seconds(_tweaker.RFStartDelay);
  Sounds::Play(_tweaker.RFBalloonFlyAwaySound);
  for (auto& balloon : arrayMathBalloons)
    if (!balloon->isPopped) balloon->FlyAway(2);
  if (_amount) ShowAmount();
  co_await Seconds(_tweaker.RFDelayAfterBalloonFlyAway + 1);
  ShowGreatJob(_tweaker.RFGreatJobTextAnimationDuration);
  co_await Seconds(_tweaker.RFDelayAfterGreatJobAnimation);
  Sounds::Play(Praise());
  onQuestionHide();
  if (_ride && !RoundsRemain()) _ride->SetTrigger("Turn");
  co_await Seconds(_tweaker.RFDelayAfterQuestionHide);
  if (RoundsRemain()) {
    StartRoutine(StartSequence());
    co_return;
  }
  PopAway(Text_GreatJob);
  onComplete();
}

}  // namespace lumo::Educational::Maths
