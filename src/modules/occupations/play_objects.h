#pragma once

#include "engine/input/grip.h"
#include "framework/ui/audio/item_audio_source.h"
#include "modules/occupations/trade.h"

namespace lumo::Occupations {

// A tool's white silhouette, where it belongs, with a pale picture of the tool.
class PlayPlaceholderObject : public Component {
  FIELDS(Component, _itemRenderer, _rimRenderer, _paleRenderer, _itemShadowRenderer, _placeHolderPivotTr,
         correctVfxsList)
 public:
  int id = 0;
  void Initialize(const CharacterObjectInfo& info, int itemId);
  void PopIn(float seconds);
  void TouchIn();
  void TouchOut();
  void Fill();  // its tool has arrived
  void EnableShadow(bool enable);
  void OffsetShadow();  // it sinks a little

 private:
  Ref<SpriteRenderer> _itemRenderer, _rimRenderer, _paleRenderer, _itemShadowRenderer;
  Ref<Transform> _placeHolderPivotTr;
  std::vector<VfxName> correctVfxsList;
  CharacterObjectInfo _info;
  bool _isColliding = false;
};

// A tool in the side bar, to be dragged onto its silhouette.
class PlaySceneUiObject : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(Component, _renderer, _strokeRenderer, _dragSfxname, _correctPlacementSfxList, _wrongPlacementSfx,
         _tryAgainSfx)
 public:
  Callback<> ObjectStartDragAction, ObjectDragAction, DragEndAction, ReturnAction, CorrectPlaceDraggedAction;
  int id = 0;

  void Initialize(const CharacterObjectInfo& info, int itemId, Vec2 cardSize);
  bool CanDrag() const { return _canDrag; }
  std::vector<Ref<PlayPlaceholderObject>> SilhouettesBelow() const;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnDisable() override { StopDragSound(); }

 private:
  Routine FlyIn(Ref<PlayPlaceholderObject> silhouette);
  Routine Refuse();
  void Return(float returnTime);
  void ChangeSorting(std::string_view layer, int order);
  void StopDragSound();

  Ref<SpriteRenderer> _renderer, _strokeRenderer;
  Ref<VfxObject> _draggedObjectTrail;
  std::string _dragSfxname, _wrongPlacementSfx, _tryAgainSfx;
  std::vector<std::string> _correctPlacementSfxList;
  Ref<ItemAudioSource> _itemAudioSource;
  Ref<Transform> _defParent;
  float _defaultScale = 1, _placedScale = 1, _scalableMult = 1;
  int _restingSortOrder = 0;
  Vec2 _cardSize, _ownSize;  // it is taken by its card, too, and judged by itself
  Vec2 _offset;
  Grip _finger{this};
  bool _canDrag = true;
};

// The side bar: it offers the tools one at a time, in any order.
class PlaySceneObjectsPanel : public Component {
  FIELDS(Component, _draggableTemplate, _draggableObjectPanel, _board, _gameIntroSound, SideBarMoveInSound,
         SideBarMoveOutSound)
 public:
  Callback<> DragAction, DragEndAction, CorrectlyPlacedAction, PanelMoveInAction;
  Callback<size_t> ArrivedAction;  // the tool that has just come to its place

  void OnEnable() override;
  void OnDisable() override;
  void CreateObjects(const CharacterModel& character);
  void OnPlaceHoldersCreated() { StartRoutine(OfferFirst()); }
  const Ref<PlaySceneUiObject>& GetCurrentObject() const { return _currentUiObject; }  // none while the bar is out

 private:
  Routine OfferFirst();
  Routine OnCorrectPlaceDragged();
  void PlayOpenAnimation(float period);
  void PlayCloseAnimation(float period);
  void ShowPanel();
  Tween Slide(float x, const std::string& sound);
  void FoldBoard(bool folds);  // an empty card invites nobody

  Ref<PlaySceneUiObject> _draggableTemplate, _currentUiObject;
  Ref<Transform> _draggableObjectPanel, _board;
  std::string _gameIntroSound, SideBarMoveInSound, SideBarMoveOutSound;
  std::vector<Ref<PlaySceneUiObject>> _uiObjectList;  // still to offer
};

}  // namespace lumo::Occupations
