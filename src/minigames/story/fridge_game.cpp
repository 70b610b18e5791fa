#include "minigames/story/fridge_game.h"

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/layout/stand_upright.h"
#include "toolkit/minigame/round_game.h"

namespace lumo::Story {

REGISTER_TYPE(ItemProduct_Fridge)
REGISTER_TYPE(ItemChar_Fridge)
REGISTER_TYPE(MiniGame_Fridge)

static constexpr size_t kCustomers = 5;
static constexpr int kAtRest = 20, kHeldOrder = 21;  // drawing orders

// ---- the game

void MiniGame_Fridge::OnWake() {
  Init();
  for (auto& product : arrayItemProducts) product->Init();
}

void MiniGame_Fridge::OnFirstFrame() {
  SC_ChildHelper->CallBackHelpNeeded.Add(this, [this] {
    if (!SC_ItemChar->canTake) return childHelper->Playing();  // nothing is ordered: nothing to show yet
    childHelper->Activate(PointForHelpHend(), SC_ItemChar->PointForHelpHend() + Vec3{0, 2});
  });
  SC_ItemChar->CallBack.Add(this, &MiniGame_Fridge::CustomerSays);
  CreateLevel();
  StartRoutine(DelayGrow());
  if (Particle_Trail) Particle_Trail->SetActive(false);
  ManagerSounds::PlayBackground("music_toys");
  childHelper->Playing();
  SC_ItemChar->SetData(GetFreeSprite());
}

void MiniGame_Fridge::CreateLevel() {
  Shuffle(arraySprites);
  for (size_t i = 0; i < arrayItemProducts.size(); ++i) arrayItemProducts[i]->SetPlant(arraySprites.at(i));
}

Routine MiniGame_Fridge::DelayGrow() {
  co_await Seconds(0.8f);
  SC_ItemChar->NextProduct(true, nullptr);
  co_await Seconds(1.3f);
  ManagerSounds::PlayEffect("fx_start1");
  for (auto& product : arrayItemProducts) {
    product->Grow();
    co_await Seconds(0.02f);
  }
  childHelper->Playing();
}

Ref<Sprite> MiniGame_Fridge::GetFreeSprite() {
  Shuffle(arrayItemProducts);
  Ref<Sprite> free;
  for (auto& product : arrayItemProducts)
    if (product->state == ItemProduct_Fridge::kOnShelf) free = product->SR_Body->sprite;
  return free;
}

Vec3 MiniGame_Fridge::PointForHelpHend() const {
  for (auto& product : arrayItemProducts)
    if (product->objectID == SC_ItemChar->placeID) return product->Position() + Vec3{0, 0.6f};
  return {};
}

void MiniGame_Fridge::CustomerSays(std::string message, Ref<ItemPlaceBase>) {
  if (message == Told::kFinished) {
    PlayGoodJob();
    ManagerTime::Delay(1, {this, &MiniGame_Fridge::OrderDone});
  }
  if (message != Told::kOut) return;
  const Ref<Puppet>& guest = arrayParty.at(_itemCount - 1);
  guest->SetSkin(SC_ItemChar->body->skin);
  guest->GetInChildren<SpriteRenderer>(true)->sprite = SC_ItemChar->SR_IconProduct->sprite;
  SC_ItemChar->SetData(GetFreeSprite());
  SC_ItemChar->NextProduct(false, nullptr);
}

void MiniGame_Fridge::OrderDone() {
  if (++_itemCount < kCustomers) return SC_ItemChar->MoveOut();
  for (auto& product : arrayItemProducts) product->colliderProduct->SetEnabled(false);
  StartRoutine(Party());
  End();
}

Routine MiniGame_Fridge::Party() {
  for (auto& guest : arrayParty) {
    PopUp(guest, 0.3f);
    ManagerSounds::PlayEffect("fx_pop1");
    co_await Seconds(0.1f);
  }
}

// ---- the customer

void ItemChar_Fridge::SetData(const Ref<Sprite>& sprite) {
  placeID.clear();
  SR_IconProduct->sprite = sprite;
  if (auto guest = whoLikes.find(sprite ? sprite->name : ""); guest != whoLikes.end()) body->SetSkin(guest->second);
  MessageState(kHideNow);
}

void ItemChar_Fridge::MessageState(int n) {
  if (n == kHideNow) return SR_MessageBox->SetActive(false);
  if (n == kShow) {
    SR_MessageBox->SetActive(true);
    SR_MessageBox->color = Color::White;
    SR_IconProduct->color = Color::Black.WithAlpha(164 / 255.0f);
    SR_MessageBox->transform->SetLocalScale(0);
    Tween::Scale(SR_MessageBox, 1.0f, 0.1f);
    return;
  }
  Tween::Fade(SR_IconProduct, 0, 0.1f);
  Tween::Fade(SR_MessageBox, 0, 0.1f).OnComplete(this, [this] { SR_MessageBox->SetActive(false); });
}

void ItemChar_Fridge::NextProduct(bool isFirst, const Ref<ItemDrag>& product) {
  if (isFirst) {
    ManagerTime::Delay(0.3f, {this, [this] { MoveIn(1.5f); }});
    return;
  }
  ManagerTime::Delay(0.4f, {this, [this, product] {
                              MessageState(kFade);
                              TR_Content->SetActive(false);
                              if (product) product->ToBack(false);
                            }});
  ManagerTime::Delay(1.6f, {this, [this] { MoveIn(0.5f); }});
}

void ItemChar_Fridge::MoveIn(float timeDelay) {
  constexpr float outside = -14;
  ManagerSounds::PlayEffect("fx_show1");
  TR_Content->SetLocalScale(1);
  TR_Content->SetLocalPosition(Vec3{outside, 0});
  TR_Content->SetActive(true);
  Tween::MoveLocalX(TR_Content, 0, timeMoveIn).OnComplete(this, [this, timeDelay] {
    CallBack.Raise(Told::kIn, this);
    ManagerTime::Delay(timeDelay, {this, &ItemChar_Fridge::OpenOrder});
  });
}

void ItemChar_Fridge::OpenOrder() {
  placeID = SR_IconProduct->sprite ? SR_IconProduct->sprite->name : "";
  MessageState(kShow);
  body->Play("call");
  canTake = true;
  if (!SC_ItemProduct) ManagerSounds::PlayEffect("fx_tx_fridge_find_the_food");  // nobody has been served yet
}

void ItemChar_Fridge::Take(const Ref<ItemDrag>& product) {
  if (!std::exchange(canTake, false)) return;
  SC_ItemProduct = product;
  product->SetState(ItemProduct_Fridge::kWithCustomer);
  product->transform->SetParent(TR_Content);
  ManagerSounds::PlayEffect("fx_correct2");
  Vec3 hand = TR_PointProduct->LocalPosition();
  Tween::JumpLocal(product, hand, {.power = 4, .jumps = 1, .duration = 0.6f}).OnComplete(this, [this] {
    SC_ParticleCorrect->Play();
    MessageState(kFade);
    EatUp(SC_ItemProduct->transform);
    body->Play("eat");
    ManagerSounds::PlayEffect("fx_eat1");
    CallBack.Raise(Told::kFinished, this);
  });
}

void ItemChar_Fridge::MoveOut() {
  ManagerSounds::PlayEffect("fx_smoke1");
  SC_ParticleElement->Play();
  TR_Content->SetLocalScale(Vec3{-1, 1, 1});  // turns round
  Tween::MoveLocalX(TR_Content, -8, timeMoveOut).OnComplete(this, [this] {
    if (SC_ItemProduct) SC_ItemProduct->ToBack(false);
    CallBack.Raise(Told::kOut, this);
  });
}

// ---- a product

void ItemProduct_Fridge::Init() {
  _mainParent = transform->Parent();
  _homeIsLocal = true;
  SetDefaultPoint();
}

void ItemProduct_Fridge::SetPlant(const Ref<Sprite>& sprite) {
  Hide();
  SetState(kOnShelf);
  objectID = productName = sprite->name;
  SR_Body->sprite = sprite;
  StandUpright(SR_Body);
}

void ItemProduct_Fridge::Grow() {
  SetActive(true);
  ManagerSounds::PlayEffect("farm-item-show");
  transform->SetParent(_mainParent);
  transform->SetLocalPosition(Vec3(_defaultPosition));
  transform->SetLocalScale(0);
  SR_Body->order = kAtRest;
  Tween::Scale(this, 1.0f, 0.3f).SetEase(Ease::OutBounce);
}

void ItemProduct_Fridge::OnUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  if (state == kHeld) {
    const Touch& finger = _touch.Carry();
    SetPosition(Vec3(Vec2(camera->ScreenToWorld(finger.position)) - _dragDiff));
    SC_ParticleTrail->SetPosition(Position());
    if (IsOver(finger)) Release();
    return;
  }
  if (state != kOnShelf) return;
  for (const Touch& touch : Input::Touches()) {
    const Vec2 point = camera->ScreenToWorld(touch.position);
    if (touch.phase != TouchPhase::Began || Query::At(point) != colliderProduct) continue;
    _touch.Take(touch.fingerId);
    return PickUp(point);
  }
}

