/*
 * Makes, copies, finds and destroys the objects of the scenes, with World keeping the books. A new
 * object gets its parent and scene through Place and is handed to Wake last. A copy is first built
 * as a whole tree and filled with the original's values, then its root takes the same two steps.
 * Searches start from RootsNewestFirst and go down with VisitChildren, which ends as soon as its
 * visitor returns false.
 */
#include "engine/scene/scene_object.h"

#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/ui/ui.h"

namespace lumo {

REGISTER_TYPE(Component)

Ref<SceneObject> SceneObject::Create(std::string name, const Ref<Transform>& parent) {
  World& world = World::Get();
  SceneObject* object = world.NewObject(std::move(name), false);
  world.Place(object, parent.Get(), parent ? parent->object->scene_ : Scenes::Active());
  world.Wake({object});
  return object;
}

// Each child object deletes its own children in turn, so deleting one object frees its whole
// subtree. The transform can still be read here because components_ is destroyed only after this
// body has run.
SceneObject::~SceneObject() {
  for (Transform* child : transform->children_) delete child->object;
}

void SceneObject::SetActive(bool active) { World::Get().SetActive(this, active); }

// The back pointers are set before World hears of the component, since Component's own methods go
// through object and transform without a check. Moving the owner into components_ leaves raw
// valid.
void SceneObject::Attach(std::unique_ptr<Component> component, unsigned calls, int order) {
  Component* raw = component.get();
  raw->object = this;
  raw->transform = transform;
  raw->calls_ = calls;
  raw->order_ = order;
  components_.push_back(std::move(component));
  World::Get().Added(raw);
}

Ref<Component> SceneObject::Add(const TypeInfo& type) {
  // A type without a factory leaves this null, and the throw comes before the object has changed.
  std::unique_ptr<Component> component(type.create ? dynamic_cast<Component*>(type.create()) : nullptr);
  if (!component) throw DataError(type.name + " is no component that can be added");
  Component* raw = component.get();
  Attach(std::move(component), type.calls, type.order);
  return raw;
}

std::vector<Ref<Component>> SceneObject::Components() const {
  std::vector<Ref<Component>> found;
  for (auto& component : components_) found.push_back(component.get());
  return found;
}

const SceneObject* SceneObject::ParentObject() const {
  return transform->parent_ ? transform->parent_->object : nullptr;
}

// A false from the visitor passes up through all levels and ends the whole walk. A hidden child is
// skipped with everything below it, but the starting object is visited even when hidden, so
// callers must test that one themselves.
bool SceneObject::VisitChildren(bool hiddenToo, const std::function<bool(const SceneObject&)>& visit) const {
  if (!visit(*this)) return false;
  for (Transform* child : transform->children_) {
    if (!hiddenToo && !child->object->active_) continue;
    if (!child->object->VisitChildren(hiddenToo, visit)) return false;
  }
  return true;
}

void SceneObject::OutliveScene() {
  if (!dying_) World::Get().MoveToScene(transform->Root()->object, World::Get().KeptScene());
}

const std::string& Component::Name() const { return object->name; }
bool Component::IsActiveAndEnabled() const { return enabled_ && object->IsActiveInHierarchy(); }
void Component::SetEnabled(bool enabled) { World::Get().SetEnabled(this, enabled); }
Vec3 Component::Position() const { return transform->Position(); }
void Component::SetPosition(Vec3 world) { transform->SetPosition(world); }
void Component::SetPosition(Vec2 world) { transform->SetPosition(world); }
void Component::SetActive(bool active) { object->SetActive(active); }

namespace {

// References from the original's subtree to itself lead into the copy; all others stay.
class CopyMap : public CopyContext {
 public:
  Object* Map(Object* original) const override {
    auto found = copies.find(original);
    return found == copies.end() ? original : found->second;
  }
  std::unordered_map<Object*, Object*> copies;
};

}  // namespace

// Works in two passes. CopyTree makes all objects and components and notes each pair in the map;
// only then are the fields copied. A component on the parent may refer to one on a child, and that
// reference can be redirected only once the child's copy exists.
class Copier {
 public:
  explicit Copier(SceneObject* original) {
    root = CopyTree(original, nullptr);
    root->name = original->name + "(Clone)";
    for (auto& [from, to, type] : components_) CopyRecord(type->fromObject(to), type->fromObject(from), *type, map_);
  }
  SceneObject* root = nullptr;

