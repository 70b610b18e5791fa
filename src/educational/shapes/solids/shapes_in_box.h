#pragma once

#include "educational/shapes/shape_drag_game.h"

namespace lumo::Educational::Shapes::Solids {

// Something from real life that has the shape of a solid.
struct ThingInBox {
  std::string ShapeID, Sentence;  // "The ball is a sphere."
  Ref<Sprite> Picture;
  RECORD(ShapeID, Sentence, Picture)
};

// A box shows a solid. One of the pieces has that shape and goes into it; the others all have one other shape.
// Out of the box comes a thing of the same shape, which the camel takes away; in the end all of them lie on its cart.
class Game_ShapesInBox : public PoppingShapesGame {
  FIELDS(PoppingShapesGame, _cart, _things, _surprise, _load)
  void Activate(const StartData& startData) override;

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  void PlayQuestionAudio() override;
  SpritesData Deal();  // tells the shape for the box
  Routine Surprise();
  void ShowSurprise();
  void Leave();
  void ComeBack();
  void ShowAll();

  Ref<Animator> _cart;  // its states "leave" and "come": each parcel is taken away; and "show all"
  std::vector<ThingInBox> _things;
  Ref<ItemSpriteSizer> _surprise;
  std::vector<Ref<ItemSpriteSizer>> _load;  // on the cart, hidden
  Vec3 _parcelPlace;
  std::vector<SpritesData> _unusedShapes;
};

}  // namespace lumo::Educational::Shapes::Solids
