#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/story/story_game.h"

namespace lumo::Story {

// Does something now and then until it drives.
class CharacterAnimation_Professions : public Component {
  FIELDS(Component, _animator)
  METHODS(Component, ResetInvokeTime)
  Ref<Puppet> _animator;
  void Init() { ResetInvokeTime({3, 15}); }
  void ResetInvokeTime(Vec2 range) { _invokeTime = Random::Range(range.x, range.y); }
  void Drive();
  void OnUpdate() override;

 private:
  float _invokeTime = 0;  // seconds to its next action
};

// A professional. In the scene it sits in the seat of its vehicle.
class ItemCharacter_Professions : public StoryDragItem {
  FIELDS(StoryDragItem, _dragParticles, _animator, _visual, _carEnterSfx, _touchDownSfx, _dragSfx)
  METHODS(StoryDragItem, SetRenderingOrder)
  bool IsSpawned = false;

  void Init() override;
  void Spawn(Vec2 point, const std::string& spawnSfx);
  Vec2 AirPos() const { return _defaultPosition; }
  Vec2 HelpPoint() const override { return _visual->Position(); }
  void OnCarEnter();
  void RunDriveAnimation() { _animator->Drive(); }
  void DisableDragFxs();
  void SetRenderingOrder(int order) { Picture()->order = order; }
  void SetSortingOrder(int order) override { SetRenderingOrder(order); }

 private:
  void SetCarried(bool carried) override;
  Ref<Renderer> Picture() const override { return _animator->_animator; }
  void StartFloatingInAir();
  void StopFloatingInAir();

  Ref<ItemParticleSystem> _dragParticles;
  Ref<CharacterAnimation_Professions> _animator;
  Ref<Transform> _visual;  // floats about the character's own place
  std::string _carEnterSfx = "fx_drag1", _touchDownSfx = "fx_take1", _dragSfx = "fx_sparklesdrag";
};

}  // namespace lumo::Story
