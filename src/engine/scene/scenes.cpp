/*
 * Puts the scene functions, which mostly forward to World, in front of the loaded scenes, and
 * holds the start hooks. Templates are read on first request and then served from World's table by
 * name.
 */
#include "engine/scene/scenes.h"

#include "engine/draw/scene_pictures.h"
#include "engine/scene/world.h"

namespace lumo {

// An operation without state counts as done but not as succeeded, so its callback gets false at
// once.
void SceneOperation::OnDone(Callback<bool> callback) {
  if (IsDone()) return callback(Succeeded());
  state_->onDone.push_back(std::move(callback));
}

std::vector<Ref<SceneObject>> Scene::Roots() const { return {roots_.begin(), roots_.end()}; }

SceneOperation Scenes::Load(std::string_view name) { return World::Get().Load(name, false); }
SceneOperation Scenes::LoadAlone(std::string_view name) { return World::Get().Load(name, true); }
SceneOperation Scenes::Unload(std::string_view name) { return World::Get().Unload(name); }
bool Scenes::IsLoaded(std::string_view name) { return Find(name) != nullptr; }
bool Scenes::Exists(std::string_view name) { return !SceneFilePath(name).empty(); }
Scene* Scenes::Find(std::string_view name) { return World::Get().FindScene(name); }

std::vector<Scene*> Scenes::Loaded() {
  std::vector<Scene*> loaded;
  for (auto& scene : World::Get().scenes)
    if (!scene->ending_) loaded.push_back(scene.get());
  return loaded;
}

Scene* Scenes::Active() {
  World& world = World::Get();
  // With no active scene the kept one steps in, so Create and Copy still have a place for new
  // objects.
  return world.active ? world.active : world.KeptScene();
}

void Scenes::SetActive(Scene* scene) { World::Get().active = scene; }

bool Scenes::AddStartHook(std::function<void()> hook) {
  StartHooks().push_back(std::move(hook));
  return true;
}

std::vector<std::function<void()>>& StartHooks() {
  // Built on the first call, so hooks can be added from static initializers in any order.
  static std::vector<std::function<void()>> hooks;
  return hooks;
}

Ref<SceneObject> FindTemplate(std::string_view name) {
  World& world = World::Get();
  // The entry exists before the file is read. A template that asks for itself while being read
  // thus gets an empty reference instead of endless recursion, and one that gave no object is not
  // read again.
  auto [entry, isNew] = world.templateFiles.try_emplace(std::string(name));
  Ref<SceneObject>& object = entry->second;        // stays in place while templates within this one are read
  bool wasDestroyed = !object && object.Handle();  // by somebody who wanted its pictures freed
  if (object) WantPicturesBelow(*object);          // it was read for an earlier scene
  if (!isNew && !wasDestroyed) return object;
  // Drops the handle of the destroyed object, so that a nested request for the same name doesn't
  // start another read.
  object = nullptr;
  return object = ReadTemplateFile(std::string(name));
}

}  // namespace lumo
