#pragma once

#include "engine/draw/texture_store.h"

namespace lumo {

void ClearBound(const Color& color);                    // all of the frame buffer that is being drawn into
Pixels ReadBound(int x, int y, int width, int height);  // rows in the card's order

size_t BytesOfSurfaces();  // on the card now

// A render texture on the graphics card. While it is all of one colour it takes no more than a few pixels there.
class Surface {
 public:
  Surface(Texture& texture, int samples);
  ~Surface();
  Surface(const Surface&) = delete;
  Surface& operator=(const Surface&) = delete;

  void Fill(const Color& color);
  bool IsPlain() const { return frame_ == 0; }
  void Bind(bool needsStencil);              // for drawing into
  void Finish();                             // what was drawn can be shown
  unsigned Frame() const { return frame_; }  // to copy from; its top row comes first
  void SetPixels(const uint8_t* rgba, size_t rowBytes);
  void SetHides(bool hides);                         // all that lies behind it
  Pixels Read(int x, int y, int width, int height);  // from the top left

 private:
  void SetArray(std::unique_ptr<TextureArray> array);
  void Grow();
  void Drop();
  unsigned AddBuffer(unsigned format, unsigned place) const;

  Texture& texture_;
  int samples_;
  Color plain_;
  bool isUnfinished_ = false;
  unsigned frame_ = 0, sampledFrame_ = 0, sampledColors_ = 0, stencil_ = 0;
};

}  // namespace lumo
