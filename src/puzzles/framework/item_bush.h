#pragma once

#include "puzzles/framework/paralex.h"

namespace lumo::Puzzles {

// Rides in with some rounds and hides their pieces until it is tapped, or has waited long enough.
class ItemBush : public Component {
  FIELDS(Component, AN_Main, CO_Collider, arraySR, paralexSettings, startPosition, PS_Particle, soundAction,
         TR_TutorialHand, tutorialHandOffset, tutorialTime)
  METHODS(Component, Trigger_AnimationEvenet)
  Ref<Collider> CO_Collider;  // on while it waits
  Event<> CallBack_ItemBushAnimationEnd;

  void Init();
  void Show();
  void Activate();  // it has arrived
  void FadeAway(float time);
  void Hide();
  void Trigger_AnimationEvenet();
  void OnUpdate() override;

 private:
  void Open();
  void ShowHand();
  void StopTutorial();

  Ref<Animator> AN_Main;
  std::vector<Ref<SpriteRenderer>> arraySR;
  Ref<ParalexSettings> paralexSettings;
  Vec2 startPosition{50, 0};
  Ref<ItemParticleSystem> PS_Particle;
  std::string soundAction = "fx_leavescrunch";
  Ref<Transform> TR_TutorialHand;
  Vec3 tutorialHandOffset{0, 3, 0};
  float tutorialTime = 5;

  float _startScale = 1, _tutorialHandScale = 1, _time = 0;
  bool _isParalexActive = false;
  Tween _halpingHandSequence;
};

}  // namespace lumo::Puzzles
