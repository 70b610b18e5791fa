#include "engine/assets/content_files.h"

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <shared_mutex>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/storage/disk.h"

namespace lumo {

namespace fs = std::filesystem;

namespace {

// Content is laid out like the code, yet asked for by kind and name: "templates/Sock.json" may lie in any folder.
using Paths = std::multimap<std::string, std::string, std::less<>>;  // by file name, each with a leading slash
struct Folder {
  fs::path root;
  bool isMade = false;  // by the build: its paths are whole
  std::shared_ptr<const Paths> paths = std::make_shared<Paths>();

  std::string Locate(std::string_view path) const;
};
std::vector<Folder> folders;
std::shared_mutex changing;  // by the developer's "Reload", while workers look for pictures
std::map<fs::path, std::shared_ptr<const Paths>> knownPaths;  // of the project's own folder, for the next run

std::string Folder::Locate(std::string_view path) const {
  std::error_code error;
  if (fs::is_regular_file(root / path, error)) return std::string(path);
  if (path.find('/') == std::string_view::npos) return {};
  const std::string end = "/" + std::string(path);
  for (auto [each, last] = paths->equal_range(path.substr(path.rfind('/') + 1)); each != last; ++each)
    if (each->second.ends_with(end)) return each->second.substr(1);
  return {};
}

std::shared_ptr<const Paths> ListFiles(const fs::path& root) {
  auto paths = std::make_shared<Paths>();
  std::error_code error;
  for (fs::recursive_directory_iterator each(root, error), end; each != end; each.increment(error)) {
    const std::string& path = each->path().native();
    if (path.ends_with("/art")) each.disable_recursion_pending();  // only the build reads drawings
    if (each->is_regular_file(error))
      paths->emplace(path.substr(path.rfind('/') + 1), path.substr(root.native().size()));
  }
  return paths;
}

bool IsFolder(const fs::path& path) {
  std::error_code error;
  return fs::is_directory(path, error);
}

void AddFolder(const fs::path& content, const std::shared_ptr<const Paths>& paths) {
  fs::path made = content.parent_path() / "build" / "content";
  for (const fs::path& root : {made, content}) {
    if (!IsFolder(root) || std::ranges::count(folders, root, &Folder::root)) continue;
    folders.push_back({.root = root, .isMade = root == made});
    if (root != made) folders.back().paths = paths;
  }
}

// The folder "content" with the settings in it, here or in any folder above.
fs::path LookUpwards(fs::path from) {
  for (; !from.empty(); from = from.parent_path()) {
    std::error_code error;
    if (fs::exists(from / "content" / "settings.json", error)) return from / "content";
    if (from == from.root_path()) break;
  }
  return {};
}

// An installed app has its own beside it, in bin/ and share/lumo/.
fs::path FindProjectContent() {
  std::error_code error;
  const fs::path program = fs::read_symlink("/proc/self/exe", error).parent_path(),
                 installed = program.parent_path() / "share/lumo/content";
  if (fs::exists(installed / "settings.json", error)) return installed;
  fs::path found = LookUpwards(fs::current_path(error));
  return found.empty() ? LookUpwards(program) : found;
}

}  // namespace

void FindContentFolders(const std::string& given) {
  const std::lock_guard lock(changing);
  folders.clear();
  if (!given.empty()) {
    fs::path folder = fs::absolute(given).lexically_normal();
    if (!IsFolder(folder)) Log::Error("there is no content folder " + folder.string());
    if (!folder.has_filename()) folder = folder.parent_path();  // "content/"
    AddFolder(folder, ListFiles(folder));
  }
  if (fs::path project = FindProjectContent(); !project.empty()) {
    auto& paths = knownPaths[project];
    if (!paths) paths = ListFiles(project);
    AddFolder(project, paths);
  }
  if (folders.empty()) Log::Error("no folder \"content\" was found here, beside the app or above");
}

void ForgetContentFiles() { knownPaths.clear(); }

// The content folder, and the file's path in it; both empty when there is none.
static std::pair<fs::path, std::string> Search(std::string_view path) {
  const std::shared_lock lock(changing);
  if (StaysBelow(path))
    for (auto& folder : folders)
      if (std::string found = folder.Locate(path); !found.empty()) return {folder.root, found};
  return {};
}

std::string LocateInContent(std::string_view path) { return Search(path).second; }

std::string Assets::FullPath(std::string_view path) {
  const auto [root, found] = Search(path);
  return (root / found).string();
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
  const std::string inside = "/" + std::string(folder) + "/";
  for (auto& [root, isMade, paths] : folders) {
    for (auto& [name, path] : *paths)
      if (name.ends_with(ending) && path.find(inside) != std::string::npos) found.insert(path.substr(1));
    if (!isMade) continue;
    std::error_code error;
    for (auto& entry : fs::recursive_directory_iterator(root / folder, error))
      if (entry.is_regular_file() && entry.path().native().ends_with(ending))
        found.insert(entry.path().lexically_relative(root).generic_string());
  }
  return {found.begin(), found.end()};
}

}  // namespace lumo
