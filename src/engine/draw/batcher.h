#pragma once

#include <map>

#include "engine/draw/draw_list.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/shader.h"
#include "engine/draw/texture_store.h"

namespace lumo {

// Gathers what a camera sees or a command list holds, and draws it in as few calls as its order allows.
class Batcher : public DrawList {
 public:
  Batcher();
  ~Batcher() override;
  static Batcher* Get();  // none while the app doesn't draw

  void Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                 size_t indexCount) override;
  void Cover(const Texture* texture);  // all of the viewport

  // For all triangles that follow.
  void SetMaterial(const Material* material, bool usesItsColor = true);
  void SetMask(MaskInteraction interaction, const std::vector<const SpriteMask*>& masks);
  void SetTarget(const Ref<RenderTexture>& target);  // all of it; none is the screen
  void SetViewport(const Rect& pixels);
  void SetProjection(const Rect& projection);
  void SetVector(const std::string& name, const Vec4& value);
  void Clear(const Color& color);

  void Begin(const Ref<RenderTexture>& target, const Affine& eye, const Rect& projection);
  void End();                                                                  // draws it all
  void Clear(const Ref<RenderTexture>& target, const Color& color);            // outside Begin and End
  void Expect(const Material& material) { shaders_.Expect(material.shader); }  // it will be drawn with
  void CompileNext() { shaders_.CompileNext(); }                               // once a frame
  bool HasCompiledAll() const { return shaders_.HasCompiledAll(); }
  int drawCalls = 0;

 private:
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
  struct Batch {
    State state;
    const TextureArray* array;  // without a material
    const Texture* texture;     // with one
    size_t firstIndex, indexCount;
  };
  struct CardVertex {
    Vec2 position, uv;
    uint32_t color;
  };

  void Add(const Texture* texture, const TextureStore::Place& place, std::span<const Vertex> vertices,
           std::span<const uint16_t> indices);
  void AddParts(const Texture* texture, const TextureStore::Place& place, std::span<const Vertex> corners,
                std::span<const uint16_t> indices);
  Batch& BatchFor(const TextureArray* array, const Texture* texture);
  struct DrawnMasks {
    std::vector<const SpriteMask*> masks;
    Rect bounds;
    uint8_t value;
  };
  uint8_t StencilValueFor(const std::vector<const SpriteMask*>& masks);
  Rect WindowOf(const SpriteMask& mask) const;
  void DrawMasks(const std::vector<const SpriteMask*>& masks);
  Vec2 TargetSize() const;
  const Texture& Readable(const Texture& texture) const;
  const Texture& TextureFor(const Batch& batch, const std::string& name) const;
  Vec4 ValueFor(const State& state, const Shader::Value& value) const;
  void Flush();
  void Upload();
  void Bind(bool needsStencil);
  void DrawBatches();
  void ApplyShader(const Batch& batch);
  static void ApplyWindow(const Rect& window);
  void ApplyStencil(const State& state);

  Shaders shaders_;
  unsigned vertexArray_ = 0, vertexBuffer_ = 0, indexBuffer_ = 0;

  Ref<Texture> white_, clear_;  // for triangles without a picture, and in place of one that can't be read
  State state_;
  std::vector<Batch> batches_;
  std::vector<CardVertex> vertices_;
  std::vector<uint32_t> indices_;

  // Each group of masks has a value of its own in the stencil, until one that overlaps it is drawn over it. A bit for
  // each would have the software driver compile each bit's shaders anew.
  std::vector<DrawnMasks> drawnMasks_;
  uint8_t lastValue_ = 0;

  Ref<RenderTexture> target_;
  Affine eye_;
  Rect viewport_, projection_{-1, -1, 2, 2};
  std::map<std::string, Vec4> vectors_;
};

}  // namespace lumo
