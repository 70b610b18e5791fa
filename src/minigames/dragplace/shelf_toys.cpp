#include "minigames/dragplace/shelf_toys.h"

#include "toolkit/layout/stand_upright.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_ShelfToys)
REGISTER_TYPE(ItemChar_ShelfToys)
REGISTER_TYPE(ItemChar_ShelfToys3)
REGISTER_TYPE(MiniGame_ShelfToys)
REGISTER_TYPE(MiniGame_ShelfToys2)
REGISTER_TYPE(MiniGame_ShelfToys3)

static constexpr int kOrders = 6, kLevels = 4;
static constexpr float kShadowAlpha = 164 / 255.0f;

// ---- what the three games share

std::vector<Ref<Sprite>> ShelfGame::Stock(std::vector<Ref<Sprite>> toys) {
  Shuffle(toys);
  toys.resize(arrayItemProducts.size());
  for (size_t i = 0; i < toys.size(); ++i) arrayItemProducts[i]->SetPlant(toys[i]);
  Shuffle(toys);
  return toys;
}

Routine ShelfGame::GrowToys() {
  ManagerSounds::PlayEffect("fx_start1");
  for (auto& toy : arrayItemProducts) {
    toy->Grow();
    co_await Pause(0.02f);
  }
}

void ShelfGame::CloseShop() {
  for (auto& toy : arrayItemProducts) toy->colliderProduct->SetEnabled(false);
}

void ShelfGame::PutAwayUnsold() {
  for (auto& toy : arrayItemProducts)
    if (toy->state == ItemDrag::kReady) PopAway(toy);
}

void ShelfQueueGame::OpenShop(size_t orders) {
  StartUp(arrayItemProducts, std::vector{SC_ItemChar});
  SC_ItemChar->arrayOrderList = Stock(arraySprites);
  SC_ItemChar->arrayOrderList.resize(orders);
  SC_ItemChar->CallBack.Add(this, [this, orders](std::string message, Ref<ItemPlaceBase>) {
    if (message == ItemChar_ShelfToys::kGotToy && ++_toysSold == orders) CloseShop();
  });
  StartRoutine(SC_ItemChar->NextProduct(true));
}

// ---- six orders

void MiniGame_ShelfToys::OnFirstFrame() {
  OpenShop(kOrders);
  SC_ItemChar->CallBack.Add(this, [this](std::string message, Ref<ItemPlaceBase>) {
    if (message == ItemChar_ShelfToys::kGotToy) SC_ProgressIndicator->AddPoint();
  });
  StartRoutine(DelayGrow());
}

Routine MiniGame_ShelfToys::DelayGrow() {
  co_await Pause(2.3f);
  ManagerSounds::PlayEffect("fx_tx_lets_start");
  co_await Pause(0.8f);
  SC_ProgressIndicator->SetTotalCount(kOrders, true);
  co_await GrowToys();
  co_await Seconds(0.8f);
  ManagerSounds::PlayEffect(audioGameTitle);
}

void MiniGame_ShelfToys::PlaceFinished(const Ref<ItemPlaceBase>&) {
  ManagerSounds::PlayEffect("fx_correct2");
  After(0.6f, [] { PlayGoodJob(); });
  StartRoutine(ComeBack());
  End(SC_ProgressIndicator);
}

// The last child makes room for the others, with its toy.
Routine MiniGame_ShelfToys::ComeBack() {
  constexpr Vec3 asFirst{-8.4f, -7.1f};
  constexpr float size = 0.82f, time = 0.4f;  // as tall as they are
  constexpr int beforeThem = 16;
  const Ref<ItemDrag>& toy = SC_ItemChar->currentItemProduct;
  toy->transform->SetParent(SC_ItemChar->transform);
  toy->SetSortingOrder(beforeThem);
  PutAwayUnsold();  // behind what the others hold up
  Tween::Scale(SC_ItemChar, size, time);
  co_await Tween::Move(SC_ItemChar, asFirst, time);
  for (size_t i = 0; i < arrayFriends.size(); ++i) {
    const std::string& bought = SC_ItemChar->arrayOrderList.at(i)->name;
    arrayFriends[i]->SetAttachment("instrument", bought);
    arrayFriends[i]->Loop("lift");  // from the first moment, or the toy would pass before the face
    PopUp(arrayFriends[i], 0.3f);
    ManagerSounds::PlayEffect(SC_ItemChar->toySounds + bought);
    co_await Seconds(0.2f);
  }
}

