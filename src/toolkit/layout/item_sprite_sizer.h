#pragma once

#include "engine/engine.h"

namespace lumo {

enum class PivotPointX { LEFT = 0, CENTER = 1, RIGHT = 2 };
enum class PivotPointY { BOTTOM = 0, CENTER = 1, TOP = 2 };

// Fits any picture into a box and keeps its proportions.
class ItemSpriteSizer : public Component {
  FIELDS(Component, DontRecalculateOnStart, IsActive, SR_Rect, SR_Sprite, SG_Main, rectSize, pivotX, pivotY,
         pivotInnerX, pivotInnerY)
  METHODS(Component, Hide)
  bool DontRecalculateOnStart = false;  // keep rectSize instead of taking the box's drawn size
  bool IsActive = true;                 // a new picture shows the object
  Ref<SpriteRenderer> SR_Rect;          // the box
  Ref<SpriteRenderer> SR_Sprite;        // the picture
  Ref<SortingGroup> SG_Main;
  Vec2 rectSize{1, 1};
  float pivotX = 0.5f, pivotY = 0.5f;  // the point of the box that sits on the object
  PivotPointX pivotInnerX = PivotPointX::CENTER;
  PivotPointY pivotInnerY = PivotPointY::CENTER;

  void SetSprite(const Ref<Sprite>& sprite);  // none lays out the present picture again
  void SetXFlipped(bool val) { SR_Sprite->flipX = val; }
  void SetColor(Color color) { SR_Sprite->color = color; }
  void Hide() { SetActive(false); }
  static float GetScale(Vec2 box, const Ref<Sprite>& picture);
  void OnWake() override;
};

class CustomItemSpriteSizer : public ItemSpriteSizer {
  FIELDS(ItemSpriteSizer, _outlineImage, _highlightImage)
  Ref<SpriteRenderer> _outlineImage, _highlightImage;
};

}  // namespace lumo
