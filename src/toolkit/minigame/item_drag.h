#pragma once

#include "engine/engine.h"
#include "engine/input/grip.h"

namespace lumo {

class ItemPlaceBase;

// Follows the finger that took it and lets its own CheckConditions judge the drop.
class ItemDrag : public Component {
  FIELDS(Component, objectID, SR_Body, state, colliderProduct, defaultScale, _autoScaleTime, _autoScaleValue, SG)
  enum State { kHidden = 0, kReady = 1, kDragged = 2, kTaken = 3, kRejected = 4, kReleased = 100 };

  std::string objectID;
  Ref<SpriteRenderer> SR_Body;
  int state = kHidden;  // any other value keeps it out of reach, too
  Ref<Collider> colliderProduct;
  float defaultScale = 1;
  Event<std::string> CallBack;
  Ref<SortingGroup> SG;
  Vec2 takenAt;  // where it was as the finger came

  virtual void Init() {}
  virtual void Show(bool anim) { (void)anim, SetActive(true); }
  virtual void Hide(bool anim) { (void)anim, SetActive(false); }
  virtual void CheckConditions() {}  // the finger let go
  virtual void TouchDown();
  void OnUpdate() override;
  virtual void SetState(int newState) { state = newState; }
  virtual void ShakeAndBack();  // a wrong drop
  virtual void ToBack(bool anim);
  virtual Vec2 HelpPoint() const { return Position(); }
  virtual void SetSortingOrder(int orderId) { SG->order = orderId; }

  Vec2 DefaultPosition() const { return _defaultPosition; }
  void SetDefaultPosition(Vec2 home) { _defaultPosition = home; }
  void SetDefaultPoint() { _defaultPosition = _homeIsLocal ? transform->LocalPosition() : Position(); }
  void PlayTryAgain() const;  // at every second call
  void PlayTryAgainItem() { PlayTryAgain(); }

 protected:
  // The usual judgement of a release: the first place under the item that wants it takes it; otherwise the item goes
  // home, shaken when it lay on something else. True when it was taken.
  bool JudgeDrop(int rejectedState = kRejected);
  struct DropRule {
    bool clicks = false;            // as it is taken
    bool onlyPlacesRefuse = false;  // on other things it is as if it lay on nothing
    bool isQuiet = false;           // it sounds wrong only when it is shaken
  } _dropRule;

  // How it goes home: a shake (0: none), a pause, a jump. A tinted item is red until it jumps; an upright one loses its
  // tilt when it is shaken.
  struct WayHome {
    float shake = 0.22f, pause = 0.1f, jump = 0.15f;
    bool tinted = true, upright = true;
    float height = 2;  // of the jump; with 0 it slides
  };
  void GoHome(const WayHome& way);
  Tween JumpHome(float seconds, float height = 2);  // the jump alone
  virtual void ArrivedHome() { SetState(kReady); }
  virtual Ref<Renderer> Picture() const { return SR_Body; }  // what is tinted; or none
  bool _homeIsLocal = false;                                 // its home is a place within its parent

  Vec2 _defaultPosition;
  Vec3 _wp;
  Vec2 _dragDiff;
  float _autoScaleTime = 0.1f, _autoScaleValue = 1.1f;
  Ref<ItemPlaceBase> _currentTouchingContainer;
  Grip _touch{this};
  Vec3 _previousMousePos;
  static inline PerRun<int> _TryAgainCount = 0;

 private:
  bool IsInFront(Vec2 point) const;
  void Follow(const Touch& finger);
  bool IsUnderAThumb() const;
};

}  // namespace lumo
