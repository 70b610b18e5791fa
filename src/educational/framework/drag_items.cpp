#include "educational/framework/drag_items.h"

namespace lumo::Educational {

REGISTER_TYPE(DraggableItemBase)
REGISTER_TYPE(DraggableItem)
REGISTER_TYPE(DraggableItemColors)
REGISTER_TYPE(DragTargetItemBase)
REGISTER_TYPE(SimpleDraggingContainer)
REGISTER_TYPE(DragItemsPanel)
REGISTER_TYPE(MultiplePositionsDraggingContainer)

// ---- an item

void DraggableItemBase::OnEnable() {
  SetDragEnabled(false);
  _itemInteractable->onDragStart.Add(this, &DraggableItemBase::OnDragStart);
  _itemInteractable->onDrag.Add(this, &DraggableItemBase::OnDrag);
  _itemInteractable->onDragEnd.Add(this, &DraggableItemBase::OnDragEnd);
}

void DraggableItemBase::OnDisable() {
  _itemInteractable->onDragStart.Remove(this, &DraggableItemBase::OnDragStart);
  _itemInteractable->onDrag.Remove(this, &DraggableItemBase::OnDrag);
  _itemInteractable->onDragEnd.Remove(this, &DraggableItemBase::OnDragEnd);
}

void DraggableItemBase::SetDefualtVariables() {
  IsOnCorrectLocation = false;
  InitialPosition = Position();
}

void DraggableItemBase::Dress(const std::string& ID, const Ref<Sprite>& main, const Ref<Sprite>& outline) {
  SetDefualtVariables();
  ItemID = ID;
  if (!_mainSpriteImage) return;
  _mainSpriteImage->sprite = main;
  if (outline && _outlineSpriteImage) _outlineSpriteImage->sprite = outline;
  for (auto& sizer : GetAllInChildren<ItemSpriteSizer>(true))
    if (sizer->SR_Sprite == _mainSpriteImage) sizer->SetSprite(main);
}

void DraggableItemBase::SetData(const SpritesData& spritesData, const std::string& ID) {
  Dress(ID, spritesData.DraggableSprite, spritesData.DraggableOutlineSprite);
}

void DraggableItemBase::SetData(const SpritesData& spritesData, const std::string& ID, const ColorsData& colorData) {
  Dress(ID, spritesData.DraggableSprite, spritesData.DraggableOutlineSprite);
  if (_mainSpriteImage) _mainSpriteImage->color = colorData.MainColor;
}

void DraggableItemBase::SetData(const SpritesData& spritesData, const std::string& ID, const Ref<Sprite>& mainSprite,
                                const Ref<Sprite>& mainSpriteOutline, const ColorsData& colorData) {
  Dress(ID, mainSprite, spritesData.DraggableOutlineSprite ? mainSpriteOutline : nullptr);
  if (_mainSpriteImage) _mainSpriteImage->color = colorData.MainColor;
}

void DraggableItemBase::SetData(const SpritesData& spritesData, const std::string& ID, const Ref<Sprite>& mainSprite,
                                const Ref<Sprite>& mainSpriteOutline) {
  Dress(ID, mainSprite, nullptr);
  if (!_mainSpriteImage) return;
  _mainSpriteImage->color = spritesData.MainColor;
  if (!_outlineSpriteImage) return;
  _outlineSpriteImage->sprite = mainSpriteOutline;
  _outlineSpriteImage->color = spritesData.OutlineColor;
}

void DraggableItemBase::SetData(const std::string& text, const std::string& correctID,
                                const std::optional<ColorsData>& colorsData) {
  ItemID = correctID;
  if (!_textField) return;
  _textField->text = text;
  if (colorsData) _textField->color = colorsData->MainColor;
}

void DraggableItemBase::OnDragStart(Ref<ItemInteractable>) {
  ShowOutline(false);
  onDragStart(this);
}

void DraggableItemBase::GetBackToDefaultPosition(Callback<> onReturnFinished) {
  if (SortingBehaviour) SortingBehaviour->SetReturningSort();
  SetDragEnabled(false);
  Tween::Move(this, InitialPosition, _returnDuration).OnComplete(this, [this, onReturnFinished] {
    ShowOutline(true);
    IsOnCorrectLocation = false;
    if (SortingBehaviour) SortingBehaviour->SetDefaultSort();
    SetDragEnabled(!IsRoundClosed);
    onReturnFinished();
  });
}

void DraggableItemBase::ShowOutline(bool shown) {
  if (_useDynamicOutlines && _outlineSpriteImage) _outlineSpriteImage->SetEnabled(shown);
}

// ---- targets

void DragTargetItemBase::SetData(const std::string& ID) {
  ItemID = ID;
  if (_textField) _textField->text = ID;
}

void DragTargetItemBase::SetData(const std::string& ID, const SpritesData& spritesData) {
  SetData(ID);
  if (!_mainSpriteImage) return;
  _mainSpriteImage->sprite = spritesData.DragTargetSprite;
  if (_outlineSpriteImage && spritesData.DragTargetOutlineSprite)
    _outlineSpriteImage->sprite = spritesData.DragTargetOutlineSprite;
}

void DragTargetItemBase::SetColor(const ColorsSharedData& colorsSharedData) {
  if (_mainSpriteImage) _mainSpriteImage->color = colorsSharedData.MainColor;
  if (_outlineSpriteImage) _outlineSpriteImage->color = colorsSharedData.OutlineColor;
}

void SimpleDraggingContainer::SetData(const std::string& ID, const Ref<Label>& label) {
  ItemID = ID;
  if (_mainText && label) _mainText->text = label->text;
}

void SimpleDraggingContainer::AddCorrectDraggable(Ref<DraggableItemBase> item) {
  IsDisabled = true;
  auto atTheTop = [this, item] {
    if (_playParticlesOnCorrect && _correctParticles) _correctParticles->Play();
    if (item->SortingBehaviour) item->SortingBehaviour->SetRestingSort();
  };
  item->_itemInteractable->MoveToLocationWithJump(Position(), _jumpHeight, _animationDuration, false, nullptr,
                                                  {this, atTheTop});
}

void SimpleDraggingContainer::SetHighlighted(bool value) {
  if (!_highlightImage) return;
  IsHighlighted = value;
  _highlightImage->SetAlpha(value ? _highlightAlpha : _normalAlpha);
}

void MultiplePositionsDraggingContainer::AddCorrectDraggable(Ref<DraggableItemBase> item) {
  IsDisabled = true;
  if (auto next = _dragItemsPanel ? _dragItemsPanel->ReplaceObject(item) : nullptr) next->ScaleUp();
  size_t place = std::min(_currentIndex++, _objectLocationsList.size() - 1);
  Tween::Move(item, _objectLocationsList.at(place)->Position(), 0.15f);
}

// ---- the panel

void DragItemsPanel::SetData(std::vector<Ref<DraggableItemBase>>& objectsList) {
  _draggableToLocationMap.clear();
  _dragItemsQueueList.clear();
  Utils::Shuffle(objectsList);
  _dragItemObjectsList = objectsList;
  for (size_t i = 0; i < objectsList.size(); ++i) {
    const Ref<DraggableItemBase>& item = objectsList[i];
    if (i < _availableLocationsList.size()) {
      item->SetInitialLocation(_draggableToLocationMap[item.Get()] = _availableLocationsList[i]);
    } else {
      _dragItemsQueueList.push_back(item);
      item->SetActive(false);
    }
  }
}

Ref<DraggableItemBase> DragItemsPanel::ReplaceObject(const Ref<DraggableItemBase>& obj) {
  auto slot = _draggableToLocationMap.find(obj.Get());
  if (slot == _draggableToLocationMap.end() || _dragItemsQueueList.empty()) return nullptr;
  Ref<DraggableItemBase> next = _dragItemsQueueList.front();
  _dragItemsQueueList.erase(_dragItemsQueueList.begin());
  next->SetInitialLocation(_draggableToLocationMap[next.Get()] = slot->second);
  next->ResetItem();
  next->SetActive(true);
  next->SetDragEnabled(true);
  next->transform->SetLocalScale(0);
  return next;
}

void DragItemsPanel::ReturnAllItemsToInitialLocations() {
  for (auto& item : _dragItemObjectsList) item->GetBackToDefaultPosition();
}

}  // namespace lumo::Educational
