/*
 * Runs work for the graphics card on one thread that has a hidden window and a context of its own.
 * Run queues the work and blocks until Serve has finished it. A mutex guards the queue, the ending
 * flag and the pointer to the instance that serves.
 */
#include "engine/draw/loading_context.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

namespace lumo {

static std::mutex mutex;
static LoadingContext* loading = nullptr;

LoadingContext::LoadingContext() {
  SDL_Window* const seen = SDL_GL_GetCurrentWindow();
  const SDL_GLContext drawing = SDL_GL_GetCurrentContext();
  window_ = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  if (!window_) return;
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
  context_ = SDL_GL_CreateContext(window_);
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
  // Creating the context made it current here, so the former one is put back before the new thread
  // takes the new one.
  SDL_GL_MakeCurrent(seen, drawing);
  if (context_) thread_ = std::thread([this] { Serve(); });
}

LoadingContext::~LoadingContext() {
  {
    std::lock_guard lock(mutex);
    ending_ = true;
  }
  wake_.notify_one();
  if (thread_.joinable()) thread_.join();
  if (context_) SDL_GL_DeleteContext(context_);
  if (window_) SDL_DestroyWindow(window_);
}

void LoadingContext::Serve() {
  if (SDL_GL_MakeCurrent(window_, context_) != 0) return;
  std::unique_lock lock(mutex);
  for (loading = this; true;) {
    wake_.wait(lock, [this] { return ending_ || !work_.empty(); });
    // On ending, work still queued is done first, since its callers wait for it.
    if (work_.empty()) break;
    auto work = std::move(work_.front());
    work_.pop_front();
    lock.unlock();
    work();
    lock.lock();
  }
  // Still under the lock, so that Run can't queue work that nobody would take up.
  loading = nullptr;
  SDL_GL_MakeCurrent(window_, nullptr);
  SDL_TLSCleanup();  // it isn't one of the library's own threads
}

bool LoadingContext::Run(std::function<void()> work) {
  if (SDL_GL_GetCurrentContext()) return work(), glFinish(), true;  // the main thread, when the app is stepped
  std::future<void> end;
  {
    std::lock_guard lock(mutex);
    if (!loading) return false;
    // `work` is only referred to, which holds because Run waits for its end below.
    end = loading->work_.emplace_back([&work] { work(), glFinish(); }).get_future();  // then it may be drawn
    loading->wake_.notify_one();
  }
  end.get();
  return true;
}

}  // namespace lumo
