#include "engine/app.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <csignal>
#include <cstdlib>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/assets/content_files.h"
#include "engine/core/callback.h"
#include "engine/core/per_run.h"
#include "engine/core/random.h"
#include "engine/device/notifications.h"
#include "engine/device/single_copy.h"
#include "engine/phases.h"
#include "engine/player/looking.h"
#include "engine/reload.h"
#include "engine/scene/world.h"
#include "engine/storage/preferences.h"
#include "engine/storage/save_on_worker.h"
#include "engine/time/time.h"
#include "engine/window/frame_pace.h"
#include "engine/window/window.h"

namespace lumo {

namespace {

// Made and dropped by the main thread: what it holds counts its references in plain integers. Others only pass it on.
struct Task {
  std::function<void()> work, done;
};
using TaskPtr = std::unique_ptr<Task>;

// Runs work beside the main thread and hands its results back at the start of a frame.
class Workers {
 public:
  void Start(int count) {
    for (int i = 0; i < count; ++i) threads_.emplace_back([this] { Work(); });
  }
  // Finishes what is to be saved, and drops the rest: nobody waits for that any more.
  void End() {
    {
      std::lock_guard lock(mutex_);
      ending_ = true;
    }
    wake_.notify_all();
    for (auto& thread : threads_) thread.join();
    threads_.clear();
    work_.clear();
    results_.clear();
    ending_ = false;
  }
  // For an end amid a frame, when a worker may wait for ever for a driver: this thread does what none has begun.
  void FinishSaves() {
    std::unique_lock lock(mutex_);
    while (!saves_.empty()) DoNext(saves_, lock);
    saved_.wait(lock, [this] { return savesUnderWay_ == 0; });
  }
  void Add(TaskPtr task, bool isSave) {
    if (threads_.empty()) {  // stepped: nothing may depend on how fast a worker is
      DoWithinFrame([&] { Guarded(task->work); });
      return AddResult(std::move(task));
    }
    std::lock_guard lock(mutex_);
    (isSave ? saves_ : work_).push_back(std::move(task));
    wake_.notify_one();
  }
  void AddResult(TaskPtr task) {
    std::lock_guard lock(resultMutex_);
    results_.push_back(std::move(task));
  }
  void DoWithinFrame(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    secondsWhenStepped += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  }
  void TakeResults() {
    std::deque<TaskPtr> results;
    {
      std::lock_guard lock(resultMutex_);
      results.swap(results_);
    }
    for (auto& task : results)
      if (task->done) Guarded(task->done);
  }

  double secondsWhenStepped = 0;

 private:
  void Work() {
    std::unique_lock lock(mutex_);
    while (true) {
      wake_.wait(lock, [this] { return ending_ || !saves_.empty() || !work_.empty(); });
      if (saves_.empty() && ending_) return;
      DoNext(saves_.empty() ? work_ : saves_, lock);
    }
  }
  void DoNext(std::deque<TaskPtr>& tasks, std::unique_lock<std::mutex>& lock) {
    const bool isSave = &tasks == &saves_;
    TaskPtr task = std::move(tasks.front());
    tasks.pop_front();
    savesUnderWay_ += isSave;
    lock.unlock();
    Guarded(task->work);
    AddResult(std::move(task));
    lock.lock();
    savesUnderWay_ -= isSave;
    if (isSave) saved_.notify_all();
  }

  std::vector<std::thread> threads_;
  std::mutex mutex_, resultMutex_;
  std::condition_variable wake_, saved_;
  std::deque<TaskPtr> saves_, work_, results_;
  int savesUnderWay_ = 0;
  bool ending_ = false;
};

// Left alone, the C library learns from the first decoded picture to keep blocks of that size, for each thread apart.
void ReturnLargeBlocksWhenFreed() {
#ifdef __GLIBC__
  mallopt(M_MMAP_THRESHOLD, 96 << 10);  // the software driver takes and frees dozens of 65 KB in each frame
  mallopt(M_TRIM_THRESHOLD, 16 << 20);  // and those stay
  mallopt(M_ARENA_MAX, 1);
#endif
}

Workers& TheWorkers() {
  static Workers workers;
  return workers;
}

struct Running {
  AppOptions options;
  bool started = false, paused = false, focused = true;
};
PerRun<Running> app;
std::atomic<bool> isQuitting = false;  // a signal may set it

}  // namespace

void EndAtOnce() {
  if (!app.started) return;
  Preferences::Save();
  TheWorkers().FinishSaves();
  _exit(EXIT_FAILURE);
}

App::App(const AppOptions& options) {
  ReturnLargeBlocksWhenFreed();
  app.options = options;
  isQuitting = false;
  uint64_t clockSeed = static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count());
  Random::SetRunSeed(options.seed || options.stepped ? options.seed : clockSeed);
  StartClock(options.stepped);
  if (!options.stepped) TheWorkers().Start(3);
  StartAssets(options);
  StartStorage(options);
  StartDevice(options);
  StartDrawing(options);
  StartAudio(options);
  app.started = true;
  // A library may call exit(). After them, so that it is called before they tidy up.
  [[maybe_unused]] static const int isRegistered = std::atexit(EndAtOnce);
  for (auto& hook : StartHooks()) Guarded(hook);
}

