#pragma once

#include "puzzles/animals/care_puzzle.h"

namespace lumo::Puzzles {

struct PuzzleContentFeeding {
  PuzzleContent correctContent;
  std::vector<PuzzleContent> WrongContentArray;
  Vec2 mouth;  // in the animal's picture
  float mouthWidth = 1;
  RECORD(correctContent, WrongContentArray, mouth, mouthWidth)
  const std::string& GetCorrectID() const { return correctContent.Content_ID; }  // the animal's
};

struct EatSound {
  std::string filename;
  float offset_ms = 0;  // the pause after it, in seconds
  RECORD(filename, offset_ms)
};

struct Animal_Sounds {
  std::string animal_ID;
  EatSound ES_animal_sound, ES_food_sound;
  bool useAn = false;
  RECORD(animal_ID, ES_animal_sound, ES_food_sound, useAn)
};

// "What does a cow eat?" and its answer, put together from pieces.
class Feeding_VoiceLines : public Component {
  FIELDS(Component, _AES_what_does_a, _AES_what_does_an, _AES_eat, _AES_eats, _AS_arraySounds)
  void Play_WhatDoesAnimalEat(const std::string& animalID);
  void Play_AnimalEats(const std::string& animalID);

 private:
  const Animal_Sounds* SoundsOf(const std::string& animalID) const;
  Routine PlayVoiceSequence(std::vector<EatSound> pieces);

  EatSound _AES_what_does_a, _AES_what_does_an, _AES_eat, _AES_eats;
  std::vector<Animal_Sounds> _AS_arraySounds;
};

// Three times the animal gets its own food, from among two that it doesn't eat.
class Puzzle_Feeding : public CarePuzzle {
  FIELDS(CarePuzzle, _animalsFeedingArray, _FVL_voicelines, _IPS_starParticle, _openMouth)
  void Clear() override;

 private:
  Routine Play() override;
  void ShowHint() override;
  const PuzzleContentFeeding* GetCorrectFeedingObject(const std::string& animalID) const;
  Routine PlayFoodAnimation(const PuzzleContentFeeding& menu);
  void OpenMouth(const PuzzleContentFeeding& menu);
  void CloseMouth();

  std::vector<PuzzleContentFeeding> _animalsFeedingArray;
  Ref<Feeding_VoiceLines> _FVL_voicelines;
  Ref<ItemParticleSystem> _IPS_starParticle;
  Ref<Sprite> _openMouth;
  Ref<SpriteRenderer> _mouth;  // while it eats
};

}  // namespace lumo::Puzzles
