#pragma once

#include <string>
#include <string_view>

namespace lumo {

// The app's small values, kept across runs. Saved two seconds after a change, on pause, focus loss and exit, and when
// asked, always by a worker.
class Preferences {
 public:
  static int GetInt(std::string_view key, int otherwise = 0);
  static float GetFloat(std::string_view key, float otherwise = 0);
  static std::string GetString(std::string_view key, std::string otherwise = "");
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetString(std::string_view key, std::string value);
  static bool Has(std::string_view key);
  static void Delete(std::string_view key);
  static void DeleteAll();
  static void Save();

  // Encrypted at rest with a key of this installation.
  static std::string GetSecret(std::string_view key);
  static void SetSecret(std::string_view key, std::string_view value);
};

}  // namespace lumo
