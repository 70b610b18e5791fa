#pragma once

#include "educational/counting/counting_drag_game.h"
#include "educational/counting/pattern_generators.h"

// The child copies a row of six shapes, in which two or three repeat, with pieces from a tray.
namespace lumo::Educational::Counting {

struct ShapePatternsTD {
  float DelayBeforeGameStart = 0.3f, PatternPanelSpawnTime = 0.4f, DelayAfterPatternPanelSpawn = 0.4f;
  float PatternScaleTime = 0.2f, PatternScaleDelay = 0.2f, DelayAfterPatternSpawn = 1.5f;
  float PatternDraggableSpawnTime = 0.4f, DelayAfterPatternDraggableSpawn = 0.4f;
  float DelayAfterAllPatternDraggableSpawn = 0.4f;
  float DelayBeforeRoundEnd = 0.3f, PatternPanelHideTime = 0.4f, DelayAfterPatternPanelHide = 0.4f;
  Ease PatternPanelSpawnEase = Ease::InSine, PatternScaleEase = Ease::InSine, PatternPanelHideEase = Ease::InSine;
  Ref<AudioClip> PatternPanelSpawnSound, PatternSound, PatternDraggableSpawnSound, PatternPanelHideSound, DragSound;
  RECORD(DelayBeforeGameStart, PatternPanelSpawnTime, DelayAfterPatternPanelSpawn, PatternScaleTime, PatternScaleDelay,
         DelayAfterPatternSpawn, PatternDraggableSpawnTime, DelayAfterPatternDraggableSpawn,
         DelayAfterAllPatternDraggableSpawn, DelayBeforeRoundEnd, PatternPanelHideTime, DelayAfterPatternPanelHide,
         PatternPanelSpawnEase, PatternScaleEase, PatternPanelHideEase, PatternPanelSpawnSound, PatternSound,
         PatternDraggableSpawnSound, PatternPanelHideSound, DragSound)
};

class ItemPatternDraggable : public CountingDraggableBase {
  FIELDS(CountingDraggableBase, _shapeOutlineRenderer, _face, _itemSpriteSizer)
  Ref<SpriteRenderer> _shapeOutlineRenderer;
  Ref<Transform> _face;  // of a passenger; a piece on the tray has none
  Ref<ItemSpriteSizer> _itemSpriteSizer;

  void Init() override;
  void SetData(const PatternShape& shape);
  void PutOnTray(Vec3 home);  // a place in its first parent
  void ShakeObject() override;
  void Smile();
  void ResetDraggable();  // hidden, and off its place

 private:
  Ref<Transform> _defaultParentTR;
};

class ItemPatternPlace : public CountingPlaceBase {
  FIELDS(CountingPlaceBase, _placeRenderer)
  Ref<SpriteRenderer> _placeRenderer;  // lights up under a piece

  void Init(float setDefaultAlpha);
  void TouchIn() override;
  void TouchOut() override;
  void AfterCorrectlyAssigned() override { _placeRenderer->SetActive(false); }
  void ResetPlace();

 private:
  float _defaultAlpha = 0;  // after a piece has left
};

class ItemPatternPanel : public Component {
  FIELDS(Component, _itemSpriteSizerList)
  std::vector<Ref<ItemSpriteSizer>> _itemSpriteSizerList;

  void SetRow(const std::vector<PatternShape>& row, float scale = 0);  // at 0, not seen until SpawnPattern
  void ResetPanel();                                                   // its shapes are no longer seen
  void Spawn(float time, Ease ease) { GrowIn(transform, 1, time, ease); }
  Routine SpawnPattern(float alpha, ShapePatternsTD td);
  void Hide(float time, Ease ease) { ShrinkAway(transform, 0, time, ease); }
};

class Game_ShapePattern : public CountingGamesDraggingBase {
  FIELDS(CountingGamesDraggingBase, _tweaker, _sideBarPositionList, _patternDraggableList, _patternPlaceList,
         _patternPanel, _patternDraggablePanel, _memento)
  void Activate(const StartData& startData) override;

 private:
  using Piece = Ref<ItemPatternDraggable>;
  void LoadData(const PatternGamesStartedData& data);
  void Init() override;
  void PrepareRound() override;
  std::vector<PatternShape> ChoosePattern();
  void SetContent(const std::vector<PatternShape>& row);
  void SetPositions();
  void Offer(const Piece& piece, Vec3 home);
  Routine RoundStartSequence() override;
  Routine SpawnPiece(Draggable piece);
  void OnCorrectlyPlaced(Draggable placed);
  Routine RoundEndSequence() override;
  void SingPattern();
  void ResetPlayable();

  ShapePatternsTD _tweaker;
  std::vector<Ref<Transform>> _sideBarPositionList;  // the places on the tray; their parent lies where the pieces' does
  std::vector<Piece> _patternDraggableList;
  std::vector<Piece> _patternDraggableReservedList;  // those that wait for a place on the tray
  std::vector<Ref<ItemPatternPlace>> _patternPlaceList;
  Ref<ItemPatternPanel> _patternPanel, _patternDraggablePanel;  // the model, and what carries the places
  Ref<ItemPatternPanel> _memento;                               // keeps the last row for the party; or none
  ShapePatternHelper _shapePatternHelper;
  std::vector<PatternShapeType> _playableShapeTypesList;
  bool _useDefaultPlaces = false;
  int _differentShapePatternCount = 0;
};

}  // namespace lumo::Educational::Counting
