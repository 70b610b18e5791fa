/*
 * Holds the movements of a rocket and its flame, the hint for bringing an item to its place, and
 * the base of the items that are loaded. The movements return at once and run on as tweens, some
 * without end until their target is killed.
 */
#include "minigames/rocket/cargo.h"

namespace lumo::RocketAdventure {

Tween RollIn(const Ref<Transform>& thing, float fromX, float seconds) {
  // Read before the shift, as it is the goal: a thing at x 3 with fromX -10 starts at -7 and rolls
  // to 3.
  Vec3 place = thing->Position();
  thing->SetPosition(place + Vec2{fromX, 0});
  thing->SetActive(true);
  return Tween::Move(thing, place, seconds).SetEase(Ease::Linear);
}

void Rumble(const Ref<Transform>& ship, float strength, float degrees) {
  // Endless shakes from an earlier call would add up with the new ones. The reset requires that
  // the ship's rest is at local zero.
  Tween::KillTarget(ship);
  ship->SetLocalPosition(Vec3{});
  ship->SetAngle(0);
  if (strength == 0) return;
  Tween::ShakePosition(ship, {.duration = 0.3f, .strength = strength, .vibrato = 1, .randomness = 10}).SetLoops(-1);
  Tween::ShakeRotation(ship, {.duration = 0.3f, .strength = degrees, .vibrato = 1, .randomness = 10}).SetLoops(-1);
}

Tween LiftOff(const Ref<Transform>& ship) {
  Rumble(ship, 0, 0);
  return Tween::MoveLocalY(ship, 25, 2).SetEase(Ease::InSine);
}

void Flicker(const Ref<Transform>& flame, float growTime, float delay) {
  // Kept before the scale is set to 0, since the growth needs it as its goal. Afterwards the
  // height swings between full and 1.25 times full, such as 2 and 2.5.
  Vec3 full = flame->LocalScale();
  flame->SetLocalScale(0);
  flame->SetActive(true);
  Tween::Scale(flame, full, growTime).SetDelay(delay).OnComplete(&*flame, [flame, full] {
    Tween::ScaleY(flame, full.y * 1.25f, 0.07f).SetLoops(-1, LoopType::Yoyo);
  });
}

void ShowWay(const Ref<ItemDrag>& item, const Ref<ItemPlaceBase>& place, const Ref<ItemDrag>& tapped) {
  Ref<ItemDrag> shown = tapped ? tapped : item;
  bool isLoose = shown && (shown->state == ItemDrag::kReady || shown->state == ItemDrag::kRejected);
  // A tapped item that belongs elsewhere gets no hint, not even one for the right item.
  if (!isLoose || !place || shown->objectID != place->placeID) return;
  MiniGameBase::childHelper->Activate(Vec3(shown->HelpPoint()), Vec3(place->HelpPoint()));
}

// ---- what is loaded

ItemDragable_RocketAdventurePart2::ItemDragable_RocketAdventurePart2() {
  _manner.saysTryAgain = TryAgain::Never;
  _manner.sparkle = Sparkle::None;
}

void ItemDragable_RocketAdventurePart2::SetCarried(bool carried) {
  SG->layer = carried ? "Foreground" : "Game";
  if (_shadow) _shadow->SetActive(!carried);
}

void ItemDragable_RocketAdventurePart2::LetGo() {
  // The touch is ended first, so that the lines below have the last word on tweens, scale and
  // state.
  if (state == kDragged) MiniGameBase::TouchUpSimpleProduct();
  Tween::KillTarget(this);
  transform->SetAngle(0);
  transform->SetLocalScale(defaultScale);
  colliderProduct->SetEnabled(false);
  SetState(kHidden);
}

}  // namespace lumo::RocketAdventure
