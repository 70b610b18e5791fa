/*
 * Steps an App frame by frame and turns places of the world into touches on its Input. Press,
 * MoveTo and Release each hand over one change and then pass a frame, so the app has run with it
 * when they return; Tap and Drag are built from them. PlayWildly works in pixels and passes its
 * own frames, so several fingers can change within one.
 */
#include "engine/player/player.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/audio/audio.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/draw/camera.h"
#include "engine/draw/draw_list.h"
#include "engine/input/input.h"
#include "engine/phases.h"
#include "engine/query/collider.h"
#include "engine/scene/scenes.h"
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "engine/window/screen.h"

namespace lumo {

// mkdtemp writes the real name over the X's in place, so the pattern is the folder's path
// afterwards.
static std::string MakeFolder() {
  std::string pattern = (std::filesystem::temp_directory_path() / "lumo-XXXXXX").string();
  if (!mkdtemp(pattern.data())) throw std::runtime_error("no temporary folder can be made");
  return pattern;
}

AppOptions Player::Quiet() {
  AppOptions options;
  options.contentFolder = content;
  options.headless = true;
  options.draws = false;
  options.stepped = true;
  options.seed = 1;
  return options;
}

Player::Player(AppOptions options) {
  // dataFolder_ is set only for a folder made here. One that the caller names leaves it empty, and
  // the destructor then deletes nothing.
  if (options.dataFolder.empty()) options.dataFolder = dataFolder_ = MakeFolder();
  // Both listeners are set before the app is made, so what it logs or plays while starting is kept
  // too.
  Log::SetListener([this](LogLevel level, std::string_view text) {
    auto& lines = level == LogLevel::Error ? errors : level == LogLevel::Warning ? warnings : infos;
    lines.emplace_back(text);
  });
  Audio::SetListener([this](const std::string& name) { sounds.push_back(name); });
  app_ = std::make_unique<App>(options);
}

Player::~Player() {
  // The app ends first, while the listeners still hold. They point to this player, so they must be
  // gone before it is. The error code keeps a failed removal from throwing out of the destructor.
  app_.reset();
  Log::SetListener({});
  Audio::SetListener({});
  std::error_code error;
  if (!dataFolder_.empty()) std::filesystem::remove_all(dataFolder_, error);
}

void Player::PassFrame(double seconds) {
  // Taken before the step, so the step's own time counts: after 5 ms of work in a 16 ms frame, 11
  // ms are slept.
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  SkipDrawing(!drawsEveryFrame);
  app_->Step(seconds);
  SkipDrawing(false);
  if (!App::Options().stepped) std::this_thread::sleep_until(end);  // loads and servers go by the machine's clock
}

void Player::UseFinger(int finger, TouchPhase phase, Vec2 pixels) {
  if (phase == TouchPhase::Began) Input::Press(finger, pixels);
  if (phase == TouchPhase::Moved) Input::MoveTo(finger, pixels);
  if (phase == TouchPhase::Ended) Input::Release(finger);
  if (phase == TouchPhase::Cancelled) Input::Cancel(finger);
}

bool Player::SavePicture(const std::string& file) {
  // The frames before may have skipped drawing, so one is drawn now for the picture.
  if (!drawsEveryFrame) DrawFrame();
  return app_->SavePicture(file);
}

void Player::Step(int frames) {
  for (int i = 0; i < frames; ++i) PassFrame(kFrame);
}

// Rounded to whole frames: 0.4 seconds are 24, and less than half a frame passes none.
void Player::Wait(float seconds) { Step(static_cast<int>(std::lround(seconds / kFrame))); }

// The condition is asked before the first frame, so one that holds already costs no time.
bool Player::WaitUntil(const std::function<bool()>& condition, float atMostSeconds) {
  for (float waited = 0; waited <= atMostSeconds; waited += static_cast<float>(kFrame)) {
    if (condition()) return true;
    Step();
  }
  return condition();
}

bool Player::LoadScene(const std::string& name) {
  SceneOperation load = Scenes::Load(name);
  WaitUntil([&] { return load.IsDone(); });
  return load.Succeeded();
}

// Without a main camera the place is taken as pixels already.
static Vec2 ToPixels(Vec2 world) {
  Ref<Camera> camera = Camera::Main();
  return camera ? camera->WorldToScreen(world) : world;
}

void Player::Press(Vec2 world, int finger) {
  UseFinger(finger, TouchPhase::Began, ToPixels(world));
  Step();
}

void Player::MoveTo(Vec2 world, int finger) {
  UseFinger(finger, TouchPhase::Moved, ToPixels(world));
  Step();
}

void Player::Release(int finger) {
  UseFinger(finger, TouchPhase::Ended);
  Step();
}

void Player::Tap(Vec2 world, int finger) {
  Press(world, finger);
  Step(4);
  Release(finger);
}

void Player::Drag(Vec2 from, Vec2 to, float seconds, int finger) {
  Press(from, finger);
  // At 0.4 seconds these are 24 moves, a frame each. Even a drag of no length makes two, the first
  // of them halfway.
  int steps = std::max(2, static_cast<int>(seconds / kFrame));
  for (int i = 1; i <= steps; ++i) MoveTo(Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)), finger);
  Step(2);
  Release(finger);
}

