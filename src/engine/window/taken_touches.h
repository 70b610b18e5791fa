#pragma once

#include <map>
#include <memory>

struct SDL_Window;
struct wl_display;
struct wl_registry;
struct wl_seat;
struct wl_touch;

namespace lumo {

// On Wayland the desktop takes touches away when it sees a gesture of its own, such as a swipe with three fingers. The
// window library passes that over, and they would stay down for ever. This puts an SDL_USEREVENT into its queue.
class TakenTouches {
 public:
  static std::unique_ptr<TakenTouches> For(SDL_Window* window);  // none on other desktops
  explicit TakenTouches(wl_display* desktop);
  ~TakenTouches();
  TakenTouches(const TakenTouches&) = delete;
  TakenTouches& operator=(const TakenTouches&) = delete;

 private:
  void Watch(wl_seat* seat);
  void SetTouch(wl_seat* seat, bool isThere);

  wl_registry* registry_;
  std::map<wl_seat*, wl_touch*> touches_;  // none for a seat without a touch screen
};

}  // namespace lumo
