#include "engine/draw/batcher.h"

#include <GLES3/gl3.h>

#include <cmath>

#include "engine/draw/camera.h"
#include "engine/draw/display.h"
#include "engine/draw/surface.h"

namespace lumo {

static Batcher* batcher = nullptr;

uint32_t PackColor(const Color& color) {
  auto byte = [](float value) { return static_cast<uint32_t>(Clamp01(value) * 255 + 0.5f); };
  float alpha = Clamp01(color.a);
  return byte(color.r * alpha) | byte(color.g * alpha) << 8 | byte(color.b * alpha) << 16 | byte(alpha) << 24;
}

void DrawList::Quad(const Texture* texture, const Vec2 corners[4], const Rect& uv, const Color& tint) {
  static constexpr uint16_t kIndices[6] = {0, 1, 2, 0, 2, 3};
  const uint32_t color = PackColor(tint.WithAlpha(tint.a * alpha));
  const float right = uv.x + uv.width, top = uv.y + uv.height;
  const Vertex vertices[4] = {{corners[0], {uv.x, uv.y}, color},
                              {corners[1], {right, uv.y}, color},
                              {corners[2], {right, top}, color},
                              {corners[3], {uv.x, top}, color}};
  Triangles(texture, vertices, 4, kIndices, 6);
}

Batcher::Batcher()
    : white_(Texture::FromPixels(1, 1, {255, 255, 255, 255})), clear_(Texture::FromPixels(1, 1, {0, 0, 0, 0})) {
  batcher = this;
  glGenVertexArrays(1, &vertexArray_);
  glGenBuffers(1, &vertexBuffer_);
  glGenBuffers(1, &indexBuffer_);
  glBindVertexArray(vertexArray_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  auto attribute = [](unsigned place, int count, unsigned type, bool isShare, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isShare, sizeof(CardVertex), reinterpret_cast<const void*>(offset));
  };
  attribute(0, 2, GL_FLOAT, false, offsetof(CardVertex, position));
  attribute(1, 2, GL_FLOAT, false, offsetof(CardVertex, uv));
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(CardVertex, color));
}

Batcher::~Batcher() {
  batcher = nullptr;
  glDeleteVertexArrays(1, &vertexArray_);
  glDeleteBuffers(1, &vertexBuffer_);
  glDeleteBuffers(1, &indexBuffer_);
}

Batcher* Batcher::Get() { return batcher; }

// ---- where it draws

void Batcher::Begin(const Ref<RenderTexture>& target, const Affine& eye, const Rect& projection) {
  state_ = {};
  alpha = 1;
  vectors_.clear();
  eye_ = eye;
  SetTarget(target);
  SetProjection(projection);
}

void Batcher::End() { SetTarget(nullptr); }

Vec2 Batcher::TargetSize() const { return target_ ? target_->Size() : Screen::Size(); }

void Batcher::SetTarget(const Ref<RenderTexture>& target) {
  Flush();
  if (target_) target_->surface->Finish();
  if (target_ && target_ != target) LetSoftwareDriverCatchUp();
  target_ = target;
  SetViewport({0, 0, TargetSize().x, TargetSize().y});
}

void Batcher::SetViewport(const Rect& pixels) {
  Flush();
  viewport_ = pixels;
  pixelsPerUnit = viewport_.height / projection_.height;
}

void Batcher::SetProjection(const Rect& projection) {
  Flush();
  auto notZero = [](float size) { return size == 0 ? 1e-4f : size; };
  projection_ = {projection.x, projection.y, notZero(projection.width), notZero(projection.height)};
  pixelsPerUnit = viewport_.height / projection_.height;
}

void Batcher::SetVector(const std::string& name, const Vec4& value) {
  Flush();
  vectors_[name] = value;
}

void Batcher::Clear(const Ref<RenderTexture>& target, const Color& color) {
  SetTarget(target);
  Clear(color);
  End();
}

void Batcher::Clear(const Color& color) {
  Flush();
  if (IsGone(target_)) return;
  Bind(false);
  if (target_) target_->surface->SetHides(color.a >= 1);
  ClearBound(target_ ? color : color.WithAlpha(1));
}

// A texture has its top row first, so the picture stands on its head in it.
void Batcher::Bind(bool needsStencil) {
  if (target_) {
    target_->surface->Bind(needsStencil);
  } else {
    Display::Get()->BeginFrame(needsStencil);
  }
  const float bottom = target_ ? TargetSize().y - viewport_.Max().y : viewport_.y;
  auto whole = [](float pixels) { return static_cast<int>(std::lround(pixels)); };
  glViewport(whole(viewport_.x), whole(bottom), std::max(0, whole(viewport_.Max().x) - whole(viewport_.x)),
             std::max(0, whole(bottom + viewport_.height) - whole(bottom)));
}

