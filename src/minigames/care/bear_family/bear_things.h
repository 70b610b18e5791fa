#pragma once

#include "minigames/care/care_pieces.h"

namespace lumo::Care {

// How a thing appears in the row: seconds from its spawn.
struct SpawnTweeks {
  float doScaleDelay = 0, doScaleDuration = 0.25f;
  float spawnVfxCallbackTime = -1;  // below 0 for no effect
  float spawnSfxCallbackTime = 0.125f;
  std::vector<std::string> soundShow;
  RECORD(doScaleDelay, doScaleDuration, spawnVfxCallbackTime, spawnSfxCallbackTime, soundShow)
};

class TweekingTool : public Component {
  FIELDS(Component, _bucketTweeks, _soapTweeks)
  SpawnTweeks _bucketTweeks, _soapTweeks;
};

// A bucket, a soap, a chair, a soup or a pillow. The scene has it where it ends, with the bear or bed that owns it.
class ItemDragable_BearFamily : public StoryDragItem {
 public:
  enum class Kind { Water, Soap, Chair, Soup, Pillow };
  FIELDS(StoryDragItem, kind, TR_Item, TR_Shadow, _floating, _filling, SC_Particles, SC_FinalParticles, _spawnSounds,
         _actionSounds, _finalSound)
  Kind kind = Kind::Water;

  void Init() override;
  void Spawn(Vec2 spawnPos, const Ref<Transform>& row);
  Tween JumpToOwner(JumpOptions jump);  // and back to its real size
  void PlayActionSound() { ManagerSounds::PlayEffect(Utils::GetRandomElement(_actionSounds)); }
  void Land(int order);  // with its sound and its effect
  void StopFinalParticles() { SC_FinalParticles->Stop(true); }
  void BeEaten(float seconds);
  void ReturnToNormalScale() { Tween::Scale(this, _scaleAtOwner, 0.8f); }
  void ToBack(bool anim) override;

 private:
  void StartIdling() override { _floating->StartFloatingInTheAir(); }
  void StopIdling() override { _floating->StopFloatingInTheAir(true); }
  SpawnTweeks Tweeks() const;

  Ref<Transform> TR_Item, TR_Shadow;  // the latter where it has been handed over
  Ref<FloatingItem> _floating;
  Ref<Transform> _filling;  // of a bowl
  Ref<ItemParticleSystem> SC_Particles, SC_FinalParticles;
  std::vector<std::string> _spawnSounds;   // the first, as a chair, a soup or a pillow appears
  std::vector<std::string> _actionSounds;  // one of them as it is handed over
  std::string _finalSound;
  Ref<Transform> _owner;
  Vec3 _placeAtOwner, _scaleAtOwner;
};

class ItemTable_BearFamily : public Component {
  FIELDS(Component, _shadow, _jumpSfxName, _dropSfxName)
  void Init();
  Routine MoveTable();
  void GoFromScene();

 private:
  Ref<Transform> _shadow;
  std::string _jumpSfxName, _dropSfxName;
  Vec3 _finalPos;
};

class ItemClock_BearFamily : public Component {
  FIELDS(Component, _clockHand, _hourHand, _bird, _desiredAngles)
  void OnEnable() override { RotateClockHand(); }
  Routine RingTheClock();

 private:
  void RotateClockHand();
  Ref<Transform> _clockHand, _hourHand, _bird;
  Vec3 _desiredAngles{0, 0, -25};  // it swings as far to the other side
};

}  // namespace lumo::Care
