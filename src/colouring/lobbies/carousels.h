#pragma once

#include "colouring/lobbies/artboard_lobby.h"

namespace lumo::Colouring {

using Categories = std::vector<Ref<DataColoringCategory>>;

// A dot that has another picture while its page is shown.
class ItemPage : public Component {
  FIELDS(Component, Image_Page, disabledSprite, enebledSprite)
  void Select(bool activate) { Image_Page->sprite = activate ? enebledSprite : disabledSprite; }

 private:
  Ref<Image> Image_Page;
  Ref<Sprite> disabledSprite, enebledSprite;
};

// A dot for each category.
class PanelPager : public Component {
  FIELDS(Component, arrayItemPages, selectedColor, disabledColor)
  Callback<int> CallBack_OnPaingerSelect;
  void SetActivePage(int index);
  int GetIndex(int page) const;  // how many pages after the active one it comes, round the ring
  void OnWake() override;

 private:
  std::vector<Ref<Image>> arrayItemPages;
  Color selectedColor, disabledColor{1, 1, 1, 0.7f};
  int _currentIndex = 0;
};

// The categories in a ring, of which a strip shows those around the current one. A long drag turns it by one place, a
// short one springs back; while it turns it takes no orders.
class Carousel : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(Component, _strip, panelPager, scrollSpeed, scrollBackSpeed, minScrollDistance, swipeSound)
  METHODS(Component, Trigger_ButtonClick_MoveLeft, Trigger_ButtonClick_MoveRight)
  int currentIndex = 0;

  virtual void Init(const Categories& categories);
  void MoveWithIndex(int index);  // at once
  void Trigger_ButtonClick_MoveLeft() { TurnByButton(-1); }
  void Trigger_ButtonClick_MoveRight() { TurnByButton(1); }

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 protected:
  virtual void ShowItem(size_t slot, const DataColoringCategory& category) = 0;
  virtual void TurnByButton(int step) { Turn(step); }
  virtual void JumpTo(int index) { MoveWithIndex(index); }
  void Turn(int step) { Turn(step, currentIndex + step); }
  void TurnTo(Category category);  // by one place, however far it is
  const Ref<DataColoringCategory>& CategoryAt(size_t slot) const;
  size_t MiddleSlot() const { return static_cast<size_t>(_strip->ChildCount() / 2); }
  void PlaySwipe() const;

  bool _isScrolling = false, _turnsInMidDrag = false;

 private:
  void Turn(int step, int nextIndex);
  void OnDotClick(int index);
  int ModC(int index, int step) const;  // round the ring

  Ref<Transform> _strip;  // its children are the slots, from left to right
  Ref<PanelPager> panelPager;
  float scrollSpeed = 0.3f, scrollBackSpeed = 0.5f, minScrollDistance = 4;
  std::string swipeSound;
  Categories arrayArtboardData;
  std::optional<float> _dragStart;
  int _finger = -1;  // that drags it
};

// The first picture of each category.
class PanelCategoryThumbnails : public Carousel {
  FIELDS(Carousel, arrayItemCategory)
  Callback<Category> CallBack_OnItemCategoryThumbnailClick;
  PanelCategoryThumbnails() { _turnsInMidDrag = true; }
  void Init(const Categories& categories) override;
  void Animate();

 private:
  void ShowItem(size_t slot, const DataColoringCategory& category) override;
  std::vector<Ref<LobbyIcons>> arrayItemCategory;
};

class ItemArtboardPage : public Component {
  FIELDS(Component, arrayThumb, Text_CategoryName)
  std::vector<Ref<LobbyIcons>> arrayThumb;  // three in a row
  Ref<Label> Text_CategoryName;
};

// A page of all its pictures for each category.
class PanelThumbs : public Carousel {
  FIELDS(Carousel, arrayItemArtboardPages, Particle_Click_Effect)
  Callback<Ref<DataColoringCategory>, size_t> CallBack_OnThumbClick;
  void Init(const Categories& categories) override;
  void Animate();
  // The way follows from the category's place.
  void MoveLeftWithCategory(Category category) { TurnTo(category); }
  void MoveRightWithCategory(Category category) { TurnTo(category); }

 private:
  void ShowItem(size_t slot, const DataColoringCategory& category) override;
  void TurnByButton(int step) override;
  void JumpTo(int index) override;
  void OnThumbClick(size_t index);
  const std::vector<Ref<LobbyIcons>>& Thumbs() const { return arrayItemArtboardPages.at(MiddleSlot())->arrayThumb; }

  std::vector<Ref<ItemArtboardPage>> arrayItemArtboardPages;
  Ref<ParticleSystem> Particle_Click_Effect;
};

}  // namespace lumo::Colouring
