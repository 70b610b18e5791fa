#pragma once

#include "toolkit/minigame/round_game.h"

// Under the sea: creatures dive in, and each goes onto its silhouette and swims off. Three levels, always the same.

namespace lumo::DragPlace {

// Its picture looks to the left.
class ItemProduct_UnderWater : public Product {
  FIELDS(Product, soundEffect, AN_Product, moveDidrection)
  ItemProduct_UnderWater();
  std::string soundEffect;
  Ref<Animator> AN_Product;
  int moveDidrection = -1;  // the side to which it swims off

  void DiveIn();
  void ActivateSwim();
  void WaitAt(Vec2 place);
  void SwimRound(float degrees);  // of them all, who swim round until the curtain

 private:
  void SwimTo(float x, float seconds, Callback<> arrived);
  void Patrol(float x, float seconds);

  static constexpr float kSwimTime = 8;

  RoutineHandle _swimOff;
};

class ItemShape_UnderWater : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, SC_ParticleBubbles, SC_Smoke, SR_Main)
  enum State { kHidden, kOpen, kTaken };
  Ref<Transform> TR_Content;
  Ref<ItemParticleSystem> SC_ParticleBubbles, SC_Smoke;
  Ref<SpriteRenderer> SR_Main;

  void Init() override { SetActive(false); }
  void Show(bool anim) override;
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;

 private:
  void Glow(Color color, float scale);
};

struct DataLevelFish {
  std::vector<Ref<ItemProduct_UnderWater>> arrayProducts;
  std::vector<Ref<ItemShape_UnderWater>> arrayShapes;
  RECORD(arrayProducts, arrayShapes)
};

class MiniGame_UnderWater : public RoundGame {
  FIELDS(RoundGame, arrayDataLevelFish, TR_Sky)
  std::vector<DataLevelFish> arrayDataLevelFish;
  Ref<Transform> TR_Sky;  // the surface, which heaves

  void OnFirstFrame() override;

 private:
  Routine Introduce();
  Routine CreateLevel();
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  void NextLevel();
  Routine ComeBack();

  size_t _levelIndex = 0, _itemCount = 0;
};

}  // namespace lumo::DragPlace
