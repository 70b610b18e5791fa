/*
 * Takes one rocket from the finished puzzle to lift-off, together with the bear that flies in it.
 * Spawn leaves a callback with the puzzle, Take starts Board once a bear is dropped, and TryFly,
 * called with 1, 2 and 3, leads to Launch; the events raised on the way let the game go on. Take
 * must come before the launch, since it sets _pickedBear, which Board and Launch use.
 */
#include "minigames/rocket/builder/rocket.h"

namespace lumo::RocketAdventure {

REGISTER_TYPE(ItemRocket_RocketAdventurePart1)
REGISTER_TYPE(ItemBear_RocketadventurePart1)

// The rocket stays hidden while the puzzle stands in for it.
void ItemRocket_RocketAdventurePart1::Spawn(const Ref<Puzzle_ShapePiecesNew>& cutter) {
  // Waking the rocket also ends the building phase for the game, whose RocketIsConstructing reads
  // this active state.
  cutter->CallBackDone = {this, [this] {
                            SetActive(true);
                            StartRoutine(Construct());
                          }};
  cutter->Activate(_completedVisual, _strokes, placeID);
}

Routine ItemRocket_RocketAdventurePart1::Construct() {
  co_await Seconds(0.25f);
  ManagerSounds::PlayEffect(SfxName::RocketConstructed);
  OnConstructed.Raise();
}

void ItemRocket_RocketAdventurePart1::Take(const Ref<ItemDrag>& product) {
  auto bear = product->Get<ItemBear_RocketadventurePart1>();
  if (!bear) return product->SetState(ItemDrag::kHidden);
  _pickedBear = bear;
  // Ends the drag and turns the bear's collider off, so that no finger and no older tween moves it
  // while Board does.
  bear->LetGo();
  StartRoutine(Board());
}

Routine ItemRocket_RocketAdventurePart1::Board() {
  // The markers are laid out for the right side, so for a bear from the left their local x is
  // negated: 2 becomes -2. There must be at least one marker, as front and back are read.
  float side = _pickedBear->Position().x < Position().x ? -1 : 1;
  std::vector<Vec3> path;
  for (auto& marker : _bearTakePathTransforms)
    path.push_back(transform->ToWorld(marker->LocalPosition() * Vec3{side, 1}));
  path.back() = _bearTakePathTransforms.back()->Position();  // one seat for both sides
  ManagerSounds::PlayEffect(SfxName::RocketTakeBearStart);
  co_await Tween::Jump(_pickedBear, path.front(), {.power = 1, .duration = 1});
  ManagerSounds::PlayEffect(SfxName::RocketTakeBear);
  _pickedBear->BeforeRocketEnter();
  // The walk is not awaited yet: the sound and the particles come 0.7 seconds into it, and the
  // later co_await waits for the rest.
  Tween walk = Tween::Path(_pickedBear, path, 1, false);
  co_await Seconds(0.7f);
  ManagerSounds::PlayEffect(SfxName::BearRocketEnter);
  _bearTakeParticles->Play();
  co_await walk;
  colliderBox->SetEnabled(false);
  TouchingOut(true);
  co_await Seconds(0.7f);
  // From here the bear is a child of the ship, without which it would stay behind when LiftOff
  // moves the ship.
  _pickedBear->OnRocketEnter(_ship);
  co_await Seconds(1.5f);
  // The game sends the other bears away on the first message and shows the launch pad on the
  // second, so their order counts.
  CallBack.Raise(kBearIsIn, this);
  co_await Seconds(1.5f);
  CallBack.Raise(kIsReady, this);
}

// The steps build on each other: 2 and 3 change the volume of the engine sound begun in 1, and
// Launch stops the particles begun in 2.
void ItemRocket_RocketAdventurePart1::TryFly(int flyState) {
  switch (flyState) {
    case 1:
      ManagerSounds::PlayBackground(SfxName::RocketEngine, 0, 0, 0.3f);
      Rumble(_ship, 0.05f, 0.5f);
      return _rocketParticles1->Play();
    case 2:
      ManagerSounds::ChangeVolume(SfxName::RocketEngine, 0.65f, 1);
      Rumble(_ship, 0.1f, 1);
      // The first particles last one second into the second ones, so that there is no gap between
      // them.
      CallLater(1, {this, [this] { _rocketParticles1->Stop(false); }});
      return _rocketParticles2->Play();
    case 3:
      ManagerSounds::ChangeVolume(SfxName::RocketEngine, 1, 1);
      Rumble(_ship, 0.15f, 2);
      StartRoutine(Launch());
      return;
    default: throw std::invalid_argument("Invalid flyStep value");
  }
}

Routine ItemRocket_RocketAdventurePart1::Launch() {
  co_await Seconds(2.2f);
  ManagerSounds::StopSound(SfxName::RocketEngine, 1.5f);
  ManagerSounds::PlayEffect(SfxName::TalkGo);
  co_await Seconds(1.2f);
  ManagerSounds::PlayEffect(SfxName::RocketLaunch, 1);
  _rocketParticles2->Stop(true);
  PopAway(_shadow, 1);
  // LiftOff also ends the rumble of step 3. The climb is kept to be awaited below, while the flame
  // and the goodbye run beside it.
  Tween climb = LiftOff(_ship);
  Flicker(_flame, 0.58f, 0.15f);
  co_await Seconds(0.3f);
  _pickedBear->SayGoodbye();
  co_await climb;
  // The flame's flicker loops without end, so it has to be killed here.
  Tween::KillTarget(_flame);
  OnFly.Raise();
}

void ItemRocket_RocketAdventurePart1::ComeDownUnseen() {
  SetActive(false);
  // A strength of 0 starts no shaking but puts the ship back to its local zero, down from the
  // height that LiftOff gave it, with the bear as its child.
  Rumble(_ship, 0, 0);
  _flame->SetActive(false);
  _shadow->SetActive(true);
}

// ---- a bear

void ItemBear_RocketadventurePart1::Init() {
  // These replace the quieter settings from the base class's constructor.
  _manner.saysTryAgain = TryAgain::Always;
  _manner.sparkle = Sparkle::UntilHome;
  _dropRule.onlyPlacesRefuse = false;  // another bear does, too
  _bearTalks = SfxName::BearTalkWords();
  // Reads the default position, so SetDefaultPosition has to be called before Init.
  SetPosition(OffScreen());
}

// On the side of its spot; the rockets stand in the middle.
Vec2 ItemBear_RocketadventurePart1::OffScreen() const {
  // With a border at 9, a spot at x -3 gives -14 and one at x 3 gives 14. A spot at exactly 0
  // counts as left.
  return {(Utils::ScreenBorders2D().x + 5) * (_defaultPosition.x > 0 ? 1.0f : -1.0f), _defaultPosition.y};
}

Tween ItemBear_RocketadventurePart1::Leap(Vec2 to, const char* sound) {
  ManagerSounds::PlayEffect(sound, 0, 0.5f);
  return Tween::Jump(this, to, {.power = 4, .duration = 1});
}

void ItemBear_RocketadventurePart1::Spawn() {
  SetActive(true);
  // LetGo turned the collider off when the bear was hidden after an earlier round.
  colliderProduct->SetEnabled(true);
  Leap(_defaultPosition, SfxName::BearSpawn).OnComplete(this, [this] {
    ArrivedHome();
    puppet->Play("wave");
  });
}

void ItemBear_RocketadventurePart1::Hide(bool) {
  DisableDragTrails();
  // Kills the tweens of this bear, so it must come before the leap, which it would otherwise stop.
  LetGo();
  Leap(OffScreen(), SfxName::BearHide).OnComplete(this, [this] { SetActive(false); });
}

void ItemBear_RocketadventurePart1::SetCarried(bool carried) {
  ItemDragable_RocketAdventurePart2::SetCarried(carried);
  if (!carried) return DisableDragTrails();
  _dragParticles->Play();
  puppet->Play("happy");
}

void ItemBear_RocketadventurePart1::DisableDragTrails() {
  ManagerSounds::StopSound(kDragSfx);
  _dragParticles->Stop(true);
}

void ItemBear_RocketadventurePart1::ShakeAndBack() {
  puppet->Play("no");
  ItemDragable_RocketAdventurePart2::ShakeAndBack();
}

// Between the rocket's hull and the glass of its window.
void ItemBear_RocketadventurePart1::BeforeRocketEnter() {
  constexpr int insideOrder = 15;
  DisableDragTrails();
  PutDown();
  SetSortingOrder(insideOrder);
}

void ItemBear_RocketadventurePart1::OnRocketEnter(const Ref<Transform>& rocket) {
  transform->SetParent(rocket);
  SayTimeToFly();
}

}  // namespace lumo::RocketAdventure
