#pragma once

#include <map>
#include <vector>

#include "engine/draw/render_texture.h"
#include "engine/draw/texture_array.h"
#include "engine/scene/transform.h"

namespace lumo {

class Material;
class Shader;

// Triangles that the card draws in one call, and how.
struct Batch {
  enum class Stencil : uint8_t { Off, Inside, Outside, Write, Erase };
  struct State {
    const Shader* shader = nullptr;  // none: the plain one
    const Material* material = nullptr;
    bool usesItsColor = true;
    Stencil stencil = Stencil::Off;
    uint8_t stencilValue = 0;
    bool hides = false;  // nothing behind it is seen
    Rect window;         // in the card's pixels; nothing is drawn beside it, unless it has no size
    bool operator==(const State&) const = default;
  };
  State state;
  const TextureArray* array;  // without a material
  const Texture* texture;     // with one
  size_t firstIndex, indexCount;
};

struct CardVertex {
  Vec2 position, uv;
  uint32_t color;
};

struct Batches {
  std::vector<Batch> list;
  std::vector<CardVertex> vertices;
  std::vector<uint32_t> indices;
};

// Where they are drawn, and from where they are seen.
struct CardView {
  Ref<RenderTexture> target;  // none is the screen
  Affine eye;
  Rect viewport, projection{-1, -1, 2, 2};
  std::map<std::string, Vec4> vectors;  // win over those of materials

  Vec2 TargetSize() const;
};

}  // namespace lumo
