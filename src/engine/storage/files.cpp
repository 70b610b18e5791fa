#include "engine/storage/files.h"

#include <SDL2/SDL_filesystem.h>
#include <fcntl.h>
#include <sys/stat.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <map>
#include <mutex>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/storage/disk.h"
#include "engine/time/time.h"

namespace lumo {

namespace fs = std::filesystem;

namespace {

fs::path dataFolder;

// Workers may be served out of order; an older write of a file must not replace a newer one.
struct WriteOrder {
  std::atomic<uint64_t> last = 0;
  std::mutex mutex;  // held while the disk works: asking a worker to write must not wait for it
  std::map<fs::path, uint64_t> written;
};
WriteOrder& Order() {
  static WriteOrder order;
  return order;
}

void SetModified(const fs::path& file, double unixSeconds) {
  timespec time{static_cast<time_t>(unixSeconds), static_cast<long>(std::fmod(unixSeconds, 1) * 1e9)};
  timespec accessedAndModified[2] = {time, time};
  utimensat(AT_FDCWD, file.c_str(), accessedAndModified, 0);
}

uint64_t NextInOrder() { return ++Order().last; }

bool WriteInOrder(uint64_t number, const fs::path& file, std::string_view bytes, std::string* error) {
  std::lock_guard lock(Order().mutex);
  uint64_t& latest = Order().written[file];
  if (number < latest) return true;
  latest = number;
  if (!WriteDiskFile(file, bytes, error)) return false;
  if (App::Options().stepped) SetModified(file, Time::Unix());  // "newest first" must not depend on the disk's clock
  return true;
}

// Empty when the path leads out of the data folder.
fs::path Inside(std::string_view path) {
  if (StaysBelow(path)) return (dataFolder / path).lexically_normal();
  Log::Error("refused a path that leads out of the data folder: " + std::string(path));
  return {};
}

std::string UsualDataFolder() {
  char* found = SDL_GetPrefPath(nullptr, "lumo");
  std::string folder = found ? found : "lumo-data";
  SDL_free(found);
  return folder;
}

}  // namespace

void StartFiles(const std::string& folder) {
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
  App::OnWorker(std::move(write), [isWritten, done = std::move(done)] {
    if (done) done(*isWritten);
  });
}

bool Files::Delete(std::string_view path) {
  fs::path file = Inside(path);
  if (file.empty()) return false;
  std::lock_guard lock(Order().mutex);
  Order().written[file] = ++Order().last;  // a write still under way must not bring it back
  std::error_code error;
  return fs::remove(file, error);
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

}  // namespace lumo
