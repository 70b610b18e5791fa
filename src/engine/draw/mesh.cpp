#include "engine/draw/mesh.h"

#include "engine/draw/draw_list.h"

namespace lumo {

REGISTER_TYPE(MeshRenderer)

Ref<Mesh> Mesh::Create() {
  auto made = std::make_unique<Mesh>();
  Ref<Mesh> mesh = made.get();
  Assets::Add(std::move(made));
  return mesh;
}

Rect MeshRenderer::LocalBounds() const { return mesh ? BoundsOf(mesh->vertices) : Rect{}; }

void MeshRenderer::Draw(DrawList& list) {
  if (!mesh) return;
  const bool isTextured = texture && mesh->uv.size() == mesh->vertices.size();
  const uint32_t tint = PackColor(color.WithAlpha(color.a * list.alpha));
  std::vector<Vertex> vertices;
  vertices.reserve(mesh->vertices.size());
  for (size_t i = 0; i < mesh->vertices.size(); ++i) {
    const Vec2 uv = isTextured ? mesh->uv[i] : Vec2{};
    vertices.push_back({transform->ToWorld(mesh->vertices[i]), {uv.x, 1 - uv.y}, tint});
  }
  const std::vector<uint16_t> indices(mesh->triangles.begin(), mesh->triangles.end());
  list.Triangles(isTextured ? texture.Get() : nullptr, vertices.data(), vertices.size(), indices.data(),
                 indices.size());
}

}  // namespace lumo
