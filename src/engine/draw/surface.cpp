#include "engine/draw/surface.h"

#include <GLES3/gl3.h>

#include "engine/draw/draw_list.h"

namespace lumo {

void ClearBound(const Color& color) {
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

Pixels ReadBound(int x, int y, int width, int height) {
  std::vector<uint8_t> rgba(static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
  glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
  for (size_t at = 0; at < rgba.size(); at += 4) {
    const unsigned alpha = rgba[at + 3];
    if (alpha == 0 || alpha == 255) continue;
    for (size_t i = at; i < at + 3; ++i)
      rgba[i] = static_cast<uint8_t>(std::min(255u, (rgba[i] * 255 + alpha / 2) / alpha));
  }
  return Pixels::From(width, height, std::move(rgba));
}

Surface::Surface(Texture& texture, int samples) : texture_(texture) {
  int most = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  samples_ = samples > 1 ? std::min(samples, most) : 0;
  Fill(Color::Clear);
}

Surface::~Surface() { Drop(); }

void Surface::Drop() {
  for (unsigned* frame : {&frame_, &sampledFrame_}) glDeleteFramebuffers(1, frame), *frame = 0;
  for (unsigned* buffer : {&sampledColors_, &stencil_}) glDeleteRenderbuffers(1, buffer), *buffer = 0;
  isUnfinished_ = false;
}

void Surface::SetArray(std::unique_ptr<TextureArray> array) {
  CardPlace& place = texture_.backend->place;
  place.own = std::move(array);
  place.own->SetLayers(1);
  place.array = place.own.get();
  place.spot = {0, 0, 0};
  place.border = 0;
}

void Surface::SetHides(bool hides) {
  texture_.backend->place.parts.clear();
  if (hides) texture_.backend->place.parts.push_back({{0, 0}, {1, 1}, true});
}

void Surface::Fill(const Color& color) {
  Drop();
  plain_ = color;
  constexpr int kSize = 3;  // no power of two, as all textures
  SetArray(std::make_unique<TextureArray>(kSize, kSize, 1));
  SetHides(color.a >= 1);
  std::array<uint32_t, kSize * kSize> pixels;
  pixels.fill(PackColor(color));
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture_.backend->place.array->Id());
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, kSize, kSize, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
}

unsigned Surface::AddBuffer(unsigned format, unsigned place) const {
  unsigned buffer = 0;
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples_, format, texture_.width, texture_.height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
  return buffer;
}

static void BindFrame(unsigned& frame, unsigned texture) {
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture, 0, 0);
}

void Surface::Grow() {
  if (!IsPlain()) return;
  SetArray(std::make_unique<TextureArray>(texture_.width, texture_.height, 1));
  BindFrame(frame_, texture_.backend->place.array->Id());
  ClearBound(plain_);
  if (samples_ == 0) return;
  glGenFramebuffers(1, &sampledFrame_);
  glBindFramebuffer(GL_FRAMEBUFFER, sampledFrame_);
  sampledColors_ = AddBuffer(GL_RGBA8, GL_COLOR_ATTACHMENT0);
  ClearBound(plain_);
}

void Surface::Bind(bool needsStencil) {
  Grow();
  glBindFramebuffer(GL_FRAMEBUFFER, samples_ ? sampledFrame_ : frame_);
  if (needsStencil && !stencil_) stencil_ = AddBuffer(GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
  isUnfinished_ = samples_ > 0;
}

void Surface::Finish() {
  if (!std::exchange(isUnfinished_, false)) return;
  const int width = texture_.width, height = texture_.height;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, sampledFrame_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame_);
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Surface::SetPixels(const uint8_t* rgba, size_t rowBytes) {
  Grow();
  SetHides(false);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture_.backend->place.array->Id());
  glPixelStorei(GL_UNPACK_ROW_LENGTH, static_cast<int>(rowBytes / 4));
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, texture_.width, texture_.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

Pixels Surface::Read(int x, int y, int width, int height) {
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  return ReadBound(x, y, width, height);
}

}  // namespace lumo
