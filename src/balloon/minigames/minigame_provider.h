#pragma once

#include "engine/engine.h"

namespace lumo::BalloonAdventure {

// A plan of little games in a fixed order, one after every few pops. The rides shuffle theirs and don't use it.
class MinigameProvider : public Component {
  FIELDS(Component, _minigameNumPerLevel, _blowUpNeededToSpawnMinigame, _relatedMinigamess)
  struct RelatedMinigame {
    int queueNumber = 0;          // 0 leaves it out
    std::string relatedMinigame;  // a template
    RECORD(queueNumber, relatedMinigame)
  };

  static Ref<MinigameProvider> Create(std::vector<RelatedMinigame> arrayMiniGames, int numb, int blowUp);
  void Init();
  bool IsTimeforMinigame();    // asked once for each popped balloon
  std::string NextMinigame();  // empty when all have had their turn
  void ResetValues();

 private:
  int _minigameNumPerLevel = 0, _blowUpNeededToSpawnMinigame = 0;
  std::vector<RelatedMinigame> _relatedMinigamess, _minigameManagers;
  int _blownUpCounter = 0, _minigamesPlayed = 0;
};

}  // namespace lumo::BalloonAdventure
