/*
 * Gathers triangles into batches that share one draw state and hands them to the painter at a
 * flush. Begin sets target, eye and projection, material and mask then change only the state that
 * later triangles carry, and End draws what is left. Batches are drawn with the view as it stands
 * at the flush, so whatever changes target, viewport, projection or vectors flushes first.
 */
#include "engine/draw/batcher.h"

#include <cmath>

#include "engine/draw/picture_cut.h"
#include "engine/draw/surface.h"
#include "engine/window/display.h"

namespace lumo {

static Batcher* batcher = nullptr;

// Multiplies the colour by its alpha and packs red into the lowest byte, alpha into the highest.
// {1, 0.5, 0, 0.5} gives the bytes 128, 64, 0 and 128, thus 0x80004080.
uint32_t PackColor(const Color& color) {
  auto byte = [](float value) { return static_cast<uint32_t>(Clamp01(value) * 255 + 0.5f); };
  float alpha = Clamp01(color.a);
  return byte(color.r * alpha) | byte(color.g * alpha) << 8 | byte(color.b * alpha) << 16 | byte(alpha) << 24;
}

void DrawList::Quad(const Texture* texture, const Vec2 corners[4], const Rect& uv, const Color& tint) {
  static constexpr uint16_t kIndices[6] = {0, 1, 2, 0, 2, 3};
  // The list's own alpha, such as that of the groups around a renderer, is multiplied in here,
  // before the colour is packed.
  const uint32_t color = PackColor(tint.WithAlpha(tint.a * alpha));
  const float right = uv.x + uv.width, top = uv.y + uv.height;
  const Vertex vertices[4] = {{corners[0], {uv.x, uv.y}, color},
                              {corners[1], {right, uv.y}, color},
                              {corners[2], {right, top}, color},
                              {corners[3], {uv.x, top}, color}};
  Triangles(texture, vertices, 4, kIndices, 6);
}

Batcher::Batcher() { batcher = this; }
Batcher::~Batcher() { batcher = nullptr; }
Batcher* Batcher::Get() { return batcher; }

// ---- where it draws

void Batcher::Begin(const Ref<RenderTexture>& target, const Affine& eye, const Rect& projection) {
  // The eye and the vectors change before SetTarget flushes, so nothing may still be gathered when
  // this is called; End sees to that.
  state_ = {};
  alpha = 1;
  view_.vectors.clear();
  view_.eye = eye;
  SetTarget(target);
  SetProjection(projection);
}

void Batcher::End() { SetTarget(nullptr); }

void Batcher::SetTarget(const Ref<RenderTexture>& target) {
  // What was gathered belongs to the old target and has to be drawn before that one is finished
  // and replaced.
  Flush();
  if (view_.target) view_.target->surface->Finish();
  if (view_.target && view_.target != target) LetSoftwareDriverCatchUp();
  view_.target = target;
  SetViewport({0, 0, view_.TargetSize().x, view_.TargetSize().y});
}

void Batcher::SetViewport(const Rect& pixels) {
  Flush();
  view_.viewport = pixels;
  // A viewport 768 pixels high that shows 15.36 units gives 50 pixels a unit. SetProjection works
  // it out again, as either of the two may change alone.
  pixelsPerUnit = pixels.height / view_.projection.height;
}

void Batcher::SetProjection(const Rect& projection) {
  Flush();
  // pixelsPerUnit divides by the height, so a side of zero becomes a tiny one.
  auto notZero = [](float size) { return size == 0 ? 1e-4f : size; };
  view_.projection = {projection.x, projection.y, notZero(projection.width), notZero(projection.height)};
  pixelsPerUnit = view_.viewport.height / view_.projection.height;
}

void Batcher::SetVector(const std::string& name, const Vec4& value) {
  Flush();
  view_.vectors[name] = value;
}

void Batcher::Clear(const Ref<RenderTexture>& target, const Color& color) {
  SetTarget(target);
  Clear(color);
  End();
}

void Batcher::Clear(const Color& color) {
  Flush();
  // No target means the screen and is cleared; a target that has been destroyed is passed over.
  if (!IsGone(view_.target)) painter_.Clear(view_, color);
}

// ---- gathering

void Batcher::Cover(const Texture* texture) {
  // The negative height turns the picture over: v is 1 at the first corner and 0 at the third.
  // Corners taken from eye and projection fill the viewport wherever the camera stands.
  Quad(texture, CornersOf(view_.eye, view_.projection).data(), {0, 1, 1, -1}, Color::White);
}

Batch& Batcher::BatchFor(const TextureArray* array, const Texture* texture) {
  if (!batches_.list.empty()) {
    // Only the last batch may grow. Joining an earlier one would put the triangles beneath what
    // was gathered since, so A, B, A makes three batches.
    Batch& last = batches_.list.back();
    if (last.state == state_ && last.array == array && last.texture == texture) return last;
  }
  return batches_.list.emplace_back(Batch{state_, array, texture, batches_.indices.size(), 0});
}

// True if each triangle reads at least two texels for every pixel that it covers. A texture of 200
// by 200 shown whole on 100 by 100 pixels passes, 40000 against 20000; on 150 by 150 it fails,
// 40000 against 45000. The area function returns twice the area, which cancels out as both sides
// use it.
bool IsSeenSmall(const Texture& texture, const Vertex* vertices, std::span<const uint16_t> indices,
                 float pixelsPerUnit) {
  auto area = [](Vec2 a, Vec2 b, Vec2 c) { return std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)); };
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
    const float read = area(a.uv, b.uv, c.uv) * static_cast<float>(texture.width) * static_cast<float>(texture.height);
    if (read < 2 * area(a.position, b.position, c.position) * pixelsPerUnit * pixelsPerUnit) return false;
  }
  return true;
}

