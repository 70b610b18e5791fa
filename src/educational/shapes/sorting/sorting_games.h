#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/shapes/shape_drag_game.h"

// Things are dragged into containers that take several each.
namespace lumo::Educational::Shapes::Sorting {

struct ClassifyAndSortingDragTD : ShapeDragTD {
  FIELDS(ShapeDragTD, SGCardAnimationDuration, SGCardAnimationSound, SGCardAnimationDelay)
  float SGCardAnimationDuration = 0, SGCardAnimationDelay = 0;
  Ref<AudioClip> SGCardAnimationSound;
};

class SortingGame : public ShapeDragGame {
  FIELDS(ShapeDragGame, _tweaker)
  void Activate(const StartData& startData) override { Begin(_tweaker, startData); }

 protected:
  void CloseAndEmptyContainers();
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) override;

  ClassifyAndSortingDragTD _tweaker;
};

struct ShapeAndOutline_Colors {
  Ref<Sprite> Shape, Outline;
  RECORD(Shape, Outline)
};

// Every shape goes into the paint pot of its colour.
class Game_Colors : public SortingGame {
  FIELDS(SortingGame, _spritesDatasRound1List, _spritesDatasRound2List, _paintShapeSRs, _shapeSprites, _dragItemsPanel,
         _drops, _rainbow)

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) override;
  std::string NameOf(const DraggableItemBase& piece) const override { return "fx_tx_color_" + piece.ItemID; }
  std::vector<SpritesData>& Colors() { return _roundsPlayed == 0 ? _spritesDatasRound1List : _spritesDatasRound2List; }
  void SetPaintColorData();
  void SetDataDraggables();
  void PaintRainbow(const std::string& color);
  Routine Pop(Mover thing, float scale);

  std::vector<SpritesData> _spritesDatasRound1List, _spritesDatasRound2List;
  std::vector<Ref<SpriteRenderer>> _paintShapeSRs;  // the splash on each pot
  std::vector<ShapeAndOutline_Colors> _shapeSprites;
  Ref<DragItemsPanel> _dragItemsPanel;
  Ref<ParticleSystem> _drops;  // of paint
  Ref<Transform> _rainbow;     // a band for each colour, named like it
};

// Every button goes into the basket of its kind, whatever its colour.
class Game_DragButtons : public SortingGame {
  FIELDS(SortingGame, _spritesDatasList, _colorDataList, _garland)

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  void Deal();
  Routine ThreadButtons();
  template <class T>
  Routine GrowInTurn(std::vector<Ref<T>> things);

  std::vector<SpritesData> _spritesDatasList;
  Ref<ColorDataContainer> _colorDataList;
  Ref<Keepsakes> _garland;  // of all buttons that were sorted
};

}  // namespace lumo::Educational::Shapes::Sorting
