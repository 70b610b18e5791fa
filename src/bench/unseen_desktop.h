#pragma once

#include <sys/types.h>

#include <string>

namespace lumo {

// A display that nobody sees, and a sound card that nobody hears. What starts from now on finds them.
class UnseenDesktop {
 public:
  UnseenDesktop();  // throws when Xvfb doesn't start
  ~UnseenDesktop() { End(); }
  UnseenDesktop(const UnseenDesktop&) = delete;
  UnseenDesktop& operator=(const UnseenDesktop&) = delete;
  void End();  // somebody logs out

 private:
  pid_t server_ = 0;
};

// On it a Wayland desktop, whose monitor takes 60 pictures a second.
class UnseenMonitor {
 public:
  UnseenMonitor();  // throws when weston doesn't start
  ~UnseenMonitor() { End(); }
  UnseenMonitor(const UnseenMonitor&) = delete;
  UnseenMonitor& operator=(const UnseenMonitor&) = delete;

 private:
  void End();

  UnseenDesktop desktop_;
  std::string folder_;
  pid_t server_ = 0, other_ = 0;  // a program that always moves: without one, the monitor would wait for the app
};

}  // namespace lumo
