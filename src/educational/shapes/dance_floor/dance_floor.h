#pragma once

#include "educational/framework/game_base.h"
#include "engine/puppet/puppet.h"
#include "toolkit/education/click_detector.h"

// The scene "DanceFloor": whoever is tapped says hello, dances and counts. It has no end, and so no tile in a lobby.
namespace lumo::Educational::Shapes::DanceFloor {

struct DanceFloorTD {
  float AnimationTime = 1.2f;  // of each walk
  RECORD(AnimationTime)
};

class DanceFloorCharacter : public Clickable {
  FIELDS(Clickable, CharacterBackgroundAudio, _countClip, _characterSpeechAudioList, _animator)
  void OnWake() override { _home = Position(); }
  Routine SpeechSequence(Vec3 danceFloorLocation, float animationTime);
  Ref<AudioClip> CharacterBackgroundAudio;

 private:
  void PlayMoveAnimation() { _animator->SetTrigger("EnterStage"); }
  void PlayMoveoutAnimation() { _animator->SetTrigger("Reset"); }
  Routine Say(Ref<AudioClip> line);
  Ref<AudioClip> _countClip;
  std::vector<Ref<AudioClip>> _characterSpeechAudioList;
  Ref<Puppet> _animator;
  Vec3 _home;
};

class ItemDanceFloorLight : public Component {
  FIELDS(Component, _mainImage, _tilesColorList)
  METHODS(Component, PlayBeatAnimation)
  void PlayBeatAnimation() { _mainImage->color = Random::Element(_tilesColorList); }
  Ref<SpriteRenderer> _mainImage;
  std::vector<Color> _tilesColorList;
};

class ItemTreeLight : public Component {
  FIELDS(Component, _mainImage, _turnedOnSpritesList)
  METHODS(Component, PlayBeatAnimation)
  void PlayBeatAnimation() { _mainImage->sprite = Random::Element(_turnedOnSpritesList); }
  Ref<SpriteRenderer> _mainImage;
  std::vector<Ref<Sprite>> _turnedOnSpritesList;
};

class Game_DanceFloor : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _tweaker, _danceFloorCharactersList, _danceFloorLocation, _clickDetector)
  void OnFirstFrame() override { Activate(nullptr); }
  void Activate(const StartData& startData) override;

 private:
  void CheckCharacterHit(Ref<Clickable> hit);
  Routine MoveToDancefloorSequence(Ref<DanceFloorCharacter> character);
  void Invite(const Ref<DanceFloorCharacter>& character);

  DanceFloorTD _tweaker;
  std::vector<Ref<DanceFloorCharacter>> _danceFloorCharactersList;
  Ref<Transform> _danceFloorLocation;
  Ref<ClickDetector> _clickDetector;
};

}  // namespace lumo::Educational::Shapes::DanceFloor
