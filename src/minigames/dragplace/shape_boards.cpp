#include "minigames/dragplace/shape_boards.h"

#include "toolkit/minigame/taps.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_AnimalShapes)
REGISTER_TYPE(ItemProduct_FarmShape)
REGISTER_TYPE(ItemShape_AnimalShapes)
REGISTER_TYPE(ItemShape_FarmShape)
REGISTER_TYPE(MiniGame_AnimalShapes)
REGISTER_TYPE(MiniGame_FarmShape)

static constexpr float kColumnX = -2.45f, kSlotDistance = 5, kEntryY = -15;  // on the board
static constexpr int kInPicture = 20, kOnBoard = 40, kHeld = 41;             // drawing orders

// ---- both games

void ShapeBoardGame::OnFirstFrame() {
  TR_WoodBack->Parent()->SetPosition(Vec3{gameCamera->ScreenToWorld(Screen::Size()).x, 0});
  _hintOrder = HintOrder::FirstProduct;
  StartUp(arrayItemProducts, arrayPlaces);
  Shuffle(arrayItemProducts);
  StartRoutine(RunStartUp());
}

Routine ShapeBoardGame::ShowPlaces(float delay, float interval) {
  co_await Seconds(delay);
  for (auto& place : arrayPlaces) {
    place->Show(true);
    co_await Pause(interval);
  }
}

Routine ShapeBoardGame::FillBoard() {
  for (size_t slot = 0; slot < arrayProductList.size(); ++slot) {
    FillSlot(slot);
    co_await Pause(0.4f);
  }
}

void ShapeBoardGame::FillSlot(size_t slot) {
  if (arrayProductList[slot] || arrayItemProducts.empty()) return;
  Ref<BoardAnimal> animal = arrayItemProducts.back();
  arrayItemProducts.pop_back();
  arrayProductList[slot] = animal;
  animal->Enter({ColumnX(), kSlotDistance * (1 - static_cast<float>(slot))}, EntryX());
}

float ShapeBoardGame::EntryX() const {
  return TR_ItemsScrollPoint ? TR_WoodBack->ToLocal(TR_ItemsScrollPoint->Position()).x : kColumnX;
}

float ShapeBoardGame::ColumnX() const { return kColumnX; }

void ShapeBoardGame::PlaceFinished(const Ref<ItemPlaceBase>& place) {
  std::ranges::replace(arrayProductList, place->currentItemProduct, Ref<ItemDrag>());
  bool isLast = ++_levelIndex == arrayPlaces.size();
  if (isLast) Celebrate();
  Reward(isLast);
  if (_refill.IsRunning()) return;
  _refill = ManagerTime::Delay(0.8f, {this, [this] {
                                        for (size_t slot = 0; slot < arrayProductList.size(); ++slot) FillSlot(slot);
                                      }});
}

void ShapeBoardGame::SlideBoard(bool isIn) {
  ManagerSounds::PlayEffect("fx_cartoonslip");
  Tween::MoveLocalX(TR_WoodBack, isIn ? 0 : 5, 0.5f);
}

static void Hop(const Ref<Transform>& animal, int times) {
  Tween::JumpLocal(animal, animal->LocalPosition(), {.power = 0.8f, .jumps = times, .duration = 0.35f * times});
}

// ---- in the wild

Routine MiniGame_AnimalShapes::RunStartUp() {
  co_await ShowTitle();
  StartRoutine(ShowPlaces(1, 0.22f));
  co_await Pause(4.2f);
  MakeRoom(true);
  co_await Pause(1.5f);
  co_await FillBoard();
  SayOnce("fx_tx_match_the_shapes");
}

void MiniGame_AnimalShapes::MakeRoom(bool isNeeded) {
  SlideBoard(isNeeded);
  Tween::MoveX(TR_Content, isNeeded ? 0 : 1.93f, 0.5f);
}

void MiniGame_AnimalShapes::Reward(bool isLastAnimal) {
  After(1.05f, [] { PlayGoodJob(); });
  for (auto& place : arrayPlaces)
    if (place->currentItemProduct) place->currentItemProduct->Get<ItemProduct_AnimalShapes>()->Greet();
  if (!isLastAnimal) return;
  MakeRoom(false);
  After(1.2f, [this] { Win(); });
}

Routine MiniGame_AnimalShapes::TakeAShower() {
  for (int shower = 0; shower < 5; ++shower) {
    PS_Shower->Play();
    ManagerSounds::PlayEffect("fx_animals_elephant");
    ManagerSounds::PlayEffect("fx_watersplash", 0, 0.3f);
    for (auto& place : arrayPlaces) {
      Hop(place->currentItemProduct->transform, 2);
      co_await Seconds(0.1f);
    }
    co_await Seconds(1.4f);
  }
}

// ---- on the farm

Routine MiniGame_FarmShape::RunStartUp() {
  StartRoutine(ShowPlaces(1.8f, 0.3f));
  co_await Pause(4);
  ManagerSounds::PlayEffect("fx_tx_lets_start");
  co_await Pause(0.5f);
  ManagerSounds::PlayEffect("fx_tx_match_sillhouetes", 0, 0.5f);  // once the first line is over
  co_await FillBoard();
}

void MiniGame_FarmShape::Reward(bool isLastAnimal) {
  if (!isLastAnimal) return;
  SlideBoard(false);
  After(0.8f, [this] { Win(); });
  After(1.4f, [] { PlayGoodJob(); });
}

