#include "engine/assets/content_files.h"

#include <filesystem>
#include <set>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/storage/disk.h"

namespace lumo {

namespace fs = std::filesystem;

namespace {

std::vector<fs::path> folders;

bool IsFolder(const fs::path& path) {
  std::error_code error;
  return fs::is_directory(path, error);
}

void AddFolder(const fs::path& content) {
  fs::path made = content.parent_path() / "build" / "content";
  for (const fs::path& folder : {made, content})
    if (IsFolder(folder) && std::find(folders.begin(), folders.end(), folder) == folders.end())
      folders.push_back(folder);
}

// The folder "content" with scenes in it, here or in any folder above.
fs::path LookUpwards(fs::path from) {
  for (; !from.empty(); from = from.parent_path()) {
    if (IsFolder(from / "content" / "scenes")) return from / "content";
    if (from == from.root_path()) break;
  }
  return {};
}

fs::path FindProjectContent() {
  std::error_code error;
  fs::path found = LookUpwards(fs::current_path(error));
  return found.empty() ? LookUpwards(fs::read_symlink("/proc/self/exe", error).parent_path()) : found;
}

}  // namespace

void FindContentFolders(const std::string& given) {
  folders.clear();
  if (!given.empty()) {
    fs::path folder = fs::absolute(given).lexically_normal();
    if (!IsFolder(folder)) Log::Error("there is no content folder " + folder.string());
    if (!folder.has_filename()) folder = folder.parent_path();  // "content/"
    AddFolder(folder);
  }
  if (fs::path project = FindProjectContent(); !project.empty()) AddFolder(project);
  if (folders.empty()) Log::Error("no folder \"content\" was found here, beside the app or above");
}

std::string Assets::FullPath(std::string_view path) {
  if (!StaysBelow(path)) return {};
  std::error_code error;
  for (auto& folder : folders) {
    fs::path file = folder / path;
    if (fs::is_regular_file(file, error)) return file.string();
  }
  return {};
}

bool Assets::FileExists(std::string_view path) { return !FullPath(path).empty(); }

std::string Assets::ReadFile(std::string_view path) {
  std::string bytes;
  std::string file = FullPath(path);
  if (file.empty()) throw DataError(std::string(path) + ": there is no such file in the content");
  if (!ReadDiskFile(file, bytes)) throw DataError(file + ": can't be read");
  return bytes;
}

std::vector<std::string> Assets::FilesIn(std::string_view folder, std::string_view ending) {
  std::set<std::string> found;
  if (!StaysBelow(folder)) return {};
  for (auto& root : folders) {
    std::error_code error;
    for (auto& entry : fs::recursive_directory_iterator(root / folder, error))
      if (entry.is_regular_file() && entry.path().native().ends_with(ending))
        found.insert(entry.path().lexically_relative(root).generic_string());
  }
  return {found.begin(), found.end()};
}

}  // namespace lumo
