#include "engine/window/display.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>
#include <vector>

#include "engine/core/log.h"
#include "engine/draw/picture.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/surface.h"
#include "engine/time/time.h"
#include "engine/window/lost_display.h"
#include "engine/window/screen.h"
#include "engine/window/window.h"

namespace lumo {

static Display* display = nullptr;
static std::string windowId;

static void Require(bool worked, const char* what) {
  if (!worked) throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

static bool IsOnWayland() { return std::string_view(SDL_GetCurrentVideoDriver()) == "wayland"; }

// Earlier, on Wayland, it would count as maximised but stay small.
static void MaximizeOnceSeen(SDL_Window* window) {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glClear(GL_COLOR_BUFFER_BIT);  // the software driver shows what was drawn at the present size only
  SDL_GL_SwapWindow(window);
  SDL_MaximizeWindow(window);
}

void SetWindowId(const std::string& id) { windowId = id; }

// Without a size it fills the desktop. When it is made smaller, all of it with its frame is still on the screen.
SDL_Window* Display::OpenWindow(int width, int height) const {
  Uint32 look = SDL_WINDOW_OPENGL;
  look |= isSeen_ ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
  if (width <= 0 || height <= 0) {
    SDL_Rect room{0, 0, 1280, 720};
    SDL_GetDisplayUsableBounds(0, &room);
    height = std::min(room.h, room.w * 9 / 16) * 7 / 8;
    width = height * 16 / 9;
    if (!IsOnWayland()) look |= SDL_WINDOW_MAXIMIZED;
  }
  return SDL_CreateWindow("Lumo", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, look);
}

Display::Display(const AppOptions& options) : isSeen_(!options.headless) {
  if (options.headless) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Ctrl-C ends a run that polls no window
  }
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a child's first tap counts, whatever window was in front
  if (!windowId.empty()) SDL_setenv("SDL_VIDEO_X11_WMCLASS", windowId.c_str(), 1);  // Wayland goes by it, too
  Require(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "there is no display");
  // Where none is found, the library may silently draw for nobody.
  if (isSeen_ && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
    throw std::runtime_error("there is no display");
  if (isSeen_) EndWithDisplay();
  IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP);

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the window only gets the finished picture
  window_ = OpenWindow(options.width, options.height);
  Require(window_, "no window can be opened");
  context_ = SDL_GL_CreateContext(window_);
  Require(context_, "OpenGL ES 3 is missing");
  // Where a driver can't wait for the monitor, its refreshes are made up.
  if (isSeen_ && (IsOnWayland() || SDL_GL_SetSwapInterval(1) == 0)) requests_ = FrameRequests::For(window_);
  SDL_GL_SetSwapInterval(swapInterval_);
  if (isSeen_ && options.width <= 0 && IsOnWayland()) MaximizeOnceSeen(window_);
  if (isSeen_) takenTouches_ = TakenTouches::For(window_);
  display = this;
  if (isSeen_) TellSize();
}

Display::~Display() {
  DropFrame();
  requests_ = nullptr;
  takenTouches_ = nullptr;
  display = nullptr;
  SDL_GL_DeleteContext(context_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Display* Display::Get() { return display; }

void Display::DropFrame() {
  for (unsigned* frame : {&frame_, &maskedFrame_, &edgesFrame_, &softEdgesFrame_})
    glDeleteFramebuffers(1, frame), *frame = 0;
  for (unsigned* buffer : {&colors_, &stencil_}) glDeleteRenderbuffers(1, buffer), *buffer = 0;
  glDeleteTextures(1, &edges_);
  edges_ = 0;
}

static void AddBuffer(unsigned& buffer, unsigned format, unsigned place, int width, int height) {
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorage(GL_RENDERBUFFER, format, width, height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
}

static constexpr int kEdge = 32, kEdgeLevels = 6;  // each edge is averaged over so many pixels, to a single one

static void AddLevel(unsigned& frame, unsigned texture, int level) {
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, level);
}

void Display::MakeFrame(int width, int height) {
  DropFrame();
  width_ = width;
  height_ = height;
  glGenFramebuffers(1, &frame_);
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  AddBuffer(colors_, GL_RGBA8, GL_COLOR_ATTACHMENT0, width, height);
  glGenFramebuffers(1, &maskedFrame_);
  glBindFramebuffer(GL_FRAMEBUFFER, maskedFrame_);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colors_);
  AddBuffer(stencil_, GL_STENCIL_INDEX8, GL_STENCIL_ATTACHMENT, width, height);
  glGenTextures(1, &edges_);
  glBindTexture(GL_TEXTURE_2D, edges_);
  glTexStorage2D(GL_TEXTURE_2D, kEdgeLevels, GL_RGBA8, kEdge, 2 * kEdge);
  AddLevel(edgesFrame_, edges_, 0);
  AddLevel(softEdgesFrame_, edges_, kEdgeLevels - 1);
}

void LetSoftwareDriverCatchUp() {
  const auto* driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  if (driver && std::string_view(driver).starts_with("llvmpipe")) glFinish();
}

void Display::BeginFrame(bool needsStencil) {
  if (width_ != Screen::Width() || height_ != Screen::Height()) MakeFrame(Screen::Width(), Screen::Height());
  if (needsStencil) maskedAt_ = Time::Frame();
  const bool isMasked = maskedAt_ == Time::Frame();  // from its first mask on: each change has its cost
  if (std::exchange(isMasked_, isMasked) != isMasked) LetSoftwareDriverCatchUp();
  glBindFramebuffer(GL_FRAMEBUFFER, isMasked ? maskedFrame_ : frame_);
  glViewport(0, 0, width_, height_);
}

void Display::EndFrame() {
  if (!isSeen_) return glFinish();  // so that a test that draws takes the time that drawing takes
  FillWindow(0);
  if (requests_) requests_->Renew();
  SDL_GL_SwapWindow(window_);
}

int Display::AwaitRefresh() {
  if (!requests_) return 0;
  constexpr int kUsual = 60;
  SDL_DisplayMode mode{};
  SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(window_), 0), &mode);
  const int told = mode.refresh_rate > 0 ? mode.refresh_rate : kUsual;
  const bool refreshes = requests_->Await(told);
  // X would show a picture amid a refresh otherwise. For a window that nobody sees, a swap might wait for a second.
  const int interval = refreshes && !IsOnWayland();
  if (std::exchange(swapInterval_, interval) != interval) SDL_GL_SetSwapInterval(interval);
  return refreshes ? told : 0;
}

