/*
 * Keeps the app's small values and sealed secrets in memory and copies them to a JSON file in the
 * background. StartStorage reads the file into two maps, the getters and setters work on those
 * maps, and UpdateStorage starts a save once a change has waited long enough. A save hands a
 * worker a numbered copy, so workers never touch the maps. The functions of Preferences use the
 * global `preferences` without a check, so StartStorage has to come first.
 */
#include "engine/storage/preferences.h"

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <optional>

#include "engine/app.h"
#include "engine/core/data.h"
#include "engine/core/log.h"
#include "engine/phases.h"
#include "engine/storage/disk.h"
#include "engine/storage/files.h"
#include "engine/storage/save_on_worker.h"
#include "engine/storage/secrets.h"
#include "engine/time/time.h"

namespace lumo {

namespace {

// One file of JSON, and beside it the last one that was known to be whole. Workers write it, one after the other.
class PreferenceDisk {
 public:
  explicit PreferenceDisk(const std::filesystem::path& folder)
      : file_(folder / "preferences.json"), backup_(folder / "preferences.backup.json") {}

  // Tries the file and then the backup with a matching sum, and only then either of them without
  // one. After the backup has served, isWhole_ stays false, so that the next Write doesn't move
  // the damaged file over the one good copy.
  Data Read() {
    Data found;
    isWhole_ = TryRead(file_, Trust::Whole, found);
    if (isWhole_) return found;
    if (TryRead(backup_, Trust::Whole, found)) {
      Log::Warning("preferences are taken from the last good file");
      return found;
    }
    isWhole_ = TryRead(file_, Trust::Readable, found);  // from before there were sums, or better than nothing
    if (!isWhole_) TryRead(backup_, Trust::Readable, found);
    return found;
  }

  void Write(uint64_t number, const Data& data) {
    const std::string text = data.ToText(true).substr(1), whole = WithSum(text);
    std::lock_guard lock(mutex_);
    // Workers may get here out of order: when save 5 is written before save 4, the older one is
    // dropped.
    if (number < latest_) return;
    latest_ = number;
    std::error_code ignored;
    std::string error;
    // If the app ends between this step and the next, Read still finds the backup. After a failed
    // write nothing is moved, so the backup stays as it was.
    if (isWhole_) std::filesystem::rename(file_, backup_, ignored);
    isWhole_ = WriteDiskFile(file_, whole, &error, true);
    hasFailed = !isWhole_;
    if (isWhole_) return;
    Log::Error("preferences are not saved: " + error);
    Files::ReportLoss();
  }

  std::atomic<bool> hasFailed = false;

 private:
  enum class Trust { Whole, Readable };

  static bool TryRead(const std::filesystem::path& file, Trust wanted, Data& data) {
    std::string text;
    if (!ReadDiskFile(file, text) || (wanted == Trust::Whole && !HasRightSum(text))) return false;
    if (Data::TryParse(text, data) && data["values"].IsObject()) return true;
    Log::Warning(file.string() + " is damaged");
    return false;
  }

  // A damaged file may still be JSON, so its first member is a sum of all that follows it.
  static constexpr std::string_view kSumStart = "{\n  \"sum\": \"", kSumEnd = "\",";

  static std::string SumOf(std::string_view text) {
    uint64_t sum = 14695981039346656037u;  // FNV-1a
    for (char c : text) sum = (sum ^ static_cast<uint8_t>(c)) * 1099511628211u;
    return std::to_string(sum);
  }
  // `text` comes without its opening brace, which kSumStart brings back, so the result is one JSON
  // object with the sum as its first member.
  static std::string WithSum(const std::string& text) {
    return std::string(kSumStart).append(SumOf(text)).append(kSumEnd).append(text);
  }
  // The sum is made of digits only, so the first kSumEnd in the text closes it; what follows is
  // summed again and compared.
  static bool HasRightSum(std::string_view text) {
    const size_t end = text.find(kSumEnd);
    return text.starts_with(kSumStart) && end != text.npos &&
           text.substr(kSumStart.size(), end - kSumStart.size()) == SumOf(text.substr(end + kSumEnd.size()));
  }

