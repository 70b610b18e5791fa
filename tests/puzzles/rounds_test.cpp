#include <gtest/gtest.h>

#include "engine/player/census.h"
#include "engine/player/looking.h"
#include "framework/ui/audio/speech.h"
#include "puzzles/colouring/free_brushes.h"
#include "puzzles/framework/game_sequence.h"
#include "puzzles/scene/touch_input.h"
#include "puzzles/solve.h"

namespace lumo::Puzzles {

static float Difference(Color a, Color b) { return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b); }
static bool IsGrey(Color seen) { return std::abs(seen.r - seen.g) + std::abs(seen.g - seen.b) < 0.05f; }

// Stands in for a level: it starts one round after the other.
class Rounds : public Child {
 public:
  explicit Rounds(const AppOptions& options = Quiet()) : Child(options) {
    EXPECT_TRUE(LoadScene("PuzzleRounds"));
    items = FindAll<ItemObject>(true);
    for (auto& each : FindAll<PuzzleBase>()) {
      each->Init();
      each->OnMistakeMade.Add([this] { ++mistakes; });
      each->CallBack_PuzzleDone = [this, each] {
        ++done;
        each->Hide();
      };
    }
  }
  ~Rounds() override {
    EXPECT_EQ(errors, std::vector<std::string>{});
    EXPECT_EQ(warnings, std::vector<std::string>{});
  }

  void Begin(const Ref<PuzzleBase>& next, const Ref<ItemObject>& original) {
    End();
    done = mistakes = 0;
    sounds.clear();
    kind = next;
    item = original->Instantiate();
    kind->StartPuzzle(item, false);
    kind->Show();
  }
  template <class Kind>
  Ref<Kind> Begin(const std::string& name) {
    Begin(FindFirst<Kind>(), *std::ranges::find(items, name, [](auto& each) { return each->Name(); }));
    Idle(2.2f);
    return FindFirst<Kind>();
  }
  void End() {
    if (!kind) return;
    kind->Hide();
    std::exchange(kind, nullptr)->Clear();
    Destroy(Ref<SceneObject>(item->object));
  }
  void Solve() {
    for (int moves = 0; moves < 60 && !done; ++moves) {
      MakeAMove(*this, kind);
      Idle(0.2f);
    }
  }
  Color Sees(Vec2 at) {
    drawsEveryFrame = true;
    Step();
    return SeenAt(at);
  }

  std::vector<Ref<ItemObject>> items;
  Ref<PuzzleBase> kind;
  Ref<ItemObject> item;
  int done = 0, mistakes = 0;
};

static void ExpectAllLooseThingsInReach() {
  Rect view = Camera::Main()->View();
  std::vector<Rect> others;
  for (auto& thing : FindAll<ItemDrag>()) {
    if (thing->state != ItemDrag::kReady) continue;
    Rect box = thing->colliderProduct->WorldBounds();
    for (const Rect& other : others) {
      Vec2 both = box.Intersection(other).Size();
      EXPECT_LT(both.x * both.y, 0.12f * box.width * box.height) << thing->Name() << " lies on another";
    }
    others.push_back(box);
    EXPECT_GE(std::min(box.width, box.height), 2);
    EXPECT_GT(box.Intersection(view).width * box.Intersection(view).height, 0.95f * box.width * box.height);
  }
}

class PuzzleRoundsOfKind : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(Puzzles, PuzzleRoundsOfKind,
                         testing::Values("Rub", "Tap", "Pick", "Pieces", "CutOut", "Silhouette"),
                         [](auto& tried) { return tried.param; });

static Ref<PuzzleBase> KindNamed(const char* name) {
  return FindObject("PuzzleKinds")->transform->Find(name)->Get<PuzzleBase>();
}

