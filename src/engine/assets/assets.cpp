#include "engine/assets/assets.h"

#include <malloc.h>

#include <map>
#include <set>
#include <typeindex>

#include "engine/app.h"
#include "engine/assets/content_files.h"
#include "engine/assets/data_assets.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/draw/scene_pictures.h"
#include "engine/phases.h"
#include "engine/player/census.h"

namespace lumo {

namespace {

// All assets that come from one loader. Data assets of all types share one.
struct Family {
  std::function<std::unique_ptr<Asset>(const std::string&)> load;
  std::function<std::vector<std::string>(std::string_view)> namesWithLabel;
  std::map<std::string, std::unique_ptr<Asset>, std::less<>> assets;  // by the name they were loaded by
};

struct Store {
  std::map<std::type_index, Family> families;
  Family data;
  std::vector<std::unique_ptr<Asset>> unnamed;  // nobody can find them again: they go when unused
};

PerRun<std::set<std::string>> passing;         // data assets that say "stays": false: they go when unused
PerRun<std::map<std::string, size_t>> hashes;  // of the files of data assets; 0 when they refer to a template
PerRun<int> loadsUnderWay;
PerRun<std::vector<Ref<DataAsset>>> toldLater;  // OnLoaded is due once all that was asked for is there
PerRun<bool> isFreeing;

// Never destroyed: assets are freed in StopAssets, while what they stand on still runs.
Store& TheStore() {
  static Store& store = *new Store;
  return store;
}

Family& FamilyOf(const std::type_info& type) {
  auto found = TheStore().families.find(type);
  return found == TheStore().families.end() ? TheStore().data : found->second;
}

void TellLoaded() {
  while (!toldLater.empty() && loadsUnderWay == 0) {
    auto loaded = std::exchange<std::vector<Ref<DataAsset>>>(toldLater, {});
    for (auto& asset : loaded) Guarded([&] { asset->OnLoaded(); });
  }
}

template <class Load>
void WithLoadUnderWay(Load&& load) {
  struct Count {
    Count() { ++loadsUnderWay; }
    ~Count() { --loadsUnderWay; }
  };
  {
    Count count;
    load();
  }
  TellLoaded();
}

void TellLater(Asset* asset) {
  if (auto* data = dynamic_cast<DataAsset*>(asset)) toldLater.push_back(data);
}

Asset* LoadDataAsset(const std::string& name) {
  std::string file = DataAssetFile(name);
  if (file.empty()) return nullptr;
  auto& assets = TheStore().data.assets;
  Asset* made = nullptr;
  try {
    WithLoadUnderWay([&] {
      const std::string text = Assets::ReadFile(file);
      Data data = Data::Parse(text, file);
      if (const Data* stays = data.Find("stays"); stays && !stays->AsBool()) passing.insert(name);
      bool namesTemplate = ReadDataAsset(std::move(data), file, name, [&](std::unique_ptr<Asset> asset) {
        made = asset.get();
        assets[name] = std::move(asset);
      });
      hashes[name] = namesTemplate ? 0 : std::hash<std::string>()(text);
      TellLater(made);
    });
  } catch (...) {
    assets.erase(name);
    throw;
  }
  return made;
}

Asset* FindExactly(Family& family, const std::string& name) {
  auto found = family.assets.find(name);
  if (found != family.assets.end()) return found->second.get();
  if (&family == &TheStore().data) return LoadDataAsset(name);
  auto loaded = family.load(name);
  if (!loaded) return nullptr;
  if (loaded->name.empty()) loaded->name = name;
  return (family.assets[name] = std::move(loaded)).get();
}

Asset* FindByAddress(Family& family, std::string key) {
  if (Asset* found = FindExactly(family, key)) return found;
  size_t slash = key.rfind('/');
  if (slash != std::string::npos) key.erase(0, slash + 1);
  if (slash != std::string::npos)
    if (Asset* found = FindExactly(family, key)) return found;
  size_t dot = key.rfind('.');
  return dot == std::string::npos || dot == 0 ? nullptr : FindExactly(family, key.substr(0, dot));
}

bool IsUnused(const Asset& asset) { return asset.Handle()->refs == 1; }  // its own

void TellReleased(Asset* asset) {
  if (auto* data = dynamic_cast<DataAsset*>(asset)) Guarded([&] { data->OnReleased(); });
}

bool FreeUnusedOf(Family& family) {
  return std::erase_if(family.assets, [](auto& entry) {
           bool stays = dynamic_cast<DataAsset*>(entry.second.get()) && !passing.contains(entry.first);
           if (stays || !IsUnused(*entry.second)) return false;
           TellReleased(entry.second.get());
           return true;
         }) > 0;
}

bool FreeUnusedUnnamed() {
  return std::erase_if(TheStore().unnamed, [](auto& asset) {
           if (!IsUnused(*asset)) return false;
           TellReleased(asset.get());
           return true;
         }) > 0;
}

void FreeNow() {
  isFreeing = false;
  FreeUnusedAssets();
#ifdef __GLIBC__
  malloc_trim(0);
#endif
}

}  // namespace

void FreeUnusedAssets() {
  bool hasFreed = true;
  while (hasFreed) {  // what only a freed one referred to goes as well
    hasFreed = FreeUnusedUnnamed();
    hasFreed |= FreeUnusedOf(TheStore().data);
    for (auto& [type, family] : TheStore().families) hasFreed |= FreeUnusedOf(family);
  }
}

void StartAssets(const AppOptions& options) {
  FindContentFolders(options.contentFolder);
  ForgetDataAssetFiles();
}

void StopAssets() {
  auto& store = TheStore();
  for (auto& [name, asset] : store.data.assets) TellReleased(asset.get());
  for (auto& asset : store.unnamed) TellReleased(asset.get());
  store.unnamed.clear();
  store.data.assets.clear();
  for (auto& [type, family] : store.families) family.assets.clear();
}

// The object stays the same, for everybody who refers to it. What the app changed in it is lost only if its file
// changed or it refers to a template, which may have.
static void Renew(const std::string& name, Asset& asset) {
  const std::string file = DataAssetFile(name);
  if (file.empty()) return;
  const std::string text = Assets::ReadFile(file);
  size_t& hash = hashes[name];
  if (hash == std::hash<std::string>()(text)) return;
  std::unique_ptr<Asset> renewed;
  bool namesTemplate = ReadDataAsset(Data::Parse(text, file), file, name,
                                     [&](std::unique_ptr<Asset> made) { renewed = std::move(made); });
  const TypeInfo& type = *TypeInfo::Of(asset);
  if (TypeInfo::Of(*renewed) != &type) throw DataError(file + ": another type counts only after a restart");
  CopyRecord(type.fromObject(&asset), type.fromObject(renewed.get()), type, CopyContext());
  hash = namesTemplate ? 0 : std::hash<std::string>()(text);
  TellLater(&asset);
}

void ReloadDataAssets() {
  ForgetDataAssetFiles();
  WithLoadUnderWay([] {
    for (auto& [name, asset] : TheStore().data.assets) Guarded([&] { Renew(name, *asset); });
  });
}

std::vector<const Asset*> LoadedAssets() {
  std::vector<const Asset*> loaded;
  for (auto& asset : TheStore().unnamed) loaded.push_back(asset.get());
  for (auto& [name, asset] : TheStore().data.assets) loaded.push_back(asset.get());
  for (auto& [type, family] : TheStore().families)
    for (auto& [name, asset] : family.assets) loaded.push_back(asset.get());
  return loaded;
}

void RegisterAssetLoader(const std::type_info& type,
                         std::function<std::unique_ptr<Asset>(const std::string& name)> load,
                         std::function<std::vector<std::string>(std::string_view label)> namesWithLabel) {
  Family& family = TheStore().families[type];
  family.load = std::move(load);
  family.namesWithLabel = std::move(namesWithLabel);
}

Object* Assets::FindAny(std::string_view name, const std::type_info& type) {
  Asset* found = FindByAddress(FamilyOf(type), std::string(name));
  // What a data asset names is a catalogue, of which little is seen.
  if (found) loadsUnderWay == 0 ? WantPicturesOf(found) : WantShaderOf(found);
  return found;
}

std::vector<std::string> Assets::NamesWithLabel(std::string_view label, const std::type_info& type) {
  Family& family = FamilyOf(type);
  if (&family == &TheStore().data) return DataAssetsWithLabel(label);
  return family.namesWithLabel ? family.namesWithLabel(label) : std::vector<std::string>();
}

std::vector<std::string> Assets::NamesInFolder(std::string_view folder, const std::type_info& type) {
  return &FamilyOf(type) == &TheStore().data ? DataAssetsInFolder(folder) : NamesWithLabel(folder, type);
}

void Assets::FreeUnused() {
  if (isFreeing) return;
  isFreeing = true;
  App::OnMainThread(FreeNow);
}

void Assets::Add(std::unique_ptr<Asset> asset) {
  const Asset& made = *asset;
  if (made.name.empty()) return TheStore().unnamed.push_back(std::move(asset));
  auto& place = FamilyOf(typeid(made)).assets[made.name];
  if (place) TheStore().unnamed.push_back(std::move(place));  // somebody may still use the older one
  place = std::move(asset);
}

Asset* Assets::Make(const Data& data, const std::string& file) {
  Asset* made = nullptr;
  WithLoadUnderWay([&] {
    ReadDataAsset(data, file, data["name"].AsText(), [&](std::unique_ptr<Asset> asset) {
      made = asset.get();
      TheStore().unnamed.push_back(std::move(asset));
    });
    TellLater(made);
  });
  if (loadsUnderWay == 0) WantPicturesOf(made);
  return made;
}

void Assets::LoadLater(std::function<void()> finish) { App::OnMainThread(std::move(finish)); }

std::string Assets::Attempt(const std::function<void()>& load) {
  try {
    load();
    return {};
  } catch (const std::exception& error) {
    return error.what();
  }
}

}  // namespace lumo
