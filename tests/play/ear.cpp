#include "ear.h"

#include "engine/engine.h"
#include "framework/ui/audio/speech.h"

namespace lumo {

std::string Ear::Listen(double seconds) { return ListenToSpeech(seconds); }

static std::vector<Ref<Voice>> Lines() {
  std::vector<Ref<Voice>> lines;
  for (auto& voice : Audio::Playing())
    if (Speech::IsLine(*voice->Clip()) && voice->HasBegun() && voice->Volume() > 0) lines.push_back(voice);
  return lines;
}

// Only greetings and thanks may sound in chorus.
std::string Ear::ListenToSpeech(double seconds) {
  constexpr double kUnnoticed = 0.3;
  const std::vector<Ref<Voice>> lines = Lines();
  const bool isChorus = std::ranges::all_of(lines, [](auto& line) { return line->Clip()->kind == "greeting"; });
  together_ = lines.size() > 1 && !isChorus ? together_ + seconds : 0;
  if (together_ <= kUnnoticed) return "";
  return "two lines sound at once: " + lines[0]->Clip()->name + " and " + lines[1]->Clip()->name;
}

}  // namespace lumo