TEST_P(PuzzleRoundsOfKind, EveryItemIsSolvedOnceAndLeavesNothing) {
  Rounds child;
  ASSERT_GE(child.items.size(), 40u);
  auto countObjects = [] {
    return FindAll<Transform>(true).size() - FindAll<ItemAudioSource>(true).size() - FindAll<Speech>(true).size();
  };
  size_t objects = countObjects();
  bool isTablet = false;
  for (auto& original : child.items) {
    SCOPED_TRACE(original->Name());
    (isTablet = !isTablet) ? Screen::SetSize(1024, 768) : Screen::SetSize(1600, 720);
    child.Begin(KindNamed(GetParam()), original);
    if (FindFirst<ItemDrag>() || GetParam() == std::string("Silhouette")) child.Idle(2.2f);
    ExpectAllLooseThingsInReach();
    child.Solve();
    child.Tap(child.item->center);
    EXPECT_EQ(child.done, 1);
    EXPECT_EQ(child.mistakes, 0);
    for (Layer& layer : child.item->arrayLayers) {
      EXPECT_TRUE(layer.renderer->IsActiveAndEnabled());
      EXPECT_EQ(layer.renderer->color, original->picture->colors.at(static_cast<size_t>(layer.index)));
    }
    EXPECT_TRUE(RenderTextures().empty());
  }
  child.End();
  child.Idle(1);
  EXPECT_EQ(countObjects(), objects);
}

TEST_P(PuzzleRoundsOfKind, StandsWildFingersAndBeingLeftInMidMove) {
  Rounds child;
  for (uint64_t seed = 1; seed <= 4; ++seed) {
    child.Begin(KindNamed(GetParam()), child.items.at(seed * 7));
    child.PlayWildly(static_cast<float>(seed), seed);
    if (seed % 2 == 0) {
      child.Solve();
      EXPECT_EQ(child.done, 1);
    }
    child.Press(FindFirst<ItemDrag>() ? FindAll<ItemDrag>().back()->Position() : child.item->center->Position());
    child.End();
    child.Idle(1);
    EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource(PictureRound::kTrailSound));
    EXPECT_TRUE(RenderTextures().empty());
    child.Release();
  }
}

TEST_P(PuzzleRoundsOfKind, AnIdleChildIsToldAndShownWhatToDo) {
  Rounds child;
  child.Begin(KindNamed(GetParam()), child.items.at(0));
  child.Idle(4.5f);
  EXPECT_FALSE(FindFirst<PuzzleHand>());
  ASSERT_TRUE(child.IdleUntil([] { return static_cast<bool>(FindFirst<PuzzleHand>()); }, 11));
  EXPECT_TRUE(child.sounds.back().starts_with("fx_tx_"));
  MakeAMove(child, child.kind);
  EXPECT_FALSE(FindFirst<PuzzleHand>());
}

TEST_P(PuzzleRoundsOfKind, FallsSilentWhereATabletIsLeftLying) {
  Rounds child;
  child.Begin(KindNamed(GetParam()), child.items.at(0));
  child.Idle(200);
  child.sounds.clear();
  child.Idle(60);
  EXPECT_FALSE(std::ranges::any_of(child.sounds, [](auto& sound) { return sound.starts_with("fx_tx_"); }));
}

TEST(PuzzleRounds, PiecesHaveTheirUsualSizeInAWindowOfOnePixel) {
  Rounds child;
  auto sizeIn = [&](int width, int height) {
    Screen::SetSize(width, height);
    return child.Begin<Puzzle_ShapePieces>("bus")->Pieces().at(0)->colliderProduct->WorldBounds().Size();
  };
  const Vec2 usual = sizeIn(1024, 768), tiny = sizeIn(1, 1);
  EXPECT_LT(tiny.x, 1.1f * usual.x);
  EXPECT_LT(tiny.y, 1.1f * usual.y);
}

