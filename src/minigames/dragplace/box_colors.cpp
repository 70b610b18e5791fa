#include "minigames/dragplace/box_colors.h"

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/layout/stand_upright.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_BoxColors)
REGISTER_TYPE(ItemBox_BoxColors)
REGISTER_TYPE(MiniGame_BoxColors)

static constexpr int kRounds = 5;
static constexpr float kToyScale = 0.8f, kBoxScale = 0.8f;
static constexpr int kAtRest = 30, kHeld = 31, kInBox = 11;  // drawing orders

// ---- the game

void MiniGame_BoxColors::OnFirstFrame() {
  SC_ChildHelper->CallBackHelpNeeded.Set(this, &MiniGame_BoxColors::ShowHint);
  for (auto& toy : arrayItemProducts) toy->Init();
  for (auto& box : arrayBoxes) box->CallBack.Add(this, &MiniGame_BoxColors::BoxFinished);
  SC_ProgressIndicator->SetActive(false);
  childHelper->Playing();
  CreateLevel();
  StartRoutine(DelayGrow(1));
  RunStartUp();
}

void MiniGame_BoxColors::CreateLevel() {
  Shuffle(arrayDataColor);
  _dataColorArray.assign(arrayDataColor.begin(),
                         arrayDataColor.begin() + static_cast<std::ptrdiff_t>(arrayBoxes.size()));
  ++_levelIndex;
  for (size_t i = 0; i < arrayItemProducts.size(); ++i) arrayItemProducts[i]->SetPlant(_dataColorArray.at(i));
  Shuffle(_dataColorArray);
  for (size_t i = 0; i < arrayBoxes.size(); ++i) {
    arrayBoxes[i]->SetData(_dataColorArray[i]);
    arrayBoxes[i]->Hide(false);
  }
}

Routine MiniGame_BoxColors::DelayGrow(float delay) {
  co_await Seconds(delay);
  childHelper->Playing();
  for (auto& box : arrayBoxes) {
    box->Show();
    co_await Seconds(0.6f);
  }
  childHelper->Playing();
  if (_blFirst) {
    SC_ProgressIndicator->SetTotalCount(kRounds, true);
    ManagerSounds::PlayEffect("fx_tx_lets_start");
    co_await Seconds(0.6f);
  }
  _blFirst = false;
  childHelper->Playing();
  co_await Seconds(0.6f);
  childHelper->Playing();
  for (auto& toy : arrayItemProducts) {
    toy->Grow();
    co_await Seconds(0.08f);
  }
  childHelper->Playing();
}

void MiniGame_BoxColors::BoxFinished(std::string message, Ref<ItemPlaceBase>) {
  if (message != "Finished" || ++_boxesCount != static_cast<int>(arrayBoxes.size())) return;
  ManagerTime::Delay(0.28f, {this, &MiniGame_BoxColors::PraiseRound});
  if (_levelIndex == kRounds) {
    ManagerTime::Delay(0.7f, {this, [this] { CelebrateWin(SC_ProgressIndicator, SC_ParticleDone); }});
    return;
  }
  _boxesCount = 0;
  StartRoutine(DelayTryNext());
}

void MiniGame_BoxColors::PraiseRound() {
  SC_ProgressIndicator->AddPoint();
  PlayGoodJob();
}

Routine MiniGame_BoxColors::DelayTryNext() {
  co_await Seconds(1.6f);
  for (auto& box : arrayBoxes) box->Hide(true);
  co_await Seconds(1.5f);
  CreateLevel();
  StartRoutine(DelayGrow(0));
}

Vec3 MiniGame_BoxColors::PointForHelpHend(const Ref<ItemPlaceBase>& place) const {
  for (auto& toy : arrayItemProducts)
    if (toy->objectID == place->placeID) return Vec2(toy->Position());
  return {};
}

void MiniGame_BoxColors::ShowHint() {
  for (auto& box : arrayBoxes) {
    bool isMeant = _itemDragForHelp ? box->placeID == _itemDragForHelp->objectID : box->canTake;
    if (!isMeant) continue;
    Vec3 from = _itemDragForHelp ? _itemDragForHelp->Position() : PointForHelpHend(box);
    return childHelper->Activate(from, box->Position() + Vec3{0, 2.5f});
  }
}

void MiniGame_BoxColors::RunStartUp() {
  ManagerSounds::PlayBackground(backMusic);
  StartRoutine(ShowTitle());
}

