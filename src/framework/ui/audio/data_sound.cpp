/*
 * Makes named sounds from clips or from names alone, and picks the voice lines out of a library's
 * clips. The Create overloads all end in the one with an alias, which fills the fields.
 */
#include "framework/ui/audio/data_sound.h"

namespace lumo {

REGISTER_TYPE(AudioClipPack)
REGISTER_TYPE(DataSoundContainer)
REGISTER_TYPE(MainSoundsLib)

std::shared_ptr<DataSound> DataSound::Create(const std::string& soundName, float volume, bool isTemp, bool isLocal) {
  // Starts without a clip, so that Init looks it up by the name.
  auto made = Create(Ref<AudioClip>(), soundName, volume, isTemp, isLocal);
  made->Init();
  return made;
}

std::shared_ptr<DataSound> DataSound::Create(const Ref<AudioClip>& audioClip, float volume, bool isTemp, bool isLocal) {
  // Needs a clip that isn't null, as its name is read here.
  return Create(audioClip, audioClip->name, volume, isTemp, isLocal);
}

std::shared_ptr<DataSound> DataSound::Create(const Ref<AudioClip>& audioClip, const std::string& soundNameAlias,
                                             float volume, bool isTemp, bool isLocal) {
  auto made = std::make_shared<DataSound>();
  // Init isn't called here: it would replace the alias with the clip's own name.
  made->soundName = soundNameAlias;
  made->sound = audioClip;
  made->volume = volume;
  made->_isTemp = isTemp;
  made->_isLocal = isLocal;
  return made;
}

void DataSound::Init() {
  if (sound) {
    soundName = sound->name;
  } else {
    // Since Unload keeps the name, calling Init afterwards looks the clip up again.
    sound = Assets::Find<AudioClip>(soundName);
  }
}

DataSound* FindByName(std::vector<DataSound>& sounds, std::string_view name) {
  auto found = std::ranges::find(sounds, name, &DataSound::soundName);
  // Points into the vector, so it is valid only until that grows or is changed; among equal names
  // the first wins.
  return found == sounds.end() ? nullptr : &*found;
}

DataSound* DataSoundContainer::Find(std::string_view name) { return FindByName(_dataSoundsList, name); }

std::vector<Ref<AudioClip>> DataSoundsLib::SampleClipNames(const std::vector<Ref<AudioClip>>& audioClips,
                                                           std::string_view startWith) {
  std::vector<Ref<AudioClip>> found;
  for (auto& clip : audioClips)
    if (clip && clip->name.starts_with(startWith)) found.push_back(clip);
  return found;
}

std::vector<Ref<AudioClip>> DataSoundsLib::GetAllAudioName() const {
  // "fx_tx_hello" is taken, "fx_click" is not. Clips found in several places stay repeated.
  std::vector<Ref<AudioClip>> lines = SampleClipNames(arraySimpleClips, "fx_tx");
  for (auto& pack : arrayAudioClipsPack) {
    if (!pack) continue;
    auto more = SampleClipNames(pack->arrayAudioClips, "fx_tx");
    lines.insert(lines.end(), more.begin(), more.end());
  }
  return lines;
}

}  // namespace lumo
