/*
 * Writes log lines to stderr and passes them to one listener, under a lock that keeps lines from
 * different threads apart.
 */
#include "engine/core/log.h"

#include <cstdio>
#include <mutex>

#include "engine/core/console.h"

namespace lumo {

// Recursive because the listener runs with the lock held and may itself log.
static std::recursive_mutex logMutex;
static std::function<void(LogLevel, std::string_view)> logListener;
static bool isVerbose = true;

void SetConsoleVerbose(bool verbose) { isVerbose = verbose; }

void Log::Write(LogLevel level, std::string_view text) {
  // Indexed by level, so the order must match LogLevel.
  static const char* const prefixes[] = {"", "warning: ", "error: "};
  std::lock_guard lock(logMutex);
  if (isVerbose || level != LogLevel::Info)
    std::fprintf(stderr, "%s%.*s\n", prefixes[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
  if (logListener) logListener(level, text);
}

void Log::SetListener(std::function<void(LogLevel, std::string_view)> listener) {
  std::lock_guard lock(logMutex);
  logListener = std::move(listener);
}

}  // namespace lumo
