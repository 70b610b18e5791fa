/*
 * Keeps typed entries in a list in memory and moves the whole list to and from one binary file.
 * Initialize fills the list at launch; the setters, and a GetInt that finds nothing, go through
 * Entry, which finds an entry by its key or appends one. Save turns the list into bytes at once
 * and hands those bytes, not the list, to a worker. _IsSaveIsInUse and _SaveAfterFinish, settled
 * in OnSaved, keep two writes from overlapping.
 */
#include "framework/unused/preference_file/player_preferences.h"

#include <charconv>

#include "engine/storage/save_on_worker.h"
#include "framework/unused/preference_file/object_graph.h"

namespace lumo {

static const std::string kFileName = "PlayerPreferences.dat";

std::string Preference::ToString() const {
  char text[32];
  switch (Type) {
    case PreferenceType::Bool: return BoolValue ? "True" : "False";
    case PreferenceType::Int: return std::to_string(IntValue);
    // to_chars writes no closing zero, so the string is built from the two pointers. It gives the
    // shortest text that reads back as the same float, "0.5" for 0.5f, which fits well within 32
    // characters.
    case PreferenceType::Float: return {text, std::to_chars(text, text + sizeof text, FloatValue).ptr};
    case PreferenceType::String: return StringValue;
  }
  // Reached when Type is none of the four, which a file can bring about: Deserialize casts the
  // stored number without checking its range.
  return "";
}

// ---- the file: a dictionary of entries, as the platform's own serialiser writes it

static const std::string kText =
    "System.String, mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
static const std::string kLibrary = "LumoLibs, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
static const std::string kEntry = "LumoLibs.PlayerPreferencesSystem.Preference";
static const std::string kEntryType = "LumoLibs.PlayerPreferencesSystem.PreferenceType";
// Each type argument stands in its own brackets together with its assembly, and an outer pair
// encloses the list. The `2 and `1 in the names below are the numbers of arguments.
static const std::string kTypes = "[[" + kText + "],[" + kEntry + ", " + kLibrary + "]]";
static const std::string kDictionary = "System.Collections.Generic.Dictionary`2" + kTypes;
static const std::string kPair = "System.Collections.Generic.KeyValuePair`2" + kTypes;
static const std::string kComparer = "System.Collections.Generic.GenericEqualityComparer`1[[" + kText + "]]";

// Writes the root, its comparer and the array of pairs, then the entries that the pairs point to.
// The values after each FirstObject or NextObject must come in the order of that class's member
// list, since nothing but their position tells them apart.
static std::string Serialize(const std::vector<Preference>& entries, int changes) {
  using Member = ObjectGraphWriter::Member;
  // The order here sets the numbers: the library is 2, the list 4, and entries start at 5. Entry 0
  // thus takes 5 to 9 and entry 1 takes 10 to 14, so no two objects share a number.
  enum { kRoot = 1, kLibraryId, kComparerId, kListId, kFirstId };
  // Each entry takes five numbers: the pair, its key, the entry, its type and its text.
  auto id = [](size_t entry, int part) { return kFirstId + static_cast<int>(entry) * 5 + part; };

  ObjectGraphWriter graph(kRoot);
  graph.Library(kLibraryId, kLibrary);
  graph.FirstObject(kRoot, kDictionary, 0,
                    {{"Version", Member::Int},
                     {"Comparer", Member::Class, kComparer},
                     {"HashSize", Member::Int},
                     {"KeyValuePairs", Member::Class, kPair + "[]"}});
  graph.Int(changes);
  graph.Reference(kComparerId);
  graph.Int(static_cast<int>(entries.size()));
  graph.Reference(kListId);
  graph.FirstObject(kComparerId, kComparer, 0, {});

  graph.List(kListId, entries.size(), kPair);
  for (size_t i = 0; i < entries.size(); ++i) {
    if (i == 0) {
      graph.FirstObject(id(i, 0), kPair, 0, {{"key", Member::Text}, {"value", Member::Class, kEntry, kLibraryId}});
    } else {
      // Later pairs name the first one, number 5, as the description of their class instead of
      // repeating it.
      graph.NextObject(id(i, 0), id(0, 0));
    }
    graph.Text(id(i, 1), entries[i].Key);
    // Points ahead: the entry with this number is written in the second loop, so both loops must
    // use the same parts.
    graph.Reference(id(i, 2));
  }

  for (size_t i = 0; i < entries.size(); ++i) {
    const Preference& entry = entries[i];
    if (i == 0) {
      graph.FirstObject(id(i, 2), kEntry, kLibraryId,
                        {{"Key", Member::Text},
                         {"Type", Member::Class, kEntryType, kLibraryId},
                         {"BoolValue", Member::Bool},
                         {"IntValue", Member::Int},
                         {"FloatValue", Member::Float},
                         {"StringValue", Member::Text}});
    } else {
      graph.NextObject(id(i, 2), id(0, 2));
    }
    // The key's text was already written with its pair, so the entry only refers to it.
    graph.Reference(id(i, 1));
    if (i == 0) {
      // The enum is an object of its own with one number in it, and it stands right here because
      // Type is the second member.
      graph.FirstObject(id(i, 3), kEntryType, kLibraryId, {{"value__", Member::Int}});
    } else {
      graph.NextObject(id(i, 3), id(0, 3));
    }
    graph.Int(static_cast<int>(entry.Type));
    graph.Bool(entry.BoolValue);
    graph.Int(entry.IntValue);
    graph.Float(entry.FloatValue);
    graph.Text(id(i, 4), entry.StringValue);
  }
  return graph.End();
}

// T must be one of the alternatives of GraphValue, which is why a boolean is asked for as int. A
// name that is absent and a value of another kind both give otherwise.
template <class T>
static T Member(const GraphObject& object, const char* name, T otherwise = {}) {
  auto found = object.members.find(name);
  if (found == object.members.end()) return otherwise;
  const T* value = std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

// A missing or null object becomes a shared empty one, so lookups can be chained: an entry without
// "Type" reads value__ as 0, which is Bool.
static const GraphObject& MemberObject(const GraphObject& object, const char* name) {
  static const GraphObject none;
  auto* found = Member<const GraphObject*>(object, name);
  return found ? *found : none;
}

// Copies everything out of the graph, whose objects end with this call. A root without
// "KeyValuePairs" gives an empty list, while an item that is null or no object throws.
static std::vector<Preference> Deserialize(std::string_view bytes) {
  ObjectGraph graph(bytes);
  std::vector<Preference> entries;
  for (auto& item : MemberObject(graph.Root(), "KeyValuePairs").items) {
    auto* pair = std::get_if<const GraphObject*>(&item);
    if (!pair || !*pair) throw std::runtime_error("an entry is missing");
    const GraphObject& entry = MemberObject(**pair, "value");
    entries.push_back({Member<std::string>(**pair, "key"),
                       static_cast<PreferenceType>(Member<int>(MemberObject(entry, "Type"), "value__")),
                       Member<int>(entry, "BoolValue") != 0, Member<int>(entry, "IntValue"),
                       Member<float>(entry, "FloatValue"), Member<std::string>(entry, "StringValue")});
  }
  return entries;
}

// ---- the store

static const bool hooked = Scenes::AddStartHook(PlayerPreferences::Initialize);

void PlayerPreferences::Initialize() {
  std::string bytes;
  if (!Files::Exists(kFileName)) {
    Files::Write(kFileName, "");
    return;
  }
  try {
    if (!Files::Read(kFileName, bytes)) throw std::runtime_error("the file can't be read");
    // The assignment happens after Deserialize has returned, so a file that fails halfway leaves
    // the list as it was.
    _PreferencesDictionary = Deserialize(bytes);
    _PrefLoadError.clear();
  } catch (const std::exception& error) {
    _PrefLoadError = error.what();
    Log::Info("Failed to deserialize. Reason: " + _PrefLoadError);
  }
}

// Counts each call as a change, even one that sets the same value again; Serialize stores the
// count as "Version". The reference points into the vector and holds only until the next entry is
// appended.
Preference& PlayerPreferences::Entry(const std::string& key, PreferenceType type) {
  ++_changes;
  auto found = std::ranges::find(_PreferencesDictionary, key, &Preference::Key);
  return found != _PreferencesDictionary.end() ? *found : _PreferencesDictionary.emplace_back(Preference{key, type});
}

int PlayerPreferences::GetInt(const std::string& key, int defaultValue) {
  auto found = std::ranges::find(_PreferencesDictionary, key, &Preference::Key);
  // The type isn't checked: an entry made by SetString answers with its own IntValue, not with
  // defaultValue.
  if (found != _PreferencesDictionary.end()) return found->IntValue;
  SetInt(key, defaultValue);
  return defaultValue;
}

void PlayerPreferences::Save() {
  if (_IsSaveIsInUse) {
    // Three calls during one write lead to a single further write, which takes the entries as they
    // are when it starts.
    _SaveAfterFinish = true;
    return;
  }
  _IsSaveIsInUse = true;
  _SaveAfterFinish = false;
  // Both callbacks share this string, so it outlives Save: the write puts its error in, and
  // OnSaved reads it afterwards. Empty means success.
  auto problem = std::make_shared<std::string>();
  // Serialize runs here, while the callback is being made, so later setters can't change the list
  // under the worker.
  auto write = [problem, bytes = Serialize(_PreferencesDictionary, _changes)] {
    Files::Write(kFileName, bytes, problem.get());
  };
  SaveOnWorker(write, [problem] { OnSaved(*problem); });
}

// A save that failed is not tried again by itself; its reason stays until the next one.
void PlayerPreferences::OnSaved(const std::string& problem) {
  // Must come before the Save below, which would otherwise only set _SaveAfterFinish and return.
  _IsSaveIsInUse = false;
  _PrefSaveError = problem;
  if (!problem.empty()) {
    Log::Error("Failed to serialize. Reason: " + problem);
  } else if (_SaveAfterFinish) {
    Save();
  }
}

void PlayerPreferences::LogState() {
  std::string state = "Player Pref State: \n";
  for (auto& entry : _PreferencesDictionary) state += entry.Key + " lives at " + entry.ToString() + ".\n";
  Log::Info(state);
}

}  // namespace lumo