TEST(PuzzleRounds, EveryItemHasItsNameItsSoundAndTwoAnimations) {
  Rounds child;
  for (auto& original : child.items) {
    SCOPED_TRACE(original->Name());
    Ref<ItemObject> item = original->Instantiate();
    EXPECT_TRUE(ManagerSounds::PlayEffect(item->elementName));
    EXPECT_TRUE(ManagerSounds::PlayEffect(item->GetSoundName()));
    EXPECT_GE(item->OthersOfItsTheme().size(), 3u);
    Rect atRest = item->Bounds();
    child.Idle(0.3f);
    EXPECT_NE(item->Bounds(), atRest);
    item->PlayActionAnimation();
    child.Idle(0.4f);
    EXPECT_GT(Distance(item->Bounds().Center(), atRest.Center()), 0.2f);
    item->SetAnimationActive(false);
    child.Step();
    EXPECT_EQ(item->Bounds(), atRest);
    if (item->Company()->Get<Animator>()) {
      const size_t alone = item->GetAllInChildren<SpriteRenderer>().size();
      item->PlaySurprise();
      child.Idle(2.5f);
      EXPECT_GT(item->GetAllInChildren<SpriteRenderer>().size(), alone);
    }
    Destroy(Ref<SceneObject>(item->object));
    ManagerSounds::StopAllSounds();
    child.Step(3);
  }
}

TEST(PuzzleRounds, ThePiecesOfEveryCutAddUpToThePictureAndNoneIsASliver) {
  constexpr float step = 0.21f;
  Rounds child;
  for (auto& original : child.items) {
    SCOPED_TRACE(original->Name());
    child.Begin(FindFirst<Puzzle_ShapePieces>(), original);
    auto places = FindAll<SlicePlace>();
    EXPECT_GE(places.size(), 4u);
    EXPECT_LE(places.size(), 9u);
    std::map<const SlicePlace*, float> seenArea;
    int misses = 0;
    Rect bounds = child.item->Bounds();
    for (float x = bounds.x; x < bounds.Max().x; x += step) {
      for (float y = bounds.y; y < bounds.Max().y; y += step) {
        auto holds = [&](const Ref<Collider>& collider) { return collider && collider->Contains({x, y}); };
        if (std::ranges::none_of(child.item->arrayLayers, holds, &Layer::collider)) continue;
        int covers = 0;
        for (auto& place : places) {
          if (!holds(place->Outline())) continue;
          ++covers;
          seenArea[place.Get()] += step * step;
        }
        misses += covers != 1;
      }
    }
    EXPECT_LE(misses, 2);  // points on an edge
    for (auto& place : places) {
      Rect box = place->Outline()->WorldBounds();
      EXPECT_GT(seenArea[place.Get()], 3);
      EXPECT_GT(std::min(box.width, box.height), 1.8f);
    }
  }
}

static float AreaOf(const Mesh& mesh) {  // without its smooth edge
  float area = 0;
  for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
    auto number = [&](size_t k) { return static_cast<size_t>(mesh.triangles[i + k]); };
    auto corner = [&](size_t k) { return mesh.vertices.at(number(k)); };
    if (mesh.alpha.at(number(0)) * mesh.alpha.at(number(1)) * mesh.alpha.at(number(2)) == 0) continue;
    Vec3 a = corner(1) - corner(0), b = corner(2) - corner(0);
    area += std::abs(a.x * b.y - a.y * b.x) / 2;
  }
  return area;
}

TEST(PuzzleRounds, EveryCutOutAndItsPictureAddUpToTheWhole) {
  Rounds child;
  Ref<Slicer> slicer = FindFirst<Slicer>();
  for (auto& original : child.items) {
    SCOPED_TRACE(original->Name());
    std::vector<Shape> shapes = original->Cuts().arrayPatterns.at(ElementData::kCutOut).arrayShapes;
    auto areaOf = [&](std::vector<Slicer::Ring> rings) {
      return AreaOf(*slicer->Cut(std::move(rings))->Picture()->mesh);
    };
    Slicer::Ring whole = shapes.at(0).arrayPoints;
    for (const Shape& shape : std::span(shapes).subspan(1))
      EXPECT_NEAR(areaOf({whole, shape.arrayPoints}) + areaOf({shape.arrayPoints}), areaOf({whole}), 0.01f);
    slicer->Release();
  }
}

