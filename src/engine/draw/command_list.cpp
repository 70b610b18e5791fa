/*
 * Records drawing as functions that Run later plays back on the batcher, in order. Each function
 * holds its own copies of the arguments and refs to shared objects, and looks at those objects
 * only when it runs.
 */
#include "engine/draw/command_list.h"

#include "engine/draw/batcher.h"

namespace lumo {

// The up axis is the right one turned by a quarter, so a stamp is never skewed: at 0 degrees and
// scale 2 they are (2, 0) and (0, 2).
Affine StampAt(Vec2 place, float degrees, float scale) {
  const Vec2 right = Rotated({scale, 0}, degrees);
  return {right, {-right.y, right.x}, {0, 0, 1}, place};
}

void CommandList::Add(std::function<void(Batcher&)> command) {
  if (Batcher::Get()) commands_.push_back(std::move(command));
}

void CommandList::SetTarget(const Ref<RenderTexture>& target) {
  Add([=](Batcher& batcher) { batcher.SetTarget(target); });
}

void CommandList::SetViewport(const Rect& pixels) {
  Add([=](Batcher& batcher) { batcher.SetViewport(pixels); });
}

void CommandList::SetProjection(const Rect& seen) {
  Add([=](Batcher& batcher) { batcher.SetProjection(seen); });
}

void CommandList::SetVector(std::string name, const Vec4& value) {
  Add([name = std::move(name), value](Batcher& batcher) { batcher.SetVector(name, value); });
}

void CommandList::Fill(const Color& color) {
  Add([=](Batcher& batcher) { batcher.Clear(color); });
}

void CommandList::Cover(const Ref<Material>& material) {
  Add([=](Batcher& batcher) {
    batcher.SetMaterial(material.Get());
    batcher.Cover(nullptr);
  });
}

void CommandList::DrawRenderer(const Ref<Renderer>& renderer, const Ref<Material>& material) {
  Add([=](Batcher& batcher) {
    if (!renderer) return;
    // The renderer's own material is looked up at each run, so a later change to it shows.
    batcher.SetMaterial((material ? material : renderer->material).Get());
    renderer->Draw(batcher);
  });
}

void CommandList::DrawMesh(const Ref<Mesh>& mesh, const Affine& pose, const Ref<Material>& material,
                           std::optional<Color> color, const Ref<Texture>& texture) {
  // The spans point at the caller's pose and at a local colour, which is enough because DrawStamps
  // copies both before it returns.
  DrawStamps(mesh, {&pose, 1}, material, color ? std::span<const Color>(&*color, 1) : std::span<const Color>(),
             texture);
}

void CommandList::DrawStamps(const Ref<Mesh>& mesh, std::span<const Affine> poses, const Ref<Material>& material,
                             std::span<const Color> colors, const Ref<Texture>& texture) {
  // Checked before anything else, so the mistake shows even while nothing is drawn. Colours beyond
  // the number of poses are ignored.
  if (!colors.empty() && colors.size() < poses.size()) throw std::out_of_range("fewer colours than stamps");
  // Add would drop the command as well, but only after poses and colours had been copied.
  if (!Batcher::Get()) return;
  Add([mesh, material, texture, poses = std::vector(poses.begin(), poses.end()),
       colors = std::vector(colors.begin(), colors.end())](Batcher& batcher) {
    if (!mesh) return;
    // Colours that are given take the place of the material's own.
    batcher.SetMaterial(material.Get(), colors.empty());
    for (size_t i = 0; i < poses.size(); ++i)
      lumo::DrawMesh(batcher, *mesh, texture, poses[i], colors.empty() ? Color::White : colors[i]);
  });
}

// Opens its own Begin and End, which reset the batcher's state, eye and vectors, so it must not be
// called between another such pair.
void CommandList::Run(const Ref<RenderTexture>& target, const Affine& eye, const Rect& seen) const {
  Batcher* batcher = Batcher::Get();
  if (!batcher) return;
  batcher->Begin(target, eye, seen);
  for (const auto& command : commands_) Guarded([&] { command(*batcher); });
  batcher->End();
}

}  // namespace lumo
