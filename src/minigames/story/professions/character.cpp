/*
 * Lets a professional drop into the scene, float, be carried and take the wheel. Init hides it
 * high above its place, Spawn brings it down, and SetCarried switches between floating and the
 * drag effects. When it boards, its vehicle calls OnCarEnter, RunDriveAnimation and DisableDragFxs
 * to end all that.
 */
#include "minigames/story/professions/character.h"

#include "toolkit/effects/floating_item.h"

namespace lumo::Story {

REGISTER_TYPE(ItemCharacter_Professions)
REGISTER_TYPE(CharacterAnimation_Professions)

void ItemCharacter_Professions::Init() {
  _manner.pickUpSound = _touchDownSfx;
  _manner.sparkle = Sparkle::None;  // it has a sound of its own
  _dropRule.onlyPlacesRefuse = false;
  _animator->Init();
  SetPosition(Position() + Vec3{0, 15});
  SetActive(false);
}

void ItemCharacter_Professions::Spawn(Vec2 point, const std::string& spawnSfx) {
  SetDefaultPosition(point);
  // Just x changes: the height is still the one Init raised it to, so it falls straight down.
  SetPosition(Vec2{point.x, Position().y});
  SetActive(true);
  Tween::Move(this, point, 0.8f).SetEase(Ease::InCubic).OnComplete(this, [this, spawnSfx] {
    ManagerSounds::PlayEffect(spawnSfx);
    IsSpawned = true;
    _animator->SetEnabled(true);  // the scene may have it wait so long
    SetState(kReady);
    StartFloatingInAir();
    _dragParticles->Play();
  });
}

void ItemCharacter_Professions::StartFloatingInAir() {
  // The drift moves _visual and not the character itself, so it doesn't fight a drag or a jump.
  DriftForEver(_visual, {}, {0.035f, 0.2f}, {1.1f, 1.4f}, Ease::InOutQuad, Ease::OutQuad);
}

void ItemCharacter_Professions::StopFloatingInAir() {
  Tween::KillTarget(_visual);
  _visual->SetLocalPosition(Vec3{});
}

void ItemCharacter_Professions::SetCarried(bool carried) {
  StoryDragItem::SetCarried(carried);
  if (!carried) {
    StartFloatingInAir();
    return DisableDragFxs();
  }
  _dragParticles->Play();
  ManagerSounds::PlayBackground(_dragSfx);
  StopFloatingInAir();
}

void ItemCharacter_Professions::DisableDragFxs() {
  _dragParticles->Stop(false);
  ManagerSounds::StopSound(_dragSfx);
}

void ItemCharacter_Professions::OnCarEnter() {
  ManagerSounds::StopSound(_dragSfx);
  // The base version is called directly: the override would start the floating again and stop the
  // particles, which go on until DisableDragFxs.
  StoryDragItem::SetCarried(false);
  ManagerSounds::PlayEffect(_carEnterSfx);
}

void CharacterAnimation_Professions::OnUpdate() {
  _invokeTime -= Time::Delta();
  if (_invokeTime > 0) return;
  _animator->SetTrigger("action");
  ResetInvokeTime({7, 15});
}

void CharacterAnimation_Professions::Drive() {
  for (const char* hand : {"heldL", "heldR"}) _animator->SetAttachment(hand, "none");  // both on the wheel
  _animator->SetTrigger("drive");
  _animator->Play("smile");
  SetEnabled(false);
}

}  // namespace lumo::Story
