/*
 * Keeps whole objects as JSON text in the preferences, with the file name serving as the key.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

// Whole values under a preference key.
class JsonFileLoader {
 public:
  template <class T>
  static bool TryLoadJsonFile(const std::string& filename, T& result) {
    std::string text = Preferences::GetString(filename);
    if (text.empty()) return false;
    try {
      ReadContext context;
      context.ignoreUnknown = true;
      // Reading goes into a fresh value, so the caller's result stays as it was when parsing or
      // decoding throws halfway. Unknown fields are passed over.
      T loaded{};
      ValueCodec<T>::Read(loaded, Data::Parse(text, filename), context);
      result = std::move(loaded);
      return true;
    } catch (const std::exception& error) {
      Log::Warning(std::string("Unable To Load Json File ") + error.what());
      return false;
    }
  }
  template <class T>
  static bool TrySaveJsonFile(const std::string& filename, const T& obj) {
    Preferences::SetString(filename, ValueCodec<T>::Write(obj).ToText());
    return true;
  }
};

}  // namespace lumo
