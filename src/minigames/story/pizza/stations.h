#pragma once

#include "framework/ui/buttons/button_physics.h"
#include "toolkit/story/story_game.h"

// Where a pizza goes when it has its ingredients: into the oven, then into the box.

namespace lumo::Story {

class DragablePizza_PizzaCooking;

class Fire_PizzaCooking : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, _visual, _fireGlow, _fireStartFade, _bgFireVolume, _gloweDesiredMinAlpha, _gloweDesiredMaxAlpha,
         _glowFadeCycleDuration)
  bool IsLit = false;

  void Init() override;
  void LightUp();
  void ActivateAsPlace() { SetOpen(true); }
  void DeactivateAsPlace() { SetOpen(false); }
  void Take(const Ref<ItemDrag>& item) override;

 private:
  void SetOpen(bool open);
  Routine Bake(Ref<DragablePizza_PizzaCooking> pizza);

  Ref<Transform> _visual;  // the flames
  Ref<SpriteRenderer> _fireGlow;
  float _fireStartFade = 1, _bgFireVolume = 0.3f;
  float _gloweDesiredMinAlpha = 110, _gloweDesiredMaxAlpha = 230;  // of 255
  float _glowFadeCycleDuration = 0.5f;
};

class PizzaBox_PizzaCooking : public Component {
  FIELDS(Component, _helperPoint, _closedRenderer, _closed, _opened, _onCloseParticles, _pozzaPos)
  METHODS(Component, Hide)
  Ref<ButtonPhysics> AsButton;  // on while a pizza lies in the open box
  bool IsHidden = false;

  void Init();
  Routine Show();  // over when it stands open
  void Hide();
  Vec3 HelperPoint() const { return _helperPoint->Position(); }
  Vec3 PizzaPos() const { return _pozzaPos->Position(); }

 private:
  Routine CloseAndLeave();
  Tween JumpTo(Vec3 point);
  void SetOpen(bool open);
  float BeyondTheScene() const;

  Ref<Transform> _helperPoint, _pozzaPos;
  Ref<SpriteRenderer> _closedRenderer;  // drawn in front of the pizza
  Ref<SceneObject> _closed, _opened;
  Ref<ItemParticleSystem> _onCloseParticles;
  Vec3 _posOnTable;
};

}  // namespace lumo::Story
