#include "pets/yard/side_board.h"

#include "toolkit/effects/effects.h"

namespace lumo::Pets {

REGISTER_TYPE(ScrollableItemHolder)
REGISTER_TYPE(ElementCategory)
REGISTER_TYPE(ScrollableBase)
REGISTER_TYPE(PanelScroller)
REGISTER_TYPE(ItemSideBoard)

void ItemSideBoard::Init(const Pets_Yard_Scriptable& pet) {
  SetPosition(Vec2(Camera::Main()->ScreenToWorld(Screen::SafeArea().Max()).x, 0));  // clear of a notch
  std::vector<PetsContentData> content = pet.PetsYardDataList;
  _marks.GetDataAboutItems(content, pet.Pet->PetID);
  for (size_t i = 0; i < EC_categories.size(); ++i) InitCategory(EC_categories[i], content.at(i).PetsYardDataItemsList);
  ResetBoard();
  FirstClick();
}

void ItemSideBoard::InitCategory(const Ref<ElementCategory>& category,
                                 const std::vector<PetsContentDataItem>& listData) {
  for (auto& old : std::exchange(category->ScrollableItemHolderList, {})) Destroy(Ref<SceneObject>(old->object));
  for (auto& data : listData) AddHolder(category, data);
  category->CheckForNewItems();
  category->ElementCategoryClickEvent.Set(this, &ItemSideBoard::GetClickedID);
}

void ItemSideBoard::AddHolder(const Ref<ElementCategory>& category, const PetsContentDataItem& data) {
  Ref<ScrollableItemHolder> holder = Copy(_holderTemplate, SB_scrollableBase->transform);
  holder->SetScrollableContent(data);
  holder->SetActive(false);
  category->ScrollableItemHolderList.push_back(holder);
  holder->AssignedSlotTypeEvent.Add(this,
                                    [this](Ref<ScrollableItem> item) { OnAssignedSlot.Raise(item->data.slotType); });
  holder->CorrectlyDraggedEvent.Add(this, [this, category](Ref<ScrollableItem> item) {
    category->CheckForNewItems();
    _marks.MarkItemUsed(item->data.ItemDataID);
  });
  holder->item->DraggingAction.Add(this, [this] { DraggingAction.Raise(); });
  holder->item->OnFinishedDrag.Add(this, [this](bool ended) {
    _held += ended ? -1 : 1;
    SB_scrollableBase->_canScroll = !_held && !_isLocked;  // or another finger would scroll away what is held
    DragEndedEvent.Raise(ended);
  });
}

void ItemSideBoard::GetClickedID(std::string ID) {
  if (_isLocked || _held || ID == _openID) return;
  Play("fx_page16", 0.5f);
  Open(ID);
  FistTapEvent.Raise(ID);
}

void ItemSideBoard::ResetBoard() {
  _openID.clear();
  for (auto& category : EC_categories) category->SetState(false);
  SB_scrollableBase->SetActive(false);
}

void ItemSideBoard::Open(const std::string& ID) {
  _openID = ID;
  _isWishBelow = false;
  for (auto& category : EC_categories) {
    category->SetState(category->CategoryID == ID);
    if (category->CategoryID == ID) SB_scrollableBase->SetItems(category->ScrollableItemHolderList);
  }
}

void ItemSideBoard::SetLocked(bool locked) {
  _isLocked = locked;
  SB_scrollableBase->_canScroll = !locked && !_held;
  for (auto& category : EC_categories) category->SetStateContent(locked);
}

// A child may think with a finger on a thing, which would be sorted away below it. A thumb is forgotten.
static bool IsUnderAFinger(const Ref<ScrollableItem>& item) {
  const Touch* finger = item->grip.IsHeld() ? Input::Find(item->grip.Last().fingerId) : nullptr;
  return finger && !Grip::HasForgotten(*finger, finger->beganAt);
}

void ItemSideBoard::OnUpdate() {
  const bool isDue = _isWishBelow && !_isLocked;
  if (isDue && std::ranges::none_of(GetAllInChildren<ScrollableItem>(), IsUnderAFinger)) Open(_openID);
}

// It moves to the top of its strip, as soon as nobody is busy with another thing; a closed tab beckons.
void ItemSideBoard::ShowWished(const std::string& itemID) {
  for (auto& category : EC_categories) {
    auto& holders = category->ScrollableItemHolderList;
    auto wished = std::ranges::find(holders, itemID, [](auto& holder) { return holder->item->data.ItemDataID; });
    if (wished == holders.end()) continue;
    std::ranges::rotate(holders, wished);
    if (category->CategoryID != _openID) return category->Beckon();
    _isWishBelow = true;
  }
}

void ItemSideBoard::ForgetWish() {
  for (auto& category : EC_categories) category->Calm();
}

void ElementCategory::Beckon() {
  Calm();
  _beckoning = Tween::Scale(this, 1.15f, 0.35f).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

void ElementCategory::Calm() {
  _beckoning.Kill();
  transform->SetLocalScale(1);
}

void ElementCategory::SetState(bool open) {
  _buttonActiveGO->SetActive(open);
  if (open) Calm();
}

void ElementCategory::SetStateContent(bool locked) {
  _buttonSpriteRenderer->color = locked ? kLockedTint : Color::White;
  for (auto& holder : ScrollableItemHolderList) holder->item->SetState(!locked);
}

void ElementCategory::CheckForNewItems() {
  _newLabel->SetActive(std::ranges::any_of(ScrollableItemHolderList, [](auto& each) { return each->HasNewItem(); }));
}

void ElementCategory::OnPointerClick(PointerEvent&) { ElementCategoryClickEvent.Raise(CategoryID); }

Ref<ScrollableItemHolder> ScrollableBase::InView(int row) const {
  int index = Utils::Mod(_currentIndxFirst + row, static_cast<int>(ScrollableItemHolderList.size()));
  return ScrollableItemHolderList[static_cast<size_t>(index)];
}

void ScrollableBase::SetItems(const std::vector<Ref<ScrollableItemHolder>>& content) {
  SetActive(true);
  for (auto& holder : ScrollableItemHolderList)
    if (holder) holder->SetActive(false);
  ScrollableItemHolderList = content;
  _currentIndxFirst = 0;
  for (int row = 0; row < kInView; ++row) InView(row)->PopIn(HeightOf(row));
}

void ScrollableBase::Scroll(int up) {
  if (!_canScroll || Tween::IsTweening(transform)) return;
  Play("fx_page17");
  if (up == 0) return;
  Ref<ScrollableItemHolder> leaving = InView(up > 0 ? 0 : kInView - 1);
  leaving->transform->SetLocalPosition(Vec2(0, HeightOf(up > 0 ? -1 : kInView)));
  PopAway(leaving, 0.1f);
  _currentIndxFirst += up;
  for (int row = 0; row < kInView; ++row) InView(row)->transform->SetLocalPosition(Vec2(0, HeightOf(row)));
  int entering = up > 0 ? kInView - 1 : 0;
  InView(entering)->PopIn(HeightOf(entering));
  Tween::MoveLocalY(this, 0, 0.1f).SetFrom(-ChangePosBy * static_cast<float>(up));
}

void ScrollableItemHolder::SetScrollableContent(const PetsContentDataItem& data) {
  float scale = data.defaultScale - (IsNarrowScreen() ? 0.3f : 0);
  item->SetContent(data, scale);
  _holderSpriteSizer->SetSprite(data.sprite);
  _holderSpriteSizer->transform->SetLocalScale(scale);
  _holderSpriteSizer->transform->SetLocalPosition(data.ItemPositionOffset);
  if (data.ShouldChangeXMark) _clothesOffBUttonGO->transform->SetLocalPosition(data.XMarkPosition);
  if (data._newLabelSprite) _newLabelSpriteRenderer->sprite = data._newLabelSprite;
  _newLabelSpriteRenderer->transform->SetLocalPosition(data._newLabelSpriteLocalPosition);
  _newLabelSpriteRenderer->SetActive(data._isNew && !data._isUsed);
  item->CorrectlyDraggedEvent.Add(this, &ScrollableItemHolder::OnCorrectlyDragged);
  item->ReturnEvent.Add(this, [this] { SetClothesOffButtonState(false); });
  item->OnAssignedType.Add(this, [this] { SetClothesOffButtonState(true); });
}

void ScrollableItemHolder::PopIn(float y) {
  Tween::KillTarget(transform, true);  // it may still be growing
  transform->SetLocalPosition(Vec2(0, y));
  PopUp(this, 0.2f);
}

void ScrollableItemHolder::OnCorrectlyDragged() {
  if (!HasNewItem()) return;
  _newLabelSpriteRenderer->SetActive(false);
  CorrectlyDraggedEvent.Raise(item);
}

void ScrollableItemHolder::OnPointerClick(PointerEvent&) {
  if (_clothesOffBUttonGO->IsActive()) AssignedSlotTypeEvent.Raise(item);
}

void PanelScroller::Init() {
  InteractableBase::Init();
  LetGoWhenTouchesStop(this);
}

void PanelScroller::OnInteractBegin(Vec2 point) {
  InteractableBase::OnInteractBegin(point);
  delayhelper = 0;
  _steps = 1;
  nsc->Scroll(ScrollSpeed);
}

void PanelScroller::OnInteractStatic(Vec2 point) {
  InteractableBase::OnInteractStatic(point);
  delayhelper += Time::Delta();
  if (delayhelper <= delay || _steps >= nsc->Count()) return;
  delayhelper = 0;
  ++_steps;
  nsc->Scroll(ScrollSpeed);
}

}  // namespace lumo::Pets
