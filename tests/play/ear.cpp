#include "ear.h"

#include "bench/visit.h"
#include "framework/ui/audio/music.h"
#include "framework/ui/audio/speech.h"

namespace lumo {

std::string Ear::Listen(double seconds, bool isInGame) {
  const std::string speech = ListenToSpeech(seconds), music = ListenToMusic(seconds, isInGame);
  return speech.empty() ? music : speech;
}

static std::vector<Ref<Voice>> Heard(bool (*isOfKind)(const AudioClip&)) {
  constexpr float kFadedAway = 0.005f;
  std::vector<Ref<Voice>> voices;
  for (auto& voice : Audio::Playing())
    if (isOfKind(*voice->Clip()) && voice->HasBegun() && voice->Volume() > kFadedAway) voices.push_back(voice);
  return voices;
}

static std::string Both(const std::vector<Ref<Voice>>& voices) {
  return voices[0]->Clip()->name + " and " + voices[1]->Clip()->name;
}

// Only greetings and thanks may sound in chorus.
std::string Ear::ListenToSpeech(double seconds) {
  constexpr double kUnnoticed = 0.3;
  const std::vector<Ref<Voice>> lines = Heard(Speech::IsLine);
  const bool isChorus = std::ranges::all_of(lines, [](auto& line) { return line->Clip()->kind == "greeting"; });
  together_ = lines.size() > 1 && !isChorus ? together_ + seconds : 0;
  return together_ > kUnnoticed ? "two lines sound at once: " + Both(lines) : "";
}

// A game may do without music. One that has begun with it keeps some to its end, on all its screens.
std::string Ear::ListenToMusic(double seconds, bool isInGame) {
  constexpr double kCrossFade = 0.6, kPatience = 3;
  const std::vector<Ref<Voice>> tunes = Heard(Music::IsTune);
  gameHasMusic_ = isInGame && (gameHasMusic_ || !tunes.empty());
  const bool needsMusic = gameHasMusic_ || IsInGridLobby();
  silent_ = needsMusic && tunes.empty() ? silent_ + seconds : 0;
  clashing_ = tunes.size() > 1 ? clashing_ + seconds : 0;
  if (clashing_ > kCrossFade) return "two tunes play at once: " + Both(tunes);
  if (silent_ > kPatience) return isInGame ? "the game's music has ended" : "the lobby stays without its music";
  return "";
}

}  // namespace lumo
