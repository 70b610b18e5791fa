#include "educational/maths/classic/count_the_objects.h"

#include "educational/framework/items/round_story.h"
#include "educational/maths/classic/picture_group.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_CountTheObjects)

static constexpr size_t kFewestNumbers = 5;
static constexpr Vec2 kRoomOnTheCloud{16, 6.4f};
static constexpr float kThingSize = 3.2f, kLargestCell = 5;

void Game_CountTheObjects::Activate(const StartData& startData) {
  auto& numbers = StartDataAs<MathGamesStartData>(startData);
  _roundsToPlay = numbers.RoundsToPlay;
  _arrayNumbersToPlay = DrawRounds(numbers.requiredNumbersList, numbers.optionalNumbersList, kFewestNumbers);
  for (auto& balloon : SC_ArrayAnswers) balloon->SetDefaultVariables();
  ListenToTheGuide();
  onProgressUpdate(0, _roundsToPlay);
  StartRoutine(StartGameSequence());
}

Routine Game_CountTheObjects::StartGameSequence() {
  for (auto& balloon : SC_ArrayAnswers) balloon->transform->SetLocalScale(0);
  co_await Seconds(_tweaker.SGStartDelay);
  Tween::Scale(_cloudBackgroundObj, 1, 0.5f);
  _currentAnswer = _arrayNumbersToPlay.at(static_cast<size_t>(_roundsPlayed));
  SpawnObjects();
  co_await Seconds(_tweaker.SGDelayAfterCountableSpawn);
  if (_roundsPlayed == 0) {
    Sounds::Play(gameIntroductionAudio());
    co_await Seconds(_tweaker.SGDelayAfterQuestionAudio);
  }
  std::vector<int> wrongValues{1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
  std::erase(wrongValues, _currentAnswer);
  co_await ShowBalloons(wrongValues, _tweaker.SGAnswersSpawnSound, _tweaker.SGAnswersSpawnDelay);
}

std::vector<Mover> Game_CountTheObjects::ThingsToCount() const {
  std::vector<Mover> pictures;  // the things themselves sway
  for (auto& thing : _arraySpawnedCountableObjects) pictures.emplace_back(thing->Picture());
  return pictures;
}

void Game_CountTheObjects::SpawnObjects() {
  Ref<Sprite> sprite = Utils::GetRandomElementAndRemove(SC_ArraySpriteDatas);  // the bear gets one of each
  Arrangement arrangement = Arrangement::Of(_currentAnswer, kRoomOnTheCloud, kLargestCell);
  for (Vec2 place : arrangement.places) {
    Ref<CountableObject> thing = CopyAt(GO_CountableObject, _cloudBackgroundObj->Position() + Vec3(place), transform);
    thing->_sizer->SetSprite(sprite);
    thing->SetIdle();
    Tween::Scale(thing, _countableSize * arrangement.cell / kThingSize, 0.4f);
    _arraySpawnedCountableObjects.push_back(thing);
  }
  Sounds::Play(_tweaker.SGCountableSpawnSound);
}

void Game_CountTheObjects::ProcessClick(Vec2 point) {
  if (Ref<CountableObject> thing = ItemAt<CountableObject>(point)) {
    thing->PlayBumpAnimation(_tweaker.CountableBumpScale, _tweaker.CountableBumpDuration);
    return Count(thing);
  }
  Ref<ItemAnswerBalloon> balloon = ItemAt<ItemAnswerBalloon>(point);
  if (!balloon) return;
  ResetHelper();
  if (!IsAnswer(balloon)) return RefuseAnswer(balloon);
  Sounds::Stop(gameIntroductionAudio(), 0.1f);
  Sounds::Play(Sounds::Number(_currentAnswer));
  PopAnswer(balloon);
  RoundStory::Keep(*this, _arraySpawnedCountableObjects.at(0)->_sizer->SR_Sprite->sprite);
  RoundStory::GoOn(*this, _roundsPlayed);
  SC_CorrectParticles->Play();
  StartRoutine(RoundsRemain() ? RestartGameSequence() : FinishGameSequence());
}

Routine Game_CountTheObjects::RestartGameSequence() {
  co_await Seconds(_tweaker.RGStartDelay);
  SendAway(_tweaker.RGCountableAnimationDuration);
  co_await Seconds(_tweaker.RGDelayAfterCountableAnimation);
  DestroyObjects();
  co_await Seconds(_tweaker.RGFinishDelay);
  StartRoutine(StartGameSequence());
}

Routine Game_CountTheObjects::FinishGameSequence() {
  co_await Seconds(_tweaker.FGStartDelay);
  SendAway(_tweaker.FGCountableAnimationDuration);
  onCelebrate();
  co_await Seconds(_tweaker.FGDelayAfterCelebrate);
  Sounds::Play(Line("well_done"));
  Tween::Scale(_cloudBackgroundObj, 0.0f, 0.25f);
  co_await Seconds(_tweaker.FGDelayAfterWellDone);
  onComplete();
}

void Game_CountTheObjects::SendAway(float shrinkingTime) {
  for (auto& balloon : SC_ArrayAnswers) balloon->FlyAway();
  for (auto& thing : _arraySpawnedCountableObjects) Tween::Scale(thing, 0.0f, shrinkingTime);
}

void Game_CountTheObjects::DestroyObjects() {
  for (auto& thing : std::exchange(_arraySpawnedCountableObjects, {})) Destroy(thing->object);
}

}  // namespace lumo::Educational::Maths
