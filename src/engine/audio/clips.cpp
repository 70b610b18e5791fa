/*
 * Finds clips by name in lists read from JSON, and makes them without reading any samples: a clip
 * gets its length and kind from the list, and a record that tells where its samples are.
 * StartClips reads the general list and registers the loader, which then fills the voice lists one
 * language at a time. FromBytes goes past the lists and hands a finished clip to the assets. The
 * lists sit in one library without a lock.
 */
#include "engine/audio/clips.h"

#include <set>
#include <unordered_map>

#include "engine/audio/backend.h"
#include "engine/audio/sound_decoder.h"
#include "engine/core/log.h"

namespace lumo {

namespace {

struct Entry {
  std::shared_ptr<const SoundFile> file;
  float length = 0;
  std::string kind;
};
using Entries = std::unordered_map<std::string, Entry>;

struct Library {
  Entries sounds;
  std::unordered_map<std::string, Entries> voices;  // by language
};
// Allocated and never deleted, so that it still stands while other statics are destroyed at exit.
Library& TheLibrary() {
  static Library& library = *new Library;
  return library;
}

Entry MakeEntry(const Data& path, const Data& length, const Data& kind, float gain = 1) {
  auto file = std::make_shared<SoundFile>();
  file->path = path.AsText();
  file->gain = gain;
  return {std::move(file), static_cast<float>(length.AsNumber()), kind.AsText()};
}

Data ReadIndex(const std::string& file) {
  return Assets::FileExists(file) ? Data::Parse(Assets::ReadFile(file), file) : Data();
}

const Entry* FindEntry(const Entries& entries, const std::string& name) {
  auto found = entries.find(name);
  return found == entries.end() ? nullptr : &found->second;
}

// A language's list is read when its first line is asked for. It is a list of [name, file, length, kind], for some
// recordings with a gain, because an object of thousands of members is slow to read.
const Entries& VoiceLines(const std::string& language) {
  // The language is entered before its file is read, so a missing list is looked for once and not
  // at every lookup.
  auto [lines, isNew] = TheLibrary().voices.try_emplace(language);
  if (!isNew) return lines->second;
  Data index = ReadIndex("voice/" + language + ".json");
  for (const Data& line : index.Items()) {
    auto& parts = line.Items();
    if (parts.size() < 4) continue;
    float gain = parts.size() > 4 ? static_cast<float>(parts[4].AsNumber()) : 1;
    lines->second[parts[0].AsText()] = MakeEntry(parts[1], parts[2], parts[3], gain);
  }
  return lines->second;
}

// "fx_pop1", "fx_tx_welcome", or the same line in a certain language: "voice/ka/fx_tx_welcome".
std::unique_ptr<Asset> LoadClip(const std::string& name) {
  std::string plainName = name;
  // An English voice line hides a sound of the same name, and the first clip that is loaded brings
  // in the English list, whatever its name is.
  const Entry* entry = FindEntry(VoiceLines("en"), name);
  if (!entry) entry = FindEntry(TheLibrary().sounds, name);
  if (!entry && name.starts_with("voice/")) {
    // In "voice/ka/fx_tx_welcome" the search from 6 finds the slash at 8: the language is the two
    // letters from 6 on, and the line's name starts at 9.
    size_t slash = name.find('/', 6);
    if (slash == std::string::npos) return nullptr;
    plainName = name.substr(slash + 1);
    entry = FindEntry(VoiceLines(name.substr(6, slash - 6)), plainName);
  }
  if (!entry) return nullptr;
  auto clip = std::make_unique<AudioClip>();
  clip->name = plainName;
  clip->backend->file = entry->file;
  clip->length = entry->length;
  clip->kind = entry->kind;
  return clip;
}

std::vector<std::string> ClipsWithLabel(std::string_view label) {
  std::set<std::string> names;
  if (label != "voice") return {};
  for (auto& [name, entry] : VoiceLines("en")) names.insert(name);
  return {names.begin(), names.end()};
}

}  // namespace

AudioClip::AudioClip() : backend(std::make_unique<ClipBackend>()) {}
AudioClip::~AudioClip() = default;

Ref<AudioClip> AudioClip::FromBytes(const std::string& bytes, std::string name) {
  const SoundDecoder sound(bytes);
  // This also guards the division by the rate below, which is 0 for what couldn't be opened.
  if (sound.Frames() == 0) {
    Log::Warning("the sound \"" + name + "\" can't be read");
    return nullptr;
  }
  auto clip = std::make_unique<AudioClip>();
  clip->name = std::move(name);
  clip->length = static_cast<float>(static_cast<double>(sound.Frames()) / sound.Rate());
  clip->backend->file = std::make_shared<SoundFile>(SoundFile{.bytes = bytes});
  // Taken before the move, after which the local pointer owns nothing.
  Ref<AudioClip> made = clip.get();
  Assets::Add(std::move(clip));
  return made;
}

void StartClips() {
  auto& library = TheLibrary();
  // The voice lists go too, and are read again when they are next asked for.
  library = {};
  const Data sounds = ReadIndex("sounds.json");
  for (auto& [name, sound] : sounds.Members())
    library.sounds[name] = MakeEntry(sound["file"], sound["length"], sound["kind"]);
  RegisterAssetLoader(typeid(AudioClip), LoadClip, ClipsWithLabel);
}

}  // namespace lumo