// ---- until the shelf is empty

void MiniGame_ShelfToys2::OnFirstFrame() {
  OpenShop(arrayItemProducts.size());
  StartRoutine(DelayGrow());
}

Routine MiniGame_ShelfToys2::DelayGrow() {
  co_await Pause(1.5f);
  co_await GrowToys();
}

// A toy may be borrowed from a child's arms until the child leaves.
void MiniGame_ShelfToys2::OnUpdate() {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase != TouchPhase::Began) continue;
    Vec3 point = gameCamera->ScreenToWorld(touch.position);
    if (SC_ItemChar->colliderBox->Contains(point)) childHelper->Playing();
    Ref<ItemDrag> held = SC_ItemChar->currentItemProduct;
    if (held && held->state == ItemDrag::kHidden && held->colliderProduct->Contains(point))
      held->SetState(ItemDrag::kReady);
  }
}

void MiniGame_ShelfToys2::ShowHint() {
  for (auto& toy : arrayItemProducts)
    if (toy->state != ItemDrag::kHidden && PlaceOf(toy)) return childHelper->Activate(Vec3(toy->HelpPoint()));
  childHelper->Playing();
}

// ---- all children at once

void MiniGame_ShelfToys3::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayChars);
  Shuffle(arraySprites);
  CreateLevel();
  StartRoutine(DelayGrow(1));
}

void MiniGame_ShelfToys3::CreateLevel() {
  std::vector<Ref<Sprite>> toys;
  for (size_t i = 0; i < arrayItemProducts.size(); ++i)
    toys.push_back(arraySprites[(_levelIndex * arrayItemProducts.size() + i) % arraySprites.size()]);
  toys = Stock(toys);
  for (size_t i = 0; i < arrayChars.size(); ++i)
    arrayChars[i]->SetData(arrayKids[(_levelIndex * arrayChars.size() + i) % arrayKids.size()], toys[i]);
}

Routine MiniGame_ShelfToys3::DelayGrow(float delay) {
  co_await Pause(delay);
  if (_levelIndex == 0) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    After(3.5f, [this] { SayOnce(audioGameTitle); });
    SC_ProgressIndicator->SetTotalCount(kLevels, true);
  }
  for (size_t i = 0; i < arrayChars.size(); ++i) StartRoutine(arrayChars[i]->ShowChar(0.7f * i));
  co_await Pause(2);
  co_await GrowToys();
  co_await Pause(1.5f);
  ManagerSounds::PlayEffect("fx_page11");
  for (auto& kid : arrayChars) kid->ShowMessage(0.8f);
}

void MiniGame_ShelfToys3::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (++_kidsWithToysCount < arrayChars.size()) return;
  _kidsWithToysCount = 0;
  CloseShop();
  StartRoutine(DelayTryNext());
}

Routine MiniGame_ShelfToys3::DelayTryNext() {
  co_await Pause(1.2f);
  SC_ProgressIndicator->AddPoint();
  const bool isLast = ++_levelIndex == kLevels;
  for (auto& kid : arrayChars) {
    const Ref<ItemDrag>& toy = kid->currentItemProduct;
    if (isLast) toy->transform->SetParent(kid->transform);  // it grows with the child, or would land on the face
    auto use = uses.find(toy->objectID);
    kid->UseToy(use == uses.end() ? "hat" : use->second);
  }
  if (isLast) {
    constexpr float largeForParty = 1.4f;
    for (auto& kid : arrayChars) Tween::Scale(kid, kid->transform->LocalScale() * largeForParty, 0.5f);
    StartRoutine(MakeAWave());
    WinWithPraise();
    co_return;
  }
  PlayGoodJob();
  co_await Pause(0.5f);
  SC_ParticleDone->Play();
  ManagerSounds::PlayEffect("fx_correct1");
  co_await Pause(2);
  for (size_t i = 0; i < arrayChars.size(); ++i) After(0.12f * i, [kid = arrayChars[i]] { kid->Leave(); });
  PutAwayUnsold();
  co_await Pause(2);
  CreateLevel();
  co_await DelayGrow(0);
}

