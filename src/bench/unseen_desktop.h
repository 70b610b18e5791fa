#pragma once

#include <sys/types.h>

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

}  // namespace lumo
