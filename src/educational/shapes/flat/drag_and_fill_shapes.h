#pragma once

#include "educational/shapes/flat/placing_game.h"
#include "framework/ui/text/localized_text.h"

namespace lumo::Educational::Shapes::Flat {

enum class Shape_Type { SQUARE, TRIANGLE, RECTANGLE, CIRCLE, HEXAGON, PENTAGON };

struct ShapeType {
  Vec3 ShapeRotation;
  ShapePropertiesData ShapeData;
  RECORD(ShapeRotation, ShapeData)
};

class ShapesGamesStartData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, Shape_Type, GameShapesList)
  Flat::Shape_Type Shape_Type = Flat::Shape_Type::SQUARE;
  std::vector<ShapeType> GameShapesList;  // each with its outline, in the order of the anchors
};

// The anchors for one kind of shape, where a panel serves several.
struct ItemShapeContainer {
  Shape_Type _shapeType = Shape_Type::SQUARE;
  Ref<SceneObject> _shapePointsContainerGO;
  std::vector<Ref<Transform>> _shapePlaceTRList;
  RECORD(_shapeType, _shapePointsContainerGO, _shapePlaceTRList)

  void ActivateContainer(bool active) const { _shapePointsContainerGO->SetActive(active); }
};

struct DragAndFillShapesTD {
  std::string PanelSpawnSound = "fx_page11", ShapePlaceSpawnAudio = "fx_page17", ShapeDraggableSpawnAudio = "fx_pop1";
  std::string FinaleSound;
  float GSStartDelay = 0.2f, PanelSpawnTime = 0.3f, DelayAfterPanelSpawn = 0.3f;
  float ShapePlaceSpawnTime = 0.3f, DelayAfterShapePlaceSpawn = 0.3f, DelayAfterAllShapePlaceSpawned = 0.4f;
  float ShapeDraggableSpawnTime = 0.3f, DelayAfterShapeDraggableSpawn = 0.3f;
  float DelayAfterGameFinished = 0.5f, DelayAfterGameFinishSound = 1.5f, DelayAfterPanelHide = 0.3f;
  Ease PanelSpawnEase = Ease::OutSine;
  Ease ShapePlaceSpawnEase = Ease::InOutSine, ShapeDraggableSpawnEase = Ease::InOutSine;
  RECORD(PanelSpawnSound, ShapePlaceSpawnAudio, ShapeDraggableSpawnAudio, FinaleSound, GSStartDelay, PanelSpawnTime,
         DelayAfterPanelSpawn, ShapePlaceSpawnTime, DelayAfterShapePlaceSpawn, DelayAfterAllShapePlaceSpawned,
         ShapeDraggableSpawnTime, DelayAfterShapeDraggableSpawn, DelayAfterGameFinished, DelayAfterGameFinishSound,
         DelayAfterPanelHide, PanelSpawnEase, ShapePlaceSpawnEase, ShapeDraggableSpawnEase)
};

// The middles of slots of these heights, stacked from the top of the screen down.
std::vector<float> ColumnCenters(const std::vector<float>& heights, float padding);

// Things lack some shapes of one kind, which wait in a column beside them.
class Game_DragAndFillShapes : public ShapePlacingGame {
  FIELDS(ShapePlacingGame, _tweaker, _shapeDraggableList, _shapePlaceList, _anchors, _shapePlaceContainerList,
         _sentences, _shapePanel, _shapeText, _questionPrefix, _innerPadding)
  void Activate(const StartData& startData) override;

 private:
  void ChooseAnchors(Shape_Type kind);
  void SetContent(const ShapesGamesStartData& data);
  void PlayQuestionAudio() override;
  Routine StartSequence();
  Routine FinishGameSequence();
  void Accepted(const Piece& piece) override;
  void Landed(const Place& place) override;

  DragAndFillShapesTD _tweaker;
  std::vector<Piece> _shapeDraggableList;
  std::vector<Place> _shapePlaceList;
  std::vector<Ref<Transform>> _anchors;  // where the outlines lie; an anchor's scale is the size of its outline
  std::vector<ItemShapeContainer> _shapePlaceContainerList;  // the game's kind brings its own anchors
  std::vector<std::string> _sentences;                       // "The wheel is a circle.", one for each anchor
  Ref<Animator> _shapePanel;  // plays the state of an anchor's name when it is filled, and "finale" at the end
  Ref<LocalizedText> _shapeText;
  std::string _questionPrefix, _question, _kind;
  float _innerPadding = 1.7f;
  size_t _correctlyAssignedItemCount = 0;
};

}  // namespace lumo::Educational::Shapes::Flat
