#pragma once

#include "pets/yard/new_content_marks.h"
#include "pets/yard/yard_items.h"

namespace lumo::Pets {

// An item's place in the strip. While the item is worn it shows a pale picture and the mark that takes it off.
class ScrollableItemHolder : public Component, public PointerClickHandler {
  FIELDS(Component, item, _holderSpriteSizer, _newLabelSpriteRenderer, _clothesOffBUttonGO)
  Ref<ScrollableItem> item;
  Event<Ref<ScrollableItem>> AssignedSlotTypeEvent;  // the take-off mark was tapped
  Event<Ref<ScrollableItem>> CorrectlyDraggedEvent;  // a new item was used for the first time

  void SetScrollableContent(const PetsContentDataItem& data);
  void PopIn(float y);
  bool HasNewItem() const { return _newLabelSpriteRenderer->object->IsActive(); }
  void OnPointerClick(PointerEvent&) override;

 private:
  void OnCorrectlyDragged();
  void SetClothesOffButtonState(bool state) { _clothesOffBUttonGO->SetActive(state); }

  Ref<ItemSpriteSizer> _holderSpriteSizer;
  Ref<SpriteRenderer> _newLabelSpriteRenderer;
  Ref<SceneObject> _clothesOffBUttonGO;
};

// A tab of the board, with the holders of its items.
class ElementCategory : public Component, public PointerClickHandler {
  FIELDS(Component, CategoryID, _buttonActiveGO, _buttonSpriteRenderer, _newLabel)
  std::string CategoryID;
  std::vector<Ref<ScrollableItemHolder>> ScrollableItemHolderList;
  Event<std::string> ElementCategoryClickEvent;

  void SetState(bool open);
  void SetStateContent(bool locked);
  void CheckForNewItems();
  void Beckon();
  void Calm();
  void OnPointerClick(PointerEvent&) override;

 private:
  Ref<SceneObject> _buttonActiveGO, _newLabel;
  Ref<SpriteRenderer> _buttonSpriteRenderer;
  Tween _beckoning;
};

// The open category's holders: a ring of which three are in view.
class ScrollableBase : public Component {
  FIELDS(Component, ChangePosBy)
  void SetItems(const std::vector<Ref<ScrollableItemHolder>>& content);
  void Scroll(int up);  // 1 moves the column up, -1 down
  Ref<ScrollableItemHolder> GetActiveContent() const { return InView(0); }
  int Count() const { return static_cast<int>(ScrollableItemHolderList.size()); }
  bool _canScroll = true;

 private:
  static constexpr int kInView = 3;
  Ref<ScrollableItemHolder> InView(int row) const;
  float HeightOf(int row) const { return ChangePosBy * static_cast<float>(1 - row); }

  float ChangePosBy = 3.36f;
  std::vector<Ref<ScrollableItemHolder>> ScrollableItemHolderList;
  int _currentIndxFirst = 0;
};

// Scrolls at the touch, and again and again while it is held, once around: a thumb may just lie there.
class PanelScroller : public InteractableBase {
  FIELDS(InteractableBase, nsc, ScrollSpeed, delay)
  void Init() override;
  void OnInteractBegin(Vec2 point) override;
  void OnInteractStatic(Vec2 point) override;

 private:
  Ref<ScrollableBase> nsc;
  int ScrollSpeed = 1;
  float delay = 2, delayhelper = 0;
  int _steps = 0;
};

// The pet's things, at the right edge of the yard.
class ItemSideBoard : public Component {
  FIELDS(Component, EC_categories, SB_scrollableBase, _holderTemplate)
  std::vector<Ref<ElementCategory>> EC_categories;  // food first
  Ref<ScrollableBase> SB_scrollableBase;
  Event<std::string> FistTapEvent;  // the child opened a category
  Event<bool> DragEndedEvent;       // false when an item is picked up
  Event<> DraggingAction;           // and when it is dragged away
  Event<SlotType> OnAssignedSlot;   // what is worn there is to come off

  void Init(const Pets_Yard_Scriptable& pet);
  void FirstClick() { Open("Food"); }
  void ResetBoard();            // closes all tabs
  void SetLocked(bool locked);  // while the pet reacts
  void ShowWished(const std::string& itemID);
  void ForgetWish();
  void OnUpdate() override;

 private:
  void InitCategory(const Ref<ElementCategory>& category, const std::vector<PetsContentDataItem>& listData);
  void AddHolder(const Ref<ElementCategory>& category, const PetsContentDataItem& data);
  void GetClickedID(std::string ID);
  void Open(const std::string& ID);

  Ref<ScrollableItemHolder> _holderTemplate;
  PetsNewContentJson _marks;
  std::string _openID;
  bool _isLocked = false;
  int _held = 0;              // things, by as many fingers
  bool _isWishBelow = false;  // what is wished for isn't on top yet
};

}  // namespace lumo::Pets
