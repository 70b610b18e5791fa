/*
 * Converts fetched texts into typed variables, prints them, and finds declared variables by key. A
 * fetched value passes through Wanted, which throws on a mismatch, and then to the SetValue
 * overload for T, which narrows it to Stored and writes it to the preferences.
 */
#include "framework/core/remote/remote_variable.h"

#include <charconv>

#include "framework/core/json_handler.h"

namespace lumo {

REGISTER_TYPE(RemoteBoolVariable)
REGISTER_TYPE(RemoteLongVariable)
REGISTER_TYPE(RemoteDoubleVariable)
REGISTER_TYPE(RemoteStringVariable)
REGISTER_TYPE(RemoteConfigSettings)

template <class T>
static T Wanted(const std::optional<T>& value, const RemoteValue& fetched, const std::string& type) {
  // Thrown before anything is assigned, so a text of the wrong type leaves both the value and the
  // stored preference as they were.
  if (!value) throw std::runtime_error("\"" + fetched.text + "\", given for " + fetched.key + ", is no " + type);
  return *value;
}

template <class T, class Stored>
void TypedRemoteVariable<T, Stored>::SetValue(const RemoteValue& fetched) {
  if constexpr (std::is_same_v<T, bool>) {
    SetValue(Wanted(fetched.AsBool(), fetched, TypeCode()));
  } else if constexpr (std::is_same_v<T, int64_t>) {
    SetValue(Wanted(fetched.AsInteger(), fetched, TypeCode()));
  } else if constexpr (std::is_same_v<T, double>) {
    SetValue(Wanted(fetched.AsNumber(), fetched, TypeCode()));
  } else {
    SetValue(fetched.text);
  }
}

template <class T, class Stored>
std::string TypedRemoteVariable<T, Stored>::TypeCode() const {
  if constexpr (std::is_same_v<T, bool>) return "Boolean";
  if constexpr (std::is_same_v<T, int64_t>) return "Int32";
  if constexpr (std::is_same_v<T, double>) return "Double";
  return "String";
}

template <class T, class Stored>
std::string TypedRemoteVariable<T, Stored>::ToString() const {
  if constexpr (std::is_same_v<T, std::string>) {
    return value;
  } else if constexpr (std::is_same_v<T, bool>) {
    return value ? "True" : "False";
  } else {
    char text[32];
    // Printing as Stored keeps the text short: a double that came back from the float 0.1 gives
    // "0.1", not 0.10000000149011612. to_chars writes no terminating zero, hence the string is
    // built up to ptr.
    return std::string(text, std::to_chars(text, text + sizeof text, static_cast<Stored>(value)).ptr);
  }
}

// The header declares these four as extern, and the members above are defined only here, so a
// further type pair needs a line in both places.
template class TypedRemoteVariable<bool, bool>;
template class TypedRemoteVariable<int64_t, int>;
template class TypedRemoteVariable<double, float>;
template class TypedRemoteVariable<std::string, std::string>;

static std::string Plain(const std::string& key) {
  std::string plain = StringUtils::InLowerCase(key);
  std::erase(plain, ' ');
  return plain;
}

Ref<RemoteVariable> RemoteConfigSettings::TryGetVariable(const std::string& key) const {
  // Both keys are normalized, so "Is Ad Free" finds "isadfree". When two declared keys become
  // equal that way, the first in the list wins.
  for (auto& variable : _remoteVariableList)
    if (Plain(variable->Key()) == Plain(key)) return variable;
  return nullptr;
}

}  // namespace lumo