static void Copy(const Rect& from, const Rect& to, unsigned filter = GL_NEAREST) {
  auto pixel = [](float place) { return static_cast<int>(place); };
  glBlitFramebuffer(pixel(from.x), pixel(from.y), pixel(from.Max().x), pixel(from.Max().y), pixel(to.x), pixel(to.y),
                    pixel(to.Max().x), pixel(to.Max().y), GL_COLOR_BUFFER_BIT, filter);
}

static Ref<RenderTexture> beside;

void ShowBeside(const Ref<RenderTexture>& scenery) { beside = scenery; }

void Display::FillWindow(unsigned target) const {
  const Rect picture{PictureInWindow().x, PictureInWindow().y, static_cast<float>(width_), static_cast<float>(height_)};
  if (picture.Size() != WindowSize()) FillBars(picture, target);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
  Copy({0, 0, picture.width, picture.height}, picture);
}

// Above and below the picture sky and meadow go on, in a single colour each, without what stands there. Beside it one
// runs into the other.
void Display::FillBars(const Rect& picture, unsigned target) const {
  const Vec2 window = WindowSize();
  if (beside && beside->surface->Frame() && beside->Size() == window) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, beside->surface->Frame());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    return Copy({0, 0, window.x, window.y}, {0, window.y, window.x, -window.y});
  }
  const float strip = std::ceil(picture.height / kEdge), top = picture.Max().y, right = picture.Max().x;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, edgesFrame_);
  Copy({0, 0, picture.width, strip}, {0, 0, kEdge, kEdge});
  Copy({0, picture.height - strip, picture.width, strip}, {0, kEdge, kEdge, kEdge});
  glBindTexture(GL_TEXTURE_2D, edges_);
  glGenerateMipmap(GL_TEXTURE_2D);

  glBindFramebuffer(GL_READ_FRAMEBUFFER, softEdgesFrame_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
  const Rect both{0, 0, 1, 2}, lower{0, 0, 1, 1}, upper{0, 1, 1, 1};
  Copy(both, {0, 0, picture.x, window.y}, GL_LINEAR);
  Copy(both, {right, 0, window.x - right, window.y}, GL_LINEAR);
  Copy(lower, {0, 0, window.x, picture.y});
  Copy(upper, {0, top, window.x, window.y - top});
}

