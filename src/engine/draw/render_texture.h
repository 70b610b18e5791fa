#pragma once

#include "engine/draw/material.h"
#include "engine/draw/picture.h"

namespace lumo {

class Surface;

// A texture to draw into, with a camera, a command list or a copy, and to show like any other. It is transparent when
// new, and takes no room while it is all of one colour. See docs/engine/drawing.md.
class RenderTexture : public Texture {
 public:
  static constexpr int kLargest = 4096;  // what every phone can do

  // It lasts until it is destroyed or its owner is, a component or a scene object. Sizes are held within 1 and
  // kLargest. Several samples smooth the edges of meshes.
  static Ref<RenderTexture> Create(const Ref<Object>& owner, int width, int height, int samples = 1);
  ~RenderTexture() override;
  void Destroy();                         // every Ref to it is none from here on
  void Release() { Fill(Color::Clear); }  // gives its room back; it can be drawn into again
  static void DestroyAll();               // the app ends

  Vec2 Size() const { return {static_cast<float>(width), static_cast<float>(height)}; }

  // These three replace all that it held.
  void Fill(const Color& color);
  void CopyFrom(const Ref<Texture>& source, const Ref<Material>& through = nullptr);  // stretched
  // Four bytes a pixel, red first, top row first, opaque or premultiplied. Not for one with several samples.
  void SetPixels(const uint8_t* rgba, size_t rowBytes);

  // These wait for the card. While the app doesn't draw they see the colour that it was last filled with.
  Pixels Read() const { return Read(0, 0, width, height); }
  Pixels Read(int x, int y, int columns, int rows) const;  // a part, from the top left
  Color ColorAt(Vec2 uv) const;                            // 0 to 1 from the lower left

  std::unique_ptr<Surface> surface;

 private:
  friend void FreeRenderTextures();
  bool IsPlain() const;

  Ref<Object> owner_;
  Color plain_ = Color::Clear;
};

}  // namespace lumo
