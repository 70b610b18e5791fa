#include "engine/scene/world.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/draw/scene_pictures.h"
#include "engine/tween/tween_state.h"
#include "engine/ui/ui.h"

namespace lumo {

World& World::Get() {
  static World world;
  return world;
}

std::string Described(const Component& component) {
  const TypeInfo* type = TypeInfo::Of(component);
  return (type ? type->name : "a component") + " on \"" + component.Name() + "\"";
}

// An exception ends only this call, and the log tells whose it was.
template <class F>
static void GuardedIn(const Component& component, F&& call) {
  try {
    call();
  } catch (...) {
    LogCurrentException(Described(component).c_str());
  }
}

// ---- objects

SceneObject* World::NewObject(std::string name, bool isRect) {
  auto* object = new SceneObject();
  object->name = std::move(name);
  std::unique_ptr<Transform> transform;
  if (isRect) {
    transform = std::make_unique<RectTransform>();
  } else {
    transform = std::make_unique<Transform>();
  }
  object->transform = transform.get();
  object->Attach(std::move(transform), 0, 0);
  return object;
}

void World::CopyState(const SceneObject& from, SceneObject& to) {
  to.tag = from.tag;
  to.layer = from.layer;
  to.active_ = from.active_;
  to.transform->localPosition_ = from.transform->localPosition_;
  to.transform->localRotation_ = from.transform->localRotation_;
  to.transform->localScale_ = from.transform->localScale_;
}

void World::Unlink(SceneObject* object) {
  if (Transform* parent = object->transform->parent_) {
    std::erase(parent->children_, object->transform);
  } else if (object->scene_) {
    std::erase(object->scene_->roots_, object);
  }
}

void World::Place(SceneObject* object, Transform* parent, Scene* scene) {
  Unlink(object);
  object->transform->parent_ = parent;
  if (parent) {
    parent->children_.push_back(object->transform);
    scene = parent->object->scene_;
  } else if (scene) {
    scene->roots_.push_back(object);
  }
  if (object->scene_ != scene)
    object->VisitChildren(true, [scene](const SceneObject& each) {
      const_cast<SceneObject&>(each).scene_ = scene;
      return true;
    });
  object->transform->MarkMoved();
  object->transform->ParentChanged();
}

void World::MoveToScene(SceneObject* root, Scene* scene) {
  if (root->scene_ != scene && !root->dying_) Place(root, nullptr, scene);
}

// ---- waking, showing and hiding

void World::Activate(const std::vector<SceneObject*>& objects) {
  // All that became active is known before the first call, so that one's wake can find the others and can't
  // keep them from waking.
  std::vector<Ref<Component>> components;
  auto isEarlier = [](int order, const Ref<Component>& other) { return order < other.Raw()->order_; };
  for (SceneObject* object : objects) object->activeInHierarchy_ = true;
  for (SceneObject* object : objects)
    for (auto& component : object->components_) {
      auto place = std::upper_bound(components.begin(), components.end(), component->order_, isEarlier);
      components.insert(place, component.get());
    }
  for (auto& component : components)
    if (component) Start(component.Get());
}

// The object and those below it that are to be shown or hidden with it: all with the state that now ends.
static void CollectToSwitch(SceneObject* object, bool active, std::vector<SceneObject*>& found) {
  if (!object->IsActive() || object->IsActiveInHierarchy() != active) return;
  found.push_back(object);
  for (auto& child : object->transform->Children()) CollectToSwitch(child->object, active, found);
}

// Whether an object that is active by itself is shown where it is.
bool World::IsPlaceAwake(const SceneObject* object) {
  Transform* parent = object->transform->parent_;
  return parent ? parent->object->activeInHierarchy_ : object->scene_ && !object->scene_->asleep_;
}

void World::Wake(const std::vector<SceneObject*>& roots) {
  std::vector<SceneObject*> objects;
  for (SceneObject* root : roots)
    if (IsPlaceAwake(root)) CollectToSwitch(root, false, objects);
  Activate(objects);
}

void World::Start(Component* component) {
  if (component->dying_) return;
  if (!component->woken_) {
    component->woken_ = true;
    if (component->calls_ & kCallsUpdate) updates_.added.push_back(component);
    if (component->calls_ & kCallsLateUpdate) lateUpdates_.added.push_back(component);
    if (component->calls_ & (kCallsAppPause | kCallsAppFocus)) appCalls_.added.push_back(component);
    GuardedIn(*component, [&] { component->OnWake(); });
  }
  if (component->running_ || component->dying_ || !component->IsActiveAndEnabled()) return;
  component->running_ = true;
  if (!component->started_ && !component->waitsForStart_) {
    component->waitsForStart_ = true;
    waitingForStart_.push_back(component);
  }
  GuardedIn(*component, [&] { component->OnEnable(); });
}

void World::Stop(Component* component) {
  if (!component->running_) return;
  component->running_ = false;
  GuardedIn(*component, [&] { component->OnDisable(); });
}

void World::Deactivate(const std::vector<SceneObject*>& objects) {
  std::vector<Ref<Component>> components;
  for (SceneObject* object : objects) {
    object->activeInHierarchy_ = false;
    for (auto& component : object->components_) components.push_back(component.get());
  }
  for (auto& component : components) {
    if (!component || component->object->activeInHierarchy_) continue;  // shown again by one of these calls
    Stop(component.Get());
    StopRoutinesOf(component.Raw());
  }
}

void World::SetActive(SceneObject* object, bool active) {
  if (object->active_ == active || object->IsDestroyed()) return;
  if (active) {
    object->active_ = true;
    return Wake({object});
  }
  std::vector<SceneObject*> objects;
  CollectToSwitch(object, true, objects);
  object->active_ = false;
  Deactivate(objects);
}

void World::ActivityMayHaveChanged(SceneObject* object) {
  if (IsPlaceAwake(object)) return Wake({object});
  std::vector<SceneObject*> objects;
  CollectToSwitch(object, true, objects);
  Deactivate(objects);
}

void World::Added(Component* component) {
  component->serial_ = nextSerial_++;
  if (component->object->activeInHierarchy_) Start(component);
}

void World::SetEnabled(Component* component, bool enabled) {
  if (component->enabled_ == enabled) return;
  component->enabled_ = enabled;
  if (!enabled) return Stop(component);
  if (component->object->activeInHierarchy_) Start(component);
}

// ---- the frame's calls

bool World::RunsBefore(const Component* a, const Component* b) {
  return a->order_ != b->order_ ? a->order_ < b->order_ : a->serial_ < b->serial_;
}

void World::CallList::Merge() {
  if (added.empty()) return;
  components.insert(components.end(), added.begin(), added.end());
  added.clear();
  if (!std::is_sorted(components.begin(), components.end(), RunsBefore))
    std::sort(components.begin(), components.end(), RunsBefore);
}

void World::CallList::DropDestroyed() {
  auto isDestroyed = [](const Component* component) { return component->IsDestroyed(); };
  std::erase_if(components, isDestroyed);
  std::erase_if(added, isDestroyed);
}

template <class Call>
void World::CallList::Run(Call call) {
  Merge();
  for (size_t i = 0; i < components.size(); ++i) {  // a pause may bring a loss of focus, and so a run within this one
    Component* component = components[i];
    if (component->running_ && component->started_) GuardedIn(*component, [&] { call(component); });
  }
}

void World::RunFirstFrames() {
  // What first frames create has its own first frame now, too.
  for (int round = 0; round < 100 && !waitingForStart_.empty(); ++round) {
    std::vector<Component*> due = std::exchange(waitingForStart_, {});
    std::sort(due.begin(), due.end(), RunsBefore);
    std::vector<Ref<Component>> living(due.begin(), due.end());
    for (auto& component : living) {
      if (!component) continue;
      component->waitsForStart_ = false;
      if (!component->running_ || component->started_) continue;
      component->started_ = true;
      GuardedIn(*component, [&] { component->OnFirstFrame(); });
    }
  }
}

void World::RunUpdates() {
  updates_.Run([](Component* component) { component->OnUpdate(); });
}
void World::RunLateUpdates() {
  lateUpdates_.Run([](Component* component) { component->OnLateUpdate(); });
}
void World::TellPaused(bool paused) {
  appCalls_.Run([paused](Component* component) { component->OnAppPause(paused); });
}
void World::TellFocused(bool focused) {
  appCalls_.Run([focused](Component* component) { component->OnAppFocus(focused); });
}

// ---- destroying

static std::vector<SceneObject*> Subtree(const SceneObject* root) {
  std::vector<SceneObject*> objects;
  root->VisitChildren(true, [&](const SceneObject& object) {
    objects.push_back(const_cast<SceneObject*>(&object));
    return true;
  });
  return objects;
}

static void EndAllOf(Component* component) {
  StopRoutinesOf(component);
  DropCallsOf(component);
  EndTweensOf(component);
}

void World::Destroy(SceneObject* object) {
  if (!object->dying_) DestroyAll({object});
}

void World::DestroyAll(const std::vector<SceneObject*>& roots) {
  // Everything can be read until all have had their last calls. What these add goes, too.
  for (int round = 0; round < 100; ++round) {
    std::vector<Component*> components;
    for (SceneObject* root : roots)
      for (SceneObject* each : Subtree(root)) {
        each->dying_ = true;
        for (auto& component : each->components_)
          if (!std::exchange(component->dying_, true)) components.push_back(component.get());
      }
    if (components.empty()) break;
    for (Component* component : components) Stop(component);
    for (Component* component : components)
      if (component->woken_) GuardedIn(*component, [&] { component->OnDestroy(); });
  }

  for (SceneObject* root : std::vector(roots)) {
    if (root->IsDestroyed()) continue;  // one of these calls destroyed its parent or scene
    Unlink(root);
    for (SceneObject* each : Subtree(root)) {
      for (auto& component : each->components_) {
        EndAllOf(component.get());
        component->MarkDestroyed();
      }
      EndTweensOf(each);
      each->activeInHierarchy_ = false;
      each->MarkDestroyed();
    }
    destroyedObjects_.push_back(root);
  }
}

void World::Destroy(Component* component) {
  SceneObject* object = component->object;
  if (object->dying_ || component == component->transform || std::exchange(component->dying_, true)) return;
  Stop(component);
  if (component->woken_) GuardedIn(*component, [&] { component->OnDestroy(); });
  if (component->IsDestroyed()) return;  // its own last call destroyed the whole object
  EndAllOf(component);
  component->MarkDestroyed();
  auto owned = std::find_if(object->components_.begin(), object->components_.end(),
                            [&](auto& each) { return each.get() == component; });
  destroyedComponents_.emplace_back(std::move(*owned), MemoryHold(object));
  object->components_.erase(owned);
}

// Some routine still runs in it: all of it stays readable.
bool World::IsHeld(const SceneObject* object) {
  return !object->VisitChildren(true, [&](const SceneObject& each) {
    if (each.Handle()->holds > 0) return false;
    return std::ranges::all_of(each.components_, [](auto& component) { return component->Handle()->holds == 0; });
  });
}

void World::FreeDestroyed() {
  if (destroyedComponents_.empty() && destroyedObjects_.empty()) return;
  for (CallList* list : {&updates_, &lateUpdates_, &appCalls_}) list->DropDestroyed();
  std::erase_if(waitingForStart_, [](const Component* component) { return component->IsDestroyed(); });
  std::erase_if(destroyedComponents_, [](auto& entry) { return entry.first->Handle()->holds == 0; });
  for (SceneObject* object : destroyedObjects_) {
    object->transform->World();  // keeps its place, though the parent may go
    object->transform->parent_ = nullptr;
  }
  for (SceneObject* object : std::exchange(destroyedObjects_, {}))
    if (IsHeld(object)) {
      destroyedObjects_.push_back(object);
    } else {
      delete object;
    }
  if (destroyedObjects_.empty()) endedScenes_.clear();
}

// ---- scenes

Scene* World::FindScene(std::string_view name) {
  for (auto& scene : scenes)
    if (!scene->ending_ && AreSameScene(scene->name, name)) return scene.get();
  return nullptr;
}

SceneOperation World::Load(std::string_view name, bool alone) {
  auto state = std::make_shared<SceneOperation::State>();
  pending_.push_back({.name = std::string(name), .alone = alone, .state = state});
  return SceneOperation(state);
}

SceneOperation World::Unload(std::string_view name) {
  auto state = std::make_shared<SceneOperation::State>();
  Scene* scene = FindScene(name);
  auto load = std::ranges::find_if(
      pending_, [&](auto& each) { return !each.unload && !each.dropped && AreSameScene(each.name, name); });
  state->succeeded = scene || load != pending_.end();
  if (scene) {
    UnloadNow(scene);
  } else if (load != pending_.end()) {
    load->dropped = true;
  } else {
    Log::Warning("scene \"" + std::string(name) + "\" is not loaded");
  }
  pending_.push_back({.name = std::string(name), .unload = true, .state = state});
  return SceneOperation(state);
}

void World::DestroyContent(Scene* scene) {
  DestroyAll(scene->roots_);
  for (auto& unused : scene->templates_) lumo::Destroy(unused);
}

void World::UnloadNow(Scene* scene) {
  if (std::exchange(scene->ending_, true)) return;  // asked again by what it holds
  DestroyContent(scene);
  auto place = std::ranges::find(scenes, scene, &std::unique_ptr<Scene>::get);
  endedScenes_.push_back(std::move(*place));
  scenes.erase(place);
  if (active == scene) active = scenes.empty() ? nullptr : scenes.front().get();
  EndView(*scene);
}

void World::Discard(std::unique_ptr<Scene> scene) {
  DestroyContent(scene.get());
  EndView(*scene);
  endedScenes_.push_back(std::move(scene));
}

void World::Read(PendingScene& pending) {
  const std::string path = SceneFilePath(pending.name);
  if (path.empty()) return Log::Error("there is no scene \"" + pending.name + "\"");
  auto scene = std::make_unique<Scene>();
  scene->asleep_ = true;
  scene->view = BeginView();
  try {
    ReadSceneFile(path, scene.get());
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return Discard(std::move(scene));
  }
  for (SceneObject* root : scene->roots_) WantPicturesBelow(*root);
  pending.scene = std::move(scene);
}

// The scenes before it go on while the pictures of the new one are read.
bool World::IsReady(PendingScene& pending) {
  if (pending.unload || pending.dropped) return true;
  if (!pending.scene) Read(pending);
  return ArePicturesThere();
}

void World::Open(PendingScene& pending) {
  Scene* opened = pending.scene.get();
  // A template's children are older than what is added to it; among those of one load, parents come first.
  const std::vector<SceneObject*> roots = opened->roots_;
  for (SceneObject* root : roots)
    for (SceneObject* each : Subtree(root))
      for (auto& component : each->components_) component->serial_ = nextSerial_++;
  if (pending.alone)
    while (!scenes.empty()) UnloadNow(scenes.front().get());
  scenes.push_back(std::move(pending.scene));
  if (!active) active = opened;
  pending.state->succeeded = true;
  opened->asleep_ = false;
  Wake(roots);
}

bool World::IsSceneOpening() const {
  return std::ranges::any_of(pending_, [](auto& each) { return !each.unload && !each.dropped; });
}

void World::FinishSceneOperations() {
  for (size_t due = pending_.size(); due > 0 && !pending_.empty(); --due) {
    if (!IsReady(pending_.front())) return;
    PendingScene operation = std::move(pending_.front());
    pending_.erase(pending_.begin());
    if (operation.scene) operation.dropped ? Discard(std::move(operation.scene)) : Open(operation);
    operation.state->done = true;
    auto callbacks = std::exchange(operation.state->onDone, {});
    for (auto& callback : callbacks) Guarded([&] { callback(operation.state->succeeded); });
  }
}

// Whoever holds a template's object keeps it as it was.
void World::ForgetFiles() {
  templateFiles.clear();
  ForgetSceneFiles();
}

void World::End() {
  while (!scenes.empty()) UnloadNow(scenes.back().get());
  for (PendingScene& pending : std::exchange(pending_, {}))
    if (pending.scene) Discard(std::move(pending.scene));
  for (Scene* scene : {&kept_, &templates_}) DestroyContent(scene);
  EndRoutines();
  ForgetFiles();
  FreeDestroyed();
}

}  // namespace lumo
