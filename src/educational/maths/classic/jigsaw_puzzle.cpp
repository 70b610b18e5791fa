#include "educational/maths/classic/jigsaw_puzzle.h"

#include <numeric>

#include "educational/framework/items/scene_objects_animator.h"
#include "educational/framework/symbol_start_data.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_JigsawPuzzle)
REGISTER_TYPE(JigsawPuzzleStartData)

static constexpr float kReach = 4, kPopTime = 0.5f, kLookTime = 1.5f;

void Game_JigsawPuzzle::Warmup(const StartData& startData) {
  auto& data = StartDataAs<JigsawPuzzleStartData>(startData);
  std::vector<size_t> picked(data.JigsawPuzzleDataList.size());
  std::iota(picked.begin(), picked.end(), 0);
  for (size_t each : PickForAPlay(picked, data.PuzzlesPerPlay)) {
    _gameplaySequence.push_back(data.JigsawPuzzleDataList[each]);
    if (!data.SpokenNames.empty()) _spokenNames.push_back(data.SpokenNames.at(each));
  }
  _roundsToPlay = static_cast<int>(_gameplaySequence.size());
  _loadSpritesHandle = Assets::Load<Sprite>(_gameplaySequence);
}

void Game_JigsawPuzzle::Activate(const StartData& startData) {
  SetData(kReach, Assets::Find<AudioClip>("fx_sparklesdrag"), Assets::Find<AudioClip>("fx_correct2"),
          Assets::Find<AudioClip>("fx_wrong7"));
  EducationalDraggingGameBase::Activate(startData);
  RefreshDraggables();
}

Routine Game_JigsawPuzzle::RoundStartSequence() {
  OnRoundStartSequenceStarted();
  _faintPicture->sprite = nullptr;
  _puzzleOutline->SetActive(true);
  Tween::Scale(_puzzleOutline, 1, kPopTime);
  co_await Seconds(kLookTime);
  Ref<Sprite> picture = Assets::Find<Sprite>(_gameplaySequence.at(static_cast<size_t>(_roundsPlayed)));
  for (auto& piece : _draggableItemBasesList) piece->SetData(SpritesData{.DraggableSprite = picture}, piece->ItemID);
  _dragItemsPanel->SetData(_draggableItemBasesList);
  SceneObjectsAnimator::AnimateObjects(this, _draggableItemBasesList, {1, 1, 1}, kPopTime,
                                       _tweaker.GSPuzzleAnimationSound);
  co_await Seconds(kLookTime);
  _faintPicture->sprite = picture;
  for (auto& piece : _draggableItemBasesList) piece->ScaleDown();
  _dragItemsPanel->ReturnAllItemsToInitialLocations();
  Sounds::Play(_tweaker.GSPuzzlePartsAnimationSound);
  co_await Seconds(kPopTime);  // until they lie on the tray
  co_await EducationalDraggingGameBase::RoundStartSequence();
}

Routine Game_JigsawPuzzle::RoundFinishSequence() {
  OnRoundFinishedSequenceStarted();
  _puzzleOutline->SetActive(false);
  if (!_spokenNames.empty())
    for (auto& line : _spokenNames.at(static_cast<size_t>(_roundsPlayed))) Sounds::Play(line);
  _faintPicture->sprite = nullptr;
  co_await Seconds(0.6f);  // until the last piece lies
  for (auto& piece : _draggableItemBasesList)
    Tween::MoveY(piece, piece->Position().y + 0.5f, 0.2f).SetEase(Ease::OutQuad).SetLoops(4, LoopType::Yoyo);
  Sounds::Play("fx_cartoonjump1");
  co_await Seconds(1.4f);
  SceneObjectsAnimator::AnimateObjects(this, _draggableItemBasesList, {}, kPopTime, "fx_pop1");
  co_await EducationalDraggingGameBase::RoundFinishSequence();
}

}  // namespace lumo::Educational::Maths
