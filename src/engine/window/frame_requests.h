#pragma once

#include <chrono>

struct SDL_Window;
struct wl_callback;

namespace lumo {

// On Wayland nobody tells a window that it is minimised. The desktop only stops asking for its next frame.
class FrameRequests {
 public:
  void Await(SDL_Window* window);  // before a frame is shown
  bool HaveStopped() const;
  void End();  // while there is a window

 private:
  wl_callback* awaited_ = nullptr;
  std::chrono::steady_clock::time_point since_;
};

}  // namespace lumo
