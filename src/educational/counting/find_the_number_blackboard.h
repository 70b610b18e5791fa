#pragma once

#include "educational/counting/counting_game.h"
#include "educational/framework/items/keepsakes.h"

// A piece of chalk writes two numbers on the blackboard; the child taps the one that the guide names.
namespace lumo::Educational::Counting {

struct FindTheNumberBlackboardTD {
  float DelayBeforeRoundStart = 0.1f, ChalkSpawnTime = 0.4f, DelayAfterChalkSpawn = 0.4f, ChalkRotationTime = 0.3f;
  float ChalkJumpTime = 0.4f, ChalkRotationMinAngle = -5, ChalkRotationMaxAngle = 5, ChalkDrawTime = 1.2f;
  float MoveChalkToNumberPositionTime = 0.2f, DelayBeforeWritingNumber = 0.3f, NumberSpawnTime = 0.4f;
  float ChlakWriteTime = 1, MoveChalkToDefaultPositionTime = 0.4f, DelayAfterQuestionBubbleSpawn = 0.5f;
  float DelayBeforeRoundEnd = 1.3f, NumberHideTime = 0.4f, DelayAfterNumberHide = 0.4f, DelayAfterQuestionHide = 0.5f;
  float ChalkHideTime = 0.4f;
  Ease ChalkSpawnEase = Ease::InSine, ChalkJumpEase = Ease::InCirc, ChalkRotationEase = Ease::OutSine;
  Ease MoveChalkToNumberPositionEase = Ease::OutQuad, MoveCHalkToDefaultPositionEase = Ease::InSine;
  Ease NumberHideEase = Ease::InSine, ChalkHideEase = Ease::OutSine;
  Ref<AudioClip> ChalkSpawnSound, ChalkJumpSound, ChalkDrawSound, MoveChalkToNumberPositionSound, WriteNumberSound;
  Ref<AudioClip> MoveChalkToDefaultPositionSound, NumberHideSound, ChalkHideSound;
  RECORD(DelayBeforeRoundStart, ChalkSpawnTime, DelayAfterChalkSpawn, ChalkRotationTime, ChalkJumpTime,
         ChalkRotationMinAngle, ChalkRotationMaxAngle, ChalkDrawTime, MoveChalkToNumberPositionTime,
         DelayBeforeWritingNumber, NumberSpawnTime, ChlakWriteTime, MoveChalkToDefaultPositionTime,
         DelayAfterQuestionBubbleSpawn, DelayBeforeRoundEnd, NumberHideTime, DelayAfterNumberHide,
         DelayAfterQuestionHide, ChalkHideTime, ChalkSpawnEase, ChalkJumpEase, ChalkRotationEase,
         MoveChalkToNumberPositionEase, MoveCHalkToDefaultPositionEase, NumberHideEase, ChalkHideEase, ChalkSpawnSound,
         ChalkJumpSound, ChalkDrawSound, MoveChalkToNumberPositionSound, WriteNumberSound,
         MoveChalkToDefaultPositionSound, NumberHideSound, ChalkHideSound)
};

// Its place is that of its tip.
class ItemChalk : public Component {
  FIELDS(Component, _chalkDotsRenderer, _chalkDotStartTR, _chalkDotEndTR)

  void Init();
  void SpawnChalk(float time, Ease ease) { GrowIn(transform, 1, time, ease); }
  void DrawChalkDots(const FindTheNumberBlackboardTD& td);  // the line between the two numbers
  void GoToDefaultPosition(float time, Ease ease);
  void Hide(float time, Ease ease);

 private:
  void DrawDown(const FindTheNumberBlackboardTD& td);
  Ref<SpriteRenderer> _chalkDotsRenderer;  // tiled, with its pivot at the top
  Ref<Transform> _chalkDotStartTR, _chalkDotEndTR;
  Vec3 _chalkDefaultPosition, _defaultRotation;
};

class ItemNumber : public ItemCountingClickable {
  FIELDS(ItemCountingClickable, _chalkUpTR, _chalkDownTR, _eyes)

  void MoveChalkTOStart(const Ref<Transform>& chalkTR, float time, Ease ease);
  void WriteWithChalk(const Ref<Transform>& chalkTR, float time);
  void Spawn(float time, float scale, Ease ease) override;  // it fades in
  void CorrectAction() override;
  void ShakeObject(Callback<> afterRotatingAction) override;

 private:
  Ref<Transform> _chalkUpTR, _chalkDownTR;  // where the scribble begins and ends
  Ref<SceneObject> _eyes;                   // the right one comes alive
};

class Game_FindTheNumberBlackboard : public CountingGamesBase {
  FIELDS(CountingGamesBase, _tweaker, _numberFirst, _numberSecond, _itemChalk, _amount, _drawings, _maxIdleTimeToHelp)
  void Activate(const StartData& startData) override;
  void OnUpdate() override;
  void RepeatQuestion() override {}  // it does so by itself
  // The asked number and another one.
  static std::pair<int, int> DrawNumbers(int min, int max);

 private:
  void PrepareRound() override;
  Routine RoundStartSequence() override;
  Routine DivideTheBoard();
  Routine Write(Ref<ItemNumber> number);
  void OnClickableClicked(Ref<ItemClickableBase> clickable) override;
  Routine RoundEndSequence() override;
  RoutineHandle CountInChalk(float middle, int number);
  void CheckForGameCompletion() override;

  FindTheNumberBlackboardTD _tweaker;
  Ref<ItemNumber> _numberFirst, _numberSecond;
  Ref<ItemChalk> _itemChalk;
  Ref<Keepsakes> _amount;                       // below the right number as many appear as it says
  std::vector<Ref<Sprite>> _drawings;           // of other things each round
  float _maxIdleTimeToHelp = 5, _idleTime = 0;  // then the number is said again
};

}  // namespace lumo::Educational::Counting
