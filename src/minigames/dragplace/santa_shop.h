#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/dragplace/scrolling_strips.h"
#include "minigames/dragplace/swelling_place.h"

// Santa's workshop: a belt brings four toys, and three of them go into the boxes that show their shapes; four rounds.

namespace lumo::DragPlace {

class ItemProduct_SantaShop : public Product {
  FIELDS(Product)
  ItemProduct_SantaShop();
  void RideIn(Vec3 spot);
  void RideOut();
  void Freeze();  // back to its spot and out of reach, even from under a finger

 private:
  void StartIdling() override { SR_Body->mask = MaskInteraction::InsideMask; }
  void StopIdling() override { SR_Body->mask = MaskInteraction::None; }
};

class ItemBox_SantaShop : public SwellingPlace {
  FIELDS(SwellingPlace, SR_BodyBack, SR_Body, SR_BodyTop, GO_Shadow, SR_Icon, PS_Splash, SR_Glow)
  Ref<SpriteRenderer> SR_BodyBack, SR_Body, SR_BodyTop, SR_Icon, SR_Glow;
  Ref<SceneObject> GO_Shadow;
  Ref<ItemParticleSystem> PS_Splash;
  Callback<> correctObjsPlacedCallBack;  // it starts closing

  ItemBox_SantaShop() {
    _swell = 1.13f;
    _travels = true;
  }
  void Init() override;
  void SetData(int boxID, const std::string& shapeID);
  void JumpIn(Vec3 offset);
  void FlyAway();
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& toy) override;
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 2.9f}; }  // above it: the hand leaves the shape free

 private:
  Routine Pack(Ref<ItemDrag> toy);
  Routine Finish();

  Vec3 _defaultPosition, _defaultPositionTop;
  float _defaultAngle = 0;
};

class MiniGame_SantaShop : public RoundGame {
  FIELDS(RoundGame, arrayLibProducts, arrayLiveBoxes, arrayPartySpots, SC_ConveyorSystem, TR_Santa, AN_Content, TR_Back)
  std::vector<Ref<ItemProduct_SantaShop>> arrayLibProducts;  // all toys; the first four tell the spots on the belt
  std::vector<Ref<ItemBox_SantaShop>> arrayLiveBoxes;
  std::vector<Ref<Transform>> arrayPartySpots;  // of the boxes, with their size
  Ref<ConveyorSystem> SC_ConveyorSystem;
  Ref<Transform> TR_Santa, TR_Back;
  Ref<Animator> AN_Content;

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine DelayHoho();
  Routine DelayStart();
  void CreateLevel();
  Routine DelayMoveIn(float delay);
  void CorrectlyplacedObjs();
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  void CelebrateWithSanta();
  Routine DelayTryNext();
  void ShowHint() override;

  std::vector<Ref<ItemProduct_SantaShop>> arrayLiveProducts;
  Ref<ItemProduct_SantaShop> _extraToy;  // fits no box
  std::vector<Vec3> _arrayPositions;
  int _levelIndex = 0;  // the round, from 1
  size_t _addedGift = 0, objCount = 0;
  bool _isStarted = false;
  RoutineHandle _c;
};

}  // namespace lumo::DragPlace
