#pragma once

#include <array>

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"

// A picture with silhouettes, and at its side a wooden board with three animals. Each goes onto its silhouette and
// makes room for the next, until the picture is full: nine in the wild, six on the farm.

namespace lumo::DragPlace {

// On the board it has the scale that the scene gives it; in the picture, that of its silhouette.
class BoardAnimal : public Product {
  FIELDS(Product, soundName, soundEffect, TR_Glow)
  std::string soundName, soundEffect;  // its name and its call
  Ref<Transform> TR_Glow;

  void Init() override;
  void Enter(Vec2 slot, float fromX);  // from below; it can be taken on its way

 protected:
  std::string _entrySound;
};

// In the picture it answers a tap.
class ItemProduct_AnimalShapes : public BoardAnimal {
  FIELDS(BoardAnimal, An_Mian)
  ItemProduct_AnimalShapes();
  Ref<Animator> An_Mian;

  void OnUpdate() override;
  void Greet() { An_Mian->SetTrigger("action"); }

 private:
  void Tickle();
};

class ItemProduct_FarmShape : public BoardAnimal {
  FIELDS(BoardAnimal)
  ItemProduct_FarmShape() { _entrySound = "fx_in1"; }
};

class BoardShape : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, SR_Main, Shadow, SC_ParticleSmoke)
  Ref<Transform> TR_Content;  // its parent has the animal's size in the picture
  Ref<SpriteRenderer> SR_Main;
  Ref<SceneObject> Shadow;  // of the animal, once it stands here
  Ref<ParticleElement> SC_ParticleSmoke;

  void Init() override { Hide(false); }
  void Hide(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;

 protected:
  virtual void Landed(const Ref<BoardAnimal>& animal) = 0;
  void Open();
  bool canTake = false;
};

class ItemShape_AnimalShapes : public BoardShape {
  FIELDS(BoardShape)
  void Show(bool anim) override;

 private:
  void Landed(const Ref<BoardAnimal>& animal) override;
};

// The animal's little one runs out of the barn to it.
class ItemShape_FarmShape : public BoardShape {
  FIELDS(BoardShape, TR_Barn, TR_Baby, babyName)
  Ref<Transform> TR_Barn, TR_Baby;
  std::string babyName;

  void Show(bool anim) override;

 private:
  void Landed(const Ref<BoardAnimal>& animal) override;
};

class ShapeBoardGame : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, arrayPlaces, TR_WoodBack, TR_ItemsScrollPoint)
  std::vector<Ref<BoardAnimal>> arrayItemProducts;  // the pool: children of the board that have not come yet
  std::vector<Ref<BoardShape>> arrayPlaces;         // one for each animal
  Ref<Transform> TR_WoodBack;                       // its parent keeps to the right edge of the screen
  Ref<Transform> TR_ItemsScrollPoint;               // animals come from below it; or from below their slots

  void OnFirstFrame() override;

 protected:
  virtual Routine RunStartUp() = 0;
  virtual void Reward(bool isLastAnimal) = 0;
  virtual void Celebrate() = 0;  // the picture is full
  Routine ShowPlaces(float delay, float interval);
  Routine FillBoard();
  void SlideBoard(bool isIn);
  float EntryX() const;  // on the board, like all slots
  virtual float ColumnX() const;

 private:
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  void FillSlot(size_t slot);

  std::array<Ref<ItemDrag>, 3> arrayProductList;  // on the board, from the top
  size_t _levelIndex = 0;                         // animals placed
  RoutineHandle _refill;
};

class MiniGame_AnimalShapes : public ShapeBoardGame {
  FIELDS(ShapeBoardGame, TR_Content, PS_Shower)
  Ref<Transform> TR_Content;          // the picture: it makes room for the board
  Ref<ItemParticleSystem> PS_Shower;  // out of the elephant's trunk

 private:
  Routine RunStartUp() override;
  void Reward(bool isLastAnimal) override;
  void Celebrate() override { StartRoutine(TakeAShower()); }
  Routine TakeAShower();
  void MakeRoom(bool isNeeded);
};

class MiniGame_FarmShape : public ShapeBoardGame {
  FIELDS(ShapeBoardGame, farmer)
  Ref<Puppet> farmer;  // walks in from the right

 private:
  Routine RunStartUp() override;
  void Reward(bool isLastAnimal) override;
  void Celebrate() override { StartRoutine(Sing()); }
  float ColumnX() const override { return EntryX(); }
  Routine Sing();
  Routine LetFarmerIn();
};

}  // namespace lumo::DragPlace
