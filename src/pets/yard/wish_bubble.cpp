#include "pets/yard/wish_bubble.h"

#include "framework/ui/audio/speech.h"

namespace lumo::Pets {

REGISTER_TYPE(WishBubble)

static constexpr float kPatience = 10, kOpeningTime = 0.4f;

void WishBubble::Init(const std::vector<PetsContentData>& categories) {
  SetWishContent(categories);
  ResetTimers();
  _sceneChanged = false;
  float side = IsNarrowScreen() ? 1 : -1;  // its tail points at the pet
  SetPosition(IsNarrowScreen() ? Vec2{1.1f, 2.1f} : Vec2{-6.54f, 4.72f});
  transform->SetLocalScale(Vec3{0.8f * side, 0.8f, 1});
  _innerContentSpriteSizer->SetXFlipped(side < 0);
}

void WishBubble::SetWishContent(const std::vector<PetsContentData>& categories) {
  _bubbleItemsArray = {{{{"clothes", {}}}, {{"food", {}}}, {{"water", {}}}, {{"toys", {}}}}};
  for (auto& category : categories) {
    for (auto& item : category.PetsYardDataItemsList) {
      Kind kind = kClothes;
      if (category.PetsContentDataID == "toys") kind = kToy;
      if (category.PetsContentDataID == "food")
        kind = item.ItemDataID == "water" || item.ItemDataID == "milk" ? kDrink : kFood;
      _bubbleItemsArray[kind].PetsContentSprite.PetsYardDataItemsList.push_back(item);
    }
  }
}

void WishBubble::ResetTimers() {
  for (auto& kind : _bubbleItemsArray) kind.BubbleItemTimer = Random::Range(_minTime, _maxTime);
}

void WishBubble::Trigger_OnCLick() {
  for (auto& kind : _bubbleItemsArray) kind.BubbleItemTimer = std::max(kind.BubbleItemTimer - 150, 1.0f);
}

void WishBubble::OnUpdate() {
  if (_bubbleActive) return CountDownUnanswered();
  if (_isDoingAnimation || _sceneChanged) return;
  for (Kind kind : {kClothes, kFood, kDrink, kToy}) {
    BubbleItem& item = _bubbleItemsArray[kind];
    if (item.AlreadyShowed) continue;
    item.BubbleItemTimer -= Time::Delta();
    if (item.BubbleItemTimer <= 0) return Wish(kind);
  }
}

void WishBubble::CountDownUnanswered() {
  _activeBubbleTimer -= Time::Delta();
  if (_activeBubbleTimer > 0 || !_openKind) return;
  _activeBubbleTimer = kPatience;
  if (Speech::IsNobodyThere()) return;
  IncorrectAssignedAction.Raise();
  if (++_sadCount % 5 == 0) PetSadAction.Raise(_action);
}

void WishBubble::Wish(Kind kind) {
  const PetsContentData& pool = _bubbleItemsArray[kind].PetsContentSprite;
  _bubbleItemsArray[kind].AlreadyShowed = true;
  if (std::ranges::all_of(_bubbleItemsArray, &BubbleItem::AlreadyShowed))
    for (auto& each : _bubbleItemsArray) each.AlreadyShowed = false;
  if (pool.PetsYardDataItemsList.empty()) return;
  PetsContentDataItem item = Utils::GetRandomElement(pool.PetsYardDataItemsList);
  bool isAccessory = kind == kClothes && item.slotType != SlotType::Clothes;  // those are wished in silence
  SetUpBubble(kind, item.sprite, item.ItemDataID, isAccessory ? "" : pool.PetsContentDataID);
}

void WishBubble::SetUpBubble(Kind kind, const Ref<Sprite>& sprite, const std::string& id,
                             const std::string& sayActionId) {
  _bubbleActive = true;
  _openKind = kind;
  _activeBubbleTimer = kPatience;
  _activeBubbleID = id;
  _action = sayActionId;
  _wishBubblePivotGO->SetActive(true);
  _innerContentSpriteSizer->SetSprite(sprite);
  Play("fx_cartoonjump1");
  WishBubbleStateAction.Raise(true);
  WishBubbleAppearedAction.Raise(sayActionId, id);
  Tween::Scale(_wishBubblePivotGO, 1, kOpeningTime).OnComplete(this, [this] { StartFloating(_wishBubblePivotGO); });
}

void WishBubble::ResetSingleTimer(Kind kind) {
  if (_openKind == kind) return HideBubble();
  if (kind != kBath) _bubbleItemsArray[kind].BubbleItemTimer = Random::Range(_minTime, _maxTime);
}

void WishBubble::HideBubble() {
  _openKind.reset();
  _activeBubbleID.clear();
  Tween::KillTarget(_wishBubblePivotGO);
  Tween::Scale(_wishBubblePivotGO, 0, kOpeningTime).OnComplete(this, [this] {
    StopFloating(_wishBubblePivotGO);
    _wishBubblePivotGO->SetActive(false);
    _bubbleActive = false;
    _sadCount = 0;
    ResetTimers();
    WishBubbleHideAction.Raise();
    WishBubbleStateAction.Raise(false);
  });
}

void WishBubble::SetupBath(bool setup) {
  _bathBubble = setup && (_bubbleActive || _isDoingAnimation);  // it waits for the wish on show, or just fulfilled
  if (!setup) return ResetSingleTimer(kBath);
  if (_bathBubble) return;
  SetUpBubble(kBath, _bathSprite, "bath", "bath");
  BathBubbleAppearedAction.Raise();
}

// The pet never wishes for what it has on.
void WishBubble::OnClotherAssignedHelper(bool assigned, Ref<ScrollableItem> clothes) {
  auto& pool = _bubbleItemsArray[kClothes].PetsContentSprite.PetsYardDataItemsList;
  std::erase_if(pool, [&](auto& item) { return item.ItemDataID == clothes->data.ItemDataID; });
  if (!assigned) pool.push_back(clothes->data);
}

}  // namespace lumo::Pets
