#include "minigames/story/forest_fire.h"

#include <span>

#include "framework/ui/audio/speech.h"
#include "toolkit/effects/any_of.h"
#include "toolkit/effects/dancing.h"

namespace lumo::Story {

REGISTER_TYPE(ItemProduct_ForestFire)
REGISTER_TYPE(ForestPlant_ForestFire)
REGISTER_TYPE(ItemLand_ForestFire)
REGISTER_TYPE(ItemFireTruck_ForestFire)
REGISTER_TYPE(MiniGame_ForestFire)

static constexpr int kStretches = 4, kFirstAnimals = 3, kLaterAnimals = 2;
static constexpr float kStretchDistance = 63;
static constexpr float kVehicleOffset = 4.21f;  // the truck stops so far left of a stretch's middle

// ---- the game

void MiniGame_ForestFire::OnFirstFrame() {
  StartUp(arrayItemProducts, std::array{SC_Traktor});
  SC_Traktor->CallBack.Add(this, [this](std::string, Ref<ItemPlaceBase>) { _animalsSaved = true; });
  for (auto& land : arrayLands) land->CallBackFire.Add(this, &MiniGame_ForestFire::FireTapped);
  StartRoutine(ShowTitle(2));
  StartRoutine(Story());
}

Routine MiniGame_ForestFire::Story() {
  co_await AnimalsIntro();
  SC_ProgressIndicator->SetTotalCount(kStretches, true);
  for (int stretch = 1; stretch <= kStretches; ++stretch) {
    co_await Rescue();
    After(1.5f, [this] {
      SC_ProgressIndicator->AddPoint();
      SC_ParticleDone->Play();
      ManagerSounds::PlayEffect("fx_correct2");
    });
    co_await Pause(1);
    if (stretch < kStretches) co_await DriveToNextFire();
  }
  co_await DriveToHospital();
}

// The camera wanders past animals at play, to three of them whom the fire surprises.
Routine MiniGame_ForestFire::AnimalsIntro() {
  for (int i = 0; i < kFirstAnimals; ++i) {
    Land()->AddItem(arrayItemProducts.front());
    arrayItemProducts.front()->SetActive(false);
    arrayItemProducts.erase(arrayItemProducts.begin());
  }
  for (auto& animal : arrayItemProducts) animal->Play();
  co_await Tween::MoveX(SC_Traktor->TR_MovingContent, Land()->Position().x, 13).SetDelay(0.3f).SetEase(Ease::Linear);
  co_await Seconds(0.8f);
  constexpr float timeOnStage[kFirstAnimals] = {3, 4, 4.3f};
  for (size_t i = 0; i < kFirstAnimals; ++i) {
    Ref<ItemProduct_ForestFire> animal = Land()->arrayProducts[i];
    animal->SetActive(true);
    animal->SetState(ItemProduct_ForestFire::kWaiting);
    animal->AN_Animal->SetTrigger("Start");
    ManagerSounds::PlayEffect(animal->objectExtraSound);
    ManagerSounds::PlayEffect("fx_tx_" + animal->objectID);
    co_await Seconds(timeOnStage[i]);
  }
  ManagerSounds::PlayBackground("back_spooky", 0.4f, 0, 0.75f);
  ManagerSounds::StopSound(backMusic, 0.4f);
  for (auto& animal : Land()->arrayProducts) animal->AN_Animal->SetTrigger("Play2");
  Land()->SetActiveFires();
  co_await Seconds(2.2f);
  ManagerSounds::PlayEffect("fx_tx_help");
  co_await Seconds(3);
  ManagerSounds::PlayEffect("fx_firetruck");
  co_await Seconds(1.8f);
  After(0.6f, [] { ManagerSounds::PlayEffect("fx_tx_save_the_animals"); });
  co_await SC_Traktor->MoveIn(Land()->Position().x);
  co_await Seconds(1);
}

// From beyond the right edge, and then on the spot.
Routine MiniGame_ForestFire::HopIn(Ref<ItemProduct_ForestFire> animal) {
  constexpr int hops = 5;
  constexpr float length = 2;
  animal->SetPosition(Vec2{Camera::Main()->View().Max().x + length, animal->Position().y});
  animal->SetActive(true);
  for (int hop = 0; hop < hops; ++hop) {
    animal->AN_Animal->SetTrigger("Start");
    co_await Tween::MoveX(animal, animal->Position().x - length, 0.33f);
    co_await Seconds(0.8f);
  }
  while (true) {
    animal->AN_Animal->SetTrigger("Play");
    co_await Seconds(4.8f);
  }
}

// Animals and fires, in any order.
Routine MiniGame_ForestFire::Rescue() {
  _animalsSaved = false;
  Land()->EnableItems(true);
  SC_Traktor->AskFor(Land()->arrayProducts);
  childHelper->Playing();
  while (!_animalsSaved) co_await NextFrame();
  childHelper->Playing();
  After(1.5f, [land = Land()] {
    if (!land->FiresToTap().empty()) ManagerSounds::PlayEffect("fx_tx_put_out_the_fire");
  });
  while (!Land()->FiresToTap().empty()) co_await NextFrame();
  Speech::ForgetMistakes();
}

void MiniGame_ForestFire::FireTapped(Ref<ItemFire> fire) {
  childHelper->Playing();
  SC_Traktor->ShootAt(fire->Position(), {this, [fire] { fire->PutOut(); }});
  if (Land()->FiresToTap().empty()) ManagerSounds::StopSound("back_fire", 0.3f);
}

void MiniGame_ForestFire::MoveLandAhead(float distance) {
  Vec3 place = Land()->Position() + Vec3{distance, 0};
  _targetLandIndex = (_targetLandIndex + 1) % arrayLands.size();
  Land()->SetPosition(place);
  Land()->Clear();
}

Routine MiniGame_ForestFire::DriveToNextFire() {
  MoveLandAhead(kStretchDistance);
  for (int i = 0; i < kLaterAnimals; ++i) Land()->AddItem(Utils::GetRandomElementAndRemove(arrayItemProducts));
  for (auto& animal : Land()->arrayProducts) animal->Play();
  After(SC_Traktor->timeMoveToNext * 0.4f, [this] { Land()->SetActiveFires(); });
  co_await SC_Traktor->MoveToNext(Land()->Position().x);
}

Routine MiniGame_ForestFire::DriveToHospital() {
  childHelper->Kill();
  MoveLandAhead(kStretchDistance + 0.5f);
  TR_ItemHospital->SetActive(true);
  TR_ItemHospital->SetPosition(Land()->Position() + Vec3{Utils::ScreenBorders2D().x, 0});
  co_await SC_Traktor->MoveToNext(Land()->Position().x);
  SC_Traktor->Honk();
  // The module's balloons rise about the origin: the forest goes there, and the camera with it.
  SetPosition(Position() - SC_Traktor->TR_MovingContent->Position());
  SC_ParticleDone->Play();
  co_await Seconds(1);
  SC_ParticleFinish->Play();
  ManagerSounds::PlayEffect("fx_correct7");
  ManagerSounds::PlayEffect("fx_children_chear2", 0, 0.2f);
  End(SC_ProgressIndicator);
  co_await SC_Traktor->LetOut(transform);
}

void MiniGame_ForestFire::ShowHint() {
  childHelper->question = _animalsSaved ? "fx_tx_put_out_the_fire" : "fx_tx_save_the_animals";
  for (auto& animal : Land()->arrayProducts)
    if (animal->objectID == SC_Traktor->placeID)
      return childHelper->Activate(Vec3(animal->HelpPoint()), Vec3(SC_Traktor->HelpPoint()));
  auto fires = Land()->FiresToTap();
  if (!_animalsSaved || fires.empty()) return childHelper->Playing();
  childHelper->Activate(fires[0]->Position());
}

// ---- the truck

Routine ItemFireTruck_ForestFire::Drive(float xValue, float seconds, Ease ease) {
  ManagerSounds::PlayBackground("fx_engine1", 0.2f);
  animatorDriver->SetPose("drive");
  Bob(0.18f);
  co_await Tween::MoveX(this, xValue - kVehicleOffset, seconds).SetEase(ease);
  ManagerSounds::StopSound("fx_engine1", 0.4f);
  animatorDriver->SetPose("");
  Tween::KillTarget(TR_CarShell);
  TR_CarShell->SetLocalPosition(Vec3{});
}

Routine ItemFireTruck_ForestFire::MoveIn(float xValue) {
  SetActive(true);
  SetPosition(Vec3{xValue - 23.6f, Position().y});
  co_await Drive(xValue, timeMoveIn, Ease::OutQuad);
}

Routine ItemFireTruck_ForestFire::MoveToNext(float xValue) {
  ManagerTime::Delay(0.2f, {this, &ItemFireTruck_ForestFire::Honk});
  _cameraFollow = true;
  co_await Drive(xValue, timeMoveToNext, Ease::Linear);
  OnLateUpdate();
  _cameraFollow = false;
}

void ItemFireTruck_ForestFire::OnLateUpdate() {
  if (_cameraFollow) TR_MovingContent->SetPosition(Vec3{Position().x + kVehicleOffset, 0});
}

void ItemFireTruck_ForestFire::Honk() {
  animatorDriver->Play("wave");
  ManagerSounds::PlayEffect("fx_car_horn_1");
}

void ItemFireTruck_ForestFire::AskFor(const std::vector<Ref<ItemProduct_ForestFire>>& animals) {
  arrayLevel = animals;
  neededProductIndex = 0;
  StartRoutine(ShowIcon(0.7f));
}

Routine ItemFireTruck_ForestFire::ShowIcon(float delay) {
  Ref<ItemProduct_ForestFire> animal = arrayLevel.at(neededProductIndex);
  co_await Seconds(delay);
  SR_IconProduct->sprite = animal->SR_Body->sprite;
  SR_IconProduct->transform->SetLocalScale(2.56f / SR_IconProduct->DrawnSize().y);  // the giraffe, too, must fit
  ManagerSounds::PlayEffect("fx_tx_" + animal->objectID);
  co_await PopUp(TR_LogoContainer, 0.3f);
  placeID = animal->objectID;
}

// Five ride below and the others on the upper deck, so that nobody is hidden.
LoadingVehicle::Seat ItemFireTruck_ForestFire::NextSeat() {
  constexpr int below = 5;
  constexpr float deckHeight = 2.1f;
  int index = _onBoard++;
  Vec3 left = TR_PointBoxContentLeft->LocalPosition();
  float step = (TR_PointBoxContentRight->LocalPosition().x - left.x) / (below - 1);
  if (index < below) return {left + Vec3{step * static_cast<float>(index), 0}, kFirstLoadOrder + below + index};
  index -= below;
  return {left + Vec3{step * (static_cast<float>(index) + 0.5f), deckHeight}, kFirstLoadOrder + index};
}

void ItemFireTruck_ForestFire::Take(const Ref<ItemDrag>& animal) {
  PopAway(TR_LogoContainer);
  ManagerSounds::PlayEffect("fx_drop2");
  ManagerSounds::PlayEffect(arrayLevel.at(neededProductIndex)->objectExtraSound, 0, 0.2f);
  ManagerSounds::PlayEffect("fx_correct9", 0, 0.3f);
  Load(animal, 0.2f).OnComplete(this, [this] {
    MiniGameBase::PlayGoodJobSimple();
    SC_Kanfeti->Play();
    if (++neededProductIndex < arrayLevel.size()) {
      StartRoutine(ShowIcon(1));
      return;
    }
    animatorDriver->Play("clap");
    CallBack.Raise(Told::kDone, this);
  });
}

// All jump down and dance in a row before the hospital.
Routine ItemFireTruck_ForestFire::LetOut(Ref<Transform> ground) {
  constexpr float besideTheEdge = 0.4f, front = -7.4f, widest = 2.9f, flight = 0.7f, hop = 0.4f;
  constexpr int flyingOrder = 30, frontOrder = 40;  // between them is the vet
  const auto animals = GetAllInChildren<ItemProduct_ForestFire>();
  const float edge = Utils::ScreenBorders2D().x - besideTheEdge, step = 2 * edge / static_cast<float>(animals.size());
  const float size = std::min(step / widest, 1.0f);
  for (size_t i = 0; i < animals.size(); ++i) {
    Ref<ItemProduct_ForestFire> animal = animals[i];
    animal->transform->SetParent(ground);
    animal->SR_Body->order = flyingOrder;
    Tween::Scale(animal, size, flight);
    Tween::Jump(animal, Vec3{step * (static_cast<float>(i) + 0.5f) - edge, front}, {.power = 4, .duration = flight})
        .OnComplete(&*animal, [animal] {
          animal->SR_Body->order = frontOrder;
          KeepHopping(animal->transform, hop);
        });
    ManagerSounds::PlayEffect("fx_tinyjump");
    co_await Seconds(0.08f);
  }
}

void ItemFireTruck_ForestFire::ShootAt(Vec3 point, Callback<> onHit) {
  Vec3 way = point - TR_Hose->Position();
  Tween::KillTarget(TR_Hose);
  Tween::Rotate(TR_Hose, {0, 0, std::atan2(way.y, way.x) * kRadToDeg}, 0.1f);
  Ref<ParticleSystem> jet = PS_WaterStream->arrayParticles.at(0);
  float flight = Distance(point, TR_Hose->Position()) / jet->speed.max;  // the water ends at the fire
  jet->lifetime = {flight * 0.9f, flight};
  PS_WaterStream->Play();
  ManagerSounds::PlayEffect("fx_waterstream");
  animatorDriver->LookAt(point);
  ++_shots;
  Sequence shot;
  shot.InsertCallback(0.64f, this, [this, point, onHit] {
    onHit();
    ManagerSounds::PlayEffect("fx_smoke1");
    PS_WanterSplash->SetPosition(point);
    PS_WanterSplash->Play();
  });
  shot.InsertCallback(0.84f, this, [this] {
    if (--_shots == 0) PS_WaterStream->Stop(true);
  });
}

// ---- a stretch

void ForestPlant_ForestFire::OnUpdate() {
  constexpr Color scorched{1, 0.66f, 0.55f};
  bool isBurning = fire->object->IsActive();
  if (std::exchange(_isBurning, isBurning) == isBurning) return;
  Tween::KillTarget(picture);
  Tween::Color(picture, isBurning ? scorched : Color::White, isBurning ? 2.5f : 0.8f);
}

void ItemLand_ForestFire::Clear() {
  MiniGameBase::Shuffle(arraySpawnPoints);
  MiniGameBase::Shuffle(arrayFires);
  arrayProducts.clear();
}

void ItemLand_ForestFire::AddItem(const Ref<ItemProduct_ForestFire>& animal) {
  animal->SetPlace(transform, arraySpawnPoints.at(arrayProducts.size())->LocalPosition());
  arrayProducts.push_back(animal);
}

void ItemLand_ForestFire::SetActiveFires() {
  ManagerSounds::PlayBackground("back_fire", 0, 0, 0.3f);
  auto all = static_cast<int>(arrayFires.size());
  for (auto& fire : std::span(arrayFires).first(static_cast<size_t>(Random::Range(all / 2, all)))) {
    fire->ResetContent();
    PopUp(fire, 0.5f);
  }
}

void ItemLand_ForestFire::EnableItems(bool on) {
  for (auto& animal : arrayProducts) animal->SetState(on ? ItemDrag::kReady : ItemDrag::kHidden);
  for (auto& fire : arrayFires) fire->state = on && fire->object->IsActive();
}

std::vector<Ref<ItemFire>> ItemLand_ForestFire::FiresToTap() const {
  auto fires = arrayFires;
  std::erase_if(fires, [](auto& fire) { return fire->state == 0 || fire->clicked; });
  return fires;
}

void ItemLand_ForestFire::OnUpdate() {
  for (Vec2 point : NewTaps()) {
    auto fires = FiresToTap();
    auto hit = std::ranges::find_if(fires, [&](auto& fire) { return fire->colliderFire->Contains(point); });
    if (hit == fires.end()) continue;
    (*hit)->clicked = true;
    CallBackFire.Raise(*hit);
  }
}

// ---- an animal

void ItemProduct_ForestFire::SetPlace(const Ref<Transform>& parent, Vec3 localPoint) {
  transform->SetParent(parent);
  transform->SetLocalPosition(localPoint);
  SetDefaultPoint();
}

void ItemProduct_ForestFire::Play() {
  SetState(kWaiting);
  StartIdling();
}

void ItemProduct_ForestFire::TouchDown() {
  Cargo::TouchDown();
  AN_Animal->SetTrigger("Idle");
}

void ItemProduct_ForestFire::OnUpdate() {
  if (state != kWaiting) return Cargo::OnUpdate();
  if (std::ranges::none_of(NewTaps(), [this](Vec2 point) { return colliderProduct->Contains(point); })) return;
  AN_Animal->SetTrigger("Jump");
  ManagerSounds::PlayEffect(objectExtraSound);
  ManagerSounds::PlayEffect(AnyOf("fx_trampoline", 3));
}

}  // namespace lumo::Story
