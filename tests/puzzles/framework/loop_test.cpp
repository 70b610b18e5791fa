#include <gtest/gtest.h>

#include "bench/visit.h"
#include "engine/player/census.h"
#include "engine/player/looking.h"
#include "engine/test_folder.h"
#include "play/heap.h"
#include "play/recorded.h"
#include "play/visitor.h"
#include "puzzles/framework/scene_components.h"
#include "puzzles/islands.h"

namespace lumo::Puzzles {
namespace {

bool IsSolved() { return ScenePuzzle::Instance->isPuzzleComplite; }

template <class T>
size_t Count() {
  return static_cast<size_t>(
      std::ranges::count_if(LoadedAssets(), [](auto* each) { return dynamic_cast<const T*>(each) != nullptr; }));
}

void SolveRound(Child& child, int round) {
  ASSERT_TRUE(PlayIslandUntil(child, [&] { return ScenePuzzle::Instance->RunCount() == round && IsSolved(); }));
}

TEST(PuzzleLoop, BeginsWithTheTappedItemAndLeavesAfterSixteenRoundsAndTheBalloons) {
  Child child;
  Ref<PuzzleLevelBase> level = OpenIsland(child, "Map_Farm");
  int ends = 0;
  PuzzleMap::EndPuzzleGameEvent = {&*level, [&] { ++ends; }};
  const long things = std::ssize(FindAll<ItemStand>());
  TapStandOf(child, "pig");
  std::vector<std::string> items;
  for (int round = 1; round <= 16; ++round) {
    SolveRound(child, round);
    items.push_back(level->GetCurrentCharacter()->Name());
  }
  EXPECT_EQ(items[0], "pig");
  EXPECT_EQ(std::ssize(std::set(items.begin(), items.begin() + things)), things);
  EXPECT_TRUE(std::equal(items.begin() + things, items.end(), items.begin()));

  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard("fx_chearing2"); }, 10.5f));  // the clock, for the arrow
  child.Idle(14);
  EXPECT_GT(FindAll<ItemBalloon>().size(), 5u);
  EXPECT_EQ(ends, 0);
  child.Idle(1.5f);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(PuzzleLoop, AThingKeepsTheColoursThatTheChildGaveItUntilTheEnd) {
  Child child;
  Ref<PuzzleLevelBase> level = OpenIsland(child, "Map_Vehicles");
  std::erase_if(level->PB_arrayPuzzles, [](auto& kind) { return kind->puzzleID != "color_fill"; });
  TapStandOf(child, "fire_engine");
  constexpr size_t chosen = 2;  // for all its parts
  auto isPainted = [](const Ref<ItemObject>& item) {
    return std::ranges::all_of(item->arrayLayers, [&](const Layer& layer) {
      return !layer.collider || layer.renderer->color == item->picture->colors.at(chosen);
    });
  };
  auto picker = [&]() -> Ref<ButtonPhysics> {
    const Ref<ItemObject> item = level->GetCurrentCharacter();
    for (auto& button : FindAll<ButtonPhysics>())
      if (auto color = button->Get<SpriteRenderer>(); color && item && color->color == item->picture->colors.at(chosen))
        return button;
    return nullptr;
  };
  for (int round = 1; round <= 16; ++round) {
    ASSERT_TRUE(PlayIslandUntil(child, [&] { return !IsSolved() && picker(); }));
    child.Idle(0.6f);  // the colours pop up
    child.Tap(picker());
    SolveRound(child, round);
    EXPECT_TRUE(isPainted(level->GetCurrentCharacter())) << level->GetCurrentCharacter()->Name();
  }
  EXPECT_TRUE(FindFirst<ProgressIndicator>()->Win());
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard("fx_chearing2"); }, 10.5f));
  child.Idle(5);
  auto isInView = [](const Ref<ItemObject>& item) { return Camera::Main()->View().Contains(item->center->Position()); };
  std::vector<Ref<ItemObject>> parade = FindAll<ItemObject>();
  std::erase_if(parade, [&](auto& item) { return !isInView(item); });
  EXPECT_EQ(parade.size(), 4u);
  for (auto& item : parade)  // beside the others one that is all in one colour gets its details back
    for (auto& layer : item->arrayLayers)
      EXPECT_EQ(layer.renderer->color,
                item->picture->colors.at(layer.index == item->BodySlot() ? chosen : static_cast<size_t>(layer.index)))
          << item->Name();
}

