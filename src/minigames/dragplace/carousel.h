#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"
#include "toolkit/minigame/round_records.h"
#include "toolkit/scenery/space_scenery.h"

// Two carousels, one in space and one at the fair: three riders come one at a time, and each takes the seat of its
// colour on the turning wheel. Five rounds.

namespace lumo::DragPlace {

// It stands on its place. Its puppet has a skin for each colour id.
class Rider : public Product {
  FIELDS(Product, AN_Char)
  Ref<Puppet> AN_Char;

  void Init() override;
  void SetData(const DataColor& data);  // hidden, and out of its seat
  Routine JumpInto(Ref<Transform> seat, int order);
  void TouchDown() override;
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 1.15f}; }

 protected:
  void ArrivedHome() override;
  Ref<Renderer> Picture() const override { return AN_Char; }

 private:
  Ref<Transform> _mainParent;
};

class CarouselSeat : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, TR_Seat, SP_Part1, SP_Part2, SC_ParticleDone)
  Ref<Transform> TR_Content, TR_Seat;
  Ref<SpriteRenderer> SP_Part1, SP_Part2;  // behind and before the rider
  Ref<ItemParticleSystem> SC_ParticleDone;

  void SetData(const DataColor& data);
  void Take(const Ref<ItemDrag>& product) override;

 protected:
  virtual Routine Seat(Ref<Rider> rider) = 0;
  void PopUp(const char* sound, float scale);
};

class CarouselGame : public RoundGame {
  FIELDS(RoundGame, arrayColors, arrayItemProducts, arrayPlaces, TR_ItemKaruseli, TR_Circle, speed)
  std::vector<DataColor> arrayColors;
  std::vector<Ref<Rider>> arrayItemProducts;
  std::vector<Ref<CarouselSeat>> arrayPlaces;  // as many as riders
  Ref<Transform> TR_ItemKaruseli, TR_Circle;
  float speed = 0;  // degrees a second

 protected:
  void CreateLevel();
  Routine ShowSeats();
  void Turn();
  bool IsRoundOver() { return ++_charCount == arrayItemProducts.size(); }  // counts a seated rider

  size_t _charCount = 0;  // riders seated in this round
  int _levelIndex = 0;
  bool _karuceleIsOn = false;

 private:
  float _angle = 0;
};

// ---- in space

class ItemProduct_Karucele : public Rider {
  FIELDS(Rider, TR_MessageBox)
  Ref<Transform> TR_MessageBox;

  ItemProduct_Karucele() { _manner = {.pickUpSound = "", .heldOrder = 35}; }
  void ComeTo(Vec3 point);
  void Message_Hello();
  void Message_TimeToFly();

 private:
  void Say(const char* line, float seconds);

  static inline PerRun<int> _indexHi = 0, _indexFly = 0;  // of all bears in a run
};

class ItemCup_Karucele : public CarouselSeat {
  FIELDS(CarouselSeat, SC_ParticleJet, TR_Pod)
  Ref<ItemParticleSystem> SC_ParticleJet;
  Ref<Transform> TR_Pod;

  void Init() override { _localPosition = transform->LocalPosition(); }
  void Show(bool anim) override;
  void Hide(bool anim) override;  // it blasts off

 private:
  Routine Seat(Ref<Rider> rider) override;

  Vec3 _localPosition;
};

class MiniGame_Karucele : public CarouselGame {
  FIELDS(CarouselGame, SC_Earth, SC_UFO)
  Ref<ItemPlanet_RocketAdventurePart2> SC_Earth;
  Ref<ItemUfoShip_RocketAdventurePart2> SC_UFO;

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine Introduce();
  Routine DropBears();
  Routine DelayGrow(float delay);
  Routine DelayTryNext();
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  void FlyOff();
  Ref<ItemProduct_Karucele> Bear() const { return arrayItemProducts[_charCount]->Get<ItemProduct_Karucele>(); }

  Vec3 _positionChar;  // where a bear waits
};

// ---- at the fair

class ItemProduct_Karucele_KW2 : public Rider {
  FIELDS(Rider)
  ItemProduct_Karucele_KW2();
  void TouchDown() override;
  void OnEnable() override { StartRoutine(DelayAnim()); }

 private:
  Routine DelayAnim();
};

class ItemCup_Karucele_KW2 : public CarouselSeat {
  FIELDS(CarouselSeat)
  void Show(bool) override { PopUp("fx_take1", 1); }
  void Hide(bool anim) override;
  void Touching() override;
  void TouchingOut(bool anim) override;

 private:
  Routine Seat(Ref<Rider> rider) override;
};

class MiniGame_Karucele_KW2 : public CarouselGame {
  FIELDS(CarouselGame, GO_ItemKaruseliShadow, SC_ParticleSmoke)
  Ref<SceneObject> GO_ItemKaruseliShadow;
  Ref<ParticleElement> SC_ParticleSmoke;

  void OnFirstFrame() override;
  void OnUpdate() override { Turn(); }

 private:
  Routine DelayStart();
  Routine DelayGrow();
  Routine DelayTryNext(bool isFirst);
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
};

}  // namespace lumo::DragPlace
