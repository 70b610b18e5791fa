#include <gtest/gtest.h>

#include "educational/framework/lobby/onlookers.h"
#include "educational/framework/lobby/progress_bar.h"
#include "educational/framework/sounds.h"
#include "educational/hosted.h"
#include "educational/letters/tracing/album.h"
#include "educational/letters/tracing/audio_sources.h"
#include "educational/letters/tracing/common_util.h"
#include "educational/letters/tracing/game_manager.h"
#include "educational/letters/tracing/tracing_game.h"
#include "educational/letters/tracing/ui_events.h"
#include "engine/draw/draw_list.h"
#include "framework/core/localization_manager.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/popups/parental_controller.h"
#include "play/child.h"

namespace lumo::Educational::Letters::Tracing {
namespace {

using Way = std::vector<Vec2>;

// In the world, a place for each frame; a shaky finger swings to all sides.
Way WayOf(const Ref<TracingPath>& path, float shake = 0) {
  Way way;
  for (float length = 0; length < path->curve.Length() + 1.2f; length += 0.4f)
    way.push_back(path->transform->ToWorld(path->curve.At(length) + Rotated({shake, 0}, length * 310)));
  return way;
}

void Stroke(lumo::Player& child, const Way& way) {
  child.Press(way.front());
  child.Step();
  for (Vec2 place : way) {
    child.MoveTo(place);
    child.Step();
  }
  child.Release();
  child.Step(2);
}

void TraceAStroke(Child& child) {
  if (Ref<SceneObject> yes = FindObject("YesButton")) return child.Tap(yes);
  Ref<Tracer> tracer = FindFirst<Tracer>();
  if (tracer && tracer->isRunning && tracer->HasStrokesLeft()) Stroke(child, WayOf(tracer->shape->CurrentPath()));
}
HOW_TO_PLAY(Game_TracingNumbers, {.move = TraceAStroke})

void TraceInTheCarousel(Child& child) {
  if (Ref<SceneObject> letters = FindObject("Letters")) return child.Tap(letters);
  if (Ref<SceneObject> back = FindObject("Back"); back && !FindFirst<GameManager>()) return child.Tap(back);
  TraceAStroke(child);
}
bool AShapeIsTraced(Child&) {
  Ref<Shape> shape = FindFirst<Shape>();
  return shape && shape->completed;
}
HOW_TO_PLAY_GAME("AlphabetTracing", {.move = TraceInTheCarousel, .isDone = AShapeIsTraced})

class TracingTest : public testing::Test {
 protected:
  void SetUp() override {
    Copy(FindTemplate("Sounds"));
    ASSERT_TRUE(child.LoadScene("Tracing"));
    ParentalController::SetParentalActiveForDebug(false);
  }
  void TearDown() override { EXPECT_EQ(child.errors, std::vector<std::string>{}); }
  void Press(const std::string& button) {
    child.Tap(FindObject(button));
    child.Wait(1.2f);
    game = FindFirst<GameManager>();
  }
  void TraceAll(float shake = 0) {
    for (int stroke = 0; stroke < 12 && game->tracer->HasStrokesLeft(); ++stroke) {
      Ref<TracingPath> path = game->tracer->shape->CurrentPath();
      Stroke(child, WayOf(path, shake));
      ASSERT_TRUE(path->completed) << "stroke " << stroke + 1;
    }
  }
  void ExpectNoWrongWayToPass(const Ref<TracingPath>& path) {
    const Way way = WayOf(path);
    if (path->curve.Length() == 0) return;
    Stroke(child, {way.rbegin(), way.rend()});
    EXPECT_FALSE(path->completed) << "backwards";
    Stroke(child, {way.begin(), way.begin() + static_cast<long>(way.size() / 3)});
    Stroke(child, {way.begin() + static_cast<long>(way.size() / 2), way.end()});
    EXPECT_FALSE(path->completed) << "lifted on the way";
    const Vec2 aside = Rotated((way[1] - way[0]).Normalized(), 90) * 9;
    Way scribble{way.front()};
    for (size_t i = 0; i < way.size(); i += 3) scribble.push_back(way[i] + (i % 2 ? aside : -aside));
    Stroke(child, scribble);
    EXPECT_FALSE(path->completed) << "scribbled";
  }

  Ref<TracingPath> Open(const std::string& catalogue, const std::string& symbol) {
    if (FindObject("Back")) Press("Back");
    FindFirst<UIEvents>()->Trigger_ButtonClick_LoadGame(catalogue);
    ShapesManager::selectedShapeID = ShapesManager::Named(catalogue)->IndexOf(symbol);
    child.Wait(1.2f);
    game = FindFirst<GameManager>();
    return game->tracer->shape->CurrentPath();
  }
  // In the shape's own space.
  void SlideTo(const Ref<TracingPath>& path, Vec2 place) {
    child.MoveTo(path->transform->ToWorld(place));
    child.Step();
  }
  static float PaintedShare(const Ref<TracingPath>& path) {
    const std::vector<Vec2> paint(path->fill->points.begin(), path->fill->points.end());
    return paint.empty() ? 0 : Curve(paint).Length() / path->curve.Length();
  }

