#pragma once

#include "engine/engine.h"

namespace lumo {

enum class PreferenceType { Bool = 0, Int = 1, Float = 2, String = 3 };

// One entry. Only the value of its type counts.
struct Preference {
  std::string Key;
  PreferenceType Type = PreferenceType::Bool;
  bool BoolValue = false;
  int IntValue = 0;
  float FloatValue = 0;
  std::string StringValue = {};
  std::string ToString() const;
};

// A second store of values, in a binary file of its own. Setting touches memory alone; Save writes without holding up a
// frame.
class PlayerPreferences {
 public:
  static void Initialize();  // reads the file; runs at each launch, before the first scene
  // An entry keeps the type it was made with.
  static void SetBool(const std::string& key, bool value) { Entry(key, PreferenceType::Bool).BoolValue = value; }
  static void SetInt(const std::string& key, int value) { Entry(key, PreferenceType::Int).IntValue = value; }
  static void SetFloat(const std::string& key, float value) { Entry(key, PreferenceType::Float).FloatValue = value; }
  static void SetString(const std::string& key, const std::string& value) {
    Entry(key, PreferenceType::String).StringValue = value;
  }
  static int GetInt(const std::string& key, int defaultValue);  // a missing one is added

  static void Save();  // asked for while one is under way: one more follows
  static void LogState();
  static const std::string& PrefLoadError() { return _PrefLoadError; }  // of the last load; empty after a good one
  static const std::string& PrefSaveError() { return _PrefSaveError; }

 private:
  static Preference& Entry(const std::string& key, PreferenceType type);
  static void OnSaved(const std::string& problem);

  static inline PerRun<std::vector<Preference>> _PreferencesDictionary;  // in the order of adding
  static inline PerRun<int> _changes = 0;
  static inline PerRun<bool> _IsSaveIsInUse = false, _SaveAfterFinish = false;
  static inline PerRun<std::string> _PrefLoadError, _PrefSaveError;
};

}  // namespace lumo
