#include "educational/counting/find_the_number_candle.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_FindTheNumberCandle)
REGISTER_TYPE(ItemMuffin)
REGISTER_TYPE(ItemCandle)

// ---- the rules

void Game_FindTheNumberCandle::Activate(const StartData& startData) {
  ReadStartData(startData);
  RepeatOnTapsAtTheGuide();
  for (auto& muffin : _muffinList) AddAnswer(muffin);
  PrepareRound();
}

void Game_FindTheNumberCandle::PrepareRound() {
  CountingGamesBase::PrepareRound();
  ChooseNumber();
  ChooseColor();
  StartRoutine(RoundStartSequence());
}

void Game_FindTheNumberCandle::ChooseNumber() {
  DealNumbers();
  for (auto& muffin : _muffinList)
    muffin->SetCandleData(CandleFor(muffin->GetID().at(0)), CandleFor(muffin->GetID().at(1)));
}

void Game_FindTheNumberCandle::ChooseColor() {
  Utils::Shuffle(_answerTextColorsList);
  for (size_t i = 0; auto& muffin : _muffinList) muffin->SetColor(_answerTextColorsList.at(i++));
}

const ItemCandleData& Game_FindTheNumberCandle::CandleFor(char digit) const {
  std::string id(1, digit);
  auto found = std::ranges::find(_candleDataList, id, &ItemCandleData::CandleID);
  if (found == _candleDataList.end()) throw DataError("there is no candle for the digit " + id);
  return *found;
}

Routine Game_FindTheNumberCandle::RoundStartSequence() {
  const FindTheNumberCandleTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  for (auto& muffin : _muffinList) {
    muffin->Spawn(td.MuffinSpawnTime, 1, td.MuffinSpawnEase);
    Sounds::Play(td.MuffinSpawnSound);
    co_await Seconds(td.DelayAfterMuffinSpawn);
    muffin->AnimateCandles(td.CandleBurnTimingX, td.CandleBurnTimingY, td.CandleBurningEase);
  }
  co_await Seconds(td.DelayAfterAllMuffinsSpawned);
  co_await Sounds::Say(gameIntroductionAudio());
  AskByVoice();
  co_await Seconds(td.DelayAfterQuestionBubbleSpawn);
  SetRoundOpen(true);
}

Routine Game_FindTheNumberCandle::RoundEndSequence() {
  const FindTheNumberCandleTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundEnd);
  Ref<ItemMuffin> right = WithID(_muffinList, _correctAnswer);
  for (auto& muffin : _muffinList)
    if (muffin != right) co_await TakeAway(muffin);
  co_await Seconds(td.DelayAfterIncorrectMuffinsHide);
  right->BlowCandles();
  Sounds::Play(td.BlowCandleSound);
  co_await Seconds(td.DelayAfterBlowCandle);
  co_await TakeAway(right);
  onQuestionHide();
  co_await Seconds(td.DelayAfterQuestionHide);
  CheckForGameCompletion();
}

Routine Game_FindTheNumberCandle::TakeAway(Ref<ItemMuffin> muffin) {
  muffin->Hide(_tweaker.MuffinHideTime, 0, _tweaker.MuffinHideEase);
  Sounds::Play(_tweaker.MuffinHideSound);
  co_await Seconds(_tweaker.DelayAfterMuffinHide);
}

// ---- a muffin and its candles

void ItemMuffin::SetCandleData(const ItemCandleData& first, const ItemCandleData& second) {
  _candleFirst->SetData(first);
  _candleSecond->SetData(second);
}

void ItemMuffin::AnimateCandles(float candleBurnTimingX, float candleBurnTimingY, Ease candleBurningEase) {
  for (auto& candle : {_candleFirst, _candleSecond})
    candle->AnimateCandle(candleBurnTimingX, candleBurnTimingY, candleBurningEase);
}

void ItemMuffin::BlowCandles() {
  _candleFirst->BlowCandle();
  CallLater(0.2f, {_candleSecond, &ItemCandle::BlowCandle});
}

void ItemMuffin::StopSmokes() {
  for (auto& candle : {_candleFirst, _candleSecond}) candle->StopSmoke();
}

void ItemMuffin::ShakeObject(Callback<> afterRotatingAction) {
  RockInRed(transform, {_muffinPaperRenderer}, std::move(afterRotatingAction));
}

void ItemMuffin::Hide(float time, float scale, Ease ease, Callback<> AfterHideAction) {
  StopSmokes();
  ItemCountingClickable::Hide(time, scale, ease, std::move(AfterHideAction));
}

void ItemCandle::SetData(const ItemCandleData& candleData) {
  _candleContentRenderer->sprite = candleData.CandleSprite;
  const Ref<Transform> candle = _candleContentRenderer->transform;
  const Vec2 lastOffset = std::exchange(_offset, candleData.CandleOffset);
  candle->SetLocalPosition(candle->LocalPosition() - lastOffset + _offset);
  Tween::KillTarget(_candleFireGO);
  _candleFireGO->transform->SetLocalPosition(candleData.CandleFireLocalPosition);
  _candleFireGO->transform->SetLocalScale(1);
}

void ItemCandle::AnimateCandle(float candleBurnTimingX, float candleBurnTimingY, Ease candleBurningEase) {
  Tween::ScaleX(_candleFireGO, Random::Range(0.97f, 1.23f), candleBurnTimingX)
      .SetEase(candleBurningEase)
      .SetLoops(-1, LoopType::Yoyo);
  Tween::ScaleY(_candleFireGO, Random::Range(0.97f, 1.17f), candleBurnTimingY)
      .SetEase(candleBurningEase)
      .SetLoops(-1, LoopType::Yoyo);
}

void ItemCandle::BlowCandle() {
  _candleSmokeParticle->transform->SetLocalPosition(_candleFireGO->transform->LocalPosition() - Vec3(0, 0.4f));
  _candleSmokeParticle->Play();
  Tween::KillTarget(_candleFireGO);
  Tween::Scale(_candleFireGO, 0.0f, 0.1f);
}

}  // namespace lumo::Educational::Counting
