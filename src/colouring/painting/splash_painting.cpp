#include "colouring/painting/splash_painting.h"

#include "engine/input/finger.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

REGISTER_TYPE(ItemBalloon)
REGISTER_TYPE(SplashPaintingSystem)

// The finger that paints throws a row of them, every other one just its own.
void SplashPaintingSystem::OnUpdate() {
  PaintingBase::OnUpdate();
  for (const Touch& touch : Input::Touches()) {
    const bool isOther = touch.fingerId != Finger::Now().fingerId;
    if (touch.phase != TouchPhase::Began || !isOther || Input::IsOverUi(touch.fingerId)) continue;
    const Vec2 place = Camera::Main()->ScreenToWorld(touch.position);
    ThrowBalloon(place, activeArtboard->OverlapPoint(place));
  }
}

bool SplashPaintingSystem::Press(Vec2 place) {
  _target = activeArtboard->OverlapPoint(place);
  ThrowBalloon(_lastSpawnPos = place, _target);
  return true;
}

void SplashPaintingSystem::MoveTo(Vec2 place) {
  if (Finger::IsOverUi()) return;
  while (Distance(_lastSpawnPos, place) >= throwDistance)
    ThrowBalloon(_lastSpawnPos += (place - _lastSpawnPos).Normalized() * throwDistance, _target);
}

void SplashPaintingSystem::ThrowBalloon(Vec2 place, const std::optional<Target>& target) {
  const Color color = GetRandomColor();
  const Ref<ItemBalloon> balloon = GetBalloon();
  balloon->ShowBallon(place, color, balloonStartScale);
  const Ref<Sprite> shape = Random::Element(brushSprites->arraySprites);
  balloon->DoSplash({this, [this, target, place, color, shape] {
                       if (target) OnBalloonPop(*target, place, color, shape);
                     }});
}

Ref<ItemBalloon> SplashPaintingSystem::GetBalloon() {
  for (const auto& balloon : itemBalloonPool)
    if (balloon->IsFree()) return balloon;
  return itemBalloonPool.emplace_back(Copy(_balloonTemplate, transform));
}

void SplashPaintingSystem::OnBalloonPop(const Target& target, Vec2 place, const Color& color,
                                        const Ref<Sprite>& shape) {
  hasBeenDrawn = true;
  gameColoringBrushBase->SetColor(color);
  gameColoringBrushBase->SetTexture(shape);
  Stamps splash;
  gameColoringBrushBase->StartPaint(splash, place);
  target.element->Render(splash, target.region, target.element->currentTexture);
}

// By other fingers of the hand that taps the way out.
static bool IsThrownInLeaving(const ItemBalloon& balloon) {
  return std::ranges::any_of(Input::Touches(), [&](const Touch& touch) {
    return touch.phase == TouchPhase::Ended && std::abs(touch.beganAt - balloon.thrownAt) < Input::kLanding;
  });
}

// The picture is taken now, with all that was meant to be thrown.
void SplashPaintingSystem::Hide() {
  for (const auto& balloon : itemBalloonPool) IsThrownInLeaving(*balloon) ? balloon->Hide() : balloon->Land();
  PaintingBase::Hide();
}

void SplashPaintingSystem::Clear() {
  for (const auto& balloon : itemBalloonPool) balloon->Hide();
  PaintingBase::Clear();
}

// ---- the balloon

void ItemBalloon::ShowBallon(Vec2 place, const Color& color, Vec3 scale) {
  thrownAt = Time::Real();
  SetPosition(place);
  SR_Body->color = color;
  Particle_BalloonPop->colors = {color};
  SR_Body->transform->SetLocalPosition(Vec3());
  SR_Body->transform->SetAngle(0);
  SR_Body->transform->SetLocalScale(scale);
  SR_Body->SetActive(true);
}

void ItemBalloon::DoSplash(Callback<> onBurst) {
  constexpr float kFlight = 0.5f;
  Tween::Rotate(SR_Body, {0, 0, static_cast<float>(180 + Random::Range(-90, 90))}, kFlight);
  Tween::PunchPosition(SR_Body, {0, 1, 0}, {.duration = kFlight, .vibrato = 1, .elasticity = 0});
  Tween::Scale(SR_Body, SR_Body->transform->LocalScale() / 2, kFlight).OnComplete(this, [this, onBurst] {
    PopBalloon();
    onBurst();
  });
}

void ItemBalloon::PopBalloon() {
  Hide();
  Particle_BalloonPop->Play();
  soundIndex = (soundIndex + 1) % 3;
  ManagerSounds::PlayEffect("fx_balloons" + std::to_string(soundIndex + 1));
}

void ItemBalloon::Hide() {
  Tween::KillTarget(SR_Body->transform);
  SR_Body->SetActive(false);
  Particle_BalloonPop->Clear();
}

}  // namespace lumo::Colouring