TEST(PuzzleRounds, ASecondLoopLeavesNoMoreThanTheFirst) {
  Rounds child;
  auto leftByALoop = [&] {
    auto kinds = FindAll<PuzzleBase>();
    for (size_t round = 0; round < 16; ++round) {
      child.Begin(kinds[round % kinds.size()], child.items.at(round % 4));
      child.Solve();
    }
    child.End();
    Assets::FreeUnused();
    child.Idle(3);
    auto isDrawn = [](const Asset* asset) { return !dynamic_cast<const AudioClip*>(asset); };
    return std::tuple(std::ranges::count_if(LoadedAssets(), isDrawn), RunningTweens().size(), RenderTextures().size());
  };
  auto first = leftByALoop();
  EXPECT_EQ(leftByALoop(), first);
}

TEST(PuzzleRounds, TheNewestFingerTakesOver) {
  using Touches = CrossPlatformInputRoreDiziro;
  Rounds child;
  child.Press({-3, 0}, 0);
  child.Press({3, 0}, 1);
  child.MoveTo({-4, 0}, 0);
  child.Release(0);
  EXPECT_FALSE(Touches::InputClick || Touches::InputHold || Touches::InputUp);
  EXPECT_NEAR(Touches::InputWorldPosition.x, 3, 0.05f);
  child.MoveTo({5, 0}, 1);
  EXPECT_TRUE(Touches::InputHold);
  EXPECT_NEAR(Touches::InputWorldPosition.x, 5, 0.05f);
}

TEST(PuzzleRounds, APalmThatLandsWhileTheChildRubsGivesWay) {
  for (bool isLifted : {false, true}) {
    Rounds child;
    child.Begin<Puzzle_ClearFullGray>("pig");
    const Rect bounds = child.item->Bounds();
    child.Press(bounds.Min());
    child.Press({9, -7}, Child::kFreeFinger);
    if (isLifted) child.Release(Child::kFreeFinger);
    for (int sweep = 0; sweep < 3; ++sweep)
      for (float y = bounds.y; y < bounds.Max().y && !child.done; y += 0.7f)
        for (float x = bounds.x; x < bounds.Max().x; x += 0.3f) child.MoveTo({x, y});
    EXPECT_EQ(child.done, 1);
  }
}

TEST(PuzzleRounds, AThumbThatHoldsTheTabletKeepsNoHintAwayAndRingsNoChime) {
  Rounds child;
  child.Begin<Puzzle_ClearFullGray>("pig");
  child.Press({-9.5f, 0});
  EXPECT_TRUE(child.IdleUntil([] { return static_cast<bool>(FindFirst<PuzzleHand>()); }, 9));
  EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource(PictureRound::kTrailSound));
  child.MoveTo({-9.5f, 0.02f});
  EXPECT_TRUE(FindFirst<PuzzleHand>()) << "it only trembled";
}

TEST(PuzzleRounds, WhoRubsASmallPlaceIsHeardAndNotToldToRub) {
  Rounds child;
  child.Begin<Puzzle_ClearFullGray>("pig");
  const Vec2 place = child.item->Bounds().Center();
  child.Press(place);
  for (int frame = 0; frame < 600; ++frame)
    child.MoveTo(place + Vec2{0.4f * std::sin(static_cast<float>(frame) / 5), 0});
  EXPECT_TRUE(ManagerSounds::GetPlayingAudioSource(PictureRound::kTrailSound));
  EXPECT_FALSE(FindFirst<PuzzleHand>() || child.Heard("fx_tx_puzzle_rub"));
}

