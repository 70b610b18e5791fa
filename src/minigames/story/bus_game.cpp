#include "minigames/story/bus_game.h"

#include <set>

namespace lumo::Story {

REGISTER_TYPE(ItemProduct_Bus)
REGISTER_TYPE(ItemBus_Bus)
REGISTER_TYPE(ItemExtraVehicle_Bus)
REGISTER_TYPE(MiniGame_Bus)

static constexpr int kLevelsWithNewChildren = 5, kStars = 6;
static constexpr int kSeatedOrder = 8;  // behind the bus's side
static constexpr const char* kInstruction = "fx_tx_bus_who_wears_its_colour";

// ---- the game

void MiniGame_Bus::OnFirstFrame() {
  StartUp(arrayItemChars, std::array{SC_Bus});
  SC_Bus->CallBack.Add(this, &MiniGame_Bus::BusSays);
  StartRoutine(PlayLevel(0.9f));
}

Routine MiniGame_Bus::PlayLevel(float delay) {
  bool isFirst = ++_levelIndex == 1;
  std::vector<Ref<ItemProduct_Bus>> comers = ChooseComers();
  co_await Pause(delay);
  if (isFirst) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    SC_ProgressIndicator->SetTotalCount(kStars, true);
  }
  co_await Seconds(isFirst ? 0.9f : 0.3f);
  for (auto& child : comers) {
    child->Appear();
    co_await Seconds(0.3f);
  }
  co_await Pause(0.62f);
  std::string color = RandomElement(Waiting())->objectID;
  SC_Bus->MoveIn(*std::ranges::find(arrayDataBus, color, &DataColor::colorID));
  if (!isFirst) co_return;
  co_await Seconds(2.2f);
  if (SC_Bus->IsEmpty()) ManagerSounds::PlayEffect(kInstruction);
}

// One for each empty stop. They and the bus come in a moment.
std::vector<Ref<ItemProduct_Bus>> MiniGame_Bus::ChooseComers() {
  std::vector<Ref<ItemProduct_Bus>> comers;
  auto empty = static_cast<int>(arrayPlaces.size() - Waiting().size());
  for (auto& stop : arrayPlaces) {
    if (stop.itemProduct || _levelIndex > kLevelsWithNewChildren) continue;
    comers.push_back(stop.itemProduct = ChooseComer(--empty));
    stop.itemProduct->SetDefaultPosition(stop.TR_Point->LocalPosition());
  }
  return comers;
}

// By chance. The last to come see to it that those who wait then wear as many colours as there are stars to be won.
Ref<ItemProduct_Bus> MiniGame_Bus::ChooseComer(int toFollow) {
  constexpr int colorsAtTheEnd = kStars - kLevelsWithNewChildren + 1;
  std::set<std::string> colors;
  for (auto& child : Waiting()) colors.insert(child->objectID);
  std::vector<Ref<ItemProduct_Bus>> fitting = arrayItemChars;
  if (_levelIndex == kLevelsWithNewChildren) {
    std::erase_if(fitting, [&](auto& child) {
      const int worn = static_cast<int>(colors.size()) + !colors.contains(child->objectID);
      return worn > colorsAtTheEnd || worn + toFollow < colorsAtTheEnd;
    });
  }
  Ref<ItemProduct_Bus> comer = RandomElement(fitting);
  std::erase(arrayItemChars, comer);
  return comer;
}

std::vector<Ref<ItemProduct_Bus>> MiniGame_Bus::Waiting() const {
  std::vector<Ref<ItemProduct_Bus>> waiting;
  for (auto& stop : arrayPlaces)
    if (stop.itemProduct) waiting.push_back(stop.itemProduct);
  return waiting;
}

Ref<ItemProduct_Bus> MiniGame_Bus::NextPassenger() const {
  for (auto& child : Waiting())
    if (child->objectID == SC_Bus->placeID) return child;
  return nullptr;
}

void MiniGame_Bus::BusSays(std::string message, Ref<ItemPlaceBase>) {
  if (message == Told::kAdded) return Boarded();
  SC_ItemExtraVehicle->MoveIn();
  StartRoutine(PlayLevel(1.1f));
}

void MiniGame_Bus::Boarded() {
  for (auto& stop : arrayPlaces)
    if (stop.itemProduct && stop.itemProduct->state == ItemDrag::kTaken)
      arrayItemChars.push_back(std::exchange(stop.itemProduct, nullptr));
  bool isLeavingAlready = SC_Bus->placeID.empty();  // the last two landed together
  if (isLeavingAlready || NextPassenger()) return;
  SC_Bus->placeID.clear();
  SC_ProgressIndicator->AddPoint();
  StartRoutine(Depart());
}

Routine MiniGame_Bus::Depart() {
  const bool isLast = Waiting().empty();
  const double leaves = Time::Now() + (isLast ? 0.65 : 1.85);
  auto isHeld = [](auto& child) { return child->state == ItemDrag::kDragged; };
  // Who goes on at once is praised first, for soon it may be wrong.
  co_await Until([&] { return Time::Now() >= leaves || std::ranges::any_of(Waiting(), isHeld); });
  PlayGoodJob();
  co_await Until([&] { return Time::Now() >= leaves; });
  childHelper->Playing();
  if (!isLast) co_return SC_Bus->MoveOut();
  co_await Seconds(0.9f);
  End(SC_ProgressIndicator);
}

void MiniGame_Bus::ShowHint() {
  childHelper->question = kInstruction;  // a quick child hasn't heard it yet
  Ref<ItemProduct_Bus> child = NextPassenger();
  if (!child || child->state == ItemDrag::kTaken) return childHelper->Playing();
  childHelper->Activate(child->Position() + Vec3{0, 1.4f}, SC_Bus->Position() + Vec3{0, 2.5f});
}