// For a small picture another draw call costs more than it saves.
bool Batcher::IsLarge(std::span<const Vertex> corners) const {
  constexpr float kLarge = 0.06f;  // of the view
  // Corners 0 and 2 lie opposite each other. In a view of 20 by 10 units the limit is 12 square
  // units, so a quad of 5 by 3 is large and one of 4 by 2 isn't.
  const Vec2 size = corners[2].position - corners[0].position;
  return std::abs(size.x * size.y) > kLarge * std::abs(view_.projection.width * view_.projection.height);
}

void Batcher::Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                        size_t indexCount) {
  const Texture& read = texture ? painter_.Readable(*texture, view_) : painter_.White();
  const std::span corners(vertices, vertexCount);
  const std::span triangles(indices, indexCount);
  // Only a picture that has no place yet, or a halved one, can gain from sharpening; the others
  // are spared the measuring of their triangles.
  const bool mayBeBlurred = !read.backend->place.array || read.backend->place.isHalved;
  if (mayBeBlurred && !IsSeenSmall(read, vertices, triangles, pixelsPerUnit))
    TextureStore::Get()->Sharpen(read, static_cast<bool>(view_.target));  // a photo is taken once

  TextureStore::Place place{nullptr, {}, {1, 1}};  // a material's shader finds the place itself
  // Cutting leaves out parts of the quad, so a material allows it only if there is a picture and
  // its shader shows nothing where that is clear. A material is set only together with a shader,
  // so the shader is there to be asked.
  const bool mayBeCut = !state_.material || (texture && state_.shader->isClearWithPicture);
  if (!mayBeCut) return Add(texture, place, corners, triangles);
  const TextureStore::Place found = TextureStore::Get()->Find(read);
  if (!state_.material) place = found;
  // Without a texture all corners read the same point of the white one, whatever their uv.
  if (!texture) place.scale = {};
  if (!CanBeCut(found, corners, pixelsPerUnit)) return Add(texture, place, corners, triangles);
  // Only a part drawn in full opacity can hide what is beneath it. The colour is already packed,
  // so its top byte holds the alpha, with that of the groups in it.
  const bool mayHide = !state_.material && vertices[0].color >> 24 == 255 && IsLarge(corners);
  // Each part has four corners, so the quad's own indices serve for it again.
  Cut(found.parts, corners, [&](const std::array<Vertex, 4>& part, bool hides) {
    state_.hides = hides && mayHide;
    Add(texture, place, part, triangles);
  });
  // The state outlives this call; triangles that follow must not count as hiding.
  state_.hides = false;
}

void Batcher::Add(const Texture* texture, const TextureStore::Place& place, std::span<const Vertex> vertices,
                  std::span<const uint16_t> indices) {
  // Without a material the array is enough to tell batches apart, so pictures that share a page
  // share a draw call. This comes before the indices are added, because a new batch takes their
  // present count as its start.
  BatchFor(place.array, state_.material ? texture : nullptr).indexCount += indices.size();
  const auto first = static_cast<uint32_t>(batches_.vertices.size());
  for (const Vertex& vertex : vertices)
    batches_.vertices.push_back({vertex.position, place.offset + vertex.uv * place.scale, vertex.color});
  // Indices count from the caller's first vertex and are moved to where these vertices begin: for
  // a second quad 0, 1, 2 become 4, 5, 6.
  for (const uint16_t index : indices) batches_.indices.push_back(first + index);
}

