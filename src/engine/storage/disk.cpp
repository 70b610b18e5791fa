#include "engine/storage/disk.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <vector>

namespace lumo {

namespace {

constexpr std::string_view kUnfinished = ".unfinished";

bool WriteAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t written = write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    bytes.remove_prefix(static_cast<size_t>(written));
  }
  return true;
}

// A rename lasts only once its folder has reached the disk.
void FlushFolder(const std::filesystem::path& folder) {
  int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle < 0) return;
  fsync(handle);
  close(handle);
}

bool WriteNewFile(const std::filesystem::path& file, std::string_view bytes, bool isPrivate) {
  int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, isPrivate ? 0600 : 0644);
  if (handle < 0) return false;
  bool isWritten = WriteAll(handle, bytes) && fsync(handle) == 0;
  int reason = errno;
  isWritten = close(handle) == 0 && isWritten;
  errno = reason;
  return isWritten;
}

}  // namespace

bool ReadDiskFile(const std::filesystem::path& file, std::string& bytes) {
  std::error_code error;
  if (!std::filesystem::is_regular_file(file, error)) return false;
  std::ifstream stream(file, std::ios::binary | std::ios::ate);
  if (!stream) return false;
  bytes.resize(static_cast<size_t>(stream.tellg()));
  stream.seekg(0);
  return static_cast<bool>(stream.read(bytes.data(), static_cast<std::streamsize>(bytes.size())));
}

bool WriteDiskFile(const std::filesystem::path& file, std::string_view bytes, std::string* error, bool isPrivate) {
  static std::atomic<int> count{0};
  std::error_code failure;
  std::filesystem::create_directories(file.parent_path(), failure);
  std::filesystem::path temporary = file;
  temporary += "." + std::to_string(getpid()) + "-" + std::to_string(++count) + std::string(kUnfinished);

  if (!WriteNewFile(temporary, bytes, isPrivate)) {
    if (error) *error = file.string() + ": " + std::strerror(errno);
  } else if (MoveDiskFile(temporary, file, error)) {
    return true;
  }
  unlink(temporary.c_str());
  return false;
}

bool AppendDiskFile(const std::filesystem::path& file, std::string_view lines, size_t longest, std::string* error) {
  std::error_code failure;
  std::filesystem::create_directories(file.parent_path(), failure);
  const int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
  const bool isWritten = handle >= 0 && WriteAll(handle, lines);
  if (!isWritten && error) *error = file.string() + ": " + std::strerror(errno);
  if (handle >= 0) close(handle);
  std::string all;
  if (std::filesystem::file_size(file, failure) <= longest || failure || !ReadDiskFile(file, all)) return isWritten;
  return WriteDiskFile(file, std::string_view(all).substr(all.find('\n', all.size() / 2) + 1), error);
}

bool MoveDiskFile(const std::filesystem::path& from, const std::filesystem::path& to, std::string* error) {
  std::error_code failure;
  std::filesystem::create_directories(to.parent_path(), failure);
  if (rename(from.c_str(), to.c_str()) != 0) {
    if (error) *error = to.string() + ": " + std::strerror(errno);
    return false;
  }
  FlushFolder(to.parent_path());
  return true;
}

bool StaysBelow(std::string_view path) {
  if (path.find('\0') != std::string_view::npos) return false;
  std::filesystem::path plain = std::filesystem::path(path).lexically_normal();
  return !plain.is_absolute() && (plain.empty() || *plain.begin() != "..");
}

bool IsUnfinishedFile(const std::filesystem::path& file) { return file.extension() == kUnfinished; }

// "picture.png.<process>-<count>.unfinished"
static bool IsBeingWritten(const std::filesystem::path& unfinished) {
  const std::string mark = unfinished.stem().extension().string();
  const pid_t writer = mark.empty() ? 0 : std::atoi(mark.c_str() + 1);
  return writer > 0 && writer != getpid() && (kill(writer, 0) == 0 || errno == EPERM);
}

void DeleteUnfinishedFiles(const std::filesystem::path& folder) {
  using Walk = std::filesystem::recursive_directory_iterator;
  std::vector<std::filesystem::path> leftovers;
  std::error_code error;
  for (Walk at(folder, std::filesystem::directory_options::skip_permission_denied, error), end; at != end;) {
    if (IsUnfinishedFile(at->path()) && !IsBeingWritten(at->path())) leftovers.push_back(at->path());
    at.increment(error);
  }
  for (auto& file : leftovers) std::filesystem::remove(file, error);
}

}  // namespace lumo
