#include <deque>
#include <set>

#include "engine/assets/assets.h"
#include "engine/assets/content_files.h"
#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/ui/ui.h"

// Reads scenes and templates:
//
//   { "templates": { "Box": {...} },
//     "objects": [
//       { "name": "Hat", "at": [1, 2], "angle": 10, "scale": 0.5, "active": false, "layer": 8, "tag": "Prize",
//         "SpriteRenderer": { "sprite": "hat", "order": 3 },      components, with the fields they name
//         "MiniGame": { "boxes": "Boxes/*", "_hand": "Hand" },    references by name: nearest first; "." is the object;
//                                                                 "Hat:SpriteRenderer" where more than one would fit
//         "children": [ ... ] },
//       { "name": "Boxes", "template": "Box",                     from "templates" or templates/Box.json
//         "with": { "Lid": { "SpriteRenderer": {...} } },         changes to what the template holds
//         "row": [2.5, 0], "each": [ {...}, {...} ] } ] }         one for each, side by side around "at"
//
// "count": 5 repeats without changes; "grid": {"columns": 3, "step": [2, 2]} makes rows. Copies are numbered: "Box 1",
// "Box 2". A "Parent/*" that finds nothing is a mistake. "@Box" in a field means the template itself, to be copied by
// code. A component whose class derives from one that the object's template has takes that one's place and its fields,
// under "with" too.

namespace lumo {

namespace {

constexpr int kMostCopies = 5000, kLastLayer = 31;
const std::set<std::string, std::less<>> kMakesMore = {"each", "count", "row", "grid"};

struct Grid {
  int columns = 1;
  Vec2 step;
  RECORD(columns, step)
};

int ReadWhole(const Data& data, int most, const ReadContext& context) {
  if (data.kind() != Data::Kind::Integer || data.AsInteger() < 0 || data.AsInteger() > most)
    context.Fail(data, "a whole number from 0 to " + std::to_string(most) + " is wanted");
  return static_cast<int>(data.AsInteger());
}

// A lone object in place of a list would be passed over.
const std::vector<Data>& ReadList(const Data& data, const ReadContext& context) {
  if (!data.IsList()) context.Fail(data, "a list is wanted");
  return data.Items();
}

class SceneReader : public ReadContext {
 public:
  SceneReader(std::string path, Scene* scene) : scene_(scene) { file = std::move(path); }

  std::vector<SceneObject*> ReadScene() {
    Data& root = Parse();
    if (!root.IsObject()) Fail(root, "{ \"objects\": [...] } is wanted");
    templates_ = root.Find("templates");
    for (auto& [key, value] : root.Members())
      if (key != "templates" && key != "objects") Fail(value, "a scene has no \"" + key + "\"");
    std::vector<SceneObject*> roots;
    if (const Data* objects = root.Find("objects"))
      for (auto& spec : ReadList(*objects, *this))
        for (SceneObject* object : ReadObjects(spec, nullptr)) roots.push_back(object);
    FinishFields();
    return roots;
  }

  SceneObject* ReadTemplate() {
    SceneObject* object = ReadObjects(Parse(), nullptr).at(0);
    FinishFields();
    return object;
  }

  void Fail(const Data& at, const std::string& why) const override {
    ReadContext::Fail(at, owner_ ? "\"" + owner_->name + "\": " + why : why);
  }
  Object* FindObject(const Data& data, const Wanted& wanted) override;
  std::vector<Object*> FindObjects(const Data& data, const Wanted& wanted) override;

 private:
  Object* FindComponent(const Data& data, size_t colon, const Wanted& wanted);
  struct Fields {
    SceneObject* owner;
    Component* component;
    const Data* data;
    std::string file;
  };

