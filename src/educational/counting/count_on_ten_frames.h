/*
 * Declares the timings, the balloon answer and the game that joins them to two ten frames. The
 * rounds run through the hooks of CountingGamesBase: the balloons are clickable answers,
 * DealNumbers gives out the numbers, and the right one decides how far the second frame is filled.
 * RoundStartSequence and RoundEndSequence are routines, so they can wait out the delays kept in
 * _tweaker.
 */
#pragma once

#include "educational/counting/counting_game.h"
#include "educational/counting/ten_frame.h"

// Count a full ten frame and on into a second one, and pop the balloon with the number.
namespace lumo::Educational::Counting {

// Times, sizes and eases have defaults, the sounds have none. RECORD names every field again, so a
// new field has to be added in both places.
struct CountOnTenFramesTD {
  float DelayBeforeRoundStart = 0.1f, FrameSpawnTime = 0.4f, DelayAfterFrameSpawn = 0.5f, FrameCountableTime = 0.1f;
  float DelayAfterSingleFrameCountableSpawn = 0.1f, DelayBeforeAnswersSpawn = 0.2f, AnswerSpawnTime = 0.4f;
  float DelayAfterAnswerSpawn = 0.5f, DelayBeforeRoundEnd = 0.1f, FrameHideTime = 0.4f, DelayAfterFrameHide = 0.4f;
  float BalloonHideTime = 0.5f, DelayAfterBalloonHide = 1.3f, TextScaleUpValue = 1.2f, TextScaleTime = 0.4f;
  float TextMoveTime = 0.4f, DelayBeforeTextHide = 0.7f;
  Ease FrameSpawnEase = Ease::InOutSine, FrameCountableEase = Ease::InQuad, AnswerSpawnEase = Ease::InSine;
  Ease FrameHideEase = Ease::InQuad, BalloonHideEase = Ease::InSine, TextMoveEase = Ease::InSine;
  Ref<AudioClip> FrameSpawnSound, FrameCountablesSpawnSound, AnswerSpawnSound, FrameHideSound, BalloonHideSound;
  RECORD(DelayBeforeRoundStart, FrameSpawnTime, DelayAfterFrameSpawn, FrameCountableTime,
         DelayAfterSingleFrameCountableSpawn, DelayBeforeAnswersSpawn, AnswerSpawnTime, DelayAfterAnswerSpawn,
         DelayBeforeRoundEnd, FrameHideTime, DelayAfterFrameHide, BalloonHideTime, DelayAfterBalloonHide,
         TextScaleUpValue, TextScaleTime, TextMoveTime, DelayBeforeTextHide, FrameSpawnEase, FrameCountableEase,
         AnswerSpawnEase, FrameHideEase, BalloonHideEase, TextMoveEase, FrameSpawnSound, FrameCountablesSpawnSound,
         AnswerSpawnSound, FrameHideSound, BalloonHideSound)
};

// Replaces how an answer spawns, hides, shakes and reacts when right; its number and id still come
// from SetNumber of the base.
class ItemBalloonAnswer : public ItemCountingClickable {
  FIELDS(ItemCountingClickable, _balloonRenderer, _incorrectStrokeGO, _balloonVisualsGO, _floatingItem,
         _balloonPopParticle)

  void Init();
  void SetColor(Color col);
  void Spawn(float time, float scale, Ease ease) override;  // it rises, and keeps its size
  void CorrectAction() override;                            // it pops; its number stays
  void ShakeObject(Callback<> afterRotatingAction) override;
  void Hide(float time, float scale, Ease ease, Callback<> AfterHideAction = {}) override;  // it flies off
  void MoveTextToCenter(const Ref<Transform>& parent, const CountOnTenFramesTD& td);

 private:
  void ResetText();
  Ref<SpriteRenderer> _balloonRenderer;
  Ref<SceneObject> _incorrectStrokeGO, _balloonVisualsGO;
  Ref<FloatingItem> _floatingItem;
  Ref<ItemParticleSystem> _balloonPopParticle;
  Ref<Transform> _textParent;
  Vec3 _defPosition, _textDefPosition, _textDefScale;
};

class Game_CountOnTenFrames : public CountingGamesBase {
  FIELDS(CountingGamesBase, _tweaker, _itemFrameFirst, _itemFrameSecond, _itemBalloonsList, _balloonColorList)
  void Activate(const StartData& startData) override;
  void OnDestroy() override { Sounds::Stop(_tweaker.FrameCountablesSpawnSound); }

 private:
  void Init() override;
  void PrepareRound() override;
  void ChooseColor();
  // The first frame stands for 10 and the second for the rest: a right answer of 13 leaves 13 - 10
  // = 3. The range must not start below 10, or the count can turn negative. The answers have to be
  // registered before this, because DealNumbers deals to the list as it stands.
  void ChooseCount() { _secondFrameActiveItemsCount = DealNumbers() - 10; }
  void ChooseRandomSprite() override;
  Routine RoundStartSequence() override;
  Routine SpawnCounters(Ref<ItemFrame> frame);
  Routine RoundEndSequence() override;
  void SetRoundOpen(bool open) override;
  // A new list at each call, first frame first; its Refs still lead to the same two frames.
  std::vector<Ref<ItemFrame>> Frames() const { return {_itemFrameFirst, _itemFrameSecond}; }

  CountOnTenFramesTD _tweaker;
  Ref<ItemFrame> _itemFrameFirst, _itemFrameSecond;
  std::vector<Ref<ItemBalloonAnswer>> _itemBalloonsList;
  std::vector<Color> _balloonColorList;  // at least one for each
  // Set by ChooseCount: 1 to 10 with the default range of 11 to 20.
  int _secondFrameActiveItemsCount = 0;
};

}  // namespace lumo::Educational::Counting
