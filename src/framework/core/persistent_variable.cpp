/*
 * Maps each type of value onto the integers, floats and texts of the preference store. Loading
 * hands in the current value as the default, so a missing key leaves it as it was; a date is
 * replaced only when its stored text can be parsed.
 */
#include "framework/core/persistent_variable.h"

namespace lumo {

void StoreValue(const std::string& key, bool value) { Preferences::SetInt(key, value ? 1 : 0); }
void StoreValue(const std::string& key, int value) { Preferences::SetInt(key, value); }
void StoreValue(const std::string& key, float value) { Preferences::SetFloat(key, value); }
void StoreValue(const std::string& key, const std::string& value) { Preferences::SetString(key, value); }
void StoreValue(const std::string& key, const DateTime& value) { Preferences::SetString(key, value.ToText()); }

// Only a stored 1 counts as true; a stored 2 would read as false.
void LoadValue(const std::string& key, bool& value) { value = Preferences::GetInt(key, value ? 1 : 0) == 1; }
void LoadValue(const std::string& key, int& value) { value = Preferences::GetInt(key, value); }
void LoadValue(const std::string& key, float& value) { value = Preferences::GetFloat(key, value); }
void LoadValue(const std::string& key, std::string& value) { value = Preferences::GetString(key, value); }
void LoadValue(const std::string& key, DateTime& value) {
  if (auto stored = DateTime::Parse(Preferences::GetString(key))) value = *stored;
}

}  // namespace lumo
