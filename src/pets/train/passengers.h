#pragma once

#include "pets/pet_figure.h"
#include "pets/pets_pieces.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Pets {

// Shows what the pet of a wagon is to be given.
class WishBubble_Parallax : public Component {
  FIELDS(Component, ISS_Sizer, GO_bubble, silhouetteColor)
  void SetBubbleContent(const Content& wished);
  void SetupBubble();
  void DisableBubble();

 private:
  Ref<ItemSpriteSizer> ISS_Sizer;
  Ref<Transform> GO_bubble;
  Color silhouetteColor;
};

// Engine or wagon: it bobs and its wheels turn while the train moves or the land slides past.
class RollingStock : public Component {
  FIELDS(Component, TR_movingContent, _wheels, _floatY)
  void OnMovingContent(bool isMoving) { isMoving ? FloatContent() : KillContentAnimation(); }

 private:
  void FloatContent();
  void KillContentAnimation();

  Ref<Transform> TR_movingContent;
  std::vector<Ref<Transform>> _wheels;  // each rests at its parent's place, as does what bobs
  float _floatY = 0.06f;
};

// A wagon or a house, coloured like its pet.
class Item_Wagon : public RollingStock {
  FIELDS(RollingStock, _SR_wagonRenderer, _SR_wagonPattern, SR_Glow, TR_petHolder, WB_P_WishBubble, IPS_particle)
  Ref<Transform> TR_petHolder;
  Ref<WishBubble_Parallax> WB_P_WishBubble;  // a house has none
  Ref<ItemParticleSystem> IPS_particle;
  Ref<PetProfile> owner;

  void SetContent(const Ref<PetProfile>& pet);  // once it has its owner, only the pattern changes
  void TouchingState(bool touched);
  bool IsWagon() const { return static_cast<bool>(WB_P_WishBubble); }
  void OnWake() override { _defScale = transform->LocalScale(); }

 private:
  Ref<SpriteRenderer> _SR_wagonRenderer, _SR_wagonPattern, SR_Glow;
  Vec3 _defScale;
};

// What is dragged on the train: pets to wagons and houses, things to pets.
class Item_Draggable_parallax : public PetsDraggable {
  FIELDS(PetsDraggable)
  Event<> OnSnapped;  // it has arrived and is done
  void OnInteractMove(Vec2 point) override;

 protected:
  virtual Ref<Item_Wagon> Target() const = 0;  // the wagon or house that it hangs over
  virtual void DropOn(const Ref<Item_Wagon>& target) = 0;
  virtual void ArrivedHome() = 0;
  void Mistake(const Ref<Renderer>& picture);
  static void Praise(float delay);

  template <class T>
  Ref<T> NearestBelow(float lower = 0) const {
    auto found = Below<T>(lower);
    auto distance = [this](const Ref<T>& each) { return std::abs(each->Position().x - touchPosition.x); };
    return found.empty() ? nullptr : std::ranges::min(found, {}, distance);
  }

 private:
  void CheckCollision() override;
  void Highlight(const Ref<Item_Wagon>& target);
  Routine Return(bool shakes, Ref<Renderer> picture);

  Ref<Item_Wagon> _touched;
};

class Item_Pet_Parallax : public Item_Draggable_parallax, public PointerClickHandler {
  FIELDS(Item_Draggable_parallax, figure)
  Ref<PetFigure> figure;
  Ref<Item_Wagon> seat;  // none while it waits for the train
  bool isEating = false;

  void WaitAt(const Ref<Transform>& place);
  void SitIn(const Ref<Item_Wagon>& target, bool anim);
  void OnPointerClick(PointerEvent&) override;

 private:
  void PickedUp() override { TailState(true); }
  Ref<Item_Wagon> Target() const override { return NearestBelow<Item_Wagon>(); }
  void DropOn(const Ref<Item_Wagon>& target) override;
  void ArrivedHome() override { TailState(!seat || !seat->IsWagon()); }
  void TailState(bool shown) { figure->puppet->SetAttachment("tail", shown ? "" : "none"); }
};

// A garment, an accessory or a food, meant for one pet.
class Item_Parallax : public Item_Draggable_parallax {
  FIELDS(Item_Draggable_parallax, ISS_sizer)
  Content content;
  Ref<Item_Pet_Parallax> pet;
  bool _canTake = false;  // its pet's wish is open

  void SetContent(const Content& newContent, const Ref<Item_Pet_Parallax>& meantFor);
  void Spawn();

 private:
  void PickedUp() override;
  Ref<Item_Wagon> Target() const override;
  void DropOn(const Ref<Item_Wagon>& target) override;
  void ArrivedHome() override { StartFloating(ISS_sizer->transform); }
  Routine BeWorn();
  Routine BeEaten();

  Ref<ItemSpriteSizer> ISS_sizer;
};

}  // namespace lumo::Pets
