#include "minigames/dragplace/box_colors.h"

#include "toolkit/layout/stand_upright.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_BoxColors)
REGISTER_TYPE(ItemBox_BoxColors)
REGISTER_TYPE(MiniGame_BoxColors)

static constexpr float kToyScale = 0.8f;
static constexpr int kInBox = 11;  // drawing order

// ---- the game

void MiniGame_BoxColors::OnFirstFrame() {
  StartUp(arrayItemProducts, arrayBoxes);
  CreateLevel();
  StartRoutine(DelayGrow(1));
  StartRoutine(ShowTitle());
}

void MiniGame_BoxColors::CreateLevel() {
  Shuffle(arrayDataColor);
  std::vector boxes = arrayBoxes;
  Shuffle(boxes);
  for (size_t i = 0; i < boxes.size(); ++i) {
    arrayItemProducts.at(i)->SetPlant(arrayDataColor.at(i));
    boxes[i]->SetData(arrayDataColor[i]);
  }
}

Routine MiniGame_BoxColors::ShowBoxes(float delay) {
  co_await Pause(delay);
  for (auto& box : arrayBoxes) {
    box->Show(true);
    co_await Pause(0.6f);
  }
  if (_levelIndex == 0) SC_ProgressIndicator->SetTotalCount(kRounds, true);
}

Routine MiniGame_BoxColors::DelayGrow(float delay) {
  co_await ShowBoxes(delay);
  if (_levelIndex == 0) {
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    co_await Pause(0.6f);
  }
  co_await Pause(0.6f);
  for (auto& toy : arrayItemProducts) {
    toy->Appear();
    co_await Pause(0.08f);
  }
}

void MiniGame_BoxColors::TouchDownProductDetails(Vec2 point) {
  if (owner) owner->LookAt(point);
}

void MiniGame_BoxColors::PlaceFinished(const Ref<ItemPlaceBase>&) {
  bool isRoundDone = ++_boxesCount == arrayBoxes.size();
  if (owner) owner->Play(isRoundDone ? "happy" : "clap");
  if (!isRoundDone) return;
  _boxesCount = 0;
  bool isLastRound = ++_levelIndex == kRounds;
  if (SR_Rainbow) Tween::Fade(SR_Rainbow, static_cast<float>(_levelIndex) / kRounds, 0.7f);
  Reward(isLastRound);
  if (!isLastRound) StartRoutine(DelayTryNext());
}

void MiniGame_BoxColors::Reward(bool isLastRound) {
  After(0.28f, [this] { PraiseRound(); });
  if (isLastRound) After(0.7f, [this] { Win(); });
}

Routine MiniGame_BoxColors::DelayTryNext() {
  co_await Seconds(1.6f);
  for (auto& box : arrayBoxes) box->Hide(true);
  co_await Seconds(1.5f);
  CreateLevel();
  co_await DelayGrow(0);
}

// ---- a toy

void ItemProduct_BoxColors::Init() {
  _mainParent = transform->Parent();
  _homeIsLocal = true;
  SetDefaultPoint();
  defaultScale = kToyScale;
}

void ItemProduct_BoxColors::SetPlant(const DataColorCustom& data) {
  ToBack(false);
  objectID = data.colorID;
  SR_Body->sprite = MiniGameBase::RandomElement(data.arraySprites);
}

void ItemProduct_BoxColors::SetData(Vec2 point) {
  transform->SetParent(_mainParent);
  SetPosition(Vec3(point));
  SetDefaultPoint();
  ToBack(false);
}

void ItemProduct_BoxColors::Appear() {
  ManagerSounds::PlayEffect("fx_pop1");
  StandUpright(SR_Body);
  Grow();
}

// ---- a box

void ItemBox_BoxColors::SetData(const DataColorCustom& data) {
  TR_Content->SetActive(false);
  placeID = data.colorID;
  for (auto& part : SR_Boxes) part->color = data.color;
  canTake = false;
  SC_ParticleSmoke->Stop();
  SC_ParticleWin->Stop(false);
}

void ItemBox_BoxColors::SetData(Vec3 point) {
  SetPosition(point);
  SetActive(false);
  SC_ParticleSmoke->Stop();
  SC_ParticleWin->Stop(false);
}

void ItemBox_BoxColors::Show(bool) {
  SetActive(true);
  TR_Content->SetActive(true);
  TR_Content->SetLocalScale(0);
  ManagerSounds::PlayEffect("fx_page11");
  Tween::Scale(TR_Content, _shownScale, 0.1f).OnComplete(this, [this] { canTake = true; });
}

void ItemBox_BoxColors::Hide(bool anim) {
  canTake = false;
  SC_ParticleWin->Stop(false);
  if (anim) {
    ManagerSounds::PlayEffect("fx_smoke1");
    SC_ParticleSmoke->Play();
    PopAway(TR_Content, 0.1f);
  } else {
    TR_Content->SetActive(false);
  }
  if (Ref<ItemDrag> toy = std::exchange(currentItemProduct, nullptr)) toy->ToBack(false);
}

void ItemBox_BoxColors::Take(const Ref<ItemDrag>& product) {
  if (!Accept(product)) return;
  ManagerTime::Delay(0.3f, {this, [product] {
                              ManagerSounds::PlayEffect("fx_correct6");
                              product->SetSortingOrder(kInBox);
                            }});
  const Vec2 lift{0, std::max(0.0f, leastHeight - product->SR_Body->WorldBounds().height)};
  Tween::Jump(product, TR_Point->Position() + lift, {.power = 4, .jumps = 1, .duration = 0.4f})
      .OnComplete(this, &ItemBox_BoxColors::Win);
}

void ItemBox_BoxColors::Win() {
  SC_ParticleWin->Play();
  CallBack.Raise(Told::kFinished, this);
}

}  // namespace lumo::DragPlace
