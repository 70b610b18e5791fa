#include "minigames/dragplace/islands.h"

#include "toolkit/layout/stand_upright.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_Islands)
REGISTER_TYPE(ItemBoat_Islands)
REGISTER_TYPE(ItemIsland_Islands)
REGISTER_TYPE(ItemShip_Islands)
REGISTER_TYPE(ItemMovingClouds_Islands)
REGISTER_TYPE(ItemWave)
REGISTER_TYPE(MiniGame_Islands)

static constexpr size_t kLevels = 3, kColors = 3, kWaterStop = 1;
static constexpr float kFirstSight = 35, kSightsApart = 10;

// ---- the game

void MiniGame_Islands::OnFirstFrame() {
  std::vector<Ref<ItemPlaceBase>> places(arrayItemBoats.begin(), arrayItemBoats.end());
  places.insert(places.end(), arrayIslands.begin(), arrayIslands.end());
  _hintOrder = HintOrder::FirstProduct;
  StartUp(arrayItemProducts, places);
  SC_Ship->Init();
  SC_Clouds->Play();
  StartRoutine(CreateLevel());
}

Routine MiniGame_Islands::CreateLevel() {
  Shuffle(arrayIslands);
  Shuffle(arrayDecorations);
  arrayMovingObjects = {arrayDecorations.at(0), TR_WaterContainer};
  for (size_t i = 0; i < kColors; ++i) {
    arrayMovingObjects.push_back(arrayDecorations.at(i + 1));
    arrayMovingObjects.push_back(arrayIslands.at(i)->transform);
  }
  SetIslands();
  co_await ShowTitle();
  co_await Pause(1.8f);
  SC_ProgressIndicator->SetTotalCount(kLevels, true);
  co_await Pause(0.6f * SC_Ship->MoveIn(SC_Clouds->movingSpeed));
  SC_Ship->PlayWistle();
  co_await Pause(1.8f);
  ManagerSounds::PlayEffect("fx_tx_lets_have_fun");
  _isMoving = true;
}

void MiniGame_Islands::SetIslands() {
  _boatsLoaded = 0;
  stopIndex = kWaterStop;
  for (size_t i = 0; i < arrayMovingObjects.size(); ++i) {
    const Ref<Transform>& sight = arrayMovingObjects[i];
    sight->SetPosition(Vec3{kFirstSight + kSightsApart * i, sight->Position().y});
    sight->SetActive(i % 2 == 0 || i == kWaterStop);
  }
  Shuffle(arrayPointsInWater);
  for (size_t i = 0; i < kColors; ++i) {
    arrayItemProducts.at(_levelIndex * kColors + i)->FloatAt(arrayPointsInWater.at(i));
    arrayItemBoats.at(i)->SetData(arrayDataColors.at(i));
  }
}

void MiniGame_Islands::OnUpdate() {
  if (!_isMoving) return;
  float step = SC_Clouds->movingSpeed * Time::Delta();
  bool arrives = stopIndex < arrayMovingObjects.size() && arrayMovingObjects[stopIndex]->Position().x <= step;
  if (arrives) step = arrayMovingObjects[stopIndex]->Position().x;
  for (auto& sight : arrayMovingObjects) sight->SetPosition(sight->Position() - Vec3{step, 0});
  if (arrives) Arrive();
}

void MiniGame_Islands::Arrive() {
  _isMoving = false;
  for (auto& item : arrayItemProducts) item->MakeDragable(true);
  SC_Clouds->Pause();
  ManagerSounds::PlayEffect("fx_shipbell");
  childHelper->Playing();
  childHelper->question = stopIndex == kWaterStop ? "fx_tx_islands_find_the_boat" : "fx_tx_islands_look_at_the_color";
  if (_levelIndex > 0) return;
  if (stopIndex == kWaterStop + 2) ManagerSounds::PlayEffect("fx_tx_islands_look_at_the_color", 0, 0.6f);
  if (stopIndex != kWaterStop) return;
  constexpr std::array greetings{0.4f, 1.15f, 1.95f};
  for (size_t i = 0; i < kColors; ++i) After(greetings[i], [bear = arrayItemProducts[i]] { bear->PlayMessage(true); });
  After(3.9f, [this] {
    if (_boatsLoaded == 0) ManagerSounds::PlayEffect("fx_tx_islands_find_the_boat");
  });
}

