#include "app/sea_lobby/wave_renderer.h"

namespace lumo {

REGISTER_TYPE(WaveRenderer)

void WaveRenderer::OnFirstFrame() {
  Init();
  Show();
}

Ref<RenderTexture> WaveRenderer::CreateRenderTexture(const Ref<RenderTexture>& texture) {
  const int width = Screen::Width() / 2, height = Screen::Height() / 2;
  if (texture && texture->width == width && texture->height == height) return texture;
  if (texture) texture->Destroy();
  return RenderTexture::Create(this, width, height);
}

void WaveRenderer::Init() {
  elementTexture = CreateRenderTexture(elementTexture);
  waveTexture = CreateRenderTexture(waveTexture);
  waterMaterial->textures["_WaveTextire"] = waveTexture;
  waterMaterial->textures["_ElementTexture"] = elementTexture;
}

void WaveRenderer::Show() {
  Camera_Elements->target = elementTexture;
  Camera_WaveEffects->target = waveTexture;
  Camera_Elements->SetEnabled(true);
  Camera_WaveEffects->SetEnabled(true);
}

void WaveRenderer::Clear() {
  for (auto& texture : {elementTexture, waveTexture})
    if (texture) texture->Release();
}

void WaveRenderer::OnLateUpdate() {
  if (elementTexture && elementTexture->width != Screen::Width() / 2) OnFirstFrame();  // the window has another size
  Camera_Elements->projection = Camera_WaveEffects->projection = _viewCamera->Projection();
}

}  // namespace lumo
