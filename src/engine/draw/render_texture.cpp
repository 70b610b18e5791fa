/*
 * Keeps the list of textures that can be drawn into, and fills, copies and reads them. The list
 * owns what Create makes, until FreeRenderTextures or DestroyAll takes it out. While a texture is
 * plain, plain_ stands for its content: copying it without a material is a mere Fill, and reading
 * it needs no surface.
 */
#include "engine/draw/render_texture.h"

#include <cstring>

#include "engine/draw/batcher.h"
#include "engine/draw/surface.h"
#include "engine/phases.h"
#include "engine/player/census.h"

namespace lumo {

static std::vector<std::unique_ptr<RenderTexture>> all;

Ref<RenderTexture> RenderTexture::Create(const Ref<Object>& owner, int width, int height, int samples) {
  RenderTexture& made = *all.emplace_back(std::make_unique<RenderTexture>());
  made.owner_ = owner;
  made.width = std::clamp(width, 1, kLargest);
  made.height = std::clamp(height, 1, kLargest);
  // Without a backend there is no surface, and the texture counts as plain.
  if (made.backend) made.surface = std::make_unique<Surface>(made, samples);
  return &made;
}

RenderTexture::~RenderTexture() = default;

void RenderTexture::Destroy() {
  // Gives the room back now; the object itself stays listed until FreeRenderTextures.
  Release();
  MarkDestroyed();
}

std::vector<const Asset*> RenderTextures() {
  std::vector<const Asset*> textures;
  for (auto& texture : all) textures.push_back(texture.get());
  return textures;
}

size_t BytesOfSurfaces() {
  size_t bytes = 0;
  for (auto& texture : all)
    if (texture->surface && !texture->surface->IsPlain())
      bytes += static_cast<size_t>(texture->width) * static_cast<size_t>(texture->height) * 4;
  return bytes;
}

void RenderTexture::DestroyAll() { all.clear(); }

void FreeRenderTextures() {
  std::erase_if(all, [](auto& texture) {
    const bool isForgotten = texture->Handle()->refs == 1;  // its own
    return texture->IsDestroyed() || !texture->owner_ || isForgotten;
  });
}

bool RenderTexture::IsPlain() const { return !surface || surface->IsPlain(); }

void RenderTexture::Fill(const Color& color) {
  // Kept even without a surface, as Read and CopyFrom answer from it.
  plain_ = color;
  if (surface) surface->Fill(color);
}

// A pixel is mixed from four, so what gets much smaller would lose its thin lines: it is halved step by step.
static Ref<RenderTexture> HalfOf(const Ref<Texture>& source, const RenderTexture& goal) {
  // Ends the halving once either side is at most twice the goal. From 1000 to 100 square, the
  // steps are 500, 250 and 125, then the goal.
  if (source->width <= 2 * goal.width || source->height <= 2 * goal.height) return nullptr;
  Ref<RenderTexture> half = RenderTexture::Create(source, (source->width + 1) / 2, (source->height + 1) / 2);
  half->CopyFrom(source);
  return half;
}

void RenderTexture::CopyFrom(const Ref<Texture>& source, const Ref<Material>& through) {
  if (!source) return Release();
  if (source == this && !through) return;
  const Ref<RenderTexture> drawn = source.As<RenderTexture>();
  if (drawn && drawn->IsPlain() && !through) return Fill(drawn->plain_);
  if (!surface) return;

  Ref<RenderTexture> between = through ? nullptr : HalfOf(source, *this);
  // Only reached with a material. A texture can't be read while it is drawn into, so an unchanged
  // copy becomes the source.
  if (source == this) {
    between = Create(source, width, height);
    between->CopyFrom(source);
  }
  if (between) {
    // Calls itself with the smaller or copied source, then frees that at once.
    CopyFrom(between, through);
    return between->Destroy();
  }
  Batcher& batcher = *Batcher::Get();
  batcher.Begin(this, {}, {0, 0, 1, 1});
  batcher.Clear(Color::Clear);
  batcher.SetMaterial(through.Get());
  batcher.Cover(source.Get());
  batcher.End();
}

void RenderTexture::SetPixels(const uint8_t* rgba, size_t rowBytes) {
  if (surface) surface->SetPixels(rgba, rowBytes);
}

Pixels RenderTexture::Read(int x, int y, int columns, int rows) const {
  if (!IsPlain()) return surface->Read(x, y, columns, rows);
  // Pixels hold plain alpha, so the colour bits come from the opaque form and only the alpha bits
  // from the real one.
  const uint32_t pixel = (PackColor(plain_.WithAlpha(1)) & 0xffffff) | (PackColor(plain_) & 0xff000000);
  std::vector<uint8_t> rgba(static_cast<size_t>(columns) * static_cast<size_t>(rows) * 4);
  std::memcpy(rgba.data(), &pixel, 4);
  // Doubles the filled part each time: 12 bytes are filled as 4, 4 and 4, the last step cut to
  // what remains.
  for (size_t done = 4; done < rgba.size(); done *= 2)
    std::memcpy(&rgba[done], rgba.data(), std::min(done, rgba.size() - done));
  return Pixels::From(columns, rows, std::move(rgba));
}

Color RenderTexture::ColorAt(Vec2 uv) const {
  auto pixel = [](float share, int count) {
    // A share of 1 would give `count` itself, one past the last pixel.
    return std::min(static_cast<int>(Clamp01(share) * static_cast<float>(count)), count - 1);
  };
  // uv counts from below and Read from the top: with 50 rows, a uv.y of 0 reads row 49.
  return Read(pixel(uv.x, width), height - 1 - pixel(uv.y, height), 1, 1).ColorAt(0, 0);
}

}  // namespace lumo
