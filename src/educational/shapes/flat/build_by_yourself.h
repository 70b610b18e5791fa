#pragma once

#include "educational/shapes/flat/drag_items.h"

namespace lumo::Educational::Shapes::Flat {

// One slot of the strip. It always has a shape on offer.
class ItemDraggableShapeHolder : public Component {
  FIELDS(Component, _shapeID, _itemShapeDraggable)
  Event<Ref<ItemShapeDraggable>> DraggableShapeSpawnedEvent;  // with each new copy
  std::string _shapeID;
  Ref<ItemShapeDraggable> _itemShapeDraggable;
};

// A ring of holders, five of which are seen.
class DraggableShapesScroller : public Component {
  FIELDS(Component, DraggableShapesHolderList, _shapesTransform, _changePosBy)
  Event<bool> ScrollMoveEvent;  // after each scroll, with false: nothing is to grow
  std::vector<Ref<ItemDraggableShapeHolder>> DraggableShapesHolderList;

  void Scroll(int direction);  // 1 moves the strip to the right
  void ShowWindow();
  std::vector<Ref<ItemDraggableShapeHolder>> Window() const;

 private:
  const Ref<ItemDraggableShapeHolder>& HolderAt(int index) const;
  static constexpr int kWindow = 5;
  Ref<Transform> _shapesTransform;
  float _changePosBy = 3.2f;
  int _currentIndexFirst = 0;
  bool _isInScroll = false;
};

class ScrollerButton : public Component, public PointerClickHandler {
  FIELDS(Component, _draggableShapesScroller, _scollValue)
  void OnPointerClick(PointerEvent& event) override;

 private:
  Ref<DraggableShapesScroller> _draggableShapesScroller;
  int _scollValue = 1;
  bool _isScrolling = false;
};

// The area to build on. Two quick taps on its bin clear it.
class Panel : public Component {
  FIELDS(Component, PanelCollider, ShapesTransformParentGO, _trashBinTextGO)
  METHODS(Component, OnTrashBinButtonClicked)
  Ref<Collider> PanelCollider;
  Ref<Transform> ShapesTransformParentGO;

  bool Holds(const ItemShapeDraggable& shape) const;  // all of it
  void OnTrashBinButtonClicked();
  void OnUpdate() override;

 private:
  void Clear();

  Ref<SceneObject> _trashBinTextGO;
  float _intervalBetweenCLicks = 0;  // left for the second tap
};

// Lives in what the child has built. When it moves in it says hello, and one hears what was built.
class Resident : public Component {
  FIELDS(Component, _hello, _homeName)
  std::string _hello, _homeName;
};

struct BuildByYourselfTD {
  std::string PanelSpawnSound = "fx_page11", ScrollerSpawnSound = "fx_pop1", DragSound = "fx_sparklesdrag";
  std::string ShapeFallSound = "fx_swoosh1", ShapeScaleDownSound = "fx_page15";
  float GSStartDelay = 0.3f, PanelSpawnTime = 0.4f, DelayAfterPanelSpawn = 0.4f;
  float ScrollerSpawnTime = 0.4f, DelayAfterScrollerSpawn = 0.45f;
  float MinimumShapeRotation = -10, MaximumShapeRotation = 10, ShapeRotationTime = 0.2f;
  float ShapeFallTime = 0.4f, ShapeScaleDownTime = 0.3f, ShapeReturningTime = 0.5f;
  Ease PanelSpawnEase = Ease::InSine, ScrollerSpawnEase = Ease::OutSine;
  Ease ShapeRotationEase = Ease::Linear, ShapeFallEase = Ease::OutSine, ShapeScaleDownEase = Ease::InSine;
  RECORD(PanelSpawnSound, ScrollerSpawnSound, DragSound, ShapeFallSound, ShapeScaleDownSound, GSStartDelay,
         PanelSpawnTime, DelayAfterPanelSpawn, ScrollerSpawnTime, DelayAfterScrollerSpawn, MinimumShapeRotation,
         MaximumShapeRotation, ShapeRotationTime, ShapeFallTime, ShapeScaleDownTime, ShapeReturningTime, PanelSpawnEase,
         ScrollerSpawnEase, ShapeRotationEase, ShapeFallEase, ShapeScaleDownEase)
};

// Free play without an end: shapes from the strip are laid into a picture.
class Game_BuildByYourself : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _tweaker, _draggableShapesScroller, _panel, _additionalVoice, _shapeObjectHelper,
         _houseResidents, _treeResident, _sunFace, _driver)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  using Shape = Ref<ItemShapeDraggable>;
  using Holder = Ref<ItemDraggableShapeHolder>;
  Routine StartSequence();
  Routine Introduce();
  Routine PlayQuestionSequence();
  void EndQuestion();  // a shape lies right: its name is heard instead
  void Offer(const Holder& holder, const Shape& shape, Color color);
  void OnDragStart(Shape shape);
  void OnDragEnd(const Shape& shape, const Holder& holder);
  void PutDown(const Shape& shape, const Holder& holder);
  void ThrowAway(const Shape& shape);
  void SettleResidents();
  Ref<Resident> ResidentFor(const Shape& shape, const std::vector<Shape>& built) const;
  void SayKind(const Shape& shape);

  BuildByYourselfTD _tweaker;
  Ref<DraggableShapesScroller> _draggableShapesScroller;
  Ref<Panel> _panel;
  std::string _additionalVoice, _lastName;
  Ref<ShapeObjectHelper> _shapeObjectHelper;
  std::vector<Ref<Resident>> _houseResidents;
  Ref<Resident> _treeResident, _sunFace, _driver;
  std::vector<Shape> _held;
  int _restingSortOrder = 5, _draggingSortOrder = 11;
  RoutineHandle _asking;
  bool _canPlaySound = false;
};

}  // namespace lumo::Educational::Shapes::Flat
