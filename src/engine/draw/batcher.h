#pragma once

#include <array>
#include <map>

#include "engine/draw/draw_list.h"
#include "engine/draw/texture_store.h"

namespace lumo {

class Camera;

// Gathers what one camera sees and draws it in as few calls as its order allows.
class Batcher : public DrawList {
 public:
  Batcher();
  ~Batcher() override;

  void Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                 size_t indexCount) override;

  // For all triangles that follow.
  void SetMaterial(const Material* material);
  void SetMask(MaskInteraction interaction, const std::vector<const SpriteMask*>& masks);

  void Begin(const Camera& camera, Vec2 screen);
  void End();  // draws it all
  int drawCalls = 0;

 private:
  enum class Stencil : uint8_t { Off, Inside, Outside, Write, Erase };
  struct State {
    unsigned shader = 0;
    Stencil stencil = Stencil::Off;
    uint8_t stencilBit = 0;
    bool operator==(const State&) const = default;
  };
  struct Batch {
    State state;
    const TextureArray* array;
    size_t firstIndex, indexCount;
  };
  struct CardVertex {
    Vec2 position, uv;
    uint32_t color;
    uint8_t layer, unused[3];
  };

  Batch& BatchFor(const TextureArray* array);
  uint8_t BitFor(const std::vector<const SpriteMask*>& masks);
  void DrawMasks(const std::vector<const SpriteMask*>& masks);
  void Upload();
  void Apply(const State& state);

  std::map<std::string, unsigned, std::less<>> shaders_;
  unsigned maskShader_ = 0, vertexArray_ = 0, vertexBuffer_ = 0, indexBuffer_ = 0;

  Ref<Texture> white_;  // for triangles without a picture
  State state_;
  std::vector<Batch> batches_;
  std::vector<CardVertex> vertices_;
  std::vector<uint32_t> indices_;

  // Which masks lie in which bit of the stencil; the oldest makes room for a new one.
  std::array<std::vector<const SpriteMask*>, 8> masksOfBit_;
  size_t nextBit_ = 0;

  float viewX_[3] = {}, viewY_[3] = {};  // world to clip space
};

}  // namespace lumo