// ---- gathering

void Batcher::Cover(const Texture* texture) {
  Quad(texture, CornersOf(eye_, projection_).data(), {0, 1, 1, -1}, Color::White);
}

Batcher::Batch& Batcher::BatchFor(const TextureArray* array, const Texture* texture) {
  if (!batches_.empty()) {
    Batch& last = batches_.back();
    if (last.state == state_ && last.array == array && last.texture == texture) return last;
  }
  return batches_.emplace_back(Batch{state_, array, texture, indices_.size(), 0});
}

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

// A whole picture or a part of it, as DrawList::Quad gives it, neither turned nor in several colours.
static bool IsUpright(std::span<const Vertex> corners) {
  if (corners.size() != 4) return false;
  const Vertex &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[3];
  auto isAcross = [](Vec2 left, Vec2 right, Vec2 upperRight, Vec2 upperLeft) {
    return left.y == right.y && right.x == upperRight.x && upperRight.y == upperLeft.y && upperLeft.x == left.x &&
           left.x != right.x && left.y != upperLeft.y;
  };
  return isAcross(a.position, b.position, c.position, d.position) && isAcross(a.uv, b.uv, c.uv, d.uv) &&
         a.color == b.color && b.color == c.color && c.color == d.color;
}

// Much smaller than it is, a pixel is mixed from several parts.
static bool AreApart(const TextureStore::Place& place, std::span<const Vertex> corners, float pixelsPerUnit) {
  constexpr float kMost = 2.8f;  // pixels of the picture in one of the screen
  const Vec2 read = (corners[2].uv - corners[0].uv) * place.scale * place.array->Size(),
             drawn = (corners[2].position - corners[0].position) * pixelsPerUnit;
  return std::abs(read.x) < kMost * std::abs(drawn.x) && std::abs(read.y) < kMost * std::abs(drawn.y);
}

void Batcher::Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                        size_t indexCount) {
  TextureStore::Place place{nullptr, {}, {1, 1}};  // a material's shader finds the place itself
  const Texture& read = texture ? Readable(*texture) : *white_;
  const bool mayBeBlurred = !read.backend->array || read.backend->isHalved;
  if (mayBeBlurred && !IsSeenSmall(read, vertices, {indices, indexCount}, pixelsPerUnit))
    TextureStore::Get()->Sharpen(read, static_cast<bool>(target_));  // a photo is taken once
  std::span<const SeenPart> parts;
  const std::span all(vertices, vertexCount);
  if (!state_.material || (texture && state_.shader->isClearWithPicture)) {
    const TextureStore::Place found = TextureStore::Get()->Find(read);
    if (!found.parts.empty() && IsUpright(all) && AreApart(found, all, pixelsPerUnit)) parts = found.parts;
    if (!state_.material) place = found;
    if (!texture) place.scale = {};
  }
  place.parts = parts;
  if (!parts.empty()) return AddParts(texture, place, all, {indices, indexCount});
  Add(texture, place, all, {indices, indexCount});
}

void Batcher::Add(const Texture* texture, const TextureStore::Place& place, std::span<const Vertex> vertices,
                  std::span<const uint16_t> indices) {
  Batch& batch = BatchFor(place.array, state_.material ? texture : nullptr);
  batch.indexCount += indices.size();
  const auto first = static_cast<uint32_t>(vertices_.size());
  for (const Vertex& vertex : vertices)
    vertices_.push_back({vertex.position, place.offset + vertex.uv * place.scale, vertex.color});
  for (const uint16_t index : indices) indices_.push_back(first + index);
}

// Where the picture is clear nothing is drawn, and where it hides all behind it the card needn't draw that either.
void Batcher::AddParts(const Texture* texture, const TextureStore::Place& place, std::span<const Vertex> corners,
                       std::span<const uint16_t> indices) {
  constexpr float kLarge = 0.06f;  // of the view: for a smaller one another draw call costs more than it saves
  const Vertex &from = corners[0], &to = corners[2];
  const Vec2 size = to.position - from.position;
  const bool mayHide = !state_.material && from.color >> 24 == 255 &&
                       std::abs(size.x * size.y) > kLarge * std::abs(projection_.width * projection_.height);
  const Vec2 most{std::max(from.uv.x, to.uv.x), std::max(from.uv.y, to.uv.y)},
      least{std::min(from.uv.x, to.uv.x), std::min(from.uv.y, to.uv.y)};
  auto at = [&](float x, float y) {
    const float across = (x - from.uv.x) / (to.uv.x - from.uv.x), up = (y - from.uv.y) / (to.uv.y - from.uv.y);
    return Vertex{{std::lerp(from.position.x, to.position.x, across), std::lerp(from.position.y, to.position.y, up)},
                  {x, y},
                  from.color};
  };
  for (const SeenPart& part : place.parts) {
    const float left = std::max(part.min.x, least.x), right = std::min(part.max.x, most.x),
                top = std::max(part.min.y, least.y), bottom = std::min(part.max.y, most.y);
    if (left >= right || top >= bottom) continue;
    state_.hides = part.hides && mayHide;
    Add(texture, place, std::array{at(left, top), at(right, top), at(right, bottom), at(left, bottom)}, indices);
  }
  state_.hides = false;
}

