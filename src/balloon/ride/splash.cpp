#include "balloon/ride/splash.h"

#include "balloon/utils.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::SceneSplash)
REGISTER_TYPE(BalloonAdventure::ItemBalloonFake)
REGISTER_TYPE(BalloonAdventure::ItemBlower)
REGISTER_TYPE(BalloonAdventure::PlaySound)

void SceneSplash::OnFirstFrame() {
  constexpr float kScaleOnTablet = 0.62227f, kTabletEdge = 10.24f;
  transform->SetLocalScale(Utils::ScreenBounds2D().extents.x * kScaleOnTablet / kTabletEdge);
}

void SceneSplash::Trigger_Animation_BalloonTap() { arrayParticles[_indexParticle++ % arrayParticles.size()]->Play(); }

void SceneSplash::Trigger_Animation_Finish() {
  ManagerSounds::PlayEffect("fx_tx_welcome");
  CallBack(sceneID, "Finish");
}

void ItemBalloonFake::Activate(Vec3 p, float diffX, float diffY, float angle, float speed) {
  SetActive(true);
  Tween::KillTarget(transform);
  Tween::KillTarget(TR_Content);
  transform->SetLocalPosition(p);
  TR_Content->SetLocalPosition(Vec3{});
  TR_Content->SetAngle(angle);
  Tween::Rotate(TR_Content, {}, 0.4f);
  Tween::MoveLocalY(this, diffY, speed).OnComplete(this, &ItemBalloonFake::Hide);
  Tween::MoveX(TR_Content, TR_Content->Position().x + diffX, 0.9f * speed);
}

constexpr float kStroke = 0.5f;  // seconds up, and as many down

void ItemBlower::Play() {
  Stop();
  TR_Mover->SetLocalPosition(Vec3{0, 1, 0});
  Tween::MoveLocalY(TR_Mover, 2, kStroke).SetEase(Ease::OutSine).SetLoops(-1, LoopType::Yoyo);
  TR_AirLine->SetAngle(0);
  StartRoutine(Inflate());
}

Routine ItemBlower::Inflate() {
  constexpr float kPuff = 0.12f;
  float scale = 0.5f;
  TR_Balloon->SetLocalScale(scale);
  for (;;) {
    Tween::Rotate(TR_AirLine, {}, kStroke).SetEase(Ease::Linear);
    co_await Seconds(kStroke);
    Tween::Rotate(TR_AirLine, {0, 0, -2}, kStroke).SetEase(Ease::Linear);
    Tween::Scale(TR_Balloon, scale += kPuff, kStroke).SetEase(Ease::Linear);
    co_await Seconds(kStroke);
  }
}

void ItemBlower::Stop() {
  StopRoutines();
  for (auto& part : {TR_Mover, TR_Balloon, TR_AirLine}) Tween::KillTarget(part);
}

void PlaySound::PlayTheSound() { ManagerSounds::PlayEffect(_soundName); }

}  // namespace lumo::BalloonAdventure
