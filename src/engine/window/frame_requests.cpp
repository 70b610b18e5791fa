#include "engine/window/frame_requests.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <poll.h>
#include <wayland-client.h>
#include <xcb/present.h>

#include <cstdlib>
#include <utility>

#include "engine/window/frame_pace.h"

namespace lumo {

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

void FrameRequests::Renew() {
  hasCome_ = false;  // nobody waited for the last one
  if (std::exchange(isAsked_, true)) return;
  askedAt_ = Clock::now();
  Ask();
}

bool FrameRequests::IsLate(milliseconds limit) const { return isAsked_ && Clock::now() - askedAt_ > limit; }

bool FrameRequests::Await(int) {
  constexpr milliseconds kSlowestMonitor{50};
  while (true) {
    Read();
    if (std::exchange(hasCome_, false)) return true;
    if (!isAsked_ || IsLate(kSlowestMonitor)) return false;
    const auto left = std::chrono::ceil<milliseconds>(askedAt_ + kSlowestMonitor - Clock::now());
    pollfd source{Source(), POLLIN, 0};
    poll(&source, 1, static_cast<int>(left.count()));
  }
}

namespace {

class WaylandRequests : public FrameRequests {
 public:
  WaylandRequests(wl_display* desktop, wl_surface* window) : desktop_(desktop), window_(window) {}
  ~WaylandRequests() override {
    if (awaited_) wl_callback_destroy(awaited_);
  }
  // A desktop that is only busy asks sooner.
  bool HaveStopped() const override { return IsLate(std::chrono::seconds(2)); }

 private:
  void Ask() override {
    static constexpr wl_callback_listener kListener = {[](void* self, wl_callback* awaited, uint32_t) {
      wl_callback_destroy(awaited);
      static_cast<WaylandRequests*>(self)->awaited_ = nullptr;
      static_cast<WaylandRequests*>(self)->Come();
    }};
    awaited_ = wl_surface_frame(window_);
    wl_callback_add_listener(awaited_, &kListener, this);
  }
  void Read() override { SDL_PumpEvents(); }
  int Source() const override { return wl_display_get_fd(desktop_); }

  wl_display* desktop_;
  wl_surface* window_;
  wl_callback* awaited_ = nullptr;
};

// On a connection of its own: the window library reads the other one.
class XRequests : public FrameRequests {
 public:
  explicit XRequests(xcb_window_t window) : desktop_(xcb_connect(nullptr, nullptr)), window_(window) {
    constexpr xcb_present_event_mask_t kNews = XCB_PRESENT_EVENT_MASK_COMPLETE_NOTIFY;
    if (!IsThere()) return;
    asked_ = xcb_generate_id(desktop_);  // no other program's requests have such numbers
    xcb_present_select_input(desktop_, asked_, window_, kNews);
  }
  ~XRequests() override { xcb_disconnect(desktop_); }
  bool IsThere() const {
    if (xcb_connection_has_error(desktop_)) return false;
    const xcb_query_extension_reply_t* present = xcb_get_extension_data(desktop_, &xcb_present_id);
    return present && present->present;
  }
  bool Await(int refreshesASecond) override {
    const double from = Now();
    if (!trust_.IsWorthWaiting(from)) return Read(), false;
    const bool hasCome = FrameRequests::Await(refreshesASecond);
    trust_.Waited(from, Now(), refreshesASecond);
    if (hasCome) {
      ofAFrame_ = RefreshesOfAFrame(1.0 / refreshesASecond);
      Renew();  // before the frame's work: asked amid a refresh, some drivers count it as over
    } else {
      Forget(), last_ = 0;  // it may have begun to count anew
    }
    return hasCome;
  }

 private:
  static double Now() { return std::chrono::duration<double>(Clock::now().time_since_epoch()).count(); }
  void Ask() override {
    xcb_present_notify_msc(desktop_, window_, ++asked_, last_ + ofAFrame_, 0, 0);  // at once, if it is over
    xcb_flush(desktop_);
  }
  // It also hears when drivers have shown a picture.
  void Read() override {
    while (xcb_generic_event_t* event = xcb_poll_for_event(desktop_)) {
      const auto* news = reinterpret_cast<const xcb_present_complete_notify_event_t*>(event);
      const bool isPresent = (event->response_type & 0x7f) == XCB_GE_GENERIC;
      if (isPresent && news->kind == XCB_PRESENT_COMPLETE_KIND_NOTIFY_MSC && news->serial == asked_)
        last_ = news->msc, Come();
      std::free(event);
    }
  }
  int Source() const override { return xcb_get_file_descriptor(desktop_); }

  xcb_connection_t* desktop_;
  xcb_window_t window_;
  uint32_t asked_ = 0;
  uint64_t last_ = 0;
  int ofAFrame_ = 1;  // refreshes: those between pass unseen
  RefreshTrust trust_;
};

}  // namespace

std::unique_ptr<FrameRequests> FrameRequests::For(SDL_Window* window) {
  SDL_SysWMinfo system;
  SDL_VERSION(&system.version);
  if (!SDL_GetWindowWMInfo(window, &system)) return nullptr;
  if (system.subsystem == SDL_SYSWM_WAYLAND)
    return std::make_unique<WaylandRequests>(system.info.wl.display, system.info.wl.surface);
  if (system.subsystem != SDL_SYSWM_X11) return nullptr;
  auto requests = std::make_unique<XRequests>(static_cast<xcb_window_t>(system.info.x11.window));
  return requests->IsThere() ? std::move(requests) : nullptr;
}

}  // namespace lumo
