#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/transform.h"

namespace lumo {

class Scene;

// A thing in a scene: a name, a place and components.
class SceneObject : public Object {
 public:
  // Made by code: it belongs to the active scene, or to the parent's.
  static Ref<SceneObject> Create(std::string name, const Ref<Transform>& parent = nullptr);
  ~SceneObject() override;

  std::string name;
  const std::string& Name() const override { return name; }
  std::string tag;
  int layer = 0;  // 0 to 31
  Transform* transform = nullptr;

  bool IsActive() const { return active_; }  // by itself; a parent may still hide it
  bool IsActiveInHierarchy() const { return activeInHierarchy_; }
  void SetActive(bool active);

  // Usable in the next line; wakes inside the call when the object is active.
  template <class T>
  Ref<T> Add() {
    auto component = std::make_unique<T>();
    T* raw = component.get();
    Attach(std::move(component), CallsOf<T>(), T::kOrder);
    return raw;
  }
  Ref<Component> Add(const TypeInfo& type);

  // By class, base class or interface, in the order of the hierarchy. Children and parents include the object itself.
  template <class T>
  Ref<T> Get() const {
    for (auto& component : components_)
      if (T* found = Cast<T>(component.get())) return found;
    return nullptr;
  }
  template <class T>
  std::vector<Ref<T>> GetAll() const {
    std::vector<Ref<T>> found;
    for (auto& component : components_)
      if (T* match = Cast<T>(component.get())) found.push_back(match);
    return found;
  }
  template <class T>
  Ref<T> GetInChildren(bool hiddenToo = false) const {
    Ref<T> found;
    VisitChildren(hiddenToo, [&](const SceneObject& child) { return !(found = child.Get<T>()); });
    return found;
  }
  template <class T>
  std::vector<Ref<T>> GetAllInChildren(bool hiddenToo = false) const {
    std::vector<Ref<T>> found;
    VisitChildren(hiddenToo, [&](const SceneObject& child) {
      for (auto& component : child.components_)
        if (T* match = Cast<T>(component.get())) found.push_back(match);
      return true;
    });
    return found;
  }
  template <class T>
  Ref<T> GetInParents() const {
    for (const SceneObject* at = this; at; at = at->ParentObject())
      if (Ref<T> found = at->Get<T>()) return found;
    return nullptr;
  }
  std::vector<Ref<Component>> Components() const;

  Scene* scene() const { return scene_; }
  void OutliveScene();  // moves the whole root object out of its scene; it stays until destroyed

  // Depth first from this object on; stops when the visitor returns false. Hidden children are left out on request.
  bool VisitChildren(bool hiddenToo, const std::function<bool(const SceneObject&)>& visit) const;

 private:
  friend class Component;
  friend class Transform;
  friend class World;

  SceneObject() = default;
  template <class T>
  static T* Cast(Component* component) {
    if (component->IsDestroyed()) return nullptr;
    return dynamic_cast<T*>(component);
  }
  void Attach(std::unique_ptr<Component> component, unsigned calls, int order);
  const SceneObject* ParentObject() const;

  std::vector<std::unique_ptr<Component>> components_;
  Scene* scene_ = nullptr;
  bool active_ = true;
  bool activeInHierarchy_ = false;
  bool dying_ = false;  // its last calls run, or have run
};

// The whole subtree with its present values; references inside it point into the copy.
Ref<SceneObject> Copy(const Ref<SceneObject>& original, const Ref<Transform>& parent = nullptr);
Ref<SceneObject> CopyAt(const Ref<SceneObject>& original, Vec3 worldPosition, const Ref<Transform>& parent = nullptr);
template <class T>
Ref<T> Copy(const Ref<T>& original, const Ref<Transform>& parent = nullptr);
template <class T>
Ref<T> CopyAt(const Ref<T>& original, Vec3 worldPosition, const Ref<Transform>& parent = nullptr);

// Runs the disabled and destroyed calls at once; the memory goes at the end of the frame.
void Destroy(const Ref<SceneObject>& object);
void Destroy(const Ref<Component>& component);  // that component alone

// All scenes, newest load first. Hidden objects count on request.
template <class T>
Ref<T> FindFirst(bool hiddenToo = false);
template <class T>
std::vector<Ref<T>> FindAll(bool hiddenToo = false);
Ref<SceneObject> FindObject(std::string_view name, bool hiddenToo = false);

std::vector<SceneObject*> RootsNewestFirst();

template <class T>
Ref<T> Component::Get() const {
  return object->Get<T>();
}
template <class T>
Ref<T> Component::GetInChildren(bool hiddenToo) const {
  return object->GetInChildren<T>(hiddenToo);
}
template <class T>
std::vector<Ref<T>> Component::GetAllInChildren(bool hiddenToo) const {
  return object->GetAllInChildren<T>(hiddenToo);
}
template <class T>
Ref<T> Component::GetInParents() const {
  return object->GetInParents<T>();
}
template <class T>
Ref<T> Copy(const Ref<T>& original, const Ref<Transform>& parent) {
  return Copy(Ref<SceneObject>(original->object), parent)->template Get<T>();
}
template <class T>
Ref<T> CopyAt(const Ref<T>& original, Vec3 worldPosition, const Ref<Transform>& parent) {
  return CopyAt(Ref<SceneObject>(original->object), worldPosition, parent)->template Get<T>();
}
template <class T>
Ref<T> FindFirst(bool hiddenToo) {
  for (SceneObject* root : RootsNewestFirst()) {
    if (!hiddenToo && !root->IsActiveInHierarchy()) continue;
    if (Ref<T> found = root->GetInChildren<T>(hiddenToo)) return found;
  }
  return nullptr;
}
template <class T>
std::vector<Ref<T>> FindAll(bool hiddenToo) {
  std::vector<Ref<T>> found;
  for (SceneObject* root : RootsNewestFirst()) {
    if (!hiddenToo && !root->IsActiveInHierarchy()) continue;
    for (auto& match : root->GetAllInChildren<T>(hiddenToo)) found.push_back(match);
  }
  return found;
}

}  // namespace lumo
