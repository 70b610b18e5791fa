#pragma once

#include "engine/draw/mesh.h"
#include "framework/ui/utils.h"

namespace lumo {

// For games that paint and build their own pictures.
class GameUtility {
 public:
  // One pixel each, made once.
  static Ref<Texture> whiteTexture() { return Plain(_white, {255, 255, 255, 255}); }
  static Ref<Texture> blackTexture() { return Plain(_black, {0, 0, 0, 255}); }
  static Ref<Texture> clearTexture() { return Plain(_clear, {0, 0, 0, 0}); }

  // A square with its corners at +-size. Unless it is a new one, all callers share it and see the latest size.
  static Ref<Mesh> GenerateMesh(float size, bool newMesh);

  static Rect ScaleRect(const Rect& rect, Vec2 scale);
  static void AddMask(const Ref<Camera>& camera, int layerMask) { camera->cullingMask |= layerMask; }
  static void RemoveMask(const Ref<Camera>& camera, int layerMask) { camera->cullingMask &= ~layerMask; }
  static void SetLayer(const Ref<SceneObject>& object, int layerMask);  // the highest layer of the mask
  static Ref<Renderer> GetRenderer(const Ref<SceneObject>& object);     // none is logged
  static Vec2 GetScreenPoints(Vec2 point, const Ref<Camera>& camera) { return camera->WorldToScreen(Vec3(point)); }
  static Rect GetRectFromBound(const WorldBox& bounds, const Ref<Camera>& camera);

 private:
  static Ref<Texture> Plain(Ref<Texture>& texture, const std::vector<uint8_t>& pixel);
  static inline Ref<Texture> _white, _black, _clear;
  static inline Ref<Mesh> _mesh;
};

}  // namespace lumo
