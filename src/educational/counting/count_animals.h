#pragma once

#include "educational/counting/counting_game.h"

// Count the birds, count the fishes: the child may tap the animals to count them aloud, and taps the card that says how
// many they are. The two differ in how the animals come and go.
namespace lumo::Educational::Counting {

struct CountAnimalsTD {
  float DelayBeforeRoundStart = 0.1f, DelayBeforeRoundEnd = 1;
  float AnswerSpawnTime = 0.4f, DelayAfterAnswerSpawn = 0.5f, AnswerHideTime = 0.4f;
  Ease AnswerSpawnEase = Ease::InSine, AnswerHideEase = Ease::OutSine;
  Ref<AudioClip> AnswerSpawnSound, AnswerHideSound;
  RECORD(DelayBeforeRoundStart, DelayBeforeRoundEnd, AnswerSpawnTime, DelayAfterAnswerSpawn, AnswerHideTime,
         AnswerSpawnEase, AnswerHideEase, AnswerSpawnSound, AnswerHideSound)
};

class CountAnimalsBase : public CountingGamesBase {
  FIELDS(CountingGamesBase, _itemAnswerList, _itemCountableList)
  void Activate(const StartData& startData) override;

 protected:
  void Init() override;
  void PrepareRound() override;
  void ChooseRandomSprite() override;

  Routine AskQuestion();
  Routine CountAndHideAnswers(CountAnimalsTD td);
  void PlayForAll(const Ref<AudioClip>& sound);  // twice for a big crowd

  std::vector<Ref<Item_Answer>> _itemAnswerList;
  std::vector<Ref<ItemCountable>> _itemCountableList;        // as many as the highest number
  std::vector<Ref<ItemCountable>> _itemCountableActiveList;  // those of this round: the first so many
  CountingSprites _picture;                                  // of this round

 private:
  void SetRoundOpen(bool open) override;
};

struct CountBirdsTD : CountAnimalsTD {
  FIELDS(CountAnimalsTD, BirdsSpawnSound, BirdSpawnTime, BirdSpawnEase, DelayAfterSingleBirdSpawn, BirdRotateMinAngle,
         BirdRotateMaxAngle, BirdSingleRotationTime, DelayAfterAllBirdSpawn, DelayAfterAnswerHide, BirdsHideSound,
         BirdsHideTime, BirdsHideEase, DelayAfterBirdsHide)
  Ref<AudioClip> BirdsSpawnSound, BirdsHideSound;
  float BirdSpawnTime = 0.2f, DelayAfterSingleBirdSpawn = 0.1f, DelayAfterAllBirdSpawn = 0.1f;
  float BirdRotateMinAngle = -5, BirdRotateMaxAngle = -5, BirdSingleRotationTime = 1.3f;
  float DelayAfterAnswerHide = 0.5f, BirdsHideTime = 0.2f, DelayAfterBirdsHide = 0.2f;
  Ease BirdSpawnEase = Ease::InQuad, BirdsHideEase = Ease::InQuad;
};

// They land on two swaying wires.
class Game_CountBirds : public CountAnimalsBase {
  FIELDS(CountAnimalsBase, _tweaker, _floatingRopesList, _ropeUpGO, _ropeDownGO)

 private:
  void Init() override;
  void ChooseRandomSprite() override;
  Routine RoundStartSequence() override;
  Routine Land(std::vector<Ref<ItemCountable>> birds);
  Routine RoundEndSequence() override;
  void FlyAway();
  std::vector<Ref<ItemCountable>> ThoseOfEarlierRounds();
  void CheckForGameCompletion() override;

  CountBirdsTD _tweaker;
  std::vector<Ref<FloatingRope>> _floatingRopesList;
  Ref<Transform> _ropeUpGO, _ropeDownGO;  // the rows of birds; each hangs in the middle of its rope
};

struct CountFishesTD : CountAnimalsTD {
  FIELDS(CountAnimalsTD, DelayAfterAllAnswerSpawn, FishesSpawnSound, FishSpawnTime, FishSpawnEase, FishMoveTime,
         FIshMoveEase, DelayAfterSingleFishSpawn, DelayAfterAllFishSpawn, DelayAfterAllAnswerHide, FishesHideSound,
         FishHideTime, FishHideMoveTime, FishHideMoveEase, FishHideEase, DelayAfterFishHide, DelayAfterRoundEnd)
  Ref<AudioClip> FishesSpawnSound, FishesHideSound;
  float DelayAfterAllAnswerSpawn = 0.1f, FishSpawnTime = 0.1f, FishMoveTime = 0.1f;
  float DelayAfterSingleFishSpawn = 0.1f, DelayAfterAllFishSpawn = 0.1f, DelayAfterAllAnswerHide = 0.1f;
  float FishHideTime = 0.1f, FishHideMoveTime = 0.1f, DelayAfterFishHide = 0.2f, DelayAfterRoundEnd = 0.1f;
  Ease FishSpawnEase = Ease::InQuad, FIshMoveEase = Ease::InCirc;
  Ease FishHideMoveEase = Ease::OutCirc, FishHideEase = Ease::InQuad;
};

// They swim out of their hiding place and back into it.
class Game_CountFishes : public CountAnimalsBase {
  FIELDS(CountAnimalsBase, _tweaker, _fishesStartTR)
  void OnDestroy() override;

 private:
  void Init() override;
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;

  CountFishesTD _tweaker;
  Ref<Transform> _fishesStartTR;
};

}  // namespace lumo::Educational::Counting
