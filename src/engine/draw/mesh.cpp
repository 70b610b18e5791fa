/*
 * Draws triangles made at run time. MeshRenderer passes its mesh, place and colour to DrawMesh,
 * which moves the corners into the world, tints them and hands them to the list in one call.
 */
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
  if (mesh) DrawMesh(list, *mesh, texture, transform->World(), color);
}

void DrawMesh(DrawList& list, const Mesh& mesh, const Ref<Texture>& texture, const Affine& toWorld,
              const Color& color) {
  if (IsGone(texture)) return;
  // Kept between calls for their memory, so a call overwrites the corners of the last one, and two
  // threads can't share this.
  static std::vector<Vertex> vertices;  // a stroke is thousands of small meshes
  static std::vector<uint16_t> indices;
  // A uv or alpha list whose length differs from that of the corners is ignored.
  const bool hasUv = mesh.uv.size() == mesh.vertices.size();
  const bool hasAlpha = mesh.alpha.size() == mesh.vertices.size();
  auto tint = [&](float alpha) { return PackColor(color.WithAlpha(color.a * list.alpha * alpha)); };
  const uint32_t solid = tint(1);
  vertices.clear();
  for (size_t i = 0; i < mesh.vertices.size(); ++i) {
    const Vec2 uv = hasUv ? mesh.uv[i] : Vec2{};
    // Meshes count v from the bottom, vertices from the top: 0.25 becomes 0.75.
    vertices.push_back({toWorld.Apply(mesh.vertices[i]), {uv.x, 1 - uv.y}, hasAlpha ? tint(mesh.alpha[i]) : solid});
  }
  // Corner numbers shrink to 16 bits, so a mesh may have at most 65536 corners.
  indices.assign(mesh.triangles.begin(), mesh.triangles.end());
  list.Triangles(hasUv ? texture.Get() : nullptr, vertices.data(), vertices.size(), indices.data(), indices.size());
}

}  // namespace lumo
