/*
 * Finds data assets by name, label or folder, and builds one from its JSON. The index of files and
 * the one of labels are each made when first asked for and last until ForgetDataAssetFiles.
 * ReadDataAsset creates the object by its "type", hands it over and then reads its fields, with
 * DataAssetContext looking up what they refer to.
 */
#include "engine/assets/data_assets.h"

#include <filesystem>
#include <map>
#include <optional>

#include "engine/core/register.h"
#include "engine/scene/scenes.h"

namespace lumo {

namespace {

using Index = std::map<std::string, std::string>;  // name to file

std::optional<Index> knownFiles;
std::optional<std::multimap<std::string, std::string>> knownLabels;  // label to names

const Index& Files() {
  if (knownFiles) return *knownFiles;
  Index files;
  for (auto& file : Assets::FilesIn("data", ".json")) {
    // The name is the file name without its ending: "minigames/care/data/Box.json" gives "Box", so
    // two folders can't both have a Box.json.
    auto [entry, isNew] = files.emplace(std::filesystem::path(file).stem().string(), file);
    // The first file keeps its entry, so the message can name both. Nothing is stored yet, and the
    // next call builds the index afresh.
    if (!isNew) throw DataError(file + ": the same name as " + entry->second);
  }
  return knownFiles.emplace(std::move(files));
}

// Labels stand in few files; only those are parsed.
std::vector<std::string> LabelsOf(const std::string& file) {
  std::string text = Assets::ReadFile(file);
  if (text.find("\"labels\"") == std::string::npos) return {};
  Data data = Data::Parse(text, file);
  std::vector<std::string> labels;
  for (auto& label : data["labels"].Items()) labels.push_back(label.AsText());
  return labels;
}

const std::multimap<std::string, std::string>& Labels() {
  if (knownLabels) return *knownLabels;
  std::multimap<std::string, std::string> labels;
  // Names come sorted, and equal keys keep the order in which they were added, so the names under
  // one label are sorted too.
  for (auto& [name, file] : Files())
    for (auto& label : LabelsOf(file)) labels.emplace(label, name);
  return knownLabels.emplace(std::move(labels));
}

// Data assets may refer to templates, and to components on them.
class DataAssetContext : public ReadContext {
 public:
  bool namesTemplate = false;

  // What isn't an asset is taken as the name of a template: its object if that fits, else the
  // first component that does.
  Object* FindObject(const Data& data, const Wanted& wanted) override {
    if (wanted.isAsset) return ReadContext::FindObject(data, wanted);
    namesTemplate = true;
    Ref<SceneObject> made = FindTemplate(data.AsText());
    if (!made) Fail(data, "there is no template \"" + data.AsText() + "\"");
    if (wanted.fits(made.Get())) return made.Get();
    for (auto& component : made->Components())
      if (wanted.fits(component.Get())) return component.Get();
    Fail(data, "template \"" + data.AsText() + "\" has no such component");
  }

  // "animals/*": all that have the label, or all data assets of a folder.
  std::vector<Object*> FindObjects(const Data& data, const Wanted& wanted) override {
    const std::string& path = data.AsText();
    if (!wanted.isAsset || !path.ends_with("/*")) Fail(data, "a list, or \"label/*\", is wanted");
    std::vector<Object*> found;
    for (auto& name : Assets::NamesInFolder(path.substr(0, path.size() - 2), wanted.type))
      if (Object* asset = Assets::FindAny(name, wanted.type); wanted.fits(asset)) found.push_back(asset);
    return found;
  }
};

}  // namespace

std::string DataAssetFile(const std::string& name) {
  auto found = Files().find(name);
  return found == Files().end() ? std::string() : found->second;
}

std::vector<std::string> DataAssetsWithLabel(std::string_view label) {
  std::vector<std::string> names;
  auto [first, last] = Labels().equal_range(std::string(label));
  for (; first != last; ++first) names.push_back(first->second);
  return names;
}

std::vector<std::string> DataAssetsInFolder(std::string_view folder) {
  // The slashes keep folder names whole: "animals" becomes "/data/animals/", which isn't in
  // "/data/animals2/Cat.json". An empty folder gives "/data/" and so matches all files.
  std::string inside = "/data/" + std::string(folder) + (folder.empty() || folder.ends_with('/') ? "" : "/");
  std::vector<std::string> names;
  for (auto& [name, file] : Files())
    if (("/" + file).find(inside) != std::string::npos) names.push_back(name);
  return names;
}

void ForgetDataAssetFiles() {
  knownFiles.reset();
  knownLabels.reset();
}

bool ReadDataAsset(Data data, const std::string& file, const std::string& name,
                   const std::function<void(std::unique_ptr<Asset>)>& keep) {
  DataAssetContext context;
  context.file = file;
  if (!data.Find("type")) context.Fail(data, "a data asset needs a \"type\"");
  const std::string& typeName = data["type"].AsText();
  const TypeInfo* type = TypeInfo::Find(typeName, file);
  if (!type) context.Fail(data["type"], "there is no type \"" + typeName + "\"");
  // A type without a create function gives null, which fails below just like an object that is no
  // Asset.
  std::unique_ptr<Object> object(type->create ? type->create() : nullptr);
  auto* asset = dynamic_cast<Asset*>(object.get());
  if (!asset) context.Fail(data["type"], typeName + " is not a data asset");
  object.release();
  asset->name = name;
  // The asset is still written to below, so `keep` must hold on to it.
  keep(std::unique_ptr<Asset>(asset));

  // These three aren't fields to be read into the object, so ReadRecord doesn't get to see them.
  std::erase_if(data.Members(), [](auto& member) {
    return member.first == "type" || member.first == "labels" || member.first == "stays";
  });
  ReadRecord(type->fromObject(asset), *type, data, context);
  return context.namesTemplate;
}

}  // namespace lumo