void MiniGame_Islands::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (stopIndex != kWaterStop) return IslandFinished();
  if (++_boatsLoaded < kColors) return;
  After(0.3f, [] { PlayGoodJob(); });
  SailOn(1.5f);
}

void MiniGame_Islands::IslandFinished() {
  if (stopIndex + 1 < arrayMovingObjects.size()) return SailOn(1.5f);
  SC_ProgressIndicator->AddPoint();
  if (++_levelIndex == kLevels) {
    MeetAgain();
    return After(0.2f, [this] { Win(); });
  }
  SailOn(1.7f);
  After(1.25f, [] { PlayGoodJob(); });
  After(6.5f, [this] { SetIslands(); });
}

void MiniGame_Islands::SailOn(float delay) {
  for (auto& item : arrayItemProducts) item->MakeDragable(false);
  stopIndex += 2;
  if (stopIndex < arrayMovingObjects.size()) arrayMovingObjects[stopIndex]->SetActive(true);
  After(delay, [this] {
    SC_Clouds->Play();
    ManagerSounds::PlayEffect("fx_whistle1");
    _isMoving = true;
  });
}

// The last island stays, and the others come to its sides, each the short way: the second one has only just left. What
// was seen between these two makes way, or the left one would half hide it.
void MiniGame_Islands::MeetAgain() {
  constexpr float size = 0.65f, apart = 6.2f, halfIsland = 4.5f, arrival = 2;
  const float beyond = Utils::ScreenBorders2D().x + halfIsland;
  Tween::Scale(arrayIslands.back(), size, arrival);
  for (size_t i = 0; i + 1 < kColors; ++i) {
    const float side = i == 0 ? 1 : -1;
    arrayIslands[i]->transform->SetLocalScale(size);
    Tween::MoveX(arrayIslands[i], side * apart, arrival).SetFrom(side * beyond).SetEase(Ease::OutSine);
  }
  constexpr float besideThem = -11.7f;  // whole on 16:9, out of sight on a tablet
  Tween::MoveX(arrayDecorations.at(kColors), besideThem, arrival).SetEase(Ease::OutSine);
}

// ---- a bear, a toy or a fruit

ItemProduct_Islands::ItemProduct_Islands() {
  _manner = {.pickUpSound = "", .restOrder = 19, .heldOrder = 60, .flashesRed = false};
  _homeIsLocal = true;
}

void ItemProduct_Islands::Init() {
  _targetPosition = transform->LocalPosition();
  if (SR_Body) StandUpright(SR_Body);
  SetActive(false);
}

void ItemProduct_Islands::FloatAt(const Ref<Transform>& point) {
  transform->SetParent(point, false);
  transform->SetLocalPosition(Vec3{});
  SetActive(true);
  SetState(kFrozen);
}

void ItemProduct_Islands::MakeDragable(bool bl) {
  _isDragable = bl;
  if (state == kReady || state == kFrozen) SetState(bl ? kReady : kFrozen);
  if (bl || state != kDragged) return;
  // The ship doesn't leave without what a second finger holds.
  SetState(kRejected);
  ManagerSounds::StopSound("fx_sparklesdrag");
  MiniGameBase::TouchUpSimpleProduct();
  Tween::Scale(this, defaultScale, _autoScaleTime);
  HopHome();
}

void ItemProduct_Islands::TouchDown() {
  Product::TouchDown();
  Shadow->SetActive(false);
}

void ItemProduct_Islands::ArrivedHome() {
  Product::ArrivedHome();
  Shadow->SetActive(true);
  MakeDragable(_isDragable);
}

Routine ItemProduct_Islands::JumpTo(Ref<Transform> parent, Vec3 place) {
  SetState(kTaken);
  Tween::KillTarget(this);
  transform->SetParent(parent);
  Tween::Scale(this, defaultScale, 0.3f);
  Tween::RotateLocal(this, {}, 0.3f);
  Tween jump = Tween::JumpLocal(this, place, {.power = 3, .duration = 0.3f});
  co_await Seconds(0.12f);
  SetSortingOrder(_manner.restOrder);
  co_await jump;
  if (AN_Main) AN_Main->Play(Random::Element(arrayAnimIDs));
}

Routine ItemProduct_Islands::Board(Ref<Transform> seat) {
  co_await JumpTo(seat, {});
  SetState(kFrozen);
}

