#include "engine/window/taken_touches.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <wayland-client.h>

#include <string_view>

namespace lumo {

std::unique_ptr<TakenTouches> TakenTouches::For(SDL_Window* window) {
  SDL_SysWMinfo system;
  SDL_VERSION(&system.version);
  if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_WAYLAND) return nullptr;
  return std::make_unique<TakenTouches>(system.info.wl.display);
}

TakenTouches::TakenTouches(wl_display* desktop) : registry_(wl_display_get_registry(desktop)) {
  static constexpr wl_registry_listener kListener = {
      [](void* self, wl_registry* registry, uint32_t name, const char* interface, uint32_t) {
        if (std::string_view(interface) != wl_seat_interface.name || static_cast<TakenTouches*>(self)->seat_) return;
        auto* seat = static_cast<wl_seat*>(wl_registry_bind(registry, name, &wl_seat_interface, 1));
        static_cast<TakenTouches*>(self)->Watch(seat);
      },
      [](void*, wl_registry*, uint32_t) {}};
  wl_registry_add_listener(registry_, &kListener, this);
}

void TakenTouches::Watch(wl_seat* seat) {
  static constexpr wl_touch_listener kTouch = {
      [](void*, wl_touch*, uint32_t, uint32_t, wl_surface*, int32_t, wl_fixed_t, wl_fixed_t) {},
      [](void*, wl_touch*, uint32_t, uint32_t, int32_t) {},
      [](void*, wl_touch*, uint32_t, int32_t, wl_fixed_t, wl_fixed_t) {},
      [](void*, wl_touch*) {},
      [](void*, wl_touch*) {
        SDL_Event taken{.type = SDL_USEREVENT};  // behind what the fingers did before
        SDL_PushEvent(&taken);
      },
      nullptr,  // of later versions
      nullptr};
  static constexpr wl_seat_listener kSeat = {[](void* self, wl_seat* from, uint32_t abilities) {
                                               wl_touch*& touch = static_cast<TakenTouches*>(self)->touch_;
                                               if (touch || !(abilities & WL_SEAT_CAPABILITY_TOUCH)) return;
                                               touch = wl_seat_get_touch(from);
                                               wl_touch_add_listener(touch, &kTouch, self);
                                             },
                                             nullptr};
  seat_ = seat;
  wl_seat_add_listener(seat, &kSeat, this);
}

TakenTouches::~TakenTouches() {
  if (touch_) wl_touch_destroy(touch_);
  if (seat_) wl_seat_destroy(seat_);
  wl_registry_destroy(registry_);
}

}  // namespace lumo
