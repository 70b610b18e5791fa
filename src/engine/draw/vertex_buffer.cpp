#include "engine/draw/vertex_buffer.h"

#include <GLES3/gl3.h>

namespace lumo {

VertexBuffer::VertexBuffer() {
  glGenVertexArrays(1, &array_);
  glGenBuffers(1, &vertices_);
  glGenBuffers(1, &indices_);
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, vertices_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  auto attribute = [](unsigned place, int count, unsigned type, bool isShare, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isShare, sizeof(CardVertex), reinterpret_cast<const void*>(offset));
  };
  attribute(0, 2, GL_FLOAT, false, offsetof(CardVertex, position));
  attribute(1, 2, GL_FLOAT, false, offsetof(CardVertex, uv));
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(CardVertex, color));
}

VertexBuffer::~VertexBuffer() {
  glDeleteVertexArrays(1, &array_);
  glDeleteBuffers(1, &vertices_);
  glDeleteBuffers(1, &indices_);
}

void VertexBuffer::Upload(const Batches& batches) const {
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, vertices_);
  auto fill = [](unsigned target, const auto& data) {
    glBufferData(target, static_cast<GLsizeiptr>(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
  };
  fill(GL_ARRAY_BUFFER, batches.vertices);
  fill(GL_ELEMENT_ARRAY_BUFFER, batches.indices);
}

}  // namespace lumo
