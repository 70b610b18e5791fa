#pragma once

#include "educational/letters/cards/elements.h"

namespace lumo::Educational::Letters {

// One step of a card: something whole is shown and named, falls apart, and the child drags it together again. One
// template serves all cards.
class Gameplay_Base : public Component {
  FIELDS(Component, _dataContent, _frameSprite, _arrayElements, _arraySlots, _interactives, _interactiveText,
         TR_CompletedButton)
  METHODS(Component, HighlightSlot)
  std::vector<Ref<ElementDrag>> _arrayElements;
  std::vector<Ref<ElementSlot>> _arraySlots;  // each element starts on the slot of its own index
  Callback<> onCompleted;

  void Initialize(const DataCard& card, const Ref<HelpSystem>& help, float delayTime);
  void Destroy();
  void HighlightSlot(const std::string& id);  // the next that waits for it shakes

 protected:
  virtual void SetUp() = 0;  // fills in the card; every element is left at its home
  virtual Routine Intro() = 0;
  virtual void Landed(bool wasLast) = 0;

  void Spell(const std::string& text, float slotStep, float homeStep);  // one element for each letter, in a row
  void ShowPictures(size_t first);
  void Grow(const Ref<Component>& thing);
  void NamePicture(size_t index);
  Routine SayIsFor(float pause, float pauseAfter);
  Routine PlaceIn(Ref<ElementDrag> element, float delay, float fromY);
  void Unlock(const Ref<ElementDrag>& element);
  void WakePictures();  // a little more with each piece that has landed
  void SetPicturesDimmed(bool dimmed);
  void Cheering();
  void OfferToGoOn();

  DataCard _card;
  std::array<Color, 3> _colors;
  Ref<DataContent> _dataContent;
  Ref<SpriteRenderer> _frameSprite;
  std::vector<Ref<InteractableElement>> _interactives;
  Ref<InteractableElement> _interactiveText;

 private:
  void FitToScreen();
  void Demonstrate();
  void OnLanded();
  void Trigger_ButtonClick_Complete();

  Ref<ButtonPhysics> TR_CompletedButton;
  Ref<HelpSystem> _help;
  size_t landedCount = 0;
  bool _hasInstructed = false;
};

// The capital and the small letter, or a number's digits, fall out of their frame.
class Gameplay_Letters : public Gameplay_Base {
  METHODS(Gameplay_Base, Anim2Ended)
  void Anim2Ended() { StartRoutine(IntroduceAgain()); }

 private:
  void SetUp() override;
  Routine Intro() override;
  Routine IntroduceAgain();
  Routine Fall(int index);
  void Landed(bool wasLast) override;
  void Solve();
};

// A large letter or number breaks into three pieces.
class Gameplay_Parts : public Gameplay_Base {
  FIELDS(Gameplay_Base, SC_InteractableChar)

 private:
  void SetUp() override;
  Routine Intro() override;
  void Scatter();
  void Landed(bool wasLast) override;
  void Solve();

  Ref<FadeEffect> SC_InteractableChar;
  Color _colorParts;
};

// A word is spelled beside its picture; its letters drop away and come back shuffled.
class GamePlay_Words : public Gameplay_Base {
  FIELDS(Gameplay_Base, _inCapitals)

 private:
  void SetUp() override;
  Routine Intro() override;
  Routine DropObject(int index);
  void Landed(bool wasLast) override;
  void Solve();

  bool _inCapitals = false;
};

}  // namespace lumo::Educational::Letters
