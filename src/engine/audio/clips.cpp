#include "engine/audio/clips.h"

#include <set>
#include <unordered_map>

#include "engine/audio/backend.h"
#include "engine/audio/sound_reader.h"
#include "engine/core/log.h"

namespace lumo {

namespace {

struct Entry {
  std::shared_ptr<const SoundFile> file;
  float length = 0;
};
using Entries = std::unordered_map<std::string, Entry>;

struct Library {
  Entries sounds;
  std::unordered_map<std::string, Entries> voices;  // by language
};
Library& TheLibrary() {
  static Library& library = *new Library;
  return library;
}

Entries ReadEntries(const Data& data) {
  Entries entries;
  for (auto& [name, value] : data.Members()) {
    auto file = std::make_shared<SoundFile>();
    file->path = value["file"].AsText();
    entries[name] = {std::move(file), static_cast<float>(value["length"].AsNumber())};
  }
  return entries;
}

Data ReadIndex(const std::string& file) {
  return Assets::FileExists(file) ? Data::Parse(Assets::ReadFile(file), file) : Data();
}

const Entry* FindEntry(const Entries& entries, const std::string& name) {
  auto found = entries.find(name);
  return found == entries.end() ? nullptr : &found->second;
}

// In English, else in the language that has it: some forms of words exist in one alone.
const Entry* FindVoiceLine(const std::string& name) {
  auto& library = TheLibrary();
  if (const Entry* line = FindEntry(library.voices["en"], name)) return line;
  for (auto& [language, lines] : library.voices)
    if (const Entry* line = FindEntry(lines, name)) return line;
  return nullptr;
}

// "fx_pop1", "fx_tx_welcome", or the same line in a certain language: "voice/ka/fx_tx_welcome".
std::unique_ptr<Asset> LoadClip(const std::string& name) {
  auto& library = TheLibrary();
  std::string plainName = name;
  const Entry* entry = FindVoiceLine(name);
  if (!entry) entry = FindEntry(library.sounds, name);
  if (!entry && name.starts_with("voice/")) {
    size_t slash = name.rfind('/');
    plainName = name.substr(slash + 1);
    auto language = library.voices.find(slash > 6 ? name.substr(6, slash - 6) : "");
    if (language != library.voices.end()) entry = FindEntry(language->second, plainName);
  }
  if (!entry) return nullptr;
  auto clip = std::make_unique<AudioClip>();
  clip->name = plainName;
  clip->backend->file = entry->file;
  clip->length = entry->length;
  return clip;
}

std::vector<std::string> ClipsWithLabel(std::string_view label) {
  std::set<std::string> names;
  if (label != "voice") return {};
  for (auto& [language, lines] : TheLibrary().voices)
    for (auto& [name, entry] : lines) names.insert(name);
  return {names.begin(), names.end()};
}

}  // namespace

AudioClip::AudioClip() : backend(std::make_unique<ClipBackend>()) {}
AudioClip::~AudioClip() = default;

Ref<AudioClip> AudioClip::FromBytes(const std::string& bytes, std::string name) {
  float length = 0;
  if (!ReadSoundLength(bytes, length)) {
    Log::Warning("the sound \"" + name + "\" can't be read");
    return nullptr;
  }
  auto clip = std::make_unique<AudioClip>();
  clip->name = std::move(name);
  clip->length = length;
  clip->backend->file = std::make_shared<SoundFile>(SoundFile{"", bytes});
  Ref<AudioClip> made = clip.get();
  Assets::Add(std::move(clip));
  return made;
}

void StartClips() {
  auto& library = TheLibrary();
  library.sounds = ReadEntries(ReadIndex("sounds.json"));
  library.voices.clear();
  Data voices = ReadIndex("voices.json");
  for (auto& [language, lines] : voices.Members()) library.voices[language] = ReadEntries(lines);
  RegisterAssetLoader(typeid(AudioClip), LoadClip, ClipsWithLabel);
}

}  // namespace lumo
