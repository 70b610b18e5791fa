#pragma once

#include "colouring/brushes/brush.h"
#include "colouring/painting/hero.h"

namespace lumo::Colouring {

// Where stamps land: this much of the world is that rectangle of an element's texture, in pixels from its lower left.
struct RenderData {
  Rect spritePositionMatrix, renderPositionInRenderTexture;
  size_t dataID = 0;  // the layer's place in its element
};

// One region, with all the pieces that its sprite shows.
struct Layer {
  Ref<SpriteRenderer> renderer;
  Ref<Collider> collider;
  bool isClickable = true, isHidden = false;  // hidden: not in the finished picture
};

// A part of a picture that holds paint.
class ItemColoringBase : public Component {
  FIELDS(Component)
  Ref<RenderTexture> currentTexture;  // what is seen
  Ref<RenderTexture> baseTexture;     // what lies under the strokes that can still be taken back
  std::vector<Layer> arrayLayers;

  void ClearTextures();
  void HideHiddenElement();
  void CopyLastToActiveTexture();
  void TakePaintOff(const RenderData& region);  // but for what lies under the strokes
  const Layer* OverlapPoint(Vec2 point) const;  // the one in front
  RenderData GetRenderData(const Layer& layer) const;
  void Render(const Stamps& stamps, const RenderData& region, const Ref<RenderTexture>& target);
  float PaintedShare() const;  // of what a finger can colour

 protected:
  void CreateTextures(int width, int height);
  void FindPlaces(const Rect& area);
  virtual Color Ground() const { return Color::White; }
  void MarkChanged(const Rect& area) { _changed = _changed ? _changed->Union(area) : area; }

  std::optional<Rect> _changed;  // of the world
  int64_t _nextCopied = 0;       // frame: the one that opens the page or takes paint off has enough to do

 private:
  // Looked at instead of the pixels, which the card has.
  struct Place {
    Vec2 at;
    size_t layer;
    bool isPainted = false, isPaintedBelow = false;
  };
  void CoverPlaces(const Stamps& stamps, size_t layer, bool Place::* paint);

  Ref<Mesh> _brushMesh;
  bool _hasPaint = false, _hasPaintBelow = false;  // or had some once
  std::vector<Place> _places;
};

// A blank sheet.
class ItemSingleLayer : public ItemColoringBase {
  FIELDS(ItemColoringBase)
  void Init(Vec2 size, float pixelsPerUnit);
};

class GlowPaintLayer : public ItemSingleLayer {
  FIELDS(ItemSingleLayer)

 protected:
  Color Ground() const override { return Color::Black; }
};

// The regions of a page. Their paint lies side by side in one texture, as their shapes do. Drawing them all is slow, so
// only the gallery's camera does: the screen shows a copy, which is drawn anew where the paint has changed.
class ItemMultiLayer : public ItemColoringBase {
  FIELDS(ItemColoringBase)
  void Init(const LayeredPicture& picture, const Rect& sheet);
  void OnLateUpdate() override;

 private:
  void CreateCopy(const Rect& bounds);
  std::optional<Rect> TakeChanged();

  std::vector<Ref<Renderer>> _parts;  // back to front
  Ref<SpriteRenderer> _copy;
  bool _isHalfDrawn = false;  // the other half is in _changed
  Ref<Material> _wipe;
  Ref<Hero> _hero;
};

std::array<Vec2, 8> PlacesAround(Vec2 point, float distance);

// The region under a finger.
struct Target {
  Ref<ItemColoringBase> element;
  RenderData region;
};

// One picture: a sheet, and on it perhaps a page to colour.
class ItemArtboard : public Component {
  FIELDS(Component, backGround, _rim)
  Ref<ItemSingleLayer> backGround;
  std::vector<Ref<ItemColoringBase>> arrayElements;
  std::string newFile;  // in the gallery, once it is saved

  void Init(Vec2 size, float pixelsPerUnit);
  void Clear();
  void HideHiddenElements() const;
  std::optional<Target> OverlapPoint(Vec2 point) const;
  bool IsOnLine(Vec2 point) const;  // between two regions
  Rect Bounds() const { return backGround->Get<SpriteRenderer>()->WorldBounds(); }
  bool OverlapBackGround(Vec2 point) const { return Bounds().Contains(point); }

 private:
  Ref<SpriteRenderer> _rim;  // of paper, around the sheet
};

// Makes the pictures, and holds them while the painting systems come and go.
class ArtboarGenerator : public Component {
  FIELDS(Component, SC_ItemArtboard, scaleFactor)
  Ref<ItemArtboard> GetArtboard(const Rect& area);
  // Its middle lies `offset` from the sheet's.
  static void AddPage(ItemArtboard& artboard, const LayeredPicture& page, float scale, Vec2 offset);

 private:
  float PixelsPerUnit() const;

  Ref<ItemArtboard> SC_ItemArtboard;
  int scaleFactor = 0;  // each step halves the sheet's sharpness
};

}  // namespace lumo::Colouring
