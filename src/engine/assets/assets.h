#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/callback.h"
#include "engine/core/register.h"

namespace lumo {

// Something shared that is loaded once: pictures, sounds, fonts, data. However it is reached, it is the same object.
class Asset : public Object {
 public:
  std::string name;
  const std::string& Name() const override { return name; }

  template <class Visitor>
  static void Fields(Visitor&) {}
  template <class Visitor>
  static void Methods(Visitor&) {}
};

// Values that a designer tunes, kept in data/<name>.json: {"type": "BoxColorsTweaks", ...fields}. Changes made
// while the app runs last for the run and are never written back. They are never freed behind their users' backs.
class DataAsset : public Asset {
 public:
  virtual void OnLoaded() {}
  virtual void OnReleased() {}
};

// A load under way: an asset or a list of them.
template <class T>
class AssetLoad {
 public:
  struct State {
    bool done = false;
    bool released = false;
    std::string error;
    std::vector<Ref<T>> results;
    std::vector<Callback<>> onDone;
  };
  AssetLoad() = default;
  explicit AssetLoad(std::shared_ptr<State> state) : state_(std::move(state)) {}

  explicit operator bool() const { return state_ && !state_->released; }
  bool IsDone() const { return !state_ || state_->done; }
  bool Succeeded() const { return state_ && state_->done && !state_->released && state_->error.empty(); }
  bool IsReleased() const { return state_ && state_->released; }
  std::string Error() const { return state_ ? state_->error : "nothing was loaded"; }
  Ref<T> Result() const { return Succeeded() && !state_->results.empty() ? state_->results[0] : Ref<T>(); }
  std::vector<Ref<T>> Results() const { return Succeeded() ? state_->results : std::vector<Ref<T>>(); }
  void OnDone(Callback<> callback) {
    if (IsDone()) return callback();
    state_->onDone.push_back(std::move(callback));
  }
  void Release();  // harmless when called twice
  bool KeepWaiting() const { return !IsDone(); }

 private:
  std::shared_ptr<State> state_;
};

class Assets {
 public:
  // At once; logs nothing and returns none when there is no such asset. Accepts the plain name or an address, whose
  // last part is the name. Broken content throws DataError.
  template <class T>
  static Ref<T> Find(std::string_view name) {
    return Ref<T>(dynamic_cast<T*>(FindAny(name, typeid(T))));
  }
  // Over the next frames, with a result or an error.
  template <class T>
  static AssetLoad<T> Load(std::string_view address) {
    return Load<T>(std::vector<std::string>{std::string(address)});
  }
  template <class T>
  static AssetLoad<T> Load(std::vector<std::string> addresses) {
    return LoadNames<T>(std::move(addresses), true);
  }
  // All assets of that type with the label, ordered by name.
  template <class T>
  static AssetLoad<T> LoadLabel(std::string_view label) {
    return LoadNames<T>(NamesWithLabel(label, typeid(T)), false);
  }
  // Candidates: data assets are listed whatever their type is.
  static std::vector<std::string> NamesWithLabel(std::string_view label, const std::type_info& type);
  static std::vector<std::string> NamesInFolder(std::string_view folder, const std::type_info& type);

  // A request: at the start of the next frame, loaded assets that nothing refers to are freed. Data assets stay.
  static void FreeUnused();

  // For assets made by code. They are found by name as long as something refers to them.
  static void Add(std::unique_ptr<Asset> asset);

  // A data asset written in place of a name, for fields that refer to one.
  static Asset* Make(const Data& data, const std::string& file);

  // Text or bytes of a file of the content, made or written by hand; throws DataError when it is missing.
  // "templates/Sock.json" is found in whichever folder it lies.
  static std::string ReadFile(std::string_view path);
  static bool FileExists(std::string_view path);
  // Paths of all files below any folder of that name that end so, sorted: FilesIn("scenes", ".json").
  static std::vector<std::string> FilesIn(std::string_view folder, std::string_view ending);
  static std::string FullPath(std::string_view path);  // where it lies on the disk; empty when it is missing

  // For fields that name an asset; none when there is no such thing.
  static Object* FindAny(std::string_view name, const std::type_info& type);

 private:
  template <class T>
  static AssetLoad<T> LoadNames(std::vector<std::string> names, bool needsAll) {
    auto state = std::make_shared<typename AssetLoad<T>::State>();
    LoadLater([state, names = std::move(names), needsAll] {
      if (state->released) return;
      state->error = Attempt([&] {
        for (auto& name : names) {
          Ref<T> found = Find<T>(name);
          if (!found && needsAll) throw DataError("there is no asset \"" + name + "\"");
          if (found) state->results.push_back(found);
        }
      });
      state->done = true;
      auto waiting = std::move(state->onDone);
      for (auto& callback : waiting) Guarded([&] { callback(); });
    });
    return AssetLoad<T>(state);
  }
  static void LoadLater(std::function<void()> finish);
  static std::string Attempt(const std::function<void()>& load);  // why it failed, or nothing
};

template <class T>
void AssetLoad<T>::Release() {
  if (!state_) return;
  state_->released = state_->done = true;
  state_->results.clear();
  state_->onDone.clear();
}

// How assets of one type come to be: from their name, or none when there is no such thing. Labels are up to the type.
void RegisterAssetLoader(const std::type_info& type,
                         std::function<std::unique_ptr<Asset>(const std::string& name)> load,
                         std::function<std::vector<std::string>(std::string_view label)> namesWithLabel = {});

}  // namespace lumo
