#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>

struct SDL_Window;

namespace lumo {

// Hands pictures to the graphics card beside the frames: a large texture's memory alone may take longer than a frame
// has.
class LoadingContext {
 public:
  LoadingContext();  // beside the present one, which it shares its textures with
  ~LoadingContext();
  LoadingContext(const LoadingContext&) = delete;
  LoadingContext& operator=(const LoadingContext&) = delete;

  // For workers: returns when it is done. False where only the main thread can do it, as on a phone with one window.
  static bool Run(std::function<void()> work);

 private:
  void Serve();

  // One thread keeps it, for whoever takes it up talks to the display, which may be gone.
  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  std::deque<std::packaged_task<void()>> work_;
  std::condition_variable wake_;
  bool ending_ = false;
  std::thread thread_;
};

}  // namespace lumo
