#include "toolkit/minigame/round_game.h"

namespace lumo {

REGISTER_TYPE(Product)

// ---- the game

void RoundGame::StartUp() {
  SC_ChildHelper->CallBackHelpNeeded.Set(this, [this] { ShowHint(); });
  for (auto& product : _products) product->Init();
  for (auto& place : _places) {
    place->Init();
    place->CallBack.Add(this, [this](std::string message, Ref<ItemPlaceBase> reporter) {
      if (message == Told::kFinished || message == Told::kAdded) PlaceFinished(reporter);
    });
  }
  if (SC_ProgressIndicator) SC_ProgressIndicator->SetActive(false);
  childHelper->Playing();
  if (!backMusic.empty()) ManagerSounds::PlayBackground(backMusic);
}

Routine RoundGame::Say(std::string line) {
  Ref<ItemAudioSource> voice = ManagerSounds::PlayEffect(line);
  co_await Pause(voice ? voice->SecondsLeft() : 0);
}

Routine RoundGame::ShowTitle(float shownFor) {
  Ref<ItemAudioSource> voice = audioGameTitle.empty() ? nullptr : ManagerSounds::PlayEffect(audioGameTitle);
  SC_TextTitle->Show("", true);
  co_await Pause(std::max(shownFor, voice ? voice->SecondsLeft() : 0));
  SC_TextTitle->Burst();
}

Routine Pause(float seconds) {
  co_await Seconds(seconds);
  if (!MiniGameBase::childHelper->ShownHint()) MiniGameBase::childHelper->Playing();  // else the child has asked for it
}

void RoundGame::After(float seconds, std::function<void()> action) {
  ManagerTime::Delay(seconds, {this, std::move(action)});
}

void RoundGame::PraiseRound() {
  SC_ProgressIndicator->AddPoint();
  PlayGoodJob();
}

void RoundGame::Win() { CelebrateWin(SC_ProgressIndicator, SC_ParticleDone); }

void RoundGame::WinWithPraise() {
  PlayGoodJob();
  End(SC_ProgressIndicator);
}

Ref<ItemPlaceBase> RoundGame::PlaceOf(const Ref<ItemDrag>& product) const {
  for (auto& place : _places)
    if (place->placeID == product->objectID && place->object->IsActiveInHierarchy()) return place;
  return nullptr;
}

// A thumb only rests on it, or slips.
static bool IsCarried(const Ref<ItemDrag>& product) {
  constexpr float slip = 1;
  return product->state == ItemDrag::kDragged && Distance(product->takenAt, Vec2(product->Position())) > slip;
}

// What the child carries about, for it hasn't found its place yet; or else one that lies ready.
Ref<ItemDrag> RoundGame::ProductToShow() const {
  std::vector<Ref<ItemDrag>> ready = _products;
  std::erase_if(ready, [this](auto& product) { return !PlaceOf(product); });
  if (auto carried = std::ranges::find_if(ready, IsCarried); carried != ready.end()) return *carried;
  std::erase_if(ready, [](auto& product) { return product->state != ItemDrag::kReady; });
  if (ready.empty()) return nullptr;
  if (_hintOrder == HintOrder::FirstProduct) return ready.front();
  if (_hintOrder == HintOrder::LastProduct) return ready.back();
  return std::ranges::min(ready, {}, [this](auto& product) { return std::ranges::find(_places, PlaceOf(product)); });
}

void RoundGame::ShowHint() {
  Ref<ItemDrag> product = _itemDragForHelp ? _itemDragForHelp : ProductToShow();
  Ref<ItemPlaceBase> place = product ? PlaceOf(product) : nullptr;
  if (!place) {
    _itemDragForHelp = nullptr;  // nobody wants it; the next hint is about another
    return childHelper->Playing();
  }
  childHelper->PointTheWay(Vec3(product->HelpPoint()), [place] { return Vec3(place->HelpPoint()); });
}

// ---- a product

void Product::Init() {
  SetDefaultPoint();
  defaultScale = transform->LocalScale().y;
}

void Product::Grow(float time, Ease ease) {
  Tween::KillTarget(this);
  ItemDrag::ToBack(false);
  SetActive(true);
  SetSortingOrder(_manner.restOrder);
  transform->SetLocalScale(0);
  Tween::Scale(this, defaultScale, time).SetEase(ease).OnComplete(this, [this] { ArrivedHome(); });
}

void Product::TouchDown() {
  if (!_manner.pickUpSound.empty()) ManagerSounds::PlayEffect(_manner.pickUpSound);
  if (_manner.sparkle != Sparkle::None) ManagerSounds::PlayBackground(kDragSfx);
  SetCarried(true);
  Tween::KillTarget(this);
  StopIdling();
  Tween::Scale(this, defaultScale * _autoScaleValue, _autoScaleTime);
}

void Product::LeaveHand() {
  if (_manner.sparkle == Sparkle::InHand) ManagerSounds::StopSound(kDragSfx);
  Tween::KillTarget(this);
  Tween::Scale(this, defaultScale, _autoScaleTime);
}

void Product::CheckConditions() {
  LeaveHand();
  bool isPlaceBusy = JudgeDrop() && state == kReleased;
  if (!isPlaceBusy) return;
  SetState(kRejected);
  HopHome();
}

void Product::ShakeAndBack() {
  if (_manner.saysTryAgain != TryAgain::Never) PlayTryAgain();
  GoHome({.shake = _manner.shake,
          .jump = _manner.jumpAfterShake,
          .tinted = _manner.flashesRed,
          .height = _manner.jumpHeight});
}

void Product::StopMoving() {
  if (state == kDragged) {
    ManagerSounds::StopSound(kDragSfx);
    MiniGameBase::TouchUpSimpleProduct();
  }
  Tween::KillTarget(this);
  SetCarried(false);
}

void Product::ToBack(bool anim) {
  if (!anim) {
    StopMoving();
    return ItemDrag::ToBack(false);
  }
  if (_manner.saysTryAgain == TryAgain::Always) PlayTryAgain();
  HopHome();
}

void Product::HopHome() {
  GoHome({.shake = 0, .pause = 0, .jump = _manner.plainJump, .tinted = false, .height = _manner.jumpHeight});
}

void Product::ArrivedHome() {
  if (_manner.sparkle == Sparkle::UntilHome) ManagerSounds::StopSound(kDragSfx);
  SetCarried(false);
  SetState(kReady);
  StartIdling();
}

void Product::SetCarried(bool carried) { SetSortingOrder(carried ? _manner.heldOrder : _manner.restOrder); }

void Product::SetSortingOrder(int orderId) {
  if (SG) return ItemDrag::SetSortingOrder(orderId);
  SR_Body->order = orderId;
}

void Product::FloatInAir(float height) {
  constexpr float drift = 0.035f;
  Vec3 home = transform->LocalPosition();
  Tween::MoveLocalX(this, home.x - drift, 0.55f).OnComplete(this, [this, home] {
    Tween::MoveLocalX(this, home.x + drift, 1.1f).SetEase(Ease::InOutQuad).SetLoops(-1, LoopType::Yoyo);
  });
  Tween::MoveLocalY(this, home.y + height, 0.7f).OnComplete(this, [this, home, height] {
    Tween::MoveLocalY(this, home.y - height, 1.4f).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
  });
}

void EatUp(const Ref<Transform>& food) {
  constexpr int bites = 3;
  Vec3 whole = food->LocalScale();
  Sequence meal;
  meal.SetTarget(food);
  for (int left = bites - 1; left >= 0; --left)
    meal.AppendInterval(0.2f).Append(Tween::Scale(food, whole * (static_cast<float>(left) / bites), 0.1f));
}

void Wobble(const Ref<Transform>& thing, float degrees) {
  Tween::RotateLocal(thing, {0, 0, degrees}, 0.3f).SetEase(Ease::Linear).OnComplete(&*thing, [thing, degrees] {
    Tween::RotateLocal(thing, {0, 0, -degrees}, 0.6f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
}

}  // namespace lumo
