#pragma once

#include "minigames/care/bear_family/bear_things.h"

namespace lumo::Care {

// A bear or a bed: it falls into the room and takes the items of its size.
class ItemPlace_BearFamily : public CarePlace {
  FIELDS(CarePlace, _picture, _dropSound, halfWidth)
  float halfWidth = 2;

  virtual void Spawn(float x) = 0;
  void SetStateToOne() { state = kOpen; }
  void Take(const Ref<ItemDrag>& item) override;
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 2}; }

 protected:
  Sequence FallIn(float x);
  virtual Routine Receive(Ref<ItemDragable_BearFamily> item) = 0;

  Ref<Transform> _picture;
  std::string _dropSound;
};

// Tells of each delivery.
class ItemBear_BearFamily : public ItemPlace_BearFamily {
  FIELDS(ItemPlace_BearFamily, body, _messageBox, _foam, _seatHeight, _helloSfx, _foodRecievedSfx, _hungrySfx,
         _goodNightSfx, _foodBearSounds, _volume, isKnockingOnTable)
  static constexpr const char *kHasWater = "water", *kHasSoap = "soap", *kSits = "chair", *kHasSoup = "soup";
  Ref<Puppet> body;
  bool IsFed = false, isKnockingOnTable = false;
  std::string sitSound;

  void Spawn(float x) override;
  void OnUpdate() override;
  void EndWashingAnimation();
  void JumpAfterHandWash(const std::string& sound);
  void PlayIAmSoHungry(float speakLength) { Say(_hungrySfx, speakLength); }
  void DemandFoodAnimation();
  void EatAnimation();
  void EatHappyAnimation();
  void PlayYummySfx();
  void DressForBed();
  void PlayGoodNight() { Say(_goodNightSfx, 1); }

 private:
  Routine Receive(Ref<ItemDragable_BearFamily> item) override;
  Routine TakeBucket(Ref<ItemDragable_BearFamily> bucket);
  Routine TakeSoap(Ref<ItemDragable_BearFamily> soap);
  Routine TakeChair(Ref<ItemDragable_BearFamily> chair);
  Routine TakeSoup(Ref<ItemDragable_BearFamily> soup);
  Routine Knock();
  void PlayHappyAnimation();
  void Say(const std::string& line, float speakLength);

  Ref<Transform> _messageBox, _foam;
  float _seatHeight = 1;  // of its feet when it sits
  std::string _helloSfx, _foodRecievedSfx, _hungrySfx, _goodNightSfx;
  std::vector<std::string> _foodBearSounds{"fx_bears_knock"};  // one of them at each knock on the table
  float _volume = 1;                                           // of the knocking
  bool _isIdle = false;                                        // it jumps or dances now and then
  float _untilEmotion = 0;
};

// Tells when it has its pillow, and when its bear snores.
class ItemBed_BearFamily : public ItemPlace_BearFamily {
  FIELDS(ItemPlace_BearFamily, bear, TR_Shadow, _bearContainer, OnBearEnterParticles, _dream)
  static constexpr const char *kHasPillow = "pillow", *kSleeps = "asleep";
  Ref<ItemBear_BearFamily> bear;
  void Spawn(float x) override;
  void ShowDream();

 private:
  Routine Receive(Ref<ItemDragable_BearFamily> pillow) override;
  Routine TakeBearToBed();
  Vec2 BearScenePosition() const;

  Ref<Transform> TR_Shadow, _bearContainer, _dream;
  Ref<ItemParticleSystem> OnBearEnterParticles;
};

}  // namespace lumo::Care
