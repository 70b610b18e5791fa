#pragma once

#include "educational/counting/counting_game.h"

// Three muffins carry numbers as candles. The child taps the one that the guide names, and its candles are blown out.
namespace lumo::Educational::Counting {

struct ItemCandleData {
  std::string CandleID;  // a digit
  Ref<Sprite> CandleSprite;
  Vec2 CandleOffset;             // from where the others stand
  Vec2 CandleFireLocalPosition;  // on its wick
  RECORD(CandleID, CandleSprite, CandleOffset, CandleFireLocalPosition)
};

class ItemCandle : public Component {
  FIELDS(Component, _candleContentRenderer, _candleFireGO, _candleSmokeParticle)
  Ref<SpriteRenderer> _candleContentRenderer;
  Ref<SceneObject> _candleFireGO;

  void SetData(const ItemCandleData& candleData);  // and lights it
  void AnimateCandle(float candleBurnTimingX, float candleBurnTimingY, Ease candleBurningEase);
  void BlowCandle();
  void StopSmoke() { _candleSmokeParticle->Stop(false); }

 private:
  Ref<ItemParticleSystem> _candleSmokeParticle;
  Vec2 _offset;
};

class ItemMuffin : public ItemCountingClickable {
  FIELDS(ItemCountingClickable, _muffinPaperRenderer, _candleFirst, _candleSecond, _contentTransform)
  Ref<ItemCandle> _candleFirst, _candleSecond;

  void SetCandleData(const ItemCandleData& first, const ItemCandleData& second);
  void SetColor(const std::string& colorHtml) { Color::TryParse(colorHtml, _muffinPaperRenderer->color); }
  void AnimateCandles(float candleBurnTimingX, float candleBurnTimingY, Ease candleBurningEase);
  void BlowCandles();
  void StopSmokes();
  void ShakeObject(Callback<> afterRotatingAction) override;
  void Hide(float time, float scale, Ease ease, Callback<> AfterHideAction = {}) override;
  Ref<Transform> GetContentTransform() override { return _contentTransform; }

 private:
  Ref<SpriteRenderer> _muffinPaperRenderer;
  Ref<Transform> _contentTransform;
};

struct FindTheNumberCandleTD {
  float DelayBeforeRoundStart = 0.3f, MuffinSpawnTime = 0.4f, DelayAfterMuffinSpawn = 0.4f, CandleBurnTimingX = 0.5f;
  float CandleBurnTimingY = 0.4f, DelayAfterAllMuffinsSpawned = 0.1f, DelayAfterQuestionBubbleSpawn = 0.3f;
  float DelayBeforeRoundEnd = 1.2f, MuffinHideTime = 0.4f, DelayAfterMuffinHide = 0.4f;
  float DelayAfterIncorrectMuffinsHide = 0.1f, DelayAfterBlowCandle = 1.2f, DelayAfterQuestionHide = 0.3f;
  Ease MuffinSpawnEase = Ease::InSine, CandleBurningEase = Ease::InSine, MuffinHideEase = Ease::InSine;
  Ref<AudioClip> MuffinSpawnSound, MuffinHideSound, BlowCandleSound;
  RECORD(DelayBeforeRoundStart, MuffinSpawnTime, DelayAfterMuffinSpawn, CandleBurnTimingX, CandleBurnTimingY,
         DelayAfterAllMuffinsSpawned, DelayAfterQuestionBubbleSpawn, DelayBeforeRoundEnd, MuffinHideTime,
         DelayAfterMuffinHide, DelayAfterIncorrectMuffinsHide, DelayAfterBlowCandle, DelayAfterQuestionHide,
         MuffinSpawnEase, CandleBurningEase, MuffinHideEase, MuffinSpawnSound, MuffinHideSound, BlowCandleSound)
};

// Its numbers have two digits.
class Game_FindTheNumberCandle : public CountingGamesBase {
  FIELDS(CountingGamesBase, _tweaker, _muffinList, _candleDataList)
  void Activate(const StartData& startData) override;

 private:
  void PrepareRound() override;
  void ChooseNumber();
  void ChooseColor();
  const ItemCandleData& CandleFor(char digit) const;
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;
  Routine TakeAway(Ref<ItemMuffin> muffin);

  FindTheNumberCandleTD _tweaker;
  std::vector<Ref<ItemMuffin>> _muffinList;
  std::vector<ItemCandleData> _candleDataList;
};

}  // namespace lumo::Educational::Counting
