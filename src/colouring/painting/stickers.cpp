#include "colouring/painting/stickers.h"

#include "engine/input/finger.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

REGISTER_TYPE(ItemSticker)
REGISTER_TYPE(SystemStickers)

constexpr float kPullFromPanel = 2, kLeastMove = 0.1f;

void SystemStickers::Show(const Ref<ItemArtboard>& artboard) {
  activeArtboard = artboard;
  SetEnabled(true);
}

void SystemStickers::Hide() {
  PutBack();
  Deactivate();
  SetEnabled(false);
}

void SystemStickers::SelectItemIcon(const Ref<Sprite>& sprite) {
  _selectedIcon = sprite;
  _isHitDetected = true;
}

// ---- the finger

void SystemStickers::OnUpdate() {
  const Vec2 finger = Finger::Place();
  if (Finger::Began()) return Press(finger);
  if (!_held && isActive && _isHitDetected && !Finger::IsUp()) DragOutOfPanel(finger);
  if (_held) _held->itemSticker->SetPosition(finger + _offcet);
  if (!Finger::IsUp()) return;
  _isHitDetected = false;
  if (_held) Drop();
}

void SystemStickers::Press(Vec2 finger) {
  if (_held) Drop();  // another hand came
  _startPosition = finger;
  if (Finger::IsOverUi()) return;
  _isHitDetected = false;
  if (!activeArtboard->OverlapBackGround(finger)) return;
  for (const auto& sticker : _arrayActiveColliders) {
    const SpriteRenderer& picture = *sticker->spriteRenderer;
    // By a wing that sticks out of its circle, too.
    const bool isHit = sticker->circleCollider2D->Contains(finger) || picture.WorldBounds().Contains(finger);
    if (isHit && (!_held || picture.order > _held->order))
      _held = {ActionType::MOVE,    sticker,       picture.sprite,
               sticker->Position(), picture.order, sticker->transform->LocalScale().x};
  }
  if (_held) {
    _offcet = _held->currentPosition - finger;
    return CallBack_IconDragBegin();
  }
  if (isActive && _selectedIcon) RegisterAction(InstantiateSprite(finger));
}

void SystemStickers::DragOutOfPanel(Vec2 finger) {
  if (Distance(finger, _startPosition) <= kPullFromPanel || Finger::IsOverUi()) return;
  _held = InstantiateSprite(finger);
  _held->itemSticker->spriteRenderer->mask = MaskInteraction::None;
  _offcet = {};
}

void SystemStickers::Drop() {
  SpriteActionData action = *_held;
  const bool isNew = action.actionType == ActionType::SPAWN;
  if (activeArtboard->OverlapBackGround(Vec2(action.itemSticker->Position()) - _offcet)) {
    if (!isNew && Distance(action.itemSticker->Position(), action.currentPosition) <= kLeastMove) return PutBack();
    action.itemSticker->spriteRenderer->mask = MaskInteraction::InsideMask;
  } else {
    if (isNew) return PutBack();
    RemoveSprite(action.itemSticker);
    action.actionType = ActionType::REMOVE;
  }
  RegisterAction(action);
  EndHold();
}

// As if the held sticker had never been touched.
void SystemStickers::PutBack() {
  if (!_held) return;
  Reverse(*_held);
  EndHold();
}

void SystemStickers::EndHold() {
  _held.reset();
  _isHitDetected = false;
  if (!isActive) CallBack_IconDragEnd();
}

// ---- undo

void SystemStickers::RegisterAction(const SpriteActionData& action) {
  if (action.actionType == ActionType::SPAWN) ManagerSounds::PlayEffect(stickerSound);
  _arraySpriteActionData.push_back(action);
  if (_arraySpriteActionData.size() > kUndoDepth) _arraySpriteActionData.pop_front();
  commandInvoker->AddCommand(this);
  CallBack_IconPlaced();
}

void SystemStickers::Undo() {
  PutBack();
  if (_arraySpriteActionData.empty()) return;
  Reverse(_arraySpriteActionData.back());
  _arraySpriteActionData.pop_back();
}

// The very object that was removed comes back, so older entries still mean it.
void SystemStickers::Reverse(const SpriteActionData& action) {
  if (action.actionType == ActionType::SPAWN) return RemoveSprite(action.itemSticker);
  SpawnSprite(action);
}

void SystemStickers::Clear() {
  PutBack();
  while (!_arrayActiveColliders.empty()) RemoveSprite(_arrayActiveColliders.back());
  _arraySpriteActionData.clear();
}

// ---- the stickers

Ref<Sprite> SystemStickers::GetSpriteTexture() {
  return iconSprites->arraySprites.at(brushSpriteIndex++ % iconSprites->arraySprites.size());
}

SpriteActionData SystemStickers::InstantiateSprite(Vec2 place) {
  if (isRandomBrush) _selectedIcon = GetSpriteTexture();
  if (_itemStickierPool.empty()) _itemStickierPool.push_back(Copy(_stickerTemplate, transform));
  const SpriteActionData state{ActionType::SPAWN, _itemStickierPool.back(),      _selectedIcon, place,
                               ++_frontOrder,     stickerScaleFactor * brushSize};
  SpawnSprite(state);
  return state;
}

void SystemStickers::SpawnSprite(const SpriteActionData& state) {
  const Ref<ItemSticker>& sticker = state.itemSticker;
  if (std::erase(_itemStickierPool, sticker)) _arrayActiveColliders.push_back(sticker);
  sticker->spriteRenderer->sprite = state.sprite;
  sticker->spriteRenderer->order = state.order;
  sticker->spriteRenderer->mask = MaskInteraction::InsideMask;
  sticker->transform->SetLocalScale(state.scale);
  sticker->SetPosition(state.currentPosition);
  sticker->SetActive(true);
}

void SystemStickers::RemoveSprite(Ref<ItemSticker> sticker) {
  if (std::erase(_arrayActiveColliders, sticker)) _itemStickierPool.push_back(sticker);
  sticker->SetActive(false);
}

}  // namespace lumo::Colouring
