#include <X11/Xlib.h>
#include <gmock/gmock.h>

#include "bench/unseen_desktop.h"
#include "started_app.h"

// How a parent's desktop ends the app: by its window.

namespace lumo {

class WindowEnd : public testing::Test {
 protected:
  WindowEnd() {
    for (auto own : {"DBUS_SESSION_BUS_ADDRESS", "XDG_RUNTIME_DIR"}) unsetenv(own);  // that desktop isn't to be joined
  }

  TestFolder folder;
};

// As a window manager does when its X is clicked. There is no other app on this desktop.
static void CloseWindow() {
  ::Display* x = XOpenDisplay(nullptr);
  Window root, parent, *windows = nullptr;
  unsigned count = 0;
  XQueryTree(x, DefaultRootWindow(x), &root, &parent, &windows, &count);
  for (unsigned i = 0; i < count; ++i) {
    XWindowAttributes looks;
    if (!XGetWindowAttributes(x, windows[i], &looks) || looks.map_state != IsViewable) continue;
    XEvent close{};
    close.xclient = {.type = ClientMessage, .window = windows[i], .format = 32};
    close.xclient.message_type = XInternAtom(x, "WM_PROTOCOLS", False);
    close.xclient.data.l[0] = static_cast<long>(XInternAtom(x, "WM_DELETE_WINDOW", False));
    XSendEvent(x, windows[i], False, NoEventMask, &close);
  }
  XFree(windows);
  XCloseDisplay(x);
}

TEST_F(WindowEnd, ClosedItEndsAndKeepsItsSettings) {
  UnseenDesktop desktop;
  StartedApp app(folder, "--size 320x180 --verbose");
  ASSERT_TRUE(app.Says("Enable environment"));
  CloseWindow();
  EXPECT_EQ(app.ExitCode(), EXIT_SUCCESS) << app.Said();
  EXPECT_THAT(folder.Read("lumo/preferences.json"), testing::HasSubstr("\"Applicaton_Session_Count\": 0"));
}

// The desktop logs out, whatever the workers read just then.
TEST_F(WindowEnd, WithItsDisplayItSavesAndEnds) {
  std::fflush(nullptr);
  for (int frames : {1, 5, 20}) {
    const pid_t process = fork();
    if (process == 0) {
      UnseenDesktop desktop;
      AppOptions options = folder.Quiet();
      options.stepped = options.headless = false;
      options.draws = true;
      App app(options);
      for (auto& name : Assets::NamesWithLabel("animals", typeid(Sprite)))
        SceneObject::Create("Animal")->Add<SpriteRenderer>()->sprite = Assets::Find<Sprite>(name);
      for (int i = 0; i < frames; ++i) app.Step();
      Preferences::SetInt("frames", frames);
      Files::WriteLater("painting", std::to_string(frames), {});
      desktop.End();
      for (int i = 0; i < 600; ++i) app.Step();
      _exit(EXIT_SUCCESS);
    }
    int status = 0;
    waitpid(process, &status, 0);
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == EXIT_FAILURE) << status;
    EXPECT_THAT(folder.Read("data/preferences.json"), testing::HasSubstr("\"frames\": " + std::to_string(frames)));
    EXPECT_EQ(folder.Read("data/painting"), std::to_string(frames));
  }
}

}  // namespace lumo
