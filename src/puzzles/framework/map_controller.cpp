#include "puzzles/framework/map_controller.h"

#include "framework/core/manager_time.h"

namespace lumo::Puzzles {

REGISTER_TYPE(MapController)

void MapController::Init() {
  SC_ParalexManager->Init();
  SC_ParalexManager->Hide();
  SC_SliceExtraItem->Init();
  SC_ParalexManager->CallBack_EndParalex.Set(this, [this] {
    Callback_ParalexEnd();
    if (SC_SliceExtraItem->object->IsActive()) SC_SliceExtraItem->Activate();
  });
  SC_SliceExtraItem->CallBack_ItemBushAnimationEnd.Set(this, [this] {
    Callback_StartPuzzle();
    SC_SliceExtraItem->FadeAway(0.2f);
  });
}

void MapController::ActivateParalex(bool loop, bool loadSliceExtraItem) {
  loadSliceExtraItem ? SC_SliceExtraItem->Show() : SC_SliceExtraItem->Hide();
  SC_BalloonParalex->paralexEnabled = SC_ItemParalex->paralexEnabled = !loop;
  SC_ParalexManager->Activate(loop);
}

void MapController::StopParalex() {
  SC_BalloonParalex->EndParalex();
  SC_ParalexManager->StopParalex();
}

void MapController::HideParalexAfterDelay(float delay) {
  ManagerTime::Delay(delay, this, {this, &MapController::HideParalex});
}

void MapController::ResetMap() {
  SC_PuzzleMap->ShowAgain();
  SC_SliceExtraItem->Hide();
}

void MapController::DeactivateMap() {
  SC_PuzzleMap->HideMap(false, 0);
  SC_PuzzleMap->StopAllSounds();
  SC_SliceExtraItem->Hide();
  HideParalex();
  StopRoutines();
}

}  // namespace lumo::Puzzles
