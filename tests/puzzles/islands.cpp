#include "puzzles/islands.h"

#include "puzzles/animals/animals_level.h"
#include "puzzles/animals/care_puzzle.h"
#include "puzzles/framework/puzzle_controller.h"
#include "puzzles/solve.h"

namespace lumo::Puzzles {

static Ref<PuzzleLevelBase> Level() { return FindFirst<PuzzleLevelBase>(); }

Ref<PuzzleLevelBase> OpenIsland(Child& child, const std::string& scene) {
  child.LoadScene("BesideAnIsland");
  Scenes::Load(scene);
  child.WaitUntil([&] { return Scenes::IsLoaded(scene); });
  child.Wait(0.3f);
  return Level();
}

void TapStandOf(Child& child, const std::string& item) {
  for (auto& stand : FindAll<ItemStand>())
    if (stand->itemObject->Name() == item) return child.Tap(stand);
}

void MoveOnIsland(Child& child) {
  if (!Level()) return;
  Ref<PuzzleBase> kind = Level()->GetCurrentPuzzle();
  if (!kind) {
    Ref<ItemStand> stand = FindFirst<ItemStand>();
    if (stand && stand->Button_Main->buttonEnabled && stand->Position().x < 9) child.Tap(stand);
    return;
  }
  if (ScenePuzzle::Instance->isPuzzleComplite) {
    if (auto arrow = FindFirst<SlideableButton>()) child.Tap(arrow);
    return;
  }
  if (auto bush = FindFirst<ItemBush>(); bush && bush->CO_Collider->Enabled()) return child.Tap(bush);
  auto care = kind.As<CarePuzzle>();
  if (!care) return MakeAMove(child, kind);
  if (care->Wanted() && care->Wanted()->GetState() == ItemDraggable_Puzzle::State::IDLE)
    child.Drag(care->Wanted(), care->currentObject->center, 0.2f);
}

bool PlayIslandUntil(Child& child, const std::function<bool()>& condition) {
  for (double end = Time::Now() + 900; !condition() && Time::Now() < end;) {
    int64_t before = Time::Frame();
    MoveOnIsland(child);
    if (Time::Frame() == before) child.Idle(0.1f);
  }
  return condition();
}

static void WatchTheLevel(Child& child) {
  Level()->OnMinimumLoopReached.Add([&child] { child.Done(); });
  Level()->OnFinish.Add([&child] { child.Done(); });
}
HOW_TO_PLAY(RoreDiziroController, {.move = MoveOnIsland, .watch = WatchTheLevel, .patience = 900})
HOW_TO_PLAY(AnimalsController, {.move = MoveOnIsland, .watch = WatchTheLevel})

}  // namespace lumo::Puzzles
