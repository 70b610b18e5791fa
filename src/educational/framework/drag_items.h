#pragma once

#include "educational/framework/game_base.h"
#include "toolkit/education/item_interactable.h"
#include "toolkit/layout/item_sprite_sizer.h"

// What the dragging games drag, and where to.
namespace lumo::Educational {

using ColorsData = ColorsSharedData;

// How an item and its target look.
struct SpritesData {
  std::string SpriteID;
  Ref<Sprite> DraggableSprite, DraggableOutlineSprite, DragTargetSprite, DragTargetOutlineSprite,
      AdditionalObjectSprite;
  Color MainColor, OutlineColor;
  int MinPlayableRound = 0, MaxPlayableRound = 0;  // from 1, both included
  int Capacity = 0;                                // games count here how often they have handed it out
  RECORD(SpriteID, DraggableSprite, DraggableOutlineSprite, DragTargetSprite, DragTargetOutlineSprite,
         AdditionalObjectSprite, MainColor, OutlineColor, MinPlayableRound, MaxPlayableRound, Capacity)
};

// An id that nobody has set yet. It is not the empty one, which marks a distractor.
inline constexpr const char* kUnsetID = "(unset)";

// Templates "DragItem" and "DragCard". Shown, it can't be dragged until a round opens.
class DraggableItemBase : public Component {
  FIELDS(Component, ItemID, _itemInteractable, SortingBehaviour, _useDynamicOutlines, _helperGlow, _mainSpriteImage,
         _outlineSpriteImage, _textField, _scaleUpSize, _scaleDownSize, _returnDuration)
  std::string ItemID = kUnsetID;
  Vec3 InitialPosition, TargetPosition;  // in the world
  bool IsOnCorrectLocation = false;
  bool IsRoundClosed = false;  // then coming home doesn't make it draggable
  Event<Ref<DraggableItemBase>> onDragStart, onDrag, onDragEnd;

  // With pictures: it is unplaced again, and where it stands now is its home.
  virtual void SetData(const SpritesData& spritesData, const std::string& ID);
  virtual void SetData(const SpritesData& spritesData, const std::string& ID, const ColorsData& colorData);
  virtual void SetData(const SpritesData& spritesData, const std::string& ID, const Ref<Sprite>& mainSprite,
                       const Ref<Sprite>& mainSpriteOutline, const ColorsData& colorData);
  virtual void SetData(const SpritesData& spritesData, const std::string& ID, const Ref<Sprite>& mainSprite,
                       const Ref<Sprite>& mainSpriteOutline);  // in the set's colours
  // With a text: home and placed flag stay.
  virtual void SetData(const std::string& text, const std::string& correctID,
                       const std::optional<ColorsData>& colorsData = {});
  void SetDefualtVariables();
  void SetInitialLocation(const Ref<Transform>& location) { InitialPosition = location->Position(); }
  void SetOnActiveLocation() { IsOnCorrectLocation = true; }
  void ResetItem() { SetPosition(InitialPosition); }
  void SetDragEnabled(bool value) { _itemInteractable->SetDragEnabled(value); }
  float GetDistanceBeetwenTarget() const { return (Position() - TargetPosition).Length(); }

  virtual void OnDragStart(Ref<ItemInteractable> item);
  virtual void OnDrag(Ref<ItemInteractable> item) { onDrag(this); }
  virtual void OnDragEnd(Ref<ItemInteractable> item) { onDragEnd(this); }
  virtual void GetBackToDefaultPosition(Callback<> onReturnFinished = {});
  virtual void SetCorrect() {}
  virtual void SetWrong() {}
  virtual void ScaleUp() { Tween::Scale(this, _scaleUpSize, 0.2f); }
  virtual void ScaleDown() { Tween::Scale(this, _scaleDownSize, 0.2f); }

  void OnEnable() override;
  void OnDisable() override;

  Ref<ItemInteractable> _itemInteractable;  // all other parts may be missing
  Ref<ItemInteractableSortingBehaviour> SortingBehaviour;
  bool _useDynamicOutlines = false;  // no outline from the start of a drag until it is home again
  Ref<HelperGlow> _helperGlow;
  Ref<SpriteRenderer> _mainSpriteImage, _outlineSpriteImage;
  Ref<Label> _textField;
  float _scaleUpSize = 1.1f, _scaleDownSize = 1;
  float _returnDuration = 0.5f;

