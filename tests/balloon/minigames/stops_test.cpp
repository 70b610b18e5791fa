#include "stops.h"

#include <gmock/gmock.h>

#include "balloon/levels/level_manager.h"
#include "balloon/minigames/child_helper.h"
#include "balloon/minigames/colors_size.h"
#include "engine/player/census.h"

namespace lumo::BalloonAdventure {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Stop {
  std::string name, category, land;
  int takes;
  float lastDropToFinish;   // seconds
  std::string instruction;  // heard before the first drag, or none
};
constexpr auto kShadow = "fx_tx_match_the_silhouettes_de", kSize = "fx_tx_sort_by_size", kColor = "fx_tx_sort_by_color";
const Stop kStops[] = {{"StopLetters", "letters", "farm", 3, 4.75f, kShadow},
                       {"StopNumbers", "numbers", "yard", 3, 3.75f, kShadow},
                       {"StopShapes", "shapes", "safari", 3, 3.85f, kShadow},
                       {"StopSizes", "shapes", "arctic", 3, 4.75f, kSize},
                       {"StopSizesColors", "colors", "underwater", 3, 4.75f, kSize},
                       {"StopColorsSize", "colors", "jungle", 6, 4.75f, kColor},
                       {"StopColorsSilhouette", "colors", "dino", 3, 4.75f, ""},
                       {"StopBoxes", "letters", "yard", 4, 3.75f, kShadow},
                       {"StopBirdEggs", "letters", "jungle", 4, 4.75f, kColor},
                       {"StopCrackEggs", "numbers", "dino", 3, 4.35f, "fx_tx_stop_babies_to_nests"}};

const Stop& StopNamed(const std::string& name) { return *std::ranges::find(kStops, name, &Stop::name); }

Elements ElementsOf(const std::string& category) {
  if (category != "letters") return Assets::Find<DataLevel>("BalloonLevel_" + category)->arrayElements;
  Elements letters;
  for (std::string letter : {"b", "w", "i", "q"})
    letters.push_back({letter, Assets::Find<Sprite>("glyph_" + letter), {}, "fx_tx_tessa_" + letter, {}, {}});
  return letters;
}

// Plays the ride's part. With LUMO_PICTURES=folder it leaves pictures there.
class Rider : public Child {
 public:
  explicit Rider(int width = 1024, int height = 768) : Child(Options(width, height)) {
    drawsEveryFrame = false;
    EXPECT_TRUE(LoadScene("RideStop"));
    stage = FindObject("Stage")->transform;
  }
  ~Rider() override {
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_THAT(warnings, IsEmpty());
  }

  void Begin(const Stop& stop, const std::vector<int>& popped = {0, 1, 2}, bool airborne = false) {
    if (std::getenv("LUMO_PICTURES")) ShowLand(!airborne ? stop.land : stop.takes == 3 ? "air" : "sea");
    elements = ElementsOf(stop.category);
    Elements balloons;
    for (int index : popped) balloons.push_back(elements.at(index));
    little = Copy(FindTemplate(stop.name), stage)->Get<MinigameManager>();
    little->dataGuid = Assets::Find<DataGuid>("BalloonGuid");
    little->levelElements = elements;
    little->land = Assets::Find<DataLevel>("BalloonLevel_" + stop.land);
    little->SetData(balloons);
    little->Init(airborne);
    little->Activate({{-0.25f, -0.1f, 0}, {Camera::Main()->View().Size().x / 2 - margin, 6.1f, 0}}, {});
    little->callback_finish = [this] { ++finishes, finishedAt = Time::Now(); };
  }
  void PlayToTheEnd() {
    for (int i = 0; i < 300 && MoveInLittleGame(*this);) ++i;
  }
  void Look(const std::string& name) {
    if (const char* folder = std::getenv("LUMO_PICTURES")) SavePicture(std::string(folder) + "/" + name + ".png");
  }
  int Count(const std::string& sound) const { return static_cast<int>(std::ranges::count(sounds, sound)); }

  Ref<Transform> stage;
  Ref<MinigameManager> little;
  Elements elements;
  float margin = 0.25f;  // on each side of the area that the game gets
  int finishes = 0;
  double finishedAt = 0;

