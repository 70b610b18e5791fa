#pragma once

#include "colouring/brushes/brush.h"

namespace lumo::Colouring {

enum class BrushType { SIMPLE = 0, RANDOM = 1 };

// A colour, pattern, sticker or light to choose.
class ItemCircle : public Component {
  FIELDS(Component, brushType, Image_Content, Image_Outline)
  METHODS(Component, Trigger_ButtonClick_SelectBrush)
  BrushType brushType = BrushType::SIMPLE;
  Ref<Image> Image_Content;  // its colour or sprite is the choice
  std::string spokenName;
  Callback<> CallBack_OnSelect;
  void Select(bool isSelected) { Image_Outline->SetActive(isSelected); }
  void Trigger_ButtonClick_SelectBrush() { CallBack_OnSelect(); }

 private:
  Ref<Image> Image_Outline;
};

// A column of circles without an end. The second one is chosen at first; where there is a random circle, it is that.
class CircleScrollBase : public Component {
  FIELDS(Component, _circleTemplate, _randomCircleTemplate, scrollRect, spaceing, scrollSound)
  Callback<> CallBack_OnCircleClick;
  std::vector<Ref<ItemCircle>> arrayScrollbarElementals;

  void Init();
  void SetCurrentItemCircle(const Ref<ItemCircle>& circle);
  const Ref<ItemCircle>& selectedItemCircle() const { return selectedItem; }
  const Ref<ItemCircle>& FindItemCircle() const;  // the one nearest to the middle
  void OnLateUpdate() override;

 protected:
  virtual void Initialize() = 0;  // adds the circles
  const Ref<ItemCircle>& AddCircle();

 private:
  Ref<ItemCircle> _circleTemplate, _randomCircleTemplate;
  Ref<ScrollView> scrollRect;
  float spaceing = 2;
  std::string scrollSound = "fx_scroll";
  Ref<ItemCircle> selectedItem;
  float _startScroll = 0;  // where it was last heard
};

class ItemColorScroll : public CircleScrollBase {
  FIELDS(CircleScrollBase, brushColors)
  void Initialize() override;
  Ref<BrushColors> brushColors;
};

// Of patterns or of stickers.
class ItemPatternScroll : public CircleScrollBase {
  FIELDS(CircleScrollBase, brushSprites)
  void Initialize() override;
  Ref<BrushSprites> brushSprites;
};

class PanelBrushGlow : public CircleScrollBase {
  FIELDS(CircleScrollBase, arrayItemGlowBrush)
  Callback<Ref<GameColoringBrushBase>> CallBack_OnColoringBrushClick;
  void Initialize() override;
  const Ref<GameColoringBrushBase>& SelectedBrush() const;

 private:
  std::vector<Ref<GameColoringBrushBase>> arrayItemGlowBrush;
};

enum class PaintingType { COLOR, PATTERN, ICON };

// A tool's button.
class ItemBrush : public Component {
  FIELDS(Component, gameColoringBrush, paintingType, scrollBase, Image_Brush, Image_BrushMask, Image_BrushMaskSecond,
         Image_BrushOutline, selectScaleAmount, spokenName)
  Ref<GameColoringBrushBase> gameColoringBrush;  // none for stickers
  PaintingType paintingType = PaintingType::COLOR;
  Ref<CircleScrollBase> scrollBase;
  Ref<ItemCircle> selectedCircle;  // none: its column's
  std::string spokenName;
  void Select(bool isSelected);
  void SetColor(const Color& color);
  void SetSprite(const Ref<Sprite>& sprite);

 private:
  Ref<Image> Image_Brush, Image_BrushOutline;
  Ref<Image> Image_BrushMask, Image_BrushMaskSecond;  // the parts that show the colour or pattern
  float selectScaleAmount = 0.1f;
};

// The row of tools, and beside it the column of what the chosen one paints with.
class PanelBrush : public Component {
  FIELDS(Component, arrayCircleBase, arrayBrushes, _tray, _sheetArea)
  std::vector<Ref<ItemBrush>> arrayBrushes;
  Callback<Ref<GameColoringBrushBase>, Color, BrushType, bool> CallBack_OnColoringBrushClick;  // true: from a circle
  Callback<Ref<GameColoringBrushBase>, Ref<Sprite>, BrushType> CallBack_OnPattenBrushClick;
  Callback<Ref<Sprite>, BrushType> CallBack_OnStickerBrushClick;

  void Init();
  void Show();  // and tells what is chosen
  void SetActiveBrushColor(const Color& color);
  void SetBrushPatten(const Ref<Sprite>& pattern) { activeBrushData->SetSprite(pattern); }

 private:
  void LayOutTools();
  void SelectCircleScroll(const Ref<ItemBrush>& button);
  void OnCircleClick();
  void Say(const std::string& name);
  void Report(bool isFromCircle);

  std::vector<Ref<CircleScrollBase>> arrayCircleBase;
  Ref<RectTransform> _tray, _sheetArea;  // the second is what the first leaves for the picture
  Ref<ItemBrush> activeBrushData;
  std::string _said;
};

}  // namespace lumo::Colouring
