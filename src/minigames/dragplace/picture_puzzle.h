#pragma once

#include "toolkit/minigame/round_game.h"

// The picture of an animal breaks into pieces; put together again, the animal comes alive. Five pictures,
// cut into more and more pieces.

namespace lumo::DragPlace {

class ItemObject_Puzzle : public Component {
  FIELDS(Component, arraySR, Shadow, _an, soundAnimalName, soundAnimal)
  std::vector<Ref<SpriteRenderer>> arraySR;
  Ref<SceneObject> Shadow;  // this and the following may be missing
  Ref<Animator> _an;
  std::string soundAnimalName, soundAnimal;

  void SetMask(bool bl);
  void Jump();
};

// A piece: it gets a copy of the whole picture, and its mask lets its own part be seen. The scene puts it on its slot.
class ItemFrame_Puzzle : public Product {
  FIELDS(Product)
  ItemFrame_Puzzle();
  void SetObject(const Ref<ItemObject_Puzzle>& picture, Color color);
  void ThrowObject(Vec3 point);
  void TouchDown() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;

 private:
  Ref<ItemObject_Puzzle> _itemObject;
  float _defaultAngle = 0;
};

// A slot; its outline shows under a piece that hovers over it.
class ItemShape_Puzzle : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, SR_Main)
  Ref<SpriteRenderer> SR_Main;

  void Init() override;
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;

 private:
  float _alpha = 1;
};

// How a picture is cut.
struct PuzzleCut {
  std::vector<Ref<ItemFrame_Puzzle>> arrayItemFrames;
  std::vector<Ref<ItemShape_Puzzle>> arrayItemShapes;
  std::vector<Ref<Transform>> arrayDefaultPositions;  // where pieces land
  RECORD(arrayItemFrames, arrayItemShapes, arrayDefaultPositions)
};

class MiniGame_Puzzle : public RoundGame {
  FIELDS(RoundGame, arrayCuts, arrayObjects, An_Box, PS_Smoke, SR_Frame, arrayBackColors)
  std::vector<PuzzleCut> arrayCuts;                  // one for each picture
  std::vector<Ref<ItemObject_Puzzle>> arrayObjects;  // as many or more, on the board
  Ref<Animator> An_Box;
  Ref<ParticleElement> PS_Smoke;
  Ref<SpriteRenderer> SR_Frame;  // the card behind the whole picture
  std::vector<Color> arrayBackColors;

  void OnFirstFrame() override;

 private:
  Routine Open();
  Routine CreateLevel();
  void ThrowPieces();
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  Routine HideLevel();
  Routine HideLevelLast();
  void BringToLife();
  const Ref<ItemObject_Puzzle>& Picture() const { return arrayObjects.at(_levelIndex); }
  PuzzleCut& Cut() { return arrayCuts.at(_levelIndex); }

  size_t _levelIndex = 0;
  size_t _itemCount = 0;
};

}  // namespace lumo::DragPlace
