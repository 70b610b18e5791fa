#pragma once

#include "educational/letters/cards/data_content.h"
#include "educational/letters/cards/effects.h"
#include "engine/input/grip.h"
#include "framework/ui/buttons/button_physics.h"

namespace lumo::Educational::Letters {

// The faint outline to which a letter or a piece of one belongs.
class ElementSlot : public Component {
  FIELDS(Component, ObjectID, text, fade, onCompleted)
  METHODS(Component, Complete)
  std::string ObjectID;
  Ref<Label> text;
  Ref<FadeEffect> fade;
  Event<> onCompleted;
  bool IsCompleted = false;
  void CompleteSystem();              // something has landed on it
  void Complete() { onCompleted(); }  // and it stays open
};

// A letter or a piece of one. Each follows a finger of its own.
class ElementDrag : public Component {
  FIELDS(Component, ObjectID, text, fade, _colliderHit, _colliderTouch)
  std::string ObjectID;
  std::string Line;  // what it says in the child's hand; a piece says nothing
  Ref<Label> text;
  Ref<FadeEffect> fade;
  bool IsCompleted = true;  // it takes no touches: not yet, or no more
  Vec3 Home;
  Callback<Ref<ElementDrag>> OnSelected, OnLanded, OnMissed;

  bool IsHeld() const { return _isHeld; }
  bool LayAt(Vec2 point) const;  // before the hand carried it off
  void PickUp(int finger, Vec2 point);
  void OnWake() override { ZIndex = 6; }
  void OnUpdate() override;

 private:
  bool IsTopmostAt(Vec2 point) const;
  void Follow(const Touch& finger, Vec2 point);
  void Settle(float scale);
  void CheckConditions();
  Ref<ElementSlot> SlotBelow() const;  // that it fits
  bool IsOverSlot() const;

  static inline PerRun<int> ZIndex = 6;
  Ref<Collider> _colliderHit, _colliderTouch;
  Grip _finger{this};
  bool _isHeld = false;
  Vec2 _previousMousePos;
};

// The picture or the written word beside the letters: it hops and says its name when tapped.
class InteractableElement : public Component {
  FIELDS(Component, _button, _fade, _picture, _text, OnInteracted)
  Event<> OnInteracted;  // each time that it says its name
  void Show(const CardPicture& picture);
  void SayName();
  void Interact();                              // its name, and then its own voice
  void Count() { StartRoutine(CountAloud()); }  // one hops after the other
  void WakeUp(float share) { _fade->FadeTo(Lerp(kDimmed, 1.0f, share)); }
  void SetDimmed(bool dimmed);  // and out of reach, while the child is at work

 private:
  static constexpr float kDimmed = 0.3f;
  void ShowThings(const CardPicture& picture);
  Routine CountAloud();
  Ref<ButtonPhysics> _button;
  Ref<FadeEffect> _fade;
  Ref<SpriteRenderer> _picture;
  Ref<Label> _text;
  std::string _line, _sound;
  std::vector<Ref<SpriteRenderer>> _things;
};

// After some idle time a hand carries an element to its place, over and over, until the child acts.
class HelpSystem : public Component {
  FIELDS(Component, TR_Hand, times)
  Ref<Transform> TR_Hand;
  std::vector<float> times;  // before the first hint, the second, and all later ones
  Callback<> CallBackHelpNeeded;

  void InitHelper();
  void ResetHelpCount() { timeForHelp = times.at(timeIndex); }
  void StartHelp(const Ref<ElementDrag>& element, Vec3 to);
  void StopHelp(Ref<ElementDrag> takenByChild = nullptr);
  void Lock();  // the child is left alone, and the countdown rests
  void Unlock() { _locked = false; }
  void OnUpdate() override;

 private:
  Routine Demonstrate(Vec3 to);
  void LetChildTakeOver();
  float timeForHelp = -1;
  size_t timeIndex = 0;
  bool _locked = false;
  Ref<ElementDrag> TR_Object;  // what the hand carries
};

}  // namespace lumo::Educational::Letters
