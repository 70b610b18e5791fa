#pragma once

#include "engine/draw/command_list.h"
#include "engine/engine.h"

namespace lumo {

// The water: one camera sees what swims in it, another the ripples, and its shader lets the one waver with the other.
class WaveRenderer : public Component {
  FIELDS(Component, Camera_WaveEffects, Camera_Elements, _viewCamera, waterMaterial)
  void Init();
  void Show();
  void Clear();

  void OnFirstFrame() override;
  void OnLateUpdate() override;
  void OnDisable() override { Clear(); }

 private:
  Ref<RenderTexture> CreateRenderTexture(const Ref<RenderTexture>& texture);

  Ref<Camera> Camera_WaveEffects, Camera_Elements;
  Ref<Camera> _viewCamera;  // both see what this one does
  Ref<RenderTexture> elementTexture, waveTexture;
  Ref<Material> waterMaterial;
};

}  // namespace lumo
