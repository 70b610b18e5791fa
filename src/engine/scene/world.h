#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/scenes.h"

namespace lumo {

// Keeps all scenes, wakes and updates what is in them, and frees what was destroyed. Only the engine sees it.
class World {
 public:
  static World& Get();

  // The frame's phases.
  void FinishSceneOperations();
  bool IsSceneOpening() const;
  void RunFirstFrames();
  void RunUpdates();
  void RunLateUpdates();
  void FreeDestroyed();
  void TellPaused(bool paused);
  void TellFocused(bool focused);
  void End();
  void ForgetFiles();  // scenes and templates are looked for and read again

  SceneOperation Load(std::string_view name, bool alone);
  SceneOperation Unload(std::string_view name);
  Scene* FindScene(std::string_view name);
  Scene* KeptScene() { return &kept_; }
  Scene* TemplateScene() { return &templates_; }

  SceneObject* NewObject(std::string name, bool isRect);
  void CopyState(const SceneObject& from, SceneObject& to);          // its own flags and pose
  void Place(SceneObject* object, Transform* parent, Scene* scene);  // links it; wakes nothing
  void Wake(const std::vector<SceneObject*>& roots);                 // after a load or copy is complete
  void SetActive(SceneObject* object, bool active);
  void ActivityMayHaveChanged(SceneObject* object);  // after a change of parent
  void Added(Component* component);
  void SetEnabled(Component* component, bool enabled);
  void Destroy(SceneObject* object);
  void Destroy(Component* component);
  void KeepTemplate(Scene* scene, SceneObject* object) { scene->templates_.push_back(object); }
  void MoveToScene(SceneObject* root, Scene* scene);

  Scene* active = nullptr;
  std::vector<std::unique_ptr<Scene>> scenes;  // oldest first
  std::unordered_map<std::string, Ref<SceneObject>> templateFiles;

 private:
  World() { templates_.asleep_ = true; }

  // Components that want one of the per-frame calls, by order number, then age.
  struct CallList {
    std::vector<Component*> components, added;
    void Merge();
    void DropDestroyed();
    template <class Call>
    void Run(Call call);
  };
  struct PendingScene {
    std::string name;
    bool alone = false, unload = false;
    bool dropped = false;  // unloaded before it was loaded
    std::shared_ptr<SceneOperation::State> state;
    std::unique_ptr<Scene> scene;  // read, and asleep until its pictures are there
  };

  static bool IsPlaceAwake(const SceneObject* object);
  void Activate(const std::vector<SceneObject*>& objects);
  void Deactivate(const std::vector<SceneObject*>& objects);
  void Start(Component* component);
  void Stop(Component* component);
  static bool RunsBefore(const Component* a, const Component* b);
  static bool IsHeld(const SceneObject* object);
  void DestroyAll(const std::vector<SceneObject*>& roots);
  void DestroyContent(Scene* scene);
  void Unlink(SceneObject* object);
  bool IsReady(PendingScene& pending);
  void Read(PendingScene& pending);
  void Open(PendingScene& pending);
  void Discard(std::unique_ptr<Scene> scene);
  void UnloadNow(Scene* scene);

  CallList updates_, lateUpdates_, appCalls_;
  std::vector<Component*> waitingForStart_;
  std::vector<SceneObject*> destroyedObjects_;
  std::vector<std::pair<std::unique_ptr<Component>, MemoryHold>> destroyedComponents_;
  std::vector<std::unique_ptr<Scene>> endedScenes_;  // what is left of their objects may still ask for them
  std::vector<PendingScene> pending_;
  Scene kept_, templates_;
  uint64_t nextSerial_ = 1;
};

// Reads objects from content into a scene that has not woken yet.
std::vector<SceneObject*> ReadSceneFile(const std::string& path, Scene* scene);
SceneObject* ReadTemplateFile(const std::string& name);
std::vector<std::function<void()>>& StartHooks();
std::string SceneFilePath(std::string_view name);  // with the spelling of the file; empty when there is none
void ForgetSceneFiles();
bool AreSameScene(std::string_view a, std::string_view b);  // by their names, whatever their case

std::string Described(const Component& component);  // for the log: its class and its object

// Routines and timed calls.
void ResumeRoutines();
void ResumeEndOfFrameRoutines();
void StopRoutinesOf(Component* component);
void DropCallsOf(Component* component);
void EndRoutines();

// Clocks.
void StartClock(bool stepped);
void AdvanceClock(double seconds);

}  // namespace lumo