void ItemProduct_Fridge::PickUp(Vec2 pointer) {
  MiniGameBase::TouchDownProduct(Position(), this);
  SetState(kHeld);
  ManagerSounds::PlayBackground("fx_sparklesdrag");
  _dragDiff = pointer - Position();
  SR_Body->order = kHeldOrder;
  SC_ParticleTrail->SetPosition(Position());
  SC_ParticleTrail->Play();
}

void ItemProduct_Fridge::Release() {
  ManagerSounds::StopSound("fx_sparklesdrag");
  MiniGameBase::childHelper->Playing();
  SC_ParticleTrail->Stop(false);
  JudgeDrop(kGoingBack);
}

void ItemProduct_Fridge::ArrivedHome() {
  SetState(kOnShelf);
  SR_Body->order = kAtRest;
}

void ItemProduct_Fridge::ShakeAndBack() { GoHome({.jump = 0.3f}); }

void ItemProduct_Fridge::ToBack(bool anim) {
  if (anim) return GoHome({.shake = 0, .pause = 0.3f, .jump = 0.5f});
  SetState(kPutAway);
  transform->SetParent(_mainParent);
  transform->SetLocalPosition(Vec3(_defaultPosition));
  SR_Body->order = kAtRest;
  Hide();
}

}  // namespace lumo::Story