// Drawn once more, for what a window has shown can't be read.
bool Display::Save(const std::string& file) const {
  if (!frame_) return false;
  const int width = static_cast<int>(WindowSize().x), height = static_cast<int>(WindowSize().y);
  unsigned window = 0, colors = 0;
  glGenFramebuffers(1, &window);
  glBindFramebuffer(GL_FRAMEBUFFER, window);
  AddBuffer(colors, GL_RGBA8, GL_COLOR_ATTACHMENT0, width, height);
  FillWindow(window);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, window);
  std::vector<uint8_t> seen(static_cast<size_t>(width * height) * 4);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, seen.data());
  // In a file the top row comes first.
  for (auto low = seen.begin(), high = seen.end(); low < (high -= width * 4); low += width * 4)
    std::swap_ranges(low, low + width * 4, high);
  glDeleteFramebuffers(1, &window);
  glDeleteRenderbuffers(1, &colors);
  std::ofstream out(file, std::ios::binary);
  out << Pixels::From(width, height, std::move(seen)).ToPng() << std::flush;
  if (!out) Log::Error("the picture " + file + " can't be written");
  return out.good();
}

void Display::Raise() {
  if (!isSeen_) return;
  if (IsMinimised()) SDL_ShowWindow(window_);  // to restore it would also end that it is maximised
  SDL_RaiseWindow(window_);
}

void Display::Dress(const std::string& title, const Pixels& icon) {
  SDL_SetWindowTitle(window_, title.c_str());
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(icon.bytes.get()), icon.width, icon.height, 32,
                                         static_cast<int>(icon.rowBytes), SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(window_, surface);
  SDL_FreeSurface(surface);
}

void Display::ToggleFullScreen() {
  const Uint32 look = SDL_GetWindowFlags(window_);
  const bool isFull = look & SDL_WINDOW_FULLSCREEN;
  if (!isFull) wasMaximised_ = look & SDL_WINDOW_MAXIMIZED;
  // On Wayland one that stayed maximised would come back too high by its title, for which some desktops end the app.
  if (!isFull && IsOnWayland()) SDL_RestoreWindow(window_);
  SDL_SetWindowFullscreen(window_, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
  if (!isFull || !wasMaximised_) return;
  IsOnWayland() ? MaximizeOnceSeen(window_) : SDL_MaximizeWindow(window_);
}

// One that was maximised may count as that alone, and only be hidden.
bool Display::IsMinimised() const {
  return (SDL_GetWindowFlags(window_) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) ||
         (requests_ && requests_->HaveStopped());
}

// Its middle stays, as far as the desktop has room there.
void Display::Resize(int width, int height) {
  if (!isSeen_ || SizeInPixels() == Vec2{static_cast<float>(width), static_cast<float>(height)}) return;
  const float points = PixelsPerPoint();
  const int newWidth = static_cast<int>(static_cast<float>(width) / points),
            newHeight = static_cast<int>(static_cast<float>(height) / points);
  int x = 0, y = 0, oldWidth = 0, oldHeight = 0;
  SDL_GetWindowPosition(window_, &x, &y);
  SDL_GetWindowSize(window_, &oldWidth, &oldHeight);
  SDL_SetWindowSize(window_, newWidth, newHeight);
  const SDL_Rect room = Room();
  x = std::min(x + (oldWidth - newWidth) / 2, room.x + room.w - newWidth);
  y = std::min(y + (oldHeight - newHeight) / 2, room.y + room.h - newHeight);
  SDL_SetWindowPosition(window_, std::max(x, room.x), std::max(y, room.y));
}

// What the desktop leaves to the inside of windows.
SDL_Rect Display::Room() const {
  SDL_Rect room{};
  SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window_), &room);
  int top = 0, left = 0, bottom = 0, right = 0;
  SDL_GetWindowBordersSize(window_, &top, &left, &bottom, &right);
  return {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
}

std::optional<Vec2> Display::SizeWhenTurned() const {
  constexpr Uint32 fixed = SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN | SDL_WINDOW_FULLSCREEN_DESKTOP;
  // A desktop on Wayland that lays out the windows itself doesn't tell, and would cut off what is too high.
  if (!isSeen_ || IsOnWayland() || (SDL_GetWindowFlags(window_) & fixed)) return std::nullopt;
  const SDL_Rect room = Room();
  const Vec2 turned{SizeInPixels().y, SizeInPixels().x},
      most = Vec2{static_cast<float>(room.w), static_cast<float>(room.h)} * PixelsPerPoint();
  const float share = std::min({1.0f, most.x / turned.x, most.y / turned.y});
  if (share <= 0) return std::nullopt;
  const Vec2 size = turned * share;
  // Upright, a low desktop leaves room beside it: as wide as games go, 3:4.
  return Vec2{std::clamp(size.y * 3 / 4, size.x, std::max(size.x, most.x)), size.y};
}

void Display::TellSize() const {
  const Vec2 size = SizeInPixels();
  Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
}

Vec2 Display::SizeInPixels() const {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

float Display::PixelsPerPoint() const {
  int width = 0, height = 0;
  SDL_GetWindowSize(window_, &width, &height);
  return width > 0 ? SizeInPixels().x / static_cast<float>(width) : 1;
}

}  // namespace lumo
