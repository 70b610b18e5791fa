#include "minigames/dragplace/sort_animals.h"

#include <set>

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_SortAnimals)
REGISTER_TYPE(ItemIsland_SortAnimals)
REGISTER_TYPE(MiniGame_SortAnimals)

static constexpr int kAnimals = 12;

// ---- the game

void MiniGame_SortAnimals::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayIslands);
  ChooseAnimals();
  StartRoutine(DelayIslands());
}

// Of those who share a spot, one has come today.
void MiniGame_SortAnimals::ChooseAnimals() {
  Shuffle(arrayItemProducts);
  std::set<std::pair<float, float>> taken;
  std::erase_if(arrayItemProducts, [&taken](auto& animal) {
    Vec3 spot = animal->Position();
    return !taken.emplace(spot.x, spot.y).second;
  });
}

Routine MiniGame_SortAnimals::DelayIslands() {
  co_await Seconds(0.1f);
  co_await ShowTitle(1.8f);
  co_await Pause(1);
  for (auto& island : arrayIslands) {
    island->Show(true);
    co_await Seconds(0.2f);
    ManagerSounds::PlayEffect(island->soundName);
    co_await Pause(1.7f);
  }
  SC_ProgressIndicator->SetTotalCount(kAnimals, true);
  StartRoutine(DelayGrow(1.2f));
  co_await Seconds(2.45f);
  ManagerSounds::PlayEffect("fx_tx_where_do_animals_live");
}

Routine MiniGame_SortAnimals::DelayGrow(float delay) {
  co_await Pause(delay);
  SC_ParticleSmoke->Play();
  arrayItemProducts.at(_levelIndex)->GrowAt(TR_PointAnimal->Position());
}

void MiniGame_SortAnimals::PlaceFinished(const Ref<ItemPlaceBase>&) {
  SC_ProgressIndicator->AddPoint();
  if (++_levelIndex < kAnimals) {
    StartRoutine(DelayGrow(1.8f));
    return;
  }
  childHelper->Kill();
  After(0.7f, [] { PlayGoodJob("fx_tx_well_done"); });
  After(1.4f, [this] { Win(); });
}

// ---- an animal

ItemProduct_SortAnimals::ItemProduct_SortAnimals() { _manner = {.heldOrder = 30, .flashesRed = false}; }

void ItemProduct_SortAnimals::Init() {
  _spot = Position();
  _scaleOnIsland = transform->LocalScale().y;
  defaultLayer = SG->order;
  Shadow->SetActive(false);
  SetActive(false);
}

void ItemProduct_SortAnimals::GrowAt(Vec2 point) {
  SetDefaultPosition(point);
  Grow();
  ManagerSounds::PlayEffect("fx_smoke1");
  ManagerSounds::PlayEffect(soundNameEffect, 0, 0.4f);
}

Routine ItemProduct_SortAnimals::MoveIn(Ref<Transform> island) {
  SetState(kTaken);
  Tween::KillTarget(this);
  SetSortingOrder(defaultLayer);
  Tween::Scale(this, _scaleOnIsland, 0.4f);
  co_await Tween::Jump(this, _spot, {.power = 4, .duration = 0.4f});
  transform->SetParent(island);
  Shadow->SetActive(true);
  AN->Loop(life);
  ManagerSounds::PlayEffect(soundEffect, 0, 0.5f);
}

// ---- an island

void ItemIsland_SortAnimals::Show(bool) {
  TR_Content->SetActive(true);
  ManagerSounds::PlayEffect("fx_watersplash");
  PS_Splash->Play();
  IslandAnimator->SetTrigger("Show");
}

void ItemIsland_SortAnimals::Take(const Ref<ItemDrag>& product) {
  ManagerSounds::PlayEffect("fx_piu2");
  StartRoutine(Welcome(product->Get<ItemProduct_SortAnimals>()));
}

Routine ItemIsland_SortAnimals::Welcome(Ref<ItemProduct_SortAnimals> animal) {
  co_await animal->MoveIn(TR_Content);
  IslandAnimator->SetTrigger("Action");
  for (auto& neighbour : TR_Content->GetAllInChildren<ItemProduct_SortAnimals>())
    Tween::JumpLocal(neighbour, neighbour->transform->LocalPosition(), {.power = 0.8f, .duration = 0.4f});
  ManagerSounds::PlayEffect("fx_correct9");
  SC_ParticleWin->Play();
  CallBack.Raise(Told::kFinished, this);
}

}  // namespace lumo::DragPlace
