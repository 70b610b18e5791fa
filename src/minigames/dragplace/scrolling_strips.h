#pragma once

#include "engine/engine.h"

// Strips that seem to move because their picture slides across them. Their material has the shader "scroll".

namespace lumo::DragPlace {

// Flows all the time.
class DecorationRiver : public Component {
  FIELDS(Component, renderer1, scrollSpeed)
  Ref<Renderer> renderer1;
  float scrollSpeed = 0.1f;  // widths of the picture a second, to the left

  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnDisable() override;

 protected:
  void Slide(const Ref<Material>& material);

 private:
  Vec4 savedOffset{};
  Ref<Material> elementMaterial;
};

// Runs, with its motor's sound, between Play and Pause. Whatever shares its material moves with it.
class ConveyorSystem : public DecorationRiver {
  FIELDS(DecorationRiver)
  void Play();
  void Pause();
  void OnFirstFrame() override { Slide(renderer1->material); }
  void OnUpdate() override;

 private:
  bool _active = false;
};

}  // namespace lumo::DragPlace
