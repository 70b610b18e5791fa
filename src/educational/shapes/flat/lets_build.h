#pragma once

#include "educational/shapes/flat/placing_game.h"

namespace lumo::Educational::Shapes::Flat {

// A piece of a picture and its place. Pieces of one shape, size and turn can take each other's places.
struct BuildableShapePairs {
  std::string Shape;
  Vec2 At;
  float Size = 1;
  Vec3 Turn;
  Color Fill;
  RECORD(Shape, At, Size, Turn, Fill)
};

struct ItemBuildableShape {
  std::string _buildableShapeID;
  int MinimalCorrect = 2, MaximalCorrect = 5;               // pieces that stay; the latter is left out
  std::vector<BuildableShapePairs> BuildableShapePairList;  // back to front
  Ref<Sprite> Ground;                                       // in front of the paper's meadow, if it needs another
  Vec2 Face;                                                // where it smiles once it is whole
  float FaceSize = 0;                                       // of things that have one
  RECORD(_buildableShapeID, MinimalCorrect, MaximalCorrect, BuildableShapePairList, Ground, Face, FaceSize)
};

struct LetsBuildDragAndFillTD {
  std::string BuildableShapeSpawnSound = "fx_page11", DraggablePlacesHideSound = "fx_page15";
  std::string ShapeDraggableSpawnAudio = "fx_pop1", CorrectSound = "fx_cartoonsuccess1";
  std::string BuildableShapeHideSound = "fx_swoosh1", PanelHideSound = "fx_page15";
  float DelayBeforeRoundStart = 0.2f, PanelSpawnTime = 0.4f, DelayAfterPanelSpawn = 0.4f;
  float BuildableShapeSpawnTime = 0.4f, DelayAfterBuildableShapeSpawn = 1.5f;
  float DraggablePlacesHideTime = 0.3f, DelayAfterDraggablePlacesHide = 0.5f, ShapeDraggableSpawnTime = 0.3f;
  float DelayBeforeRoundEnd = 0.9f, DelayAfterCorrectSoundPLayed = 1;
  float BuildableShapeHideTime = 0.4f, DelayAfterBuildableShapeHide = 1, PanelHideTime = 0.4f,
        DelayAfterPanelHide = 0.4f;
  Ease PanelSpawnEase = Ease::InSine, BuildableShapeSpawnEase = Ease::InSine, BuildableShapeHideEase = Ease::InSine;
  Ease DraggablePlacesHideEase = Ease::InOutSine, ShapeDraggableSpawnEase = Ease::InOutSine,
       PanelHideEase = Ease::InSine;
  RECORD(BuildableShapeSpawnSound, DraggablePlacesHideSound, ShapeDraggableSpawnAudio, CorrectSound,
         BuildableShapeHideSound, PanelHideSound, DelayBeforeRoundStart, PanelSpawnTime, DelayAfterPanelSpawn,
         BuildableShapeSpawnTime, DelayAfterBuildableShapeSpawn, DraggablePlacesHideTime, DelayAfterDraggablePlacesHide,
         ShapeDraggableSpawnTime, DelayBeforeRoundEnd, DelayAfterCorrectSoundPLayed, BuildableShapeHideTime,
         DelayAfterBuildableShapeHide, PanelHideTime, DelayAfterPanelHide, PanelSpawnEase, BuildableShapeSpawnEase,
         BuildableShapeHideEase, DraggablePlacesHideEase, ShapeDraggableSpawnEase, PanelHideEase)
};

// A picture of shapes is shown whole and loses some of them; the child puts them back, from four on offer.
class Game_LetsBuild : public ShapePlacingGame {
  FIELDS(ShapePlacingGame, _tweaker, _roundsToPlay, _itemBuildableShapeList, ShapePositionTransformsList, _shapePanelTR,
         _pictureTR, _things, _ground, _album, _shapeObjectHelper, _pieceModel, _placeModel, _faceModel)
  void Activate(const StartData& startData) override;

 private:
  Routine RoundStartSequence();
  Routine RoundEndSequence();
  Routine FinishGameSequence();
  void SetRandomBuildableShape();
  Ref<Transform> KeepPicture();
  std::pair<Piece, Place> MakePair(const BuildableShapePairs& data, int order);
  void ShowNewShape(Vec3 spot, float time, Ease ease);
  void Accepted(const Piece& piece) override;
  void Landed(const Place& place) override;

  LetsBuildDragAndFillTD _tweaker;
  std::vector<ItemBuildableShape> _itemBuildableShapeList;  // those not yet built
  std::vector<Ref<Transform>> ShapePositionTransformsList;
  Ref<Transform> _shapePanelTR, _pictureTR;
  Ref<Animator> _things;  // holds the pieces, and has a state for each finished picture
  Ref<SpriteRenderer> _ground;
  std::vector<Ref<SpriteRenderer>> _album;  // all that was built, for the party
  Ref<ShapeObjectHelper> _shapeObjectHelper;
  Piece _pieceModel;
  Place _placeModel;
  Ref<Transform> _faceModel, _face;
  std::vector<Piece> _waitingPieces;
  std::string _buildableShapeID;
  int _roundsToPlay = 4, _roundPlayed = 0;
  size_t _missingCount = 0;
};

}  // namespace lumo::Educational::Shapes::Flat
