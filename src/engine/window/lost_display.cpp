#include "engine/window/lost_display.h"

#include <X11/Xlib.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>

#include "engine/app.h"

namespace lumo {

// Left alone, a broken pipe may kill the app, or the X library calls exit(), and the driver tidies up under the workers
// before anything is saved.
void EndWithDisplay() {
  std::signal(SIGPIPE, [](int) {});  // unlike an ignored one, it isn't handed on to the programs that the app starts
  XSetIOErrorHandler([](::Display*) -> int {
    EndAtOnce();
    _exit(EXIT_FAILURE);  // the app had hardly begun
  });
}

}  // namespace lumo
