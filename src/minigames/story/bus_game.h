#pragma once

#include "minigames/story/delivery.h"
#include "toolkit/minigame/round_records.h"

// Children wait at three stops; each bus takes those who wear its colour.

namespace lumo::Story {

class ItemProduct_Bus : public Cargo {
  FIELDS(Cargo, figure, Particle_Splash, PE_Smoke, voiceThanks)
  Ref<Puppet> figure;
  Ref<ItemParticleSystem> Particle_Splash;
  Ref<ParticleElement> PE_Smoke;  // in which it hides; or none
  std::string voiceThanks;
  ItemProduct_Bus() {
    _manner = {.restOrder = 14, .heldOrder = 16, .jumpAfterShake = 0.15f, .plainJump = 0.15f, .jumpHeight = 0};
  }

  void Appear();
  void Hide(bool anim) override;
  void TouchDown() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;

 private:
  Ref<Renderer> Picture() const override { return figure; }
  void StartIdling() override { figure->SetAttachment("shadow", ""); }
};

// A seat.
struct DataPoint {
  Ref<Transform> TR_Point;
  Ref<ItemParticleSystem> PS;
  Ref<ItemProduct_Bus> reffProduct;
  RECORD(TR_Point, PS)
};

// Reports "Added" when a child has sat down, and "Out". Its placeID is its colour, while it stands at the stops.
class ItemBus_Bus : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, SR_Body, PS_Trail, arrayDataPoint)
  Ref<Transform> TR_Content;
  Ref<SpriteRenderer> SR_Body;
  Ref<ItemParticleSystem> PS_Trail;
  std::vector<DataPoint> arrayDataPoint;  // as many as there are stops

  void Init() override { _defaultPoint = Position(); }
  void MoveIn(const DataColor& dataBus);
  void MoveOut();
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
  bool IsEmpty() const;

 private:
  void Arrive(const std::string& colorID);
  void Gone();
  void Hop(float power, float seconds, int times);
  Vec3 _defaultPoint;
};

// A car that passes between two buses.
class ItemExtraVehicle_Bus : public Component {
 public:
  void MoveIn();
};

// A stop.
struct DataCharPlace {
  Ref<Transform> TR_Point;
  Ref<ItemProduct_Bus> itemProduct;
  RECORD(TR_Point)
};

class MiniGame_Bus : public RoundGame {
  FIELDS(RoundGame, arrayDataBus, arrayPlaces, arrayItemChars, SC_Bus, SC_ItemExtraVehicle)
  std::vector<DataColor> arrayDataBus;
  std::vector<DataCharPlace> arrayPlaces;
  std::vector<Ref<ItemProduct_Bus>> arrayItemChars;  // those who don't wait at a stop
  Ref<ItemBus_Bus> SC_Bus;
  Ref<ItemExtraVehicle_Bus> SC_ItemExtraVehicle;

  void OnFirstFrame() override;
  std::vector<Ref<ItemProduct_Bus>> Waiting() const;
  Ref<ItemProduct_Bus> NextPassenger() const;  // none when nobody who waits wears the bus's colour

 private:
  Routine PlayLevel(float delay);
  std::vector<Ref<ItemProduct_Bus>> ChooseComers();
  Ref<ItemProduct_Bus> ChooseComer(int toFollow);
  void BusSays(std::string message, Ref<ItemPlaceBase>);
  void Boarded();
  Routine Depart();
  void ShowHint() override;
  int _levelIndex = 0;
};

}  // namespace lumo::Story
