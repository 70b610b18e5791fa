#include "educational/maths/question_game.h"

namespace lumo::Educational::Maths {

void QuestionGame::Activate(const StartData&) {
  ListenToTheGuide();
  onWishBubbleTap.Set(this, &QuestionGame::PlayBubbleAudio);
  StartRound();
}

// ---- rounds

void QuestionGame::StartRound() {
  if (_reportsAtStart && _roundsToPlay > 1) ReportProgress();
  StartRoutine(StartSequence());
}

void QuestionGame::OpenRound() {
  if (_reportsWhenOpen) ReportProgress();
  SetRoundOpen(true);
  if (AsksInThisRound()) RepeatQuestion();
}

void QuestionGame::CloseRound() {
  SetRoundOpen(false);
  ++_roundsPlayed;
  StopSpeaking();
  Sounds::Stop(gameIntroductionAudio());  // "Well done" would wait for its end
}

void QuestionGame::CloseRoundWithStar() {
  CloseRound();
  if (!RoundsRemain()) ReportProgress();
}

void QuestionGame::PraiseRound(const Lines& reason) { SpeakNext(Utils::GetMergedArray(Lines{Praise()}, reason)); }

void QuestionGame::NextRoundOrComplete() { RoundsRemain() ? StartRound() : onComplete(); }

Routine QuestionGame::NextRoundOrCelebrate(float celebrationTime) {
  if (!RoundsRemain()) {
    onCelebrate();
    co_await Seconds(celebrationTime);
  }
  NextRoundOrComplete();
}

Routine QuestionGame::CelebrateWithWellDone(Ref<AudioClip> sound, float celebrationTime) {
  if (!RoundsRemain()) {
    PraiseRound();
    Sounds::Play(sound);
  }
  co_await NextRoundOrCelebrate(celebrationTime);
}

// ---- speech

// What is still being said isn't begun anew.
void QuestionGame::Ask(Lines question) {
  if (!_speech.IsRunning()) Speak(std::move(question));
}

void QuestionGame::PlayQuestionAudio() {
  if (!_initialized || Sounds::IsPlaying(gameIntroductionAudio())) return;
  StopSpeaking();  // not in the middle of a question
  Sounds::Play(gameIntroductionAudio());
}

void QuestionGame::PlayBubbleAudio() {
  if (!_initialized) return;
  _bubbleLine.empty() ? RepeatQuestion() : void(Sounds::Play(_bubbleLine));
}

void Pop(const Mover& thing, float scale, float duration, const Sounds::Sound& sound) {
  Tween::Scale(thing, scale, duration);
  Sounds::Play(sound);
}

void QuestionGame::Count(const Ref<SpriteRenderer>& thing, std::vector<Ref<SpriteRenderer>>& counted) {
  ResetHelper();
  StopSpeaking();
  if (!Utils::Contains(counted, thing)) counted.push_back(thing);
  auto index = std::ranges::find(counted, thing) - counted.begin();
  Sounds::Play(Sounds::Number(static_cast<int>(index) + 1));
  if (!Tween::IsTweening(thing->transform)) Tween::PunchScale(thing, Vec3(0.2f, 0.2f), {.duration = 0.3f});
}

// Copies fly, for the things themselves go with their row.
void QuestionGame::Send(const std::vector<Ref<SpriteRenderer>>& things, const Ref<Transform>& goal) {
  constexpr float kFlight = 0.4f, kPause = 0.11f;
  for (float delay = 0; auto& thing : things) {
    Ref<SpriteRenderer> sent = Copy(thing, thing->transform->Parent());
    sent->transform->SetParent(transform);
    thing->SetActive(false);
    delay += kPause;
    Tween::Scale(sent, sent->transform->LocalScale() * 0.4f, kFlight).SetDelay(delay);
    Tween::Jump(sent, goal->Position(), {.power = 1.5f, .duration = kFlight}).SetDelay(delay).OnComplete(this, [sent] {
      Sounds::Play("fx_pop1");
      Destroy(sent->object);
    });
  }
}

}  // namespace lumo::Educational::Maths
