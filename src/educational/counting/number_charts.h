#pragma once

#include "educational/counting/counting_drag_game.h"

// A chart of the numbers 1 to 20 with six gaps; the child fills them with the blocks from a tray.
namespace lumo::Educational::Counting {

struct NumberChartRandomizer {
  // So many of the cells, of which no two are neighbours. Of all twenty, six are always found.
  static std::vector<int> GetRandomCellIndexes(std::vector<int> numbersList, int cellsToPlaceCount);
  static void RemoveAdditional(std::vector<int>& listToRemove, int randomNumber);  // the neighbours of that cell
};

// A number block: a plate that grows where it stands.
class ItemNumberDraggable : public ItemAnswerDraggable {
  FIELDS(ItemAnswerDraggable)
  void Spawn(float size, float time, Ease ease) override { CountingDraggableBase::Spawn(size, time, ease); }
};

class ItemNumberPlace : public CountingPlaceBase {
  FIELDS(CountingPlaceBase, _contentGO)
  Ref<SceneObject> _contentGO;  // what it shows while it is empty

  void TouchIn() override;
  void TouchOut() override;
};

struct NumberChartsTD {
  float DelayBeforeRoundStart = 0.1f, PanelSpawnTime = 0.4f, DelayAfterPanelSpawn = 0.4f, NumberSpawnTime = 0.2f;
  float DelayAfterNumberSpawn = 0.15f, DelayAfterAllNumberSpawn = 0.3f, DraggableNumberSpawnTime = 0.4f;
  float DelayAfterDraggableNumberSpawn = 0.4f, DelayAFterAllDraggableNumbersSpawn = 0.1f, DelayBeforeRoundEnd = 0.8f;
  float DelayAfterRoundEnd = 1, NumberMoveTime = 0.5f;
  Ease PanelSpawnEase = Ease::InSine, NumberSpawnEase = Ease::InSine, DraggableNumberSpawnEase = Ease::InSine;
  Ref<AudioClip> PanelSpawnSound, NumberSpawnSound, DraggableNumberSpawnSound, DragSound;
  RECORD(DelayBeforeRoundStart, PanelSpawnTime, DelayAfterPanelSpawn, NumberSpawnTime, DelayAfterNumberSpawn,
         DelayAfterAllNumberSpawn, DraggableNumberSpawnTime, DelayAfterDraggableNumberSpawn,
         DelayAFterAllDraggableNumbersSpawn, DelayBeforeRoundEnd, DelayAfterRoundEnd, NumberMoveTime, PanelSpawnEase,
         NumberSpawnEase, DraggableNumberSpawnEase, PanelSpawnSound, NumberSpawnSound, DraggableNumberSpawnSound,
         DragSound)
};

// There is one round; _roundsPlayed counts the blocks that have landed.
class Game_NumberCharts : public CountingGamesDraggingBase {
  FIELDS(CountingGamesDraggingBase, _tweaker, _numberDraggableList, _numberPlaceList, _numberCellPlacesList, _panelGO)
  void Activate(const StartData& startData) override;

 private:
  void Init() override;
  void PrepareRound() override;
  void ActivatePlayableCells();
  void SetPlaces();
  Routine RoundStartSequence() override;
  Routine SpawnGivenNumbers();
  Routine SpawnInTray(Draggable block);
  void TakeDraggableToCorrectPosition(Draggable block, Place cell) override;
  void CheckForFinish(const Draggable& placed);
  Routine SpawnNew(Vec3 slot);
  Routine RoundEndSequence() override;

  NumberChartsTD _tweaker;
  std::vector<Ref<ItemNumberDraggable>> _numberDraggableList;  // each stands in its cell
  std::vector<Ref<ItemNumberPlace>> _numberPlaceList;
  std::vector<Ref<Transform>> _numberCellPlacesList;  // the tray's slots
  Ref<SceneObject> _panelGO;
  std::vector<Draggable> _additionalDraggableList;  // held back until a slot is free
};

}  // namespace lumo::Educational::Counting
