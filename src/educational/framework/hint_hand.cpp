#include "educational/framework/hint_hand.h"

#include "educational/framework/game_base.h"
#include "framework/ui/audio/speech.h"
#include "toolkit/education/item_interactable.h"

namespace lumo::Educational {

REGISTER_TYPE(EducationalGamesHelper)
REGISTER_TYPE(HelperGlow)

void EducationalGamesHelper::ActivateHelper() {
  _helperDisabled = false;
  _currentTimer = maxTimer;
  _question = Question::Awaited;
}

void EducationalGamesHelper::ResetHelper() {
  if (_helperDisabled) return;
  _currentTimer = maxTimer;
  HideHelper();
}

void EducationalGamesHelper::HideHelper() {
  Tween::KillTarget(GO_Hand);
  GO_Hand->SetActive(false);
}

void EducationalGamesHelper::DisableHelper() {
  StopRoutines();
  _helperDisabled = true;
  HideHelper();
}

void EducationalGamesHelper::OnUpdate() {
  CountDown();
  if (!_game) return;
  for (auto& touch : Input::Touches()) NoticeVainTap(touch);
  RemindIdleChild();
}

void EducationalGamesHelper::CountDown() {
  if (_currentSpamTimer > 0) _currentSpamTimer -= Time::Delta();
  if (_helperDisabled || _currentTimer <= 0) return;
  HearOutTheQuestion();
  _currentTimer -= Time::Delta();
  if (_currentTimer <= 0) onHelpRequested.Raise();
}

// The idle time begins when a new question is over. Later ones don't count: some games repeat theirs every few seconds.
void EducationalGamesHelper::HearOutTheQuestion() {
  constexpr float kBetweenLines = 0.5f;
  if (_question == Question::Over) return;
  if (Speech::SilentFor() < kBetweenLines) {
    _question = Question::Heard;
    _currentTimer = maxTimer;
  } else if (_question == Question::Heard) {
    _question = Question::Over;
  }
}

// ---- a child who is stuck

void EducationalGamesHelper::WatchOver(const Ref<EducationalGames_GameBase>& game) {
  _game = game;
  _pressedDraggable.reset();
  _vainTaps = 0;
  _idleTime = 0;
}

// The smallest tap what wants to be dragged. As after mistakes, every second time the hand shows how it goes.
void EducationalGamesHelper::NoticeVainTap(const Touch& touch) {
  constexpr float kStill = 0.5f;
  const Vec2 point = Camera::Main()->ScreenToWorld(touch.position);
  if (touch.phase == TouchPhase::Began) {
    Ref<ItemInteractable> item = ItemAt<ItemInteractable>(point);
    _pressedDraggable = item && item->IsDragEnabled() ? std::optional(point) : std::nullopt;
  }
  if (touch.phase != TouchPhase::Ended || !_pressedDraggable) return;
  const bool isTap = Distance(*std::exchange(_pressedDraggable, std::nullopt), point) < kStill;
  if (!isTap || ++_vainTaps % 2 != 0) return;
  _game->ForceHelper();
}

// When the hand shows itself, and in a while where none will come.
void EducationalGamesHelper::RemindIdleChild() {
  constexpr float kPatience = 20;  // to count many things by looking
  constexpr float kThinks = 3;     // after what was just said
  const bool wasShown = std::exchange(_isShown, GO_Hand->IsActive());
  const bool isQuiet = !Input::IsChildBusy() && !Speech::IsSpeaking();
  const bool isHintComing = !_helperDisabled && _currentTimer > 0;
  _idleTime = isQuiet && !isHintComing ? _idleTime + Time::Delta() : 0;
  const bool handAsks = isQuiet && _isShown && !wasShown && Speech::SilentFor() > kThinks;
  if (!handAsks && _idleTime < kPatience) return;
  _idleTime = 0;
  _game->ShowIdleHint();
  if (!Speech::IsTimeToRemind()) return;
  _game->RepeatQuestion();
  _game->CountForTheChild();
}

// ---- what it shows

void EducationalGamesHelper::ShowTapHelper(Vec3 tapPosition, bool isForced, bool disableAfterShow) {
  if (!MayShow()) return;
  auto afterwards = [this, disableAfterShow] {
    ResetHelper();
    if (disableAfterShow) _helperDisabled = true;
  };
  Stroke tap{tapPosition, tapPosition + Vec3(-0.5f, 0.5f), 2.0f / 3, 3, Ease::OutQuad, Query::At(tapPosition)};
  StartRoutine(Show(tap, isForced, {this, afterwards}));
}

void EducationalGamesHelper::ShowDragHelper(Vec3 from, Vec3 to, bool isForced, Ease ease, Callback<> AfterHelperEvent,
                                            float time) {
  if (!MayShow()) return;
  auto afterwards = [this, AfterHelperEvent] {
    AfterHelperEvent();
    ResetHelper();
  };
  StartRoutine(Show({from, to, 0.7f * time, 2, ease}, isForced, {this, afterwards}));
}

bool EducationalGamesHelper::MayShow() {
  if (_helperDisabled || _currentSpamTimer > 0) return false;
  _currentSpamTimer = _spamMaxTimer;
  return true;
}

Routine EducationalGamesHelper::Show(Stroke stroke, bool isForced, Callback<> afterwards) {
  co_await NextFrame();
  if (isForced) _currentTimer = maxTimer;
  Tween::KillTarget(GO_Hand);
  GO_Hand->transform->SetPosition(stroke.from);
  GO_Hand->SetActive(true);
  const Vec3 thingWas = stroke.thing ? stroke.thing->Position() : Vec3();
  Tween::Value(0, 1, stroke.seconds,
               [=, this](float share) {
                 if (!stroke.thing) return Reach(stroke, {}, share);
                 stroke.thing->IsTouchable() ? Reach(stroke, stroke.thing->Position() - thingWas, share)
                                             : ResetHelper();
               })
      .SetTarget(GO_Hand)
      .SetEase(stroke.ease)
      .SetLoops(stroke.passes)
      .OnComplete(afterwards);
}

void EducationalGamesHelper::Reach(const Stroke& stroke, Vec3 drift, float share) {
  GO_Hand->transform->SetPosition(Lerp(stroke.from, stroke.to, share) + drift);
}

static constexpr const char* kGlowTween = "HelperGlow";

void HelperGlow::Animate(float duration) {
  if (IsDestroyed()) return;
  SetActive(true);
  Tween::KillId(kGlowTween);
  Tween::Fade(SR_Main, 1, duration / 2).SetLoops(2, LoopType::Yoyo).SetId(kGlowTween).OnEndedOrKilled(this, [this] {
    SR_Main->SetAlpha(0);
  });
}

void HelperGlow::Disable() {
  StopRoutines();
  Tween::KillId(kGlowTween);
  SetActive(false);
}

}  // namespace lumo::Educational
