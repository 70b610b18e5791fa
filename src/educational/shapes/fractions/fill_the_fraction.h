#pragma once

#include "educational/framework/items/keepsakes.h"
#include "toolkit/education/item_interactable.h"

// Each shape on the board, a cake, lacks one of its equal parts; the child drags the loose pieces into their gaps.
namespace lumo::Educational::Shapes::Fractions {

// One part of a shape. Turned about the shape's middle again and again, it makes the whole.
struct ItemShapeData {
  Ref<Sprite> Draggable, DraggableStroke, Topping;
  float Distance = 0;  // of the picture's middle above the shape's
  RECORD(Draggable, DraggableStroke, Topping, Distance)
};

struct RoundData {
  int CutCount = 2;
  std::vector<ItemShapeData> ItemShapeList;  // no two alike, for a piece fits only its own shape
  RECORD(CutCount, ItemShapeList)
};

struct FractionsDragAndFillTD {
  float SGBoardAnimationDuration = 0.4f, SGStartDelay = 0.25f, SGShapeAnimationDuration = 0.3f;
  float SGDelayBeforeDraggable = 0.6f, SGShapedAnimationDelay = 0.15f, DragCollisionDistance = 2.8f;
  float RFDelayAfterSuccessSound = 1.2f, RFCardFinishAnimationDelay = 0.15f, RFDelayAfterCardFinishAnimations = 0.5f;
  float RFDelayAfterCelebrate = 1.5f;
  Ref<AudioClip> SGCardAnimationSound, SGDraggableScaleAnimationSound, RFSuccessSound, DraggingSound;
  RECORD(SGBoardAnimationDuration, SGStartDelay, SGShapeAnimationDuration, SGCardAnimationSound,
         SGDraggableScaleAnimationSound, SGDelayBeforeDraggable, SGShapedAnimationDelay, RFSuccessSound,
         RFDelayAfterSuccessSound, RFCardFinishAnimationDelay, RFDelayAfterCardFinishAnimations, RFDelayAfterCelebrate,
         DraggingSound, DragCollisionDistance)
};

// A part as it is drawn: in its shape, or loose.
class FractionPart : public Component {
  FIELDS(Component, DraggableImage, DraggableStrokeImage, ToppingImage)
  void Show(const ItemShapeData& data, const ColorData& colors, float degrees);
  Ref<SpriteRenderer> DraggableImage, DraggableStrokeImage, ToppingImage;
};

class DraggableShape : public FractionPart {
  FIELDS(FractionPart, Interactable, SortingBehaviour)
  void Offer(Vec3 place, float duration);
  void MoveToStartingLocation();

  Vec3 StartingPosition;
  Ref<ItemInteractable> Interactable;
  Ref<ItemInteractableSortingBehaviour> SortingBehaviour;
};

class Item_Shape : public Component {
  FIELDS(Component, Draggable, _content, _partTemplate, _gapColor, _helperGlow)
  void SetData(const ItemShapeData& data, int count, const ColorData& colorData);
  void SetWrong();
  void MoveToCorrectlocation();
  void ShowParts();  // they part and join
  Vec3 CorrectLocation() const { return _fill->Position(); }

  bool IsWhole = false;
  Ref<DraggableShape> Draggable;
  Ref<Transform> _content;  // all but the loose piece
  Ref<HelperGlow> _helperGlow;

 private:
  Ref<FractionPart> _partTemplate, _fill;
  Color _gapColor;
};

class Game_DragAndFill : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _tweaker, _colorDataList, _roundDataList, _shapeTemplate, _rowWidth,
         _dragabbleTransformsList, _board, _sweets)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  Routine RoundStartSequence();
  Routine ShowShapes(RoundData round);
  void ShowAdditionalShape(Vec3 place);
  void OnDragStart(Ref<ItemInteractable> piece);
  void OnDragEnd(Ref<ItemInteractable> piece);
  bool IsPieceAtCorrectTarget(const Item_Shape& shape) const;
  void Accept(const Ref<Item_Shape>& shape);
  Routine RoundFinishSequence();
  void ShowWhatMakesAWhole();
  int RoundsToPlay() const { return static_cast<int>(_roundDataList.size()); }

  FractionsDragAndFillTD _tweaker;
  std::vector<ColorData> _colorDataList;
  std::vector<RoundData> _roundDataList;
  Ref<Item_Shape> _shapeTemplate;
  float _rowWidth = 24;  // they stand in a row across the board
  std::vector<Ref<Transform>> _dragabbleTransformsList;
  Ref<Transform> _board;
  Ref<Keepsakes> _sweets;  // on the roof: one for each piece

  std::vector<Ref<Item_Shape>> _shapes;
  size_t _offeredCount = 0;  // the first so many shapes have had their piece laid out
  int _roundsPlayed = 0, _draggingCount = 0;
};

}  // namespace lumo::Educational::Shapes::Fractions
