#pragma once

#include "pets/pet_figure.h"
#include "pets/yard/yard_items.h"

namespace lumo::Pets {

// The yard's pet: it idles, falls asleep when nobody cares, voices its wishes and wears what it is given.
class ItemPet : public Component, public PointerClickHandler {
  FIELDS(Component, figure, TR_tabletPosition)
  Ref<PetFigure> figure;
  Event<Ref<ScrollableItem>> FoodHelperNew, ToyHelperNew;
  Event<bool> OnSleep;
  Event<> clothesAssigned;                            // what it wished for was put on
  Event<bool, Ref<ScrollableItem>> OnClothesWearing;  // put on, or taken off
  Event<Ref<ScrollableItem>> OnClothesAssigned;       // by the child: the outfit it wished for, or any other garment
  Event<bool> CurrentylPlayingAnimation;              // one of its own, which begins or ends

  void Init(const Ref<PetProfile>& profile);
  void InvokeHelper();  // idle variations begin anew
  // Hello, then the sound `fx` and the voice of the wish category `ID`; `correctID` is the wished item.
  void SayActions(const std::string& fx, const std::string& ID, const std::string& correctID);
  void BubbleAction(const std::string& ID);
  void PlayHappy(float delay);
  void WakeUp();
  void CheckIfSleeping();
  void WishBubbleState(bool state) { _wishBubbleAppeared = state; }
  void SetPlaying(bool playing);                                 // for the length of a reaction
  void OnPlayAnimation(const std::string& anim, int playTimes);  // as a reaction of its own, unless another one runs

  void PutOn(const Ref<ScrollableItem>& item, bool invokeAssigned);
  void PreviousClothesHelper(Ref<ScrollableItem> item) { item->SnapHelper(this, false); }
  void RemoveClothes(SlotType type);

  void OnUpdate() override;
  void OnPointerClick(PointerEvent&) override;

 private:
  Routine Say(std::string fx, std::string ID);
  Routine FallAsleep();
  Routine WaitBeforeAnim(std::string anim, int playTimes);
  void ScalePet();
  void SendBack(SlotType type);

  Vec3 TR_tabletPosition;
  std::map<SlotType, Ref<ScrollableItem>> _worn;
  std::string _activeBubbleId;
  RoutineHandle _saying, _fallingAsleep;
  Ref<Voice> _wishVoice, _clothesSound;
  float _sleepTime = 0;
  bool _sleeping = false, PetisPlaying = false, _wishBubbleAppeared = false;
};

}  // namespace lumo::Pets
