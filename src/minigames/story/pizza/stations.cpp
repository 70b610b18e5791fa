/*
 * Runs the oven and the box, where a pizza goes after its toppings. Taking a pizza closes the oven
 * and starts a routine that glows while it cooks and then marks it baked; the oven stays closed
 * until ActivateAsPlace is called again. The box jumps in from the right, opens on the table, and
 * after Hide closes and leaves to the left.
 */
#include "minigames/story/pizza/stations.h"

#include "minigames/story/pizza/pizza.h"
#include "minigames/story/pizza/sfx_name.h"

namespace lumo::Story {

REGISTER_TYPE(Fire_PizzaCooking)
REGISTER_TYPE(PizzaBox_PizzaCooking)

void Fire_PizzaCooking::Init() {
  DeactivateAsPlace();
  _visual->SetLocalScale(0);
}

void Fire_PizzaCooking::SetOpen(bool open) {
  state = open;
  colliderBox->SetEnabled(open);
}

void Fire_PizzaCooking::LightUp() {
  ManagerSounds::PlayBackground(SfxName::FireLightUp, _fireStartFade, 0, _bgFireVolume);
  Tween::Scale(_visual, 1.0f, 0.8f).OnComplete(this, [this] { IsLit = true; });
}

void Fire_PizzaCooking::Take(const Ref<ItemDrag>& item) { StartRoutine(Bake(item->Get<DragablePizza_PizzaCooking>())); }

Routine Fire_PizzaCooking::Bake(Ref<DragablePizza_PizzaCooking> pizza) {
  DeactivateAsPlace();
  pizza->AsPlace->GotoFire();
  co_await Seconds(1);
  _fireGlow->SetActive(true);
  _fireGlow->SetAlpha(_gloweDesiredMinAlpha / 255);
  Tween::Fade(_fireGlow, _gloweDesiredMaxAlpha / 255, _glowFadeCycleDuration).SetLoops(-1, LoopType::Yoyo);
  // One second has already passed above, so a pizza with a CookDuration of 5 is marked baked 5
  // seconds after Take, before the glow has faded.
  co_await Seconds(pizza->CookDuration - 1);
  pizza->IsBaked = true;
  Vec3 scale = _fireGlow->transform->LocalScale();
  // The yoyo loop has no end of its own and would fight the fade. The scale saved above is put
  // back at the end, or the next pizza's glow would stay at 0.
  Tween::KillTarget(_fireGlow);
  Tween::Scale(_fireGlow, 0.0f, 0.65f);
  co_await Tween::Fade(_fireGlow, 0, 0.7f);
  _fireGlow->SetActive(false);
  _fireGlow->transform->SetLocalScale(scale);
}

// ---- the box

void PizzaBox_PizzaCooking::Init() {
  _posOnTable = Position();
  AsButton = Get<ButtonPhysics>();
  AsButton->buttonEnabled = false;
}

float PizzaBox_PizzaCooking::BeyondTheScene() const {
  // Extents are half sizes: with a half screen of 9 and a half box of 2, x is 12, which leaves a
  // gap of 1 between the screen and the box.
  return Utils::ScreenBounds2D().extents.x + Utils::GetBounds(_closedRenderer).extents.x + 1;
}

void PizzaBox_PizzaCooking::SetOpen(bool open) {
  _opened->SetActive(open);
  _closed->SetActive(!open);
}

Tween PizzaBox_PizzaCooking::JumpTo(Vec3 point) {
  ManagerSounds::PlayEffect(Utils::GetRandomElement(SfxName::PizzaBoxHideSounds), 0, 0.05f);
  return Tween::Jump(this, point, {.power = 3, .duration = 0.5f});
}

Routine PizzaBox_PizzaCooking::Show() {
  IsHidden = false;
  SetOpen(false);
  SetPosition(Vec2{BeyondTheScene(), 0});
  SetActive(true);
  co_await JumpTo(_posOnTable);
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect(SfxName::PizzaBoxShow);
  SetOpen(true);
  co_await Seconds(0.5f);
}

void PizzaBox_PizzaCooking::Hide() {
  // Off at once, so a second tap can't start the leaving routine again.
  AsButton->buttonEnabled = false;
  StartRoutine(CloseAndLeave());
}

Routine PizzaBox_PizzaCooking::CloseAndLeave() {
  MiniGameBase::childHelper->Playing();
  SetOpen(false);
  co_await Seconds(0.04f);
  ManagerSounds::PlayEffect(SfxName::PizzaBoxClose);
  _onCloseParticles->Play();
  co_await Seconds(0.5f);
  MiniGameBase::PlayGoodJob();
  co_await Seconds(1);
  co_await JumpTo({-BeyondTheScene(), 0});
  IsHidden = true;
  SetActive(false);
}

}  // namespace lumo::Story
