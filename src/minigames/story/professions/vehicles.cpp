/*
 * Drives each vehicle in, lets its professional board and drives it off. Spawn moves it to its
 * place, Brake opens it by setting state to 1, and Take closes it again and starts Board, while a
 * sequence times the horn and the departure. Catch reports kIsIn to the level, and the end of that
 * sequence reports kLeaves. VehicleTweener_Professions animates body and wheels, and the kinds at
 * the end override Spawn, Brake, JumpToSeat or SetSirens to add their own moving parts.
 */
#include "minigames/story/professions/vehicles.h"

#include "toolkit/effects/floating_item.h"

namespace lumo::Story {

REGISTER_TYPE(VehicleTweener_Professions)
REGISTER_TYPE(ItemVehicle_Professions)
REGISTER_TYPE(ItemCrane_Professions)
REGISTER_TYPE(ItemTank_Professions)
REGISTER_TYPE(ItemTracktor_Professions)
REGISTER_TYPE(ItemWithLighting_Professions)

static constexpr float kArrivalTime = 3.5f, kBrakeAt = 3.3f;
static constexpr std::array kOnTakeJumpSfxes{"fx_piu1", "fx_piu2", "fx_piu3"};

// ---- a vehicle

void ItemVehicle_Professions::Init() {
  // A vehicle without its sounds stops the level here, at the start, and not later when a random
  // one is drawn from an empty list.
  if (_engineSfx.empty()) throw std::runtime_error("need to fill");
  if (_instructionTalk.empty()) throw std::runtime_error("InstructionSound is not specified from inspector");
  if (_introductionTalk.empty()) throw std::runtime_error("IntroductionSound is not specified from inspector");
  _engineSound = Utils::GetRandomElement(_engineSfx);
  // Both places are read as they stand in the scene, so this has to come before the character's
  // Init lifts it and before the vehicle is moved away below.
  _placeData = {Position(), _character->Position()};
  _tweener = Get<VehicleTweener_Professions>();
  _character->objectID = placeID;
  // Out of the vehicle, so that it can float in the scene while the vehicle is elsewhere; Take
  // puts it back.
  _character->transform->SetParent(transform->Parent());
  _character->Init();
  for (auto& part : _renderers) xSize += Utils::GetBounds(part).extents.x;
  SetPosition(Position() - OutScenePos());
}

void ItemVehicle_Professions::Spawn() {
  SetActive(true);
  state = 0;
  colliderBox->SetEnabled(false);
  SetSirens(true, 0);
  ManagerSounds::PlayBackground(_engineSound, 1.5f, 0, _engineVolume);
  _tweener->OnMoving.Raise();
  // The share of the way at which the vehicle's centre crosses the left screen edge, turned into
  // seconds. From -24 to 4 with the edge at -10, that is 14 of 28, so the introduction starts at
  // 1.75 s. This holds because the move is linear.
  float inView = Utils::Remap(-Utils::ScreenBounds2D().extents.x, Position().x, _placeData.VehiclePos.x) * kArrivalTime;
  Sequence arrival;
  arrival.Append(Tween::Move(this, _placeData.VehiclePos, kArrivalTime).SetEase(Ease::Linear));
  arrival.InsertCallback(inView, this, [this] { ManagerSounds::PlayEffect(_introductionTalk); });
  // Braking starts 0.2 s before the move ends, so the body leans while the vehicle still rolls.
  arrival.InsertCallback(kBrakeAt, this, [this] { StartRoutine(Brake()); });
  arrival.OnComplete(this, [this] { ManagerSounds::StopSound(_engineSound, 0.5f); });
}

Routine ItemVehicle_Professions::Brake() {
  SetSirens(false, 0);
  state = 1;
  MiniGameBase::childHelper->Playing();
  _tweener->OnStop.Raise();
  // The collider waits for the nod to end, although state is already 1.
  _tweener->OnBrake().OnComplete(this, [this] { colliderBox->SetEnabled(true); });
  co_await Seconds(0.4f);
  Honk();
  co_await Seconds(1);
  // By now 1.4 s have passed and the professional may be on board, which sets state back to 0;
  // then the instruction is left out.
  if (state == 1) ManagerSounds::PlayEffect(_instructionTalk);
}

void ItemVehicle_Professions::Honk() {
  if (ManagerSounds::SoundOnEffects()) ManagerSounds::PlayEffect(_hornSfx, 0, 0, false, {}, _beepVolume);
}

void ItemVehicle_Professions::SetSirens(bool on, float fadeOut) {
  if (!_hasSirens) return;
  if (!on) return ManagerSounds::StopSound(_sirenSound, fadeOut);
  // The object's name in the scene decides the volume and the fade, so renaming a police car or a
  // fire truck changes how its siren sounds.
  bool isPolice = Name().find("Police") != std::string::npos;
  bool isFireTruck = Name().find("FireTruck") != std::string::npos;
  float volume = isPolice ? 0.3f : isFireTruck ? 0.25f : 0.5f;
  ManagerSounds::PlayBackground(_sirenSound, isPolice || isFireTruck ? 0.5f : 0, 0, volume);
}

void ItemVehicle_Professions::Take(const Ref<ItemDrag>& product) {
  if (state != 1) return product->ToBack(true);
  // Closed before anything else starts, so that another item dropped during boarding is sent back
  // by the check above.
  state = 0;
  colliderBox->SetEnabled(false);
  _character->colliderProduct->SetEnabled(false);
  _character->SetState(ItemDrag::kTaken);
  // From here on the professional moves with the vehicle, both in its bounce and when it drives
  // off.
  _character->transform->SetParent(transform);
  StartRoutine(Board());

  // These times count from the drop, alongside Board and without waiting for it. With a
  // _hornPlayTime of 1 and a particle time of 3, the horn is due at 1.5 s and the departure at 2.5
  // s.
  Sequence steps;
  steps.InsertCallback(_hornPlayTime + 0.5f, this, [this] {
    if (HonksWhenBoarded()) Honk();
  });
  steps.InsertCallback(_onCharacterPlaceInCarParticles->time - 0.5f, this, [this] {
    if (!isLast) StartRoutine(GoFromSceneAfterBearTake());
  });
  steps.OnComplete(this, [this] {
    // Raised when the departure routine has just begun, so the vehicle is still in view. The last
    // vehicle reports it too, though it stays.
    CallBack.Raise(kLeaves, this);
    _character->DisableDragFxs();
  });
}

Routine ItemVehicle_Professions::JumpToSeat() {
  Tween jump = Tween::Jump(_character, _placeData.CharPosInVehicle, {.power = 3, .duration = 0.7f});
  // Half of the 0.7 s jump: the point and the praise come while the professional is still in the
  // air. An override has to call Catch once as well, or the level gets no point and doesn't go on
  // to its end.
  co_await Seconds(0.35f);
  Catch();
  co_await jump;
}

void ItemVehicle_Professions::Catch() {
  _character->OnCarEnter();
  CallBack.Raise(kIsIn, this);
}

Routine ItemVehicle_Professions::Board() {
  // The bounce waits for the landing, so that the professional already sits in the vehicle and
  // goes up and down with it.
  co_await JumpToSeat();
  _character->RunDriveAnimation();
  ManagerSounds::PlayEffect(Utils::GetRandomElement(kOnTakeJumpSfxes));
  co_await Tween::Jump(this, Position(), {.power = 1, .duration = 0.35f}).SetEase(Ease::Linear);
  _onCharacterPlaceInCarParticles->Play();
  ManagerSounds::PlayEffect("fx_correct8");
}

Routine ItemVehicle_Professions::GoFromSceneAfterBearTake() {
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect(Utils::GetRandomElement(_onSceneExitSfxes));
  co_await Seconds(1.5f);
  ManagerSounds::PlayBackground(_engineSound, 0.5f, 0, _engineVolume);
  SetSirens(true, 0);
  _tweener->OnMoving.Raise();
  // Starts 2 s into the routine and takes 5 s. The engine and the siren begin to fade after 2 s of
  // driving, so they are silent before the vehicle is switched off.
  Tween drive = Tween::MoveX(this, OutScenePos().x + 5, 5);
  co_await Seconds(2);
  ManagerSounds::StopSound(_engineSound, 0.8f);
  SetSirens(false, 1.8f);
  co_await drive;
  // Wheels and body run in endless loops, which have to be killed by hand.
  _tweener->StopAllAnimations();
  SetActive(false);
}

// ---- its body and wheels

Sequence VehicleTweener_Professions::OnBrake() {
  ManagerSounds::PlayEffect(_onStopSfx);
  // The nod moves the body's parent, so it adds to a Wave or Shake that runs on the body itself
  // and doesn't fight it.
  Ref<Transform> pivot = _vehicleBody->Parent();
  float x = pivot->LocalPosition().x;
  auto& [forth, back, offset, tilt] = _breakParameters;
  Sequence nod;
  nod.Append(Tween::MoveLocalX(pivot, x + offset, forth).SetEase(Ease::Linear));
  nod.Join(Tween::RotateLocal(pivot, {0, 0, -tilt}, forth).SetEase(Ease::Linear));
  nod.Append(Tween::MoveLocalX(pivot, x, back).SetEase(Ease::Linear));
  nod.Join(Tween::RotateLocal(pivot, {}, back).SetEase(Ease::Linear));
  for (auto& wheel : _breakingWheels) {
    nod.Insert(0.025f,
               Tween::ShakePosition(wheel, {.duration = 0.25f, .strength = 0.1f, .vibrato = 1, .randomness = 15}));
    // Follows straight on the first shake, which ends at 0.025 + 0.25 = 0.275 s, and is weaker, so
    // the wheels settle.
    nod.Insert(0.275f,
               Tween::ShakePosition(wheel, {.duration = 0.15f, .strength = 0.07f, .vibrato = 1, .randomness = 5}));
  }
  return nod;
}

void VehicleTweener_Professions::RotateWheels() {
  // Each loop adds a full turn to the last one, so the wheels roll on at one turn a second without
  // jumping back.
  for (auto& wheel : _wheels)
    Tween::RotateLocal(wheel, {0, 0, -360}, 1, TurnMode::Add).SetEase(Ease::Linear).SetLoops(-1, LoopType::Incremental);
}

void VehicleTweener_Professions::StopAllAnimations() {
  StopWheelRotation();
  Tween::KillTarget(_vehicleBody);
}

void VehicleTweener_Professions::StopWheelRotation() {
  for (auto& wheel : _wheels) Tween::KillTarget(wheel);
}

void VehicleTweener_Professions::Wave(float seconds, float degrees) {
  // Wave and Shake both work on the body, so each one ends whatever ran there before.
  Tween::KillTarget(_vehicleBody);
  SwingForEver(_vehicleBody, 2 * seconds, Ease::OutQuad, [this, degrees](float side, float time) {
    return Tween::RotateLocal(_vehicleBody, {0, 0, degrees * side}, time);
  });
}

void VehicleTweener_Professions::Shake(float seconds, float strength) {
  Tween::KillTarget(_vehicleBody);
  // A shake killed halfway leaves the body at an odd scale, and the next one would start from it.
  _vehicleBody->SetLocalScale(1);
  Tween::ShakeScale(_vehicleBody, {.duration = seconds, .strength = strength, .vibrato = 1, .randomness = 7})
      .SetLoops(-1);
}

// ---- the kinds

static void StretchForEver(const Ref<Transform>& part, float first, float firstSeconds, float other, float seconds) {
  // The first stretch leads from the part's own scale to one end of the range; the loop then runs
  // between the two ends. The lambda copies its values because it runs after this function has
  // returned.
  Tween::ScaleX(part, first, firstSeconds).SetEase(Ease::Linear).OnComplete(&*part, [=] {
    Tween::ScaleX(part, other, seconds).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
}

void ItemCrane_Professions::Spawn() {
  ItemVehicle_Professions::Spawn();
  AnimateCraftCarsHook(0.8f, 15);
}

// It arrives without a siren.
void ItemCrane_Professions::SetSirens(bool on, float fadeOut) {
  // The base class calls this on arrival, on braking and on leaving. The professional is kTaken
  // only by the last of these, so the earlier calls do nothing.
  if (_character->state == ItemDrag::kTaken) ItemVehicle_Professions::SetSirens(on, fadeOut);
}

Routine ItemCrane_Professions::Brake() {
  // Replaces the swing from Spawn with a slower and smaller one, then hands back the base routine,
  // so the rest of the braking is the same.
  AnimateCraftCarsHook(1.2f, 10);
  return ItemVehicle_Professions::Brake();
}

void ItemCrane_Professions::AnimateCraftCarsHook(float duration, float angle) {
  Tween::KillTarget(_hook);
  SwingForEver(_hook, 2 * duration, Ease::InOutSine, [this, angle](float side, float seconds) {
    return Tween::Rotate(_hook, {0, 0, angle * side}, seconds);
  });
}

void ItemTank_Professions::Spawn() {
  StretchForEver(_muzzle, maxMuzzleScale, animationDuration, minMuzzleScale, 2 * animationDuration);
  ItemVehicle_Professions::Spawn();
}

void ItemTracktor_Professions::Spawn() {
  ItemVehicle_Professions::Spawn();
  AnimateHay();
}

void ItemTracktor_Professions::AnimateHay() {
  // The middle is read once, before the swing starts, so the hay sways 0.1 to each side of a fixed
  // point and doesn't creep away.
  SwingForEver(_hay, 1, Ease::Linear, [this, x = _hay->LocalPosition().x](float side, float seconds) {
    return Tween::MoveLocalX(_hay, x + 0.1f * side, seconds);
  });
  StretchForEver(_hay, minHayScale, 0.3f, maxHayScale, 1.2f);
}

Routine ItemTracktor_Professions::JumpToSeat() {
  JumpOptions bounce{.power = 3, .duration = 0.5f};
  // Two jumps of 0.5 s, by way of the hay. Catch comes 0.35 s into the second, so the point is
  // scored about 0.85 s after the drop and not after 0.35 s.
  co_await Tween::Jump(_character, _charPosOnHey->Position(), bounce).SetEase(Ease::Linear);
  for (auto& sound : arrayCharacterTakeSfx) ManagerSounds::PlayEffect(sound);
  Tween::ShakeScale(_hay, {.duration = 0.7f, .strength = 0.4f, .vibrato = 3, .randomness = 30});
  Tween jump = Tween::Jump(_character, _placeData.CharPosInVehicle, bounce).SetEase(Ease::Linear);
  co_await Seconds(0.35f);
  Catch();
  co_await jump;
}

void ItemWithLighting_Professions::SetSirens(bool on, float fadeOut) {
  ItemVehicle_Professions::SetSirens(on, fadeOut);
  // A vehicle with a siren goes dark when it brakes. One without a siren leaves here and keeps the
  // flashing that began on arrival.
  if (!on && !_hasSirens) return;  // it flashes on while it waits
  // The old routine is stopped even when the light goes on again, or two of them would set the
  // colour in turn.
  _flashing.Stop();
  _lightingRenderer->SetEnabled(on);
  if (on) _flashing = StartRoutine(StartLighting());
}

Routine ItemWithLighting_Professions::StartLighting() {
  // Has no end of its own and runs until _flashing is stopped. Each colour stays for _duration, so
  // 0.2 gives a full cycle of 0.4 s.
  for (bool isFirst = true;; isFirst = !isFirst) {
    _lightingRenderer->color = isFirst ? fColor : sColor;
    co_await Seconds(_duration);
  }
}

}  // namespace lumo::Story
