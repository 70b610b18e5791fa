/*
 * Runs a chart of numbers from which some blocks are taken out, dealt to a tray and dragged back
 * into their gaps. Activate numbers the blocks, then PrepareRound picks the gaps, fills the tray
 * and starts the opening sequence, in that order, since each step reads the lists that the one
 * before has filled. After that the landings drive the game: each raises _roundsPlayed, and either
 * a block that was held back takes the freed slot or the last landing ends the game.
 */
#include "educational/counting/number_charts.h"

#include <numeric>

#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_NumberCharts)
REGISTER_TYPE(ItemNumberDraggable)
REGISTER_TYPE(ItemNumberPlace)

// ---- the rules

std::vector<int> NumberChartRandomizer::GetRandomCellIndexes(std::vector<int> numbersList, int cellsToPlaceCount) {
  // The list is a copy, so the caller's cells stay as they are. Each pick leaves it together with
  // its neighbours, and when it runs dry the result is shorter than was asked for.
  std::vector<int> chosen;
  while (std::ssize(chosen) < cellsToPlaceCount && !numbersList.empty())
    RemoveAdditional(numbersList, chosen.emplace_back(Utils::GetRandomElementAndRemove(numbersList)));
  return chosen;
}

void NumberChartRandomizer::RemoveAdditional(std::vector<int>& listToRemove, int randomNumber) {
  // Cells lie row by row, so cell 7 strikes out 6, 8, 2 and 12. Values off the chart, such as -1
  // for cell 0, match nothing. Cell 4 also strikes out 5, although that one begins the next row.
  constexpr int kColumns = 5;
  for (int step : {-1, 1, -kColumns, kColumns}) std::erase(listToRemove, randomNumber + step);
}

void Game_NumberCharts::Activate(const StartData&) {
  // Serves both as the number of gaps to make and as the number of landings that end the game, so
  // that many gaps must be found.
  _roundsToPlay = 6;
  _dragSound = _tweaker.DragSound->name;
  _drag = {.ease = Ease::InOutExpo};
  Init();
  PrepareRound();
}

void Game_NumberCharts::Init() {
  ListenToTheGuide();
  // The ids follow the order of the list, from "1" up, so the blocks must be listed in the order
  // of their numbers.
  for (int number = 0; auto& block : _numberDraggableList) {
    block->SetID(std::to_string(++number));
    block->SetText(block->GetID());
    block->SetCanDrag(false);
  }
}

void Game_NumberCharts::PrepareRound() {
  ActivatePlayableCells();
  SetPlaces();
  StartRoutine(RoundStartSequence());
}

void Game_NumberCharts::ActivatePlayableCells() {
  std::vector<int> cells(_numberPlaceList.size());
  std::iota(cells.begin(), cells.end(), 0);
  // One index picks both the block and its cell, so the two lists must run in parallel. The cell
  // takes over the block's id, which is what pairs them.
  for (int index : NumberChartRandomizer::GetRandomCellIndexes(cells, _roundsToPlay)) {
    Draggable block = _draggableBaseList.emplace_back(_numberDraggableList.at(index));
    block->Init();
    AddListeners(block);
    Place cell = _placesBaseList.emplace_back(_numberPlaceList.at(index));
    cell->SetID(block->GetID());
    cell->Activate(true);
  }
  // Shuffled only after the pairing, so that the tray's order doesn't follow the order of the
  // gaps.
  Utils::Shuffle(_draggableBaseList);
}

void Game_NumberCharts::SetPlaces() {
  // With four slots and six blocks, the first four are put into the tray and the other two wait in
  // _additionalDraggableList.
  for (size_t i = 0; auto& block : _draggableBaseList) {
    if (i < _numberCellPlacesList.size())
      block->SetPosition(_numberCellPlacesList[i++]->Position());
    else
      _additionalDraggableList.push_back(block);
  }
}

