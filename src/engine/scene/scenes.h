#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/callback.h"
#include "engine/scene/scene_object.h"

namespace lumo {

// A load or unload under way. Wait for it with co_await, or give it a callback.
class SceneOperation {
 public:
  struct State {
    bool done = false;
    bool succeeded = false;
    std::vector<Callback<bool>> onDone;
  };
  SceneOperation() = default;
  explicit SceneOperation(std::shared_ptr<State> state) : state_(std::move(state)) {}

  bool IsDone() const { return !state_ || state_->done; }
  bool Succeeded() const { return state_ && state_->succeeded; }
  // Runs once, with whether it succeeded; at once when it is over already.
  void OnDone(Callback<bool> callback);
  bool KeepWaiting() const { return !IsDone(); }

 private:
  std::shared_ptr<State> state_;
};

class Scene {
 public:
  std::string name;
  int view = 0;  // see engine/draw/scene_pictures.h
  std::vector<Ref<SceneObject>> Roots() const;

 private:
  friend class World;
  friend class Scenes;
  friend class Transform;
  friend std::vector<SceneObject*> RootsNewestFirst();
  std::vector<SceneObject*> roots_;
  std::vector<Ref<SceneObject>> templates_;  // its own, gone with it
  bool asleep_ = false;  // nothing in it wakes: templates never do, and a scene not before all of it is there
  bool ending_ = false;  // counts as not loaded
};

// Scenes by name; case does not matter. All loaded scenes share one world.
class Scenes {
 public:
  static SceneOperation Load(std::string_view name);       // beside those that are there
  static SceneOperation LoadAlone(std::string_view name);  // in place of all others
  static SceneOperation Unload(std::string_view name);     // counts as not loaded from this call on; ends a load, too
  static bool IsLoaded(std::string_view name);
  static bool Exists(std::string_view name);  // in the content
  static Scene* Find(std::string_view name);
  static std::vector<Scene*> Loaded();  // oldest first
  static Scene* Active();               // where new objects go
  static void SetActive(Scene* scene);

  // Runs after preferences and assets are ready and before the first scene, in order of registration.
  static bool AddStartHook(std::function<void()> hook);
};

// The object described in content/templates/<name>.json, to be copied; it never wakes itself. None when missing.
Ref<SceneObject> FindTemplate(std::string_view name);

}  // namespace lumo
