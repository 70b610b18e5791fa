#include "educational/counting/count_animals.h"

#include "educational/framework/items/round_story.h"
#include "toolkit/effects/dancing.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_CountBirds)
REGISTER_TYPE(Game_CountFishes)

// ---- the rules

void CountAnimalsBase::Activate(const StartData& startData) {
  ReadStartData(startData);
  ListenToTheGuide();
  Init();
  PrepareRound();
}

void CountAnimalsBase::Init() {
  for (auto& card : _itemAnswerList) AddAnswer(card);
  for (auto& animal : _itemCountableList) AddCountable(animal);
}

void CountAnimalsBase::PrepareRound() {
  CountingGamesBase::PrepareRound();
  Utils::Shuffle(_answerTextColorsList);
  for (size_t i = 0; i < _itemAnswerList.size(); ++i) _itemAnswerList[i]->SetColor(_answerTextColorsList.at(i));
  int count = DealNumbers();
  _itemCountableActiveList.clear();
  for (int i = 0; i < count; ++i) _itemCountableActiveList.push_back(_itemCountableList.at(i));
  ChooseRandomSprite();
  StartRoutine(RoundStartSequence());
}

void CountAnimalsBase::ChooseRandomSprite() {
  _picture = TakeRandomSprite();
  for (auto& animal : _itemCountableActiveList) animal->SetSprite(_picture.CountingSprite);
}

Routine CountAnimalsBase::AskQuestion() {
  co_await Sounds::Say(gameIntroductionAudio());
  SetRoundOpen(true);
}

// Of a large crowd ten come at once, and the others are counted on.
Routine CountAnimalsBase::CountAndHideAnswers(CountAnimalsTD td) {
  const std::vector<Mover> animals = ThingsToCount();
  co_await CountAloud(animals, {.tenAtOnce = animals.size() > 10});
  RoundStory::GoOn(*this, _roundsPlayed + 1);
  co_await Seconds(td.DelayBeforeRoundEnd);
  for (auto& card : _itemAnswerList) card->Hide(td.AnswerHideTime, 0, td.AnswerHideEase);
  Sounds::Play(td.AnswerHideSound);
}

void CountAnimalsBase::SetRoundOpen(bool open) {
  CountingGamesBase::SetRoundOpen(open);
  for (auto& animal : _itemCountableActiveList) animal->EnableCollider(open);
}

void CountAnimalsBase::PlayForAll(const Ref<AudioClip>& sound) {
  Sounds::Play(sound);
  if (_itemCountableActiveList.size() > 10) CallLater(1, [sound] { Sounds::Play(sound); });
}

// ---- birds

constexpr float kSky = 6;  // above the wires

void Game_CountBirds::Init() {
  CountAnimalsBase::Init();
  for (auto& rope : _floatingRopesList) {
    rope->Init();
    rope->StartFLoat();
  }
}

void Game_CountBirds::ChooseRandomSprite() {
  CountAnimalsBase::ChooseRandomSprite();
  for (auto& row : {_ropeUpGO, _ropeDownGO}) row->SetLocalPosition(Vec2{0, _picture.Offset});
}

Routine Game_CountBirds::RoundStartSequence() {
  const CountBirdsTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  co_await Land(_itemCountableActiveList);
  co_await Seconds(td.DelayAfterAllBirdSpawn);
  Sounds::Stop(td.BirdsSpawnSound);
  co_await SpawnOneByOne(_itemAnswerList, td);
  co_await AskQuestion();
}

Routine Game_CountBirds::Land(std::vector<Ref<ItemCountable>> birds) {
  const CountBirdsTD& td = _tweaker;
  PlayForAll(td.BirdsSpawnSound);
  for (auto& bird : birds) {
    GrowIn(bird->transform, 1, td.BirdSpawnTime, td.BirdSpawnEase);
    const Vec3 seat = bird->transform->LocalPosition();
    Tween::MoveLocal(bird, seat, td.BirdSpawnTime).SetFrom(seat + Vec3(Random::Range(-kSky, kSky), kSky));
    co_await Seconds(td.DelayAfterSingleBirdSpawn);
    bird->RotateContent(td.BirdRotateMinAngle, td.BirdRotateMaxAngle, td.BirdSingleRotationTime);
  }
}