 private:
  static AppOptions Options(int width, int height) {
    AppOptions options = Quiet();
    options.width = width;
    options.height = height;
    options.draws = std::getenv("LUMO_PICTURES");
    return options;
  }
  void ShowLand(const std::string& land) {
    Scenes::Load(land);
    if (WaitUntil([] { return static_cast<bool>(FindFirst<LevelManager>()); }, 1)) FindFirst<LevelManager>()->Init();
  }
};

Ref<ItemDrag> PieceOf(const Ref<ItemPlace>& place) {
  for (auto& piece : FindAll<ItemDrag>())
    if (piece->objectID == place->placeID) return piece;
  return nullptr;
}

Ref<SpriteRenderer> PartOf(const Ref<Component>& thing, const std::string& name) {
  return thing->transform->Find("Body/" + name)->Get<SpriteRenderer>();
}

TEST(RideStops, NestsComeWhenTheyAreCalledAndTellWhenTheyAreThere) {
  Rider rider;
  rider.Begin(StopNamed("StopCrackEggs"));
  size_t nests = 0;
  rider.little.As<Minigame_CrackEggs>()->SpawnNests([&] { nests = FindAll<CrackEggs_Nest>().size(); });
  rider.Idle(2);
  EXPECT_EQ(nests, 0u);
  rider.Idle(2);
  EXPECT_EQ(nests, 3u);
}

class LittleGames : public testing::TestWithParam<Stop> {};
INSTANTIATE_TEST_SUITE_P(RideStops, LittleGames, testing::ValuesIn(kStops), [](auto& each) { return each.param.name; });

void FollowTheHand(Rider& rider, const Stop& stop, const std::string& pictures) {
  auto& gesture = ChildHelper::Instance()->Gesture();
  double lastMove = 0;
  for (int move = 0; move < 20; ++move) {
    ASSERT_TRUE(rider.IdleUntil([&] { return rider.finishes || !gesture.empty(); })) << "no hint for move " << move;
    if (rider.finishes) break;
    const bool speaks = !stop.instruction.empty();
    if (gesture.size() == 2) EXPECT_EQ(rider.Heard(speaks ? stop.instruction : kColor), speaks);
    Rect view = Camera::Main()->View();
    for (auto& collider : rider.stage->GetAllInChildren<Collider>()) {
      Rect area = collider->WorldBounds();
      if (!collider->IsTouchable()) continue;
      EXPECT_TRUE(view.Contains(area.Min()) && view.Contains(area.Max())) << collider->Name();
      EXPECT_GE(std::min(area.Size().x, area.Size().y), 2) << collider->Name();
    }
    rider.Look(pictures + std::to_string(move));
    gesture.size() == 1 ? rider.Tap(gesture[0]) : rider.Drag(gesture[0], gesture[1]);
    lastMove = Time::Now();
    rider.Idle(1.8f);
    rider.Look(pictures + std::to_string(move) + "_after");
  }
  EXPECT_NEAR(rider.finishedAt - lastMove, stop.lastDropToFinish, 0.35);
  rider.Idle(6);
  EXPECT_EQ(rider.finishes, 1);
  EXPECT_EQ(rider.Count("fx_drop2"), stop.takes);
  EXPECT_FALSE(rider.Heard("fx_wrong7"));
  EXPECT_EQ(rider.stage->ChildCount(), 0);
}

TEST_P(LittleGames, TheHandLeadsThroughOnATablet) {
  Rider rider;
  rider.Begin(GetParam());
  FollowTheHand(rider, GetParam(), GetParam().name + "_tablet");
}

TEST_P(LittleGames, TheHandLeadsThroughInTheAirWithNothingPopped) {
  Rider rider(1200, 540);
  rider.Begin(GetParam(), {}, true);
  FollowTheHand(rider, GetParam(), GetParam().name + "_air");
}

TEST_P(LittleGames, AsksOnceWhoPlaysAndUpToThreeTimesMoreWhoIsIdle) {
  Rider rider;
  const bool speaks = !GetParam().instruction.empty();
  rider.Begin(StopNamed("StopSizes"));  // its question isn't for the next little game
  rider.PlayToTheEnd();
  rider.Begin(GetParam());
  rider.sounds.clear();
  rider.PlayToTheEnd();
  EXPECT_LE(rider.Count(GetParam().instruction), 1) << "who is quick needs no telling";
  rider.Begin(GetParam());
  rider.sounds.clear();
  rider.Idle(150);
  EXPECT_EQ(ChildHelper::question.empty(), !speaks);
  if (speaks) EXPECT_EQ(rider.Count(ChildHelper::question), 4);
  rider.Idle(40);
  rider.sounds.clear();
  rider.Idle(40);
  EXPECT_THAT(rider.sounds, testing::Not(testing::Contains(testing::StartsWith("fx_tx_")))) << "nobody is there";
}

TEST_P(LittleGames, StandsAWildChildAndEndsOnce) {
  Rider rider;
  rider.Begin(GetParam());
  for (int round = 1; round <= 4; ++round) {
    rider.PlayWildly(5, round);
    MoveInLittleGame(rider);
  }
  rider.PlayToTheEnd();
  rider.Idle(6);
  EXPECT_EQ(rider.finishes, 1);
}

TEST_P(LittleGames, NothingStaysWhenItIsDestroyedMidway) {
  Rider rider;
  for (int moves : {1, 12, 20}) {
    rider.Begin(GetParam());
    for (int i = 0; i < moves; ++i) MoveInLittleGame(rider);
    if (auto piece = FindFirst<ItemDrag>()) rider.Press(piece->Position());
    rider.Step(2);
    for (auto& child : rider.stage->Children()) Destroy(Ref<SceneObject>(child->object));
    rider.Release();
    rider.Idle(1);
    EXPECT_THAT(RunningTweens(), IsEmpty());
  }
  rider.finishes = 0;
  rider.Begin(GetParam());
  rider.PlayToTheEnd();
  EXPECT_EQ(rider.finishes, 1);
}

// One balloon was popped again and again: the rest comes from the level.
TEST(RideStops, WhatIsShownAcceptedAndSaidAgrees) {
  struct Case {
    std::string game, onPiece, onPlace;
  };
  Rider rider;
  for (auto& [game, onPiece, onPlace] : {Case{"StopLetters", "Picture", "Outline"},
                                         {"StopNumbers", "Picture", "Wish"},
                                         {"StopSizes", "Picture", ""},
                                         {"StopColorsSilhouette", "Star", "Outline"},
                                         {"StopColorsSize", "Skin", "Front"}}) {
    SCOPED_TRACE(game);
    const Stop& stop = StopNamed(game);
    rider.Begin(stop, {3, 3, 3});
    auto identify = [&](const Ref<SpriteRenderer>& part) {
      for (auto& element : rider.elements)
        if (element.sprite ? element.sprite == part->sprite
                           : rider.little->dataGuid->GetColor(element.colorSprite) == part->color)
          return element.sound;
      return std::string();
    };
    std::set<std::string> named;
    for (int take = 0; take < stop.takes; ++take) {
      rider.Idle(7);
      auto places = FindAll<ItemPlace>();
      Ref<ItemPlace> place = *std::ranges::find_if(places, [](auto& each) { return each->IsOpen(); });
      Ref<ItemDrag> piece = PieceOf(place);
      std::string name = identify(PartOf(piece, onPiece));
      if (!onPlace.empty()) EXPECT_EQ(identify(PartOf(place, onPlace)), name);
      for (auto& other : FindAll<ItemDrag>())
        if (other != piece) EXPECT_NE(identify(PartOf(other, onPiece)), name);
      rider.sounds.clear();
      rider.Drag(piece->HelpPoint(), place->HelpPoint());
      rider.Idle(1.9f);
      EXPECT_EQ(rider.Count(name), 1);
      named.insert(name);
    }
    EXPECT_EQ(named.size(), 3u);
    EXPECT_TRUE(named.contains(rider.elements[3].sound));
    rider.Idle(8);
  }
}

TEST(RideStops, ColoursAndSizesAreNamedBeforeThePraise) {
  for (auto game : {"StopBirdEggs", "StopSizesColors"}) {
    Rider rider;
    rider.Begin(StopNamed(game));
    std::vector<std::string> names;
    for (auto& place : rider.little->GetAllInChildren<ItemPlace>(true)) names.push_back("fx_tx_" + place->placeID);
    rider.PlayToTheEnd();
    for (auto& name : names) EXPECT_EQ(rider.Count(name), 1) << name;
  }
}

TEST(RideStops, BoxesAskForWhatLivesThere) {
  Rider rider;
  rider.Begin(StopNamed("StopBoxes"));
  Elements neighbours = rider.little->land->arrayElements;
  std::set<std::string> asked;
  for (auto& place : rider.little->GetAllInChildren<ItemPlace>(true)) {
    auto found = std::ranges::find(neighbours, PartOf(place, "Wish")->sprite, &DataElement::sprite);
    ASSERT_NE(found, neighbours.end());
    asked.insert(found->sound);
  }
  EXPECT_EQ(asked.size(), 4u);
  rider.PlayToTheEnd();
  for (auto& sound : asked) EXPECT_EQ(rider.Count(sound), 1) << sound;
}

TEST(RideStops, ALandingBoxRaisesDustBesideItsSign) {
  Rider rider;
  rider.Begin(StopNamed("StopBoxes"));
  ASSERT_TRUE(rider.IdleUntil([&] { return rider.Heard("fx_impact1") || rider.Heard("fx_impact2"); }));
  rider.Idle(0.3f);
  rider.Look("landed");
  Rect sign = PartOf(FindFirst<ItemPlace>(), "Label")->WorldBounds();
  int clouds = 0;
  for (auto& dust : FindAll<ParticleSystem>()) {
    if (dust->Count()) ++clouds;
    EXPECT_FALSE(sign.Contains(dust->WorldBounds().Center()));
  }
  EXPECT_GT(clouds, 0);
}

TEST(RideStops, OnlyTheRightPlaceShines) {
  Rider rider;
  rider.Begin(StopNamed("StopLetters"));
  rider.Idle(3);
  auto places = FindAll<ItemPlace>();
  rider.Press(PieceOf(places[0])->HelpPoint());
  for (auto& place : places) {
    rider.MoveTo(place->HelpPoint());
    rider.Idle(0.2f);
    rider.Look("shine_" + place->placeID);
    for (auto& other : places)
      EXPECT_EQ(PartOf(other, "Shine")->object->IsActive(), other == place && place == places[0]);
  }
  rider.MoveTo(places[0]->HelpPoint());
  rider.Idle(0.2f);
  rider.MoveTo(PieceOf(places[1])->HelpPoint());
  rider.Idle(0.2f);
  EXPECT_FALSE(PartOf(places[0], "Shine")->object->IsActive()) << "above another piece";
}

TEST(RideStops, ATabletShrinksWhatIsTooWideButNoEggs) {
  Rider rider;
  rider.margin = 5;
  for (auto [game, fits] : {std::pair{"StopLetters", true}, {"StopSizes", true}, {"StopBirdEggs", false}}) {
    rider.Begin(StopNamed(game));
    rider.Idle(6);
    auto places = FindAll<ItemPlace>();
    auto [left, right] = std::ranges::minmax(places, {}, [](auto& place) { return place->Position().x; });
    float width = right->colliderBox->WorldBounds().Max().x - left->colliderBox->WorldBounds().Min().x;
    EXPECT_EQ(width < Camera::Main()->View().Size().x - 2 * rider.margin + 0.01f, fits) << game;
    rider.PlayToTheEnd();
  }
  EXPECT_EQ(rider.finishes, 3);
}

TEST(RideStops, AWrongDropIsCorrectedKindlyAndAnIdleOneQuietly) {
  Rider rider;
  rider.Begin(StopNamed("StopColorsSilhouette"));
  rider.Idle(3);
  auto places = FindAll<ItemPlace>();
  Ref<ItemDrag> piece = PieceOf(places[0]);
  Vec2 home = piece->Position();
  Ref<SpriteRenderer> star = PartOf(piece, "Star");
  auto looks = std::pair(star->color, star->order);
  Vec2 wrong = places[2]->Position();
  for (Vec2 to : {wrong, wrong, Vec2{0, 6}, wrong}) {
    rider.Drag(home, to);
    rider.Idle(1);
    EXPECT_LT(Distance(Vec2(piece->Position()), home), 0.01f);
    EXPECT_EQ(std::pair(star->color, star->order), looks);
  }
  EXPECT_EQ(rider.Count("fx_wrong7"), 3);
  EXPECT_EQ(rider.Count("fx_tx_try_again"), 2);

  rider.Drag(home, Vec2(places[0]->Position() + places[1]->Position()) / 2);  // over the right and a wrong one
  rider.Idle(1);
  EXPECT_FALSE(places[0]->IsOpen());
  EXPECT_EQ(rider.Count("fx_wrong7"), 3);
}

TEST(RideStops, AChildWhoOnlyTapsIsShownWhereThatPieceBelongsUnlessOneIsHeld) {
  Rider rider;
  rider.Begin(StopNamed("StopColorsSilhouette"));
  rider.Idle(3);
  auto& gesture = ChildHelper::Instance()->Gesture();
  const std::vector<Ref<ItemDrag>> pieces = FindAll<ItemDrag>();
  for (auto& piece : pieces) {
    const Vec2 home = piece->Position();
    rider.Tap(home);
    rider.Wait(1);
    EXPECT_THAT(gesture, IsEmpty());
    rider.Tap(home);
    rider.Wait(1);
    EXPECT_THAT(gesture, testing::SizeIs(2));
    EXPECT_LT(Distance(gesture.at(0), home), 0.1f);
  }
  rider.Press(pieces[0]->Position());
  rider.MoveTo(Vec2(pieces[0]->Position()) + Vec2{0, 1});
  EXPECT_FALSE(rider.IdleUntil([&] { return !gesture.empty(); }, 20));
}

TEST(RideStops, OnePieceIsDraggedAtATimeEvenWhileAnotherComesHome) {
  Rider rider;
  rider.Begin(StopNamed("StopLetters"));
  rider.Idle(3);
  auto pieces = FindAll<ItemDrag>();
  rider.Drag(Vec2(pieces[0]->Position()), Vec2{0, 6});
  rider.Press(pieces[1]->Position(), 1);
  rider.Wait(1);
  rider.Press(pieces[2]->Position(), 2);
  rider.Step(2);
  EXPECT_THAT((std::array{pieces[0]->state, pieces[1]->state, pieces[2]->state}),
              ElementsAre(ItemDrag::kReady, ItemDrag::kDragged, ItemDrag::kReady));
}

TEST(RideStops, AnEggHatchesAtTheFourthTapAndNestsComeAfterTheThirdEgg) {
  Rider rider;
  rider.Begin(StopNamed("StopCrackEggs"));
  rider.Idle(2);
  size_t hatched = 0;
  for (auto& egg : FindAll<CrackedEgg>()) {
    for (int tap = 0; tap < 4; ++tap) {
      EXPECT_EQ(FindAll<ItemDrag>().size(), hatched);
      EXPECT_THAT(FindAll<ItemPlace>(), IsEmpty());
      rider.Tap(egg);
      rider.Step(3);
    }
    ++hatched;
    rider.Idle(4);
  }
  EXPECT_EQ(FindAll<ItemDrag>().size(), 3u);
  ASSERT_EQ(FindAll<ItemPlace>().size(), 3u);
  for (auto& nest : FindAll<ItemPlace>())
    EXPECT_EQ(PartOf(nest, "Wish")->sprite, PartOf(PieceOf(nest), "Baby")->sprite);
}

TEST(RideStops, PairsHoldTwoColoursAndEveryColourLeadsOnce) {
  for (int count = 3; count <= 6; ++count) {
    Elements balloons;
    for (int i = 0; i < count; ++i) balloons.push_back({.colorSprite = static_cast<ColorType>(i)});
    for (int run = 0; run < 100; ++run) {
      std::set<ColorType> leading;
      for (auto& pair : Minigame_ColorsSize::MakePairs(balloons)) {
        EXPECT_NE(pair.colors[0].colorSprite, pair.colors[1].colorSprite);
        leading.insert(pair.colors[0].colorSprite);
      }
      EXPECT_EQ(std::ssize(leading), count);
    }
  }
}

}  // namespace
}  // namespace lumo::BalloonAdventure
