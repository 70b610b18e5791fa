/*
 * Declares the game of two frames, its timings and the pair of counts behind each round. The
 * counts are drawn first and settle what both frames hold; _rightFrame then settles which of them
 * gets the asked number.
 */
#pragma once

#include "educational/counting/counting_game.h"
#include "educational/counting/ten_frame.h"
#include "educational/framework/fair_draw.h"

// The guide says a number, and the child taps the frame that holds so many. The other holds ten or twenty.
namespace lumo::Educational::Counting {

// Times are in seconds. DelayAfterSingleFrameCountableSpawn is waited once for each thing in both
// frames, so a small change to it shifts the start of the round a lot.
struct RepresentNumbersTD {
  float DelayBeforeRoundStart = 0.1f, FrameSpawnTime = 0.4f, DelayAfterFrameSpawn = 0.5f;
  float FrameCountableTime = 0.1f, DelayAfterSingleFrameCountableSpawn = 0.1f, DelayAfterAllCountablesSpawn = 0.2f;
  float DelayAfterQuestionSpawn = 0.5f, DelayBeforeRoundEnd = 1.5f;
  float FrameCountableHideTime = 0.3f, DelayAfterQuestionHide = 0.7f;
  Ease FrameSpawnEase = Ease::InOutSine, FrameCountableEase = Ease::InQuad, FrameCountableHideEase = Ease::InQuad;
  Ref<AudioClip> FrameSpawnSound, FrameCountablesSpawnSound, FrameCountableHideSound;
  RECORD(DelayBeforeRoundStart, FrameSpawnTime, DelayAfterFrameSpawn, FrameCountableTime,
         DelayAfterSingleFrameCountableSpawn, DelayAfterAllCountablesSpawn, DelayAfterQuestionSpawn,
         DelayBeforeRoundEnd, FrameCountableHideTime, DelayAfterQuestionHide, FrameSpawnEase, FrameCountableEase,
         FrameCountableHideEase, FrameSpawnSound, FrameCountablesSpawnSound, FrameCountableHideSound)
};

// The number that is asked, and the one beside it.
struct FrameCounts {
  // The ids of the frames are made from these, so the two must differ for only one frame to be
  // right.
  int asked = 0, other = 0;
  static FrameCounts Draw(int minimum, int maximum);
};

class Game_RepresentNumbers : public CountingGamesBase {
  FIELDS(CountingGamesBase, _tweaker, _framesList)
  void Activate(const StartData& startData) override;

 private:
  void Init() override;
  void PrepareRound() override;
  void ChooseNumber();
  void ChooseRandomSprite() override;
  Routine RoundStartSequence() override;
  Routine EnterFrames();
  Routine RoundEndSequence() override;
  // Builds a new list at each call, so it follows what the frames hold at that moment.
  std::vector<Ref<ItemCountable>> ShownObjects() const;

  RepresentNumbersTD _tweaker;
  std::vector<Ref<ItemFrame>> _framesList;  // two
  FrameCounts _counts;
  FairDraw<int> _rightFrame;  // its index
};

}  // namespace lumo::Educational::Counting
