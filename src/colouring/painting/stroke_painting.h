#pragma once

#include "colouring/lobbies/brush_panels.h"
#include "colouring/painting/painting_base.h"
#include "colouring/painting/stickers.h"

namespace lumo::Colouring {

// A touch is a stroke of the brush. It stays in the region where it began, and can be taken back.
class StrokePaintingSystem : public PaintingBase {
  FIELDS(PaintingBase, commandInvoker)
  void Clear() override;
  void Undo() override;
  bool IsBlankAgain() const override { return _commonBrushHistory.IsBlank(); }
  void SetGameColoringBrushBase(const Ref<GameColoringBrushBase>& brush);

 protected:
  void Prepare(const Ref<LayeredPicture>& page) override;
  virtual void BeforeStroke() {}
  bool Press(Vec2 place) override;
  void MoveTo(Vec2 place) override;

  Ref<GameColoringBrushBase> gameColoringBrushBase;

 private:
  bool IsOfSameTap(const Target& target);
  void Begin(const Target& target, Vec2 place);
  void Dab(Vec2 place);
  void FindMeantRegion(Vec2 place);

  Ref<CommandInvoker> commandInvoker;
  CommonBrushHistory _commonBrushHistory;
  Vec2 _brushLastPosition, _heading;
  double _pressedAt = 0;
  std::optional<size_t> _regionAtLine;  // where the stroke began, as long as it hasn't left the line there
};

// A blank sheet, with brushes, patterns and stickers.
class SimplePaintingSystem : public StrokePaintingSystem {
  FIELDS(StrokePaintingSystem, SC_PanelBrush, SC_systemStickers)
  void Init() override { SC_PanelBrush->Init(); }
  void Hide() override;
  void Clear() override;
  bool IsBlankAgain() const override {
    return StrokePaintingSystem::IsBlankAgain() && !SC_systemStickers->HasStickers();
  }

 protected:
  void Prepare(const Ref<LayeredPicture>& page) override;
  void BeforeStroke() override;

 private:
  void TakeBrush(const Ref<GameColoringBrushBase>& brush);
  void OnColoringBrushClick(Ref<GameColoringBrushBase> brush, Color color, BrushType type, bool isFromCircle);
  void OnPattenBrushClick(Ref<GameColoringBrushBase> brush, Ref<Sprite> pattern, BrushType type);
  void OnStickerBrushClick(Ref<Sprite> sticker, BrushType type);
  void DrawNextColor();
  void DrawNextPattern();

  Ref<PanelBrush> SC_PanelBrush;
  Ref<SystemStickers> SC_systemStickers;
  bool enableRundomColors = false, enableRundomPatterns = false;
  std::optional<Color> nextColor;  // the buttons show what the next stroke will be
  Ref<Sprite> nextPattern;
};

// The same with a page to colour on the sheet.
class MultiLayerPaintingSystem : public SimplePaintingSystem {
  FIELDS(SimplePaintingSystem, _scaleData, _positionData)
  bool IsFinished() const override;
  void ComeAlive(const std::string& act) override;

 protected:
  Rect SheetFor(const Ref<LayeredPicture>& page) const override;
  void Prepare(const Ref<LayeredPicture>& page) override;

 private:
  float ScaleOf(const LayeredPicture& page) const;

  // By the screen's aspect: the page's scale, and how far it is moved down.
  std::vector<Vec2> _scaleData{{2.1f, 1.4f}, {1.3f, 1.1f}}, _positionData{{2.1f, 0.3f}, {1.3f, 1.0005f}};
};

// Light on a black sheet.
class GlowPaintingSystem : public StrokePaintingSystem {
  FIELDS(StrokePaintingSystem, SC_PanelBrushGlow)
  void Init() override { SC_PanelBrushGlow->Init(); }

 protected:
  void Prepare(const Ref<LayeredPicture>& page) override;

 private:
  Ref<PanelBrushGlow> SC_PanelBrushGlow;
};

}  // namespace lumo::Colouring
