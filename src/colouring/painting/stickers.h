#pragma once

#include "colouring/painting/history.h"

namespace lumo::Colouring {

class ItemSticker : public Component {
  FIELDS(Component, spriteRenderer, circleCollider2D)
  Ref<SpriteRenderer> spriteRenderer;
  Ref<Collider> circleCollider2D;
};

enum class ActionType { SPAWN = 0, MOVE = 1, REMOVE = 2 };

// A sticker as it was before something happened to it.
struct SpriteActionData {
  ActionType actionType = ActionType::SPAWN;
  Ref<ItemSticker> itemSticker;
  Ref<Sprite> sprite;
  Vec2 currentPosition;
  int order = 0;
  float scale = 1;
};

// Stickers are tapped onto the picture or dragged there from the panel, moved, and dragged off it.
class SystemStickers : public Component, public ICommand {
  FIELDS(Component, _stickerTemplate, stickerScaleFactor, stickerSound, iconSprites, commandInvoker)
  static constexpr int kOrder = -10;  // a touch on a sticker is taken before it paints

  Callback<> CallBack_IconDragBegin, CallBack_IconDragEnd, CallBack_IconPlaced;
  bool isRandomBrush = false;

  void Show(const Ref<ItemArtboard>& artboard);
  void Hide();
  void Activate() { isActive = true; }  // a touch places the chosen sticker
  void Deactivate() { isActive = false; }
  void SelectItemIcon(const Ref<Sprite>& sprite);
  void SetBrushSize(float size) { brushSize = size; }  // of those to come
  void Clear();
  void Undo() override;
  bool HasStickers() const { return !_arrayActiveColliders.empty(); }

  void OnUpdate() override;

 private:
  void Press(Vec2 finger);
  void DragOutOfPanel(Vec2 finger);

  void Drop();
  void PutBack();
  void EndHold();
  void RegisterAction(const SpriteActionData& action);
  void Reverse(const SpriteActionData& action);

  Ref<Sprite> GetSpriteTexture();
  SpriteActionData InstantiateSprite(Vec2 place);
  void SpawnSprite(const SpriteActionData& state);
  void RemoveSprite(Ref<ItemSticker> sticker);

  Ref<ItemSticker> _stickerTemplate;
  float stickerScaleFactor = 1.5f, brushSize = 1;
  std::string stickerSound = "fx_sticker";
  Ref<IconSprites> iconSprites;  // taken in turn when none is chosen
  Ref<CommandInvoker> commandInvoker;

  Ref<ItemArtboard> activeArtboard;
  bool isActive = false, _isHitDetected = false;  // the finger that chose a sticker is still down
  Ref<Sprite> _selectedIcon;
  size_t brushSpriteIndex = 0;
  int _frontOrder = 1000;
  Vec2 _startPosition, _offcet;
  std::optional<SpriteActionData> _held;
  std::vector<Ref<ItemSticker>> _arrayActiveColliders, _itemStickierPool;
  std::deque<SpriteActionData> _arraySpriteActionData;
};

}  // namespace lumo::Colouring
