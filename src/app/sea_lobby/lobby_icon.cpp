#include "app/sea_lobby/lobby_icon.h"

#include "framework/ui/screen/screen_utils.h"

namespace lumo {

REGISTER_TYPE(LobbyIconScrollElement)
REGISTER_TYPE(LobbyIcon)
REGISTER_TYPE(ItemMainLobbyPets)

static void PlayAnimation(const Ref<Animator>& animator, const std::string& trigger) {
  if (animator) animator->SetTrigger(trigger);
}

void LobbyIcon::OnPointerClick(PointerEvent&) { OnIconClickEvent(this); }
void LobbyIcon::PlayAction() { PlayAnimation(_lobbyIconAnimator, _actionTriggerID); }
void LobbyIcon::PlayIdle() { PlayAnimation(_lobbyIconAnimator, _idleTriggerID); }

bool LobbyIcon::isPlaying(const Ref<Animator>& animator, const std::string& stateName) {
  return animator && animator->IsInState(stateName) && animator->StateTime() < 1;
}

void LobbyIcon::DoActionAnimation(float time) {
  StartRoutine([this, time]() -> Routine {
    while (true) {
      co_await Seconds(time);
      PlayAction();
    }
  });
}

void LobbyIcon::OnFirstFrame() {
  _screenCenter = ScreenUtils::GetScreenBounds({.left = true}).center;
  TakeTouchesOnTop();
}

// Its own area leaves the sky to the sun, but an apple or a balloon stands out of it.
void LobbyIcon::TakeTouchesOnTop() {
  const float top = Get<Collider>()->WorldBounds().Max().y;
  for (auto& picture : GetAllInChildren<SpriteRenderer>(true))
    if (picture->WorldBounds().Max().y > top) picture->object->Add<BoxCollider>()->size = picture->DrawnSize();
}

void LobbyIcon::OnUpdate() {
  constexpr float middle = 0.6f;
  bool isInMiddle = std::abs(centerPosition().x - _screenCenter.x) < middle;
  if (IsAnimationDelayEnded() && isInMiddle && !IsPlayingAnimation()) {
    PlayAction();
    _isAnimationStarted = true;
  } else if (_isAnimationStarted) {
    _lastAnimationTime += 2 * Time::Delta();
  }
}

bool LobbyIcon::IsAnimationDelayEnded() {
  if (_isAnimationStarted && _lastAnimationTime < _maxAnimationTimeDelay) {
    _lastAnimationTime += Time::Delta();
    return false;
  }
  _lastAnimationTime = 0;
  _isAnimationStarted = false;
  return true;
}

void ItemMainLobbyPets::PlayAction() {
  PlayAnimation(ANIM_Dog, "action");
  PlayAnimation(ANIM_Cat, "action");
}

void ItemMainLobbyPets::PlayIdle() {
  PlayAnimation(ANIM_Dog, "idle");
  PlayAnimation(ANIM_Cat, "idle");
}

}  // namespace lumo
