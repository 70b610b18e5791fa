#pragma once

#include <functional>
#include <string>

namespace lumo {

struct AppOptions {
  std::string contentFolder;  // with scenes, data and texts; found by itself when empty
  std::string dataFolder;     // persistent; a test gets an empty one of its own
  int width = 1280, height = 720;
  bool headless = false;  // no window
  bool draws = true;      // off: logic only, as tests run it
  uint64_t seed = 0;      // 0: taken from the clock, which only the windowed app does
  bool stepped = false;   // every clock moves with the steps, loads and file work are waited for
};

// The whole app, one frame at a time.
class App {
 public:
  explicit App(const AppOptions& options);  // start hooks have run when it returns
  ~App();                                   // pauses it, saves preferences, ends all scenes
  void Step(double seconds = 1.0 / 60);
  void Run();  // until the window closes
  bool ShouldQuit() const;
  static void SetPaused(bool paused);  // as when the child leaves the app
  static void SetFocused(bool focused);
  bool SavePicture(const std::string& file);  // what the child sees now, as PNG

  static void Quit();
  static const AppOptions& Options();
  // Hands a result of a worker thread to the main one; runs at the start of a frame.
  static void OnMainThread(std::function<void()> call);
  // Work for a worker thread; `done` runs on the main one. When stepped, the next frame waits for it.
  static void OnWorker(std::function<void()> work, std::function<void()> done);
};

// A stepped run waits for a thread that otherwise works beside the frames: SecondsOfWorkers counts it.
void AwaitWithinFrame(const std::function<void()>& wait);

// For what ends the process amid its own work. Components aren't told, for some would draw, and the libraries don't get
// to tidy up, for that may last for ever.
void EndAtOnce();

}  // namespace lumo
