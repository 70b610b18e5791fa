#include "minigames/dragplace/sort_size.h"

#include <array>

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_SortSize)
REGISTER_TYPE(ItemProduct_SortSize_KW1)
REGISTER_TYPE(ItemBox_SortSize)
REGISTER_TYPE(MiniGame_SortSize)
REGISTER_TYPE(MiniGame_SortSize_KW1)

static std::string IdOf(float size) { return std::to_string(size); }

// ---- on the beach

void MiniGame_SortSize::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayBoxes);
  Shuffle(arraySpritesData);
  StartRoutine(StartGame());
}

Routine MiniGame_SortSize::StartGame() {
  co_await ShowTitle();
  co_await Pause(1);
  co_await ShowBoxes();
  SC_ProgressIndicator->SetTotalCount(static_cast<int>(_rounds), true);
  CreateLevel();
  co_await DelayGrow(1.3f);
  ManagerSounds::PlayEffect("fx_tx_sort_by_size");
}

void MiniGame_SortSize::SizeBoxes() {
  for (size_t i = 0; i < arrayBoxes.size(); ++i) arrayBoxes[i]->SetData(arrayTransformPoints.at(i)->LocalScale().y);
  for (size_t i = 0; i < owners.size(); ++i) {
    Vec3 behindBox = owners[i]->transform->LocalPosition();
    owners[i]->transform->SetParent(arrayBoxes.at(i)->transform);
    owners[i]->transform->SetLocalPosition(behindBox);
  }
}

Routine MiniGame_SortSize::ShowBoxes() {
  co_await Pause(1);
  Shuffle(arrayBoxes);
  SizeBoxes();
  for (size_t i = 0; i < arrayBoxes.size(); ++i) {
    arrayBoxes[i]->Show(true);
    if (!owners.empty()) PopUp(owners.at(i), 0.2f);
    co_await Seconds(0.4f);
  }
}

void MiniGame_SortSize::CreateLevel() {
  std::vector spots = arrayTransformPoints, sizes = arrayTransformPoints;
  Shuffle(spots);
  Shuffle(sizes);
  _inPlay.clear();
  for (size_t k = 0; k < spots.size(); ++k) {
    auto& product = arrayItemProducts[(_levelIndex * spots.size() + k) % arrayItemProducts.size()];
    product->SetPlant(arraySpritesData.at(_levelIndex).sprite, spots[k]->Position(), sizes[k]->LocalScale().y);
    _inPlay.push_back(product);
  }
}

Routine MiniGame_SortSize::DelayGrow(float delay) {
  const std::string& name = arraySpritesData.at(_levelIndex).sound;
  co_await Pause(delay);
  for (auto& product : _inPlay) {
    product->Appear();
    if (product == _inPlay.back() && !name.empty()) ManagerSounds::PlayEffect(name);
    co_await Pause(0.2f);
  }
}

size_t MiniGame_SortSize::SizeOf(const Ref<ItemPlaceBase>& box) const {
  auto isSmaller = [size = std::stof(box->placeID)](auto& point) { return point->LocalScale().y < size - 0.01f; };
  return static_cast<size_t>(std::ranges::count_if(arrayTransformPoints, isSmaller));
}

void MiniGame_SortSize::PlaceFinished(const Ref<ItemPlaceBase>& place) {
  constexpr std::array names{"fx_tx_small", "fx_tx_medium", "fx_tx_big"};
  size_t size = SizeOf(place);
  ManagerSounds::PlayEffect(names.at(size));
  if (!owners.empty()) owners.at(size)->Play("happy");
  if (++_boxesCount < arrayBoxes.size()) return;
  _boxesCount = 0;
  bool isLastRound = ++_levelIndex == _rounds;
  Reward(isLastRound);
  if (!isLastRound) return void(StartRoutine(DelayTryNext()));
  for (auto& owner : owners) owner->Play("dance");
}

void MiniGame_SortSize::Reward(bool isLastRound) {
  After(0.28f, [this] { PraiseRound(); });
  if (isLastRound) After(0.6f, [this] { Win(); });
}

Routine MiniGame_SortSize::DelayTryNext() {
  childHelper->Kill();  // from now on it comes only to a thing that is tapped
  co_await Seconds(_pauseBetweenRounds);
  CreateLevel();
  co_await DelayGrow(0);
}

