#pragma once

#include "pets/yard/yard_items.h"

namespace lumo::Pets {

// Shows what the pet wants. Four kinds of wishes come by their timers, each once in a cycle; the bath comes by the
// dirt. Only its fulfilment ends a wish.
class WishBubble : public Component {
  FIELDS(Component, _innerContentSpriteSizer, _wishBubblePivotGO, _bathSprite, _minTime, _maxTime)
  METHODS(Component, Trigger_OnCLick)
  enum Kind { kClothes, kFood, kDrink, kToy, kBath };

  Event<std::string, std::string> WishBubbleAppearedAction;  // the category to voice, empty when muted; the item
  Event<> IncorrectAssignedAction;                           // every ten seconds of an unanswered wish
  Event<std::string> PetSadAction;                           // every fifth of those, with the category
  Event<> WishBubbleHideAction, BathBubbleAppearedAction;
  Event<bool> WishBubbleStateAction;

  void Init(const std::vector<PetsContentData>& categories);
  void ResetTimers();
  void ResetSingleTimer(Kind kind);  // closes the wish of that kind, or gives the kind a new timer
  void SetupBath(bool setup);
  bool GetBathBubble() const { return _bathBubble; }
  void SetDoingAnim(bool anim) { _isDoingAnimation = anim; }
  void SetSceneChanged(bool changed) { _sceneChanged = changed; }
  void OnClotherAssignedHelper(bool assigned, Ref<ScrollableItem> clothes);
  void Trigger_OnCLick();  // hurries the wishes
  const std::string& ActiveBubbleID() const { return _activeBubbleID; }
  void OnUpdate() override;

 private:
  struct BubbleItem {
    PetsContentData PetsContentSprite;  // the pool of what may be wished
    float BubbleItemTimer = 0;
    bool AlreadyShowed = false;
  };
  void SetWishContent(const std::vector<PetsContentData>& categories);
  void CountDownUnanswered();
  void Wish(Kind kind);
  void SetUpBubble(Kind kind, const Ref<Sprite>& sprite, const std::string& id, const std::string& sayActionId);
  void HideBubble();

  Ref<ItemSpriteSizer> _innerContentSpriteSizer;
  Ref<Transform> _wishBubblePivotGO;
  Ref<Sprite> _bathSprite;
  float _minTime = 4, _maxTime = 40;
  std::array<BubbleItem, kBath> _bubbleItemsArray;
  std::optional<Kind> _openKind;  // none while the bubble closes
  std::string _activeBubbleID, _action;
  float _activeBubbleTimer = 0;
  int _sadCount = 0;
  bool _bubbleActive = false, _bathBubble = false, _isDoingAnimation = false, _sceneChanged = true;
};

}  // namespace lumo::Pets
