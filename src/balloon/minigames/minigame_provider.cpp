#include "balloon/minigames/minigame_provider.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(MinigameProvider)

Ref<MinigameProvider> MinigameProvider::Create(std::vector<RelatedMinigame> arrayMiniGames, int numb, int blowUp) {
  Ref<MinigameProvider> provider = SceneObject::Create("MinigameProvider")->Add<MinigameProvider>();
  provider->_relatedMinigamess = std::move(arrayMiniGames);
  provider->_minigameNumPerLevel = numb;
  provider->_blowUpNeededToSpawnMinigame = blowUp;
  return provider;
}

void MinigameProvider::Init() {
  if (_minigameNumPerLevel == 0) _minigameNumPerLevel = 1;
  if (_blowUpNeededToSpawnMinigame == 0) _blowUpNeededToSpawnMinigame = 3;
  _minigameManagers = _relatedMinigamess;
  std::erase_if(_minigameManagers, [](auto& game) { return game.queueNumber <= 0; });
  std::ranges::stable_sort(_minigameManagers, {}, &RelatedMinigame::queueNumber);
  _blownUpCounter = _blowUpNeededToSpawnMinigame;
}

bool MinigameProvider::IsTimeforMinigame() {
  if (_minigamesPlayed >= _minigameNumPerLevel || --_blownUpCounter > 0) return false;
  _blownUpCounter = _blowUpNeededToSpawnMinigame;
  ++_minigamesPlayed;
  return true;
}

std::string MinigameProvider::NextMinigame() {
  if (_minigameManagers.empty()) return {};
  std::string next = _minigameManagers.front().relatedMinigame;
  _minigameManagers.erase(_minigameManagers.begin());
  return next;
}

void MinigameProvider::ResetValues() {
  _blownUpCounter = _blowUpNeededToSpawnMinigame;
  _minigamesPlayed = 0;
}

}  // namespace lumo::BalloonAdventure
