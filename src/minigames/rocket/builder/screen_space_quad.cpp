/*
 * Makes a mesh of two triangles that fills a camera's view and hangs it on a new object with the
 * given material.
 */
#include "minigames/rocket/builder/screen_space_quad.h"

namespace lumo::RocketAdventure {

Ref<Mesh> ScreenSpaceQuad::CreateMesh(const Ref<Camera>& camera) {
  Rect view = camera->View();
  Ref<Mesh> mesh = Mesh::Create();
  mesh->uv = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
  // The uv corners serve as shares of the view: from x -8 with width 16, u 1 gives 8.
  for (Vec2 pos : mesh->uv) mesh->vertices.push_back(Vec2{view.x + pos.x * view.width, view.y + pos.y * view.height});
  mesh->triangles = {0, 2, 1, 2, 3, 1};
  return mesh;
}

Ref<MeshRenderer> ScreenSpaceQuad::CreateQuad(std::string name, const Ref<Transform>& parent,
                                              const Ref<Material>& material) {
  Ref<MeshRenderer> quad = SceneObject::Create(std::move(name), parent)->Add<MeshRenderer>();
  // The corners are world positions already, so an offset here would shift the picture.
  quad->SetPosition(Vec3{});
  quad->mesh = CreateMesh(Camera::Main());
  quad->material = material;
  return quad;
}

}  // namespace lumo::RocketAdventure