TEST(PuzzleRounds, OnlyADropOnWhatWaitsForAnotherIsAMistake) {
  Rounds child;
  auto expect = [&](const Ref<ItemDrag>& thing, Vec2 to, int mistakes) {
    child.mistakes = 0;
    child.Drag(Vec2(thing->Position()), to);
    child.Idle(1.2f);
    EXPECT_EQ(child.mistakes, mistakes);
    EXPECT_EQ(child.done, 0);
    EXPECT_EQ(thing->state, ItemDrag::kReady);
    EXPECT_LT(Distance(thing->Position(), thing->DefaultPosition()), 0.35f);
  };
  constexpr Vec2 nowhere{-9, -6};

  Ref<CutRound> cutOut = child.Begin<CutOutSliceSystem>("pig");
  Ref<SliceItemDrag> right = cutOut->NextPiece();
  expect(right, nowhere, 0);
  EXPECT_TRUE(right->called.starts_with("fx_tx_") && child.Heard(right->called));
  for (auto& piece : std::span(cutOut->Pieces()).subspan(1))
    if (piece != right) expect(piece, right->startPosition, 1);

  for (auto& offered : child.Begin<Puzzle_DragElement>("pig")->Offered()) {
    bool isRight = offered->itemObject->Name() == "pig";
    expect(offered, isRight ? nowhere : Vec2(child.item->center->Position()), isRight ? 0 : 1);
    EXPECT_TRUE(child.Heard(offered->itemObject->elementName));
  }

  Ref<Puzzle_DragElement> silhouette = child.Begin<Puzzle_DragElement>("pig");
  const Vec2 underTheSnout = child.item->Bounds().Min() + Vec2{0.3f, 0.3f};
  for (auto& offered : silhouette->Offered())
    if (offered->itemObject->Name() != "pig") expect(offered, underTheSnout, 0);

  auto pieces = child.Begin<Puzzle_ShapePieces>("bus")->Pieces();
  std::ranges::sort(pieces, {}, [](auto& piece) { return piece->startPosition.x; });
  Vec2 leftEdge{child.item->Bounds().x - 1, pieces[0]->startPosition.y};
  expect(pieces.back(), leftEdge, 1);
  for (auto& piece : std::span(pieces).first(pieces.size() - 1))
    child.Drag(Vec2(piece->Position()), piece->startPosition);
  child.Idle(0.5f);
  expect(pieces.back(), leftEdge, 0);
}

TEST(PuzzleRounds, NobodyAsksWhoseShadowItIsOnceItIsFilled) {
  Rounds child;
  const Ref<Puzzle_DragElement> silhouette = FindFirst<Puzzle_DragElement>();
  silhouette->CallBack_PuzzleDone = [&child] { ++child.done; };  // as in the app, it stays for a while
  const Ref<ItemObject> pig = *std::ranges::find(child.items, "pig", [](auto& each) { return each->Name(); });
  for (int round = 0; round < 8; ++round) {
    child.Begin(silhouette, pig);
    if (round % 2) {  // another one's name keeps the question waiting
      child.Wait(1.6f);
      for (auto& offered : silhouette->Offered())
        if (offered->itemObject->Name() != "pig") child.Tap(offered);
    }
    child.Solve();
    EXPECT_EQ(child.done, 1);
    child.infos.clear();
    child.Idle(3);
    for (auto& line : child.infos) EXPECT_EQ(line.find("(question) begins"), std::string::npos) << line;
  }
}

TEST(PuzzleRounds, NobodyAsksForThePieceThatIsJustJumpingIn) {
  Rounds child;
  child.Begin<CutOutSliceSystem>("pig");
  double begun = Time::Now();
  ASSERT_TRUE(child.IdleUntil([] { return static_cast<bool>(FindFirst<PuzzleHand>()); }, 11));
  auto untilHint = static_cast<float>(Time::Now() - begun);

  Ref<SliceItemDrag> right = child.Begin<CutOutSliceSystem>("pig")->NextPiece();
  child.Press(right->Position());
  child.MoveTo(right->startPosition);
  child.Wait(untilHint - 0.2f);
  child.Release();
  child.Wait(0.5f);
  EXPECT_EQ(child.done, 1);
  EXPECT_FALSE(child.Heard("fx_tx_can_you_solve_this"));
}

