#pragma once

#include <map>

#include "framework/ui/buttons/button_physics.h"
#include "puzzles/colouring/stroke.h"
#include "puzzles/scene/picture_round.h"

// Two kinds that never report done. No loop lists them; the scene PuzzleBrushes shows them.

namespace lumo::Puzzles {

// The item turns grey, and has its colours where the finger has passed.
class Puzzle_ClearGrey : public PictureRound {
  FIELDS(PictureRound, brushSize)
  void OnUpdate() override;

 private:
  void Activate() override;
  void Deactivate() override;

  float brushSize = 0.9f;  // its radius
  Ref<RenderTexture> _renderTexture;
  Stroke _stroke;
};

// The item turns white. Each stroke has a new colour, and stays within the parts of the slot where it began.
class Puzzle_ColorPainting : public PictureRound {
  FIELDS(PictureRound, brushSize)
  void SetColor(Color color) { _paintColor = color; }  // until a stroke begins on a part
  void OnUpdate() override;

 private:
  void Activate() override;
  void Deactivate() override;
  void BeginStroke(Vec2 at);

  float brushSize = 0.9f;
  std::map<int, Ref<RenderTexture>> _textures;  // by slot
  Ref<RenderTexture> _target;
  Color _paintColor;
  Stroke _stroke;
};

// For a button: any colour from turquoise over blue to red.
class GetRundomColor : public Component {
  FIELDS(Component, paintingSystem)
  METHODS(Component, UpdateColor)
  void UpdateColor();

 private:
  Ref<Puzzle_ColorPainting> paintingSystem;
};

// Its button goes on to the next kind and item.
class PuzzleShowcase : public Component {
  FIELDS(Component, kinds, items, nextButton)
  void OnFirstFrame() override;

 private:
  void Next();

  std::vector<Ref<PuzzleBase>> kinds;
  std::vector<Ref<ItemObject>> items;
  Ref<ButtonPhysics> nextButton;
  Ref<PuzzleBase> _kind;
  size_t _shown = 0;
};

}  // namespace lumo::Puzzles
