#pragma once

#include "engine/draw/batch.h"
#include "engine/draw/shader.h"
#include "engine/draw/vertex_buffer.h"

namespace lumo {

// Has the card draw batches, each with its picture or material, mask and blending.
class BatchPainter {
 public:
  BatchPainter();
  void Draw(const Batches& batches, const CardView& view, bool needsStencil);
  void Clear(const CardView& view, const Color& color);

  const Texture& Readable(const Texture& texture, const CardView& view) const;
  const Texture& White() const { return *white_; }  // for triangles without a picture

  Shaders shaders;
  int drawCalls = 0;

 private:
  const Texture& TextureFor(const Batch& batch, const std::string& name, const CardView& view) const;
  void ApplyShader(const Batch& batch, const CardView& view) const;

  VertexBuffer buffer_;
  Ref<Texture> white_, clear_;  // the latter in place of one that can't be read
};

}  // namespace lumo