Routine Game_CountBirds::RoundEndSequence() {
  const CountBirdsTD& td = _tweaker;
  co_await CountAndHideAnswers(td);
  co_await Seconds(td.DelayAfterAnswerHide);
  if (IsLastRound())
    StartRoutine(Land(ThoseOfEarlierRounds()));
  else
    FlyAway();
  co_await Seconds(td.DelayAfterBirdsHide);
  for (auto& bird : _itemCountableActiveList) bird->ResetCountable();
  CheckForGameCompletion();
}

void Game_CountBirds::FlyAway() {
  const CountBirdsTD& td = _tweaker;
  Sounds::Play(td.BirdsHideSound);
  for (auto& bird : _itemCountableActiveList) {
    bird->ScaleOverTime(0, true, td.BirdsHideTime, td.BirdsHideEase, {bird, &ItemCountable::StopRotatingContent});
    // Unseen they come back to their seats.
    Tween::JumpLocal(bird, bird->transform->LocalPosition(), {.power = kSky, .duration = 2 * td.BirdsHideTime});
  }
}

// For the party, on the free seats.
std::vector<Ref<ItemCountable>> Game_CountBirds::ThoseOfEarlierRounds() {
  std::vector<Ref<ItemCountable>> birds(_itemCountableList.begin() + std::ssize(_itemCountableActiveList),
                                        _itemCountableList.end());
  for (auto& bird : birds) bird->SetSprite(TakeRandomSprite().CountingSprite);
  return birds;
}

void Game_CountBirds::CheckForGameCompletion() {
  CountAnimalsBase::CheckForGameCompletion();
  if (_roundsPlayed < _roundsToPlay) return;
  for (auto& rope : _floatingRopesList) rope->StopFloat();
  for (auto& bird : _itemCountableList) KeepHopping(bird->_spriteSizer->transform, 0.5f);
}

// ---- fishes

void Game_CountFishes::Init() {
  CountAnimalsBase::Init();
  for (auto& fish : _itemCountableList) {
    fish->Activate(false);
    fish->GoToPosition(_fishesStartTR->Position(), false);
    fish->ScaleOverTime(0, false);
  }
}

Routine Game_CountFishes::RoundStartSequence() {
  const CountFishesTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  co_await SpawnOneByOne(_itemAnswerList, td);
  co_await Seconds(td.DelayAfterAllAnswerSpawn);
  PlayForAll(td.FishesSpawnSound);
  for (auto& fish : _itemCountableActiveList) {
    fish->Activate(true);
    fish->GoToPosition({}, true, td.FishMoveTime, td.FIshMoveEase, true);
    fish->ScaleOverTime(1, true, td.FishSpawnTime, td.FishSpawnEase);
    co_await Seconds(td.DelayAfterSingleFishSpawn);
    fish->StartFloat();
  }
  Sounds::Stop(td.FishesSpawnSound);
  co_await Seconds(td.DelayAfterAllFishSpawn);
  co_await AskQuestion();
}

Routine Game_CountFishes::RoundEndSequence() {
  const CountFishesTD& td = _tweaker;
  co_await CountAndHideAnswers(td);
  co_await Seconds(td.DelayAfterAllAnswerHide);
  PlayForAll(td.FishesHideSound);
  for (auto& fish : _itemCountableActiveList) {
    fish->StopFloat();
    fish->GoToPosition(_fishesStartTR->Position(), true, td.FishHideMoveTime, td.FishHideMoveEase);
    fish->ScaleOverTime(0, true, td.FishHideTime, td.FishHideEase, {fish, &ItemCountable::ResetCountable});
    co_await Seconds(td.DelayAfterFishHide);
  }
  Sounds::Stop(td.FishesHideSound);
  co_await Seconds(td.DelayAfterRoundEnd);
  CheckForGameCompletion();
}

void Game_CountFishes::OnDestroy() {
  Sounds::Stop(_tweaker.FishesSpawnSound);
  Sounds::Stop(_tweaker.FishesHideSound);
}

}  // namespace lumo::Educational::Counting
