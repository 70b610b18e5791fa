#pragma once

#include "engine/draw/batch.h"

namespace lumo {

// The triangles of batches on the graphics card.
class VertexBuffer {
 public:
  VertexBuffer();
  ~VertexBuffer();
  VertexBuffer(const VertexBuffer&) = delete;
  VertexBuffer& operator=(const VertexBuffer&) = delete;

  void Upload(const Batches& batches) const;  // which can then be drawn

 private:
  unsigned array_ = 0, vertices_ = 0, indices_ = 0;
};

}  // namespace lumo
