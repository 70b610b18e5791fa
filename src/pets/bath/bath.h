#pragma once

#include "framework/ui/buttons/exit_buttons.h"
#include "pets/pet_figure.h"
#include "pets/pets_pieces.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Pets {

class ItemPet_Tub : public Component, public PointerClickHandler {
  FIELDS(Component, figure, TR_SoapPos, TR_DryerPos, _localpos)
  Ref<PetFigure> figure;
  Ref<Transform> TR_SoapPos, TR_DryerPos;
  Vec3 _localpos;  // in the tub
  void Enjoy(int playTimes);
  void OnPointerClick(PointerEvent&) override;

 private:
  RoutineHandle _enjoying;
};

// Soap, towel or dryer.
class ItemDraggableTub : public PetsDraggable {
  FIELDS(PetsDraggable, SR_Renderer, IPS_particle, called)
  Ref<SpriteRenderer> SR_Renderer;
  Ref<ItemParticleSystem> IPS_particle;          // while it works; the towel has none
  std::string called;                            // the line that names it
  Event<Ref<ItemDraggableTub>> AnimationHelper;  // it was dropped on the pet

  void Init() override;
  void SetStateContent(bool locked);
  Routine Return();
  Routine ShakeAndBack();
  void Reset();

 private:
  bool CanPickUp() const override { return _state == State::IDLE && !_isLocked; }
  void PickedUp() override { Play(called); }
  void CheckCollision() override;
  bool _isLocked = false;
};

class ItemShower : public Component, public PointerClickHandler {
  FIELDS(Component, IPS_water, SR_Renderer, called)
  Ref<ItemParticleSystem> IPS_water;
  std::string called;    // the line that names it
  Event<> AssignAction;  // it was tapped

  void DoShowerScale();
  void Kill(bool anim);
  void Shake();
  void MakeWay(bool isUp);  // for who jumps out of the tub
  void OnWake() override { _initScale = transform->LocalScale(); }
  void OnPointerClick(PointerEvent&) override;

 private:
  Ref<SpriteRenderer> SR_Renderer;
  Tween _shaking;
  Tween _pulse;
  Vec3 _initScale;
};

// Soap, shower, towel and dryer, in this order; what comes out of turn is refused.
class MiniGame_Pets_Tub : public Component {
  FIELDS(Component, _bubblesParticleSystem, _starsParticleSystem, _confettiParticleSystem, _bigBubbleParticleSystem,
         _stars1ParticleSystem, _childHelper, _smokeParticleElement, _soap, _towel, _dryer, _itemShower,
         _yardBackButton, _frontFoamGO, _towelActiveGO, _bathTubeGO, _carpetTransform, _itemPet)
  METHODS(Component, Trigger_OnClick_Unload)
  void Init(const Ref<PetProfile>& pet);
  void SetCharacter(int dirtCount, float alpha);
  void ActivateScene();
  void DeactivateScene();
  void Trigger_OnClick_Unload(bool playSound) { Leave(false, playSound); }
  const Ref<ItemPet_Tub>& GetTubPet() const { return _itemPet; }

 private:
  enum Step { kSoap, kShower, kTowel, kDryer, kDone };
  using Tool = Ref<ItemDraggableTub>;
  std::array<Tool, 3> Tools() const { return {_soap, _towel, _dryer}; }
  Tool ExpectedTool() const;
  PetFigure& Pet() const { return *_itemPet->figure; }

  Routine TubWelcome();
  void PlayTubAnimations(Tool tubItem);
  void CheckShower();
  void Refuse();
  Routine DoStep(Routine step);
  Routine Bring(Tool tool, Vec3 to);
  Routine PlaySoapAnimation();
  Routine DoShowerAnim();
  Routine PlayTowelAnimations();
  Routine PlayDryerAnimation();
  Routine OnRoutineComplete();
  void SetBusy(bool busy);
  void SetStateButton(bool free);
  void HelpNeeded();
  void Leave(bool isDone, bool playSound);

  Ref<ItemParticleSystem> _bubblesParticleSystem, _starsParticleSystem, _confettiParticleSystem,
      _bigBubbleParticleSystem, _stars1ParticleSystem;
  Ref<ChildHelper> _childHelper;
  Ref<ParticleElement> _smokeParticleElement;
  Tool _soap, _towel, _dryer;
  Ref<ItemShower> _itemShower;
  Ref<AbstractExitButton> _yardBackButton;
  Ref<Transform> _frontFoamGO, _towelActiveGO, _bathTubeGO, _carpetTransform;
  Ref<ItemPet_Tub> _itemPet;
  int _order = kSoap;
  bool _isDoingRoutineAnimation = false;
};

}  // namespace lumo::Pets