TEST(PuzzleLoop, TexturesObjectsAndMemoryStayFlat) {
  Child child(WithDrawing());
  child.drawsEveryFrame = false;
  OpenIsland(child, "Map_Sea");
  using Figures = std::array<size_t, 5>;
  Figures early{}, late{};  // the most in the first pass through all items and kinds, and in the rest
  for (int round = 1; round <= 16; ++round) {
    SolveRound(child, round);
    child.drawsEveryFrame = true;
    child.Step();
    child.drawsEveryFrame = false;
    Figures now{RenderTextures().size(), Count<Texture>() + Count<Material>(), FindAll<Transform>(true).size(),
                RunningTweens().size(), HeapBytes() >> 20};
    Figures& most = round <= 11 ? early : late;
    std::ranges::transform(most, now, most.begin(), [](size_t a, size_t b) { return std::max(a, b); });
  }
  // Items and kinds pair up by chance, which makes for small differences.
  constexpr Figures leeway{1, 3, 10, 3, 10};
  constexpr const char* names[] = {"render textures", "textures and materials", "objects", "tweens", "megabytes"};
  for (size_t i = 0; i < leeway.size(); ++i) EXPECT_LE(late[i], early[i] + leeway[i]) << names[i];
}

TEST(PuzzleLoop, AKindThatComesTwiceInARowIsStillPlayable) {
  Child child;
  Ref<PuzzleLevelBase> level = OpenIsland(child, "Map_Toys");
  for (auto& kind : std::vector(level->PB_arrayPuzzles)) {
    SCOPED_TRACE(kind->puzzleID);
    level->PB_arrayPuzzles = {kind};
    SolveRound(child, 2);
    child.Tap(FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>());
    child.Idle(1.5f);
    ASSERT_EQ(FindAll<ItemObject>().size(), 4u);  // those on the stands
  }
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(PuzzleLoop, TwoQuickTapsOnTheWayOutOfAPuzzleLeadToTheIsland) {
  Child child;
  OpenAlone(child, "PuzzleSea");
  child.Wait(4);
  child.Tap(FindFirst<ItemStand>()->Position());
  child.Wait(7);
  EXPECT_TRUE(TakeWayOut(child));
  ASSERT_TRUE(child.WaitUntil([] { return !FindAll<AbstractExitButton>().empty(); }, 1)) << "the island's own";
  TakeWayOut(child);
  child.Wait(2);
  EXPECT_FALSE(IsInGridLobby());
  TakeWayOut(child);
  child.Wait(2);
  EXPECT_TRUE(IsInGridLobby());
}

TEST(PuzzleLoop, AnIslandWithoutItsPuzzlesCanBeLeft) {
  TestFolder folder;
  folder.Write("content/puzzles/framework/scenes/ScenePuzzle.json", "{");
  Player child(folder.Quiet());
  OpenAlone(child, "PuzzleFarm");
  child.Wait(1);
  child.Tap(FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>());
  child.Wait(2);
  EXPECT_TRUE(IsInGridLobby());
}

TEST(PuzzleLoop, TheBushOpensByItselfAndOnlyOnce) {
  Child child;
  Ref<PuzzleLevelBase> level = OpenIsland(child, "Map_Bugs");
  std::erase_if(level->PB_arrayPuzzles, [](auto& kind) { return !kind->useSliceExtraItem; });
  TapStandOf(child, "snail");
  Ref<ItemBush> bush = FindFirst<ItemBush>(true);
  ASSERT_TRUE(child.IdleUntil([&] { return bush->CO_Collider->Enabled(); }));
  child.Idle(14.5f);
  EXPECT_FALSE(child.Heard("fx_leavescrunch"));
  child.Idle(0.7f);
  child.Tap(bush);
  child.Idle(3);
  EXPECT_EQ(std::ranges::count(child.sounds, "fx_leavescrunch"), 1);
  SolveRound(child, 1);
}

TEST(PuzzleLoop, TapsOnTheSolvedItemLetAtMostFiveBalloonsHover) {
  Child child;
  Ref<PuzzleLevelBase> level = OpenIsland(child, "Map_Farm");
  TapStandOf(child, "pig");
  SolveRound(child, 1);
  for (int i = 0; i < 30; ++i) child.Tap(level->GetCurrentCharacter()->center);
  child.Wait(0.5f);
  ASSERT_EQ(FindAll<ItemBalloon>().size(), 5u);
  Ref<ItemBalloon> balloon = FindFirst<ItemBalloon>();
  child.Tap(balloon);
  EXPECT_FALSE(balloon->object->IsActive());
}

TEST(PuzzleLoop, WhoHurriesOnIsPraisedOnce) {
  Child child;
  OpenIsland(child, "Map_Dinos");
  const Ref<AudioClip> name = RecordedFor(1.2f, "fx_tx_puzzle_triceratops");
  TapStandOf(child, "triceratops");
  SolveRound(child, 1);
  child.Idle(1);  // the name still sounds
  child.sounds.clear();
  child.Tap(FindFirst<SlideableButton>());
  child.Idle(4);
  const std::set<std::string> praise{"fx_tx_good_on", "fx_tx_great", "fx_tx_smart", "fx_tx_nice", "fx_tx_wow"};
  EXPECT_EQ(std::ranges::count_if(child.sounds, [&](auto& sound) { return praise.contains(sound); }), 1);
}

TEST(PuzzleLoop, TheGroundNeverShowsAGapHoweverLongTheFrames) {
  Child child;
  OpenIsland(child, "Map_Farm");
  MapController::Instance->ActivateParalex(true, false);
  std::vector tiles = FindObject("Ground")->GetAllInChildren<SpriteRenderer>();
  for (int frame = 0; frame < 200; ++frame) {
    child.Idle(0.1f);
    Rect a = tiles.at(0)->WorldBounds(), b = tiles.at(1)->WorldBounds();
    ASSERT_TRUE(a.Overlaps(b) && a.Union(b).x < -17.1f && a.Union(b).Max().x > 17.1f) << frame;
  }
}

TEST(PuzzleButtonShowcase, EachButtonStartsItsHintAndTheArrowComesBack) {
  Child child;
  child.LoadScene("BesideAnIsland");
  Ref<SceneObject> loader = SceneObject::Create("Loader");
  loader->SetActive(false);
  loader->Add<Puzzles::LoadScene>()->puzzleScene = "PuzzleButtonShowcase";
  loader->SetActive(true);
  child.Wait(0.3f);
  auto wags = [&] { return std::ranges::count(child.sounds, "fx_tx_thereissomethingleft"); };
  Ref<SlideButton> arrow = FindFirst<SlideButton>();
  Ref<Animator> animal = FindFirst<ItemObject>()->AN_Main;
  const float idleLength = animal->ClipLength();
  child.Tap(arrow);
  child.Wait(0.5f);
  EXPECT_NE(animal->ClipLength(), idleLength) << "it plays its action";
  EXPECT_TRUE(FindObject("Dragging hand") && !arrow->object->IsActive());
  child.Wait(7);
  EXPECT_TRUE(!FindObject("Dragging hand") && arrow->object->IsActive());

  for (auto [name, length] : {std::pair{"Knob", 4.0f}, {"Canvas knob", 5.0f}}) {
    SCOPED_TRACE(name);
    const auto before = wags();
    Vec2 start = FindObject(name)->transform->Position();
    child.Drag(start, start - Vec2{length / 2, 0});
    EXPECT_EQ(wags(), before);
    child.Drag(start, start - Vec2{length, 0});
    EXPECT_EQ(wags(), before + 1);
    child.Wait(3);
  }
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

}  // namespace
}  // namespace lumo::Puzzles
