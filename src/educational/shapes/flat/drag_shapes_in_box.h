#pragma once

#include "educational/framework/classic_game.h"
#include "educational/letters/abc/candies_in_jars.h"
#include "educational/shapes/flat/shape_kinds.h"

namespace lumo::Educational::Shapes::Flat {

// Three kinds a round, never two that are easily mixed up: the other one of each pair comes in the later rounds.
class ShapeBoxDataHelper {
 public:
  RECORD(_availableShapeList)
  std::vector<ShapePropertiesData> _availableShapeList;  // pictures for the boxes

  std::vector<std::string> GetRandomShapesList();
  const ShapePropertiesData* GetShape(const std::string& shapeID) const;  // or none

 private:
  std::vector<std::string> _reservedList;
};

// Two for the first box, as many or one more for each next one, and the rest for the last.
std::vector<int> DrawBoxCounts(size_t boxes, int shapes);

struct DragShapesInBoxTD {
  std::string ShapesSpawnSound = "fx_page11", ShapeBoxSpawnSound = "fx_cartoonjump1",
              ShapeDraggingSound = "fx_sparklesdrag";
  std::string FullBoxClip = "fx_cartoonsuccess1", CorrectlyDraggedShapeSound = "fx_successhigh1",
              BoxHideSound = "fx_page15";
  float ShapeScaleTime = 0.5f, DelayAfterPreviousShapeScale = 0.1f, DelayAfterPreviousShapeBox = 0.5f;
  float ShapeJumpHeight = 2, ShapeJumpDuration = 0.5f, DelayAfterGameFinished = 0.5f, DelayAfterGameFinishSound = 1.5f;
  float BoxScaleUpTime = 0.15f, BoxScaleDownTime = 0.2f;
  float BoxHideTime = 0.35f, DelayAfterBoxHide = 0.4f, DelayAfterAllBoxesHide = 0.4f;
  Ease BoxHideEase = Ease::Linear;
  RECORD(ShapesSpawnSound, ShapeBoxSpawnSound, ShapeDraggingSound, FullBoxClip, CorrectlyDraggedShapeSound,
         BoxHideSound, ShapeScaleTime, DelayAfterPreviousShapeScale, DelayAfterPreviousShapeBox, ShapeJumpHeight,
         ShapeJumpDuration, DelayAfterGameFinished, DelayAfterGameFinishSound, BoxHideTime, DelayAfterBoxHide,
         DelayAfterAllBoxesHide, BoxHideEase, BoxScaleUpTime, BoxScaleDownTime)
};

// Every shape goes into the box of its kind.
class Game_DragShapesInBox : public ClassicGame {
  FIELDS(ClassicGame, _tweaker, _shapeBoxesList, _draggableShapesList, _shapeObjectHelper, SC_WinParticles, _is2D,
         _shapeBoxDataHelper)
  Game_DragShapesInBox() { _help.idle = Help::Idle::Each; }
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  using Shape = Ref<Letters::ItemCandy>;
  using Box = Ref<Letters::ItemObjectsJar>;
  void GenerateRandomShapes();
  Routine StartGame();
  Routine GameFinishedSequence(Box filledLast);
  void OnDragStart(Shape shape);
  void OnDrag(Shape shape);
  void OnDragEnd(Shape shape);
  void PutIn(const Shape& shape, const Box& box);
  void ProcessClick(Vec2 point) override;
  void PlayQuestionAudio() override;
  Box BoxOf(const Shape& shape) const;
  bool IsAnyHeld() const;

  DragShapesInBoxTD _tweaker;
  std::vector<Box> _shapeBoxesList;
  std::vector<Shape> _draggableShapesList, _draggableShapeActiveList;  // all, and those still to be placed
  Ref<ShapeObjectHelper> _shapeObjectHelper;
  Ref<ItemParticleSystem> SC_WinParticles;
  bool _is2D = false;  // the kinds change from round to round
  ShapeBoxDataHelper _shapeBoxDataHelper;
  std::vector<std::string> _arrayRequiredShapes;
  std::string _tappedName;
};

}  // namespace lumo::Educational::Shapes::Flat
