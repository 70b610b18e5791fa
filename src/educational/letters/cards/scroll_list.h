#pragma once

#include "educational/letters/cards/data_content.h"
#include "framework/ui/buttons/button_physics.h"

// Other ways to show cards than the carousel. The scene "CardListsShowcase" has them all.
namespace lumo::Educational::Letters {

// A card's text and, where it has one, its picture.
class ItemMainCard : public Component {
  FIELDS(Component, Text, Icon)
  Ref<Label> Text;
  Ref<SpriteRenderer> Icon;  // may be missing
  void SetData(const DataCard& card);
};

// A card of the ScrollList. A finger that has slid away doesn't tap it.
class ItemCard : public ButtonPhysicsUI {
  FIELDS(ButtonPhysicsUI, SG, Text, Icon)
  DataCard dataCard;
  Ref<SortingGroup> SG;
  Callback<Ref<ItemCard>> CallBackCard;

  void SetLevel(const DataCard& card);
  void OnClicked() override;
  void OnWake() override;
  void OnDisable() override;

 private:
  Ref<Label> Text;
  Ref<SpriteRenderer> Icon;
};

// A row of cards that slides under a cursor, which counts in cards; those near it grow.
class ScrollList : public Component {
  FIELDS(Component, _cardWidth, _spaceWidth, _doesHighlight, _highlightScale, _root, soundOn, _arrayCards)
  std::vector<Ref<ItemCard>> _arrayCards;  // the first ones stand in the scene
  Callback<int, Ref<ItemCard>> CallBack_SelectCard;
  Callback<Ref<ItemCard>, int> CallBackInCenter;
  bool soundOn = true;

  void Init();
  void CreateCardsList(const std::vector<DataCard>& cards);
  void OpenCards(int index, Vec3 start, Callback<> onRevealed, float time);
  void Reveal(Callback<> onRevealed);
  void Hide(bool anim, Callback<> onHidden, float time);

  float CursorPosition() const { return _cursorPosition; }
  void SetCursorPosition(float value);
  int CursorPositionDiscrete() const { return static_cast<int>(std::nearbyint(_cursorPosition)); }
  void Drag(float delta);
  void DragRelease() { MoveTo(CursorPositionDiscrete()); }
  void MoveTo(int index, float seconds = 0.3f);
  void ScrollToNext();
  int SelectedIndex() const { return _selectedIndex; }
  Ref<ItemCard> GetCurrentCard() const { return _arrayCards.at(_selectedIndex); }
  void OnUpdate() override;

 private:
  float SectionSize() const { return _spaceWidth + _cardWidth / 2; }
  float ElementPosition(int index) const { return SectionSize() * index; }
  void AddElement(const Ref<ItemCard>& card);
  void SetElementCount(int count);
  void HighlightElement();
  void HideIfNeeded();
  void Select(int index);
  void Follow(const Touch& touch);
  void StopMoving();
  Routine Spread(Callback<> onRevealed);
  Routine FinishOpening(Callback<> onRevealed);
  Routine FinishHiding(Callback<> onHidden, float time);

  float _cardWidth = 1, _spaceWidth = 0;
  bool _doesHighlight = false, _highlightReady = false, _edgeHide = false;
  Vec3 _highlightScale;          // added to a card exactly at the cursor
  Vec3 _origin, _root, _pStart;  // its own place; whence Reveal spreads the cards; where Hide collects them
  float _cursorPosition = -1;
  int _elementsCount = 0, _selectedIndex = 0;
  bool _isDown = false;
  Grip _finger{this};
};

// A panel that slides in from the left.
class ButtonGift : public Component {
  FIELDS(Component, TR_Content)
  Ref<Transform> TR_Content;
  void Activate(bool anim);
  void Hide(bool anim);
};

}  // namespace lumo::Educational::Letters
