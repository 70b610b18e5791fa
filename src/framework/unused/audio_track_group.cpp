/*
 * Builds each language's folder for recordings under the group's path, and inside that a folder
 * for its tracks.
 */
#include "framework/unused/audio_track_group.h"

#include <filesystem>

namespace lumo {

REGISTER_TYPE(AudioTrackGroup)

std::string AudioTrackGroup::GetAudioFileFolder(const LanguageIdentifier& language) const {
  return (std::filesystem::path(_folderPath.Value()) / NameIn(language)).string();
}

std::string AudioTrackGroup::GetAudioTrackFolder(const LanguageIdentifier& language) const {
  return GetAudioFileFolder(language) + "/" + NameIn(language) + "_AudioTracks";
}

}  // namespace lumo