  lumo::Player child;
  Ref<GameManager> game;
};

TEST_F(TracingTest, EverySymbolPassesWithAShakyFingerButNotBackwardsOrScribbled) {
  std::string traced;
  for (const char* button : {"Letters", "Numbers", "Shapes"}) {
    Press(button);
    do {
      Ref<Shape> shape = game->tracer->shape;
      ASSERT_TRUE(shape);
      SCOPED_TRACE(shape->Name());
      for (auto& path : shape->tracingPaths) {
        ExpectNoWrongWayToPass(path);
        Stroke(child, WayOf(path));
      }
      EXPECT_TRUE(shape->completed);
      game->ResetShape();
      TraceAll(0.55f);
      traced += shape->Name();
      Press("Next");
    } while (ShapesManager::selectedShapeID != 0);
    Press("Back");
  }
  EXPECT_EQ(traced,
            "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789"
            "squarerectanglecircletriangleovaldiamondstarheart");
}

TEST_F(TracingTest, EachStrokeHasAFillThatCanFollowIt) {
  const std::map<std::string, std::string> fills{{"A", "LLL"}, {"C", "R"},    {"Q", "RL"},      {"S", "A"}, {"b", "LR"},
                                                 {"c", "R"},   {"i", "LP"},   {"r", "LA"},      {"0", "R"}, {"6", "A"},
                                                 {"8", "A"},   {"oval", "R"}, {"star", "AAAAA"}};
  size_t seen = 0;
  for (auto& catalogue : FindAll<ShapesManager>()) {
    for (auto& [symbol, expected] : fills) {
      if (catalogue->IndexOf(symbol) < 0) continue;
      std::string found;
      for (auto& path : Shape::Create(*catalogue, catalogue->IndexOf(symbol), nullptr)->tracingPaths)
        found += "RLPA"[static_cast<int>(path->fillMethod)];
      EXPECT_EQ(found, expected) << symbol;
      ++seen;
    }
  }
  EXPECT_EQ(seen, fills.size());
}

TEST_F(TracingTest, NoArrowLiesOnAnotherOfItsStroke) {
  constexpr float kArrow = 0.7f;  // its length
  for (auto& catalogue : FindAll<ShapesManager>()) {
    for (int ID = 0; ID < catalogue->Count(); ++ID) {
      for (auto& path : Shape::Create(*catalogue, ID, nullptr)->tracingPaths) {
        std::vector<Vec2> shafts;
        for (auto& line : path->arrows->GetAllInChildren<Line>(true))
          if (line->points.size() == 2) shafts.push_back((line->points[0] + line->points[1]) / 2);
        for (size_t i = 0; i < shafts.size(); ++i)
          for (size_t j = 0; j < i; ++j)
            EXPECT_GT(Distance(shafts[i], shafts[j]), kArrow) << catalogue->shapes.at(static_cast<size_t>(ID)).symbol;
      }
    }
  }
}

TEST_F(TracingTest, AFigureOfManyStrokesStillHasAnInside) {
  Ref<ShapesManager> figures = ShapesManager::Named("GShapeManager");
  for (int ID = 0; ID < figures->Count(); ++ID) {
    Ref<Shape> shape = Shape::Create(*figures, ID, nullptr);
    EXPECT_TRUE(shape->Surrounds({})) << shape->Name();
    EXPECT_FALSE(shape->Surrounds({0, 6})) << shape->Name();
  }
}

TEST_F(TracingTest, ARingFillsByAngleAndIsEmptyWhileTheFingerIsAQuarterAhead) {
  Ref<TracingPath> ring = Open("GShapeManager", "circle");
  auto at = [](float degrees, float radius = 4) { return Rotated({0, radius}, degrees); };
  child.Press(ring->transform->ToWorld(at(0)));
  child.Step();
  for (float degrees = 0; degrees <= 120; degrees += 10) SlideTo(ring, at(degrees, 3.4f));
  EXPECT_NEAR(PaintedShare(ring), 120 / 360.0f, 0.02f);
  for (Vec2 backAndAcross : {at(70), at(20), at(20, 1), at(-80, 1), at(-170, 1), at(110, 1), at(110)})
    SlideTo(ring, backAndAcross);
  EXPECT_EQ(PaintedShare(ring), 0);
  for (float degrees = 110; degrees >= 80; degrees -= 10) SlideTo(ring, at(degrees));
  EXPECT_NEAR(PaintedShare(ring), 80 / 360.0f, 0.02f);
  for (float degrees = 80; degrees <= 350; degrees += 10) SlideTo(ring, at(degrees));
  EXPECT_TRUE(ring->completed);
}

TEST_F(TracingTest, ALineFillsByDistanceButNotFromAnotherStroke) {
  Ref<TracingPath> left = Open("ComboShapesManager", "A");
  child.Press(left->transform->ToWorld(left->curve.GetFirstPoint()));
  child.Step();
  SlideTo(left, game->tracer->shape->tracingPaths[1]->curve.GetLastPoint());
  EXPECT_LT(PaintedShare(left), 0.35f);
  SlideTo(left, left->curve.GetFirstPoint());
  SlideTo(left, left->curve.At(left->curve.Length() * 0.84f));
  EXPECT_NEAR(PaintedShare(left), 0.84f, 0.01f);
  EXPECT_FALSE(left->completed);
}

TEST_F(TracingTest, WithoutPriorityOrderAnyStrokeMayComeFirst) {
  ShapesManager::Named("ComboShapesManager")->shapes[0].enablePriorityOrder = false;
  Press("Letters");
  Ref<TracingPath> bar = game->tracer->shape->tracingPaths.back();
  Stroke(child, WayOf(bar));
  EXPECT_TRUE(bar->completed);
  TraceAll();
  EXPECT_TRUE(game->tracer->shape->completed);
}

TEST_F(TracingTest, TheHandShowsTheStrokeAndComesBackSixSecondsAfterATouch) {
  Ref<TracingPath> line = Open("NShapesManager", "1");
  Ref<PathObjectMove> hand = game->tracer->handPOM;
  auto isAt = [&](Vec2 place) {
    return Distance(Vec2(hand->Position()), Vec2(line->transform->ToWorld(place))) < 0.2f;
  };
  child.Tap(Vec2(line->transform->Position()));
  child.Wait(5.5f);
  EXPECT_FALSE(hand->image->object->IsActive());
  ASSERT_TRUE(child.WaitUntil([&] { return hand->image->object->IsActive(); }, 1));
  EXPECT_TRUE(child.WaitUntil([&] { return isAt(line->curve.GetLastPoint()); }, 3));
  child.Wait(0.3f);
  EXPECT_LT(hand->image->Alpha(), 0.5f) << "on its way back";
  child.Wait(2.5f);
  hand->loop = false;
  hand->allowLook = true;
  hand->Reverse();
  child.Wait(4);
  EXPECT_TRUE(isAt(line->curve.GetFirstPoint()));
}

TEST_F(TracingTest, ItsOwnSwitchesSilenceTuneAndNamesAndAreKept) {
  for (const char* button : {"Settings", "Tune", "Clicks"}) Press(button);
  EXPECT_EQ(Preferences::GetInt("Scrivlane--MusicMute") + Preferences::GetInt("Scrivlane--SFXMute"), 2);
  Scenes::Unload("Tracing");
  child.Wait(1);
  ASSERT_TRUE(child.LoadScene("Tracing"));
  child.Wait(1);
  Press("Numbers");
  EXPECT_FALSE(Sounds::IsPlaying("music_tropic"));
  EXPECT_FALSE(child.Heard("fx_tx_lumo_0"));
  for (const char* button : {"Back", "Settings", "Tune", "Clicks", "Back", "Numbers"}) Press(button);
  EXPECT_TRUE(Sounds::IsPlaying("music_tropic"));
  EXPECT_TRUE(child.Heard("fx_tx_lumo_0"));
}

TEST_F(TracingTest, StrokesComeInOrderAndATracedShapeOpensTheNext) {
  Press("Letters");
  EXPECT_EQ(ShapesManager::selectedShapeID, 0);
  Ref<TracingPath> bar = game->tracer->shape->tracingPaths.back();
  Stroke(child, WayOf(bar));
  EXPECT_FALSE(bar->completed);
  EXPECT_TRUE(DataManager::IsShapeLocked(1, *ShapesManager::GetCurrentShapesManager()));
  TraceAll();
  EXPECT_FALSE(DataManager::IsShapeLocked(1, *ShapesManager::GetCurrentShapesManager()));
  child.Wait(7);
  EXPECT_EQ(ShapesManager::selectedShapeID, 1);
}

TEST_F(TracingTest, HelpComesThreeTimesForAShapeThenItIsAskedForAgain) {
  Open("ComboShapesManager", "E");
  for (const char* left : {"3", "2", "1"}) {
    EXPECT_EQ(FindObject("Helps left")->GetInChildren<Label>()->text, left);
    Press("Help");
  }
  EXPECT_TRUE(game->tracer->isRunning);
  Press("Help");
  EXPECT_FALSE(game->tracer->isRunning);
  EXPECT_FALSE(game->tracer->shape->completed);
  Press("YesButton");
  Press("Help");
  EXPECT_TRUE(game->tracer->shape->completed);
}

TEST_F(TracingTest, ATypedTextIsTracedLetterByLetterWithTheFingersOwnLine) {
  Press("Settings");
  Press("Mode");
  Press("Back");
  Press("Own word");
  FindFirst<InputField>()->SetText("?!");
  Press("Start");
  EXPECT_FALSE(game);
  FindFirst<InputField>()->SetText("Hi 5");
  Press("Start");
  ASSERT_EQ(game->sentence->shapes.size(), 3u);
  Press("Help");
  EXPECT_TRUE(game->tracer->isRunning) << "the first help is there at once";
  Ref<SceneObject> seconds = game->tracer->timerPanel = game->tracer->timer->object;
  game->tracer->HideTimerPanel();
  EXPECT_FALSE(seconds->IsActive());
  TraceAll();
  EXPECT_TRUE(child.Heard("fx_cartoonsuccess2"));
  EXPECT_TRUE(child.WaitUntil([&] { return game->tracer->HasStrokesLeft(); }, 9)) << "it comes again";
  EXPECT_EQ(game->sentence->shapes.size(), 3u);

  Press("Back");
  ASSERT_TRUE(FindFirst<InputField>());
  EXPECT_EQ(FindFirst<InputField>()->text, "Hi 5");
  FindFirst<InputField>()->SetText("Isabella");
  Press("Start");
  Ref<TracingPath> small = game->tracer->shape->CurrentPath();
  Way beside = WayOf(small);
  for (Vec2& place : beside) place += Vec2{0.3f, 0};
  Stroke(child, beside);
  EXPECT_TRUE(small->completed) << "a finger is no finer for small letters";
}

TEST_F(TracingTest, NoThumbOrPalmKeepsAFingerFromTracing) {
  struct Case {
    const char* what;
    int comes;    // so many frames after the finger, which slides to the start
    Vec2 beside;  // the start for a thumb, which rests, or the finger for a palm, which goes with it
  };
  for (const Case& other : {Case{"a thumb where the stroke begins", -5, {0.3f, 0}},
                            {"a thumb elsewhere", -5, {-5, -2}},
                            {"a palm with the finger", 0, {2, -4}},
                            {"a palm before the finger has reached the start", 2, {2, -4}},
                            {"a palm when it is there", 6, {2, -4}}}) {
    Open("ComboShapesManager", "A");
    for (auto& path : game->tracer->shape->tracingPaths) {
      Way way = WayOf(path);
      const Vec2 start = way.front();
      for (float aside : {0.3f, 0.6f, 0.9f, 1.2f, 1.5f}) way.insert(way.begin(), start + Vec2{aside, aside});
      auto use = [&](int finger, int frame, Vec2 place) {
        const TouchPhase phase = frame == 0 ? TouchPhase::Began : TouchPhase::Moved;
        if (frame >= 0) child.UseFinger(finger, phase, Camera::Main()->WorldToScreen(place));
      };
      for (int frame = -5; frame < std::ssize(way); ++frame) {
        const Vec2 finger = way[static_cast<size_t>(std::max(frame, 0))];
        use(0, frame, finger);
        use(1, frame - other.comes, other.beside + (other.comes < 0 ? start : finger));
        child.Step();
      }
      EXPECT_TRUE(path->completed) << other.what;
      for (int finger : {0, 1}) child.Release(finger);
    }
  }
}

// Now this one moves more and now that one, also where a stroke passes its own start again.
TEST_F(TracingTest, TwoFingersSideBySideTraceLikeOne) {
  for (const char* symbol : {"E", "e", "g"}) {
    const Ref<TracingPath> path = Open("ComboShapesManager", symbol);
    const Way fingers[] = {WayOf(path), WayOf(path, 0.15f)};
    for (size_t i = 0; i < fingers[0].size(); ++i) {
      const TouchPhase phase = i == 0 ? TouchPhase::Began : TouchPhase::Moved;
      child.UseFinger(0, phase, Camera::Main()->WorldToScreen(Vec3(fingers[0][i])));
      child.UseFinger(1, phase, Camera::Main()->WorldToScreen(Vec3(fingers[1][i] + Vec2{-1.3f, 0.5f})));
      child.Step();
    }
    EXPECT_TRUE(path->completed) << symbol;
    for (int finger : {0, 1}) child.Release(finger);
  }
}

TEST_F(TracingTest, AThumbThatHasSlidAndLiesStillKeepsNoHelpAway) {
  Open("ComboShapesManager", "A");
  child.Press({-9.5f, -3});
  for (float y = -3; y < 0; y += 0.3f) {
    child.MoveTo({-9.5f, y});
    child.Step();
  }
  EXPECT_TRUE(Input::IsChildBusy());
  child.Wait(3);
  EXPECT_FALSE(Input::IsChildBusy());
}

TEST_F(TracingTest, TheAlbumOpensWhatIsEarnedUntilItIsReset) {
  Preferences::SetInt("somebody else's", 7);
  Press("Letters album");
  Press("Cell B");
  EXPECT_FALSE(game);
  child.Drag(Vec2{-7.4f, 2.7f}, Vec2{-4, 2.7f}, 1);
  child.Wait(1);
  EXPECT_FALSE(FindFirst<GameManager>()) << "a swipe is no tap";
  child.Press({-9.8f, -6}, 1);  // a thumb holds the tablet
  child.Drag(Vec2{4, 2}, Vec2{-4, 2});
  child.Release(1);
  child.Wait(1);
  EXPECT_TRUE(FindObject("Cell K"));
  Press("Pointer 6");
  EXPECT_TRUE(child.Heard("fx_page17"));
  EXPECT_FALSE(FindObject("Next page"));
  Press("Pointer 1");
  Press("Cell A");
  Press("Purple pencil");
  const Color purple = FindObject("Purple pencil")->Get<Pencil>()->color;
  TraceAll();
  EXPECT_EQ(game->tracer->shape->tracingPaths[0]->fill->color, purple);
  Press("Back");
  EXPECT_EQ(FindObject("Cell A")->GetInChildren<TracingPath>()->fill->color.ToHtml(), purple.ToHtml());
  EXPECT_EQ(Preferences::GetInt("Scrivlane-Letter-Shape-0-Compound-0-Path-3-4"), 0x9558e8);
  EXPECT_EQ(Preferences::GetInt("Scrivlane-Letter-Shape-0-Stars"), 3);
  Press("Cell B");
  ASSERT_TRUE(game);
  EXPECT_EQ(game->tracer->shape->Name(), "B");

  for (const char* button : {"Back", "Back", "Settings", "Reset", "NoButton"}) Press(button);
  EXPECT_TRUE(Preferences::Has("Scrivlane-Letter-Shape-0-Stars"));
  for (const char* button : {"Reset", "YesButton", "Back", "Letters album", "Cell B"}) Press(button);
  EXPECT_FALSE(game);
  EXPECT_FALSE(Preferences::Has("Scrivlane-Letter-Shape-0-Stars"));
  EXPECT_EQ(Preferences::GetInt("somebody else's"), 7);
  EXPECT_FALSE(Preferences::Has("Scrivlane-Letter-Shape-0-Compound-0-Path-3-4"));
  ShapesManager::GetCurrentShapesManager()->testMode = true;
  Press("Cell B");
  EXPECT_TRUE(game);
}

TEST_F(TracingTest, AFailedLoadLeavesAMenuThatWorks) {
  Ref<UIEvents> events = FindFirst<UIEvents>();
  events->Trigger_ButtonClick_LoadGame("no such catalogue");
  EXPECT_FALSE(events->isGameLoaded);
  events->Trigger_ButtonClick_LoadGame("ComboShapesManager");
  Scenes::Unload("Game");  // breaks the load off
  child.Wait(1);
  EXPECT_FALSE(events->isGameLoaded);
  Ref<Loader> loader = FindFirst<Loader>(true);
  ASSERT_TRUE(loader);
  EXPECT_FALSE(loader->GetInChildren<Image>()) << "the overlay stays";
  Press("Numbers");
  ASSERT_TRUE(game);
  EXPECT_TRUE(game->tracer->isRunning);
  child.Wait(1.5f);
  EXPECT_TRUE(child.Heard("fx_tx_trace_choose"));
  EXPECT_TRUE(child.Heard("fx_tx_trace_the_number"));
}

TEST_F(TracingTest, AnEntryThatCantBeDrawnIsLeftOut) {
  Ref<SceneObject> few = SceneObject::Create("Few");
  few->SetActive(false);
  std::vector<ShapesManager::Entry>& shapes = few->Add<ShapesManager>()->shapes;
  for (auto& [symbol, strokes] : std::map<std::string, std::string>{
           {"A", "0,0 0,100"}, {"B", ""}, {"C", ""}, {"D", "1,2,3"}, {"E", "0,0 0,100"}}) {
    shapes.emplace_back().symbol = symbol;
    shapes.back().strokes = strokes;
  }
  few->SetActive(true);
  EXPECT_EQ(std::exchange(child.errors, {}).size(), 1u) << "of the D";
  EXPECT_EQ(Open("Few", "A")->GetInParents<Shape>()->Name(), "A");
  TraceAll();
  Press("Next");
  EXPECT_EQ(game->tracer->shape->Name(), "E");
  EXPECT_EQ(game->shapeOrder->text, "2/2");
  EXPECT_EQ(few->Get<ShapesManager>()->GetNextShape().symbol, "A");
  few->Get<ShapesManager>()->SetCollectedStars(5);
  EXPECT_EQ(few->Get<ShapesManager>()->GetStarsRate(), 2);
}

TEST_F(TracingTest, AScenesButtonsCanHoldTheShapeAndBringItAnew) {
  Ref<TracingPath> line = Open("ComboShapesManager", "A");
  Ref<Tracer> tracer = game->tracer;
  child.Wait(0.6f);
  const Ref<SpriteRenderer>& hand = tracer->handPOM->image;
  EXPECT_TRUE(hand->object->IsActive());
  game->shapeParent->SetPosition(Vec2{-5, -1});
  tracer->ReInitTracingPathCurve();
  const Vec2 start = line->transform->ToWorld(line->curve.GetFirstPoint());
  EXPECT_LT(Distance(Vec2(tracer->handPOM->Position()), start), 0.2f);

  tracer->timerPanel = tracer->timer->object;
  tracer->HideTimerPanel();
  EXPECT_TRUE(tracer->timerPanel->IsActive()) << "only a typed text hides it";

  tracer->DisableGameManager();
  Stroke(child, WayOf(line));
  EXPECT_EQ(PaintedShare(line), 0);
  tracer->EnableGameManager();
  child.Press(start);
  child.Step();
  SlideTo(line, line->curve.At(line->curve.Length() / 2));
  tracer->ReleasePath();
  child.Release();
  child.Wait(1);
  EXPECT_NEAR(PaintedShare(line), 0.5f, 0.05f);

  tracer->animateNumbersOnStart = false;
  game->CreateShape();
  child.Step();
  EXPECT_FALSE(line);
  line = tracer->shape->CurrentPath();
  EXPECT_EQ(Vec2(line->firstNumber->LocalPosition()), line->curve.GetFirstPoint());
  TraceAll();
  EXPECT_TRUE(tracer->shape->completed);
}

bool IsLike(uint32_t color, uint32_t other) {
  return std::ranges::all_of(std::array{0, 8, 16}, [&](int channel) {
    return std::abs(static_cast<int>(color >> channel & 255) - static_cast<int>(other >> channel & 255)) < 32;
  });
}

TEST_F(TracingTest, ADrawnLineHasTheWidthOfItsCatalogueAndAllColoursOfItsCrayon) {
  struct Drawn : DrawList {
    std::vector<Vertex> corners;
    void Triangles(const Texture*, const Vertex* vertices, size_t count, const uint16_t*, size_t) override {
      corners.insert(corners.end(), vertices, vertices + count);
    }
  } drawn;
  DataManager::SaveTracingModeValue(ShapesManager::TracingMode::LINE);
  ShapesManager::Named("NShapesManager")->GameShapeLineWidth = 0.5f;
  Ref<TracingPath> line = Open("NShapesManager", "1");
  game->tracer->SetBrushColor(Color::Red, {Color::Green, Color::Blue});
  Stroke(child, WayOf(line));
  child.Wait(1);
  line->fill->Draw(drawn);
  for (auto& [share, color] : {std::pair(0.0f, Color::Red), {0.5f, Color::Green}, {1.0f, Color::Blue}}) {
    const Vec2 place = line->transform->ToWorld(line->curve.At(line->curve.Length() * share));
    auto isThere = [&](const Vertex& corner) {
      return IsLike(corner.color, PackColor(color)) && Distance(corner.position, place) < 0.5f;
    };
    EXPECT_TRUE(std::ranges::any_of(drawn.corners, isThere)) << share;
  }
  float reach = 0;
  for (auto& corner : drawn.corners)
    reach = std::max(reach, line->curve.DistanceTo(line->transform->ToLocal(corner.position)));
  EXPECT_NEAR(reach, 0.31f, 0.02f);
}

TEST_F(TracingTest, AWrongMovesSoundEndsTheOthersOfItsPlayer) {
  for (const char* clip : {"fx_tx_lumo_3", "fx_cartoonsuccess2"}) AudioSources::PlaySFXClip(clip);
  child.Wait(0.1f);
  EXPECT_TRUE(Sounds::IsPlaying("fx_cartoonsuccess2"));
  AudioSources::PlayWrongSFX();
  child.Wait(0.1f);
  EXPECT_FALSE(Sounds::IsPlaying("fx_tx_lumo_3") || Sounds::IsPlaying("fx_cartoonsuccess2"));
  EXPECT_TRUE(Sounds::IsPlaying("fx_wrong7"));
}

TEST_F(TracingTest, ChildrenAreFoundAndShownByWhatTheyAre) {
  Ref<Transform> row = SceneObject::Create("Row")->transform;
  for (const char* tag : {"Point", "Fill", "Fill"}) SceneObject::Create("Child", row)->tag = tag;
  EXPECT_EQ(CommonUtil::FindChildByTag(row, "Fill"), row->Children()[1]);
  EXPECT_FALSE(CommonUtil::FindChildByTag(row, "Collider"));
  CommonUtil::DisableChildern(row);
  EXPECT_FALSE(row->Children()[2]->object->IsActive());
  CommonUtil::EnableChildern(row);
  EXPECT_TRUE(row->Children()[2]->object->IsActive());
  EXPECT_EQ(CommonUtil::IntToString(7) + CommonUtil::IntToString(12), "0712");
}

TEST_F(TracingTest, TheAppCanBeLeftInTheMiddleOfAShape) {
  Press("Letters");
  EXPECT_FALSE(child.Running().ShouldQuit());
  FindFirst<UIEvents>()->LeaveApp();
  EXPECT_TRUE(child.Running().ShouldQuit());
  for (const char* scene : {"Game", "Tracing"}) Scenes::Unload(scene);  // in the order in which they then end
  EXPECT_EQ(child.warnings, std::vector<std::string>{});
}

TEST(HostedTracingTest, ItsButtonsHelpAndGoOn) {
  lumo::Player child;
  Ref<Tracer> tracer = Host<Game_TracingNumbers>(child, "Tracing", "TraceNumbers0To4")->tracer;
  ASSERT_TRUE(child.WaitUntil([&] { return tracer->isRunning; }));
  EXPECT_FALSE(FindObject("Next")) << "nothing is skipped";
  Way tooShort = WayOf(tracer->shape->CurrentPath());
  tooShort.resize(tooShort.size() * 2 / 3);
  Stroke(child, tooShort);
  child.Wait(0.5f);
  EXPECT_TRUE(child.Heard("fx_tx_trace_to_the_end"));
  for (const char* button : {"Help", "Help", "Next"}) {
    child.Tap(FindObject(button));
    child.Wait(1.2f);
  }
  EXPECT_TRUE(child.Heard("fx_cartoonjump1"));
  child.Wait(6);
  EXPECT_EQ(tracer->shape->Name(), "1");
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(HostedTracingTest, WhatItsSceneLeavesOutIsSkipped) {
  lumo::Player child;
  auto game = Host<Game_TracingNumbers>(child, "Tracing", "TraceShapes1");
  for (const char* thing : {"Tracer/Cursor", "Confetti", "TracingSounds"})
    Destroy(Ref<SceneObject>(game->transform->Find(thing)->object));
  ASSERT_TRUE(child.WaitUntil([&] { return game->tracer->isRunning; }));
  const std::string first = game->tracer->shape->Name();
  child.Tap(FindObject("Orange pencil"));
  while (game->tracer->HasStrokesLeft()) Stroke(child, WayOf(game->tracer->shape->CurrentPath()));
  EXPECT_TRUE(child.WaitUntil([&] { return game->tracer->shape && game->tracer->shape->Name() != first; }, 9));
  EXPECT_FALSE(child.Heard("fx_cartoonsuccess2"));
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(HostedTracingTest, ATypedTextIsTracedInPlaceOfTheSymbol) {
  lumo::Player child;
  auto game = Host<Game_TracingNumbers>(child, "Tracing", "TraceNumbers0To4");
  game->sentencePrefab = SceneObject::Create("Text")->Add<CompoundShape>();
  SceneObject::Create("Typed")->Add<UserTraceInput>()->text = "Li";
  std::string traced;
  bool isOver = false;
  game->onComplete.Add([&] { isOver = true; });
  for (int move = 0; move < 200 && !isOver; ++move) {
    if (!game->tracer->isRunning || !game->tracer->HasStrokesLeft()) {
      child.Wait(0.5f);
      continue;
    }
    Ref<Shape> letter = game->tracer->shape;
    Stroke(child, WayOf(letter->CurrentPath()));
    if (letter->completed) traced += letter->Name();
  }
  EXPECT_EQ(traced, "LiLiLiLiLi");
  EXPECT_TRUE(DataManager::IsShapeLocked(1, *ShapesManager::GetCurrentShapesManager()));
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(HostedTracingTest, AnObjectWalksItsOwnWay) {
  lumo::Player child;
  Ref<SceneObject> walker = SceneObject::Create("Walker");
  walker->SetActive(false);
  Ref<PathObjectMove> walk = walker->Add<PathObjectMove>();
  walk->curve = {{3, 0}, {3, 3}};
  walk->moveOnStart = true;
  walk->loop = false;
  walk->followOffset = {0.3f, 0.4f};
  int reached = 0;
  walk->onReachNewPointEvent.Add([&] { ++reached; });
  Ref<TransformScale> growth = walker->Add<TransformScale>();
  growth->targetScale = {2, 3, 1};
  growth->scaleY = growth->loop = false;
  walker->SetActive(true);
  growth->Run();
  child.Wait(3);
  auto toTheEnd = [&] { return Distance(Vec2(walk->Position()), {3, 3}); };
  EXPECT_NEAR(toTheEnd(), 0.6f, 0.05f);
  EXPECT_EQ(reached, 2);
  EXPECT_EQ(walker->transform->LocalScale(), (Vec3{2, 1, 1}));
  growth->Run();
  walk->Reverse();
  child.Wait(0.5f);
  walk->Reset();
  const Vec3 halted = walk->Position();
  EXPECT_GT(toTheEnd(), 1);
  child.Wait(0.5f);
  EXPECT_EQ(walk->Position(), halted);
  EXPECT_EQ(walker->transform->LocalScale(), (Vec3{2, 1, 1}));
}

TEST(HostedTracingTest, AWrittenLettersThingIsNamedAndHeard) {
  lumo::Player child;
  Ref<Tracer> tracer = Host<Game_TracingNumbers>(child, "Tracing", "TraceCapitalsAToE")->tracer;
  ASSERT_TRUE(child.WaitUntil([&] { return tracer->isRunning; }));
  while (tracer->HasStrokesLeft()) Stroke(child, WayOf(tracer->shape->CurrentPath()));
  child.Wait(2);
  EXPECT_TRUE(child.Heard("fx_tx_word_apple"));
  EXPECT_TRUE(child.Heard("fx_bite"));
}

TEST(HostedTracingTest, WhoTracesTheStrokeToItsEndIsntToldToDoSo) {
  lumo::Player child;
  Ref<Tracer> tracer = Host<Game_TracingNumbers>(child, "Tracing", "TraceCapitalsAToE")->tracer;
  ASSERT_TRUE(child.WaitUntil([&] { return tracer->isRunning; }));
  Way stroke = WayOf(tracer->shape->CurrentPath());
  Stroke(child, {stroke.begin(), stroke.end() - static_cast<std::ptrdiff_t>(stroke.size()) / 3});
  ASSERT_TRUE(child.Heard("fx_tx_trace_to_the_end"));
  Stroke(child, stroke);
  child.Wait(0.2f);
  EXPECT_FALSE(Sounds::IsPlaying("fx_tx_trace_to_the_end"));
}

TEST(HostedTracingTest, AQuickHandHearsItsNumberAtOnce) {
  lumo::Player child;
  Ref<Tracer> tracer = Host<Game_TracingNumbers>(child, "Tracing", "TraceNumbers5To9")->tracer;
  ASSERT_TRUE(child.WaitUntil([&] { return tracer->isRunning; }));
  while (tracer->HasStrokesLeft()) Stroke(child, WayOf(tracer->shape->CurrentPath()));
  child.Wait(1);
  EXPECT_TRUE(child.Heard("fx_tx_lumo_5"));
}

TEST(HostedTracingTest, ABerryThatHadToWaitIsCountedOnce) {
  lumo::Player child;
  auto game = Host<Game_TracingNumbers>(child, "Tracing", "TraceNumbers0To4");
  const Ref<Tracer>& tracer = game->tracer;
  auto isTracing = [&](const std::string& number) { return tracer->isRunning && tracer->shape->Name() == number; };
  ASSERT_TRUE(child.WaitUntil([&] { return isTracing("0"); }));
  while (tracer->HasStrokesLeft()) Stroke(child, WayOf(tracer->shape->CurrentPath()));
  ASSERT_TRUE(child.WaitUntil([&] { return isTracing("1"); }, 20));
  child.Wait(2);
  child.sounds.clear();
  game->PlayerTapEvent();  // until the guide has spoken, all is written
  while (tracer->HasStrokesLeft()) Stroke(child, WayOf(tracer->shape->CurrentPath()));
  ASSERT_TRUE(child.WaitUntil([&] { return child.Heard("fx_cartoonsuccess2"); }));
  EXPECT_TRUE(child.Heard("fx_tx_lumo_1"));
  EXPECT_FALSE(child.Heard("fx_tx_lumo_2"));
}

TEST(HostedTracingTest, AQuickHandHearsNoNameOfAShapeThatIsGone) {
  lumo::Player child;
  LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName("ar"));  // needs longer to count
  auto game = Host<Game_TracingNumbers>(child, "Tracing", "TraceShapes1");
  const std::set<std::string> shapes{"circle", "square", "rectangle", "triangle"};
  std::set<std::string> named;
  bool isOver = false;
  game->onComplete.Add([&] { isOver = true; });
  for (int move = 0; move < 2000 && !isOver; ++move) {
    child.infos.clear();
    if (game->tracer->isRunning && game->tracer->HasStrokesLeft())
      Stroke(child, WayOf(game->tracer->shape->CurrentPath()));
    else
      child.Step(2);
    for (auto& line : child.infos)
      for (auto& shape : shapes)
        if (line.find("fx_tx_" + shape + " (name) begins") != std::string::npos) {
          EXPECT_EQ(shape, FindFirst<Shape>()->Name());
          named.insert(shape);
        }
  }
  EXPECT_EQ(named, shapes);
}

TEST(HostedTracingTest, TheLastShapeLightsItsStar) {
  lumo::Player child;
  auto game = Host<Game_TracingNumbers>(child, "Tracing", "TraceShapes1");
  bool isOver = false;
  game->onComplete.Add([&] { isOver = true; });
  for (int move = 0; move < 100 && !isOver; ++move) {
    if (game->tracer->isRunning && game->tracer->HasStrokesLeft())
      Stroke(child, WayOf(game->tracer->shape->CurrentPath()));
    else
      child.Wait(0.5f);
  }
  ASSERT_TRUE(isOver);
  for (auto& star : FindFirst<BulletProgressBar>()->GO_Content->GetAllInChildren<ItemBulletProgressBar>(true))
    EXPECT_EQ(star->Image_Background->sprite, star->Sprite_Active);
}

TEST(HostedTracingTest, TheAnimalOfTheBeachIsSeenBesideThoseThatComeToWatch) {
  for (int width : {1024, 1229, 1706}) {
    SCOPED_TRACE(width);
    lumo::Player child;
    Screen::SetSize(width, 768);
    Ref<Game_TracingNumbers> game = Host<Game_TracingNumbers>(child, "Tracing", "TraceCapitalsAToE");
    child.Wait(3);
    game->onProgressUpdate(6, 6);
    game->onCelebrate();
    child.Wait(1);
    const Rect view = Camera::Main()->View(), animal = game->_spectator->WorldBounds();
    EXPECT_TRUE(view.Contains(animal.Min()) && view.Contains(animal.Max()));
    const auto others = FindFirst<Onlookers>()->GetAllInChildren<Puppet>();
    EXPECT_GE(others.size(), width < 1300 ? 5 : 1);  // on a phone there is little room
    for (auto& other : others) EXPECT_FALSE(other->WorldBounds().Overlaps(animal)) << other->skin;
  }
}

}  // namespace
}  // namespace lumo::Educational::Letters::Tracing
