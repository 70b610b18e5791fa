#include "leftovers.h"

#include "engine/player/census.h"
#include "framework/ui/audio/pooled_voice.h"

namespace lumo {

static const SceneObject* HolderOf(const Ref<Object>& object) {
  auto* component = dynamic_cast<const Component*>(object.Get());
  return component ? component->object : dynamic_cast<const SceneObject*>(object.Get());
}

static std::string PathOf(const SceneObject& object) {
  Ref<Transform> parent = object.transform->Parent();
  return parent ? PathOf(*parent->object) + "/" + object.name : object.name;
}

std::string Describe(const Ref<Object>& object) {
  if (!object) return "no object";
  const TypeInfo* type = TypeInfo::Of(*object);
  const SceneObject* holder = HolderOf(object);
  return (type ? type->name + " " : "") + "\"" + (holder ? PathOf(*holder) : object->Name()) + "\"";
}

static bool IsOfLobby(const SceneObject* object) { return object && object->scene() == Scenes::Find("GridLobby"); }

// The pool of voices grows to as many as ever sounded at once.
static bool IsVoice(const SceneObject& object) { return static_cast<bool>(object.Get<PooledVoice>()); }

template <class Visit>
static void ForEachActivity(Visit visit) {
  for (auto& tween : RunningTweens()) visit("tween", tween);
  for (auto& routine : RunningRoutines()) visit("routine", routine);
  for (auto& call : WaitingCalls()) visit("timer", call);
}

// Those that code made. The pixels of a file leave the card with the game, whoever still names its picture.
static std::multiset<std::string> MadeTextures() {
  std::multiset<std::string> names;
  std::vector<const Asset*> assets = LoadedAssets();
  for (const Asset* drawnInto : RenderTextures()) assets.push_back(drawnInto);
  for (const Asset* asset : assets) {
    auto* texture = dynamic_cast<const Texture*>(asset);
    if (!texture || (!asset->name.empty() && Assets::FileExists(asset->name))) continue;
    names.insert("\"" + asset->name + "\" of " + std::to_string(texture->width) + "x" +
                 std::to_string(texture->height));
  }
  return names;
}

Leftovers::Leftovers() : textures_(MadeTextures()), screen_(Screen::Size()) {
  for (Scene* scene : Scenes::Loaded()) scenes_.insert(scene->name);
  for (auto& transform : FindAll<Transform>(true)) objects_.insert(PathOf(*transform->object));
  ForEachActivity([&](const char* kind, const Activity& activity) { activities_.emplace(kind, activity.id); });
}

// A service or pop-up that is made on first use stays for the run: once, and unseen.
static bool IsMadeOnFirstUse(const SceneObject& object, size_t count) {
  if (count > 1) return false;
  bool outlivesScenes = !Scenes::Find(object.scene()->name);
  if (outlivesScenes) return !object.IsActiveInHierarchy() || !object.GetInChildren<Renderer>();
  bool doesSomething =
      std::ranges::any_of(object.Components(), [](auto& part) { return !part.template As<Transform>(); });
  return doesSomething && !object.GetInChildren<Renderer>(true) && !object.GetInChildren<Collider>(true);
}

void Leftovers::FindObjects(std::vector<std::string>& found) const {
  std::multiset<std::string> seen;
  std::function<void(const SceneObject&)> look = [&](const SceneObject& object) {
    if (IsVoice(object)) return;
    std::string path = PathOf(object);
    seen.insert(path);
    if (seen.count(path) <= objects_.count(path)) {
      for (int i = 0; i < object.transform->ChildCount(); ++i) look(*object.transform->Child(i)->object);
    } else if (!IsMadeOnFirstUse(object, seen.count(path))) {
      found.push_back("object \"" + path + "\" (what code makes without a parent belongs to no game)");
    }
  };
  for (SceneObject* root : RootsNewestFirst()) look(*root);
}

void Leftovers::FindActivities(std::vector<std::string>& found) const {
  ForEachActivity([&](const std::string& kind, const Activity& activity) {
    if (activities_.contains({kind, activity.id}) || IsOfLobby(HolderOf(activity.owner))) return;
    found.push_back(kind + " of " + Describe(activity.owner));
  });
}

void Leftovers::FindTextures(std::vector<std::string>& found) const {
  std::multiset<std::string> now = MadeTextures();
  for (auto& name : now)
    if (now.count(name) > textures_.count(name)) found.push_back("texture " + name + ", made by code");
}

std::vector<std::string> Leftovers::Find() const {
  std::vector<std::string> found;
  for (Scene* scene : Scenes::Loaded())
    if (!scenes_.contains(scene->name)) found.push_back("scene \"" + scene->name + "\"");
  if (found.empty()) FindObjects(found);
  FindActivities(found);
  FindTextures(found);
  if (Time::Scale() != 1) found.push_back("the time scale " + std::to_string(Time::Scale()));
  if (Screen::Size() != screen_) found.push_back("the screen's orientation");
  return found;
}

}  // namespace lumo
