#pragma once

#include "engine/engine.h"

namespace lumo {

class AudioSystemSource;

// Something that can be played, whatever kind of track is behind it.
class AudioTrackBaseSO : public DataAsset {
  FIELDS(DataAsset)
  // The callback gets the words that are spoken; the voice is none when nothing plays.
  virtual Ref<AudioSystemSource> Play(Callback<std::string> subtitlesCallback) = 0;
  virtual void Stop() = 0;
  virtual bool IsPlaying() = 0;
  virtual std::vector<Ref<AudioSystemSource>> GetPlayingAudioSources() = 0;
};

}  // namespace lumo
