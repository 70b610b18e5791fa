#include "minigames/care/dog_wash.h"

namespace lumo::Care {

REGISTER_TYPE(ItemProduct_DogWash)
REGISTER_TYPE(ItemBone_DogWash)
REGISTER_TYPE(ItemTashti_DogWash)
REGISTER_TYPE(ItemCarpet_DogWash)
REGISTER_TYPE(ItemHome_DogWash)
REGISTER_TYPE(ItemMessage_DogWash)
REGISTER_TYPE(ItemSoap)
REGISTER_TYPE(MiniGame_DogWash)

static constexpr int kInTubOrder = 5, kOnTheGroundOrder = 10, kOnTheLawnOrder = 20;

// ---- the game

// The slots on the screen stay; who stands in which is by chance.
template <class T>
static void ShuffleData(std::vector<Ref<T>>& things) {
  std::vector<Vec3> slots;
  for (auto& thing : things) slots.push_back(thing->Position());
  MiniGameBase::Shuffle(things);
  for (size_t i = 0; i < things.size(); ++i) things[i]->SetPosition(slots[i]);
}

void MiniGame_DogWash::OnFirstFrame() {
  SC_ChildHelper->CallBackHelpNeeded.Add(this, &MiniGame_DogWash::ShowHint);
  ShuffleData(arrayBones);
  ShuffleData(arrayDogs);
  ShuffleData(arrayTashti);
  ShuffleData(arrayHomes);
  ShuffleData(arrayCarpets);
  for (auto& dog : arrayDogs) dog->An_Dog->SetSkin(Utils::GetRandomElementAndRemove(arrayCoats));
  for (auto& item : GetAllInChildren<ItemDrag>(true)) item->CallBack.Add(this, [this](std::string) { ++_count; });
  ManagerSounds::PlayBackground("music_ducks");
  StartRoutine(RunStages());
}

Routine MiniGame_DogWash::RunStages() {
  co_await DelayAction1();
  co_await AllPlaced("fx_tx_dog_wash_tubs");
  co_await DelayAction11();
  co_await AllPlaced("fx_tx_dog_wash_carpets");
  co_await DelayAction3();
  co_await AllPlaced("fx_tx_dog_wash_homes");
  co_await DelayAction4();
  co_await AllPlaced("fx_tx_dog_wash_bones");
  PlayGoodJob();
  co_await DelayAction5();
}

Routine MiniGame_DogWash::AllPlaced(std::string instruction) {
  const bool isFree = std::ranges::any_of(GetAllInChildren<ItemPlaceBase>(),
                                          [](auto& place) { return place->state == CarePlace::kOpen; });
  if (isFree) ManagerSounds::PlayEffect(instruction);  // a quick child has done it already
  co_await Pause(0);
  co_await Until([this] { return _count == arrayDogs.size(); });
  _count = 0;
}

Routine MiniGame_DogWash::Praise(float before, float between, float after) {
  co_await Seconds(before);
  ManagerSounds::PlayEffect("fx_correct1");
  SC_ParticleDone->Play();
  co_await Seconds(between);
  PlayGoodJob();
  co_await Pause(after);
}

// The dogs come, then their tubs.
Routine MiniGame_DogWash::DelayAction1() {
  co_await Seconds(0.2f);
  ManagerSounds::PlayEffect("fx_tx_lets_start");
  co_await Pause(1.5f);
  for (size_t i = 0; i < arrayDogs.size(); ++i) {
    co_await Pause(0.7f);
    arrayDogs[i]->MoveIn(arrayCarpets.at(i)->Position());
  }
  co_await Seconds(1.3f);
  SC_ItemSoap->Play();
  co_await Pause(1.5f);
  for (auto& tub : arrayTashti) {
    tub->Show(true);
    if (tub == arrayTashti.back()) ManagerSounds::StopSound("fx_sparklesdrag", 0.9f);
    co_await Seconds(0.7f);
  }
}

// They are washed, and the carpets come.
Routine MiniGame_DogWash::DelayAction11() {
  co_await Praise(0.2f, 0.85f, 0.75f);
  SC_ItemSoap->Play();
  for (auto& tub : arrayTashti) {
    co_await Pause(0.9f);
    tub->Scrub();
  }
  ManagerSounds::StopSound("fx_sparklesdrag", 0.6f);
  co_await Seconds(2);
  for (auto& tub : arrayTashti) {
    StartRoutine(tub->DelayClean());
    co_await Pause(0.8f);
  }
  co_await Seconds(1);
  for (auto& carpet : arrayCarpets) {
    co_await Seconds(0.3f);
    carpet->Show(true);
  }
  for (auto& dog : arrayDogs) dog->SetState(ItemDrag::kReady);
}

// The kennels come.
Routine MiniGame_DogWash::DelayAction3() {
  co_await Praise(0.2f, 0.85f, 0.82f);
  for (auto& home : arrayHomes) {
    home->Show(true);
    co_await Seconds(0.52f);
  }
  for (auto& dog : arrayDogs) dog->SetState(ItemDrag::kReady);
}

// The carpets go, and each dog wishes for its bone.
Routine MiniGame_DogWash::DelayAction4() {
  co_await Praise(0.4f, 0.9f, 0.2f);
  for (auto& carpet : arrayCarpets) {
    co_await Seconds(0.3f);
    ManagerSounds::PlayEffect("fx_page14");
    carpet->Hide(true);
  }
  co_await Pause(1.4f);
  for (auto& wish : arrayMessages) {
    co_await Pause(0.5f);
    wish->Show(true);
  }
  co_await Seconds(1);
  for (auto& bone : arrayBones) bone->Show(true);
}

// The end.
Routine MiniGame_DogWash::DelayAction5() {
  co_await Seconds(0.6f);
  childHelper->Kill();
  for (auto& dog : arrayDogs) dog->An_Dog->Play("shake");
  co_await Seconds(1);
  After(this, 0.6f, [] { PlayGoodJob(); });
  CelebrateWin(nullptr, SC_ParticleDone);
  constexpr float higher = 0.6f;  // their bones lie before them
  for (size_t i = 0; i < arrayDogs.size(); ++i) {
    co_await Seconds(0.3f);
    const Vec3 place = arrayCarpets[i]->Position() + Vec3{0, higher};
    const Ref<ItemProduct_DogWash>& dog = arrayHomes[i]->Dog();  // it stays before its kennel
    dog->RunOutToDance(place);
    for (auto& bone : arrayBones)
      if (bone->objectID == dog->objectID) bone->ComeAlong(place);
  }
}

// Of all places only those of the present stage are open.
void MiniGame_DogWash::ShowHint() {
  for (auto& item : GetAllInChildren<ItemDrag>()) {
    if (_itemDragForHelp ? item != _itemDragForHelp : item->state != ItemDrag::kReady) continue;
    for (auto& place : GetAllInChildren<ItemPlaceBase>())
      if (place->state == CarePlace::kOpen && place->placeID == item->objectID)
        return childHelper->Activate(Vec3(item->HelpPoint()), Vec3(place->HelpPoint()));
  }
  childHelper->Playing();
}

// ---- dogs and bones

ItemProduct_DogWash::ItemProduct_DogWash() {
  _manner = {.restOrder = 10, .heldOrder = 100, .jumpAfterShake = 0.2f, .plainJump = 0.2f};
  _autoScaleValue = 1.1f;
}

void ItemProduct_DogWash::MoveIn(Vec2 carpet) {
  SetActive(true);
  SC_Dirt->FadeTo(1, 0);
  SC_Foam->FadeTo(0, 0);
  ShowShadow(false);
  Bark();
  Tween::Jump(this, {carpet.x, carpet.y - 0.4f}, {.power = 5, .duration = 0.35f})
      .SetEase(Ease::Linear)
      .OnComplete(this, [this] { ArrivedHome(); });
}

void ItemProduct_DogWash::SetState(int newState) {
  state = newState;
  if (state != kReady) return;
  _sHappy.Stop();
  ShowShadow(true);
  An_Dog->Play("wake");
  SetDefaultPoint();
}

void ItemProduct_DogWash::TouchDown() {
  Product::TouchDown();
  ShowShadow(false);
  An_Dog->Play("smile");
}

void ItemProduct_DogWash::Clean1() {
  SC_Dirt->FadeTo(0, 0.2f);
  An_Dog->Play("shake");
}

void ItemProduct_DogWash::Clean2() {
  SC_Foam->FadeTo(0, 0.2f);
  An_Dog->Play("wake");
  ShowShadow(true);
  SetSortingOrder(kOnTheGroundOrder);
}

void ItemProduct_DogWash::Bark() { An_Dog->Say(ManagerSounds::PlayEffect(barkSound)); }

void ItemProduct_DogWash::KeepJumping() {
  _sHappy.Stop();
  _sHappy = StartRoutine(Jumps());
}

Routine ItemProduct_DogWash::Jumps() {
  for (float pause = Random::Range(2.0f, 5.0f);;) {
    if (An_Dog->IsResting()) An_Dog->Play("jump");
    co_await Seconds(pause);
  }
}

void ItemProduct_DogWash::RunOutToDance(Vec3 place) {
  Bark();
  SetSortingOrder(kOnTheLawnOrder);
  Tween::Jump(this, place, {.power = 3, .duration = 0.6f}).OnComplete(this, [this] { An_Dog->Loop("dance"); });
}

ItemBone_DogWash::ItemBone_DogWash() {
  _manner = {.heldOrder = 100, .jumpAfterShake = 0.15f, .plainJump = 0.15f};
  _autoScaleValue = 1.1f;
}

void ItemBone_DogWash::Show(bool) {
  SetDefaultPoint();
  ArrivedHome();
  PopUp(this, 0.1f, Ease::OutBounce);
  ManagerSounds::PlayEffect("fx_take1");
}

void ItemBone_DogWash::Hide(bool anim) {
  SetState(kHidden);
  if (!anim) return SetActive(false);
  PopAway(this, 0.1f);
}

void ItemBone_DogWash::SetCarried(bool carried) {
  Product::SetCarried(carried);
  ShowShadow(!carried);
}

void ItemBone_DogWash::ComeAlong(Vec3 dog) {
  constexpr float beforeIt = 0.7f;
  SetSortingOrder(kOnTheLawnOrder + 1);
  ShowShadow(false);
  Tween::Jump(this, dog - Vec3{0, beforeIt}, {.power = 3, .duration = 0.6f}).OnComplete(this, [this] {
    ShowShadow(true);
  });
}

// ---- places

void ItemPlace_DogWash::Show(bool anim) {
  SetActive(true);
  state = kOpen;
  TR_Content->SetActive(true);
  TR_Content->SetLocalScale(anim ? 0 : 1);
  if (!anim) return;
  ManagerSounds::PlayEffect(_showSound);
  Tween::Scale(TR_Content, 1.0f, _growth.seconds).SetEase(_growth.ease).SetDelay(_growth.delay);
}

void ItemPlace_DogWash::Hide(bool anim) {
  state = kClosed;
  if (!anim) return SetActive(false);
  Tween::Scale(TR_Content, 0.0f, 0.1f).OnComplete(this, [this] { SetActive(false); });
}

void ItemPlace_DogWash::Take(const Ref<ItemDrag>& item) {
  state = kBusy;
  colliderBox->SetEnabled(false);
  item->SetState(ItemDrag::kTaken);
  Vec3 seat = Position() + TR_Point->LocalPosition();  // where it is when the place is no longer enlarged
  Tween::Jump(item, seat, {.power = 4, .duration = kJumpTime});
  StartRoutine(Receive(item));
}

void ItemPlace_DogWash::Seat(const Ref<ItemProduct_DogWash>& dog) {
  PS_Canfeti->Play();
  dog->SetSortingOrder(kOnTheGroundOrder);
  dog->ShowShadow(true);
  dog->An_Dog->Rest();
  dog->KeepJumping();
  dog->CallBack.Raise(objectType);
}

void ItemTashti_DogWash::Show(bool anim) {
  ItemPlace_DogWash::Show(anim);
  if (anim) SC_ParticleBubbles->Play();
}

Routine ItemTashti_DogWash::Receive(Ref<ItemDrag> item) {
  _dog = item->Get<ItemProduct_DogWash>();
  _dog->Bark();
  co_await Seconds(0.2f);
  ManagerSounds::PlayEffect("fx_watersplash");
  _dog->SetSortingOrder(kInTubOrder);
  co_await Seconds(0.15f);
  PS_Canfeti->Play();
  co_await Seconds(kJumpTime - 0.35f);
  _dog->An_Dog->Play("shake");
  SoupOn();
  ManagerSounds::PlayEffect("fx_bubbling");
  _dog->CallBack.Raise(objectType);
}

void ItemTashti_DogWash::SoupOn() {
  _dog->SC_Foam->FadeTo(1, 0.4f);
  PopUp(_foam, 0.5f);
  SC_ParticleBubbles->Stop(true);
  SC_ParticleSoup->Play();
}

void ItemTashti_DogWash::Scrub() {
  SC_ParticleSoup->Stop(true);
  _dog->Clean1();
}

Routine ItemTashti_DogWash::DelayClean() {
  ManagerSounds::PlayEffect("fx_correct7");
  Tween::Scale(TR_Content, 0.0f, 0.1f);
  SC_ParticleClean->Play();
  _dog->Clean2();
  co_await Seconds(2.4f);
  SC_ParticleClean->Stop(true);
  co_await Seconds(3);
  Hide(false);
}

Routine ItemCarpet_DogWash::Receive(Ref<ItemDrag> item) {
  Ref<ItemProduct_DogWash> dog = item->Get<ItemProduct_DogWash>();
  dog->Bark();
  co_await Seconds(kJumpTime);
  ManagerSounds::PlayEffect("fx_in6");
  Seat(dog);
}

void ItemHome_DogWash::Show(bool anim) {
  ItemPlace_DogWash::Show(anim);
  if (anim) return PE_Smoke->Play();
  ManagerSounds::PlayEffect("fx_take1");
  PopUp(TR_Content, 0.1f, Ease::OutBounce);
}

Routine ItemHome_DogWash::Receive(Ref<ItemDrag> item) {
  _dog = item->Get<ItemProduct_DogWash>();
  co_await Seconds(kJumpTime);
  ManagerSounds::PlayEffect("fx_correct2");
  _dog->Bark();
  _dog->colliderProduct->SetEnabled(false);
  Seat(_dog);
  co_await Seconds(0.3f);
  PopUp(TR_Flag, 0.1f);
}

void ItemHome_DogWash::Feed() {
  PS_Canfeti->Play();
  _dog->An_Dog->Play("eat");
}

void ItemMessage_DogWash::Show(bool anim) {
  ItemPlace_DogWash::Show(anim);
  if (!anim) return void(ManagerSounds::PlayEffect(_showSound));
  Tween::MoveLocalY(TR_ContentInner, -0.2f, 0.35f).SetRelative().SetLoops(-1, LoopType::Yoyo);
}

void ItemMessage_DogWash::Touching() {
  constexpr Color _colorYellow{1, 251 / 255.0f, 103 / 255.0f, 1};
  ItemPlace_DogWash::Touching();
  Tween::Color(SR_MessageBox, _colorYellow, 0.1f);
}

void ItemMessage_DogWash::TouchingOut(bool anim) {
  ItemPlace_DogWash::TouchingOut(anim);
  Tween::Color(SR_MessageBox, Color::White, 0.1f);
}

Routine ItemMessage_DogWash::Receive(Ref<ItemDrag> bone) {
  GetInParents<ItemHome_DogWash>()->Dog()->Bark();
  co_await Seconds(kJumpTime);
  GetInParents<ItemHome_DogWash>()->Feed();
  ManagerSounds::PlayEffect("fx_in6");
  bone->SetSortingOrder(kOnTheGroundOrder + 1);
  bone->Get<ItemBone_DogWash>()->ShowShadow(true);
  bone->CallBack.Raise(objectType);
  co_await Seconds(0.5f);
  Hide(true);
}

void ItemSoap::Play() {
  float edge = 1.3f * Utils::ScreenBorders2D().x;
  ManagerSounds::PlayBackground("fx_sparklesdrag");
  Utils::DOKillChildren(transform);
  SetPosition(Vec2{-edge, -1.2f});
  TR_Content->SetLocalPosition(Vec3{});
  SetActive(true);
  Tween::MoveLocalY(TR_Content, 1.8f, 0.4f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  Tween::MoveX(this, edge, 7).OnComplete(this, [this] {
    Tween::KillTarget(TR_Content);
    SetActive(false);
  });
}

}  // namespace lumo::Care