void Batcher::SetMaterial(const Material* material, bool usesItsColor) {
  state_.shader = material ? shaders_.Find(material->shader) : nullptr;
  state_.material = state_.shader ? material : nullptr;
  state_.usesItsColor = usesItsColor;
}

void Batcher::SetMask(MaskInteraction interaction, const std::vector<const SpriteMask*>& masks) {
  state_.stencil = Stencil::Off;
  state_.stencilValue = 0;
  state_.window = {};
  if (masks.empty()) return;
  if (interaction == MaskInteraction::InsideMask && masks.size() == 1) state_.window = WindowOf(*masks.front());
  if (state_.window.width > 0) return;
  const uint8_t value = StencilValueFor(masks);
  state_.stencil = interaction == MaskInteraction::InsideMask ? Stencil::Inside : Stencil::Outside;
  state_.stencilValue = value;
}

static Rect BoundsOf(const SpriteMask& mask) {
  return BoundsOf(mask.transform->World(), mask.sprite->Area(mask.sprite->Size()));
}

// What lies on a sheet of paper ends at its edges. That takes no stencil, with which cards can't leave out what is
// hidden.
Rect Batcher::WindowOf(const SpriteMask& mask) const {
  if (!mask.sprite->texture) return {};
  const std::vector<SeenPart>& parts = mask.sprite->texture->backend->parts;
  const bool hidesAll = parts.size() == 1 && parts[0].hides && parts[0].min == Vec2{0, 0} && parts[0].max == Vec2{1, 1};
  const Affine& pose = mask.transform->World();
  const bool isUpright = pose.axisX.y == 0 && pose.axisY.x == 0 && eye_.axisX.y == 0 && eye_.axisX.x > 0;
  if (!hidesAll || !isUpright) return {};
  const Vec2 scale{viewport_.width / projection_.width, viewport_.height / projection_.height};
  auto pixel = [&](Vec2 world) {
    const Vec2 place = viewport_.Min() + (world - Vec2(eye_.origin) - projection_.Min()) * scale;
    return Vec2{std::round(place.x), std::round(target_ ? TargetSize().y - place.y : place.y)};
  };
  const Rect seen = BoundsOf(mask);
  const Vec2 a = pixel(seen.Min()), b = pixel(seen.Max());
  return {a.x, std::min(a.y, b.y), b.x - a.x, std::abs(b.y - a.y)};
}

uint8_t Batcher::StencilValueFor(const std::vector<const SpriteMask*>& masks) {
  for (const DrawnMasks& drawn : drawnMasks_)
    if (drawn.masks == masks) return drawn.value;
  const State before = std::exchange(state_, {});
  state_.shader = &shaders_.mask;
  if (lastValue_ == 0 || lastValue_ == 255) {  // what the last frame left, or no value is free
    drawnMasks_.clear();
    lastValue_ = 0;
    state_.stencil = Stencil::Erase;
    BatchFor(nullptr, nullptr);
  }
  Rect bounds = BoundsOf(*masks[0]);
  for (const SpriteMask* mask : masks) bounds = bounds.Union(BoundsOf(*mask));
  std::erase_if(drawnMasks_, [&](const DrawnMasks& drawn) { return drawn.bounds.Overlaps(bounds); });
  drawnMasks_.push_back({masks, bounds, ++lastValue_});
  state_.stencil = Stencil::Write;
  state_.stencilValue = lastValue_;
  DrawMasks(masks);
  state_ = before;
  return lastValue_;
}

void Batcher::DrawMasks(const std::vector<const SpriteMask*>& masks) {
  const float groups = std::exchange(alpha, 1.0f);
  for (const SpriteMask* mask : masks) {
    const Sprite& sprite = *mask->sprite;
    const Color cutoff{0, 0, 0, std::clamp(mask->alphaCutoff, 0.004f, 1.0f)};
    DrawSprite(*this, sprite, DrawMode::Simple, sprite.Area(sprite.Size()), mask->transform->World(), cutoff);
  }
  alpha = groups;
}

