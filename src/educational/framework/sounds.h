#pragma once

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/any_of.h"

namespace lumo::Educational {

// A game's sounds, by clip or by name. Voice lines are spoken in the language in force; a missing clip is silence.
// What loops or is spoken ends when the lobby removes the game.
class Sounds {
 public:
  struct Sound {
    Sound(const Ref<AudioClip>& clip) : name(clip ? clip->name : ""), clip(clip) {}
    Sound(std::string name) : name(std::move(name)) {}
    Sound(const char* name) : name(name) {}
    std::string name;
    Ref<AudioClip> clip;
  };

  static float Play(const Sound& sound);  // in how many seconds it is over
  static void PlayUnlessPlaying(const Sound& sound);
  static void Loop(const Sound& sound, float volume = 1);
  static void Stop(const Sound& sound, float fadeSeconds = 0);
  static bool IsPlaying(const Sound& sound);

  // Plays it and waits for its end, unless the grown-ups have switched sounds off: co_await Sounds::Say(question).
  static Routine Say(Sound sound);
  static std::string Praise() { return AnyOf("fx_tx_lumo_success_", 9); }
  static std::string NarratorsPraise() { return AnyOf("fx_tx_tessa_success_", 8); }
  static std::string Success() { return Random::Value() > 0.5f ? "fx_successhigh2" : "fx_successhigh5"; }
  static std::string Number(int number) { return "fx_tx_lumo_" + std::to_string(number); }
  static std::string Note(size_t step);  // of a scale that goes up
  // Its name; other answers have none.
  static void PlayIfNumber(const std::string& answer, const std::string& character = "fx_tx_lumo_");
};

}  // namespace lumo::Educational
