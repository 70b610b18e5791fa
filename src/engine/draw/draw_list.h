#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/renderer.h"

namespace lumo {

class Camera;
class Mesh;

struct Vertex {
  Vec2 position;   // world
  Vec2 uv;         // 0 to 1 from the texture's top left
  uint32_t color;  // premultiplied RGBA, one byte each
};

uint32_t PackColor(const Color& color);  // premultiplies

// What renderers fill each frame. The back end merges neighbours with the same texture, mask and material.
class DrawList {
 public:
  virtual ~DrawList() = default;
  // Without a texture they are plain in their colours.
  virtual void Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                         size_t indexCount) = 0;
  // Corners from the lower left, counter-clockwise; the uv of the first is the rectangle's x and y. The tint is
  // multiplied by what UI groups add.
  void Quad(const Texture* texture, const Vec2 corners[4], const Rect& uv, const Color& tint);
  float alpha = 1;          // of the groups around the renderer being drawn
  float pixelsPerUnit = 0;  // of the picture being drawn, so that text is drawn at its exact size; 0 when unknown
};

// A sprite in a rectangle of an object's own space: stretched, nine-sliced or tiled.
void DrawSprite(DrawList& list, const Sprite& sprite, DrawMode mode, const Rect& area, const Affine& toWorld,
                const Color& color);

// Without a texture it shows its material's, or is plain.
void DrawMesh(DrawList& list, const Mesh& mesh, const Ref<Texture>& texture, const Affine& toWorld, const Color& color);

// There was one, and it is destroyed. Such a texture shows nothing, and nothing is drawn into it.
template <class T>
bool IsGone(const Ref<T>& texture) {
  return texture.Handle() && !texture;
}

// With two of its pixels for each one drawn, the card reads nothing but the smaller versions of a texture.
bool IsSeenSmall(const Texture& texture, const Vertex* vertices, std::span<const uint16_t> indices,
                 float pixelsPerUnit);

void DrawCamera(const Camera& camera);  // outside the frame's drawing
void SkipDrawing(bool skips);           // the screen; what is painted into textures would be lost
int DrawCallsOfLastFrame();

}  // namespace lumo
