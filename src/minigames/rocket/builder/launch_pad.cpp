#include "minigames/rocket/builder/launch_pad.h"

#include "minigames/rocket/builder/sfx_name.h"
#include "toolkit/effects/effects.h"

namespace lumo::RocketAdventure {

REGISTER_TYPE(RocketStarter_RocketAdventurePart1)
REGISTER_TYPE(ItemTrafficLight_RocketAdventurePart1)
REGISTER_TYPE(ItemStarButton_RocketAdventurePart1)

void RocketStarter_RocketAdventurePart1::ShowStuff(const Ref<ItemRocket_RocketAdventurePart1>& rocket) {
  _currentRocket = rocket;
  _step = 0;
  StartRoutine(Show());
}

Routine RocketStarter_RocketAdventurePart1::Show() {
  co_await _traffincLight->Show();
  co_await Seconds(0.15f);
  for (auto& button : _buttons) co_await button->Show();
  _currentRocket->PickedBear()->SayLetsGo();
  co_await Seconds(0.3f);
  MiniGameBase::childHelper->Activate(_buttons.front()->Position());
  co_await Seconds(0.1f);
  for (auto& button : _buttons) button->EnableAsBtn();
}

void RocketStarter_RocketAdventurePart1::OnUpdate() {
  for (auto& button : _buttons)
    if (button->TryClick()) Pressed(button->Position());
}

void RocketStarter_RocketAdventurePart1::Pressed(Vec3 at) {
  _traffincLight->LightNext();
  _currentRocket->TryFly(++_step);
  _btnPressedParticles->SetPosition(at);
  _btnPressedParticles->Play();
  ManagerSounds::PlayEffect(SfxName::RocketStartBtnClick);
  CallLater(0.2f, {this, [step = _step] { ManagerSounds::PlayEffect(SfxName::GetCountDown(step)); }});
  if (!NextButton()) StartRoutine(HideStuff());
}

Routine RocketStarter_RocketAdventurePart1::HideStuff() {
  co_await Seconds(1.5f);
  _traffincLight->Hide();
  ManagerSounds::PlayEffect(SfxName::RocketButtonHide);
  for (auto& button : _buttons) {
    button->Hide();
    co_await NextFrame();
  }
}

Ref<ItemStarButton_RocketAdventurePart1> RocketStarter_RocketAdventurePart1::NextButton() const {
  for (auto& button : _buttons)
    if (button->IsEnabled()) return button;
  return nullptr;
}

static void VanishInSmoke(Component& thing, const Ref<ItemParticleSystem>& smoke) {
  smoke->Play();
  thing.SetActive(false);
}

// ---- the traffic light

Routine ItemTrafficLight_RocketAdventurePart1::Show() {
  Vec3 stand = Position();
  SetPosition(stand + Vec2{0, Utils::ScreenBorders2D().y + 7});
  SetActive(true);
  PopUp(_shadow, 0.2f, Ease::OutQuad).SetDelay(0.8f);
  ManagerSounds::PlayEffect(SfxName::TrafficLightSpawn, 0, 0.85f);
  co_await Tween::MoveY(this, stand.y, 1).SetEase(Ease::InQuint);
  Tween::ShakeScale(this, {.duration = 0.2f, .strength = 0.3f, .vibrato = 3, .randomness = 35});
  co_await Tween::Jump(this, stand, {.power = 0.3f, .duration = 0.4f}).SetEase(Ease::Linear);
}

void ItemTrafficLight_RocketAdventurePart1::Hide() {
  VanishInSmoke(*this, _hideParticles);
  _shadow->SetActive(false);
  for (auto& bulb : _lightings) bulb->SetActive(false);
  _lit = 0;
}

// ---- a star

Tween ItemStarButton_RocketAdventurePart1::Show() {
  Light(false);
  ManagerSounds::PlayEffect(SfxName::RocketButtonSpawn);
  return PopUp(this, 0.3f);
}

void ItemStarButton_RocketAdventurePart1::Hide() { VanishInSmoke(*this, _hideParticles); }

bool ItemStarButton_RocketAdventurePart1::TryClick() {
  if (!_isEnabled || !IsPressed(_collider)) return false;
  _isEnabled = false;
  Light(true);
  ManagerSounds::PlayEffect(SfxName::RocketButtonPress);
  MiniGameBase::childHelper->Playing();
  return true;
}

void ItemStarButton_RocketAdventurePart1::Light(bool on) {
  _disabled->SetActive(!on);
  _enabled->SetActive(on);
}

}  // namespace lumo::RocketAdventure
