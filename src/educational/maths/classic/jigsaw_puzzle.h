#pragma once

#include "educational/framework/drag_game.h"

namespace lumo::Educational::Maths {

class JigsawPuzzleStartData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, JigsawPuzzleDataList, SpokenNames, PuzzlesPerPlay)
  std::vector<std::string> JigsawPuzzleDataList;      // a picture for each round; by name, so that no lobby loads them
  std::vector<std::vector<std::string>> SpokenNames;  // lines that say what each picture shows
  int PuzzlesPerPlay = 0;                             // where each play takes some of them only
};

struct TilePuzzleTD {
  std::string GSPuzzleAnimationSound = "fx_page15", GSPuzzlePartsAnimationSound = "fx_swoosh1";
  RECORD(GSPuzzleAnimationSound, GSPuzzlePartsAnimationSound)
};

// A picture falls into pieces: put it together again.
class Game_JigsawPuzzle : public EducationalDraggingGameBase {
  FIELDS(EducationalDraggingGameBase, _tweaker, _dragItemsPanel, _puzzleOutline, _faintPicture)
  void Warmup(const StartData& startData) override;
  void Activate(const StartData& startData) override;
  void OnDestroy() override { _loadSpritesHandle.Release(); }

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;

  TilePuzzleTD _tweaker;
  Ref<DragItemsPanel> _dragItemsPanel;
  Ref<SceneObject> _puzzleOutline;
  Ref<SpriteRenderer> _faintPicture;
  std::vector<std::string> _gameplaySequence;
  std::vector<std::vector<std::string>> _spokenNames;
  AssetLoad<Sprite> _loadSpritesHandle;
};

}  // namespace lumo::Educational::Maths
