/*
 * Moves the container to the world's origin each time it is enabled, and logs the screen's
 * measures and the camera's half height.
 */
#include "framework/unused/layout_container.h"

namespace lumo::LayoutSystem {

REGISTER_TYPE(LayoutContainer)
REGISTER_TYPE(LayoutElement)

void LayoutContainer::OnEnable() {
  transform->SetPosition(Vec3());
  Log::Info(std::to_string(Screen::Width()));
  Log::Info(std::to_string(Screen::Height()));
  Log::Info(std::to_string(Screen::Aspect()));
  Log::Info(std::to_string(mainCamera->halfHeight));
}

}  // namespace lumo::LayoutSystem
