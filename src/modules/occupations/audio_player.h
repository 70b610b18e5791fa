#pragma once

#include "modules/occupations/trade.h"

namespace lumo::Occupations {

// The module's music, and what its characters say. Without the module's scene it does nothing.
class AudioPlayer : public Component {
 public:
  struct Reaction {
    CharacterReactionType reactionType = CharacterReactionType::Unidentified;
    Gender gender = Gender::Unidentified;
    std::vector<std::string> audioClips;
    RECORD(reactionType, gender, audioClips)
  };
  FIELDS(Component, reactionClips, clipNames, clipVolume)

  static inline Ref<Puppet> speaker;  // whose lips move

  static void StartBackgroundMusic(const Place& place = {});
  static void FadeOutBackground(float fadeOutTime);
  static void StopAudioPLayer();
  static void Say(const std::string& line);
  static void Teach(const std::string& line);  // in the clear voice, which no man's lips follow
  static Routine WaitFor(std::string line);    // until it is over
  static void StopReactionSound();
  static void PlayCharacterIntroSfx(const Ref<CharacterModel>& character);
  static void StopCharacterIntroduction();

  void OnWake() override { BecomeTheOnly(_instance, this); }
  void OnEnable() override { Listen(true); }
  void OnDisable() override { Listen(false); }

 private:
  void Listen(bool listens);
  void PlaySfx(const std::string& clipName, float);  // once at a time, and always at full volume
  void PlaySfxParallel(const std::string& clipName, float volume);
  void PlayCharacterDscrptnSfx(CharacterType characterType);
  void PlayReactionSfx(CharacterReactionType reaction);
  Ref<ItemAudioSource> PlayLoopSfxParallel(const std::string& clipName);
  static Routine Introduce(Ref<CharacterModel> character);

  static inline Ref<AudioPlayer> _instance;
  std::vector<Reaction> reactionClips;
  std::vector<std::string> clipNames;  // for places without music of their own
  float clipVolume = 0.6f;
  RoutineHandle _introduction;
  Ref<CharacterModel> _introduced;
  std::string _reactionSound, _currentBackgroundSound;
};

}  // namespace lumo::Occupations