  Data& Parse() { return texts_.emplace_back(Data::Parse(Assets::ReadFile(file), file)); }
  const Data& FindTemplateData(const Data& name);
  bool HasRect(const Data& spec);
  std::vector<SceneObject*> ReadObjects(const Data& spec, Transform* parent);
  SceneObject* ReadObject(const Data& spec, Transform* parent);
  void Apply(const Data& spec, SceneObject* object);
  void Change(const Data& changes, SceneObject* object);
  void ApplyValue(const std::string& key, const Data& value, SceneObject* object);
  void ApplyComponent(const std::string& key, const Data& value, SceneObject* object);
  void MakeReplaceable(SceneObject& object);
  void ReplaceBase(Component& derived);
  void Repeat(const Data& spec, std::vector<SceneObject*>& objects);
  void FinishFields();
  Object* FindNearest(std::vector<Ref<SceneObject>> level, const Data& path, const Wanted& wanted);
  void AddFitting(SceneObject* start, std::string_view path, const Wanted& wanted, std::vector<Object*>& found);
  Object* Fitting(SceneObject* object, const Wanted& wanted);
  SceneObject* TemplateObject(const Data& name);

  Scene* scene_;
  const Data* templates_ = nullptr;
  SceneObject* owner_ = nullptr;
  std::deque<Data> texts_;
  std::deque<Fields> fields_;  // read once all objects exist, since they refer to each other
  std::map<std::string, std::pair<const Data*, std::string>> templateFiles_;
  std::vector<const Data*> openTemplates_;  // one within the other
  std::map<std::string, SceneObject*> templateObjects_;
  std::set<const Component*> fromTemplates_;
};

const Data& SceneReader::FindTemplateData(const Data& name) {
  if (const Data* own = templates_ ? templates_->Find(name.AsText()) : nullptr) return *own;
  auto known = templateFiles_.find(name.AsText());
  if (known == templateFiles_.end()) {
    std::string path = LocateInContent("templates/" + name.AsText() + ".json");
    if (path.empty()) Fail(name, "there is no template \"" + name.AsText() + "\"");
    Data& parsed = texts_.emplace_back(Data::Parse(Assets::ReadFile(path), path));
    known = templateFiles_.emplace(name.AsText(), std::pair(&parsed, path)).first;
  }
  return *known->second.first;
}

bool SceneReader::HasRect(const Data& spec) {
  constexpr int kMostBases = 100;  // more has only a template of itself, which Apply tells
  const Data* at = &spec;
  for (int i = 0; i < kMostBases; ++i) {
    if (at->Find("rect") || at->Find("Canvas")) return true;
    const Data* base = at->Find("template");
    if (!base) return false;
    at = &FindTemplateData(*base);
  }
  return false;
}

std::vector<SceneObject*> SceneReader::ReadObjects(const Data& spec, Transform* parent) {
  if (!spec.IsObject()) Fail(spec, "an object is wanted");
  const Data *each = spec.Find("each"), *number = spec.Find("count");
  size_t count = number ? static_cast<size_t>(ReadWhole(*number, kMostCopies, *this))
                 : each ? ReadList(*each, *this).size()
                        : 1;
  if (each && ReadList(*each, *this).size() != count) Fail(*each, "\"count\" tells another number");
  std::vector<SceneObject*> objects;
  for (size_t i = 0; i < count; ++i) {
    SceneObject* object = ReadObject(spec, parent);
    if (each || number) object->name += " " + std::to_string(i + 1);
    if (each) Change((*each)[i], object);
    objects.push_back(object);
  }
  if (count > 0 && (spec.Find("row") || spec.Find("grid"))) Repeat(spec, objects);
  return objects;
}

void SceneReader::Repeat(const Data& spec, std::vector<SceneObject*>& objects) {
  Grid grid;
  const Data* given = spec.Find("grid");
  given ? ValueCodec<Grid>::Read(grid, *given, *this) : ReadPlain(grid.step, spec["row"], *this);
  size_t columns = given ? static_cast<size_t>(std::max(1, grid.columns)) : objects.size();
  size_t rows = (objects.size() + columns - 1) / columns;
  for (size_t i = 0; i < objects.size(); ++i) {
    float column = static_cast<float>(i % columns) - static_cast<float>(columns - 1) / 2;
    float row = static_cast<float>(rows - 1) / 2 - static_cast<float>(i / columns);
    Vec2 offset = given ? grid.step * Vec2{column, row} : grid.step * column;
    Transform* transform = objects[i]->transform;
    transform->SetLocalPosition(transform->LocalPosition() + offset);
  }
}

SceneObject* SceneReader::ReadObject(const Data& spec, Transform* parent) {
  World& world = World::Get();
  const Data* name = spec.Find("name");
  const Data* base = spec.Find("template");
  std::string given = name ? name->AsText() : base ? base->AsText() : "Object";
  SceneObject* object = world.NewObject(given, HasRect(spec));
  world.Place(object, parent, scene_);
  Apply(spec, object);
  return object;
}

void SceneReader::Apply(const Data& spec, SceneObject* object) {
  SceneObject* outer = std::exchange(owner_, object);
  if (const Data* base = spec.Find("template")) {
    std::string name = object->name;
    const Data& templateData = FindTemplateData(*base);
    auto file = templateFiles_.find(base->AsText());
    std::string outerFile = this->file;
    if (std::ranges::count(openTemplates_, &templateData))
      Fail(*base, "template \"" + base->AsText() + "\" holds itself");
    openTemplates_.push_back(&templateData);
    if (file != templateFiles_.end()) this->file = file->second.second;
    Change(templateData, object);
    openTemplates_.pop_back();
    MakeReplaceable(*object);
    this->file = outerFile;
    object->name = name;
  }
  for (auto& [key, value] : spec.Members()) ApplyValue(key, value, object);
  owner_ = outer;
}

// Of one object, where no more can be made.
void SceneReader::Change(const Data& changes, SceneObject* object) {
  for (auto& [key, value] : changes.Members())
    if (kMakesMore.contains(key)) Fail(value, "\"" + key + "\" can't stand here: there is one object already");
  Apply(changes, object);
}

void SceneReader::ApplyValue(const std::string& key, const Data& value, SceneObject* object) {
  if (key == "template" || kMakesMore.contains(key)) return;  // done elsewhere
  Transform& transform = *object->transform;
  if (std::isupper(static_cast<unsigned char>(key[0]))) return ApplyComponent(key, value, object);
  if (key == "name") {
    ReadPlain(object->name, value, *this);
  } else if (key == "tag") {
    ReadPlain(object->tag, value, *this);
  } else if (key == "layer") {
    object->layer = ReadWhole(value, kLastLayer, *this);
  } else if (key == "active") {
    bool isActive = true;
    ReadPlain(isActive, value, *this);
    object->SetActive(isActive);
  } else if (key == "at") {
    Vec3 at;
    ReadPlain(at, value, *this);
    transform.SetLocalPosition(at);
  } else if (key == "angle") {
    double angle = 0;
    ReadPlain(angle, value, *this);
    transform.SetAngle(static_cast<float>(angle));
  } else if (key == "angles") {
    Vec3 angles;
    ReadPlain(angles, value, *this);
    transform.SetLocalAngles(angles);
  } else if (key == "scale") {
    Vec3 scale{1, 1, 1};
    ReadPlain(scale, value, *this);
    transform.SetLocalScale(value.Size() == 2 ? Vec3{scale.x, scale.y, 1} : scale);
  } else if (key == "rect") {
    if (!RectOf(transform)) Fail(value, "it is no rectangle: where it is made, it needs a \"rect\", too");
    ReadRect(transform, value, file);
  } else if (key == "children") {
    for (auto& child : ReadList(value, *this)) ReadObjects(child, &transform);
  } else if (key == "with") {
    if (!value.IsObject()) Fail(value, "changes by name are wanted");
    for (auto& [path, changes] : value.Members()) {
      std::vector<Object*> found;
      for (auto& child : transform.Children()) AddFitting(child->object, path, WantedFor<SceneObject>(), found);
      if (found.empty()) Fail(changes, "there is no \"" + path + "\" below it");
      if (found.size() > 1) Fail(changes, "more than one \"" + path + "\" lies below it: give each a name of its own");
      auto* changed = static_cast<SceneObject*>(found[0]);
      MakeReplaceable(*changed);
      Change(changes, changed);
    }
  } else {
    Fail(value, "an object has no \"" + key + "\"");
  }
}

void SceneReader::ApplyComponent(const std::string& key, const Data& value, SceneObject* object) {
  const TypeInfo* type = TypeInfo::Find(key, file);
  if (!type)
    Fail(value, "there is no component \"" + key + "\"; is there a REGISTER_TYPE(" + key + ") in its .cpp file?");
  if (value.IsList()) {
    for (auto& item : value.Items()) fields_.push_back({object, &*object->Add(*type), &item, file});
    return;
  }
  Component* component = nullptr;
  for (auto& present : object->Components())
    if (TypeInfo::Of(*present) == type) component = &*present;
  if (!component) {
    component = &*object->Add(*type);
    ReplaceBase(*component);
  }
  fields_.push_back({object, component, &value, file});
}

void SceneReader::MakeReplaceable(SceneObject& object) {
  for (auto& component : object.Components())
    if (&*component != object.transform) fromTemplates_.insert(&*component);
}

// It takes the place and the fields of a component of its base class that a template has put on the object.
void SceneReader::ReplaceBase(Component& derived) {
  for (auto& base : derived.object->Components()) {
    const TypeInfo* type = TypeInfo::Of(*base);
    if (base == &derived || !fromTemplates_.contains(&*base) || !type->fromObject(&derived)) continue;
    for (Fields& given : fields_)
      if (given.component == &*base) given.component = &derived;
    return Destroy(base);
  }
}

void SceneReader::FinishFields() {
  while (!fields_.empty()) {
    Fields next = std::move(fields_.front());
    fields_.pop_front();
    owner_ = next.owner;
    file = next.file;
    const TypeInfo& type = *TypeInfo::Of(*next.component);
    ReadRecord(type.fromObject(next.component), type, *next.data, *this);
  }
  owner_ = nullptr;
  FitCanvases();
}

Object* SceneReader::Fitting(SceneObject* object, const Wanted& wanted) {
  if (wanted.fits(object)) return object;
  for (auto& component : object->Components())
    if (wanted.fits(&*component)) return &*component;
  return nullptr;
}

// What lies at the end of a path whose first name is that of "start".
void SceneReader::AddFitting(SceneObject* start, std::string_view path, const Wanted& wanted,
                             std::vector<Object*>& found) {
  size_t slash = path.find('/');
  if (start->name != path.substr(0, slash)) return;
  if (slash != std::string_view::npos) {
    for (auto& child : start->transform->Children()) AddFitting(child->object, path.substr(slash + 1), wanted, found);
  } else if (Object* match = Fitting(start, wanted)) {
    found.push_back(match);
  }
}

// Level by level, the given one first.
Object* SceneReader::FindNearest(std::vector<Ref<SceneObject>> level, const Data& path, const Wanted& wanted) {
  std::vector<Object*> found;
  while (!level.empty()) {
    for (auto& object : level) AddFitting(&*object, path.AsText(), wanted, found);
    if (found.size() > 1)
      Fail(path, "more than one \"" + path.AsText() + "\" is equally near; say which, as in \"Parent/Name\"");
    if (!found.empty()) return found[0];
    std::vector<Ref<SceneObject>> next;
    for (auto& object : level)
      for (auto& child : object->transform->Children()) next.emplace_back(child->object);
    level = std::move(next);
  }
  return nullptr;
}

Object* SceneReader::FindObject(const Data& data, const Wanted& wanted) {
  if (wanted.isAsset) return ReadContext::FindObject(data, wanted);
  const std::string& path = data.AsText();
  if (!data.IsText()) Fail(data, "a name is wanted");
  if (size_t colon = path.find(':'); colon != std::string::npos) return FindComponent(data, colon, wanted);
  Object* found = nullptr;
  if (path == ".") {
    found = Fitting(owner_, wanted);
  } else if (path[0] == '@') {
    found = Fitting(TemplateObject(data), wanted);
  } else {
    for (Transform* at = owner_->transform; at && !found; at = at->Parent().Get())
      found = FindNearest({at->object}, data, wanted);
    const bool hasNeighbours = scene_ != World::Get().TemplateScene();  // there, others only happen to lie beside it
    if (!found && hasNeighbours) found = FindNearest(scene_->Roots(), data, wanted);
  }
  if (!found) Fail(data, "nothing here is called \"" + path + "\" and fits");
  return found;
}

Object* SceneReader::FindComponent(const Data& data, size_t colon, const Wanted& wanted) {
  Data owner(data.AsText().substr(0, colon));
  owner.line = data.line;
  auto* object = static_cast<SceneObject*>(FindObject(owner, WantedFor<SceneObject>()));
  const TypeInfo* type = TypeInfo::Find(data.AsText().substr(colon + 1), file);
  Object* found = nullptr;
  for (auto& component : object->Components())
    if (type && TypeInfo::Of(*component) == type && wanted.fits(&*component)) found = &*component;
  if (!found) Fail(data, "\"" + object->name + "\" has no such component, or another one is wanted");
  return found;
}

std::vector<Object*> SceneReader::FindObjects(const Data& data, const Wanted& wanted) {
  const std::string& path = data.AsText();
  if (!path.ends_with("/*")) Fail(data, "a list, or \"Parent/*\", is wanted");
  Data parent(path.substr(0, path.size() - 2));
  parent.line = data.line;
  auto* transform = static_cast<Transform*>(FindObject(parent, WantedFor<Transform>()));
  std::vector<Object*> found;
  for (auto& child : transform->Children())
    if (Object* match = Fitting(child->object, wanted)) found.push_back(match);
  if (found.empty()) Fail(data, "nothing below \"" + parent.AsText() + "\" fits");
  return found;
}

SceneObject* SceneReader::TemplateObject(const Data& name) {
  Data plain(name.AsText().substr(1));
  plain.line = name.line;
  if (!templates_ || !templates_->Find(plain.AsText())) {
    Ref<SceneObject> shared = FindTemplate(plain.AsText());
    if (!shared) Fail(name, "there is no template \"" + plain.AsText() + "\"");
    return &*shared;
  }
  SceneObject*& object = templateObjects_[plain.AsText()];
  if (object) return object;
  Scene* outerScene = std::exchange(scene_, World::Get().TemplateScene());
  SceneObject* outerOwner = std::exchange(owner_, nullptr);
  object = ReadObject(FindTemplateData(plain), nullptr);
  object->name = plain.AsText();
  scene_ = outerScene;
  owner_ = outerOwner;
  World::Get().KeepTemplate(scene_, object);
  return object;
}

}  // namespace

bool AreSameScene(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

static std::vector<std::string> sceneFiles;

void ForgetSceneFiles() { sceneFiles.clear(); }

std::string SceneFilePath(std::string_view name) {
  if (sceneFiles.empty()) sceneFiles = Assets::FilesIn("scenes", ".json");
  for (auto& file : sceneFiles) {
    size_t start = file.rfind('/') + 1;
    std::string_view plain = std::string_view(file).substr(start, file.size() - start - 5);
    if (AreSameScene(plain, name)) return file;
  }
  return "";
}

std::vector<SceneObject*> ReadSceneFile(const std::string& path, Scene* scene) {
  size_t start = path.rfind('/') + 1;
  scene->name = path.substr(start, path.size() - start - 5);
  return SceneReader(path, scene).ReadScene();
}

SceneObject* ReadTemplateFile(const std::string& name) {
  std::string path = LocateInContent("templates/" + name + ".json");
  if (path.empty()) {
    Log::Error("there is no template \"" + name + "\"");
    return nullptr;
  }
  SceneObject* object = SceneReader(path, World::Get().TemplateScene()).ReadTemplate();
  object->name = name;
  return object;
}

}  // namespace lumo