// All families hop, then one after the other calls. The farmer comes to see them.
Routine MiniGame_FarmShape::Sing() {
  auto hop = [](const Ref<ItemPlaceBase>& place) {
    Hop(place->currentItemProduct->transform, 2);
    Hop(place->Get<ItemShape_FarmShape>()->TR_Baby, 3);
  };
  std::ranges::for_each(arrayPlaces, hop);
  StartRoutine(LetFarmerIn());
  co_await Seconds(1.6f);
  for (int verse = 0; verse < 2; ++verse) {
    for (auto& place : arrayPlaces) {
      hop(place);
      ManagerSounds::PlayEffect(place->currentItemProduct->Get<BoardAnimal>()->soundEffect);
      co_await Seconds(0.8f);
    }
  }
}

Routine MiniGame_FarmShape::LetFarmerIn() {
  constexpr float way = 13;
  farmer->SetActive(true);
  farmer->Loop("walk");
  co_await Tween::MoveX(farmer, farmer->Position().x, 2).SetFrom(farmer->Position().x + way).SetEase(Ease::Linear);
  farmer->transform->SetLocalScale(farmer->transform->LocalScale() * Vec3{-1, 1, 1});
  farmer->Play("happy");
}

// ---- an animal

void BoardAnimal::Init() {
  Product::Init();
  _homeIsLocal = true;
  _manner.restOrder = kOnBoard;
  _manner.heldOrder = kHeld;
}

void BoardAnimal::Enter(Vec2 slot, float fromX) {
  ManagerSounds::PlayEffect(_entrySound);
  _defaultPosition = slot;
  SetActive(true);
  ArrivedHome();
  SetSortingOrder(kOnBoard - 1);
  transform->SetLocalPosition(Vec3{fromX, kEntryY});
  Tween::MoveLocal(this, Vec3(slot), 0.3f).OnComplete(this, [this] {
    SetSortingOrder(kOnBoard);
    Tween::Scale(TR_Glow, 1, 0.2f).SetLoops(2, LoopType::Yoyo);
  });
}

ItemProduct_AnimalShapes::ItemProduct_AnimalShapes() {
  _entrySound = "fx_cartoonslip";
  _manner.flashesRed = false;
}

void ItemProduct_AnimalShapes::OnUpdate() {
  Product::OnUpdate();
  if (state == kTaken && !Tween::IsTweening(transform) && IsPressed(colliderProduct)) Tickle();
}

void ItemProduct_AnimalShapes::Tickle() {
  ManagerSounds::PlayEffect("fx_rubber3");
  ManagerSounds::PlayEffect(soundEffect);
  An_Mian->SetTrigger("action");
  Tween::Scale(this, 1.3f, 0.1f).SetLoops(2, LoopType::Yoyo);
}

// ---- a silhouette

void BoardShape::Hide(bool) {
  Tween::KillTarget(TR_Content, true);  // or it would open later
  canTake = false;
  colliderBox->SetEnabled(false);  // what is dropped here goes home
  TR_Content->SetActive(false);
}

void BoardShape::Open() {
  canTake = true;
  colliderBox->SetEnabled(true);
}

void BoardShape::Take(const Ref<ItemDrag>& product) {
  if (!std::exchange(canTake, false)) return;
  currentItemProduct = product;
  colliderBox->SetEnabled(false);
  product->SetState(ItemDrag::kTaken);
  product->transform->SetParent(TR_Content->Parent());
  SC_ParticleSmoke->Play();
  ManagerSounds::PlayEffect("fx_smoke1");
  Tween::KillTarget(product);
  Tween::JumpLocal(product, Vec3{}, {.power = 2, .duration = 0.4f});
  Tween::Scale(product, 1, 0.4f).OnComplete(this, [this, animal = product->Get<BoardAnimal>()] {
    SR_Main->SetEnabled(false);
    if (Shadow) Shadow->SetActive(true);
    animal->SetSortingOrder(kInPicture);
    ManagerSounds::PlayEffect(animal->soundName);
    Landed(animal);
  });
}

void ItemShape_AnimalShapes::Show(bool) {
  ManagerSounds::PlayEffect("fx_cartoonjump1");
  PopUp(TR_Content, 0.2f, Ease::OutBounce).OnComplete(this, [this] { Open(); });
}

void ItemShape_AnimalShapes::Landed(const Ref<BoardAnimal>& animal) {
  ManagerTime::Delay(0.6f, {this, [animal] { ManagerSounds::PlayEffect(animal->soundEffect); }});
  CallBack.Raise(Told::kFinished, this);
}

void ItemShape_FarmShape::Show(bool) {
  ManagerSounds::PlayEffect("fx_page11");
  TR_Content->SetActive(true);
  Tween::Scale(TR_Content, 1.1f, 0.2f).SetLoops(2, LoopType::Yoyo).OnComplete(this, [this] { Open(); });
}

void ItemShape_FarmShape::Landed(const Ref<BoardAnimal>& animal) {
  Vec3 besideIt = TR_Baby->Position();
  TR_Baby->SetPosition(TR_Barn->Position());
  PopUp(TR_Baby, 0.2f);
  Tween::Jump(TR_Baby, besideIt, {.power = 0.7f, .jumps = 5, .duration = 1.4f}).SetEase(Ease::Linear);
  ManagerSounds::PlayEffect(babyName, 0, 1.9f);
  ManagerTime::Delay(1.5f, {this, [this, animal] {
                              ManagerSounds::PlayEffect(animal->soundEffect);
                              CallBack.Raise(Told::kFinished, this);
                            }});
}

}  // namespace lumo::DragPlace