void Batcher::Flush() {
  if (batches_.list.empty()) return;
  // Batches for a destroyed target are dropped, yet the lists are emptied all the same. Whether
  // masks were used has to be asked before their values are cleared below.
  if (!IsGone(view_.target)) painter_.Draw(batches_, view_, view_.target && maskValues_.AreUsed());
  batches_.list.clear();
  batches_.vertices.clear();
  batches_.indices.clear();
  maskValues_.Clear();
}

// ---- how it is drawn

void Batcher::SetMaterial(const Material* material, bool usesItsColor) {
  state_.shader = material ? painter_.shaders.Find(material->shader) : nullptr;
  // A material whose shader isn't found counts as none, so the triangles are drawn as plain
  // pictures.
  state_.material = state_.shader ? material : nullptr;
  state_.usesItsColor = usesItsColor;
}

// Drivers finish a shader when something is first drawn with it, be it nothing.
void Batcher::CompileNext() {
  const std::string* name = AllShaders().CompileNext();
  if (!name) return;
  Material material;
  material.shader = *name;
  Begin(nullptr, {}, {-1, -1, 2, 2});
  SetMaterial(&material);
  // All four corners lie at zero, so no pixel is touched, but the batch still reaches the driver.
  // End must follow while the material lives, as the state holds only a pointer to it.
  Quad(nullptr, std::array<Vec2, 4>().data(), {}, Color::Clear);
  End();
}

// Picks the cheapest way to mask: nothing without masks, a window where a single mask allows one,
// else the stencil. A window of no width means that the mask couldn't be expressed as one.
void Batcher::SetMask(MaskInteraction interaction, const MaskValues::Masks& masks) {
  state_.stencil = Stencil::Off;
  state_.stencilValue = 0;
  state_.window = {};
  if (masks.empty()) return;
  if (interaction == MaskInteraction::InsideMask && masks.size() == 1) state_.window = WindowOf(*masks.front(), view_);
  if (state_.window.width > 0) return;
  const uint8_t value = StencilValueFor(masks);
  state_.stencil = interaction == MaskInteraction::InsideMask ? Stencil::Inside : Stencil::Outside;
  state_.stencilValue = value;
}

// Returns the value that marks these masks in the stencil, and draws their shapes first if they
// have none yet. Zero stands for not found. The caller's state is set aside meanwhile, so that its
// material and stencil don't affect the shapes.
uint8_t Batcher::StencilValueFor(const MaskValues::Masks& masks) {
  if (const uint8_t known = maskValues_.Find(masks)) return known;
  const Batch::State before = std::exchange(state_, {});
  state_.shader = &painter_.shaders.mask;
  if (maskValues_.AreUsedUp()) {
    maskValues_.Clear();
    state_.stencil = Stencil::Erase;
    // An empty batch carries the erasing. It keeps its place in the order, so what was gathered
    // before still meets the old masks.
    BatchFor(nullptr, nullptr);
  }
  state_.stencil = Stencil::Write;
  state_.stencilValue = maskValues_.Give(masks);
  DrawMasks(masks);
  // Puts the caller's state back and takes the value out of the one used for the masks.
  return std::exchange(state_, before).stencilValue;
}

void Batcher::DrawMasks(const MaskValues::Masks& masks) {
  // The cutoff travels as the alpha of the vertices, which Quad multiplies by the list's alpha. In
  // a group at 0.5 a cutoff of 0.5 would arrive as 0.25.
  const float groups = std::exchange(alpha, 1.0f);
  for (const SpriteMask* mask : masks) {
    const Sprite& sprite = *mask->sprite;
    // The lower bound still packs to 1 of 255, so a cutoff never becomes zero.
    const Color cutoff{0, 0, 0, std::clamp(mask->alphaCutoff, 0.004f, 1.0f)};
    DrawSprite(*this, sprite, DrawMode::Simple, sprite.Area(sprite.Size()), mask->transform->World(), cutoff);
  }
  alpha = groups;
}

}  // namespace lumo
