#include "minigames/story/tractors.h"

namespace lumo::Story {

REGISTER_TYPE(TractorProduct)
REGISTER_TYPE(ItemTraktor_HarvestTime)
REGISTER_TYPE(MiniGame_HarvestTime)
REGISTER_TYPE(ItemTraktor_CollectToys)
REGISTER_TYPE(MiniGame_CollectToys)

// ---- the rules of both games

void TractorGame::Begin() {
  StartUp(arrayItemProducts, std::array{SC_Traktor});
  SC_Traktor->CallBack.Add(this, &TractorGame::TractorSays);
}

void TractorGame::CreateLevel() {
  Shuffle(arraySprites);
  std::vector<Ref<Sprite>> order;
  for (auto& product : arrayItemProducts) {
    order.push_back(arraySprites.at(order.size()));
    product->SetPlant(order.back());
  }
  Shuffle(order);
  SC_Traktor->SetProductOrderList(order);
}

Routine TractorGame::NextLoad() {
  CreateLevel();
  SC_Traktor->MoveIn(direction);
  co_await Pause(0.8f);
  if (_gamesCount == 0) {
    SayOnce(firstLine);
    SC_ProgressIndicator->SetTotalCount(loads, true);
  }
  co_await Pause(1.1f);
  auto growing = arrayItemProducts;
  if (direction < 0) std::ranges::reverse(growing);
  for (auto& product : growing) {
    ManagerSounds::PlayEffect("fx_pop1");
    product->Grow();
    co_await Pause(0.5f);
  }
  co_await Pause(0.2f);
  SC_Traktor->NextProduct();
}

void TractorGame::TractorSays(std::string message, Ref<ItemPlaceBase>) {
  if (message == Told::kIn) StartRoutine(Greet());
  if (message == Told::kDone) StartRoutine(Loaded());
  if (message != Told::kOut) return;
  direction = -direction;
  After(0.5f, [this] { StartRoutine(NextLoad()); });
}

Routine TractorGame::Greet() {
  SC_Traktor->animatorDriver->Say(ManagerSounds::PlayEffect("fx_tx_hello"));
  co_await Pause(0.75f);
  SC_Traktor->animatorDriver->Play("wave");
  ManagerSounds::PlayEffect("fx_car_horn_1");
  co_await Seconds(0.2f);
  ManagerSounds::PlayEffect("fx_image_pig");
}

Routine TractorGame::Loaded() {
  bool isLast = ++_gamesCount == loads;
  co_await Seconds(0.2f);
  SC_ProgressIndicator->AddPoint();
  SC_ParticleDone->Play();
  ManagerSounds::PlayEffect("fx_correct7");
  co_await Seconds(0.9f);
  PlayGoodJob();
  co_await Seconds(0.4f);
  ManagerSounds::StopSound("fx_engine1", 4);
  if (!isLast) StartRoutine(SC_Traktor->MoveOut(direction));
  co_await Pause(1.41f);
  Leaving();
  co_await Seconds(0.59f);
  if (isLast) Win();
}

void TractorGame::ShowHint() {
  Ref<ItemDrag> tapped = std::exchange(_itemDragForHelp, nullptr);
  if (!tapped)
    for (auto& product : arrayItemProducts)
      if (product->objectID == SC_Traktor->placeID && product->state == ItemDrag::kReady) tapped = product;
  if (!tapped || tapped->objectID != SC_Traktor->placeID) return childHelper->Playing();
  childHelper->Activate(tapped->Position(), Vec3(SC_Traktor->HelpPoint()));
}

void TractorProduct::SetPlant(const Ref<Sprite>& sprite) {
  // Only roots stick in their mounds (order 30); all else stands on them.
  bool isRoot = sprite->name == "carrot" || sprite->name == "potato" || sprite->name == "onion";
  _manner.restOrder = isRoot ? 29 : 31;
  SetSortingOrder(_manner.restOrder);
  ToBack(false);
  SR_Body->sprite = sprite;
  objectID = sprite->name;
}

void TractorProduct::SetState(int newState) {
  Cargo::SetState(newState);
  if (!dweller || (newState != kTaken && newState != kReady)) return;
  const bool looksOut = newState == kTaken;
  if (looksOut == dweller->object->IsActive()) return;
  looksOut ? PopUp(dweller).SetDelay(0.6f) : PopAway(dweller, 0.15f);
}

// ---- the vehicle

void ItemTraktor::Init() {
  TR_Content->SetLocalPosition(TR_PointOut->LocalPosition());
  Bob(0.14f);
}

void ItemTraktor::SetProductOrderList(std::vector<Ref<Sprite>> list) {
  arrayOrderList = std::move(list);
  _asked = 0;
  _indexZ = kFirstLoadOrder;
}

void ItemTraktor::Face(float direction) {
  TR_Content->SetLocalScale(Vec3{direction, 1, 1});
  TR_Content->SetLocalPosition(Vec3{TR_PointOut->LocalPosition().x * direction, 0});
}

Tween ItemTraktor::DriveTo(float x, float seconds) {
  constexpr float rocking = 2.5f;
  TR_Box->SetAngle(-rocking);
  Tween::RotateLocal(TR_Box, {0, 0, rocking}, 0.15f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  animatorDriver->SetPose("drive");
  Sequence drive;
  drive.Append(Tween::MoveLocalX(TR_Content, x, seconds).SetEase(Ease::Linear));
  drive.AppendCallback(this, [this] {
    Tween::KillTarget(TR_Box);
    TR_Box->SetAngle(0);
    animatorDriver->SetPose("");
  });
  return drive;
}

void ItemTraktor::MoveIn(float direction) {
  ManagerSounds::PlayBackground("fx_engine1", 4);
  Face(direction);
  DriveTo(0, timeMoveIn).OnComplete(this, [this] { CallBack.Raise(Told::kIn, this); });
}

Routine ItemTraktor::MoveOut(float direction) {
  co_await Seconds(0.1f);
  animatorDriver->Play("wave");
  ManagerSounds::PlayEffect("fx_horn1");
  co_await Seconds(0.6f);
  co_await DriveTo(-TR_PointOut->LocalPosition().x * direction, timeMoveOut);
  CallBack.Raise(Told::kOut, this);
}

void ItemTraktor::NextProduct() {
  const Ref<Sprite> next = arrayOrderList.at(_asked++);
  const bool isAskedAgain = _asked > 1 && next == arrayOrderList[_asked - 2];
  if (isAskedAgain) {
    placeID = next->name;
    return;
  }
  if (!TR_LogoContainer->object->IsActive()) TR_LogoContainer->SetLocalScale(0);
  TR_LogoContainer->SetActive(true);
  Tween::Scale(TR_LogoContainer, 0.0f, 0.1f).OnComplete(this, [this, next] {
    SR_IconProduct->sprite = next;
    ShowSign();
  });
  MiniGameBase::SayNameOf(next->name);
}

// Mirrored twice on a vehicle from the left, the picture looks as the thing does.
void ItemTraktor::GrowSign(float seconds) {
  Tween::Scale(TR_LogoContainer, Vec3{TR_Content->LocalScale().x, 1, 1}, seconds).OnComplete(this, [this] {
    placeID = SR_IconProduct->sprite->name;
  });
}

void ItemTraktor::Cheer() {
  SC_Kanfeti->Play();
  animatorDriver->Play("clap");
  if (_count % 2 == 0 && !IsListLoaded()) MiniGameBase::PlayGoodJob();
  ++_count;
}

void ItemTraktor::ReportDone() {
  PopAway(TR_LogoContainer);
  CallBack.Raise(Told::kDone, this);
}

// ---- the harvest

Routine MiniGame_HarvestTime::RunStartUp() {
  Begin();
  for (size_t i = 0; i < arrayDwellers.size(); ++i) arrayItemProducts.at(i)->dweller = arrayDwellers[i];
  SC_Clouds->Init();
  SC_Clouds->Move();
  StartRoutine(ShowTitle());
  co_await Pause(1);
  co_await SC_Traktor->Get<ItemTraktor_HarvestTime>()->MoveWhole();
  co_await Pause(0.45f);
  Tween::MoveY(TR_Content, 0, 0.5f);
  ManagerSounds::PlayEffect("fx_cartoonjump1");
  co_await NextLoad();
}

Routine ItemTraktor_HarvestTime::MoveWhole() {
  TR_Box->SetActive(false);
  ManagerSounds::PlayBackground("fx_engine1", 4);
  PS_TrailSmoke->Play();
  Face(-1);
  co_await DriveTo(-2, 0.8f);
  PopUp(TR_Message, 0.1f);
  animatorDriver->Play("wave");
  animatorDriver->Say(ManagerSounds::PlayEffect("fx_speak_giraffe2"));
  co_await Seconds(1.5f);
  PopAway(TR_Message);
  ManagerSounds::StopSound("fx_engine1", 0.5f);
  ManagerSounds::PlayEffect("fx_horn1");
  co_await Seconds(0.8f);
  ManagerSounds::PlayEffect("fx_turbo");
  co_await DriveTo(TR_PointOut->LocalPosition().x, 0.5f);
  TR_Box->SetActive(true);
}

void ItemTraktor_HarvestTime::ShowSign() {
  ManagerSounds::PlayEffect("fx_cartoonjump1");
  GrowSign(0.2f);
}

void ItemTraktor_HarvestTime::Take(const Ref<ItemDrag>& product) {
  ManagerSounds::PlayEffect("fx_tx_" + product->objectID);
  Load(product, 0.3f).OnComplete(this, [this] {
    ManagerTime::Delay(0.12f, {this, [this] {
                                 ManagerSounds::PlayEffect("fx_cartoonsuccess1");
                                 Cheer();
                               }});
    if (!IsListLoaded()) return NextProduct();
    ManagerTime::Delay(0.7f, {this, [this] { ReportDone(); }});
  });
}

// ---- the toys

void MiniGame_CollectToys::OnFirstFrame() {
  Begin();
  ManagerSounds::PlayBackground("music_farm2", 0, 0, 0.5f);
  StartRoutine(NextLoad());
}

Routine MiniGame_CollectToys::Greet() {
  co_await TractorGame::Greet();
  co_await Seconds(0.75f);
  if (std::exchange(_played, true)) co_return;
  SayOnce("fx_tx_match_sillhouetes");
}

void ItemTraktor_CollectToys::ShowSign() {
  ManagerTime::Delay(0.32f, {this, [this] {
                               ManagerSounds::PlayEffect("fx_page11");
                               GrowSign(0.13f);
                             }});
}

void ItemTraktor_CollectToys::Take(const Ref<ItemDrag>& product) {
  ManagerSounds::PlayEffect("fx_correct9");
  ManagerTime::Delay(0.3f, {this, [this] { Cheer(); }});
  Load(product, 0.3f).OnComplete(this, [this] { IsListLoaded() ? ReportDone() : NextProduct(); });
}

}  // namespace lumo::Story
