#pragma once

#include <deque>

#include "engine/draw/command_list.h"
#include "engine/engine.h"
#include "toolkit/slicing/slice_piece.h"

namespace lumo {

// Cuts a thing into a puzzle. It takes a picture of the thing, lays a place over each part that is cut from it, and
// draws an outlined piece for each place. Its object stands unscaled at the origin; all that it makes lies below it.
//
//   slicer->RenderItemElement(rocket);
//   for (auto& shape : shapes) slicer->Cut({Slicer::RingOn(rocket, shape.arrayPoints, createPosition)});
//   for (auto& piece : slicer->DrawPieces<SlicePiece>()) ...   // hidden, each over its place: deal them
//   slicer->Release();
//
// That takes long to draw: it comes bit by bit in the frames that follow, first the thing, then a piece in each.
class Slicer : public Component {
  FIELDS(Component, size, outlineColor, grayColor, layer)
  using Ring = std::vector<Vec2>;
  static constexpr int kGrayOrder = 20, kPaneOrder = 21, kPlaceOrder = 25;
  static constexpr float kMargin = 0.5f;  // units around every picture, for its outline

  float size = 0.08f;  // of the outline, in units
  Color outlineColor, grayColor;
  SortingLayer layer{"Game"};

  // Of the renderers below it that are switched on; the element itself may be hidden. It may move on, but not change.
  void RenderItemElement(const Ref<Transform>& element);
  const Rect& ElementBounds() const { return _bounds; }
  const Ref<MeshRenderer>& GrayRendererQuad() const { return _grayQuad; }  // the whole in grey; hidden until shown
  Ref<RenderTexture> OutlinedElement(const Ref<Material>& look);  // for that quad; `look` has the shader "outline"

  // From a pattern's coordinates, in which `createPosition` is the element's pivot, to the world.
  static Ring RingOn(const Ref<Transform>& element, Ring points, Vec2 createPosition);
  Ref<SlicePlace> Cut(std::vector<Ring> rings);  // an outline in the world, then its holes
  const std::vector<Ref<SlicePlace>>& Places() const { return _places; }

  template <class Piece>
  std::vector<Ref<Piece>> DrawPieces() {
    std::vector<Ref<Piece>> pieces;
    for (auto& picture : DrawAtlas()) {
      Ref<Piece> piece = picture->object->template Add<Piece>();
      piece->BelongTo(_places.at(pieces.size()), _places);
      pieces.push_back(piece);
    }
    return pieces;
  }

  void RenderOutline();  // a line around all filled places, as they are now; after DrawPieces
  void FinishDrawing();  // what is left of it, now
  void Release();        // pictures, places and pieces go; harmless when there are none
  void OnUpdate() override { DrawNext(); }

 private:
  Ref<MeshRenderer> MakeRenderer(std::string name, Vec2 at, int order);
  Ref<MeshRenderer> MakeQuad(std::string name, const Rect& area, int order, const Ref<Texture>& texture,
                             const Rect& uv);
  Ref<RenderTexture> MakeTexture(Vec2 pixels);
  std::vector<Ref<MeshRenderer>> DrawAtlas();
  void DrawNext();

  Rect _bounds;
  Ref<RenderTexture> _elementTexture;
  Ref<MeshRenderer> _grayQuad, _paneQuad;
  std::vector<Ref<SlicePlace>> _places;
  std::vector<std::pair<Rect, Rect>> _outlined;  // for each place: where its piece lies in the world, and in the atlas
  std::deque<std::function<void()>> _toDraw;
  std::vector<Ref<SceneObject>> _made;
  std::vector<Ref<RenderTexture>> _textures;
};

}  // namespace lumo
