/*
 * Judges the sounding voices at each call and returns one complaint, or nothing. Speech, questions
 * and tunes keep clocks of their own between calls, so an Ear has to be called in step with the
 * game and told the seconds that have passed since the last call. Overlaps and silence must last a
 * while to count, which lets short fades go by.
 */
#include "ear.h"

#include "bench/visit.h"
#include "framework/ui/audio/music.h"
#include "framework/ui/audio/speech.h"

namespace lumo {

std::string Ear::Listen(double seconds, bool isInGame) {
  // Each part is asked before one answer is chosen, because a clock that missed a call would run
  // wrong. Outside a game the clock of the questions stands still.
  const std::string speech = ListenToSpeech(seconds), music = ListenToMusic(seconds, isInGame);
  const std::string question = isInGame ? ListenToQuestions(seconds) : "";
  return !speech.empty() ? speech : !question.empty() ? question : music;
}

static std::vector<Ref<Voice>> Heard(bool (*isOfKind)(const AudioClip&)) {
  constexpr float kFadedAway = 0.005f;
  std::vector<Ref<Voice>> voices;
  for (auto& voice : Audio::Playing())
    if (isOfKind(*voice->Clip()) && voice->HasBegun() && voice->Volume() > kFadedAway) voices.push_back(voice);
  return voices;
}

// Needs two voices: the callers' clocks are above zero only while more than one sounds.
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

// A child who thinks isn't asked again at once.
std::string Ear::ListenToQuestions(double seconds) {
  constexpr double kThinks = 7;
  auto isQuestion = [](const AudioClip& clip) { return clip.kind == "question" || clip.kind == "instruction"; };
  const std::vector<Ref<Voice>> questions = Heard(isQuestion);
  const std::string before = std::exchange(asking_, questions.empty() ? "" : questions[0]->Clip()->name);
  sinceAsked_ += seconds;
  // A question of 2 seconds that is gone after 1.5 was cut, as that is under 1.6. Gone after 1.7
  // it counts as finished, and the same one soon afterwards is a repeat.
  const bool wasCut = !before.empty() && asking_ != before && sinceAsked_ < 0.8 * length_;
  if (wasCut) asked_.clear();  // praise came between, and perhaps a new round
  auto isNews = [](const Touch& touch) {
    return touch.phase == TouchPhase::Began || IsOver(touch);
  };  // no resting thumb
  if (std::ranges::any_of(Input::Touches(), isNews)) asked_.clear();
  if (asking_.empty() || asking_ == before) return "";
  // The 7 seconds run from the beginning of the question, not from its end.
  const bool isAgain = asked_ == asking_ && sinceAsked_ < kThinks;
  asked_ = asking_;
  sinceAsked_ = 0;
  length_ = questions[0]->Clip()->length;
  return isAgain ? "it asks twice while the child thinks: " + asked_ : "";
}

// A game may do without music. One that has begun with it keeps some to its end, on all its screens.
std::string Ear::ListenToMusic(double seconds, bool isInGame) {
  constexpr double kCrossFade = 0.6, kPatience = 3;
  const std::vector<Ref<Voice>> tunes = Heard(Music::IsTune);
  // Once a tune was heard, the game owes music until a call comes from outside it.
  gameHasMusic_ = isInGame && (gameHasMusic_ || !tunes.empty());
  const bool needsMusic = gameHasMusic_ || IsInGridLobby();
  silent_ = needsMusic && tunes.empty() ? silent_ + seconds : 0;
  clashing_ = tunes.size() > 1 ? clashing_ + seconds : 0;
  if (clashing_ > kCrossFade) return "two tunes play at once: " + Both(tunes);
  if (silent_ > kPatience) return isInGame ? "the game's music has ended" : "the lobby stays without its music";
  return "";
}

}  // namespace lumo
