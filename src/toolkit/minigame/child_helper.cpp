#include "toolkit/minigame/child_helper.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"

namespace lumo {

REGISTER_TYPE(ChildHelper)

void ChildHelper::OnWake() {
  _parent = TR_Hand->Parent();
  _selectionParent = TR_Selection->Parent();
  _handScale = TR_Hand->LocalScale();
  _selectionScale = TR_Selection->LocalScale();
  Speech::ForgetQuestion();
}

void ChildHelper::OnFirstFrame() {
  Init();
  if (!question.empty()) StartRoutine(AskSoon());
}

// Where the stage is set up at length, a scene that tells its question has it asked meanwhile.
Routine ChildHelper::AskSoon() {
  constexpr float soon = 5.5f;
  co_await Seconds(soon);
  co_await Speech::Silence();
  if (Speech::LastQuestion().empty()) ManagerSounds::PlayEffect(question);
}

void ChildHelper::Init() {
  _done = false;
  indexTime = 0;
}

void ChildHelper::OnUpdate() {
  if (!_isInAction) EnterFrame();
}

void ChildHelper::EnterFrame() {
  if (_done || timeWaitValue <= 0) return;
  timeWaitValue -= Time::Delta();
  if (timeWaitValue > 0) return;
  timeWaitValue = 0;
  CallBackHelpNeeded.Raise();
}

void ChildHelper::Playing() {
  _isInAction = false;
  timeWaitValue = totalTimeToWait.at(static_cast<size_t>(indexTime));
  Stop();
}

void ChildHelper::NextWait() { indexTime = std::min(indexTime + 1, static_cast<int>(totalTimeToWait.size()) - 1); }

void ChildHelper::Upgrade() {
  NextWait();
  timeWaitValue = totalTimeToWait.at(static_cast<size_t>(indexTime));
  Stop();
}

void ChildHelper::Trigger_Help() {
  timeWaitValue = 0;
  CallBackHelpNeeded.Raise();
}

void ChildHelper::Kill() {
  _done = true;
  Stop();
  timeWaitValue = -1;
}

void ChildHelper::EndTweens() {
  for (const Ref<Object>& target :
       {Ref<Object>(TR_Hand), Ref<Object>(SR_Hand), Ref<Object>(SR_Selection), Ref<Object>(TR_HandInner)})
    if (target) Tween::KillTarget(target);
  _s.Kill();
}

// A hint on an object took the hand there; it must not vanish with that object.
void ChildHelper::ReturnHome() {
  if (!_parent || TR_Hand->Parent() == _parent) return;
  TR_Hand->SetParent(_parent);
  TR_Hand->SetLocalScale(_handScale);
  TR_Selection->SetParent(_selectionParent);
  TR_Selection->SetLocalScale(_selectionScale);
}

void ChildHelper::Stop() {
  if (!TR_Hand || !TR_Hand->object->IsActive()) return;
  EndTweens();
  ReturnHome();
  TR_Hand->SetActive(false);
  TR_Selection->SetActive(false);
}

void ChildHelper::OnDestroy() { EndTweens(); }

void ChildHelper::Begin(float fadeTime) {
  NextWait();
  TR_Hand->SetActive(true);
  EndTweens();
  ReturnHome();
  TR_HandInner->SetLocalPosition(Vec3{});  // the last hint may have left it aside, or larger
  TR_HandInner->SetLocalScale(1);
  TR_Selection->SetActive(true);
  SR_Selection->SetAlpha(0);
  Tween::Fade(SR_Selection, 1, 0.5f).SetLoops(-1, LoopType::Yoyo);
  SR_Hand->color = Color::White.WithAlpha(0);
  Tween::Fade(SR_Hand, 1, fadeTime);
  _s = Sequence();
  _s.SetId(TR_Hand);
  Speech::AskAgain(question.empty() ? Speech::LastQuestion() : question);
}

void ChildHelper::PlaceAt(Vec3 point) {
  _hint = {point, point};
  TR_Hand->SetPosition(point);
  TR_Selection->SetPosition(point);
}

std::optional<ChildHelper::Hint> ChildHelper::ShownHint() const {
  if (!TR_Hand || !TR_Hand->object->IsActive()) return std::nullopt;
  return _hint;
}

void ChildHelper::Activate(Vec3 from, Vec3 to) {
  PointTheWay(from, [to] { return to; });
}

void ChildHelper::PointTheWay(Vec3 from, std::function<Vec3()> to) {
  Begin(0.15f);
  PlaceAt(from);
  _hint.to = to();
  auto reach = [this, from, to = std::move(to)](float share) {
    _hint.to = to();
    TR_Hand->SetPosition(Lerp(from, _hint.to, share));
  };
  _s.AppendInterval(0.5f);
  _s.Append(Tween::Value(0, 1, timeMove, reach));
  _s.Append(Tween::Value(1, 1, 0.5f, reach));
  _s.Append(Tween::Fade(SR_Hand, 0, 0.1f));
  _s.AppendInterval(1);
  _s.SetLoops(2).OnComplete(this, &ChildHelper::Playing);
}

void ChildHelper::TapFourTimes(Callback<> atEnd) {
  constexpr float away = 0.7f;
  TR_HandInner->SetLocalPosition(Vec3{away, 0, 0});
  _s.Append(Tween::MoveLocalX(TR_HandInner, 0, 0.2f));
  _s.AppendInterval(0.5f);
  _s.Append(Tween::MoveLocalX(TR_HandInner, away, 0.3f));
  _s.AppendInterval(0.1f);
  _s.SetLoops(4).OnComplete(std::move(atEnd));
}

void ChildHelper::Activate(Vec3 from) {
  Begin(0.15f);
  PlaceAt(from);
  TapFourTimes({this, &ChildHelper::Playing});
}

void ChildHelper::Activate(Vec3 from, Callback<> onComplete) {
  _isInAction = true;
  Begin(0.15f);
  PlaceAt(from);
  TapFourTimes({this, [this, onComplete] {
                  onComplete();
                  Playing();
                }});
}

void ChildHelper::Activate(const Ref<Transform>& parent) {
  Begin(0.1f);
  _scaleDefault = TR_Hand->LocalScale().y;
  TR_Hand->SetParent(parent);
  TR_Selection->SetParent(parent);
  PlaceAt(parent->Position());
  TR_HandInner->SetPosition(parent->Position());
  _s.Append(Tween::Scale(TR_HandInner, _scaleDefault * 1.15f, 0.2f));
  _s.AppendInterval(0.5f);
  _s.Append(Tween::Scale(TR_HandInner, _scaleDefault, 0.3f));
  _s.AppendInterval(0.1f);
  _s.SetLoops(4).OnComplete(this, [this] {
    OnSingleHelpComplete.Raise();
    Playing();
  });
}

void ChildHelper::SetLayerSelection(int index, std::string_view layer) {
  SR_Selection->layer = SortingLayer(layer);
  SR_Selection->order = index;
}

}  // namespace lumo