TEST(PuzzleRounds, APieceShrinksOnItsWayHomeAndARefusedOneCanBeCaughtThere) {
  Rounds child;
  auto pieces = child.Begin<Puzzle_ShapePieces>("bus")->Pieces();
  std::ranges::sort(pieces, {}, [](auto& piece) { return piece->startPosition.x; });
  Ref<SliceItemDrag> piece = pieces.back();
  child.Drag(Vec2(piece->Position()), Vec2{-9, -6});
  child.Wait(0.35f);
  EXPECT_EQ(piece->state, ItemDrag::kRejected);
  EXPECT_NEAR(piece->transform->LocalScale().x, piece->defaultScale, 0.01f);
  child.Wait(0.5f);

  child.Drag(Vec2(piece->Position()), Vec2{child.item->Bounds().x - 1, pieces[0]->startPosition.y});
  ASSERT_EQ(child.mistakes, 1);
  child.Wait(0.12f);
  EXPECT_EQ(piece->Get<MeshRenderer>()->color, Color::White);
  child.Press(piece->Position());
  child.Wait(1);
  EXPECT_EQ(piece->state, ItemDrag::kDragged);
  EXPECT_GT(Distance(piece->Position(), piece->DefaultPosition()), 1);
}

TEST(PuzzleRounds, ACandidateCaughtAsItFallsStaysUnderTheFinger) {
  Rounds child;
  Ref<CutOutSliceSystem> round = FindFirst<CutOutSliceSystem>();
  child.Begin(round, child.items.front());
  Ref<SliceItemDrag> piece = round->Pieces().at(1);
  ASSERT_TRUE(child.WaitUntil([&] { return piece->object->IsActive(); }));
  child.Wait(0.1f);
  child.Press(piece->Position());
  child.Wait(0.3f);
  EXPECT_EQ(piece->state, ItemDrag::kDragged);
  EXPECT_FALSE(child.Heard("fx_cartoonjump1"));
}

TEST(PuzzleRounds, AnOfferedItemCanBeCaughtOnItsWayHome) {
  Rounds child;
  Ref<ItemDragElement> offered = child.Begin<Puzzle_DragElement>("bus")->Offered().at(0);
  child.Drag(Vec2(offered->Position()), Vec2{-11, -5});
  child.Wait(0.3f);
  child.Press(offered->Position());
  child.Wait(1);
  EXPECT_EQ(offered->state, ItemDrag::kDragged);
  EXPECT_GT(Distance(offered->Position(), offered->DefaultPosition()), 0.5f);
}

TEST(PuzzleRounds, ASequenceRestartedByItsOwnActionRunsTheRestOnce) {
  Rounds child;
  Ref<GameSequence> steps = GameSequence::Create();
  std::string done;
  steps->AddDelay(0.1f, [&] {
    if ((done += 'a') == "a") steps->Restart();
  });
  steps->AddCallBack([&] { done += 'b'; })->Play();
  child.Wait(0.15f);
  EXPECT_TRUE(steps->isPlaying);
  child.Wait(0.3f);
  EXPECT_EQ(done, "aab");
}

TEST(PuzzleRounds, AnItemIsRubbedCleanWithoutGlitterToo) {
  Rounds child;
  Destroy(Ref<SceneObject>(FindFirst<Puzzle_ClearFullGray>()->transform->Find("Trail")->object));
  child.Begin<Puzzle_ClearFullGray>("teapot");
  child.Solve();
  EXPECT_EQ(child.done, 1);
  EXPECT_FALSE(std::exchange(child.warnings, {}).empty());
}

TEST(PuzzleRounds, ACollarIsAwayUntilTheItemHasItsColours) {
  Rounds child;
  const Ref<ItemObject> pig = *std::ranges::find(child.items, "pig", [](auto& each) { return each->Name(); });
  const Ref<SceneObject> collar = SceneObject::Create("Collar", pig->TR_Picture);
  pig->arrayLayers.push_back({.renderer = collar->Add<SpriteRenderer>(), .isAuto = true});
  for (auto& kind : FindAll<PuzzleBase>()) {
    child.Begin(kind, pig);
    child.Idle(2.2f);
    EXPECT_FALSE(child.item->arrayLayers.at(0).renderer->object->IsActive()) << kind->Name();
    child.Solve();
    EXPECT_EQ(child.done, 1) << kind->Name();
    EXPECT_TRUE(child.item->arrayLayers.at(0).renderer->object->IsActive()) << kind->Name();
  }
}

