#pragma once

#include "minigames/story/delivery.h"
#include "toolkit/scenery/clouds.h"

// A pig drives up and its sign shows one thing after the other; the child loads them all, and the next load comes from
// the other side. A tractor fetches the harvest, a truck the toys.

namespace lumo::Story {

class TractorProduct : public Cargo {
  FIELDS(Cargo)
  TractorProduct() { _manner = {.pickUpSound = "", .heldOrder = 32}; }
  void SetPlant(const Ref<Sprite>& sprite);
  void SetState(int newState) override;
  Ref<Transform> dweller;  // looks out when it is gone, if anybody lives there
};

// It faces left. Reports "In", "Done" when its list is loaded, and "Out".
class ItemTraktor : public LoadingVehicle {
  FIELDS(LoadingVehicle, TR_Content, TR_PointOut, timeMoveIn, timeMoveOut)
  Ref<Transform> TR_Content, TR_PointOut;
  float timeMoveIn = 1.8f, timeMoveOut = 1.4f;

  void Init() override;
  void SetProductOrderList(std::vector<Ref<Sprite>> list);
  void MoveIn(float direction);  // +1: from the right
  Routine MoveOut(float direction);
  void NextProduct();

 protected:
  virtual void ShowSign() = 0;
  void GrowSign(float seconds);
  void Face(float direction);
  Tween DriveTo(float x, float seconds);
  bool IsListLoaded() const { return _asked == arrayOrderList.size(); }
  void Cheer();
  void ReportDone();

 private:
  std::vector<Ref<Sprite>> arrayOrderList;
  size_t _asked = 0;
  int _count = 0;  // loaded in the whole game
};

class TractorGame : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, arraySprites, SC_Traktor, loads, firstLine)
  std::vector<Ref<TractorProduct>> arrayItemProducts;  // the spots of the field, from the left
  std::vector<Ref<Sprite>> arraySprites;               // at least as many
  Ref<ItemTraktor> SC_Traktor;
  int loads = 3;
  std::string firstLine;

 protected:
  void Begin();
  Routine NextLoad();
  virtual Routine Greet();
  virtual void Leaving() {}

 private:
  void CreateLevel();
  void TractorSays(std::string message, Ref<ItemPlaceBase>);
  Routine Loaded();
  void ShowHint() override;

  float direction = 1;
  int _gamesCount = 0;
};

// ---- the harvest

class ItemTraktor_HarvestTime : public ItemTraktor {
  FIELDS(ItemTraktor, TR_Message, PS_TrailSmoke)
  Ref<Transform> TR_Message;
  Ref<ItemParticleSystem> PS_TrailSmoke;
  Routine MoveWhole();  // across the field without its trailer, to say hello
  void Take(const Ref<ItemDrag>& product) override;

 private:
  void ShowSign() override;
};

class MiniGame_HarvestTime : public TractorGame {
  FIELDS(TractorGame, TR_Content, SC_Clouds, arrayDwellers)
  Ref<CloudsContainer> SC_Clouds;
  Ref<Transform> TR_Content;                  // the field comes into view after the hello
  std::vector<Ref<Transform>> arrayDwellers;  // one for each spot
  void OnFirstFrame() override { StartRoutine(RunStartUp()); }

 private:
  Routine RunStartUp();
};

// ---- the toys

class ItemTraktor_CollectToys : public ItemTraktor {
  FIELDS(ItemTraktor)
  ItemTraktor_CollectToys() { _swell = 1.16f; }
  void Take(const Ref<ItemDrag>& product) override;

 private:
  void ShowSign() override;
};

class MiniGame_CollectToys : public TractorGame {
  FIELDS(TractorGame)
  void OnFirstFrame() override;

 private:
  Routine Greet() override;
  void Leaving() override { ManagerSounds::PlayEffect("fx_image_pig"); }
  bool _played = false;
};

}  // namespace lumo::Story
