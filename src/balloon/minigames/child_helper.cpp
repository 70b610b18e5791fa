#include "balloon/minigames/child_helper.h"

#include "framework/ui/audio/speech.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::ChildHelper)

void ChildHelper::OnUpdate() {
  if (timeWaitValue <= 0) return;
  timeWaitValue = std::max(timeWaitValue - Time::Delta(), 0.0f);
  if (timeWaitValue == 0) CallBackHelpNeeded();
}

void ChildHelper::Playing() {
  if (!_instance) return;
  _instance->timeWaitValue = _instance->totalTimeToWait.at(_instance->indexTime);
  Stop();
}

void ChildHelper::Upgrade() {
  if (!_instance) return;
  _instance->NextPause();
  Playing();
}

void ChildHelper::NextPause() { indexTime = std::min(indexTime + 1, totalTimeToWait.size() - 1); }

void ChildHelper::Stop() {
  if (!_instance) return;
  ChildHelper& hand = *_instance;
  hand._s.Kill();
  Tween::KillTarget(hand.SR_Hand);
  Tween::KillTarget(hand.SR_Selection);
  hand.TR_Hand->SetActive(false);
  hand.SR_Selection->SetActive(false);
  hand._gesture.clear();
}

void ChildHelper::Appear(std::vector<Vec2> gesture) {
  NextPause();
  Stop();
  _gesture = std::move(gesture);
  TR_Hand->SetActive(true);
  TR_Hand->SetPosition(_gesture.front());
  TR_HandInner->SetLocalPosition(Vec3{});
  SR_Hand->SetAlpha(0);
  Tween::Fade(SR_Hand, 1, 0.15f);
  SR_Selection->SetActive(true);
  SR_Selection->SetPosition(_gesture.front());
  SR_Selection->SetAlpha(0);
  Tween::Fade(SR_Selection, 1, 0.5f).SetLoops(-1, LoopType::Yoyo);
  Speech::AskAgain(question);
}

void ChildHelper::Activate(Vec2 from, Vec2 to) {
  if (!_instance) return;
  ChildHelper& hand = *_instance;
  hand.Appear({from, to});
  hand._s = Sequence()
                .AppendInterval(0.5f)
                .Append(Tween::Move(hand.TR_Hand, Vec3(to, 0), hand.timeMove))
                .AppendInterval(0.5f)
                .Append(Tween::Fade(hand.SR_Hand, 0, 0.1f))
                .AppendInterval(1)
                .SetLoops(2)
                .SetTarget(_instance)
                .OnComplete(Playing);
}

void ChildHelper::Activate(Vec2 from) {
  if (!_instance) return;
  constexpr float kLifted = 0.7f;
  ChildHelper& hand = *_instance;
  hand.Appear({from});
  hand.TR_HandInner->SetLocalPosition(Vec3{kLifted, 0, 0});
  hand._s = Sequence()
                .Append(Tween::MoveLocalX(hand.TR_HandInner, 0, 0.2f))
                .AppendInterval(0.5f)
                .Append(Tween::MoveLocalX(hand.TR_HandInner, kLifted, 0.3f))
                .AppendInterval(0.1f)
                .SetLoops(4)
                .SetTarget(_instance)
                .OnComplete(Playing);
}

}  // namespace lumo::BalloonAdventure