TEST(PuzzleRounds, APieceKeepsTheProportionsInWhichItWaits) {
  Rounds child;
  const Ref<SliceItemDrag> piece = child.Begin<Puzzle_ShapePieces>("bus")->Pieces().at(0);
  std::vector<Rect> taken;
  piece->SetSlot(piece->DefaultPosition(), taken, {0.5f, 0.8f});
  for (Vec2 to : {Vec2{-9, -6}, Vec2(child.item->center->Position())}) {
    child.Drag(Vec2(piece->Position()), to);
    child.Wait(1);
    if (piece->state != ItemDrag::kReady) break;  // its place was there
    EXPECT_EQ(Vec2(piece->transform->LocalScale()), (Vec2{0.5f, 0.8f}));
  }
}

TEST(PuzzleRounds, TheFourteenthTapEndsARoundOfTappingWhateverIsLeft) {
  Rounds child;
  Ref<SpriteRenderer> part = child.Begin<Puzzle_ColorFillSimple>("bus")->FirstUnfilled()->renderer;
  std::string tunes;
  for (int taps = 1; taps <= 16; ++taps) {
    child.Tap(part);
    child.Step(3);
    EXPECT_EQ(child.done, taps < 14 ? 0 : 1);
  }
  for (auto& sound : child.sounds)
    if (sound.starts_with("fx_colortune")) tunes += sound.back();
  EXPECT_EQ(tunes, "12345678876543");
}

TEST(PuzzleRounds, AFingerThatRubsAcrossAGreyPictureColoursWhatItComesTo) {
  Rounds child;
  Ref<FillRound> round = child.Begin<Puzzle_ColorFillSimple>("bus");
  const Rect bus = child.item->Bounds();
  for (float y = bus.Min().y; y < bus.Max().y && child.done == 0; y += 0.5f)
    child.Drag(Vec2{bus.Min().x - 1, y}, Vec2{bus.Max().x + 1, y});
  EXPECT_FALSE(round->FirstUnfilled());
  EXPECT_EQ(child.done, 1);
}

TEST(PuzzleRounds, APartTakesTheColourThatIsPicked) {
  Rounds child;
  Ref<SpriteRenderer> part = child.Begin<Puzzle_ColorFill>("rooster")->FirstUnfilled()->renderer;
  ASSERT_EQ(FindAll<ButtonPhysics>().size(), child.item->picture->colors.size() - 1);
  for (auto& picker : FindAll<ButtonPhysics>()) {
    child.Tap(picker);
    child.Tap(part);
    EXPECT_EQ(part->color, picker->Get<SpriteRenderer>()->color);
  }
  for (const char* name : {"red", "orange", "purple"}) EXPECT_TRUE(child.Heard(std::string("fx_tx_color_") + name));
  EXPECT_EQ(child.done, 0);
}

// ---- by pixels

TEST(PuzzleRounds, RubbingShowsColoursOnlyWhereTheFingerWas) {
  Rounds child(WithDrawing());
  child.drawsEveryFrame = false;
  child.Begin<Puzzle_ClearFullGray>("teapot");
  Vec2 middle = child.item->center->Position(), below = middle - Vec2{0, 2.2f};
  child.Drag(middle - Vec2{2, 0}, middle + Vec2{2, 0}, 0.05f);
  child.Tap(middle + Vec2{0, 3});
  child.Idle(2);
  Color rubbed = child.Sees(middle);
  EXPECT_TRUE(IsGrey(child.Sees(below)));
  EXPECT_EQ(child.done, 0);
  child.kind->Hide();
  EXPECT_LT(Difference(child.Sees(middle), rubbed), 0.05f);
  EXPECT_FALSE(IsGrey(rubbed));
}

TEST(PuzzleRounds, MudGoesWhereTheFingerWas) {
  Rounds child(WithDrawing());
  child.drawsEveryFrame = false;
  FindFirst<Puzzle_ClearFullGray>()->cover = Assets::Find<Material>("animal_care_muddied");
  child.Begin<Puzzle_ClearFullGray>("teapot");
  const Vec2 middle = child.item->Bounds().Center(), high = {middle.x, child.item->Bounds().Max().y - 1};
  const Color mudBelow = child.Sees(middle), mudAbove = child.Sees(high);
  child.Drag(high - Vec2{2, 0}, high + Vec2{2, 0}, 0.05f);
  EXPECT_GT(Difference(child.Sees(high), mudAbove), 0.2f);
  EXPECT_LT(Difference(child.Sees(middle), mudBelow), 0.05f);
}

