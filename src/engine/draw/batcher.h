#pragma once

#include "engine/draw/batch_painter.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/mask_values.h"
#include "engine/draw/texture_store.h"

namespace lumo {

// Gathers what a camera sees or a command list holds, in as few batches as its order allows, and has them drawn.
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
  void SetMask(MaskInteraction interaction, const MaskValues::Masks& masks);
  void SetTarget(const Ref<RenderTexture>& target);  // all of it; none is the screen
  void SetViewport(const Rect& pixels);
  void SetProjection(const Rect& projection);
  void SetVector(const std::string& name, const Vec4& value);
  void Clear(const Color& color);

  void Begin(const Ref<RenderTexture>& target, const Affine& eye, const Rect& projection);
  void End();                                                        // draws it all
  void Clear(const Ref<RenderTexture>& target, const Color& color);  // outside Begin and End

  void CompileNext();  // of the shaders that are expected
  Shaders& AllShaders() { return painter_.shaders; }
  int& DrawCalls() { return painter_.drawCalls; }

 private:
  using Stencil = Batch::Stencil;

  void Add(const Texture* texture, const TextureStore::Place& place, std::span<const Vertex> vertices,
           std::span<const uint16_t> indices);
  Batch& BatchFor(const TextureArray* array, const Texture* texture);
  bool IsLarge(std::span<const Vertex> corners) const;
  uint8_t StencilValueFor(const MaskValues::Masks& masks);
  void DrawMasks(const MaskValues::Masks& masks);
  void Flush();

  BatchPainter painter_;
  Batch::State state_;
  Batches batches_;
  MaskValues maskValues_;
  CardView view_;
};

}  // namespace lumo
