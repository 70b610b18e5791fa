#include "engine/device/desktop_entry.h"

#include <cstdlib>
#include <filesystem>
#include <sstream>

#include "engine/core/log.h"
#include "engine/device/program.h"
#include "engine/storage/disk.h"

namespace lumo {

namespace fs = std::filesystem;

// Quoted for the command first, then as the text of a key. Plain words stay so: where no desktop opens links, a script
// does it that knows no quotes.
static std::string AsWord(const std::string& word) {
  std::string quoted;
  for (char letter : word) {
    if (letter == '%') quoted += '%';
    if (letter == '\\') quoted += "\\\\\\";
    if (letter == '"' || letter == '`' || letter == '$') quoted += "\\\\";
    quoted += letter;
  }
  return IsPlainWord(word) ? quoted : '"' + quoted + '"';
}

static fs::path MenuFolder() {
  const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
  if (data && *data) return fs::path(data) / "applications";
  return home && *home ? fs::path(home) / ".local/share/applications" : fs::path();
}

// By a package, in the menu of everybody.
static bool IsInstalled(const std::string& file) {
  const char* named = std::getenv("XDG_DATA_DIRS");
  std::istringstream folders(named && *named ? named : "/usr/local/share:/usr/share");
  std::error_code ignored;
  for (std::string folder; std::getline(folders, folder, ':');)
    if (fs::exists(fs::path(folder) / "applications" / file, ignored)) return true;
  return false;
}

void KeepDesktopEntry(const DesktopEntry& entry) {
  const fs::path folder = MenuFolder();
  if (folder.empty()) return;
  std::string command, kept, error;
  for (auto& word : entry.program) command += AsWord(word) + " ";
  const std::string scheme = "x-scheme-handler/" + entry.id, file = entry.id + ".desktop";
  if (IsInstalled(file)) {
    std::error_code ignored;
    fs::remove(folder / file, ignored);  // it would hide the installed one
    return;
  }
  // TryExec hides it once the program is gone.
  const std::string text = "[Desktop Entry]\nType=Application\nName=" + entry.name + "\nComment=" + entry.comment +
                           "\nTryExec=" + entry.program.at(0) + "\nExec=" + command + "%u\nIcon=" + entry.icon +
                           "\nMimeType=" + scheme + ";\nCategories=Game;KidsGame;\nStartupWMClass=" + entry.id + "\n";
  if (ReadDiskFile(folder / file, kept) && kept == text) return;
  if (!WriteDiskFile(folder / file, text, &error)) return Log::Warning(error);
  StartProgram({"xdg-mime", "default", file, scheme});
}

}  // namespace lumo
