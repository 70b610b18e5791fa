#include "minigames/dragplace/healthy_or_junk.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_HealthyOrJunk)
REGISTER_TYPE(ItemCup_HealthyOrJunk)
REGISTER_TYPE(MiniGame_HealthyOrJunk)

static constexpr int kRounds = 12;
static constexpr const char* kQuestion = "fx_tx_is_it_healthy";
static constexpr int kFirstSeat = 24;  // drawing order; later foods lie behind it
static constexpr int kSwooshes = 4;

// ---- the game

void MiniGame_HealthyOrJunk::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayIslands);
  CreateLevel();
  childHelper->question = kQuestion;
  StartRoutine(Introduce());
}

// Else a child learns to use one bowl only.
static void PartThreeAlike(std::vector<Ref<ItemProduct_HealthyOrJunk>>& foods) {
  for (size_t i = 2; i < foods.size(); ++i) {
    const std::string& kind = foods[i - 1]->objectID;
    if (foods[i - 2]->objectID != kind) continue;
    const auto next = foods.begin() + static_cast<std::ptrdiff_t>(i);
    const auto other = std::find_if(next, foods.end(), [&](auto& food) { return food->objectID != kind; });
    if (other != foods.end()) std::iter_swap(next, other);
  }
}

void MiniGame_HealthyOrJunk::CreateLevel() {
  Shuffle(arrayItemProducts);
  PartThreeAlike(arrayItemProducts);
  const Vec3 sides[] = {arrayIslands.at(0)->Position(), arrayIslands.at(1)->Position()};
  Shuffle(arrayIslands);
  for (size_t i = 0; i < std::size(sides); ++i) arrayIslands[i]->SetPosition(sides[i]);
}

Routine MiniGame_HealthyOrJunk::Introduce() {
  After(0.2f, [this] { ManagerSounds::PlayEffect(gameTitle); });
  co_await ShowTitle();
  co_await Pause(2);
  for (auto& cup : arrayIslands) {
    cup->Show(true);
    co_await Pause(0.8f);
  }
  co_await Pause(0.35f);
  _cGrow = StartRoutine(DelayGrow(1.32f));
  SC_ProgressIndicator->SetTotalCount(kRounds, true);
  co_await Pause(0.1f);
  ManagerSounds::PlayEffect("fx_tx_sort_the_food");
}

Routine MiniGame_HealthyOrJunk::DelayGrow(float delay) {
  co_await Pause(delay);
  SC_ParticleSmoke->Play();
  ManagerSounds::PlayEffect("fx_cartoonslip");
  arrayItemProducts.at(_levelIndex)->Appear(TR_PointAnimal->Position());
  co_await Seconds(2.7f);
  if (arrayItemProducts[_levelIndex]->state == ItemDrag::kTaken) co_return;  // it flies into its bowl
  ManagerSounds::PlayEffect(kQuestion);
  _isAsked = true;
}

void MiniGame_HealthyOrJunk::PlaceFinished(const Ref<ItemPlaceBase>& bowl) {
  _cGrow.Stop();  // a question that is answered isn't asked any more
  SC_ProgressIndicator->AddPoint();
  bool isHealthy = bowl->placeID == "HEALTHY";
  ManagerSounds::PlayEffect(isHealthy ? "fx_tx_healthy"
                                      : "fx_tx_only_sometimes");  // for those who can't read the bowls
  taster->SetAttachment("heldR", isHealthy ? bowl->currentItemProduct->SR_Body->sprite->name : "");
  taster->Play(isHealthy ? "eat" : "nod", {this, &MiniGame_HealthyOrJunk::Tasted});
  After(0.9f, [this] {
    if (_isAsked && !ManagerSounds::GetPlayingAudioSource(kQuestion)) PlayGoodJob();
  });
  if (++_levelIndex == kRounds) return After(1, [this] { Win(); });
  _cGrow = StartRoutine(DelayGrow(1.8f));
}

void MiniGame_HealthyOrJunk::Tasted() {
  taster->SetAttachment("heldR", "");
  if (_levelIndex < kRounds) return;
  taster->layer = SortingLayer("Default");  // before the balloons
  taster->Loop("happy");
}

// ---- a food

void ItemProduct_HealthyOrJunk::Appear(Vec2 point) {
  ManagerSounds::PlayEffect("fx_smoke1");
  _defaultPosition = point;
  Grow();
  ManagerSounds::PlayEffect(soundEffect, 0, 0.3f);
}

// ---- a bowl

void ItemCup_HealthyOrJunk::Show(bool) {
  constexpr float dropHeight = 13;
  static PerRun<int> _soundCount = 0;
  ManagerSounds::PlayEffect("fx_swoosh" + std::to_string(_soundCount++ % kSwooshes + 1));
  SetActive(true);
  Tween::MoveLocalY(TR_Content, 0, 0.2f).SetFrom(dropHeight).SetEase(Ease::OutSine);
  PopUp(TR_Shadow, 0.2f, Ease::OutSine);
  ManagerTime::Delay(0.13f, {this, [this] {
                               SC_ParticleSmoke->Play();
                               ManagerSounds::PlayEffect("fx_smoke1");
                             }});
}

void ItemCup_HealthyOrJunk::Take(const Ref<ItemDrag>& product) {
  Ref<Transform> seat = arraySeats.at(_taken);
  currentItemProduct = product;
  product->SetState(ItemDrag::kTaken);
  product->SetSortingOrder(kFirstSeat - static_cast<int>(_taken++));
  product->transform->SetParent(TR_Content);
  product->colliderProduct->SetEnabled(false);
  ManagerSounds::PlayEffect("fx_cartoonjump1");
  Tween::KillTarget(product);
  Tween::JumpLocal(product, seat->LocalPosition(), {.power = 4, .duration = 0.4f});
  Tween::RotateLocal(TR_Content, {0, 0, 10}, 0.13f).SetEase(Ease::OutSine).SetLoops(2, LoopType::Yoyo).SetDelay(0.37f);
  Tween::Scale(product, seat->LocalScale(), 0.4f).OnComplete(this, [this] {
    ManagerSounds::PlayEffect("fx_cartoonsuccess1");
    SC_ParticleWin->Play();
    CallBack.Raise(Told::kFinished, this);
  });
}

}  // namespace lumo::DragPlace