bool Player::Heard(std::string_view sound) const { return std::ranges::find(sounds, sound) != sounds.end(); }

// In pixels.
static std::vector<Vec2> ThingsToTouch() {
  std::vector<Vec2> places;
  Ref<Camera> camera = Camera::Main();
  if (!camera) return places;
  auto add = [&](Rect bounds) {
    // In a view 10 units high, whatever is higher than 5 counts as background and is no target.
    bool isBackground = bounds.height > camera->View().height / 2;
    if (!isBackground && camera->View().Contains(bounds.Center()))
      places.push_back(camera->WorldToScreen(bounds.Center()));
  };
  for (size_t i = 0; i < Collider::Count(); ++i)
    if (Collider::At(i)->IsActiveAndEnabled()) add(Collider::At(i)->WorldBounds());
  for (size_t i = 0; i < Listed<Graphic>::Count(); ++i) {
    Graphic* graphic = Listed<Graphic>::At(i);
    if (graphic->IsActiveAndEnabled() && graphic->touchTarget) add(graphic->WorldBounds());
  }
  return places;
}

void Player::PlayWildly(float seconds, uint64_t seed) {
  RandomGenerator random(seed);
  struct Finger {
    bool down = false;
    Vec2 at, goal;
    int framesLeft = 0;
  };
  Finger fingers[3];
  auto anywhere = [&] {
    return Vec2{random.Range(0.0f, static_cast<float>(Screen::Width())),
                random.Range(0.0f, static_cast<float>(Screen::Height()))};
  };
  auto somewhere = [&] {
    std::vector<Vec2> places = random.Range(0, 2) == 0 ? ThingsToTouch() : std::vector<Vec2>();
    return places.empty() ? anywhere() : places[static_cast<size_t>(random.Range(0, static_cast<int>(places.size())))];
  };
  for (double end = Time::Real() + seconds; Time::Real() < end;) {
    for (int i = 0; i < 3; ++i) {
      Finger& finger = fingers[i];
      // While frames are left, a finger that is down glides a fifth of the remaining way in each,
      // and one that is up waits. At zero it changes between the two.
      if (finger.framesLeft-- > 0) {
        if (!finger.down) continue;
        finger.at = Lerp(finger.at, finger.goal, 0.2f);
        UseFinger(i, TouchPhase::Moved, finger.at);
        continue;
      }
      // The first finger gets shorter spans than the others, so it presses and lets go more often.
      finger.framesLeft = random.Range(1, i == 0 ? 20 : 60);
      if (std::exchange(finger.down, false)) {
        UseFinger(i, random.Range(0, 10) == 0 ? TouchPhase::Cancelled : TouchPhase::Ended);
        continue;
      }
      finger.at = somewhere();
      // One press in three has its own place as its goal: a hold instead of a drag.
      finger.goal = random.Range(0, 3) == 0 ? finger.at : somewhere();
      // A subclass can refuse a place. The finger then stays up for the span just drawn.
      finger.down = MayPressWildly(finger.at);
      if (finger.down) UseFinger(i, TouchPhase::Began, finger.at);
    }
    PassFrame(random.Range(0, 12) == 0 ? kLongFrame : kFrame);
  }
  // No finger stays down after the end, or the next press would meet a touch that is still held.
  for (int i = 0; i < 3; ++i)
    if (fingers[i].down) UseFinger(i, TouchPhase::Ended);
  Step(2);
}

}  // namespace lumo
