#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"

// Healthy, or only sometimes? Twelve foods come one by one, the last of them as shadows, and each goes into the bowl of
// its kind and stays there.

namespace lumo::DragPlace {

class ItemProduct_HealthyOrJunk : public Product {
  FIELDS(Product, soundEffect)
  ItemProduct_HealthyOrJunk() { _manner.restOrder = _manner.heldOrder = 35; }
  std::string soundEffect;  // its name

  void Appear(Vec2 point);

 private:
  void StartIdling() override { FloatInAir(); }
};

class ItemCup_HealthyOrJunk : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, TR_Shadow, arraySeats, SC_ParticleSmoke, SC_ParticleWin)
  Ref<Transform> TR_Content, TR_Shadow;
  std::vector<Ref<Transform>> arraySeats;  // in the content, front row first: one for each food of its kind
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<ItemParticleSystem> SC_ParticleWin;

  void Init() override { SetActive(false); }
  void Show(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;

 private:
  size_t _taken = 0;
};

class MiniGame_HealthyOrJunk : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, arrayIslands, SC_ParticleSmoke, TR_PointAnimal, gameTitle, taster)
  std::vector<Ref<ItemProduct_HealthyOrJunk>> arrayItemProducts;  // at least one for each round
  std::vector<Ref<ItemCup_HealthyOrJunk>> arrayIslands;           // the two bowls
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<Transform> TR_PointAnimal;  // where the food appears
  std::string gameTitle;          // a second line, said once the title has grown
  Ref<Puppet> taster;             // tries what is healthy

  void OnFirstFrame() override;

 private:
  void CreateLevel();
  Routine Introduce();
  Routine DelayGrow(float delay);
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  void Tasted();

  size_t _levelIndex = 0;  // rounds done
  bool _isAsked = false;   // once the question was heard, there is praise
  RoutineHandle _cGrow;
};

}  // namespace lumo::DragPlace
