#include "pets/yard/yard_items.h"

#include "pets/yard/pet.h"
#include "pets/yard/pets_analytics.h"
#include "pets/yard/pets_controller.h"

namespace lumo::Pets {

REGISTER_TYPE(ScrollableItem)
REGISTER_TYPE(ItemBowl)
REGISTER_TYPE(ItemButton)

void ScrollableItem::SetContent(const PetsContentDataItem& content, float scale) {
  data = content;
  ISS->SetSprite(data.sprite);
  transform->SetLocalScale(_defScale = {scale, scale, scale});
  transform->SetLocalPosition(_defPos = data.ItemPositionOffset);
  _heldScale = 1.2f;
}

void ScrollableItem::SetState(bool canDrag) {
  _canDrag = canDrag;
  ISS->SetColor(canDrag || _state == State::SNAPPED ? Color::White : kLockedTint);
}

bool ScrollableItem::CanPickUp() const {
  return _state == State::IDLE && _canDrag && !Tween::IsTweening(transform->Parent());  // the holder still pops in
}

void ScrollableItem::PickedUp() {
  Play(data.called);
  MiniGame_PetsAnalytics::YardDistinctItemsUsage(data.slotType, data.ItemDataID);
}

void ScrollableItem::CheckCollision() {
  auto bowls = Below<ItemBowl>();
  auto pets = Below<ItemPet>();
  bool isWanted = bowls.empty() ? !pets.empty() : data.slotType == SlotType::Food;
  const bool isBusy = !_canDrag || PetsSceneLoader::IsSwitching();  // with what another finger has given or opened
  if (!isWanted || isBusy) return Return(false);
  _state = State::SNAPPED;
  if (!bowls.empty()) return bowls[0]->FoodHelperBowlNew.Raise(this);
  SnapHelper(pets[0], true);
  CorrectlyDraggedEvent.Raise();
}

void ScrollableItem::SnapHelper(const Ref<ItemPet>& target, bool invokeAssigned) {
  _state = State::SNAPPED;
  if (!IsWorn()) return (data.slotType == SlotType::Food ? target->FoodHelperNew : target->ToyHelperNew).Raise(this);
  target->PutOn(this, invokeAssigned);
  OnAssignedType.Raise();
}

void ScrollableItem::Return(bool anim) {
  Tween::KillTarget(transform);
  transform->SetLocalPosition(_defPos);
  transform->SetAngle(0);
  transform->SetLocalScale(anim ? Vec3() : _defScale);
  SetActive(true);
  Lower();
  ReturnEvent.Raise();
  _state = anim ? State::RETURNING : State::IDLE;
  if (anim) Tween::Scale(this, _defScale, 0.1f).OnComplete(this, [this] { _state = State::IDLE; });
}

void ItemBowl::Init(const Ref<Transform>& pet) {
  _defScale = IsNarrowScreen() ? 0.7f : 1;
  SetPosition(pet->ToWorld(besidePet));
  SetActive(false);
}

void ItemBowl::SetFrontSprite(const Ref<Sprite>& sprite) {
  if (!SR_FrontRenderer) return;
  SR_FrontRenderer->sprite = sprite;
  SR_FrontRenderer->SetActive(true);
}

void ItemBowl::Spawn(bool spawn, bool anim) {
  Tween::KillTarget(transform);
  bool wasShown = object->IsActive();
  if (spawn) {
    SetActive(true);
    transform->SetLocalScale(anim ? 0 : _defScale);
    if (!anim) return;
    PlayAt(IPS_stars, Position());
    Tween::Scale(this, _defScale, 0.2f);
  } else if (wasShown) {
    PE_smoke->SetPosition(Position());
    PE_smoke->Play();
    Play("fx_smoke1", 0.4f);
    PopAway(this);
  }
}

void ItemBowl::FillLiquid(const std::string& name, float scale, float time) {
  Color color = name == "milk" ? Color::White : Color{0, 1, 1, 1};
  SR_liquidRenderer->color = color;
  IPS_particle->SetColor(color);
  IPS_particleFill->SetColor(color);
  Play("fx_pourwater", 0.7f);
  Tween::ScaleY(SR_liquidRenderer, scale, time).SetFrom(0.0f);
  IPS_particleFill->Play();
}

void ItemBowl::DrainLiquid(float scale, float time) {
  IPS_particle->Play();
  Tween::ScaleY(SR_liquidRenderer, scale, time).SetEase(Ease::InQuad).OnComplete(this, [this] {
    IPS_particle->Hide();
  });
}

void ItemButton::ScaleButton() {
  _pulse.Kill();
  _pulse =
      Tween::Scale(this, _defScale * 1.1f, 0.5f).SetFrom(_defScale).SetEase(Ease::Linear).SetLoops(4, LoopType::Yoyo);
}

void ItemButton::Kill() {
  _pulse.Kill();
  _pulse = Tween::Scale(this, _defScale, 0.5f);
}

}  // namespace lumo::Pets