Routine MiniGame_BoxColors::ShowTitle() {
  ManagerSounds::PlayEffect(audioGameTitle);
  SC_TextTitle->Show("", true);
  co_await Seconds(1.5f);
  childHelper->Playing();
  SC_TextTitle->Hide(true);
  ManagerSounds::PlayEffect("fx_show2");
  co_await Seconds(1);
  childHelper->Playing();
}

// ---- a toy

void ItemProduct_BoxColors::Init() {
  _mainParent = transform->Parent();
  _homeIsLocal = true;
  SetDefaultPoint();
  _autoScaleTime = 0.1f;
  _autoScaleValue = 1.3f;
}

void ItemProduct_BoxColors::SetPlant(const DataColorCustom& data) {
  Hide();
  SetState(kHidden);
  objectID = data.colorID;
  SR_Body->sprite = MiniGameBase::RandomElement(data.arraySprites);
  StandUpright(SR_Body);
}

void ItemProduct_BoxColors::SetData(Vec2 point) {
  transform->SetParent(_mainParent);
  Hide();
  _defaultPosition = point;
  SetPosition(Vec3(point));
  transform->SetLocalScale(0);
  SetState(kHidden);
}

void ItemProduct_BoxColors::Grow() {
  SetActive(true);
  ManagerSounds::PlayEffect("fx_pop1");
  transform->SetLocalPosition(Vec3(_defaultPosition));
  transform->SetLocalScale(0);
  defaultScale = kToyScale;
  SR_Body->order = kAtRest;
  Tween::Scale(this, kToyScale, 0.3f).SetEase(Ease::OutBounce).OnComplete(this, [this] { SetState(kReady); });
}

void ItemProduct_BoxColors::TouchDown() {
  ManagerSounds::PlayEffect("fx_drag2");
  ManagerSounds::PlayBackground("fx_sparklesdrag");
  SR_Body->order = kHeld;
  Tween::Scale(this, defaultScale * _autoScaleValue, _autoScaleTime);
}

void ItemProduct_BoxColors::CheckConditions() {
  Tween::Scale(this, defaultScale, _autoScaleTime);
  ManagerSounds::StopSound("fx_sparklesdrag");
  JudgeDrop();
}

void ItemProduct_BoxColors::ArrivedHome() {
  SR_Body->order = kAtRest;
  SetState(kReady);
}

void ItemProduct_BoxColors::ShakeAndBack() {
  PlayTryAgain();
  GoHome({.jump = 0.3f});
}

void ItemProduct_BoxColors::ToBack(bool anim) {
  if (anim) {
    PlayTryAgain();
    return GoHome({.shake = 0, .pause = 0, .jump = 0.5f, .tinted = false});
  }
  ItemDrag::ToBack(false);
  SR_Body->order = kAtRest;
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
  state = 0;
  SC_ParticleSmoke->Stop();
  SC_ParticleWin->Stop(false);
}

void ItemBox_BoxColors::Show() {
  TR_Content->SetActive(true);
  TR_Content->SetLocalScale(0);
  ManagerSounds::PlayEffect("fx_page11");
  Tween::Scale(TR_Content, kBoxScale, 0.1f).OnComplete(this, [this] { canTake = true; });
}

void ItemBox_BoxColors::Hide(bool anim) {
  canTake = false;
  if (anim) {
    ManagerSounds::PlayEffect("fx_smoke1");
    SC_ParticleSmoke->Play();
    Tween::Scale(TR_Content, 0.0f, 0.1f).OnComplete(this, [this] { TR_Content->SetActive(false); });
  } else {
    TR_Content->SetActive(false);
  }
  if (Ref<ItemDrag> toy = std::exchange(currentItemProduct, nullptr)) toy->ToBack(false);
}

void ItemBox_BoxColors::Take(const Ref<ItemDrag>& product) {
  if (!canTake) return;
  canTake = false;
  currentItemProduct = product;
  product->SetState(ItemDrag::kTaken);
  ManagerTime::Delay(0.3f, {this, [product] {
                              ManagerSounds::PlayEffect("fx_correct6");
                              product->SR_Body->order = kInBox;
                            }});
  Tween::Jump(product, TR_Point->Position(), {.power = 4, .jumps = 1, .duration = 0.4f})
      .OnComplete(this, &ItemBox_BoxColors::Win);
}

void ItemBox_BoxColors::Win() {
  canTake = false;
  SC_ParticleWin->Play();
  CallBack.Raise("Finished", this);
}

}  // namespace lumo::DragPlace
