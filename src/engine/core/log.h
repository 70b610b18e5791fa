#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace lumo {

enum class LogLevel { Info, Warning, Error };

// The platform log. Plain text: nothing in a line is read as a placeholder.
class Log {
 public:
  static void Info(std::string_view text) { Write(LogLevel::Info, text); }
  static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
  static void Error(std::string_view text) { Write(LogLevel::Error, text); }
  static void Write(LogLevel level, std::string_view text);

  // Sees each line beside the console; the last one set holds. Called on the thread that logs.
  static void SetListener(std::function<void(LogLevel, std::string_view)> listener);
};

}  // namespace lumo
