#include "engine/window/frame_requests.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <wayland-client.h>

namespace lumo {

using Clock = std::chrono::steady_clock;

void FrameRequests::Await(SDL_Window* window) {
  SDL_SysWMinfo system;
  SDL_VERSION(&system.version);
  if (awaited_ || !SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_WAYLAND) return;
  static constexpr wl_callback_listener kListener = {
      [](void* self, wl_callback*, uint32_t) { static_cast<FrameRequests*>(self)->End(); }};
  awaited_ = wl_surface_frame(system.info.wl.surface);
  wl_callback_add_listener(awaited_, &kListener, this);
  since_ = Clock::now();
}

// A desktop that is only busy asks sooner.
bool FrameRequests::HaveStopped() const { return awaited_ && Clock::now() - since_ > std::chrono::seconds(2); }

void FrameRequests::End() {
  if (awaited_) wl_callback_destroy(awaited_);
  awaited_ = nullptr;
}

}  // namespace lumo
