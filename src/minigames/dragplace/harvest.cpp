#include "minigames/dragplace/harvest.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_SortSize_KW2)
REGISTER_TYPE(ItemBox_SortSize_KW2)
REGISTER_TYPE(ItemVehicle_SortSize)
REGISTER_TYPE(MiniGame_SortSize_KW2)

static constexpr const char* kRequest = "fx_tx_help_zubi_to_harvest";

// ---- the game

Routine MiniGame_SortSize_KW2::StartGame() {
  SizeBoxes();
  SC_ItemVehicle->Init();
  SC_ItemVehicle->CallBack.Add(this, [this](std::string message) {
    if (message != Told::kOut) return;
    for (auto& box : arrayBoxes) box->ResetContent();
  });
  co_await Seconds(0.1f);
  co_await ShowTitle(1.8f);
  co_await Pause(0.7f);
  DriveAcross();
  co_await Pause(2.85f);
  SC_ItemVehicle->MoveIn(ScreenEdge());
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect(kRequest);
  co_await Pause(2.4f);
  CreateLevel();
  SC_ProgressIndicator->SetTotalCount(static_cast<int>(_rounds), true);
  co_await DelayGrow(0);
  co_await Pause(1.5f);
  SayOnce("fx_tx_sort_by_size");
}

void MiniGame_SortSize_KW2::DriveAcross() {
  constexpr float tractorLength = 7;
  ManagerSounds::PlayBackground("fx_traktor2", 0.1f);
  SC_OpeningVehicle->SetActive(true);
  SC_OpeningVehicle->Moveing(true);
  PS_SmokeFromBack->Play();
  Tween::MoveX(SC_OpeningVehicle, -ScreenEdge() - tractorLength, 2.5f)
      .SetFrom(ScreenEdge())
      .SetEase(Ease::Linear)
      .OnComplete(this, [this] { SC_OpeningVehicle->SetActive(false); });
  After(2, [this] {
    PS_SmokeFromBack->Stop(true);
    ManagerSounds::StopSound("fx_traktor2", 0.3f);
  });
}

void MiniGame_SortSize_KW2::Reward(bool isLastRound) {
  MiniGame_SortSize::Reward(isLastRound);
  After(0.28f, [this, isLastRound] {
    ManagerSounds::PlayEffect("fx_successhigh1");
    SC_ParticleDone->Play();
    if (!isLastRound) SC_ItemVehicle->MoveOut(ScreenEdge());
  });
}

Routine MiniGame_SortSize_KW2::DelayTryNext() {
  co_await Pause(2.62f);
  SC_ItemVehicle->MoveIn(ScreenEdge());
  CreateLevel();
  co_await DelayGrow(1.3f);
}

// ---- the tractor

void ItemVehicle_SortSize::Init() {
  _parkingX = Position().x;
  SetActive(false);
}

void ItemVehicle_SortSize::MoveIn(float screenEdge) {
  Tween::KillTarget(transform, true);  // a slow one is still leaving
  SetActive(true);
  Moveing(true);
  ManagerSounds::StopSound("fx_traktor1", 0.4f);
  ManagerSounds::PlayBackground("fx_traktor2", 0.2f);
  ManagerTime::Delay(timeMoveIn - 1.5f, {this, [this] { Greet(); }});
  Tween::MoveX(this, _parkingX, timeMoveIn).SetFrom(-screenEdge).SetEase(Ease::OutCubic).OnComplete(this, [this] {
    Moveing(false);
    ManagerSounds::StopSound("fx_traktor2");
    CallBack.Raise(Told::kIn);
  });
}

void ItemVehicle_SortSize::Greet() {
  AN_Char->Say(ManagerSounds::PlayEffect("fx_image_giraffe"));
  AN_Char->Play("smile");
}

void ItemVehicle_SortSize::MoveOut(float screenEdge) {
  constexpr float wellOutOfSight = 30;
  Tween::KillTarget(transform, true);  // a quick child fills the crates before it has parked
  ManagerSounds::PlayBackground("fx_traktor1", 0.1f);
  Moveing(true);
  Tween::MoveX(this, screenEdge + wellOutOfSight, timeMoveOut).SetEase(Ease::Linear).OnComplete(this, [this] {
    Moveing(false);
    ManagerSounds::StopSound("fx_traktor1", 0.4f);
    CallBack.Raise(Told::kOut);
  });
}

void ItemVehicle_SortSize::Moveing(bool bl) {
  for (auto& box : arrayBoxes) box->Moveing(bl);
  for (auto& wheel : arrayWheels) wheel->Moving(bl);
}

// ---- a crate

void ItemBox_SortSize_KW2::Touching() {
  if (std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect("fx_pop1");
  Tween::KillTarget(SR_Light);
  Tween::Fade(SR_Light, 1, 0.12f);
}

void ItemBox_SortSize_KW2::TouchingOut(bool) {
  _touching = false;
  Tween::KillTarget(SR_Light);
  Tween::Fade(SR_Light, 0, 0.12f);
}

void ItemBox_SortSize_KW2::Take(const Ref<ItemDrag>& product) {
  ManagerSounds::PlayEffect("fx_page16");
  ItemBox_SortSize::Take(product);
}

}  // namespace lumo::DragPlace