// ---- in the orchard

Routine MiniGame_SortSize_KW1::StartGame() {
  co_await ShowBoxes();
  CreateLevel();
  co_await DelayGrow(1);
  SC_ProgressIndicator->SetTotalCount(static_cast<int>(_rounds), true);
  ManagerSounds::PlayEffect("fx_tx_lets_start");
  co_await Pause(0.8f);
  ManagerSounds::PlayEffect("fx_tx_sort_by_size");
}

void MiniGame_SortSize_KW1::Reward(bool isLastRound) {
  SC_ProgressIndicator->AddPoint();
  if (isLastRound) Win();
}

// ---- a product

ItemProduct_SortSize::ItemProduct_SortSize() {
  _autoScaleValue = 1.1f;
  _manner.restOrder = 35;
  _manner.heldOrder = 36;
}

void ItemProduct_SortSize::SetPlant(const Ref<Sprite>& sprite, Vec2 home, float size) {
  transform->SetParent(_mainParent);
  transform->SetAngle(0);
  SR_Body->sprite = sprite;
  _defaultPosition = home;
  defaultScale = size;
  objectID = IdOf(size);
  ToBack(false);
}

void ItemProduct_SortSize::Appear() {
  ManagerSounds::PlayEffect("fx_pop1");
  colliderProduct->SetEnabled(true);
  Grow();
}

void ItemProduct_SortSize::StartIdling() {
  Tween::MoveLocalX(SR_Body, 0.035f, 0.55f).SetEase(Ease::InOutQuad).SetLoops(-1, LoopType::Yoyo);
  Tween::MoveLocalY(SR_Body, 0.2f, 1).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

void ItemProduct_SortSize::StopIdling() {
  Tween::KillTarget(SR_Body->transform);
  SR_Body->transform->SetLocalPosition(Vec3{});
}

// ---- a box

void ItemBox_SortSize::SetData(float size) {
  placeID = IdOf(size);
  TR_Box->SetLocalScale(size);
}

void ItemBox_SortSize::Show(bool) {
  SetActive(true);
  if (SC_ParticleSmoke) SC_ParticleSmoke->Play();
  ManagerSounds::PlayEffect(showSound);
  PopUp(TR_Box, 0.1f);
}

void ItemBox_SortSize::Take(const Ref<ItemDrag>& product) {
  const float size = TR_Box->LocalScale().y;
  if (sinksTo > 0 && currentItemProduct) {
    constexpr float narrower = 0.8f;
    Tween::MoveLocalY(currentItemProduct, sinksTo * size, jumpTime).SetDelay(jumpTime / 2);
    Tween::Scale(currentItemProduct, size * narrower, jumpTime).SetDelay(jumpTime / 2);
  }
  currentItemProduct = product;
  product->SetState(ItemDrag::kTaken);
  product->transform->SetParent(TR_Content);
  product->colliderProduct->SetEnabled(false);
  ManagerTime::Delay(jumpTime / 2, {this, [this, product] {
                                      ManagerSounds::PlayEffect(dropSound);
                                      product->SetSortingOrder(_indexZProduct++);
                                    }});
  Vec3 inside = TR_Point->LocalPosition() * size;
  Tween::JumpLocal(product, inside, {.power = 4, .duration = jumpTime}).OnComplete(this, &ItemBox_SortSize::Win);
}

void ItemBox_SortSize::Win() {
  if (AN_Main) AN_Main->SetTrigger("Jump");
  if (!fullSound.empty()) ManagerSounds::PlayEffect(fullSound);
  SC_ParticleWin->Play();
  CallBack.Raise(Told::kFinished, this);
}

void ItemBox_SortSize::ResetContent() {
  if (Ref<ItemDrag> load = std::exchange(currentItemProduct, nullptr)) load->ToBack(false);
}

void ItemBox_SortSize::Moveing(bool bl) {
  constexpr float tilt = 1.75f;
  Tween::KillTarget(TR_Content);
  TR_Content->SetAngle(bl ? Random::Range(-tilt, tilt) : 0);
  if (bl) Wobble(TR_Content, tilt);
}

}  // namespace lumo::DragPlace
