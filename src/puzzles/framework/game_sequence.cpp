#include "puzzles/framework/game_sequence.h"

namespace lumo::Puzzles {

REGISTER_TYPE(GameSequence)
REGISTER_TYPE(GameTutorial)

Ref<GameSequence> GameSequence::Create() {
  std::erase_if(ArrayGameSequences, [](auto& pooled) { return !pooled; });  // gone with their scenes
  if (ArrayGameSequences.empty()) return SceneObject::Create("GameSequence")->Add<GameSequence>();
  Ref<GameSequence> oldest = ArrayGameSequences.front();
  std::erase(ArrayGameSequences, oldest);
  return oldest;
}

Ref<GameSequence> GameSequence::Add(std::optional<float> delay, Callback<> action) {
  if (!action) {
    Log::Info("Action Can't be null");
    return nullptr;
  }
  if (delay && *delay < 0) Log::Warning("Interval cannot be negative value");
  _arraySequence.push_back({delay, std::move(action)});
  return this;
}

void GameSequence::Play() {
  if (isPlaying) return Log::Info("gameSequence already running");
  isPlaying = true;
  StartRoutine(PlayFrames());
}

Routine GameSequence::PlayFrames() {
  const int run = ++_run;
  for (size_t i = 0; i < _arraySequence.size(); ++i) {
    Frame frame = _arraySequence[i];  // its action may change the list
    if (frame.delay) co_await Seconds(*frame.delay);
    frame.action();
    if (run != _run) co_return;  // the action began it anew
  }
  isPlaying = false;
}

void GameSequence::Restart() {
  StopRoutines();
  isPlaying = false;
  Play();
}

void GameSequence::Kill() {
  _arraySequence.clear();
  StopRoutines();
  isPlaying = false;
  ArrayGameSequences.push_back(this);
}

void GameTutorial::StartHandShowing(Vec2 startPos, Vec2 endPos, Callback<TutorialState> report) {
  constexpr float unitsPerSecond = 6.6f;
  KllHandShowing();
  TR_handShowing->SetPosition(startPos);
  TR_handShowing->SetActive(true);
  tutorialSequence = Sequence()
                         .Append(Tween::Move(TR_handShowing, endPos, Distance(startPos, endPos) / unitsPerSecond))
                         .AppendCallback([report] { report(TutorialState::MotionCycleEnd); })
                         .AppendInterval(0.6f)
                         .AppendCallback([report] { report(TutorialState::MotionCycleReset); })
                         .AppendInterval(0.32f)
                         .SetLoops(3)
                         .SetTarget(this)
                         .OnComplete([report] { report(TutorialState::TutorialEnd); });
}

void GameTutorial::StartBackAndForth(Vec2 startPos, Callback<TutorialState> report) {
  const float side = startPos.x >= 0 ? 1 : -1;
  TR_handPointing->Get<SpriteRenderer>()->flipX = side > 0;
  TR_handPointing->SetPosition(startPos - Vec2{2 * side, 0});
  TR_handPointing->SetActive(true);
  Tween::MoveX(TR_handPointing, startPos.x - side, 0.4f)
      .SetEase(Ease::Linear)
      .SetLoops(5, LoopType::Yoyo)
      .OnComplete([report] { report(TutorialState::TutorialEnd); });
}

}  // namespace lumo::Puzzles
