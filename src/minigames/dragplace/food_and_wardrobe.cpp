#include "minigames/dragplace/food_and_wardrobe.h"

#include <ranges>

#include "framework/ui/utils.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_SortFoodAndWardrobe)
REGISTER_TYPE(Container_SortFoodAndWardrobe)
REGISTER_TYPE(MiniGame_SortFoodAndWardrobe)

static constexpr const char* kQuestion = "fx_tx_is_it_food_or_clothes";

static std::string KindOf(const DataSpriteSound& thing) {
  const std::string& name = thing.sprite->name;
  size_t kind = name.find('_') + 1;
  return name.substr(kind, name.find('_', kind) - kind);
}

// ---- the game

void MiniGame_SortFoodAndWardrobe::OnFirstFrame() {
  StartUp(std::vector{currentProduct}, arrayContainers);
  FillTheBasket();
  StartRoutine(DelayStartGame());
}

// As many things of each kind as there is room for, others in each play.
void MiniGame_SortFoodAndWardrobe::FillTheBasket() {
  Shuffle(arraySpritesData);
  for (auto& container : arrayContainers) {
    int room = static_cast<int>(container->arrayStock.size());
    std::erase_if(arraySpritesData, [&](auto& thing) { return KindOf(thing) == container->placeID && room-- <= 0; });
  }
}

Routine MiniGame_SortFoodAndWardrobe::DelayStartGame() {
  co_await Seconds(0.1f);
  co_await ShowTitle(1.8f);
  co_await Seconds(0.6f);
  for (auto& container : arrayContainers) {
    container->Activate();
    co_await Pause(0.8f);
  }
  StartRoutine(DelayTryNext(0.6f));
  co_await Seconds(2);
  if (!_alreadyClicked) ManagerSounds::PlayEffect(kQuestion);
}

Routine MiniGame_SortFoodAndWardrobe::DelayTryNext(float time) {
  co_await Pause(time);
  currentProduct->Appear(arraySpritesData.back());
  arraySpritesData.pop_back();
  SC_ParticleSmoke->Play();
}

void MiniGame_SortFoodAndWardrobe::PlaceFinished(const Ref<ItemPlaceBase>& place) {
  Ref<Container_SortFoodAndWardrobe> container = place->Get<Container_SortFoodAndWardrobe>();
  container->SC_ProgressIndicator->AddPoint();
  bool isFood = container->placeID == "food", isFull = container->SC_ProgressIndicator->Win();
  if (isFood) Eat(container->Latest()->name);
  if (!isFood && isFull) child->SetSkin("");  // the pyjamas
  if (!isFood) child->Play(isFull ? "happy" : "clap");
  if (!isFull) return GoOn(0.72f);
  container->Win();
  if (!arraySpritesData.empty()) return After(1, [this] { GoOn(0.2f); });
  After(1.2f, [this] {
    ManagerSounds::PlayEffect("fx_children_chear2", 0, 0.2f);
    Dance();
    Win();
  });
}

// She gets up, and whoever lived in the fridge and in the wardrobe comes out to her.
void MiniGame_SortFoodAndWardrobe::Dance() {
  constexpr float party = 8, ground = -7.2f, beside = 3.6f, growth = 1.5f, leap = 0.6f;
  constexpr int inFront = 40;
  Tween::Scale(basket, 0.0f, leap);  // or she would wear it
  child->order = inFront;
  child->SetPose("");
  child->PlayFor("happy", party);
  Tween::Jump(child, {0, ground}, {.power = 1, .duration = leap});
  for (auto& container : arrayContainers) {
    PopAway(container->SC_ProgressIndicator);
    const Ref<Puppet>& lodger = container->lodger;
    lodger->order = inFront;
    lodger->PlayFor("happy", party);
    Tween::Jump(lodger, {std::copysign(beside, container->Position().x), ground}, {.power = 2, .duration = leap});
    Tween::Scale(lodger, lodger->transform->LocalScale() * growth, leap);
  }
}

void MiniGame_SortFoodAndWardrobe::Eat(const std::string& food) {
  child->SetAttachment("heldR", food);
  child->Play("eat", {this, [this] { child->SetAttachment("heldR", ""); }});
  ManagerSounds::PlayEffect("fx_eat1", 0, 0.3f);
}