 private:
  void Dress(const std::string& ID, const Ref<Sprite>& main, const Ref<Sprite>& outline);
  void ShowOutline(bool shown);
};

// Its picture is fitted into a box. No scene uses it yet.
class DraggableItem : public DraggableItemBase {
  FIELDS(DraggableItemBase, _itemSpriteSizer)
  Ref<ItemSpriteSizer> _itemSpriteSizer;
};

using DraggableShape = DraggableItemBase;

// Dropped wrongly, it starts for home in a hurry. No scene uses it yet.
class DraggableItemColors : public DraggableItemBase {
 public:
  void SetWrong() override { Tween::Move(this, InitialPosition, 0.15f); }
};

// Takes the items that carry its id.
class DragTargetItemBase : public Component {
  FIELDS(Component, ItemID, _highlightImage, _mainSpriteImage, _outlineSpriteImage, _highlightAlpha, _normalAlpha,
         _textField)
  std::string ItemID = kUnsetID;
  bool IsDisabled = false;  // it has taken an item; it still takes more
  bool IsHighlighted = false;

  void SetData(const std::string& ID);
  void SetData(const std::string& ID, const SpritesData& spritesData);
  virtual void SetColor(const ColorsSharedData& colorsSharedData);
  virtual void AddCorrectDraggable(Ref<DraggableItemBase> item) { IsDisabled = true; }
  virtual void SetWrong() {}
  virtual void SetHighlighted(bool value) { IsHighlighted = value; }
  virtual void ResetTheCurrentPlacementIndex() {}
  void ResetScale() { Tween::Scale(this, 1, 0.1f); }

  Ref<SpriteRenderer> _highlightImage, _mainSpriteImage, _outlineSpriteImage;
  float _highlightAlpha = 1, _normalAlpha = 0;
  Ref<Label> _textField;
};

// Template "DropPlace": its item hops onto it.
class SimpleDraggingContainer : public DragTargetItemBase {
  FIELDS(DragTargetItemBase, _mainText, _jumpHeight, _animationDuration, _playParticlesOnCorrect, _correctParticles)
  Ref<Label> _mainText;
  float _jumpHeight = 1, _animationDuration = 0.5f;
  bool _playParticlesOnCorrect = false;
  Ref<ParticleSystem> _correctParticles;

  using DragTargetItemBase::SetData;
  void SetData(const std::string& ID, const Ref<Label>& label);
  void AddCorrectDraggable(Ref<DraggableItemBase> item) override;
  void SetHighlighted(bool value) override;
};

// Shows as many items as it has slots; the others wait, hidden, for a slot to come free.
class DragItemsPanel : public Component {
  FIELDS(Component, _availableLocationsList)
  std::vector<Ref<Transform>> _availableLocationsList;

  void SetData(std::vector<Ref<DraggableItemBase>>& objectsList);  // shuffles it; the slots become the items' homes
  // The next waiting item comes to the placed one's slot, where its game lets it grow; none when nothing waits.
  Ref<DraggableItemBase> ReplaceObject(const Ref<DraggableItemBase>& obj);
  void ReturnAllItemsToInitialLocations();
  const std::vector<Ref<DraggableItemBase>>& Queue() const { return _dragItemsQueueList; }

 private:
  std::vector<Ref<DraggableItemBase>> _dragItemObjectsList, _dragItemsQueueList;
  std::map<const DraggableItemBase*, Ref<Transform>> _draggableToLocationMap;
};

// Lines its items up on its places, and has the panel fill the slot that each came from.
class MultiplePositionsDraggingContainer : public DragTargetItemBase {
  FIELDS(DragTargetItemBase, _objectLocationsList, _dragItemsPanel)
  std::vector<Ref<Transform>> _objectLocationsList;  // one item too many goes onto the last
  Ref<DragItemsPanel> _dragItemsPanel;

  void AddCorrectDraggable(Ref<DraggableItemBase> item) override;
  void ResetTheCurrentPlacementIndex() override { _currentIndex = 0; }

 protected:
  size_t _currentIndex = 0;
};

}  // namespace lumo::Educational