// Along the row of children, again and again.
Routine MiniGame_ShelfToys3::MakeAWave() {
  constexpr int waves = 4;
  co_await Seconds(2);
  for (int wave = 0; wave < waves; ++wave) {
    for (auto& kid : arrayChars) {
      kid->Cheer();
      co_await Seconds(0.25f);
    }
    co_await Seconds(0.5f);
  }
}

// ---- a toy

ItemProduct_ShelfToys::ItemProduct_ShelfToys() { _manner = {.restOrder = 10, .heldOrder = 11}; }

void ItemProduct_ShelfToys::Init() {
  Product::Init();
  _shelfPlace = DefaultPosition();
}

void ItemProduct_ShelfToys::SetPlant(const Ref<Sprite>& sprite) {
  SetDefaultPosition(_shelfPlace);
  ToBack(false);
  colliderProduct->SetEnabled(true);
  objectID = sprite->name;
  SR_Body->sprite = sprite;
  StandUpright(SR_Body);
}

// ---- a customer

void ShelfKid::SetData(const DataChar_ShelfToys& look, const Ref<Sprite>& toy) {
  TR_Content->SetActive(false);
  SR_MessageBox->SetActive(false);
  body->design = look.design;
  body->pose.clear();
  body->attachments.clear();
  _soundName = look.soundName;
  SR_IconProduct->sprite = toy;
}

Routine ShelfKid::WalkIn(float distance) {
  TouchingOut(false);
  TR_Content->SetActive(true);
  TR_Content->SetLocalPosition(Vec3{-distance, 0});
  body->Loop("walk");
  co_await Tween::MoveLocalX(TR_Content, 0, timeMoveIn);
  body->Play("wave");
}

void ShelfKid::Speak() { body->Say(ManagerSounds::PlayEffect(_soundName)); }

void ShelfKid::ShowMessage(float scale) {
  SR_MessageBox->SetActive(true);
  SR_MessageBox->color = Color::White;
  SR_IconProduct->color = Color::Black.WithAlpha(kShadowAlpha);
  Tween::Scale(SR_MessageBox, scale, 0.1f).SetFrom(0.0f);
  placeID = SR_IconProduct->sprite->name;
}

void ShelfKid::FadeMessage() {
  Tween::Fade(SR_IconProduct, 0, 0.1f);
  Tween::Fade(SR_MessageBox, 0, 0.1f).OnComplete(this, [this] { SR_MessageBox->SetActive(false); });
}

Routine ShelfKid::Catch(Ref<ItemDrag> toy, float seconds) {
  placeID.clear();
  currentItemProduct = toy;
  toy->SetState(ItemDrag::kTaken);
  toy->SetDefaultPosition(Position() + TR_PointProduct->LocalPosition());
  body->SetPose("hold");
  Tween::Scale(toy, 0.8f, seconds).SetDelay(0.1f);
  co_await Tween::Jump(toy, Vec3(toy->DefaultPosition()), {.power = 4, .duration = seconds});
  toy->SetState(ItemDrag::kHidden);
  TouchingOut(true);
  body->Play("smile");
  if (toySounds.empty()) co_return;
  ManagerSounds::PlayEffect(toySounds + toy->objectID);
  Tween::Rotate(toy, {0, 0, 10}, 0.15f).SetLoops(4, LoopType::Yoyo);
}

