#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumo {

// Files of the app's persistent data folder. Paths are relative to it; one that leads out of it is refused.
class Files {
 public:
  static std::string DataFolder();
  static bool Exists(std::string_view path);
  static bool Read(std::string_view path, std::string& bytes);
  // Through a temporary file, flushed and renamed: the old content or the new one, never half.
  static bool Write(std::string_view path, std::string_view bytes, std::string* error = nullptr);
  static void WriteLater(std::string path, std::string bytes, std::function<void(bool)> done);  // on a worker
  // On a worker, all that comes together at once. The older half goes when there is more than `longest`.
  static void AppendLater(std::string path, std::string lines, size_t longest);
  static bool Move(std::string_view from, std::string_view to,
                   std::string* error = nullptr);  // replaces what was there
  static bool Delete(std::string_view path);
  static std::vector<std::string> List(std::string_view folder);  // names, sorted
  static double ModifiedAt(std::string_view path);                // Unix seconds; 0 when missing
  // Later than all in that folder, though the clock was set back since.
  static void DateAfterAll(std::string_view path, std::string_view folder);

  // Something couldn't be written that somebody will look for: a picture or the settings. The app tells a grown-up.
  static void ReportLoss();
  static bool HasLoss();  // in this run
};

}  // namespace lumo
