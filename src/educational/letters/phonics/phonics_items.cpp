#include "educational/letters/phonics/phonics_items.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(BubbleGenerator)
REGISTER_TYPE(WaterBowl)
REGISTER_TYPE(TapItem)

// On a tablet the guide stands where they would come into the picture: there they grow out of the pond behind him.
void BubbleGenerator::StartMoving(float delay, float bubbleMoveTime) {
  constexpr float kTabletHeight = 20, kPond = -4.7f;
  StopMoving();
  if (Camera::Main()->View().height > kTabletHeight)
    for (auto& bubble : _bubbleItemsList) bubble->SetPosition(Vec2{bubble->Position().x, kPond});
  StartRoutine(Stream(delay, bubbleMoveTime));
}

Routine BubbleGenerator::Stream(float delay, float bubbleMoveTime) {
  while (true) {
    ReleaseOne(bubbleMoveTime);
    co_await Seconds(delay);
  }
}

void BubbleGenerator::ReleaseOne(float bubbleMoveTime) {
  Utils::Shuffle(_bubbleItemsList);
  auto resting = std::ranges::find_if(_bubbleItemsList, [this](auto& bubble) {
    constexpr float kRoom = 4;  // none hides behind the one before it
    auto isInTheWay = [&](auto& other) {
      return other->IsMoving && (other->Position() - bubble->Position()).Length() < kRoom;
    };
    return !bubble->IsMoving && std::ranges::none_of(_bubbleItemsList, isInTheWay);
  });
  if (resting == _bubbleItemsList.end()) return;
  Ref<TapBubbleItem> bubble = *resting;
  constexpr float kBelowStars = 3;
  const float start = bubble->Position().y;
  const float top = std::min(_bubbleYMaxValue, Utils::ScreenBounds2D().extents.y - kBelowStars);
  Tween::MoveY(bubble, top, bubbleMoveTime * (top - start) / (_bubbleYMaxValue - start))
      .SetEase(Ease::Linear)
      .OnComplete(this, [this, bubble] { EndRise(bubble); });
  Tween::Scale(bubble, 1, 0.4f).SetEase(Ease::OutBack);
  bubble->IsMoving = true;
  bubble->SetBubbleColor(_colorsData->ColorsDatasList);
}

// It bursts, if no finger was quicker.
void BubbleGenerator::EndRise(const Ref<TapBubbleItem>& bubble) {
  constexpr float kDropsFall = 1;
  if (bubble->_collider->Enabled()) bubble->Burst();
  CallLater(kDropsFall, {this, [this, bubble] { ResetBubble(bubble); }});
}

void BubbleGenerator::ResetBubble(const Ref<TapBubbleItem>& bubble) {
  Log::Info("Reset");
  bubble->ResetBubble();
  bubble->transform->SetLocalScale(0.0f);
  onBubbleRisen(bubble);
}

void WaterBowl::MoveUpWater(float animationDuration) {
  constexpr float kFull = -0.9f;
  _waterInitialPosition = _waterContent->LocalPosition();
  Tween::MoveLocalY(_waterContent, kFull, animationDuration);
}

void WaterBowl::LowerWater(float duration) { Tween::MoveLocal(_waterContent, _waterInitialPosition, duration); }

void TapItem::FinishAnimation(float targetY, float duration) {
  if (IsCorrect) return;
  Tween::MoveY(this, targetY, duration).OnComplete(this, [this] { Tween::Scale(this, 0.0f, 0.01f); });
}

void TapItem::CorrectItemFinishAnimation(float duration, const Sounds::Sound& sound) {
  constexpr Vec3 kIntoTheDistance{5, 4};
  Tween::Scale(this, 0.0f, duration);
  Tween::Move(this, Position() + kIntoTheDistance, duration).SetEase(Ease::InSine);
  Sounds::Play(sound);
}

void TapItem::LoopTheLoop(float duration) {
  constexpr float kRadius = 2.2f;
  constexpr int kCorners = 12;
  std::vector<Vec3> way;
  for (int corner = 1; corner <= kCorners; ++corner) {
    float angle = 2 * kPi * static_cast<float>(corner) / kCorners;
    way.push_back(Position() + Vec3(std::sin(angle), std::cos(angle) - 1) * kRadius);
  }
  Tween::Path(this, way, duration);
  Tween::Rotate(this, {0, 0, -360}, duration, TurnMode::FullTurn);
}

void TapItem::ResetPosition() {
  Tween::KillTarget(transform);  // it may have a frame to go
  transform->SetLocalScale(0.0f);
  transform->SetLocalPosition(InitialPosition);
  transform->SetLocalAngles({});
}

}  // namespace lumo::Educational::Letters
