/*
 * Declares the piggy bank game with its coins, its bank and its timings. The game holds the rules
 * and decides when things happen; the coins and the bank only carry out the motions it asks for.
 * Most of these take their times and eases from PiggyBankTD.
 */
#pragma once

#include "educational/counting/counting_drag_game.h"

// The guide shows a number; the child drags the three coins that carry it into the piggy bank.
namespace lumo::Educational::Counting {

// Spawn goes past ItemAnswerDraggable to the version of CountingDraggableBase, and Hide first
// stops whatever still moves the coin.
class Item_Coin : public ItemAnswerDraggable {
  FIELDS(ItemAnswerDraggable)
  void Spawn(float size, float time, Ease ease) override { CountingDraggableBase::Spawn(size, time, ease); }
  void Hide(float time, Ease ease) override;
};

// Shaking and fattening share one pivot, so a shake ends a growth under way; Hide shrinks
// _contentTR instead.
class Item_PiggyBank : public GrowingPlace {
  FIELDS(GrowingPlace, _objectPivotWithoutShadow)

  Item_PiggyBank() { _swellEase = Ease::OutCubic; }
  // The target is the bank's own position, so it lands where it was set up.
  void JumpInScene(float jumpPower, float time, Ease ease) {
    JumpInFromBelow(transform, Position(), jumpPower, time, ease);
  }
  void ShakePiggyBank(float shakeMinimum, float shakeMaximum, float singleShakeTime);
  void Fatten();  // by one coin
  void Hide() { Tween::Scale(_contentTR, 0.0f, 0.4f).SetEase(Ease::OutSine); }

 private:
  Ref<Transform> _objectPivotWithoutShadow;
  // The scale that Fatten aims at. It is kept from round to round: fifteen coins make a width of
  // 1.3.
  Vec3 _girth{1, 1, 1};
};

// Times are in seconds. A delay runs from the start of the motion before it, so it must be at
// least as long to let that motion finish: 0.5 after a jump of 0.4.
struct PiggyBankTD {
  float DelayBeforeRoundStart = 0, PiggyBankJumpPower = 5, PiggyBankJumpTime = 0.4f, DelayAfterPiggyBankJump = 0.5f;
  float CoinSpawnTime = 0.4f, DelayCoinSpawnTime = 0.4f, DelayAfterQuestionBubbleSpawn = 0.8f;
  float DelayBeforeRoundEnd = 0.2f, CoinHideTime = 0.4f, DelayAfterQUestionBubbleHide = 0.7f, CoinJumpHeight = 5;
  float CoinJumpTime = 0.6f, PiggyBankShakeMinimumRotation = -10, PiggyBankShakeMaximumRotation = 10;
  float PiggyBankSingleShakeTime = 0.1f;
  Ease PiggyBankJumpEase = Ease::InSine, CoinSpawnEase = Ease::InSine, CoinHideEase = Ease::InSine;
  Ref<AudioClip> PiggyBankJumpInSound, CoinSpawnSound, DragSound, CoinJumpSound, CoinFallSound;
  RECORD(DelayBeforeRoundStart, PiggyBankJumpPower, PiggyBankJumpTime, DelayAfterPiggyBankJump, CoinSpawnTime,
         DelayCoinSpawnTime, DelayAfterQuestionBubbleSpawn, DelayBeforeRoundEnd, CoinHideTime,
         DelayAfterQUestionBubbleHide, CoinJumpHeight, CoinJumpTime, PiggyBankShakeMinimumRotation,
         PiggyBankShakeMaximumRotation, PiggyBankSingleShakeTime, PiggyBankJumpEase, CoinSpawnEase, CoinHideEase,
         PiggyBankJumpInSound, CoinSpawnSound, DragSound, CoinJumpSound, CoinFallSound)
};

// Its range needs a number for each round, and one for each wrong coin of the last.
class Game_PiggyBank : public CountingGamesDraggingBase {
  FIELDS(CountingGamesDraggingBase, _tweaker, _coinList, _piggyBank)
  void Activate(const StartData& startData) override;

 private:
  void Init() override;
  void PrepareRound() override;
  void SetData();
  Routine RoundStartSequence() override;
  void TakeDraggableToCorrectPosition(Draggable coin, Place piggyBank) override;
  void CoinFell(const Draggable& coin);
  Routine RoundEndSequence() override;
  void CheckForGameCompletion() override;

  PiggyBankTD _tweaker;
  std::vector<Ref<Item_Coin>> _coinList;
  Ref<Item_PiggyBank> _piggyBank;
  std::vector<std::string> _numbersList;  // not asked yet
};

}  // namespace lumo::Educational::Counting
