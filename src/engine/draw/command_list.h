#pragma once

#include <functional>
#include <span>

#include "engine/draw/camera.h"
#include "engine/draw/mesh.h"
#include "engine/draw/render_texture.h"

namespace lumo {

class Batcher;

Affine StampAt(Vec2 place, float degrees = 0, float scale = 1);

// Drawing that is recorded now and done, in order, whenever a camera that it is attached to draws. Poses and colours
// are copied; materials, meshes, renderers and textures are read when it runs, and those that are gone are passed over.
// Keep it as a member. While the app doesn't draw it records nothing. See docs/engine/drawing.md.
class CommandList : public Object {
 public:
  void Clear() { commands_.clear(); }

  // For the commands that follow. It begins with its camera's target and projection, and leaves them as they are.
  void SetTarget(const Ref<RenderTexture>& target);     // the viewport becomes all of it
  void SetViewport(const Rect& pixels);                 // from the target's lower left
  void SetProjection(const Rect& seen);                 // what the viewport shows, measured from the camera's place
  void SetVector(std::string name, const Vec4& value);  // in place of every material's

  void Fill(const Color& color);              // all of the target
  void Cover(const Ref<Material>& material);  // all of the viewport, with its main texture
  // Where it stands, even when it is switched off or hidden; with its own material unless one is given. No mask counts.
  void DrawRenderer(const Ref<Renderer>& renderer, const Ref<Material>& material = nullptr);
  // A colour or texture that is given stands in place of the material's.
  void DrawMesh(const Ref<Mesh>& mesh, const Affine& pose, const Ref<Material>& material,
                std::optional<Color> color = {}, const Ref<Texture>& texture = nullptr);
  // The mesh at each pose, in one draw call however many they are. Colours: none, or one for each pose.
  void DrawStamps(const Ref<Mesh>& mesh, std::span<const Affine> poses, const Ref<Material>& material,
                  std::span<const Color> colors = {}, const Ref<Texture>& texture = nullptr);

  // Now, without a camera: as if one stood at `eye` and saw that much.
  void Run(const Ref<RenderTexture>& target, const Affine& eye = {}, const Rect& seen = {-1, -1, 2, 2}) const;

 private:
  void Add(std::function<void(Batcher&)> command);

  std::vector<std::function<void(Batcher&)>> commands_;
};

}  // namespace lumo