Routine Game_NumberCharts::RoundStartSequence() {
  const NumberChartsTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  Sounds::Play(td.PanelSpawnSound);
  GrowIn(_panelGO->transform, 1, td.PanelSpawnTime, td.PanelSpawnEase);
  co_await Seconds(td.DelayAfterPanelSpawn);
  co_await SpawnGivenNumbers();
  co_await Seconds(td.DelayAfterAllNumberSpawn);
  std::vector<Draggable> tray = Utils::DistinctSubtractArrays(_draggableBaseList, _additionalDraggableList);
  for (auto& block : tray) co_await SpawnInTray(block);
  co_await Seconds(td.DelayAFterAllDraggableNumbersSpawn);
  co_await Sounds::Say(gameIntroductionAudio());
  // Dragging is allowed only after the introduction has been heard.
  for (auto& block : tray) block->SetCanDrag(true);
  SetRoundOpen(true);
}

Routine Game_NumberCharts::SpawnGivenNumbers() {
  const NumberChartsTD& td = _tweaker;
  for (Draggable block : _numberDraggableList) {
    // Blocks that belong to a gap are passed over here; they appear in the tray instead.
    if (Utils::Contains(_draggableBaseList, block)) continue;
    ManagerSounds::PlayEffect(td.NumberSpawnSound->name, 0, 0, false, {}, 0.4f);
    block->Spawn(1, td.NumberSpawnTime, td.NumberSpawnEase);
    block->GetCollider()->SetEnabled(false);
    co_await Seconds(td.DelayAfterNumberSpawn);
  }
}

Routine Game_NumberCharts::SpawnInTray(Draggable block) {
  Sounds::Play(_tweaker.DraggableNumberSpawnSound);
  block->Spawn(1, _tweaker.DraggableNumberSpawnTime, _tweaker.DraggableNumberSpawnEase);
  co_await Seconds(_tweaker.DelayAfterDraggableNumberSpawn);
}

void Game_NumberCharts::TakeDraggableToCorrectPosition(Draggable block, Place cell) {
  // The cell must become the parent first, because the move below ends at the local origin, which
  // is then the cell itself.
  block->transform->SetParent(cell->transform);
  RemoveListeners(block);
  block->SetSortingAfterTime(_tweaker.NumberMoveTime, CountingDraggableBase::kAtRest);
  Tween::Scale(block, 1, _tweaker.NumberMoveTime);
  // Block and cell are captured by value, as this method has returned long before the move ends.
  Tween::MoveLocal(block, {}, _tweaker.NumberMoveTime).OnComplete(this, [=, this] {
    CheckForFinish(block);
    CorrectlyPlacedDraggableAction(block);
    cell.As<ItemNumberPlace>()->_contentGO->SetActive(false);
    PlayParticle(block->transform);
    CorrectAction();
  });
}

void Game_NumberCharts::CheckForFinish(const Draggable& placed) {
  // With six gaps and four slots, the first two landings each call up a waiting block, the next
  // three do nothing here, and the sixth closes the round.
  if (++_roundsPlayed == _roundsToPlay) {
    SetRoundOpen(false);
    StartRoutine(RoundEndSequence());
  } else if (!_additionalDraggableList.empty()) {
    StartRoutine(SpawnNew(placed->GetStartingPosition()));
  }
}

Routine Game_NumberCharts::SpawnNew(Vec3 slot) {
  // The block leaves the waiting list as it is drawn, so no later landing can draw it again.
  Draggable block = Utils::GetRandomElementAndRemove(_additionalDraggableList);
  block->transform->SetLocalPosition(slot);
  co_await SpawnInTray(block);
  block->SetCanDrag(true);
}

Routine Game_NumberCharts::RoundEndSequence() {
  co_await Seconds(_tweaker.DelayBeforeRoundEnd + _tweaker.DelayAfterRoundEnd);
  co_await Speech::Silence();  // the last number is heard out
  co_await GameFinish();
}

// ---- a cell

void ItemNumberPlace::TouchIn() {
  // The exchange returns the old flag, so the pop sounds on the first touch and not again until
  // TouchOut has cleared it.
  if (!std::exchange(_isColliding, true)) Sounds::PlayUnlessPlaying("fx_pop1");
  CountingPlaceBase::TouchIn();
}

void ItemNumberPlace::TouchOut() {
  _isColliding = false;
  CountingPlaceBase::TouchOut();
}

}  // namespace lumo::Educational::Counting