// ---- drawing

// The card can't read what it is drawing into.
const Texture& Batcher::Readable(const Texture& texture) const { return &texture == target_.Get() ? *clear_ : texture; }

const Texture& Batcher::TextureFor(const Batch& batch, const std::string& name) const {
  const bool isMain = name == Material::kMainTexture;
  if (isMain && batch.texture) return Readable(*batch.texture);
  const Ref<Texture> texture = batch.state.material->GetTexture(name);
  if (texture) return Readable(*texture);
  return isMain && !IsGone(texture) ? *white_ : *clear_;
}

Vec4 Batcher::ValueFor(const State& state, const Shader::Value& value) const {
  if (auto found = vectors_.find(value.name); found != vectors_.end()) return found->second;
  if (!state.usesItsColor && value.name == Material::kColor) return {1, 1, 1, 1};
  return state.material->ForShader(value.name).value_or(value.unset);
}

void Batcher::Upload() {
  for (const Batch& batch : batches_) {
    if (!batch.state.material) continue;
    for (auto& picture : batch.state.shader->pictures) TextureStore::Get()->Find(TextureFor(batch, picture.name));
  }
  glBindVertexArray(vertexArray_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  auto fill = [](unsigned target, const auto& data) {
    glBufferData(target, static_cast<GLsizeiptr>(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
  };
  fill(GL_ARRAY_BUFFER, vertices_);
  fill(GL_ELEMENT_ARRAY_BUFFER, indices_);
}

static void ApplyBlend(Blend blend) {
  if (blend == Blend::Replace) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  glBlendEquation(blend == Blend::Lighten ? GL_MAX : GL_FUNC_ADD);
  glBlendFunc(blend == Blend::Erase ? GL_ZERO : GL_ONE, blend == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
}

void Batcher::ApplyShader(const Batch& batch) {
  const State& state = batch.state;
  const Shader& shader = state.shader ? *state.shader : shaders_.plain;
  shader.Use(eye_, projection_, static_cast<bool>(target_));
  ApplyBlend(state.material ? state.material->blend : state.hides ? Blend::Replace : Blend::Over);
  if (!state.material) return glBindTexture(GL_TEXTURE_2D_ARRAY, batch.array->Id());
  for (auto& value : shader.values) value.Set(ValueFor(state, value));
  for (auto& picture : shader.pictures) picture.Set(TextureFor(batch, picture.name));
}

void Batcher::ApplyWindow(const Rect& window) {
  if (window.width <= 0) return glDisable(GL_SCISSOR_TEST);
  glEnable(GL_SCISSOR_TEST);
  glScissor(static_cast<int>(window.x), static_cast<int>(window.y), static_cast<int>(window.width),
            static_cast<int>(window.height));
}

void Batcher::ApplyStencil(const State& state) {
  const bool writes = state.stencil == Stencil::Write;
  glColorMask(!writes, !writes, !writes, !writes);
  if (state.stencil == Stencil::Off) return glDisable(GL_STENCIL_TEST);
  glEnable(GL_STENCIL_TEST);
  const unsigned test = writes ? GL_ALWAYS : state.stencil == Stencil::Inside ? GL_EQUAL : GL_NOTEQUAL;
  glStencilFunc(test, state.stencilValue, 0xff);
  glStencilOp(GL_KEEP, GL_KEEP, writes ? GL_REPLACE : GL_KEEP);
}

// Whatever else is painted onto an opaque sheet, it stays opaque.
static bool MayUncover(const Material* material) {
  return material && (material->blend == Blend::Replace || material->blend == Blend::Erase);
}

void Batcher::DrawBatches() {
  Upload();
  bool needsStencil = target_ && lastValue_ > 0;
  Bind(needsStencil);
  for (const Batch& batch : batches_) {
    if (!needsStencil && batch.state.stencil != Stencil::Off) Bind(needsStencil = true);
    ApplyWindow(batch.state.window);
    ApplyStencil(batch.state);
    if (batch.state.stencil == Stencil::Erase) {
      glClear(GL_STENCIL_BUFFER_BIT);
      continue;
    }
    ApplyShader(batch);
    if (target_ && MayUncover(batch.state.material)) target_->surface->SetHides(false);
    glDrawElements(GL_TRIANGLES, static_cast<int>(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint32_t)));
    ++drawCalls;
  }
  ApplyWindow({});
  glColorMask(true, true, true, true);
}

void Batcher::Flush() {
  if (batches_.empty()) return;
  if (!IsGone(target_)) DrawBatches();
  batches_.clear();
  vertices_.clear();
  indices_.clear();
  drawnMasks_.clear();
  lastValue_ = 0;
}

}  // namespace lumo
