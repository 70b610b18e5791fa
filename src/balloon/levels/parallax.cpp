#include "balloon/levels/parallax.h"

#include "balloon/utils.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(ParallaxController)
REGISTER_TYPE(ScrollingParallaxLayer)
REGISTER_TYPE(RepositionableParallaxLayer)
REGISTER_TYPE(FlyingObjectParallaxElement)
REGISTER_TYPE(FlyingObjectParallaxLayer)
REGISTER_TYPE(BubblesParallaxLayer)

static float RiseInThisFrame(float ySpeed) { return ySpeed * 60 * Time::Delta(); }

void ParallaxController::Init() {
  for (auto& layer : _layers) layer->Init();
}

void ParallaxController::UpdateFrame(float speed) {
  for (auto& layer : _layers) speed == 0 ? layer->UpdateStanding() : layer->UpdateFrame(speed);
}

void ScrollingParallaxLayer::Init() {
  _renderer = Get<SpriteRenderer>();
  _renderer->material = tileParalex;
  _renderer->OwnMaterial()->vectors["_MinMax"] = {0, 1, 1 / _renderer->WorldBounds().width, 0};
}

void ScrollingParallaxLayer::UpdateFrame(float moveSpeed) {
  // Kept small, or the picture would move in jerks after a long ride.
  _counter = std::fmod(_counter + _parallaxEffectMultiplier * moveSpeed, _renderer->WorldBounds().width);
  _renderer->OwnMaterial()->numbers["_AnimationTime"] = _counter;
}

void RepositionableParallaxLayer::Init() { _arrayElements = transform->Children(); }

void RepositionableParallaxLayer::UpdateFrame(float moveSpeed) {
  for (auto& element : _arrayElements) {
    Vec3 place = element->Position() - Vec3{_parallaxEffectMultiplier * moveSpeed, 0};
    if (place.x < EndX()) place.x = StartX();
    element->SetPosition(place);
  }
}

void FlyingObjectParallaxLayer::Init() {
  RepositionableParallaxLayer::Init();
  std::erase_if(_arrayElements, [](auto& element) { return !element->template Get<FlyingObjectParallaxElement>(); });
}

void FlyingObjectParallaxLayer::UpdateFrame(float moveSpeed) {
  Vec3 corner = Utils::ScreenBounds2D().extents;
  for (auto& element : _arrayElements) {
    auto flyer = element->Get<FlyingObjectParallaxElement>();
    Vec3 place = element->Position() + Vec3{-_parallaxEffectMultiplier * moveSpeed, RiseInThisFrame(flyer->_ySpeed)};
    if (place.x < EndX())
      place = {Random::Range(corner.x, StartX()), -(flyer->_bodyRenderer->WorldBounds().height / 2 + corner.y + 1)};
    element->SetPosition(place);
  }
}

void BubblesParallaxLayer::Drift(float moveSpeed, float ySpeed) {
  float top = Utils::ScreenBounds2D().extents.y + 1;
  for (auto& bubble : _arrayElements) {
    Vec3 place = bubble->Position() + Vec3{-_parallaxEffectMultiplier * moveSpeed, RiseInThisFrame(ySpeed)};
    if (place.y >= top) place.y = -top;
    if (place.x <= EndX()) place.x = StartX();
    bubble->SetPosition(place);
  }
}

}  // namespace lumo::BalloonAdventure
