#pragma once

#include "puzzles/framework/item_bush.h"
#include "puzzles/framework/puzzle_map.h"

namespace lumo::Puzzles {

// What an island's scene offers the puzzle scene: its items, its map, its transition and its bush.
class MapController : public Component {
  FIELDS(Component, arrayObjectTemplates, SC_PuzzleMap, SC_SliceExtraItem, SC_ParalexManager, SC_BalloonParalex,
         SC_ItemParalex)
  static inline Ref<MapController> Instance;
  Callback<> Callback_StartPuzzle;  // the bush has opened
  Callback<> Callback_ParalexEnd;
  std::vector<Ref<ItemObject>> arrayObjectTemplates;

  void Init();
  void SetCurrentParalexItem(const Ref<Transform>& item) { SC_ItemParalex->SetCurrentObject(item); }
  void ActivateParalex(bool loop, bool loadSliceExtraItem);
  void StopParalex();
  void HideParalex() { SC_ParalexManager->Hide(); }
  void HideParalexAfterDelay(float delay);
  void ResetMap();
  void DeactivateMap();
  void ClosePuzzleGame() { SC_PuzzleMap->OnGameExit(); }
  void OnWake() override { Instance = this; }

 private:
  Ref<PuzzleMap> SC_PuzzleMap;
  Ref<ItemBush> SC_SliceExtraItem;
  Ref<ParalexManager> SC_ParalexManager;
  Ref<BalloonParalex> SC_BalloonParalex;
  Ref<ItemParalex> SC_ItemParalex;
};

}  // namespace lumo::Puzzles
