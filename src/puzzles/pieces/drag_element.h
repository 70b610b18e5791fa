#pragma once

#include "puzzles/scene/picture_round.h"
#include "toolkit/slicing/slicer.h"

namespace lumo::Puzzles {

// A whole item, small, that is offered for the silhouette.
class ItemDragElement : public ItemDrag {
  FIELDS(ItemDrag, glowObject)
  Ref<ItemObject> itemObject;
  Callback<Ref<ItemDragElement>> onDragEnd;

  void Carry(const Ref<ItemObject>& copy, Vec2 slot);
  void Appear(Vec2 from);
  void TouchDown() override;
  void CheckConditions() override { onDragEnd(this); }
  void ShakeAndBack() override;
  void GoToStartPosition();

 private:
  void ArrivedHome() override;
  Ref<SceneObject> glowObject;
};

// The item is a silhouette; of three that are offered, the child drags the right one onto it.
class Puzzle_DragElement : public PictureRound {
  FIELDS(PictureRound, slicer, outlineMaterial, itemDragPrefab)
  const std::vector<Ref<ItemDragElement>>& Offered() const { return _arrayActiveGameobjects; }
  void OnUpdate() override;

 private:
  void PrepareElement() override;
  void Activate() override;
  void Deactivate() override;
  Routine Offer();
  void OnDragEnd(Ref<ItemDragElement> element);
  bool IsOnSilhouette(const Ref<ItemDragElement>& element) const;
  void ClearActiveObjects();
  Routine StartTutorial();

  Ref<Slicer> slicer;
  Ref<Material> outlineMaterial;
  Ref<ItemDragElement> itemDragPrefab;
  std::vector<Ref<ItemDragElement>> _arrayActiveGameobjects;
  Ref<ItemDragElement> _currentPuzzleObject;
  Vec3 _currentObjectScale;
  bool _touchedSilhouette = false;
};

}  // namespace lumo::Puzzles
