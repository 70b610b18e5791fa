#pragma once

#include "minigames/care/care_pieces.h"

namespace lumo::Care {

// A bucket, a soap, a chair, a soup or a pillow. The scene has it where it ends, with the bear or bed that owns it.
class ItemDragable_BearFamily : public StoryDragItem {
 public:
  enum class Kind { Water, Soap, Chair, Soup, Pillow };
  FIELDS(StoryDragItem, kind, TR_Item, _floating, _filling, SC_Particles, SC_FinalParticles, _spawnSound, _actionSound,
         _finalSound)
  Kind kind = Kind::Water;

  void Init() override;
  void Spawn(Vec2 spawnPos, const Ref<Transform>& row);
  Tween JumpToOwner(JumpOptions jump);  // and back to its real size
  void PlayActionSound() { ManagerSounds::PlayEffect(_actionSound); }
  void Land(int order);  // with its sound and its effect
  void StopFinalParticles() { SC_FinalParticles->Stop(true); }
  void BeEaten(float seconds);

 private:
  void StartIdling() override { _floating->StartFloatingInTheAir(); }
  void StopIdling() override { _floating->StopFloatingInTheAir(true); }

  Ref<Transform> TR_Item;
  Ref<FloatingItem> _floating;
  Ref<Transform> _filling;  // of a bowl
  Ref<ItemParticleSystem> SC_Particles, SC_FinalParticles;
  std::string _spawnSound, _actionSound, _finalSound;
  Ref<Transform> _owner;
  Vec3 _placeAtOwner, _scaleAtOwner;
};

class ItemTable_BearFamily : public Component {
  FIELDS(Component, _jumpSfxName, _dropSfxName)
  void Init();
  Routine MoveTable();
  void GoFromScene();

 private:
  std::string _jumpSfxName, _dropSfxName;
  Vec3 _finalPos;
};

class ItemClock_BearFamily : public Component {
  FIELDS(Component, _clockHand, _bird)
  void OnEnable() override { RotateClockHand(); }
  Routine RingTheClock();

 private:
  void RotateClockHand();
  Ref<Transform> _clockHand, _bird;
};

}  // namespace lumo::Care
