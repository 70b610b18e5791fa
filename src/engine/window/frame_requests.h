#pragma once

#include <chrono>
#include <memory>

struct SDL_Window;

namespace lumo {

// A desktop asks for a window's next picture at each refresh of its monitor, as long as somebody sees the window.
class FrameRequests {
 public:
  static std::unique_ptr<FrameRequests> For(SDL_Window* window);  // none where nobody asks
  virtual ~FrameRequests() = default;
  void Renew();                              // before a picture is shown: asks for the next request
  virtual bool Await(int refreshesASecond);  // until it comes; false where none does
  // On Wayland nobody tells a window that it is minimised. The desktop only stops asking.
  virtual bool HaveStopped() const { return false; }

 protected:
  virtual void Ask() = 0;
  virtual void Read() = 0;  // calls Come when it has come
  virtual int Source() const = 0;
  void Come() { isAsked_ = false, hasCome_ = true; }
  void Forget() { isAsked_ = false; }
  bool IsLate(std::chrono::milliseconds limit) const;

 private:
  bool isAsked_ = false, hasCome_ = false;
  std::chrono::steady_clock::time_point askedAt_;
};

}  // namespace lumo
