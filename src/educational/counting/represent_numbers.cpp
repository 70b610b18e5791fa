/*
 * Draws a number and a companion of ten or twenty, fills one frame with each, and lets the child
 * pick. ChooseNumber has to run before ChooseRandomSprite, which fills the frames from its counts.
 * A timed routine then shows the things one by one and opens the round. The end routine counts the
 * right frame aloud, hides the things and goes on to the completion check.
 */
#include "educational/counting/represent_numbers.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_RepresentNumbers)

static void PlayQuietly(const Ref<AudioClip>& sound) {
  if (sound) ManagerSounds::PlayEffect(sound->name, 0, 0, false, {}, 0.4f);
}

// The upper end of Range is left out. For 10 to 20, the first case gives 10 to 19 beside 20, the
// second 11 to 20 beside 10, so the two frames never match.
FrameCounts FrameCounts::Draw(int minimum, int maximum) {
  if (Utils::GetRandomBoolean()) return {Random::Range(minimum, maximum), 20};
  return {Random::Range(minimum + 1, maximum + 1), 10};
}

void Game_RepresentNumbers::Activate(const StartData& startData) {
  Init();
  ReadStartData(startData);
  RepeatOnTapsAtTheGuide();
  PrepareRound();
}

void Game_RepresentNumbers::Init() {
  for (auto& frame : _framesList) {
    frame->Init();
    AddAnswer(frame);
  }
}

void Game_RepresentNumbers::PrepareRound() {
  CountingGamesBase::PrepareRound();
  ChooseNumber();
  ChooseRandomSprite();
  StartRoutine(RoundStartSequence());
}

// The first draw always happens, as the number starts out equal to the last one. The limit keeps
// the loop finite where only one number can come up; the repeat then stands.
void Game_RepresentNumbers::ChooseNumber() {
  constexpr int kTries = 10;
  const int last = _counts.asked;
  for (int i = 0; i < kTries && _counts.asked == last; ++i)
    _counts = FrameCounts::Draw(_minimumAnswerValue, _maximumAnswerValue);
  _correctAnswer = std::to_string(_counts.asked);
}

void Game_RepresentNumbers::ChooseRandomSprite() {
  Ref<Sprite> picture = TakeRandomSprite().CountingSprite;
  const int rightOne = _rightFrame.Next([] { return Random::Range(0, 2); });
  for (int i = 0; i < 2; ++i) {
    int count = i == rightOne ? _counts.asked : _counts.other;
    // RoundEndSequence finds the right frame by this id, so it is written the same way as
    // _correctAnswer.
    _framesList.at(i)->SetID(std::to_string(count));
    _framesList[i]->SetCountableSprites(picture, count);
    _framesList[i]->HideActiveCountable(0, false, 0);
  }
}

Routine Game_RepresentNumbers::RoundStartSequence() {
  const RepresentNumbersTD& td = _tweaker;
  if (_roundsPlayed == 0) co_await EnterFrames();
  // With 13 and 20 things, the default 0.1 seconds each makes 3.3 seconds.
  for (auto& thing : ShownObjects()) {
    thing->ScaleOverTime(1, true, td.FrameCountableTime, td.FrameCountableEase);
    PlayQuietly(td.FrameCountablesSpawnSound);
    co_await Seconds(td.DelayAfterSingleFrameCountableSpawn);
  }
  co_await Seconds(td.DelayAfterAllCountablesSpawn);
  co_await Sounds::Say(gameIntroductionAudio());
  Sounds::Play(AskedNumber());
  ChooseQuestion();
  co_await Seconds(td.DelayAfterQuestionSpawn);
  SetRoundOpen(true);
}

Routine Game_RepresentNumbers::EnterFrames() {
  constexpr float kDistance = 10;
  co_await Seconds(_tweaker.DelayBeforeRoundStart);
  for (auto& frame : _framesList) {
    bool fromAbove = frame == _framesList.front();
    frame->EnterScene(_tweaker.FrameSpawnTime, _tweaker.FrameSpawnEase, fromAbove, kDistance);
    Sounds::Play(_tweaker.FrameSpawnSound);
    co_await Seconds(_tweaker.DelayAfterFrameSpawn);
  }
}

Routine Game_RepresentNumbers::RoundEndSequence() {
  const RepresentNumbersTD& td = _tweaker;
  const auto& treats = WithID(_framesList, _correctAnswer)->GetCountableActiveList();
  co_await CountAloud({treats.begin(), treats.end()}, {.tenAtOnce = true});
  co_await Seconds(td.DelayBeforeRoundEnd);
  PlayQuietly(td.FrameCountableHideSound);
  for (auto& thing : ShownObjects())
    thing->ScaleOverTime(0, true, td.FrameCountableHideTime, td.FrameCountableHideEase);
  onQuestionHide();
  co_await Seconds(td.DelayAfterQuestionHide);
  CheckForGameCompletion();
}

// The first frame's things come before the second's, so the frames fill one after the other.
std::vector<Ref<ItemCountable>> Game_RepresentNumbers::ShownObjects() const {
  return Utils::GetMergedArray(_framesList[0]->GetCountableActiveList(), _framesList[1]->GetCountableActiveList());
}

}  // namespace lumo::Educational::Counting