Routine ItemProduct_Islands::GoAshore(Ref<Transform> island) {
  co_await JumpTo(island, _targetPosition);
  SetState(kAshore);
  Shadow->SetActive(true);
}

void ItemProduct_Islands::PlayMessage(bool hello) {
  AN_Main->Say(ManagerSounds::PlayEffect(hello ? voiceHello : voiceThanks, 0, 0.05f));
  AN_Main->Play("wave");
  TR_Message->SetActive(true);
  TR_Message->SetLocalScale(0);
  Sequence()
      .Append(Tween::JumpLocal(AN_Main, {}, {.power = 2, .duration = 0.2f}))
      .Append(Tween::Scale(TR_Message, 1.0f, 0.1f))
      .AppendInterval(0.2f)
      .Append(Tween::Scale(TR_Message, 0.0f, 0.05f))
      .SetTarget(TR_Message);
}

// ---- a boat

// A bow wave draws in and spreads again.
static void Pulse(const Ref<Transform>& wave) {
  Tween::ScaleX(wave, wave->LocalScale().x / 2, 1.2f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

void ItemBoat_Islands::Init() { Pulse(TR_Wave); }

void ItemBoat_Islands::SetData(const DataColor& data) {
  for (auto& part : array) part->color = data.color;
  placeID = data.colorID;
  colliderBox->SetEnabled(true);
}

void ItemBoat_Islands::Take(const Ref<ItemDrag>& product) {
  placeID.clear();
  colliderBox->SetEnabled(false);
  StartRoutine(Load(product->Get<ItemProduct_Islands>()));
}

Routine ItemBoat_Islands::Load(Ref<ItemProduct_Islands> item) {
  co_await item->Board(TR_Seat);
  PS_Done->Play();
  ManagerSounds::PlayEffect("fx_cartoonsuccess1");
  CallBack.Raise(Told::kFinished, this);
}

// ---- an island

void ItemIsland_Islands::Take(const Ref<ItemDrag>& product) {
  StartRoutine(Unload(product->Get<ItemProduct_Islands>()));
}

Routine ItemIsland_Islands::Unload(Ref<ItemProduct_Islands> item) {
  if (item->AN_Main) _itemBear = item;
  co_await item->GoAshore(TR_Content);
  ManagerSounds::PlayEffect("fx_page11");
  ManagerTime::Delay(0.2f, {this, [this, item] {
                              SC_ParticleSmoke->SetPosition(item->Position());
                              SC_ParticleSmoke->Play();
                              ManagerSounds::PlayEffect("fx_smoke1");
                            }});
  if (item->bringsPalms) co_await GrowPalms();
  ManagerSounds::PlayEffect("fx_cartoonsuccess1");
  SC_ParticleWin->Play();
  CallBack.Raise(Told::kFinished, this);
  co_await Seconds(0.47f);
  _itemBear->PlayMessage(false);
}

Routine ItemIsland_Islands::GrowPalms() {
  co_await Seconds(0.2f);
  for (auto& palm : palms) {
    co_await Seconds(0.2f);
    ManagerSounds::PlayEffect("fx_page11");
    co_await PopUp(palm, 0.2f);
  }
}

// ---- the ship and the sea

void ItemShip_Islands::Init() {
  constexpr float halfLength = 11;
  Pulse(TR_Wave);
  TR_Content->SetLocalPosition(Vec3{-Camera::Main()->halfHeight * Screen::Aspect() - halfLength, 0});
}

float ItemShip_Islands::MoveIn(float speed) {
  float seconds = -TR_Content->LocalPosition().x / speed;
  PS_Smoke->Play();
  Tween::MoveLocalX(TR_Content, 0, seconds).SetEase(Ease::Linear);
  return seconds;
}

void ItemShip_Islands::PlayWistle() {
  ManagerSounds::PlayEffect("fx_whistle1");
  PS_SmokeOnes->Play();
}

void ItemMovingClouds_Islands::OnUpdate() {
  constexpr float gone = -30, again = 40;
  for (auto& cloud : arrayClouds) {
    Vec3 place = cloud->LocalPosition() - Vec3{_actualSpeed * Time::Delta(), 0};
    if (place.x < gone) place.x = again;
    cloud->SetLocalPosition(place);
  }
}

void ItemWave::OnEnable() {
  transform->SetAngle(angle);
  Tween::RotateLocal(this, {0, 0, -angle}, time).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

}  // namespace lumo::DragPlace