 private:
  struct Pair {
    Component* from;
    Component* to;
    const TypeInfo* type;
  };

  SceneObject* CopyTree(SceneObject* original, Transform* parent) {
    World& world = World::Get();
    SceneObject* copy = world.NewObject(original->name, dynamic_cast<RectTransform*>(original->transform) != nullptr);
    map_.copies[original] = copy;
    // The root comes without a parent and stays unplaced until PlaceCopy has the finished copy.
    if (parent) world.Place(copy, parent, nullptr);
    world.CopyState(*original, *copy);
    for (auto& component : original->Components()) {
      const TypeInfo* type = TypeInfo::Of(*component);
      if (!type)
        throw DataError("\"" + original->name + "\" can't be copied: the class of a component is not registered");
      // The copy already has a transform from NewObject, so the original's is paired with that one
      // instead of adding a second.
      Component* target = component == original->transform ? copy->transform : &*copy->Add(*type);
      map_.copies[&*component] = target;
      components_.push_back({&*component, target, type});
    }
    for (auto& child : original->transform->Children()) CopyTree(child->object, copy->transform);
    return copy;
  }

  CopyMap map_;
  std::vector<Pair> components_;
};

static Ref<SceneObject> PlaceCopy(const Ref<SceneObject>& original, const Ref<Transform>& parent,
                                  const Vec3* worldPosition) {
  World& world = World::Get();
  SceneObject* copy = Copier(&*original).root;
  world.Place(copy, parent.Get(), parent ? parent->object->scene() : Scenes::Active());
  // Needs the parent set by Place, because a world position is stored relative to it: below an
  // unturned, unscaled parent at x = 10, a world x of 12 becomes a local x of 2. It comes before
  // Wake so that waking code finds the object in its final place.
  if (worldPosition) copy->transform->SetPosition(*worldPosition);
  world.Wake({copy});
  return copy;
}

Ref<SceneObject> Copy(const Ref<SceneObject>& original, const Ref<Transform>& parent) {
  return PlaceCopy(original, parent, nullptr);
}

Ref<SceneObject> CopyAt(const Ref<SceneObject>& original, Vec3 worldPosition, const Ref<Transform>& parent) {
  return PlaceCopy(original, parent, &worldPosition);
}

void Destroy(const Ref<SceneObject>& object) {
  if (object) World::Get().Destroy(object.Get());
}

void Destroy(const Ref<Component>& component) {
  if (component) World::Get().Destroy(component.Get());
}

std::vector<SceneObject*> RootsNewestFirst() {
  World& world = World::Get();
  std::vector<SceneObject*> roots;
  // Counts down without letting the unsigned index pass zero. With scenes A and B loaded in that
  // order, B's roots come first, then A's, then those of the kept scene.
  for (size_t i = world.scenes.size(); i-- > 0;)
    roots.insert(roots.end(), world.scenes[i]->roots_.begin(), world.scenes[i]->roots_.end());
  for (auto& root : world.KeptScene()->Roots()) roots.push_back(&*root);
  return roots;
}

template <class Fits>
static Ref<SceneObject> FindWhere(Fits fits, bool hiddenToo) {
  Ref<SceneObject> found;
  for (SceneObject* root : RootsNewestFirst()) {
    // VisitChildren doesn't test the object it starts from, so hidden roots have to be left out
    // here.
    if (!hiddenToo && !root->IsActiveInHierarchy()) continue;
    root->VisitChildren(hiddenToo, [&](const SceneObject& object) {
      if (fits(object)) found = const_cast<SceneObject*>(&object);
      return !found;
    });
    if (found) break;
  }
  return found;
}

Ref<SceneObject> FindObject(std::string_view name, bool hiddenToo) {
  return FindWhere([name](const SceneObject& object) { return object.name == name; }, hiddenToo);
}

}  // namespace lumo
