#include "toolkit/painting/game_utility.h"

#include <bit>

namespace lumo {

Ref<Texture> GameUtility::Plain(Ref<Texture>& texture, const std::vector<uint8_t>& pixel) {
  if (!texture) texture = Texture::FromPixels(1, 1, pixel);
  return texture;
}

Ref<Mesh> GameUtility::GenerateMesh(float size, bool newMesh) {
  if (!newMesh && !_mesh) _mesh = Mesh::Create();
  Ref<Mesh> mesh = newMesh ? Mesh::Create() : _mesh;
  mesh->vertices = {{-size, -size}, {size, -size}, {-size, size}, {size, size}};
  mesh->triangles = {0, 2, 1, 2, 3, 1};
  mesh->uv = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
  return mesh;
}

Rect GameUtility::ScaleRect(const Rect& rect, Vec2 scale) {
  return {rect.x * scale.x, rect.y * scale.y, rect.width * scale.x, rect.height * scale.y};
}

void GameUtility::SetLayer(const Ref<SceneObject>& object, int layerMask) {
  if (layerMask) object->layer = std::bit_width(static_cast<uint32_t>(layerMask)) - 1;
}

Ref<Renderer> GameUtility::GetRenderer(const Ref<SceneObject>& object) {
  Ref<Renderer> renderer = object->Get<Renderer>();
  if (!renderer) Log::Info("Renderer Not Attached To a Gameobject: " + object->name);
  return renderer;
}

Rect GameUtility::GetRectFromBound(const WorldBox& bounds, const Ref<Camera>& camera) {
  Vec2 a = GetScreenPoints(bounds.center - bounds.extents, camera),
       b = GetScreenPoints(bounds.center + bounds.extents, camera);
  return {a.x, a.y, b.x - a.x, b.y - a.y};
}

}  // namespace lumo
