#pragma once

#include "educational/framework/drag_game.h"
#include "educational/framework/items/keepsakes.h"

namespace lumo::Educational::Maths {

class JigsawPuzzleStartData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, JigsawPuzzleDataList, SpokenNames, Heroes, HeroNames, PuzzlesPerPlay)
  std::vector<std::string> JigsawPuzzleDataList;      // a picture for each round; by name, so that no lobby loads them
  std::vector<std::vector<std::string>> SpokenNames;  // lines that say what each picture shows
  // How each of those in it leaves the finished picture: "leap", "fly", "drive", or "bounce" for what stays. The
  // picture "zoo" has the sprites "zoo_ground", "zoo_hero_1" and so on. Without heroes the picture alone is enough.
  std::vector<std::vector<std::string>> Heroes;
  std::vector<std::string> HeroNames;  // said as the first, the second and the third one leaves, where they are counted
  int PuzzlesPerPlay = 0;              // where a play takes so many: one of each equal part of the list
};

struct TilePuzzleTD {
  std::string GSPuzzleAnimationSound = "fx_page15", GSPuzzlePartsAnimationSound = "fx_swoosh1";
  RECORD(GSPuzzleAnimationSound, GSPuzzlePartsAnimationSound)
};

// A picture falls into pieces: put it together again, and who is in it comes out. At the end all pictures are on show.
class Game_JigsawPuzzle : public EducationalDraggingGameBase {
  FIELDS(EducationalDraggingGameBase, _tweaker, _dragItemsPanel, _puzzleOutline, _faintPicture, _wholePicture, _window,
         _heroes, _gallery)
  void Warmup(const StartData& startData) override;
  void Activate(const StartData& startData) override;
  void OnDestroy() override { _loadSpritesHandle.Release(); }

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  void CutPieces();
  void NamePicture(size_t round);
  float WakePicture();  // when the last one begins to leave
  void ShowGallery();
  const std::string& PictureName() const { return _gameplaySequence.at(static_cast<size_t>(_roundsPlayed)); }

  TilePuzzleTD _tweaker;
  Ref<DragItemsPanel> _dragItemsPanel;
  Ref<SceneObject> _puzzleOutline;
  Ref<SpriteRenderer> _faintPicture, _wholePicture;  // the latter without its heroes, who stand before it
  Ref<SpriteMask> _window;
  std::vector<Ref<SpriteRenderer>> _heroes;
  Ref<Keepsakes> _gallery;
  std::vector<std::string> _gameplaySequence;
  std::vector<std::vector<std::string>> _spokenNames, _waysOut;
  std::vector<std::string> _heroNames;
  AssetLoad<Sprite> _loadSpritesHandle;
};

}  // namespace lumo::Educational::Maths
