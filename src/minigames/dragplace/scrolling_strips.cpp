#include "minigames/dragplace/scrolling_strips.h"

#include <cmath>

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::DragPlace {

REGISTER_TYPE(DecorationRiver)
REGISTER_TYPE(ConveyorSystem)

static constexpr const char* kOffset = "_Offset";

void DecorationRiver::OnFirstFrame() { Slide(renderer1->OwnMaterial()); }

void DecorationRiver::Slide(const Ref<Material>& material) {
  elementMaterial = material;
  savedOffset = elementMaterial->GetVector(kOffset);
}

void DecorationRiver::OnUpdate() {
  double way = Time::Now() * scrollSpeed;
  Vec4 offset = savedOffset;
  offset[0] = static_cast<float>(way - std::floor(way));
  elementMaterial->vectors[kOffset] = offset;
}

void DecorationRiver::OnDisable() {
  if (elementMaterial) elementMaterial->vectors[kOffset] = savedOffset;
}

void ConveyorSystem::Play() {
  ManagerSounds::PlayBackground("fx_conveyor");
  _active = true;
}

void ConveyorSystem::Pause() {
  ManagerSounds::StopSound("fx_conveyor", 0.1f);
  _active = false;
}

void ConveyorSystem::OnUpdate() {
  if (_active) DecorationRiver::OnUpdate();
}

}  // namespace lumo::DragPlace
