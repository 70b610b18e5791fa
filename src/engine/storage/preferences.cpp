#include "engine/storage/preferences.h"

#include <map>
#include <memory>
#include <optional>

#include "engine/app.h"
#include "engine/core/data.h"
#include "engine/core/log.h"
#include "engine/phases.h"
#include "engine/storage/disk.h"
#include "engine/storage/files.h"
#include "engine/storage/secrets.h"
#include "engine/time/time.h"

namespace lumo {

namespace {

// One file of JSON, and beside it the last one that was known to be whole.
class PreferenceFile {
 public:
  explicit PreferenceFile(const std::filesystem::path& folder)
      : secretBox(folder / "secret.key"),
        file_(folder / "preferences.json"),
        backup_(folder / "preferences.backup.json") {
    isWhole_ = Load(file_);
    if (!isWhole_ && Load(backup_)) Log::Warning("preferences are taken from the last good file");
  }

  SecretBox secretBox;

  const Data* Find(std::string_view key, Data::Kind kind) const {
    auto found = values_.find(key);
    return found != values_.end() && found->second.kind() == kind ? &found->second : nullptr;
  }
  const std::string* FindSecret(std::string_view key) const {
    auto found = secrets_.find(key);
    return found == secrets_.end() ? nullptr : &found->second;
  }
  bool Has(std::string_view key) const { return values_.contains(key) || secrets_.contains(key); }

  void Set(std::string_view key, Data value) {
    Delete(key);
    values_.emplace(key, std::move(value));
    NoteChange();
  }
  void SetSecret(std::string_view key, std::string sealed) {
    Delete(key);
    secrets_.emplace(key, std::move(sealed));
    NoteChange();
  }
  void Delete(std::string_view key) {
    auto drop = [key](auto& entries) {
      auto found = entries.find(key);
      return found != entries.end() && (entries.erase(found), true);
    };
    if (drop(values_) || drop(secrets_)) NoteChange();
  }
  void DeleteAll() {
    values_.clear();
    secrets_.clear();
    NoteChange();
  }

  // Changes that come together are written together.
  void SaveWhenDue() {
    if (dueAt_ && Time::Real() >= *dueAt_) Save();
  }

  bool Save() {
    dueAt_.reset();  // after a failure, the next change tries again
    if (isSaved_) return true;
    std::error_code ignored;
    if (isWhole_) std::filesystem::rename(file_, backup_, ignored);
    std::string error;
    isSaved_ = isWhole_ = WriteDiskFile(file_, ToText(), &error, true);
    if (!isSaved_) Log::Error("preferences are not saved: " + error);
    return isSaved_;
  }

 private:
  void NoteChange() {
    constexpr double kSaveDelay = 2;  // seconds
    isSaved_ = false;
    if (!dueAt_) dueAt_ = Time::Real() + kSaveDelay;
  }

  bool Load(const std::filesystem::path& file) {
    std::string text;
    Data data;
    if (!ReadDiskFile(file, text)) return false;
    if (!Data::TryParse(text, data) || !data["values"].IsObject()) {
      Log::Warning(file.string() + " is damaged");
      return false;
    }
    for (auto& [key, value] : data["values"].Members()) values_.emplace(key, value);
    for (auto& [key, value] : data["secrets"].Members()) secrets_.emplace(key, value.AsText());
    return true;
  }

  std::string ToText() const {
    Data values = Data::Object(), secrets = Data::Object(), all = Data::Object();
    for (auto& [key, value] : values_) values.Members().emplace_back(key, value);
    for (auto& [key, value] : secrets_) secrets.Members().emplace_back(key, value);
    all.Set("values", std::move(values));
    all.Set("secrets", std::move(secrets));
    return all.ToText(true);
  }

  std::filesystem::path file_, backup_;
  std::map<std::string, Data, std::less<>> values_;
  std::map<std::string, std::string, std::less<>> secrets_;
  bool isWhole_ = false;  // the file on the disk
  bool isSaved_ = true;
  std::optional<double> dueAt_;
};

std::unique_ptr<PreferenceFile> preferences;

}  // namespace

void StartStorage(const AppOptions& options) {
  StartFiles(options.dataFolder);
  preferences = std::make_unique<PreferenceFile>(Files::DataFolder());
}

void UpdateStorage() { preferences->SaveWhenDue(); }

void StopStorage() { Preferences::Save(); }

int Preferences::GetInt(std::string_view key, int otherwise) {
  const Data* found = preferences->Find(key, Data::Kind::Integer);
  return found ? static_cast<int>(found->AsInteger()) : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
  const Data* found = preferences->Find(key, Data::Kind::Number);
  return found ? static_cast<float>(found->AsNumber()) : otherwise;
}

std::string Preferences::GetString(std::string_view key, std::string otherwise) {
  const Data* found = preferences->Find(key, Data::Kind::Text);
  return found ? found->AsText() : otherwise;
}

void Preferences::SetInt(std::string_view key, int value) { preferences->Set(key, Data(value)); }
void Preferences::SetFloat(std::string_view key, float value) {
  preferences->Set(key, Data(static_cast<double>(value)));
}
void Preferences::SetString(std::string_view key, std::string value) { preferences->Set(key, Data(std::move(value))); }
bool Preferences::Has(std::string_view key) { return preferences->Has(key); }
void Preferences::Delete(std::string_view key) { preferences->Delete(key); }
void Preferences::DeleteAll() { preferences->DeleteAll(); }
bool Preferences::Save() { return preferences->Save(); }

std::string Preferences::GetSecret(std::string_view key) {
  const std::string* sealed = preferences->FindSecret(key);
  std::string text;
  if (!sealed) return text;
  if (preferences->secretBox.Open(*sealed, text)) return text;
  Log::Error("the secret " + std::string(key) + " was sealed with another key");
  return {};
}

void Preferences::SetSecret(std::string_view key, std::string_view value) {
  std::string sealed;
  if (preferences->secretBox.Seal(value, sealed)) preferences->SetSecret(key, std::move(sealed));
}

}  // namespace lumo
