#include "app/sea_lobby/wave_renderer.h"

namespace lumo {

REGISTER_TYPE(WaveRenderer)

void WaveRenderer::OnFirstFrame() {
  Init();
  Show();
}

Ref<RenderTexture> WaveRenderer::CreateRenderTexture(const Ref<RenderTexture>& texture) {
  return texture ? texture : RenderTexture::Create(this, Screen::Width() / 2, Screen::Height() / 2);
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
  Camera_Elements->projection = Camera_WaveEffects->projection = _viewCamera->Projection();
}

}  // namespace lumo
