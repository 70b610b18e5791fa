#pragma once

#include "educational/framework/count_and_answer.h"

namespace lumo::Educational::Maths {

struct CountTheObjectsTD {
  std::string SGCountableSpawnSound = "fx_page15", SGAnswersSpawnSound = "fx_pop1";
  float CountableBumpDuration = 0.4f, CountableBumpScale = 0.25f;
  float SGStartDelay = 0.2f, SGDelayAfterCountableSpawn = 0.6f, SGAnswersSpawnDelay = 0.2f,
        SGDelayAfterQuestionAudio = 1.5f;
  float RGStartDelay = 1, RGCountableAnimationDuration = 0.4f, RGDelayAfterCountableAnimation = 0.5f,
        RGFinishDelay = 0.6f;
  float FGStartDelay = 1, FGCountableAnimationDuration = 0.4f, FGDelayAfterCelebrate = 0.5f,
        FGDelayAfterWellDone = 1.6f;
  RECORD(SGCountableSpawnSound, SGAnswersSpawnSound, CountableBumpDuration, CountableBumpScale, SGStartDelay,
         SGDelayAfterCountableSpawn, SGAnswersSpawnDelay, SGDelayAfterQuestionAudio, RGStartDelay,
         RGCountableAnimationDuration, RGDelayAfterCountableAnimation, RGFinishDelay, FGStartDelay,
         FGCountableAnimationDuration, FGDelayAfterCelebrate, FGDelayAfterWellDone)
};

// How many things are on the cloud?
class Game_CountTheObjects : public CountAndAnswerGame {
  FIELDS(CountAndAnswerGame, _tweaker, SC_ArraySpriteDatas, SC_CorrectParticles, GO_CountableObject,
         _cloudBackgroundObj, _countableSize)
  void Activate(const StartData& startData) override;

 private:
  Routine StartGameSequence();
  Routine RestartGameSequence();
  Routine FinishGameSequence();
  void SpawnObjects();
  void SendAway(float shrinkingTime);
  void DestroyObjects();
  void ProcessClick(Vec2 point) override;
  std::vector<Mover> ThingsToCount() const override;

  CountTheObjectsTD _tweaker;
  std::vector<Ref<Sprite>> SC_ArraySpriteDatas;
  Ref<ItemParticleSystem> SC_CorrectParticles;
  Ref<CountableObject> GO_CountableObject;
  Ref<Transform> _cloudBackgroundObj;
  float _countableSize = 1;
  std::vector<Ref<CountableObject>> _arraySpawnedCountableObjects;
  std::vector<int> _arrayNumbersToPlay;
};

}  // namespace lumo::Educational::Maths