void ShelfKid::Leave() {
  FadeMessage();
  ManagerSounds::PlayEffect("fx_smoke1");
  SC_ParticleSmoke->Play();
  PopAway(TR_Content, 0.1f);  // as fast as the message
  if (Ref<ItemDrag> toy = std::exchange(currentItemProduct, nullptr)) toy->ToBack(false);
}

// ---- a customer of the queue

Routine ItemChar_ShelfToys::NextProduct(bool isFirst) {
  co_await Seconds(isFirst ? 0.3f : 0.62f);
  if (!isFirst) {
    Leave();
    co_await Seconds(1.2f);
  }
  SetData(arrayKids[_ordersMade % arrayKids.size()], arrayOrderList[_ordersMade]);
  ++_ordersMade;
  ManagerSounds::PlayEffect("fx_show1");
  constexpr float halfChild = 3.4f;
  co_await WalkIn(Utils::ScreenBounds2D().extents.x + Position().x + halfChild);
  CallBack.Raise(Told::kIn, this);
  ManagerTime::Delay(0.1f, {this, [this] { Speak(); }});
  co_await Seconds(isFirst ? 1.12f : 0.574f);
  ManagerSounds::PlayEffect("fx_page11");
  ShowMessage(1);
}

void ItemChar_ShelfToys::Take(const Ref<ItemDrag>& product) {
  StartRoutine(Receive(product));
  StartRoutine(Cheer());
}

Routine ItemChar_ShelfToys::Receive(Ref<ItemDrag> toy) {
  co_await Catch(toy, 0.6f);
  if (_ordersMade < arrayOrderList.size()) {
    co_await NextProduct(false);
    co_return;
  }
  FadeMessage();
  co_await Seconds(0.62f);
  CallBack.Raise(Told::kFinished, this);
}

Routine ItemChar_ShelfToys::Cheer() {
  co_await Seconds(0.2f);
  SC_ParticleWin->Play();
  ManagerSounds::PlayEffect("fx_correct9");
  CallBack.Raise(kGotToy, this);
  co_await Seconds(0.3f);
  MiniGameBase::PlayGoodJob();
}

// ---- a customer among others

Routine ItemChar_ShelfToys3::ShowChar(float delay) {
  co_await Seconds(delay);
  ManagerSounds::PlayEffect("fx_in5");
  co_await WalkIn(27);
}

void ItemChar_ShelfToys3::UseToy(const std::string& use) {
  Ref<ItemDrag> toy = currentItemProduct;
  if (use == "eat") {
    EatUp(toy->transform);
    body->Play("eat");
    ManagerSounds::PlayEffect("fx_eat1");
  } else {
    const bool flies = use == "fly";
    if (flies) body->Play("jump");
    const Vec3 head = toy->transform->Parent()->ToLocal(body->Bone("hat")->Position());
    Tween::JumpLocal(toy, head, {.power = flies ? 5.0f : 3.0f, .duration = flies ? 1.3f : 0.3f})
        .OnComplete(this, [this, slot = flies ? "hat" : use] { Wear(slot); });
  }
}

void ItemChar_ShelfToys3::Wear(const std::string& slot) {
  currentItemProduct->SetActive(false);
  body->SetPose("");
  body->SetAttachment(slot, currentItemProduct->objectID);
  body->Play("happy");
}

void ItemChar_ShelfToys3::Cheer() {
  body->Play("jump");
  ManagerSounds::PlayEffect("fx_rubber3");
}

void ItemChar_ShelfToys3::Take(const Ref<ItemDrag>& product) { StartRoutine(Receive(product)); }

Routine ItemChar_ShelfToys3::Receive(Ref<ItemDrag> toy) {
  co_await Catch(toy, 0.4f);
  ManagerSounds::PlayEffect("fx_correct6");
  SC_ParticleWin->Play();
  FadeMessage();
  CallBack.Raise(Told::kFinished, this);
  co_await Seconds(0.4f);
  Speak();
}

}  // namespace lumo::DragPlace
