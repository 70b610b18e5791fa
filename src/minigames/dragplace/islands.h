#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"
#include "toolkit/minigame/round_records.h"

// A ship tows three coloured boats. Three things are fished out of the sea, each into the boat of its colour, and then
// brought to the island of that colour: first bears, then their toys, then fruit. The ship stays; the world goes by.

namespace lumo::DragPlace {

// It stands on its place. Where the scene puts it within its parent is its spot on its island.
class ItemProduct_Islands : public Product {
  FIELDS(Product, bringsPalms, Shadow, AN_Main, TR_Message, voiceThanks, voiceHello, arrayAnimIDs)
  bool bringsPalms = false;
  Ref<SceneObject> Shadow;
  Ref<Puppet> AN_Main;  // bears only, as all that follows
  Ref<Transform> TR_Message;
  std::string voiceThanks, voiceHello;
  std::vector<std::string> arrayAnimIDs;

  ItemProduct_Islands();
  void Init() override;
  void FloatAt(const Ref<Transform>& point);
  void MakeDragable(bool bl);
  Routine Board(Ref<Transform> seat);
  Routine GoAshore(Ref<Transform> island);
  void PlayMessage(bool hello);
  void TouchDown() override;
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 1.2f}; }

 private:
  static constexpr int kAshore = 5, kFrozen = 10;  // states
  Routine JumpTo(Ref<Transform> parent, Vec3 place);
  void ArrivedHome() override;

  Vec3 _targetPosition;
  bool _isDragable = false;
};

// It wants its colour only while it is empty.
class ItemBoat_Islands : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, array, TR_Seat, TR_Wave, PS_Done)
  std::vector<Ref<SpriteRenderer>> array;  // painted in its colour
  Ref<Transform> TR_Seat, TR_Wave;
  Ref<ItemParticleSystem> PS_Done;

  void Init() override;
  void SetData(const DataColor& data);
  void Take(const Ref<ItemDrag>& product) override;

 private:
  Routine Load(Ref<ItemProduct_Islands> item);
};

class ItemIsland_Islands : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, SC_ParticleSmoke, SC_ParticleWin, palms)
  Ref<Transform> TR_Content;
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<ItemParticleSystem> SC_ParticleWin;
  std::vector<Ref<Transform>> palms;

  void Take(const Ref<ItemDrag>& product) override;

 private:
  Routine Unload(Ref<ItemProduct_Islands> item);
  Routine GrowPalms();

  Ref<ItemProduct_Islands> _itemBear;  // who lives here
};

class ItemShip_Islands : public Component {
  FIELDS(Component, TR_Content, TR_Wave, PS_Smoke, PS_SmokeOnes)
  Ref<Transform> TR_Content;  // with its boats
  Ref<Transform> TR_Wave;
  Ref<ItemParticleSystem> PS_Smoke, PS_SmokeOnes;

  void Init();
  float MoveIn(float speed);  // returns its seconds
  void PlayWistle();
};

class ItemMovingClouds_Islands : public Component {
  FIELDS(Component, arrayClouds, movingSpeed, idleSpeed)
  std::vector<Ref<Transform>> arrayClouds;
  float movingSpeed = 8, idleSpeed = 0.3f;

  void Play() { _actualSpeed = movingSpeed; }
  void Pause() { _actualSpeed = idleSpeed; }
  void OnUpdate() override;

 private:
  float _actualSpeed = 0;
};

// Rocks to and fro, as waves and boats do.
class ItemWave : public Component {
  FIELDS(Component, angle, time)
  float angle = 6, time = 0.6f;
  void OnEnable() override;
  void OnDisable() override { Tween::KillTarget(this); }
};

class MiniGame_Islands : public RoundGame {
  FIELDS(RoundGame, TR_WaterContainer, arrayPointsInWater, arrayDecorations, arrayItemBoats, arrayDataColors, SC_Clouds,
         SC_Ship, arrayItemProducts, arrayIslands)
  Ref<Transform> TR_WaterContainer;
  std::vector<Ref<Transform>> arrayPointsInWater, arrayDecorations;  // three; four or more
  std::vector<Ref<ItemBoat_Islands>> arrayItemBoats;
  std::vector<DataColor> arrayDataColors;
  Ref<ItemMovingClouds_Islands> SC_Clouds;
  Ref<ItemShip_Islands> SC_Ship;
  std::vector<Ref<ItemProduct_Islands>> arrayItemProducts;  // three for each level
  std::vector<Ref<ItemIsland_Islands>> arrayIslands;

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine CreateLevel();
  void SetIslands();
  void Arrive();
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  void IslandFinished();
  void SailOn(float delay);
  void MeetAgain();

  std::vector<Ref<Transform>> arrayMovingObjects;  // decorations and stops in turn
  size_t stopIndex = 0, _levelIndex = 0, _boatsLoaded = 0;
  bool _isMoving = false;
};

}  // namespace lumo::DragPlace
