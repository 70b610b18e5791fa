#include "minigames/dragplace/box_colors_editions.h"

namespace lumo::DragPlace {

REGISTER_TYPE(MiniGame_BoxColors_KW1)
REGISTER_TYPE(MiniGame_BoxColors1)
REGISTER_TYPE(ItemProduct_BoxColors_KW2)
REGISTER_TYPE(ItemBox_BoxColors_KW2)
REGISTER_TYPE(MiniGame_BoxColors_KW2)

static constexpr size_t kSlots = 3;
static constexpr int kInBox = 11;  // drawing order
static constexpr const char* kInstruction = "fx_tx_sort_by_colors";

// ---- flower pots

void MiniGame_BoxColors_KW1::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayBoxes);
  CreateLevel();
  StartRoutine(DelayGrow(1));
}

void MiniGame_BoxColors_KW1::Reward(bool isLastRound) {
  SC_ProgressIndicator->AddPoint();
  StartRoutine(WaterTheRow());
  if (isLastRound) Win();
}

// It is done before the pots leave.
Routine MiniGame_BoxColors_KW1::WaterTheRow() {
  constexpr Vec3 overPot{2.4f, 4.6f};
  constexpr float way = 0.2f, pouring = 0.22f;
  TR_Can->SetPosition(arrayBoxes.front()->Position() + overPot);
  ManagerSounds::PlayEffect("fx_pourwater");
  PopUp(TR_Can, way);
  for (auto& pot : arrayBoxes) {
    co_await Tween::Move(TR_Can, pot->Position() + overPot, way);
    PS_Water->Play();
    Ref<ItemDrag> flower = pot->currentItemProduct;
    Tween::Scale(flower, flower->defaultScale * 1.35f, 0.4f).SetEase(Ease::OutBack);
    Tween::MoveY(flower, flower->Position().y + 0.5f, 0.4f).SetEase(Ease::OutBack);
    co_await Seconds(pouring);
  }
  PopAway(TR_Can, way);
}

// ---- toy chests

void MiniGame_BoxColors1::OnFirstFrame() {
  for (size_t k = 0; k < kSlots; ++k) {
    _arrayBoxPositions.push_back(arrayProductRows.at(k).itemBox->Position());
    _arrayProductPositions.push_back(arrayProductRows[0].arrayProducts.at(k)->Position());
  }
  for (auto& row : arrayProductRows) {
    row.itemBox->SetActive(false);
    arrayBoxes.push_back(row.itemBox);
    for (auto& toy : row.arrayProducts) {
      toy->objectID = row.itemBox->placeID;
      arrayItemProducts.push_back(toy);
    }
  }
  StartUp(arrayItemProducts, arrayBoxes);
  CreateLevel();
  StartRoutine(Introduce());
}

Routine MiniGame_BoxColors1::Introduce() {
  co_await Seconds(0.1f);
  co_await ShowTitle(1.8f);
  co_await DelayGrow(1);
}

void MiniGame_BoxColors1::CreateLevel() {
  for (auto& box : arrayBoxes) box->SetActive(false);
  arrayBoxes.clear();
  arrayItemProducts.clear();
  Shuffle(arrayProductRows);
  for (size_t k = 0; k < kSlots; ++k) {
    const DataToyColors& row = arrayProductRows[k];
    row.itemBox->SetData(_arrayBoxPositions[k]);
    arrayBoxes.push_back(row.itemBox);
    arrayItemProducts.push_back(RandomElement(row.arrayProducts));
  }
  const auto sorted = arrayItemProducts;
  Shuffle(arrayItemProducts);
  if (arrayItemProducts == sorted) std::ranges::rotate(arrayItemProducts, arrayItemProducts.begin() + 1);
  for (size_t k = 0; k < kSlots; ++k) arrayItemProducts[k]->SetData(_arrayProductPositions[k]);
}

void MiniGame_BoxColors1::Reward(bool isLastRound) {
  MiniGame_BoxColors::Reward(isLastRound);
  if (TR_Cat) StartRoutine(LookOut());
}

// All is tidied up, and a cat looks over the lid of the chest with the smallest toy. For the party it stays.
Routine MiniGame_BoxColors1::LookOut() {
  constexpr float rise = 3.1f;
  co_await Seconds(0.45f);
  auto toyHeight = [](auto& box) { return box->currentItemProduct->SR_Body->WorldBounds().height; };
  TR_Cat->SetPosition((*std::ranges::min_element(arrayBoxes, {}, toyHeight))->Position());
  TR_Cat->SetActive(true);
  ManagerSounds::PlayEffect("fx_miau");
  co_await Tween::MoveY(TR_Cat, TR_Cat->Position().y + rise, 0.2f).SetEase(Ease::OutBack);
  if (_levelIndex == kRounds) co_return;
  co_await Seconds(0.65f);
  co_await Tween::MoveY(TR_Cat, TR_Cat->Position().y - rise, 0.12f);
  TR_Cat->SetActive(false);
}

Routine MiniGame_BoxColors1::DelayGrow(float delay) {
  bool isFirst = _levelIndex == 0;
  co_await ShowBoxes(delay);
  if (isFirst) co_await Pause(0.3f);
  for (auto& toy : std::vector(arrayItemProducts)) {
    toy->Appear();
    co_await Pause(TimeToLookAt(*toy));
  }
  co_await Pause(_pauseBeforeInstruction);
  if (!isFirst || _alreadyClicked) co_return;
  SayOnce(kInstruction);
}

// Who has begun needs no instruction any more.
void MiniGame_BoxColors1::TouchDownProductDetails(Vec2) {
  _alreadyClicked = true;
  ManagerSounds::StopSound(kInstruction);
}

// ---- toys at night

float MiniGame_BoxColors_KW2::TimeToLookAt(const ItemProduct_BoxColors& toy) const {
  return 0.7f * dynamic_cast<const ItemProduct_BoxColors_KW2&>(toy).nameSeconds;
}

void ItemProduct_BoxColors_KW2::Init() {
  ItemProduct_BoxColors::Init();
  defaultScale = 1;
}

void ItemProduct_BoxColors_KW2::Appear() {
  ManagerSounds::PlayEffect("fx_pop1");
  Grow();
  colliderProduct->SetEnabled(true);
  Ref<ItemAudioSource> voice = ManagerSounds::PlayEffect(soundName);
  nameSeconds = voice ? voice->SecondsLeft() : 0;
}

void ItemBox_BoxColors_KW2::Touching() {
  if (std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect("fx_pop1");
  Tween::KillTarget(transform);
  Tween::KillTarget(SR_Glow);
  Tween::Scale(this, 1.2f, 0.1f);
  Tween::Fade(SR_Glow, 1, 0.1f);
}

void ItemBox_BoxColors_KW2::TouchingOut(bool anim) {
  ItemPlaceBase::TouchingOut(anim);
  Tween::KillTarget(SR_Glow);
  Tween::Fade(SR_Glow, 0, 0.1f);
}

void ItemBox_BoxColors_KW2::Take(const Ref<ItemDrag>& product) {
  if (!Accept(product)) return;
  ManagerSounds::PlayEffect(soundColor);
  ManagerTime::Delay(0.2f, {this, [product] {
                              ManagerSounds::PlayEffect("fx_successhigh2");
                              product->SetSortingOrder(kInBox);
                            }});
  product->transform->SetParent(TR_Content);
  product->colliderProduct->SetEnabled(false);
  Tween::JumpLocal(product, TR_Point->LocalPosition(), {.power = 4, .duration = 0.3f}).OnComplete(this, [this] {
    Win();
  });
}

}  // namespace lumo::DragPlace
