#pragma once

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/item_particle_system.h"
#include "framework/ui/utils.h"
#include "toolkit/interaction/shared_touch_manager.h"

// What yard, bath and train share.

namespace lumo::Pets {

inline const Color kLockedTint{0.7f, 0.7f, 0.7f, 1};
inline bool IsNarrowScreen() { return Screen::Aspect() < 1.7f; }

Ref<Voice> Play(const std::string& sound, float volume = 1, float delay = 0);  // an empty name plays nothing
void PlayLooped(const std::string& sound, float volume = 1);
inline bool IsHeard(const Ref<Voice>& voice) { return voice && voice->IsPlaying(); }
void PlayAmbientSound();
void PlayAt(const Ref<ItemParticleSystem>& effect, Vec3 place);

Tween Hop(const Mover& thing, Vec3 to, float power, float seconds, Ease ease = Ease::InOutSine);
void StartFloating(const Ref<Transform>& thing);  // about its parent's place
void StopFloating(const Ref<Transform>& thing);

// Ends its touch when the touches are switched off: for the gallery, and between scenes.
void LetGoWhenTouchesStop(const Ref<InteractableBase>& thing);

// Dragged with a sparkling trail, in front of everything.
class PetsDraggable : public DraggableBase {
  FIELDS(DraggableBase, SG_group, IPS_trail)
  enum class State { IDLE, SNAPPED, DRAGGING, RETURNING, Waiting };
  State _state = State::IDLE;
  Event<bool> OnFinishedDrag;  // false when it is picked up
  Event<> DraggingAction;      // its first move in a drag

  void Init() override;
  void Run() override;
  void OnInteractBegin(Vec2 point) override;
  void OnInteractEnd() override;
  void Lower();  // back among the other things

 protected:
  virtual bool CanPickUp() const { return _state == State::IDLE; }
  virtual void PickedUp() {}
  virtual void CheckCollision() = 0;  // it was let go
  Routine JumpHome();

  template <class T>
  std::vector<Ref<T>> Below(float lower = 0) const {  // its middle, or what is so much lower
    std::vector<Ref<T>> found;
    for (auto& collider : Query::AllAt(Vec2(Position()) - Vec2(0, lower)))
      if (Ref<T> thing = collider->template Get<T>()) found.push_back(thing);
    return found;
  }

  Ref<SortingGroup> SG_group;
  Ref<ItemParticleSystem> IPS_trail;
  Vec3 _defPos, _defScale{1, 1, 1};  // at home, in its parent
  float _heldScale = 1.1f;

 private:
  void SetInHand(bool inHand);

  bool _isInHand = false, _hasMoved = false;
  SortingLayer _restLayer;
};

// Takes another place and size on narrow screens.
class ItemDecoration : public Component {
  FIELDS(Component, TR_TabletPos, _isLocal, TabletScale)
  Vec3 TR_TabletPos;
  bool _isLocal = true;  // else in the world
  float TabletScale = 1;
  void OnWake() override;
};

}  // namespace lumo::Pets
