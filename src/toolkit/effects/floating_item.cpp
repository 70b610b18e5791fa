#include "toolkit/effects/floating_item.h"

#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(FloatingItem)
REGISTER_TYPE(FloatingItemsContainer)

void SwingForEver(const Ref<Transform>& moved, float seconds, Ease ease, std::function<Tween(float, float)> to) {
  auto side = static_cast<float>(Utils::RandomDirection());
  to(side, seconds / 2).OnComplete(&*moved, [=] { to(-side, seconds).SetEase(ease).SetLoops(-1, LoopType::Yoyo); });
}

void DriftForEver(const Ref<Transform>& moved, Vec2 rest, Vec2 reach, Vec2 seconds, Ease easeX, Ease easeY) {
  SwingForEver(moved, seconds.x, easeX,
               [=](float side, float time) { return Tween::MoveLocalX(moved, rest.x + side * reach.x, time); });
  SwingForEver(moved, seconds.y, easeY,
               [=](float side, float time) { return Tween::MoveLocalY(moved, rest.y + side * reach.y, time); });
}

void FloatingItem::Init() { _localPivot = (_localPivotTrans ? _localPivotTrans : _visual)->LocalPosition(); }

void FloatingItem::StartFloatingInTheAir() {
  StartFloatingInTheAir(xOffset, timingX, yOffset, timingY, _xAxisEase, _yAxisEase);
}

void FloatingItem::StartFloatingInTheAir(float xoffset, float xtiming, float yoffset, float ytiming, Ease xease,
                                         Ease yease) {
  if (_localPivotTrans && _localPivotTrans != _visual) transform->SetParent(_localPivotTrans);
  DriftForEver(_visual, _localPivot, {xoffset, yoffset}, {xtiming, ytiming}, xease, yease);
}

void FloatingItem::StopFloatingInTheAir(bool moveToPos) {
  Tween::KillTarget(_visual);
  if (moveToPos) Tween::MoveLocal(_visual, _localPivot, 0.5f);
}

void FloatingItemsContainer::Init() {
  for (auto& item : _items) item->Init();
}

void FloatingItemsContainer::StartFloating() { _start = StartRoutine(StartOneByOne()); }

Routine FloatingItemsContainer::StartOneByOne() {
  for (auto& item : _items) {
    item->StartFloatingInTheAir();
    co_await Seconds(Random::Range(0.05f, 0.2f));
  }
}

void FloatingItemsContainer::StopFloating() {
  _start.Stop();  // or those still to come would begin now
  for (auto& item : _items) item->StopFloatingInTheAir(true);
}

void GlobalBehaviours::PopupTalkBox(const Ref<Transform>& messageBox, float speakDuration) {
  Ref<SceneObject> box = messageBox->object;
  Tween::KillId(box, true);  // asked again while it shows: it gets its size back first
  Vec3 scale = messageBox->LocalScale();
  messageBox->SetLocalScale(0);
  box->SetActive(true);
  Sequence talk;
  talk.Append(Tween::Scale(messageBox, scale, 0.35f));
  talk.AppendInterval(speakDuration);
  talk.Append(Tween::Scale(messageBox, 0.0f, 0.3f));
  talk.SetId(box).OnComplete(&*messageBox, [messageBox, scale] {
    messageBox->object->SetActive(false);
    messageBox->SetLocalScale(scale);
  });
}

}  // namespace lumo
