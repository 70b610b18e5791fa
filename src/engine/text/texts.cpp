#include <map>
#include <optional>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/device/device.h"
#include "engine/phases.h"
#include "engine/text/label.h"

namespace lumo {
namespace {

constexpr std::string_view kFallback = "en";

struct LanguageEntry {
  std::string code, name;
  bool rightToLeft = false;
};
using Table = std::map<std::string, std::string, std::less<>>;

struct State {
  std::vector<LanguageEntry> languages;
  std::string language{kFallback};
  Table texts, english;
  Event<> changed;
};

Table ReadTable(std::string_view language) {
  std::string file = "texts/" + std::string(language) + ".json";
  Table table;
  try {
    const Data data = Data::Parse(Assets::ReadFile(file), file);
    for (auto& [key, text] : data.Members()) table[key] = text.AsText();
  } catch (const DataError& error) {
    Log::Error(error.what());
  }
  return table;
}

std::vector<LanguageEntry> ReadLanguages() {
  const std::string file = "texts/languages.json";
  std::vector<LanguageEntry> languages;
  try {
    const Data data = Data::Parse(Assets::ReadFile(file), file);
    for (auto& [code, entry] : data.Members()) {
      languages.push_back({code, entry["name"].AsText(), entry["rightToLeft"].AsBool()});
    }
  } catch (const DataError& error) {
    Log::Error(error.what());
  }
  return languages;
}

const LanguageEntry* FindLanguage(const State& state, std::string_view code) {
  for (auto& language : state.languages)
    if (language.code == code) return &language;
  return nullptr;
}

void ReadTables(State& state) {
  state.english = ReadTable(kFallback);
  state.texts = state.language == kFallback ? state.english : ReadTable(state.language);
}

State& Current() {
  static PerRun<std::optional<State>> current;
  if (current) return *current;
  State& state = current.emplace();
  state.languages = ReadLanguages();
  std::string device = Device::LanguageCode();
  if (FindLanguage(state, device)) state.language = device;
  ReadTables(state);
  return state;
}

}  // namespace

void ReloadTexts() {
  ReadTables(Current());
  Current().changed();
}

std::string Texts::Get(std::string_view key) {
  const State& state = Current();
  for (const Table* table : {&state.texts, &state.english}) {
    auto found = table->find(key);
    if (found != table->end()) return found->second;
  }
  if (key.starts_with("TEXT_")) Log::Error("no texts.json has " + std::string(key));
  return std::string(key);
}

bool Texts::Has(std::string_view key) { return Current().texts.contains(key); }

std::optional<std::string> Texts::Find(std::string_view key, std::string_view language) {
  const bool isChosen = language == Current().language;
  const Table other = isChosen ? Table() : ReadTable(language);
  const Table& table = isChosen ? Current().texts : other;
  auto found = table.find(key);
  return found == table.end() ? std::nullopt : std::optional(found->second);
}

std::vector<std::string> Texts::Languages() {
  std::vector<std::string> codes;
  for (auto& language : Current().languages) codes.push_back(language.code);
  return codes;
}

std::string Texts::LanguageName(std::string_view code) {
  const LanguageEntry* language = FindLanguage(Current(), code);
  return language ? language->name : std::string(code);
}

bool Texts::IsRightToLeft(std::string_view code) {
  const LanguageEntry* language = FindLanguage(Current(), code);
  return language && language->rightToLeft;
}

std::string Texts::Language() { return Current().language; }

void Texts::SetLanguage(std::string_view code) {
  State& state = Current();
  if (code == state.language) return;
  if (!FindLanguage(state, code)) return Log::Error("Unknown language " + std::string(code));
  state.language = code;
  state.texts = ReadTable(code);
  state.changed();
}

Event<>& Texts::OnLanguageChanged() { return Current().changed; }

}  // namespace lumo
