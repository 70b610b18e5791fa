#pragma once

#include <string>
#include <vector>

namespace lumo {

// An app in the menu of the user's desktop, which also opens the links of a scheme with it.
struct DesktopEntry {
  std::string id;  // such as "com.example.app": also the scheme
  std::string name, comment;
  std::string icon;                  // a PNG file
  std::vector<std::string> program;  // with its words; a link comes behind them
};

// Among the user's own files, and only when something changed. May run on a worker.
void KeepDesktopEntry(const DesktopEntry& entry);

}  // namespace lumo
