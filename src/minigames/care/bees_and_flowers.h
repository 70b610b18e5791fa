#pragma once

#include "engine/puppet/puppet.h"
#include "framework/ui/buttons/button_physics.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/scenery/bees_and_flowers_scenery.h"
#include "toolkit/scenery/clouds.h"
#include "toolkit/story/story_game.h"

// Bees and flowers: the hive wishes for one of the grey flowers; tapped, the bee lands on it and it gets its colours.
// Eight flowers.

namespace lumo::Care {

class ItemFlower_BeesAndFlowers : public ButtonPhysics {
  FIELDS(ButtonPhysics, _visual, _recolorMask, _uncolored, _colored, _messageBoxIcon, _color, _shrinkParams)
  struct ShrinkParams {
    float _callBackTime = 0.8f;  // into the bee's flight
    float _shrinkSize = 0.9f, _tweekTime = 0.3f;
    RECORD(_callBackTime, _shrinkSize, _tweekTime)
  };
  Ref<Sprite> _messageBoxIcon;  // its picture
  std::string _color;           // that is named as it comes back
  ShrinkParams _shrinkParams;

  void Init();
  void Spawn();
  void SetClickable(bool clickable) { buttonEnabled = _isClickable = clickable; }
  void AcceptClick(const Ref<ItemParticleSystem>& onSelectParticles);
  Routine RejectClick();
  Routine Colorize(float duration);
  void ShrinkYScale() { Tween::ScaleY(this, _shrinkParams._shrinkSize, _shrinkParams._tweekTime); }
  void ReturnToNormalScale(Callback<> halfWay);
  void StartColoredAnimation();
  Vec3 HelpPoint() const { return Utils::GetBoundsWithCollider(Get<Collider>()).center; }
  Vec3 BeePoint() const { return _visual->Position(); }

 private:
  Ref<Transform> _visual;  // its blossom
  Ref<Transform> _recolorMask;
  Ref<Puppet> _uncolored, _colored;
  bool _isClickable = false;
};

class ItemBee_BeesAndFlowers : public Component {
  FIELDS(Component, _animator, _floating)
  bool IsLanded = false;  // from the touch of a flower until it is home again

  void Init(Vec3 startPos);
  Routine Spawn();
  Routine LandOnFlower(Ref<ItemFlower_BeesAndFlowers> flower);
  void FlyFromFlower(const Ref<ItemFlower_BeesAndFlowers>& flower, const Ref<ItemParticleSystem>& onColorizeParticles);
  Tween MakeCircleInAir(float duration) { return Tween::Rotate(this, {0, 0, 360}, duration, TurnMode::Add); }

 private:
  Routine Praise();
  Ref<Animator> _animator;
  Ref<FloatingItem> _floating;
  Vec3 _spawnPos;
};

class MessageBox_BeesAndFlowers : public Component {
  FIELDS(Component, _cloud, _dot1, _dot2, _demandedFlower)
  void Init();
  Routine Show(Ref<Sprite> flowerSprite);
  void Hide();

 private:
  Ref<FloatingItem> _cloud, _dot1, _dot2;
  Ref<SpriteRenderer> _demandedFlower;
};

class ItemHive_BeesAndFlowers : public Component {
  FIELDS(Component, _visual, _shakingPivot, _messageBox, _shakeAmount)
  Ref<Transform> _visual;
  Ref<MessageBox_BeesAndFlowers> _messageBox;
  void StartShaking();
  Routine DemandFlower(Ref<ItemFlower_BeesAndFlowers> flower);  // over when the bubble shows it

 private:
  Ref<Transform> _shakingPivot;
  float _shakeAmount = 4;  // degrees
};

class Minigame_BeesAndFlowers : public StoryGame {
  FIELDS(StoryGame, _onFlowerColoredParticles, _onFlowerSelectedParticles, SC_CloudsContainer, _sun, _bear, _hive, _bee,
         _flowers, _finishGameParticles, _feast)
  void Init() override;
  void OnFirstFrame() override;

 private:
  Routine RunStartUp();
  Routine Wish();
  void OnFlowerClick(const Ref<ItemFlower_BeesAndFlowers>& flower);
  Routine ManageLevel(Ref<ItemFlower_BeesAndFlowers> selectedFlower);
  Routine FinishGame();
  void OnHelperNeeded(const Ref<ItemDrag>&) override;

  Ref<ItemParticleSystem> _onFlowerColoredParticles, _onFlowerSelectedParticles, _finishGameParticles;
  Ref<CloudsContainer> SC_CloudsContainer;
  Ref<ItemSun_BeesAndFlowers> _sun;
  Ref<Bear_BeesAndFlowers> _bear;
  Ref<Transform> _feast;  // the bear again, with the honey of all the flowers
  Ref<ItemHive_BeesAndFlowers> _hive;
  Ref<ItemBee_BeesAndFlowers> _bee;
  std::vector<Ref<ItemFlower_BeesAndFlowers>> _flowers;

  std::vector<Ref<ItemFlower_BeesAndFlowers>> _uncoloredFlowers;  // without the one that is wished for
  Ref<ItemFlower_BeesAndFlowers> _demandedFlower;                 // until it is tapped
  RoutineHandle _wishing;
  int _flowersColoredCount = 0;
};

}  // namespace lumo::Care
