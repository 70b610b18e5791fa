#pragma once

#include "engine/engine.h"

namespace lumo {

class ItemDrag;

// What places tell their game through CallBack. Some have words of their own, named in their class.
namespace Told {
inline constexpr const char *kFinished = "Finished", *kAdded = "Added", *kDone = "Done", *kIn = "In", *kOut = "Out";
}

// Where an item may be dropped. An item belongs here when its objectID equals placeID.
class ItemPlaceBase : public Component {
  FIELDS(Component, colliderBox, state, placeID, TR_Point, objectType)
  Ref<Collider> colliderBox;
  int state = 0;  // by convention 0 hidden, 1 open, 2 taken
  std::string placeID;
  Ref<Transform> TR_Point;  // where the hint hand points
  Event<std::string, Ref<ItemPlaceBase>> CallBack;
  std::string objectType;
  Ref<ItemDrag> currentItemProduct;

  virtual void Show(bool anim) { (void)anim; }
  virtual void Hide(bool anim) { (void)anim; }
  virtual void Done() {}
  virtual void Init() {}
  virtual void Touching();  // a dragged item covers it
  virtual void TouchingOut(bool anim);
  virtual void Take(const Ref<ItemDrag>& product) { (void)product; }
  virtual Vec2 HelpPoint() const { return TR_Point ? TR_Point->Position() : Position(); }

 protected:
  bool _touching = false;
};

// Turns a place's reaction to a dragged item on or off: a sound, and `part` grows.
void HighlightPlace(bool& isTouched, const Mover& part, float scale, float seconds,
                    const std::string& sound = "fx_pop1");
void UnhighlightPlace(bool& isTouched, const Mover& part, bool anim, float seconds);

}  // namespace lumo
