#pragma once

#include "minigames/care/care_pieces.h"

namespace lumo::Care {

inline constexpr char kBlenderId[] = "blender";  // of an open blender, and of the fruits that are ordered

// Squashes gently on its shelf until it is carried to the blender.
class ItemFruit_FruitJuice : public StoryDragItem {
  FIELDS(StoryDragItem, juiceColor)
  Color juiceColor;
  bool IsBlendered = false;

  void Init() override;
  void Spawn(Vec2 placePos);
  void MakeDemanded() { objectID = kBlenderId; }
  void OnBlenderEnter();
  void GetBackToFridgeAfterBlenderIsFull();
  void MakeInteractable();
  Vec2 PlaceInFrindge() const { return _defaultPosition; }

 private:
  void ArrivedHome() override;
  void StartIdling() override { StartWiggling(); }
  void StopIdling() override { StopWiggling(); }
  void StartWiggling();
  void StopWiggling();

  Ref<Transform> _parent;
  Vec3 _pictureScale;
  bool _isLocked = false;  // until the next child's turn
};

}  // namespace lumo::Care
