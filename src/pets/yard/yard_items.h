#pragma once

#include "framework/ui/buttons/button_scale.h"
#include "pets/pets_data.h"
#include "pets/pets_pieces.h"
#include "toolkit/effects/effects.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Pets {

class ItemPet;

// A food, a toy or something to wear, dragged from its holder to the pet; food to a bowl as well.
class ScrollableItem : public PetsDraggable {
  FIELDS(PetsDraggable, ISS)
  Ref<ItemSpriteSizer> ISS;
  PetsContentDataItem data;
  Event<> ReturnEvent;            // it is back in its holder
  Event<> CorrectlyDraggedEvent;  // it was dropped on the pet
  Event<> OnAssignedType;         // it was put on

  void SetContent(const PetsContentDataItem& content, float scale);
  void SetState(bool canDrag);
  void SnapHelper(const Ref<ItemPet>& target, bool invokeAssigned);  // without: put on in silence
  void Return(bool anim);
  void ChangeShiftLayer(std::string_view layerName) { SG_group->layer = SortingLayer(layerName); }
  Vec3 initScale() const { return _defScale; }
  bool IsWorn() const { return data.slotType != SlotType::Food && data.slotType != SlotType::Toys; }

 private:
  bool CanPickUp() const override;
  void PickedUp() override;
  void CheckCollision() override;

  bool _canDrag = true;
};

class ItemBowl : public Component {
  FIELDS(Component, TR_BowlCenter, SR_liquidRenderer, SR_FrontRenderer, IPS_particle, IPS_particleFill, PE_smoke,
         IPS_stars, besidePet)
  Ref<Transform> TR_BowlCenter;  // where things land
  Event<Ref<ScrollableItem>> FoodHelperBowlNew;

  void Init(const Ref<Transform>& pet);
  void SetFrontSprite(const Ref<Sprite>& sprite);
  void Spawn(bool spawn, bool anim);
  void FillLiquid(const std::string& name, float scale, float time);
  void DrainLiquid(float scale, float time);
  void HeapFood(float height, float time) { Tween::ScaleY(SR_liquidRenderer, height, time); }

 private:
  Ref<SpriteRenderer> SR_liquidRenderer, SR_FrontRenderer;
  Ref<ItemParticleSystem> IPS_particle, IPS_particleFill, IPS_stars;
  Ref<ParticleElement> PE_smoke;
  Vec3 besidePet;  // in the pet's measures: its clips walk there
  float _defScale = 1;
};

// The bath's or the train's button.
class ItemButton : public Component {
  FIELDS(Component, B_shower)
  Ref<ButtonScale> B_shower;
  void ScaleButton();  // a pulse
  void SetState(bool state) { B_shower->buttonEnabled = state; }
  void Kill();
  void OnWake() override { _defScale = transform->LocalScale(); }

 private:
  Tween _pulse;
  Vec3 _defScale;
};

}  // namespace lumo::Pets
