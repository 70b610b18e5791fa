#pragma once

#include <optional>
#include <string>

#include "engine/app.h"
#include "engine/core/math.h"
#include "engine/window/frame_requests.h"
#include "engine/window/taken_touches.h"

struct SDL_Rect;
struct SDL_Window;

namespace lumo {

struct Pixels;

// The window, or none that anyone sees, and the picture that frames are drawn into.
class Display {
 public:
  explicit Display(const AppOptions& options);  // throws std::runtime_error
  ~Display();
  Display(const Display&) = delete;
  Display& operator=(const Display&) = delete;
  static Display* Get();  // none while the app doesn't draw
  bool IsSeen() const { return isSeen_; }

  void BeginFrame(bool needsStencil = false);  // with the screen's present size
  void EndFrame();                             // shows it
  // Until the monitor takes the next one. Returns its refreshes a second, or 0 when nobody sees the window.
  int AwaitRefresh();
  bool Save(const std::string& file) const;

  void Raise();
  void Dress(const std::string& title, const Pixels& icon);
  void ToggleFullScreen();
  bool IsMinimised() const;
  void Resize(int width, int height);  // the window, in pixels
  // In pixels, and no larger than the desktop. None when the window keeps its size.
  std::optional<Vec2> SizeWhenTurned() const;
  Vec2 SizeInPixels() const;
  void TellSize() const;         // to the screen: the desktop may have given the window another one
  float PixelsPerPoint() const;  // the mouse counts in points

 private:
  void MakeFrame(int width, int height);
  void DropFrame();
  void FillWindow(unsigned target) const;
  void FillBars(const Rect& picture, unsigned target) const;
  SDL_Window* OpenWindow(int width, int height) const;
  SDL_Rect Room() const;

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  bool isSeen_ = false, wasMaximised_ = false;  // before it became full
  std::unique_ptr<FrameRequests> requests_;
  std::unique_ptr<TakenTouches> takenTouches_;
  int swapInterval_ = 0;
  unsigned frame_ = 0, colors_ = 0;
  bool isMasked_ = false;
  int64_t maskedAt_ = -1;                   // frame
  unsigned maskedFrame_ = 0, stencil_ = 0;  // with one, cards can't leave out what is hidden
  int width_ = 0, height_ = 0;
  unsigned edges_ = 0, edgesFrame_ = 0, softEdgesFrame_ = 0;  // the picture's lower and upper edge, for the bars
};

// For each target that is still being drawn it opens one more queue, which then keeps deleted textures for ever.
void LetSoftwareDriverCatchUp();

}  // namespace lumo
