#include "puzzles/scene/picture_round.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Puzzles {

REGISTER_TYPE(PuzzleHand)
REGISTER_TYPE(PictureRound)

void PictureRound::StartPuzzle(const Ref<ItemObject>& obj, bool) {
  Hide();
  _stage = Stage::Prepared;
  _rewards = 0;
  currentObject = obj;
  obj->SetPosition(Vec2{obj->Position().x, obj->position.y});  // a bath leaves it lower
  obj->SetAnimationActive(false);
  obj->DisableShadow();
  obj->SetAuto(false);
  PrepareElement();
}

void PictureRound::Show() {
  if (_stage != Stage::Prepared || !currentObject) return;
  _stage = Stage::Playing;
  Activate();
}

void PictureRound::Hide() {
  if (std::exchange(_stage, Stage::Hidden) == Stage::Hidden) return;
  StopRoutines();
  handShowing->Stop();
  LeaveTrail({});
  ManagerSounds::StopSound(kTrailSound, 0.2f);
  Deactivate();
  if (!currentObject) return;
  currentObject->SetMaterial(nullptr);
  currentObject->SetOriginalColor();
  currentObject->SetOutlineActive(false);
  currentObject->SetRendererActive(true);
  currentObject->EnableShadow();
}

void PictureRound::ReportDone() {
  if (!IsPlaying()) return;
  _stage = Stage::Done;
  CallBack_PuzzleDone(0, true);
}

float PictureRound::ScaleForScreen() {
  float a = Screen::Aspect();
  return 0.2964f * a + 0.5309f * a * a - 0.2083f * a * a * a - 0.035f;
}

void PictureRound::ScaleElement(float scale) {
  currentObject->transform->SetLocalScale(std::clamp(scale, 0.7f, 1.0f) + currentObject->scaleOffset);
}

void PictureRound::Reward(Vec2 at, float fadeIn) {
  constexpr int tunes = 8;
  int step = _rewards++ % (2 * tunes);
  ManagerSounds::PlayEffect("fx_colortune" + std::to_string(step < tunes ? step + 1 : 2 * tunes - step), fadeIn);
  particle_Stars->SetPosition(at);
  particle_Stars->Play();
}

void PictureRound::LeaveTrail(std::optional<Vec2> finger, float fadeIn) {
  if (finger && particle_Trail) particle_Trail->SetPosition(*finger);
  if (std::exchange(_hasTrail, finger.has_value()) == finger.has_value()) return;
  if (finger) {
    particle_Trail ? particle_Trail->Play() : Log::Warning("Particles_StarTrail gameobject is null");
    ManagerSounds::PlayBackground(kTrailSound, fadeIn);
  } else {
    if (particle_Trail) particle_Trail->Stop(true);
    ManagerSounds::StopSound(kTrailSound, 0.3f);
  }
}

void PictureRound::SayHint(const std::string& line) const {
  if (!Speech::IsNobodyThere()) ManagerSounds::PlayEffect(line);
  AnalyticsManager::LogEvent("Help", "PuzzleID", puzzleID);
}

// ---- the hand

void PuzzleHand::AppearAt(Vec2 at, float angle) {
  Stop();
  SetPosition(at);
  transform->SetLocalScale(1);
  transform->SetAngle(angle);
  SetActive(true);
}

Tween PuzzleHand::Keep(Tween gesture) {
  return _gesture = gesture.SetTarget(this).OnComplete(this, [this] { SetActive(false); });
}

void PuzzleHand::Stop() {
  if (_gesture.IsActive()) _isOverTarget(false);
  _isOverTarget = {};
  _gesture.Kill();
  SetActive(false);
}

Tween PuzzleHand::Tap(Vec2 at, float angle) {
  AppearAt(at, angle);
  return Keep(Tween::Scale(this, 1.2f, 0.6f).SetEase(Ease::Linear).SetLoops(4, LoopType::Yoyo));
}

Tween PuzzleHand::Rub(Vec2 from, Vec2 to) {
  AppearAt(from);
  return Keep(Tween::Move(this, to, 0.2f).SetEase(Ease::Linear).SetLoops(5, LoopType::Yoyo));
}

Tween PuzzleHand::PointAt(Vec2 piece) {
  float inwards = piece.x < 0 ? 1 : -1;
  AppearAt(piece + Vec2{2 * inwards, 0}, 90 * inwards);
  return Keep(Tween::MoveX(this, piece.x + inwards, 0.4f).SetEase(Ease::Linear).SetLoops(5, LoopType::Yoyo));
}

Tween PuzzleHand::Drag(Vec2 from, Vec2 to, Callback<bool> isOverTarget) {
  constexpr float speed = 6.6f;
  AppearAt(from);
  _isOverTarget = std::move(isOverTarget);
  return Keep(Sequence()
                  .AppendCallback(this, [this] { SetActive(true); })
                  .Append(Tween::Move(this, to, Distance(from, to) / speed).SetEase(Ease::Linear))
                  .AppendCallback(this, [this] { _isOverTarget(true); })
                  .AppendInterval(0.6f)
                  .AppendCallback(this,
                                  [this] {
                                    _isOverTarget(false);
                                    SetActive(false);
                                  })
                  .AppendInterval(0.32f)
                  .SetLoops(3));
}

}  // namespace lumo::Puzzles