App::~App() {
  app.paused = true;
  World::Get().TellPaused(true);  // even if it was: what it kept for its return is now for the next start
  Preferences::Save();
  World::Get().End();
  StopTweens();
  StopAssets();
  StopAudio();
  StopDrawing();
  StopNetwork();
  TheWorkers().End();
  StopStorage();
  ResetPerRun();
}

void App::Step(double seconds) {
  World& world = World::Get();
  PollWindow();
  AdvanceClock(seconds);
  FixTouches(world.IsSceneOpening());
  TheWorkers().TakeResults();
  if (!world.IsSceneOpening()) ReceiveOpenings();  // at the start nobody hears them yet
  RemindWhenDue();
  world.FinishSceneOperations();
  world.RunFirstFrames();
  SendPointerEvents();
  world.RunUpdates();
  UpdateTweens();
  ResumeRoutines();
  world.RunLateUpdates();
  UpdateAnimators();
  UpdateParticles();
  UpdateLayout();
  UpdateAudio(Time::UnscaledDelta());
  DrawFrame();
  ResumeEndOfFrameRoutines();
  world.FreeDestroyed();
  FreeRenderTextures();
  UpdateStorage();
}

// Minimised, it rests like an app that has left a phone's screen. Opened from elsewhere, it comes back.
static void RestWhilePaused() {
  while (app.paused && !isQuitting) {
    AwaitWindow();
    PollWindow();
    ReceiveOpenings();
  }
}

static double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void App::Run() {
  // The terminal closes. The window library takes the other ways to ask for an end.
  if (std::signal(SIGHUP, [](int) { Quit(); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  FramePace pace(Now());
  while (!ShouldQuit()) {
    const int refreshes = pace.IsTooSlow(Now()) ? 0 : AwaitRefresh();
    const NextFrameTimes next = refreshes ? pace.AfterRefresh(Now(), refreshes) : pace.WithoutRefresh(Now());
    std::this_thread::sleep_for(std::chrono::duration<double>(next.wait));
    Step(next.length);
    if (!app.paused) continue;
    RestWhilePaused();
    pace = FramePace(Now());
  }
}

bool App::ShouldQuit() const { return isQuitting; }

void App::SetPaused(bool paused) {
  if (app.paused == paused) return;
  app.paused = paused;
  if (paused) CancelAllTouches();
  World::Get().TellPaused(paused);
  PauseAudio(paused);
  if (paused) Preferences::Save();
}

void App::SetFocused(bool focused) {
  if (app.focused == focused) return;
  app.focused = focused;
  if (!focused) CancelAllTouches();
  World::Get().TellFocused(focused);
  if (!focused) Preferences::Save();
}

bool App::SavePicture(const std::string& file) { return SaveScreen(file); }

void App::Quit() { isQuitting = true; }

void ReloadContent() {
  ForgetContentFiles();
  FindContentFolders(App::Options().contentFolder);
  ReloadPictures();
  ReloadSounds();
  ReloadTexts();
  World::Get().ForgetFiles();
  ReloadDataAssets();
}

void AwaitWithinFrame(const std::function<void()>& wait) { TheWorkers().DoWithinFrame(wait); }
double SecondsOfWorkers() { return TheWorkers().secondsWhenStepped; }

const AppOptions& App::Options() { return app.options; }
void App::OnMainThread(std::function<void()> call) {
  TheWorkers().AddResult(std::make_unique<Task>(Task{{}, std::move(call)}));
}
void App::OnWorker(std::function<void()> work, std::function<void()> done) {
  TheWorkers().Add(std::make_unique<Task>(Task{std::move(work), std::move(done)}), false);
}
void SaveOnWorker(std::function<void()> save, std::function<void()> done) {
  TheWorkers().Add(std::make_unique<Task>(Task{std::move(save), std::move(done)}), true);
}

}  // namespace lumo