TEST(PuzzleRounds, APieceThatIsPutInShowsWhatTheItemShowsThere) {
  Rounds child(WithDrawing());
  child.drawsEveryFrame = false;
  Ref<CutRound> round = child.Begin<Puzzle_ShapePieces>("teapot");
  std::vector<Ref<SliceItemDrag>> pieces = round->Pieces();
  for (auto& piece : std::span(pieces).subspan(1)) child.Drag(Vec2(piece->Position()), piece->startPosition, 0.1f);
  child.Idle(2);
  std::vector<std::pair<Vec2, Color>> seen;
  for (auto& piece : std::span(pieces).subspan(1))
    seen.emplace_back(piece->startPosition, child.Sees(piece->startPosition));
  EXPECT_TRUE(IsGrey(child.Sees(pieces[0]->startPosition)));
  round->Hide();
  for (auto [at, color] : seen) EXPECT_LT(Difference(child.Sees(at), color), 0.1f);
}

TEST(PuzzleRounds, TheSilhouetteIsAskedForAndGivesNoneOfItsPartsAway) {
  Rounds child(WithDrawing(1024, 768));
  child.drawsEveryFrame = false;
  child.Begin<Puzzle_DragElement>("tyrannosaur");
  EXPECT_TRUE(child.Heard("fx_tx_puzzle_whose_shadow"));
  Vec2 belly = child.item->center->Position() - Vec2{0, 0.7f};
  Color fill = child.Sees(belly);
  float most = 0;
  for (float x = -0.8f; x < 0.6f; x += 0.02f) most = std::max(most, Difference(SeenAt(belly + Vec2{x, 0}), fill));
  EXPECT_LT(most, 0.01f);
}

TEST(PuzzleRounds, TheBrushesWithoutAnEndRubAndPaintWithinAPart) {
  Player child(WithDrawing());
  child.drawsEveryFrame = false;
  auto sees = [&](const Layer& layer) {
    child.drawsEveryFrame = true;
    child.Step();
    child.drawsEveryFrame = false;
    return SeenAt(layer.renderer->Position());
  };
  auto twoParts = [] {
    auto& layers = FindFirst<ItemObject>()->arrayLayers;
    const Layer& body = *FindFirst<ItemObject>()->LayerNear({0, -2.5f});
    auto away = [&](const Layer& other) {
      return other.collider && other.index != body.index
                 ? Distance(other.renderer->Position(), body.renderer->Position())
                 : 0;
    };
    return std::pair(body, std::ranges::max(layers, {}, away));
  };
  ASSERT_TRUE(child.LoadScene("PuzzleBrushes"));
  child.Step(2);
  auto [rubbed, untouched] = twoParts();
  child.Tap(rubbed.renderer);
  EXPECT_FALSE(IsGrey(sees(rubbed)));
  EXPECT_TRUE(IsGrey(sees(untouched)));

  child.Tap(FindFirst<ButtonPhysics>());
  auto [begun, crossed] = twoParts();
  Color blank = sees(crossed);
  child.Drag(begun.renderer, crossed.renderer, 0.1f);
  Color first = sees(begun);
  EXPECT_GT(Difference(first, Color::White), 0.5f);
  EXPECT_EQ(sees(crossed), blank);
  child.Tap(begun.renderer);
  Color second = sees(begun);
  EXPECT_GT(Difference(second, first), 0.02f);
  child.Tap(FindFirst<GetRundomColor>());
  child.Drag(Vec2{-12, 0}, Vec2(begun.renderer->Position()), 0.1f);
  EXPECT_GT(Difference(sees(begun), second), 0.02f) << "a stroke from beside the item has the die's colour";
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

}  // namespace lumo::Puzzles
