/*
 * Describes one group of recordings as an asset: its name, its root folder and the settings for
 * its tracks. Both folder getters use NameIn.
 */
#pragma once

#include "framework/core/localization_manager.h"
#include "framework/ui/audio/audio_track.h"

namespace lumo {

struct FolderPath {
  std::string _folderPath;
  RECORD(_folderPath)
  const std::string& Value() const { return _folderPath; }
};

// For tools that make localised tracks: where each language's recordings and tracks of one group are kept.
class AudioTrackGroup : public DataAsset {
  FIELDS(DataAsset, _groupName, _folderPath, _audioTrackSetting)
  const Ref<AudioTrackSettingsSO>& AudioTrackSetting() const { return _audioTrackSetting; }
  // Looks at the name only; a missing folder or setting doesn't count.
  bool IsNullOrEmpty() const { return _groupName.empty(); }
  const std::string& GetGroupName() const { return _groupName; }
  std::string GetAudioFileFolder(const LanguageIdentifier& language) const;
  std::string GetAudioTrackFolder(const LanguageIdentifier& language) const;

 private:
  // Group "Intro" with language name "English" gives "Intro_English". Changing this form moves
  // both folder levels.
  std::string NameIn(const LanguageIdentifier& language) const { return _groupName + "_" + language.LanguageName(); }

  std::string _groupName;
  FolderPath _folderPath;
  Ref<AudioTrackSettingsSO> _audioTrackSetting;
};

}  // namespace lumo
