#pragma once

#include "engine/engine.h"

// The landscape of a ride. The vehicle stays where it is; layers slide to the left, the far ones slowly.

namespace lumo::BalloonAdventure {

class ParallaxLayer : public Component {
  FIELDS(Component, _parallaxEffectMultiplier)
  virtual void Init() = 0;
  virtual void UpdateFrame(float moveSpeed) = 0;  // the way that the ride made in this frame
  virtual void UpdateStanding() {}                // in its place while the ride stands

 protected:
  float _parallaxEffectMultiplier = 1;  // its share of that way
};

class ParallaxController : public Component {
  FIELDS(Component, _layers)
  void Init();
  void UpdateFrame(float speed);

 private:
  std::vector<Ref<ParallaxLayer>> _layers;
};

// One strip whose picture goes round. Its two ends must fit together.
class ScrollingParallaxLayer : public ParallaxLayer {
  FIELDS(ParallaxLayer, tileParalex)
  Ref<Material> tileParalex;
  void Init() override;
  void UpdateFrame(float moveSpeed) override;

 private:
  Ref<SpriteRenderer> _renderer;
  float _counter = 0;
};

// Its children are pieces of scenery: one that has passed the end point on the left comes again from the right.
class RepositionableParallaxLayer : public ParallaxLayer {
  FIELDS(ParallaxLayer, _repositionPoint_end, _repositionPoint_start)
  void Init() override;
  void UpdateFrame(float moveSpeed) override;

 protected:
  float EndX() const { return _repositionPoint_end->Position().x; }
  float StartX() const { return _repositionPoint_start->Position().x; }
  std::vector<Ref<Transform>> _arrayElements;

 private:
  Ref<Transform> _repositionPoint_end, _repositionPoint_start;
};

class FlyingObjectParallaxElement : public Component {
  FIELDS(Component, _bodyRenderer, _ySpeed)
  Ref<SpriteRenderer> _bodyRenderer;
  float _ySpeed = 0.01f;  // units in a sixtieth of a second
};

// Things that rise as they pass, and come again from below the screen.
class FlyingObjectParallaxLayer : public RepositionableParallaxLayer {
  FIELDS(RepositionableParallaxLayer)
  void Init() override;
  void UpdateFrame(float moveSpeed) override;
  void UpdateStanding() override { UpdateFrame(0); }
};

// Bubbles go round both ways, and rise faster while the ride stands.
class BubblesParallaxLayer : public RepositionableParallaxLayer {
  FIELDS(RepositionableParallaxLayer, _bubblesSpeedY)
  void UpdateFrame(float moveSpeed) override { Drift(moveSpeed, _bubblesSpeedY); }
  void UpdateStanding() override { Drift(0, 3 * _bubblesSpeedY); }

 private:
  void Drift(float moveSpeed, float ySpeed);
  float _bubblesSpeedY = 0.01f;  // units in a sixtieth of a second
};

}  // namespace lumo::BalloonAdventure
