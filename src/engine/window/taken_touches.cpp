#include "engine/window/taken_touches.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <wayland-client.h>

#include <string_view>
#include <utility>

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
        if (std::string_view(interface) != wl_seat_interface.name) return;
        static_cast<TakenTouches*>(self)->Watch(
            static_cast<wl_seat*>(wl_registry_bind(registry, name, &wl_seat_interface, 1)));
      },
      [](void*, wl_registry*, uint32_t) {}};
  wl_registry_add_listener(registry_, &kListener, this);
}

void TakenTouches::Watch(wl_seat* seat) {
  static constexpr wl_seat_listener kListener = {[](void* self, wl_seat* from, uint32_t abilities) {
                                                   static_cast<TakenTouches*>(self)->SetTouch(
                                                       from, abilities & WL_SEAT_CAPABILITY_TOUCH);
                                                 },
                                                 nullptr};
  touches_[seat] = nullptr;
  wl_seat_add_listener(seat, &kListener, this);
}

static void TellTaken() {
  SDL_Event taken{.type = SDL_USEREVENT};  // behind what the fingers did before
  SDL_PushEvent(&taken);
}

void TakenTouches::SetTouch(wl_seat* seat, bool isThere) {
  static constexpr wl_touch_listener kListener = {
      [](void*, wl_touch*, uint32_t, uint32_t, wl_surface*, int32_t, wl_fixed_t, wl_fixed_t) {},
      [](void*, wl_touch*, uint32_t, uint32_t, int32_t) {},
      [](void*, wl_touch*, uint32_t, int32_t, wl_fixed_t, wl_fixed_t) {},
      [](void*, wl_touch*) {},
      [](void*, wl_touch*) { TellTaken(); },
      nullptr,  // of later versions
      nullptr};
  wl_touch*& touch = touches_[seat];
  if (isThere == (touch != nullptr)) return;
  if (isThere) {
    touch = wl_seat_get_touch(seat);
    wl_touch_add_listener(touch, &kListener, nullptr);
  } else {  // unplugged: no finger on it lifts any more
    wl_touch_destroy(std::exchange(touch, nullptr));
    TellTaken();
  }
}

TakenTouches::~TakenTouches() {
  for (auto [seat, touch] : touches_) {
    if (touch) wl_touch_destroy(touch);
    wl_seat_destroy(seat);
  }
  wl_registry_destroy(registry_);
}

}  // namespace lumo
