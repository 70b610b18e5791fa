#pragma once

#include "engine/core/listed.h"
#include "engine/draw/material.h"
#include "engine/draw/sprite.h"
#include "engine/scene/scene_object.h"

namespace lumo {

class DrawList;

// Layers are listed back to front in content/settings.json; content and code name them.
struct SortingLayer {
  int index = 0;

  SortingLayer() = default;
  SortingLayer(std::string_view name);  // an unknown name logs an error and is the default layer
  SortingLayer(const char* name) : SortingLayer(std::string_view(name)) {}
  const std::string& Name() const;
  bool operator==(const SortingLayer&) const = default;
};
template <>
struct ValueCodec<SortingLayer> {
  static void Read(SortingLayer& value, const Data& data, ReadContext& context);
  static Data Write(const SortingLayer& value) { return Data(value.Name()); }
  static void Copy(SortingLayer& to, const SortingLayer& from, const CopyContext&) { to = from; }
};

enum class MaskInteraction { None, InsideMask, OutsideMask };

// Everything that draws, in one order: layer, order number, depth, hierarchy. Later is in front.
class Renderer : public Component, public Listed<Renderer> {
  FIELDS(Component, color, layer, order, mask, material)
 public:
  Color color;
  SortingLayer layer;
  int order = 0;
  MaskInteraction mask = MaskInteraction::None;
  Ref<Material> material;

  // Right at once, hidden or not.
  virtual Rect WorldBounds() const;
  virtual Rect LocalBounds() const = 0;
  // Adds its triangles in world space.
  virtual void Draw(DrawList& list) = 0;

  // Another number once it shows other pictures, which are then read.
  virtual uintptr_t ShownNow() const { return 0; }
  uintptr_t shownBefore = 0;

  // Puts a material of its own over the shared one, once: what is set there holds for this renderer alone.
  Ref<Material> OwnMaterial();

  float Alpha() const { return color.a; }
  void SetAlpha(float alpha) { color.a = alpha; }
};

// The upright rectangle around one that is turned or scaled.
Rect BoundsOf(const Affine& toWorld, const Rect& local);
// Around all of them; empty when there are none.
Rect BoundsOf(const std::vector<Vec3>& points);
// From the lower left, counter-clockwise.
std::array<Vec2, 4> CornersOf(const Affine& toWorld, const Rect& local);

enum class DrawMode { Simple, Sliced, Tiled };

class SpriteRenderer : public Renderer {
  FIELDS(Renderer, sprite, flipX, flipY, mode, size)
 public:
  Ref<Sprite> sprite;
  bool flipX = false, flipY = false;
  DrawMode mode = DrawMode::Simple;
  Vec2 size;  // world units for Sliced and Tiled; zero means the sprite's own

  Vec2 DrawnSize() const;
  uintptr_t ShownNow() const override { return reinterpret_cast<uintptr_t>(sprite.Raw()); }
  Rect LocalBounds() const override;
  void Draw(DrawList& list) override;
};

// Its whole subtree draws as one, ordered inside by its own numbers.
class SortingGroup : public Component, public Listed<SortingGroup> {
  FIELDS(Component, layer, order)
 public:
  SortingLayer layer;
  int order = 0;
};

// Where renderers that ask for a mask are seen or not. It works within its sorting group, if it is in one, and there on
// orders from back to front alone when `limited` is set.
class SpriteMask : public Component, public Listed<SpriteMask> {
  FIELDS(Component, sprite, alphaCutoff, limited, frontLayer, frontOrder, backLayer, backOrder)
 public:
  Ref<Sprite> sprite;
  float alphaCutoff = 0.2f;
  bool limited = false;
  SortingLayer frontLayer, backLayer;
  int frontOrder = 0, backOrder = 0;
};

class LineRenderer : public Renderer {
  FIELDS(Renderer, points, width, endColor, worldSpace, loop, texture)
 public:
  std::vector<Vec3> points;
  float width = 0.1f;
  std::optional<Color> endColor;  // the line's colour runs towards it
  bool worldSpace = true;
  bool loop = false;
  Ref<Sprite> texture;  // stretched along it

  uintptr_t ShownNow() const override { return reinterpret_cast<uintptr_t>(texture.Raw()); }
  Rect WorldBounds() const override;
  Rect LocalBounds() const override;  // of the points as they are given
  void Draw(DrawList& list) override;
};

// Whether `a` covers `b` in that order: for those who ask about two pictures, hidden ones too (draw_order.cpp). A frame
// sorts all its pictures at once, by the same rules.
bool IsDrawnInFront(const Renderer& a, const Renderer& b);
bool IsLaterInHierarchy(Ref<Transform> a, Ref<Transform> b);

}  // namespace lumo
