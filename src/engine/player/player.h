#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

namespace lumo {

// Somebody at the app: lets game time pass, puts fingers on what is there, and remembers what was heard and logged.
// Tests, pictures and benchmarks all play through it.
class Player {
 public:
  explicit Player(AppOptions options = Quiet());
  virtual ~Player();

  static AppOptions Quiet();          // logic only, stepped, with an empty data folder of its own
  static inline std::string content;  // where Quiet finds scenes before those of the app; tests set it

  App& Running() { return *app_; }
  void Step(int frames = 1);
  void Wait(float seconds);
  bool WaitUntil(const std::function<bool()>& condition, float atMostSeconds = 30);
  bool LoadScene(const std::string& name);  // false when it can't be loaded

  bool drawsEveryFrame = true;  // off: an app that draws does so only for pictures, which is many times faster
  bool SavePicture(const std::string& file);

  // Fingers, at places of the world as the main camera shows it.
  void Press(Vec2 world, int finger = 0);
  void MoveTo(Vec2 world, int finger = 0);
  void Release(int finger = 0);
  void Tap(Vec2 world, int finger = 0);
  void Drag(Vec2 from, Vec2 to, float seconds = 0.4f, int finger = 0);
  template <class T>
  void Tap(const Ref<T>& target, int finger = 0) {
    Tap(Vec2(target->transform->Position()), finger);
  }
  template <class T, class U>
  void Drag(const Ref<T>& item, const Ref<U>& place, float seconds = 0.4f, int finger = 0) {
    Drag(Vec2(item->transform->Position()), Vec2(place->transform->Position()), seconds, finger);
  }

  std::vector<std::string> sounds;  // all that were asked for, in order
  std::vector<std::string> errors;  // lines logged as errors
  std::vector<std::string> warnings;
  std::vector<std::string> infos;
  bool Heard(std::string_view sound) const;

  // Taps, drags and holds at random with up to three fingers, now and then at something that can be touched. Some
  // touches are cancelled and some frames are long.
  void PlayWildly(float seconds, uint64_t seed = 1);

  static constexpr double kFrame = 1.0 / 60, kLongFrame = 0.1;  // seconds

  // All of the above comes down to these two.
  virtual void PassFrame(double seconds);
  virtual void UseFinger(int finger, TouchPhase phase, Vec2 pixels = {});

 protected:
  virtual bool MayPressWildly(Vec2 pixels) { return true; }

 private:
  std::string dataFolder_;
  std::unique_ptr<App> app_;
};

}  // namespace lumo
