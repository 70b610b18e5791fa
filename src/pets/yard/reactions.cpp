#include "pets/yard/reactions.h"

namespace lumo::Pets {

REGISTER_TYPE(BallRope)
REGISTER_TYPE(Pets_Animations_Yard)

void Pets_Animations_Yard::FoodAnimation(Item food) {
  const std::string& id = food->data.ItemDataID;
  Play("fx_cartoonslip", 0.5f);
  if (id == "water" || id == "milk")
    return void(StartRoutine(React(food, WishBubble::kDrink, PlayDrinkAnimation(food))));
  StartRoutine(React(food, WishBubble::kFood, id == "foodPack" ? PlayFoodPack(food) : PlayFoodAnimation(food)));
}

void Pets_Animations_Yard::ToyAnimation(Item toy) { StartRoutine(React(toy, WishBubble::kToy, ToyScene(toy))); }

Routine Pets_Animations_Yard::React(Item item, WishBubble::Kind kind, Routine scene) {
  AnimationStateAction.Raise(false);
  _itemPet->CheckIfSleeping();
  _itemPet->SetPlaying(true);
  if (item->data.ItemDataID == _wishBubble->ActiveBubbleID()) {
    _wishBubble->ResetSingleTimer(kind);
    _wishBubble->SetDoingAnim(true);
  }
  Tween::KillTarget(item->transform);
  co_await scene;
  item->Return(true);
  if (kind == WishBubble::kToy) Pet().dirt->Check();  // after a wished toy the bath waits for the joy about it
  _wishBubble->SetDoingAnim(false);
  _itemPet->SetPlaying(false);
  AnimationStateAction.Raise(true);
}

void Pets_Animations_Yard::Cheer() {
  Play("fx_confetti");
  Play(Utils::GetRandomElement(_cheerSoundArray), 1, 1);
}

Routine Pets_Animations_Yard::PlayFoodPack(Item food) {
  Hop(food, Pet().Mouth(), 3.4f, 0.5f);
  co_await Tween::Scale(food, 0, 1);
  Play("fx_page17", 0.5f);
  PlayAt(_starParticle, Pet().Mouth());
  co_await Pet().WaitForRest();
  co_await Seconds(0.8f);
  _candyRainFood->Play();
  _itemBowlFood->HeapFood(1, 2);
  Cheer();
  _itemPet->PlayHappy(0.5f);
  co_await Seconds(2.1f);
  co_await Eat();
}

Routine Pets_Animations_Yard::PlayFoodAnimation(Item food) {
  const Vec3 scale = food->initScale() * (IsNarrowScreen() ? 0.8f : 1);
  Tween::Scale(food, scale / 1.3f, 0.5f).OnComplete(this, [food] { food->ChangeShiftLayer("Default"); });
  Play("fx_tinyjump", 0.5f, 0.5f);
  co_await Hop(food, _itemBowlFood->TR_BowlCenter->Position(), 5, 0.6f);
  _itemBowlFood->HeapFood(1, 0.3f);
  Hop(food, Pet().Mouth(), 5, 0.6f);
  co_await Tween::Scale(food, scale / 7, 0.6f);
  food->SetActive(false);
  Play("fx_page17", 0.5f);
  PlayAt(_starParticle, Pet().Mouth());
  co_await Eat();
}

Routine Pets_Animations_Yard::Eat() {
  co_await Pet().WaitForRest();
  std::string sound = Utils::GetRandomElement(_eatingSoundArray);
  Play(sound, 1, 0.6f);
  _itemBowlFood->HeapFood(0, 2.4f);
  co_await Pet().WaitBeforeAnim("Eating");
  ManagerSounds::StopSound(sound);
}

Routine Pets_Animations_Yard::PlayDrinkAnimation(Item drink) {
  if (IsNarrowScreen()) Tween::Scale(drink, drink->transform->LocalScale().y / 2, 0.2f);
  co_await Hop(drink, _itemBowlWater->TR_BowlCenter->Position(), 5, 1);
  co_await Tween::Rotate(drink, Vec3(0, 0, 90), 0.2f);
  _itemBowlWater->FillLiquid(drink->data.ItemDataID, 1.5f, 1);
  co_await Seconds(1.1f);
  co_await Tween::Rotate(drink, Vec3(), 0.2f);
  ManagerSounds::StopSound("fx_pourwater");
  _smokeParticleElement->SetPosition(drink->Position());
  _smokeParticleElement->Play();
  Play("fx_smoke1", 0.4f);
  drink->SetActive(false);
  co_await Seconds(0.6f);
  co_await Pet().WaitForRest();
  _itemBowlWater->DrainLiquid(0, 2.3f);
  Play("fx_drink1", 0.3f);
  co_await Pet().WaitBeforeAnim("Drinking");
  ManagerSounds::StopSound("fx_drink1");
}

Routine Pets_Animations_Yard::ToyScene(const Item& toy) {
  const std::string& id = toy->data.ItemDataID;
  if (id == "tennis" && Pet().IsCat()) return PlayBallRollingAnimation(toy);
  if (id.starts_with("ball")) return PlayRollingAnimation(toy, Pet().IsCat() ? "Playing3" : "Playing2");
  if (id == "mouse") return PlayMouse(toy);
  if (id == "bone") return PlayThrowing(toy, "Jumping");
  if (id == "stick") return PlayThrowing(toy, "JumpingStick");
  if (id == "candy") return PlayCandy(toy);
  return PlayRopingAnimation(toy);
}

Routine Pets_Animations_Yard::JumpAndVanish(Item toy, Vec3 to, std::string sound) {
  co_await Hop(toy, to, 2, 0.3f, Ease::OutQuad);
  toy->SetActive(false);
  Play(sound, 0.5f);
  PlayAt(_starParticle, to);
}

Routine Pets_Animations_Yard::PlayRopingAnimation(Item toy) {
  co_await JumpAndVanish(toy, _itemPet->Position(), "fx_tinyjump");
  co_await Seconds(0.5f);
  co_await Pet().WaitForRest();
  RoutineHandle rope = StartRoutine(_ballRope->Dangle(toy->data.sprite, _itemPet->Position().x));
  co_await Seconds(0.15f);
  co_await PlayPlayingAnimation("Playing", 1, nullptr);
  co_await rope;
}

Routine Pets_Animations_Yard::PlayBallRollingAnimation(Item toy) {
  Tween::Scale(toy, toy->transform->LocalScale().y / 2, 0.4f);
  co_await Hop(toy, _pointATransform->Position(), 5, 0.4f, Ease::OutQuad);
  Play("fx_tinyjump", 0.5f);
  PlayAt(_starParticle, toy->Position());
  co_await Pet().WaitForRest();
  Play("fx_cartoonslip", 0.5f);
  Tween::Rotate(toy, {0, 0, -360}, 1.2f, TurnMode::Add).SetEase(Ease::Linear).SetLoops(3);
  Tween::Move(toy, _pointBTransform->Position(), 3.5f);
  Pet().puppet->LookAt(toy->transform, 3.5f);
  co_await PlayPlayingAnimation("Happy2", 2, nullptr);
}

Routine Pets_Animations_Yard::PlayRollingAnimation(Item toy, std::string anim) {
  Tween::Scale(toy, 0.245f, 0.3f);
  co_await JumpAndVanish(toy, _itemPet->Position(), "fx_tinyjump");
  co_await Pet().WaitForRest();
  co_await Seconds(0.5f);
  co_await PlayPlayingAnimation(anim, 1, toy->data.sprite);
}

Routine Pets_Animations_Yard::PlayMouse(Item toy) {
  Tween::Scale(toy, 0.12f, 0.15f);
  co_await JumpAndVanish(toy, _itemPet->Position(), "fx_tinyjump");
  co_await Pet().WaitForRest();
  co_await Seconds(0.5f);
  auto squeaks = Pet().Get<AnimationEventHelper>();
  squeaks->MouseEnterFrame();
  co_await PlayPlayingAnimation("Playing2", 1, toy->data.sprite);
  squeaks->mouseExitFrame();
}

Routine Pets_Animations_Yard::PlayThrowing(Item toy, std::string anim) {
  Tween::Rotate(toy, {0, 0, -30}, 0.3f);
  Tween::Scale(toy, 0.12f, 0.3f);
  Play("fx_tinyjump", 0.5f);
  co_await Seconds(0.1f);
  co_await JumpAndVanish(toy, _boneTransform->Position(), "");
  co_await Pet().WaitForRest();
  co_await Seconds(0.8f);
  Play("fx_tinyjump", 0.5f, 0.5f);
  co_await PlayPlayingAnimation(anim, 1, toy->data.sprite);
}

Routine Pets_Animations_Yard::PlayCandy(Item toy) {
  _candyRainToy->Play();
  co_await JumpAndVanish(toy, _itemPet->Position(), "fx_page17");
  co_await Pet().WaitForRest();
  co_await Seconds(0.25f);
  Cheer();
  Play(Pet().Actions().HappySoundFx, 1, 0.45f);
  co_await Pet().WaitBeforeAnim("Happy", 2);
}

// Playing makes dirty.
Routine Pets_Animations_Yard::PlayPlayingAnimation(std::string anim, int playTimes, Ref<Sprite> held) {
  Ref<Puppet> puppet = Pet().puppet;
  RoutineHandle playing = StartRoutine(Pet().WaitBeforeAnim(anim, playTimes));
  float seconds = puppet->ClipLength() * static_cast<float>(playTimes);
  Pet().dirt->SetDirt(seconds);
  if (held) puppet->SetAttachment("ball", held->name);
  co_await Seconds(seconds);
  puppet->SetAttachment("ball", "");
  co_await playing;
}

Routine BallRope::Dangle(Ref<Sprite> toy, float x) {
  auto twang = [this] { Play(Utils::GetRandomElement(_arrayfxRope)); };
  float restY = Position().y;
  SR_objectOnRope->sprite = toy;
  SetPosition(Vec2(x, restY));
  transform->SetAngle(-rotationDeg);
  twang();
  Tween::MoveY(this, IsNarrowScreen() ? PosYTablet : posY, 0.15f).SetEase(Dropease);
  co_await Tween::Rotate(this, Vec3(0, 0, rotationDeg), interval).SetEase(RotationEase).SetLoops(6, LoopType::Yoyo);
  twang();
  co_await Tween::MoveY(this, restY, 0.15f);
}

}  // namespace lumo::Pets
