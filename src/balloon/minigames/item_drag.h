#pragma once

#include "balloon/content/ride_data.h"
#include "balloon/utils.h"
#include "engine/engine.h"
#include "engine/input/grip.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

class ItemPlace;

void PlayOneOf(const std::vector<std::string>& sounds);

// A piece of a little game. It floats until a finger takes it, and belongs where `placeID` equals its `objectID`. Only
// one is dragged at a time.
class ItemDrag : public Component {
 public:
  enum State { kOutOfPlay = 0, kReady = 1, kDragged = 2, kGoingHome = 4 };
  FIELDS(Component, objectID, _renderers, _visualBody, _halo, _spawnSfxes, colliderProduct, _pictureSize,
         _autoScaleTime, _autoScaleValue)
  std::string objectID;
  State state = kOutOfPlay;
  Ref<Collider> colliderProduct;
  Ref<Camera> gameCamera;  // of its game; or none
  float defaultScale = 1;

  virtual void Init();
  void Spawn();
  void Hide();
  void ResetState();  // out of the place that took it, hidden, back where it last appeared
  void SetPicture(const Ref<Sprite>& sprite) { ShowFitted(_renderers.front(), sprite, _pictureSize); }
  void SetColor(Color color);
  virtual void OnPlaceEnter();
  Vec2 HelpPoint() const { return Position(); }
  static bool IsOneHeld() { return _lastGrabbed && _lastGrabbed->state == kDragged; }
  static inline Ref<ItemDrag> inQuestion;  // was only tapped: the next hint is about it
  float ObjectWidthExtents() const { return colliderProduct->WorldBounds().Size().x / 2; }
  void OnUpdate() override;

 protected:
  void Rest();  // floats at home and waits for a finger

  std::vector<Ref<SpriteRenderer>> _renderers;  // the first shows its picture, the last takes its colour
  Ref<Transform> _visualBody;
  Vec3 _defaultPosition;

 private:
  void Grab(const Touch& touch, Vec3 point);
  void Follow(Vec3 point);
  void Hover(const Ref<ItemPlace>& place);
  void CheckConditions();
  void ShakeAndBack();
  void JumpHome(Sequence steps);
  void OfferHelp();
  void IncreaseSortingOrder();
  void DecreaseSortingOrder();
  static void PlayTryAgain();

  Ref<SceneObject> _halo;  // sets it off from the landscape while it is to be dragged
  std::vector<std::string> _spawnSfxes;
  Vec2 _pictureSize{1.5f, 1.5f};
  float _autoScaleTime = 0.1f, _autoScaleValue = 1.1f;
  Ref<Transform> _startParent;
  Ref<ItemPlace> _hovered;
  Grip _touch{this};
  int _vainTouches = 0;
  Vec3 _previousMousePos;
  static inline Ref<ItemDrag> _lastGrabbed;
};

}  // namespace lumo::BalloonAdventure