void MiniGame_SortFoodAndWardrobe::GoOn(float time) {
  if (_countCorrects++ % 2 == 0) After(0.1f, [] { PlayGoodJob(); });
  StartRoutine(DelayTryNext(time));
}

void MiniGame_SortFoodAndWardrobe::TouchDownProductDetails(Vec2 point) {
  child->LookAt(point);
  _alreadyClicked = true;
  ManagerSounds::StopSound(kQuestion);
}

void MiniGame_SortFoodAndWardrobe::TouchUpProductDetails(const Ref<ItemDrag>& itemDrag) {
  ManagerSounds::PlayEffect(itemDrag->objectID == "food" ? "fx_tx_food_goes_to_the_fridge"
                                                         : "fx_tx_clothes_go_to_the_wardrobe");
}

// ---- a thing

void ItemProduct_SortFoodAndWardrobe::Appear(const DataSpriteSound& data) {
  objectID = KindOf(data);
  SR_Body->sprite = data.sprite;
  Grow();
  ManagerSounds::PlayEffect("fx_smoke1");
  ManagerSounds::PlayEffect(data.sound, 0, 0.5f);
}

void ItemProduct_SortFoodAndWardrobe::ShakeAndBack() {
  Product::ShakeAndBack();
  MiniGameBase::Instance()->TouchUpProductDetails(this);
}

// ---- the fridge and the wardrobe

void Container_SortFoodAndWardrobe::Activate() {
  animatorContainer->SetActive(true);
  animatorContainer->SetTrigger("Show");
  SC_ProgressIndicator->SetActive(true);
  SetOpen(false);
}

// It stays open for what is held before it.
void Container_SortFoodAndWardrobe::SetOpen(bool isOpen) {
  _isOpen = isOpen;
  GO_DoorClosed->SetActive(!isOpen && !_touching);
  GO_DoorOppened->SetActive(isOpen || _touching);
}

void Container_SortFoodAndWardrobe::Touching() {
  if (!GO_DoorOppened->IsActive()) ManagerSounds::PlayEffect("fx_dooropen");
  _touching = true;
  SetOpen(_isOpen);
}

void Container_SortFoodAndWardrobe::TouchingOut(bool) {
  _touching = false;
  SetOpen(_isOpen);
}

void Container_SortFoodAndWardrobe::Take(const Ref<ItemDrag>& product) { StartRoutine(PutAway(product)); }

Routine Container_SortFoodAndWardrobe::PutAway(Ref<ItemDrag> product) {
  product->SetState(ItemDrag::kTaken);
  SetOpen(true);
  animatorContainer->SetTrigger("Jump");
  Tween::KillTarget(product);
  Tween::Jump(product, TR_Point->Position(), {.power = 2, .duration = 0.2f});
  co_await Tween::Scale(product, 0.7f, 0.4f);
  _latest = product->SR_Body->sprite;
  RoomFor(_latest)->sprite = _latest;
  ++_stored;
  SetOpen(false);
  product->ToBack(false);
  co_await Seconds(0.11f);
  SC_ParticleCorrect->Play();
  ManagerSounds::PlayEffect("fx_successhigh2");
  CallBack.Raise(Told::kFinished, this);
  if (_stored == (arrayStock.size() + 1) / 2) StartRoutine(ShowLodger());
}

Ref<SpriteRenderer> Container_SortFoodAndWardrobe::RoomFor(const Ref<Sprite>& thing) const {
  auto isFree = [](auto& room) { return !room->sprite; };
  if (!Utils::Contains(standing, thing)) return *std::ranges::find_if(arrayStock, isFree);
  return *std::ranges::find_if(arrayStock | std::views::reverse, isFree);
}

Routine Container_SortFoodAndWardrobe::ShowLodger() {
  co_await Seconds(0.3f);
  ManagerSounds::PlayEffect("fx_dooropen");
  SetOpen(true);
  lodger->SetActive(true);
  lodger->Play("happy");
  ManagerSounds::PlayEffect(lodger->skin, 0, 0.3f);
  co_await Seconds(1.8f);
  if (_stored < arrayStock.size()) SetOpen(false);
}

void Container_SortFoodAndWardrobe::Win() {
  ManagerSounds::PlayEffect("fx_correct7");
  animatorContainer->SetTrigger("Win");
  SetOpen(true);  // all that it holds now
}

}  // namespace lumo::DragPlace
