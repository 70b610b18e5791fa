#include "engine/storage/files.h"

#include <SDL2/SDL_filesystem.h>
#include <fcntl.h>
#include <sys/stat.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <map>
#include <mutex>
#include <utility>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/storage/disk.h"
#include "engine/storage/save_on_worker.h"
#include "engine/time/time.h"

namespace lumo {

namespace fs = std::filesystem;

namespace {

fs::path dataFolder;
std::atomic<bool> hasLoss = false;

// Workers may be served out of order; an older write of a file must not replace a newer one.
struct WrittenFile {
  std::mutex mutex;  // held while the disk works
  uint64_t last = 0;
};
std::atomic<uint64_t> lastNumber = 0;

std::shared_ptr<WrittenFile> WrittenAt(const fs::path& file) {
  static std::mutex mutex;
  static std::map<fs::path, std::shared_ptr<WrittenFile>> files;
  std::lock_guard lock(mutex);
  auto& written = files[file];
  if (!written) written = std::make_shared<WrittenFile>();
  return written;
}

void SetModified(const fs::path& file, double unixSeconds) {
  timespec time{static_cast<time_t>(unixSeconds), static_cast<long>(std::fmod(unixSeconds, 1) * 1e9)};
  timespec accessedAndModified[2] = {time, time};
  utimensat(AT_FDCWD, file.c_str(), accessedAndModified, 0);
}

// Lines to append that no worker has taken yet. Who deletes their file drops them, too.
struct WaitingLines {
  std::mutex mutex;
  std::map<fs::path, std::string> texts;

  bool Add(const fs::path& file, const std::string& lines) {  // true for the first: a worker must be asked
    std::lock_guard lock(mutex);
    std::string& text = texts[file];
    const bool isFirst = text.empty();
    text += lines;
    return isFirst;
  }
  std::string Take(const fs::path& file) {
    std::lock_guard lock(mutex);
    return std::exchange(texts[file], {});
  }
};

WaitingLines& TheWaitingLines() {
  static WaitingLines& lines = *new WaitingLines;
  return lines;
}

uint64_t NextInOrder() { return ++lastNumber; }

bool WriteInOrder(uint64_t number, const fs::path& file, std::string_view bytes, std::string* error) {
  const auto written = WrittenAt(file);
  std::lock_guard lock(written->mutex);
  if (number < written->last) return true;
  written->last = number;
  if (!WriteDiskFile(file, bytes, error)) return false;
  if (App::Options().stepped) SetModified(file, Time::Unix());  // "newest first" must not depend on the disk's clock
  return true;
}

// What is still under way to it comes too late.
template <class Change>
auto ChangeNow(const fs::path& file, Change change) {
  const auto written = WrittenAt(file);
  std::lock_guard lock(written->mutex);
  written->last = NextInOrder();
  return change();
}

// Empty when the path leads out of the data folder.
fs::path Inside(std::string_view path) {
  if (StaysBelow(path)) return (dataFolder / path).lexically_normal();
  Log::Error("refused a path that leads out of the data folder: " + std::string(path));
  return {};
}

std::string UsualDataFolder() {
  const char* named = std::getenv("XDG_DATA_HOME");
  if (named && !*named) unsetenv("XDG_DATA_HOME");  // SDL would take the root folder
  char* found = SDL_GetPrefPath(nullptr, "lumo");
  std::string folder = found ? found : "lumo-data";
  SDL_free(found);
  return folder;
}

}  // namespace

void StartFiles(const std::string& folder) {
  hasLoss = false;
  dataFolder = fs::absolute(folder.empty() ? UsualDataFolder() : folder).lexically_normal();
  if (!dataFolder.has_filename()) dataFolder = dataFolder.parent_path();  // "folder/"
  std::error_code error;
  fs::create_directories(dataFolder, error);
  if (error) Log::Error("the data folder can't be made: " + dataFolder.string() + ": " + error.message());
}

std::string Files::DataFolder() { return dataFolder.string(); }

bool Files::Exists(std::string_view path) {
  fs::path file = Inside(path);
  std::error_code error;
  return !file.empty() && fs::exists(file, error);
}

bool Files::Read(std::string_view path, std::string& bytes) {
  fs::path file = Inside(path);
  return !file.empty() && ReadDiskFile(file, bytes);
}

bool Files::Write(std::string_view path, std::string_view bytes, std::string* error) {
  fs::path file = Inside(path);
  if (!file.empty()) return WriteInOrder(NextInOrder(), file, bytes, error);
  if (error) *error = "the path leads out of the data folder";
  return false;
}

void Files::WriteLater(std::string path, std::string bytes, std::function<void(bool)> done) {
  fs::path file = Inside(path);
  auto isWritten = std::make_shared<bool>(false);
  auto write = [file, bytes = std::move(bytes), number = NextInOrder(), isWritten] {
    std::string error;
    *isWritten = !file.empty() && WriteInOrder(number, file, bytes, &error);
    if (!error.empty()) Log::Error(error);
  };
  SaveOnWorker(std::move(write), [isWritten, done = std::move(done)] {
    if (done) done(*isWritten);
  });
}

void Files::AppendLater(std::string path, std::string lines, size_t longest) {
  fs::path file = Inside(path);
  if (file.empty() || !TheWaitingLines().Add(file, lines)) return;
  auto write = [file, longest] {
    ChangeNow(file, [&] {
      const std::string texts = TheWaitingLines().Take(file);
      std::string error;
      if (!texts.empty() && !AppendDiskFile(file, texts, longest, &error)) Log::Error(error);
    });
  };
  SaveOnWorker(std::move(write));
}

bool Files::Move(std::string_view from, std::string_view to, std::string* error) {
  fs::path source = Inside(from), target = Inside(to);
  if (source.empty() || target.empty()) return false;
  return ChangeNow(target, [&] { return MoveDiskFile(source, target, error); });
}

bool Files::Delete(std::string_view path) {
  fs::path file = Inside(path);
  if (file.empty()) return false;
  std::error_code error;
  return ChangeNow(file, [&] {
    TheWaitingLines().Take(file);
    return fs::remove(file, error);
  });
}

std::vector<std::string> Files::List(std::string_view folder) {
  std::vector<std::string> names;
  fs::path path = Inside(folder);
  if (path.empty()) return names;
  std::error_code error;
  for (auto& entry : fs::directory_iterator(path, error))
    if (!IsUnfinishedFile(entry.path())) names.push_back(entry.path().filename().string());
  std::sort(names.begin(), names.end());
  return names;
}

double Files::ModifiedAt(std::string_view path) {
  fs::path file = Inside(path);
  struct stat facts;
  if (file.empty() || stat(file.c_str(), &facts) != 0) return 0;
  return static_cast<double>(facts.st_mtim.tv_sec) + static_cast<double>(facts.st_mtim.tv_nsec) * 1e-9;
}

void Files::DateAfterAll(std::string_view path, std::string_view folder) {
  constexpr double kLater = 2;  // seconds: some disks keep no finer dates
  double last = 0;
  for (auto& other : List(folder)) last = std::max(last, ModifiedAt(std::string(folder) + other));
  if (ModifiedAt(path) <= last) SetModified(Inside(path), last + kLater);
}

void Files::ReportLoss() { hasLoss = true; }
bool Files::HasLoss() { return hasLoss; }

}  // namespace lumo