  std::filesystem::path file_, backup_;
  std::mutex mutex_;
  uint64_t latest_ = 0;
  bool isWhole_ = false;  // the file on the disk
};

class PreferenceFile {
 public:
  explicit PreferenceFile(const std::filesystem::path& folder)
      : secretBox(folder / "secret.key"), disk_(std::make_shared<PreferenceDisk>(folder)) {
    const Data data = disk_->Read();
    for (auto& [key, value] : data["values"].Members()) values_.emplace(key, value);
    for (auto& [key, value] : data["secrets"].Members()) secrets_.emplace(key, value.AsText());
  }

  SecretBox secretBox;

  // An entry of another kind counts as missing: the getter then gives `otherwise`, though Has says
  // true.
  const Data* Find(std::string_view key, Data::Kind kind) const {
    auto found = values_.find(key);
    return found != values_.end() && found->second.kind() == kind ? &found->second : nullptr;
  }
  const std::string* FindSecret(std::string_view key) const {
    auto found = secrets_.find(key);
    return found == secrets_.end() ? nullptr : &found->second;
  }
  bool Has(std::string_view key) const { return values_.contains(key) || secrets_.contains(key); }

  // Deletes first, since emplace leaves an existing entry as it is, and since the key may so far
  // have named a secret.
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
    // Set and SetSecret clear a key from both maps before they add it, so stopping at the first
    // hit leaves nothing behind. A key that isn't there causes no save.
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

  // Marks the state as saved before the worker has written it; a failure comes back through
  // hasFailed, which makes a later call write again even without a change.
  void Save() {
    dueAt_.reset();  // after a failure, the next change tries again
    if (isSaved_ && !disk_->hasFailed) return;
    isSaved_ = true;
    // The shared pointer keeps the disk alive for the worker even when this object is gone, and
    // the copy keeps later changes out of the write.
    SaveOnWorker([disk = disk_, number = ++saves_, data = Everything()] { disk->Write(number, data); });
  }

 private:
  void NoteChange() {
    constexpr double kSaveDelay = 2;  // seconds
    isSaved_ = false;
    // Counts from the first unsaved change, so that a steady stream can't put the save off:
    // changes at 10.0 and 11.5 both go out with the first update from 12.0 on.
    if (!dueAt_) dueAt_ = Time::Real() + kSaveDelay;
  }

  Data Everything() const {
    Data values = Data::Object(), secrets = Data::Object(), all = Data::Object();
    for (auto& [key, value] : values_) values.Members().emplace_back(key, value);
    for (auto& [key, value] : secrets_) secrets.Members().emplace_back(key, value);
    all.Set("values", std::move(values));
    all.Set("secrets", std::move(secrets));
    return all;
  }

  std::shared_ptr<PreferenceDisk> disk_;
  std::map<std::string, Data, std::less<>> values_;
  std::map<std::string, std::string, std::less<>> secrets_;
  uint64_t saves_ = 0;
  bool isSaved_ = true;
  std::optional<double> dueAt_;
};

std::unique_ptr<PreferenceFile> preferences;

}  // namespace

void StartStorage(const AppOptions& options) {
  StartFiles(options.dataFolder);
  DeleteUnfinishedFiles(Files::DataFolder());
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
void Preferences::Save() { preferences->Save(); }

std::string Preferences::GetSecret(std::string_view key) {
  const std::string* sealed = preferences->FindSecret(key);
  std::string text;
  if (!sealed) return text;
  if (preferences->secretBox.Open(*sealed, text)) return text;
  Log::Error("the secret " + std::string(key) + " was sealed with another key");
  // Open may have resized `text` before it failed, so a fresh empty string is returned instead.
  return {};
}

// When sealing fails nothing is stored, and what the key held before stays.
void Preferences::SetSecret(std::string_view key, std::string_view value) {
  std::string sealed;
  if (preferences->secretBox.Seal(value, sealed)) preferences->SetSecret(key, std::move(sealed));
}

}  // namespace lumo
