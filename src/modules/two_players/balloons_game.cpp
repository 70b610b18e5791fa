#include "modules/two_players/balloons_game.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/floating_item.h"

namespace lumo::TwoPlayers {

REGISTER_TYPE(KW_VS_BalloonsGame)
REGISTER_TYPE(KW_VS_BalloonsGameBalloon)

static constexpr int kBalloonLayer = 8;
static constexpr float kMiddleBand = 1;  // to each side; it is nobody's

void KW_VS_BalloonsGame::OnWake() {
  _playSpawnSound = false;
  KW_VS_GameBase::OnWake();
}

void KW_VS_BalloonsGame::GenerateQuestion() {
  SpawnBalloon(true);
  SpawnBalloon(false);
  ManagerSounds::PlayEffect("fx_cartoonjump1");
}

void KW_VS_BalloonsGame::ClearScene() {
  for (auto& balloon : GetAllInChildren<KW_VS_BalloonsGameBalloon>()) {
    balloon->CancelCalls();  // one that has just burst scores no more
    PopAway(balloon, 0.15f).OnComplete([balloon] { Destroy(Ref<SceneObject>(balloon->object)); });
  }
  _one.hasScored = _two.hasScored = false;
}

void KW_VS_BalloonsGame::SpawnBalloon(bool isPlayerOne) {
  Side& side = isPlayerOne ? _one : _two;
  auto& locations = isPlayerOne ? arrayP1BalloonLocations : arrayP2BalloonLocations;
  side.lastLocation = Utils::GetRandomUniqueFromLists(locations, {side.lastLocation});
  side.balloon = CopyAt(itemBalloon, side.lastLocation->Position(), transform);
  side.balloon->transform->SetAngle(isPlayerOne ? 0 : 180);
  side.since = Time::Now();
  side.balloon->SetData({this, [&side] { side.hasScored = true; }});
}

void KW_VS_BalloonsGame::OnUpdate() {
  if (_gamePaused || _gameFinished) return;
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase != TouchPhase::Began) continue;
    const Vec2 point = Camera::Main()->ScreenToWorld(touch.position);
    if (!BurstAt(point)) MissAt(point);
  }
}

bool KW_VS_BalloonsGame::BurstAt(Vec2 point) {
  for (auto& collider : Query::AllAt(point, {.layerMask = 1 << kBalloonLayer}))
    if (auto balloon = collider->Get<KW_VS_BalloonsGameBalloon>()) {
      const bool isPlayerOne = balloon == _one.balloon;
      if (!balloon->Blow(NextPrize(isPlayerOne))) SpawnBalloon(isPlayerOne);
      return true;
    }
  return false;
}

// A hand may come down on it and beside it, whichever finger lands first, or beside it with several.
void KW_VS_BalloonsGame::MissAt(Vec2 point) {
  if (std::abs(point.y) <= kMiddleBand) return;
  const bool isPlayerOne = point.y < 0;
  Log::Info(isPlayerOne ? "Player one missed" : "Player two missed");
  Side& side = isPlayerOne ? _one : _two;
  if (!side.balloon || !side.balloon->IsWhole()) return;  // a second finger on the one just burst is no miss
  if (Time::Now() < side.since + 0.5) return;             // nor is a second tap
  side.since = Time::Now();
  side.balloon->CallLater(Input::kLanding, [this, balloon = side.balloon, isPlayerOne] {
    if (!balloon->IsWhole()) return;
    balloon->PlayWrongAnimation();
    TakePoint(isPlayerOne);
  });
}

void KW_VS_BalloonsGame::OnLateUpdate() {
  const bool one = std::exchange(_one.hasScored, false), two = std::exchange(_two.hasScored, false);
  if ((!one && !two) || AwardPoints(one, two)) return;
  if (one) SpawnBalloon(true);
  if (two) SpawnBalloon(false);
  ManagerSounds::PlayEffect("fx_cartoonjump1");
}

void KW_VS_BalloonsGameBalloon::SetData(Callback<> onBlow) {
  _onBlow = std::move(onBlow);
  const BalloonColor& look = Random::Element(arrayColors);
  SR_Body->color = look.color;
  _colorName = look.name;
  SR_Guest->sprite = look.guest;
  if (PS_Blow) PS_Blow->SetColor(SR_Body->color);
  Tween::Scale(this, maxScale, 0.2f);
  DriftForEver(GO_Content->transform, {}, {0.08f, 0.12f}, {1.7f, 1.2f});
}

bool KW_VS_BalloonsGameBalloon::Blow(const Ref<SpriteRenderer>& seat) {
  colliderBalloon->SetEnabled(false);
  GO_Content->SetActive(false);
  if (!PS_Blow) return false;
  PlayBalloonPop();
  PS_Blow->Play();
  if (!Speech::IsSpeaking()) ManagerSounds::PlayEffect(_colorName->name);  // later it would name the next one
  seat->sprite = SR_Guest->sprite;
  SR_Guest->SetActive(true);
  Sequence()
      .Append(Tween::Scale(SR_Guest, 0.5f, 0.2f).SetFrom(0.2f).SetEase(Ease::OutBack))
      .Append(Tween::Move(SR_Guest, seat->Position(), 0.45f).SetEase(Ease::InBack))
      .Append(Tween::Scale(SR_Guest, 0, 0.1f))
      .SetTarget(this);
  CallLater(0.2f, _onBlow);
  CallLater(3, [this] { Destroy(Ref<SceneObject>(object)); });  // who drums and never wins would have hundreds
  return true;
}

}  // namespace lumo::TwoPlayers
