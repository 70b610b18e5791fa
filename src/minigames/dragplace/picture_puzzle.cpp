#include "minigames/dragplace/picture_puzzle.h"

#include "toolkit/effects/any_of.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemObject_Puzzle)
REGISTER_TYPE(ItemFrame_Puzzle)
REGISTER_TYPE(ItemShape_Puzzle)
REGISTER_TYPE(MiniGame_Puzzle)

static constexpr int kInSlot = 39;  // drawing order

// ---- the game

void MiniGame_Puzzle::OnFirstFrame() {
  _hintOrder = HintOrder::LastProduct;
  StartUp(GetAllInChildren<ItemFrame_Puzzle>(true), GetAllInChildren<ItemShape_Puzzle>(true));
  Shuffle(arrayObjects);
  StartRoutine(Open());
}

Routine MiniGame_Puzzle::Open() {
  co_await Seconds(0.2f);
  co_await ShowTitle(1.8f);
  co_await CreateLevel();
}

Routine MiniGame_Puzzle::CreateLevel() {
  if (_levelIndex > 0) An_Box->SetTrigger("Show");
  co_await Pause(1);
  Picture()->SetActive(true);
  SR_Frame->color = RandomElement(arrayBackColors);
  SR_Frame->SetActive(true);
  An_Box->SetTrigger(AnyOf("Drop", 3));
  co_await Seconds(0.4f);
  ManagerSounds::PlayEffect(Picture()->soundAnimalName);
  co_await Pause(0.9f);
  ManagerSounds::PlayEffect("fx_break2");
  co_await Seconds(0.2f);
  for (auto& piece : Cut().arrayItemFrames) piece->SetObject(Picture(), SR_Frame->color);
  for (auto& slot : Cut().arrayItemShapes) slot->SetActive(true);
  Picture()->SetActive(false);
  SR_Frame->SetActive(false);
  co_await Pause(0.7f);
  ThrowPieces();
}

void MiniGame_Puzzle::ThrowPieces() {
  auto& [pieces, slots, landings] = Cut();
  Shuffle(landings);
  ManagerSounds::PlayEffect("fx_papertorn");
  for (size_t i = 0; i < pieces.size(); ++i) pieces[i]->ThrowObject(landings.at(i)->Position());
  if (_levelIndex > 0) return;
  SC_ProgressIndicator->SetTotalCount(static_cast<int>(arrayCuts.size()), true);
  ManagerSounds::PlayEffect("fx_tx_match_the_pieces", 0, 0.4f);
}

void MiniGame_Puzzle::PlaceFinished(const Ref<ItemPlaceBase>&) {
  ManagerSounds::PlayEffect("fx_correctnew2");
  if (++_itemCount < Cut().arrayItemShapes.size()) return;
  _itemCount = 0;
  if (_levelIndex + 1 < arrayCuts.size()) {
    StartRoutine(HideLevel());
    return;
  }
  PraiseRound();
  SC_ParticleDone->Play();
  StartRoutine(HideLevelLast());
}

Routine MiniGame_Puzzle::HideLevelLast() {
  After(1.37f, [this] { Win(); });
  co_await Seconds(0.5f);
  BringToLife();
}

Routine MiniGame_Puzzle::HideLevel() {
  co_await Pause(0.4f);
  PraiseRound();
  ManagerSounds::PlayEffect("fx_successhigh2");
  SC_ParticleDone->Play();
  co_await Pause(1);
  BringToLife();
  co_await Pause(2);
  ManagerSounds::PlayEffect("fx_smoke1");
  PS_Smoke->Play();
  Picture()->SetActive(false);
  co_await Pause(0.9f);
  ++_levelIndex;
  co_await CreateLevel();
}

void MiniGame_Puzzle::BringToLife() {
  for (auto& piece : Cut().arrayItemFrames) piece->SetActive(false);
  An_Box->SetTrigger("Hide");
  Picture()->Jump();
}

// ---- an animal

void ItemObject_Puzzle::SetMask(bool bl) {
  for (auto& part : arraySR) part->mask = bl ? MaskInteraction::InsideMask : MaskInteraction::None;
}

void ItemObject_Puzzle::Jump() {
  SetActive(true);
  ManagerSounds::PlayEffect(soundAnimal);
  if (_an) _an->SetTrigger("Play");
  if (!Shadow) return;
  Shadow->SetActive(false);
  Tween::JumpLocal(this, transform->LocalPosition(), {.power = 2.25f, .duration = 0.2f}).OnComplete(this, [this] {
    Shadow->SetActive(true);
  });
}

// ---- a piece

ItemFrame_Puzzle::ItemFrame_Puzzle() {
  _manner = {.restOrder = 40, .heldOrder = 41, .flashesRed = false};
  _autoScaleValue = 1.1f;
}

void ItemFrame_Puzzle::SetObject(const Ref<ItemObject_Puzzle>& picture, Color color) {
  SetActive(true);
  SetState(kHidden);
  SetSortingOrder(_manner.restOrder);
  SR_Body->color = color;
  if (_itemObject) Destroy(Ref<SceneObject>(_itemObject->object));  // of an earlier level
  _itemObject = CopyAt(picture, picture->Position(), transform);
  Destroy(_itemObject->_an);
  _itemObject->SetMask(true);
}

void ItemFrame_Puzzle::ThrowObject(Vec3 point) {
  SetDefaultPosition(point);
  _defaultAngle = static_cast<float>(Random::Range(20, 80));
  Tween::Rotate(this, {0, 0, _defaultAngle}, 0.5f);
  Tween::Jump(this, point, {.power = 4, .duration = 0.5f}).OnComplete(this, [this] {
    ManagerSounds::PlayEffect(AnyOf("fx_impact", 3));
    SetState(kReady);
  });
}

void ItemFrame_Puzzle::TouchDown() {
  Product::TouchDown();
  Tween::Rotate(this, {}, 0.1f);
}

void ItemFrame_Puzzle::ShakeAndBack() {
  Product::ShakeAndBack();
  Tween::Rotate(this, {0, 0, _defaultAngle}, 0.1f).SetDelay(_manner.shake + 0.1f);
}

void ItemFrame_Puzzle::ToBack(bool anim) {
  Product::ToBack(anim);
  if (anim) Tween::Rotate(this, {0, 0, _defaultAngle}, 0.1f);
}

// ---- a slot

void ItemShape_Puzzle::Init() {
  _alpha = SR_Main->Alpha();
  SR_Main->SetAlpha(0);
  SetActive(false);
}

void ItemShape_Puzzle::Touching() {
  if (std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect("fx_pop1");
  Tween::KillTarget(SR_Main);
  Tween::Fade(SR_Main, _alpha, 0.1f);
}

void ItemShape_Puzzle::TouchingOut(bool anim) {
  _touching = false;
  Tween::KillTarget(SR_Main);
  if (anim) {
    Tween::Fade(SR_Main, 0, 0.1f);
  } else {
    SR_Main->SetAlpha(0);
  }
}

void ItemShape_Puzzle::Take(const Ref<ItemDrag>& product) {
  TouchingOut(false);
  SetActive(false);
  product->SetState(ItemDrag::kTaken);
  Tween::Rotate(product, {}, 0.1f);  // a quick hand lets go before it is upright
  Tween::Jump(product, Position(), {.power = 2, .duration = 0.4f}).OnComplete(this, [this, product] {
    product->SetSortingOrder(kInSlot);
    CallBack.Raise(Told::kFinished, this);
  });
}

}  // namespace lumo::DragPlace
