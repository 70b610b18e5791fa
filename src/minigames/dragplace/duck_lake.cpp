#include "minigames/dragplace/duck_lake.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_DuckLake)
REGISTER_TYPE(ItemBasket_DuckLake)
REGISTER_TYPE(MiniGame_DuckLake1)

static constexpr int kRounds = 4;
static constexpr float kSwimTime = 1.8f, kHalfRow = 7.8f;         // of ducks, with their tails
static constexpr int kInBasket = 9, kOnWater = 11, kInHand = 13;  // drawing orders

// ---- the game

void MiniGame_DuckLake1::OnFirstFrame() {
  backMusic = isWinter ? "music_christmas6" : "music_ducks";
  StartUp(arrayItemProducts, arrayBaskets);
  CreateLevel();
  StartRoutine(DelayMove(0.5f));
}

void MiniGame_DuckLake1::CreateLevel() {
  ++_levelIndex;
  Shuffle(arrayDataDuck);
  for (size_t i = 0; i < arrayItemProducts.size(); ++i) arrayItemProducts[i]->SetData(arrayDataDuck.at(i));
  auto baskets = arrayBaskets;
  Shuffle(baskets);
  for (size_t i = 0; i < baskets.size(); ++i) baskets[i]->SetData(arrayDataDuck[i]);
}

Routine MiniGame_DuckLake1::DelayMove(float delay) {
  co_await Pause(delay);
  if (_levelIndex == 1) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    SC_ProgressIndicator->SetTotalCount(kRounds, true);
  }
  StartRoutine(Quack());
  for (auto& duck : arrayItemProducts) {
    duck->MoveIn();
    co_await Pause(0.02f);
  }
  co_await Pause(3);
  for (auto& basket : arrayBaskets) {
    basket->Show(true);
    co_await Pause(0.19f);
  }
  if (_levelIndex == 1) ManagerSounds::PlayEffect("fx_tx_match_colors");
}

Routine MiniGame_DuckLake1::Quack() {
  co_await Seconds(kSwimTime);
  for (int i = 0; i < 3; ++i) {
    ManagerSounds::PlayEffect("fx_duck2");
    co_await Seconds(0.3f);
  }
}

void MiniGame_DuckLake1::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (++_addedDucks < arrayBaskets.size()) return;
  _addedDucks = 0;
  SC_ProgressIndicator->AddPoint();
  if (_levelIndex == kRounds) return After(1.1f, [this] { WinWithPraise(); });
  StartRoutine(DelayTryNext());
}

Routine MiniGame_DuckLake1::DelayTryNext() {
  co_await Pause(1.3f);
  PlayGoodJob();
  co_await Pause(0.7f);
  SC_ParticleDone->Play();
  ManagerSounds::PlayEffect("fx_correct7");
  co_await Pause(2);
  for (auto& basket : arrayBaskets) {
    basket->Win();
    co_await Pause(0.5f);
  }
  co_await Pause(0.7f);
  CreateLevel();
  co_await DelayMove(0);
}

// ---- a duck

ItemProduct_DuckLake::ItemProduct_DuckLake() {
  _manner.restOrder = kOnWater;
  _manner.heldOrder = kInHand;
  _manner.jumpAfterShake = _manner.plainJump = 0.15f;
}

void ItemProduct_DuckLake::SetData(const DataDuck& data) {
  ToBack(false);
  dataDuck = data;
  objectID = data.colorID;
  SR_Body->color = data.color;
}

void ItemProduct_DuckLake::MoveIn() {
  SetActive(true);
  const float way = Utils::ScreenBounds2D().extents.x + kHalfRow;  // so that the first duck comes from outside, too
  SetPosition(Vec3{_defaultPosition.x + way, _defaultPosition.y});
  animatorDuck->SetTrigger("Moving");
  Tween::MoveX(this, _defaultPosition.x, kSwimTime).OnComplete(this, [this] { ArrivedHome(); });
}

void ItemProduct_DuckLake::SetState(int newState) {
  state = newState;
  if (state == kReady) animatorDuck->SetTrigger("Idle");
  if (state == kDragged) animatorDuck->SetTrigger("Pause");
}

void ItemProduct_DuckLake::ShakeAndBack() {
  Product::ShakeAndBack();
  SplashIn(0.4f);
}

void ItemProduct_DuckLake::ToBack(bool anim) {
  Product::ToBack(anim);
  if (anim) SplashIn(0.08f);
}

void ItemProduct_DuckLake::SplashIn(float seconds) {
  ManagerTime::Delay(seconds, {this, [this] { Particle_Splash->Play(); }});
}

void ItemProduct_DuckLake::SitInBasket() {
  SetSortingOrder(kInBasket);
  animatorDuck->SetTrigger("InTub");
}

// ---- a basket

void ItemBasket_DuckLake::SetData(const DataDuck& data) {
  dataDuck = data;
  placeID.clear();  // until it stands there, even its own duck is a miss
  SR_BodyPart1->color = SR_BodyPart2->color = data.color;
  TR_Content->SetActive(false);
}

void ItemBasket_DuckLake::Show(bool) {
  TouchingOut(false);
  Particle_ConfettiBlow->Stop(false);
  Particle_Smoke->Stop();
  TR_Content->SetActive(true);
  TR_Content->SetLocalScale(0);
  ManagerSounds::PlayEffect("fx_take1");
  Tween::Scale(TR_Content, 1.0f, 0.1f).SetEase(Ease::OutBounce).OnComplete(this, [this] {
    placeID = dataDuck.colorID;
    canTake = true;
  });
}

void ItemBasket_DuckLake::Take(const Ref<ItemDrag>& duck) {
  if (!Accept(duck)) return;
  ManagerSounds::PlayEffect("fx_duck1");
  Tween::Jump(duck, TR_Point->Position() + Vec3{0, 0.8f}, {.power = 4, .duration = 0.6f}).OnComplete(this, [this] {
    ManagerSounds::PlayEffect(dataDuck.colorSound);
  });
  ManagerTime::Delay(0.4f, {this, [this] { Correct(); }});
}

void ItemBasket_DuckLake::Correct() {
  currentItemProduct->Get<ItemProduct_DuckLake>()->SitInBasket();
  ManagerSounds::PlayEffect("fx_successhigh2");
  Particle_ConfettiBlow->Play();
  CallBack.Raise(Told::kAdded, this);
}

void ItemBasket_DuckLake::Win() {
  ManagerSounds::PlayEffect("fx_smoke1");
  std::exchange(currentItemProduct, nullptr)->ToBack(false);
  TR_Content->SetActive(false);
  Particle_Smoke->Play();
}

}  // namespace lumo::DragPlace