// ---- the bus

void ItemBus_Bus::Hop(float power, float seconds, int times) {
  Tween::KillTarget(TR_Content);
  TR_Content->SetLocalPosition(Vec3{});
  if (times != 0) Tween::JumpLocal(TR_Content, {}, {.power = power, .duration = seconds}).SetLoops(times);
}

void ItemBus_Bus::MoveIn(const DataColor& dataBus) {
  constexpr float outside = 24;
  ManagerSounds::PlayBackground("fx_engine1", 0.3f, 0, 0.3f);
  SR_Body->color = dataBus.color;
  SetActive(true);
  SetPosition(_defaultPoint + Vec3{outside, 0});
  Hop(0.4f, 0.8f, -1);
  Tween::MoveX(this, _defaultPoint.x, 0.9f).OnComplete(this, [this, id = dataBus.colorID] { Arrive(id); });
}

void ItemBus_Bus::Arrive(const std::string& colorID) {
  placeID = colorID;
  Tween::ScaleX(this, 0.9f, 0.13f).SetLoops(2, LoopType::Yoyo);
  ManagerSounds::StopSound("fx_engine1", 0.2f);
  ManagerSounds::PlayEffect("fx_tx_" + colorID);
  ManagerSounds::PlayEffect("fx_horn1", 0, 0.7f);
  MiniGameBase::childHelper->Playing();
}

void ItemBus_Bus::Take(const Ref<ItemDrag>& product) {
  std::vector<DataPoint*> free;
  for (auto& seat : arrayDataPoint)
    if (!seat.reffProduct) free.push_back(&seat);
  if (free.empty()) return;
  DataPoint* seat = Utils::GetRandomBoolean() ? free.front() : free.back();
  Ref<ItemProduct_Bus> child = seat->reffProduct = product->Get<ItemProduct_Bus>();
  ManagerSounds::PlayEffect("fx_successhigh1");
  ManagerTime::Delay(0.4f, {this, [child] { child->SetSortingOrder(kSeatedOrder); }});
  child->JumpInto(TR_Content, seat->TR_Point->LocalPosition()).OnComplete(this, [this, child] {
    child->figure->Play("wave");
    child->figure->Say(ManagerSounds::PlayEffect(child->voiceThanks));
    CallBack.Raise(Told::kAdded, this);
  });
  ManagerTime::Delay(1.3f, {this, [this, seat] {
                              seat->PS->Play();
                              ManagerSounds::PlayEffect("fx_piu1");
                              if (!PS_Trail->isPlaying) Hop(1, 0.2f, 1);
                            }});
}

void ItemBus_Bus::MoveOut() {
  ManagerSounds::PlayBackground("fx_engine1", 0.3f, 0, 0.3f);
  Hop(1.5f, 0.3f, -1);
  PS_Trail->Play();
  Sequence boing;
  boing.AppendCallback(this, [] { ManagerSounds::PlayEffect("fx_trampoline1"); }).AppendInterval(0.3f);
  boing.SetLoops(-1).SetTarget(this);
  Tween::MoveX(this, _defaultPoint.x - 28, 2.3f).OnComplete(this, &ItemBus_Bus::Gone);
}

void ItemBus_Bus::Gone() {
  ManagerSounds::StopSound("fx_engine1", 0.2f);
  Hop(0, 0, 0);
  Tween::KillTarget(this);
  PS_Trail->Stop(false);
  for (auto& seat : arrayDataPoint)
    if (auto child = std::exchange(seat.reffProduct, nullptr)) child->ToBack(false);
  SetActive(false);
  SetPosition(_defaultPoint);
  CallBack.Raise(Told::kOut, this);
}

bool ItemBus_Bus::IsEmpty() const {
  return std::ranges::none_of(arrayDataPoint, [](auto& seat) { return static_cast<bool>(seat.reffProduct); });
}

// Only a bus that waits, and is still empty, swells: its tweens are those of its drive otherwise.
void ItemBus_Bus::Touching() {
  if (IsEmpty() && !placeID.empty()) ItemPlaceBase::Touching();
}

void ItemBus_Bus::TouchingOut(bool anim) {
  if (!std::exchange(_touching, false)) return;
  Tween::Scale(this, 1.0f, anim ? 0.1f : 0);
}

// ---- a child, and the car

void ItemProduct_Bus::Appear() {
  figure->SetActive(true);
  Grow();
  Particle_Splash->Play();
  ManagerSounds::PlayEffect("fx_successhigh2");
  figure->Play("wave");
}

void ItemProduct_Bus::Hide(bool anim) {
  if (!anim) return Cargo::Hide(false);
  ManagerSounds::PlayEffect("fx_smoke1");
  if (PE_Smoke) PE_Smoke->Play();
  figure->SetActive(false);
}

void ItemProduct_Bus::TouchDown() {
  Cargo::TouchDown();
  figure->SetAttachment("shadow", "none");
  figure->Play("surprised");
}

void ItemProduct_Bus::ShakeAndBack() {
  Cargo::ShakeAndBack();
  figure->Play("no");
}

void ItemProduct_Bus::ToBack(bool anim) {
  Cargo::ToBack(anim);
  if (anim) ManagerTime::Delay(0.08f, {this, [this] { Particle_Splash->Play(); }});
}

void ItemExtraVehicle_Bus::MoveIn() {
  constexpr float outside = 22;
  auto side = static_cast<float>(Utils::RandomDirection());
  SetActive(true);
  transform->SetLocalScale(Vec3{side, 1, 1});
  ManagerSounds::PlayEffect("fx_carpass", 0, 0.13f);
  Tween::MoveX(this, -side * outside, 1.3f).SetFrom(side * outside).OnComplete(this, [this] { SetActive(false); });
}

}  // namespace lumo::Story
