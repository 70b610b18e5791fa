#pragma once

#include "educational/framework/game_base.h"
#include "toolkit/education/item_interactable.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Maths {

// Template "DragPiece": a picture or a number to drag, with a home to go back to. It hums while a finger holds it.
class DragPiece : public ItemInteractable {
  FIELDS(ItemInteractable, SortingBehaviour, Picture, Text, DraggingSound, _helperGlow, _stroke)
  Ref<ItemInteractableSortingBehaviour> SortingBehaviour;
  Ref<ItemSpriteSizer> Picture;
  Ref<Label> Text;
  Ref<AudioClip> DraggingSound;
  Ref<HelperGlow> _helperGlow;

  void Init();  // in Activate: where it stands now is its home, and it can't be taken yet
  void SetDraggable(bool value);
  void ShowStroke() { _stroke->sprite = Picture->SR_Sprite->sprite; }
  void DisableStroke() { _stroke->sprite = nullptr; }
  void PutHome();
  void GoHome(float duration);  // it can be taken again when it is there
  bool RestsAtHome() const { return IsDragEnabled() && !HasDragStarted(); }

  void OnBeginDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 private:
  Ref<SpriteRenderer> _stroke;  // the picture's shape, a little larger, behind it
  Vec3 _home;
};

}  // namespace lumo::Educational::Maths
