#include <gmock/gmock.h>

#include <sstream>

#include "balloon/minigames/child_helper.h"
#include "balloon/minigames/stops.h"
#include "balloon/ride/game_controller.h"
#include "balloon/ride/indicator_memory.h"
#include "balloon/ride/module.h"
#include "engine/player/hosts.h"
#include "framework/core/localization_manager.h"
#include "play/drops.h"
#include "play/game_list.h"
#include "play/looks.h"
#include "play/visitor.h"

namespace lumo::BalloonAdventure {
namespace {

using testing::ElementsAre;
using State = ModifiedBalloonSystem::State;

Ref<ModifiedBalloonSystem> Balloons() { return FindFirst<ModifiedBalloonSystem>(); }

// Those that fly well inside the screen, below the way out.
std::vector<Ref<ItemBalloon>> InReach(std::optional<BalloonType> type = {}) {
  std::vector<Ref<ItemBalloon>> found;
  if (!Balloons()) return found;
  for (auto& balloon : Balloons()->LiveBalloons()) {
    Vec3 place = balloon->Position();
    bool isInside = std::abs(place.x) < Camera::Main()->View().Size().x / 2 - 2 && std::abs(place.y) < 5;
    bool isWanted = !type || balloon->balloonType == type;
    if (isInside && isWanted && balloon->GetState() == ItemBalloon::State::Flying) found.push_back(balloon);
  }
  return found;
}

void PopOrPlay(Child& child) {
  if (MoveInLittleGame(child)) return;
  if (auto values = InReach(BalloonType::value); !values.empty()) child.Tap(values.front());
}

bool HasArrived(Child&) {
  return Balloons() && Balloons()->GetState() == State::Stopped && Balloons()->IndexValue() > 0;
}

// The second half of the alphabet is long enough for a ride that is played thirty times.
void KnowTwelveLetters(Child&) { Preferences::SetInt("index_letters", 12); }

// Its name says nothing: the pictures are dealt anew.
LOOKS(ItemDrag, [](auto& piece) { return "place of " + piece.objectID; })
LOOKS(ItemPlace, [](auto& place) { return place.IsOpen() ? "place of " + place.placeID : ""; })
DROPS(ItemDrag, ItemPlace,
      [](auto& piece) { return piece.state == ItemDrag::kDragged ? piece.colliderProduct : nullptr; })
HOW_TO_PLAY(BalloonController, {.open = KnowTwelveLetters, .move = PopOrPlay, .isDone = HasArrived})

// Picks a category in the lobby and rides off, with all checks of the harness but its idea of how a game ends.
class Rider : public Visitor {
 public:
  explicit Rider(const std::string& ride, Resolution screen = kWide) : Visitor(FindGame("Balloons/" + ride), screen) {}

  void Start(const std::string& category) {
    Ref<ItemGridBalloonLobby> panel = FindFirst<ItemGridBalloonLobby>();
    Wait(1);
    Tap(panel->transform->Find(category));
    Wait(0.5f);
    for (auto& entry : GamesOfCatalogue())
      if (entry.Name() == game.tile) ASSERT_TRUE(OpenFromLobby(*this, entry));
    ASSERT_TRUE(IdleUntil([] { return Balloons()->GetState() == State::Running; }));
  }
  void TakeTheWayOut() {
    ASSERT_TRUE(TakeWayOut(*this, kFreeFinger));
    ASSERT_TRUE(IdleUntil(IsInGridLobby));
    Leave();
  }
  void PassFrame(double seconds) override {
    Player::PassFrame(seconds);
    if (Time::Real() > 1500) throw std::runtime_error("the ride doesn't end");
    if (afterFrame) afterFrame();
  }
  Ref<ItemBalloon> Await(BalloonType type) {
    if (!IdleUntil([=] { return !InReach(type).empty(); }, 400)) throw std::runtime_error("no such balloon comes");
    return InReach(type).front();
  }
  void Pop(BalloonType type) { Tap(Await(type)); }
  void PopWithAllFingers() {
    auto balloons = InReach();
    int fingers = std::min(static_cast<int>(balloons.size()), 4);
    for (int finger = 0; finger < fingers; ++finger)
      UseFinger(finger, TouchPhase::Began, Camera::Main()->WorldToScreen(balloons[finger]->Position()));
    Step();
    for (int finger = 0; finger < fingers; ++finger) UseFinger(finger, TouchPhase::Ended);
    Idle(0.1f);
  }
  // Which of these lines were heard, in the order of their first time.
  std::vector<std::string> FirstHeard(const Elements& elements) const {
    std::vector<std::string> heard;
    for (auto& sound : sounds)
      if (std::ranges::count(elements, sound, &DataElement::sound) && !std::ranges::count(heard, sound))
        heard.push_back(sound);
    return heard;
  }
  ~Rider() override {
    EXPECT_THAT(errors, ElementsAre());
    EXPECT_THAT(warnings, ElementsAre());
  }
};

struct Trip {
  const char *ride, *category;
  size_t elements;
};
void PrintTo(const Trip& trip, std::ostream* out) { *out << trip.ride << " " << trip.category; }
class BalloonRideOfAQuickChild : public testing::TestWithParam<Trip> {};

TEST_P(BalloonRideOfAQuickChild, NamesEveryElementAndEndsOnce) {
  Rider child(GetParam().ride);
  child.Start(GetParam().category);
  Elements elements = Balloons()->LevelElements();
  ASSERT_EQ(elements.size(), GetParam().elements);
  bool isClassic = !FindFirst<VehicleBase>(), hasPlayed = false, isFetched = false;
  size_t lit = 0;
  child.afterFrame = [&] {
    ASSERT_LE(FindAll<MinigameManager>().size(), 1u);
    auto slots = FindAll<IndicatorElement>();
    lit = std::max<size_t>(lit, std::ranges::count_if(slots, [](auto& slot) { return slot->active; }));
    if (Balloons() && Balloons()->GetState() == State::Stopped && !isClassic)
      isFetched |= FindFirst<VehicleBase>()->Position().x > -7;
  };
  while (Balloons()) {
    if (MoveInLittleGame(child)) {
      hasPlayed = true;
    } else {
      child.PopWithAllFingers();
    }
  }
  ASSERT_TRUE(child.IdleUntil(IsInGridLobby));

  std::vector<std::string> inOrder;
  for (auto& element : elements) inOrder.push_back(element.sound);
  if (isClassic) EXPECT_EQ(child.FirstHeard(elements), inOrder);  // little games may name one ahead of its time
  EXPECT_EQ(child.FirstHeard(elements).size(), elements.size());
  EXPECT_EQ(lit, elements.size());
  EXPECT_EQ(hasPlayed, !isClassic);
  EXPECT_EQ(isFetched, !isClassic) << "the driver doesn't come back for the end";
  EXPECT_EQ(std::ranges::count(child.sounds, "fx_tx_bye_bye"), 1);
  child.Leave();
}

INSTANTIATE_TEST_SUITE_P(, BalloonRideOfAQuickChild,
                         testing::Values(Trip{"BalloonClassic", "letters", 26}, Trip{"BalloonClassic", "colors", 8},
                                         Trip{"BalloonYard", "letters", 26}, Trip{"BalloonJungle", "numbers", 10},
                                         Trip{"BalloonAir", "shapes", 10}, Trip{"BalloonSea", "colors", 8}),
                         [](auto& info) { return std::string(info.param.ride) + "_" + info.param.category; });

TEST(BalloonRide, WaitsForAChildWhoPopsAlmostNothing) {
  Rider child("BalloonFarm");
  child.Start("numbers");
  child.Idle(90);
  EXPECT_NEAR(Balloons()->pace.SpeedScale, 0.55f, 0.1f);
  EXPECT_GE(std::ranges::count_if(child.sounds, [](auto& sound) { return sound.ends_with("_the_balloons"); }), 9);
  EXPECT_FALSE(FindFirst<MinigameManager>());

  EXPECT_EQ(child.Await(BalloonType::value)->dataElement.elementID, "1");
  child.Pop(BalloonType::value);
  child.Idle(15);
  EXPECT_EQ(child.Await(BalloonType::value)->dataElement.elementID, "2");
}

TEST(BalloonRide, AThumbThatTremblesKeepsNoReminderAwayAndRingsNoChime) {
  Rider child("BalloonFarm", kTablet);
  child.Start("numbers");
  const Vec2 edge{4, 300};
  child.UseFinger(0, TouchPhase::Began, edge);
  child.sounds.clear();
  for (int second = 0; second < 30; ++second) {
    child.UseFinger(0, TouchPhase::Moved, edge + Vec2{0, static_cast<float>(second % 2)});
    child.Idle(1);
  }
  EXPECT_TRUE(std::ranges::any_of(child.sounds, [](auto& sound) { return sound.ends_with("_the_balloons"); }));
  EXPECT_FALSE(child.Heard("fx_sparklesdrag"));
}

TEST(BalloonRide, ABalloonFliesPastAThumbThatTrembles) {
  Rider child("BalloonFarm", kTablet);
  child.Start("numbers");
  const Vec2 edge{-9.5f, -3};
  child.Press(edge, 5);
  child.Idle(2);
  const Ref<ItemBalloon> balloon = child.Await(BalloonType::value);
  for (float away : {0.02f, 0.0f, 0.02f}) {
    balloon->SetPosition(Vec3(edge));
    child.MoveTo(edge + Vec2{0, away}, 5);
  }
  EXPECT_EQ(balloon->GetState(), ItemBalloon::State::Flying);
}

TEST(BalloonRide, AClassicBalloonRisesAsFastOnEveryMonitor) {
  Child child;
  auto riseAt = [&](int rate) {
    auto balloon = Copy(FindTemplate("RideBalloon"))->Get<ItemBalloon>();
    balloon->Activate(DataSpawnPoint::Create({}, 2, 2), 1, 1, true);
    for (int frame = 0; frame < rate; ++frame) {
      child.PassFrame(1.0 / rate);
      balloon->EnterFrame(1, 0);
    }
    return balloon->Position().y;
  };
  EXPECT_NEAR(riseAt(90), riseAt(60), 0.1f);
}

TEST(BalloonRide, TwoBalloonsOfOneLetterCountOnce) {
  Rider child("BalloonClassic");
  child.Start("letters");
  ASSERT_TRUE(child.IdleUntil([] { return InReach(BalloonType::value).size() > 1; }, 300));
  child.PopWithAllFingers();
  for (auto& left : InReach(BalloonType::value)) child.Tap(left);
  child.Idle(2);
  EXPECT_EQ(Balloons()->IndexValue(), 1u);
  EXPECT_EQ(Preferences::GetInt("index_letters"), 1);
}

TEST(BalloonRide, LettersAreThoseOfTheLanguageAndGoOnHalfWay) {
  struct Case {
    const char* language;
    int stored;
    const char* first;
  };
  Rider child("BalloonClassic", kTablet);
  for (Case each :
       {Case{"en", 5, "A"}, {"en", 20, "M"}, {"en", 26, "A"}, {"de", 26, "M"}, {"ka", 0, "ა"}, {"ar", 0, "أ"}}) {
    LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName(each.language));
    Preferences::SetInt("index_letters", each.stored);
    child.Start("letters");
    Ref<ItemBalloon> balloon = child.Await(BalloonType::value);
    EXPECT_EQ(balloon->dataElement.elementID, each.first);
    EXPECT_TRUE(balloon->SR_Icon->sprite);
    child.Idle(3);
    Rect wayOut = FindFirst<ExitSystem2>()->Get<Collider>()->WorldBounds();
    for (auto& slot : FindAll<IndicatorElement>()) EXPECT_FALSE(wayOut.Contains(Vec2(slot->Position())));
    child.TakeTheWayOut();
  }
}

TEST(BalloonRide, ANewAlphabetBeginsWithItsFirstLetterAndAnArabicOneAtTheRight) {
  Rider child("BalloonClassic");
  child.Start("letters");
  child.Pop(BalloonType::value);
  Preferences::SetInt("index_letters", 26);
  child.TakeTheWayOut();

  LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName("ar"));
  child.Start("letters");
  EXPECT_EQ(child.Await(BalloonType::value)->dataElement.elementID, "أ");
  auto& slots = FindFirst<ProgressIndicator>()->arrayElements;
  EXPECT_FALSE(slots[0]->active);
  EXPECT_GT(slots[0]->Position().x, slots[1]->Position().x);
}

TEST(BalloonRide, IsLeftDuringABoostAndDuringALittleGame) {
  Rider child("BalloonSafari");
  child.Start("colors");
  child.Pop(BalloonType::v_boost);
  ASSERT_TRUE(child.WaitUntil([] { return FindFirst<GameController>()->IsInBoost(); }, 2));
  EXPECT_TRUE(child.Heard("fx_rocket"));
  child.Wait(0.5f);
  child.TakeTheWayOut();

  child.Start("colors");
  EXPECT_FALSE(FindFirst<GameController>()->IsInBoost());
  for (int pops = 0; pops < 3; ++pops) child.Pop(BalloonType::value);
  ASSERT_TRUE(child.IdleUntil([] { return !ChildHelper::Instance()->Gesture().empty(); }, 40));
  child.Press(ChildHelper::Instance()->Gesture().front());
  child.Step(3);
  child.TakeTheWayOut();
}

TEST(BalloonRide, IsLeftInTheRainWithoutItsSound) {
  Rider child("BalloonJungle");
  child.Start("shapes");
  ASSERT_TRUE(startRainAndBoost(child));
  EXPECT_TRUE(child.Heard("fx_raining"));
  child.TakeTheWayOut();
  for (auto& voice : Audio::Playing()) EXPECT_NE(voice->Clip()->name, "fx_raining");
}

TEST(BalloonRide, IsReportedWithItsCategoryAndOneEnd) {
  Rider child("BalloonClassic");
  child.Start("shapes");
  child.TakeTheWayOut();
  child.Start("colors");
  while (Balloons()) child.PopWithAllFingers();
  child.Idle(3);

  std::string text;
  Files::Read("cloud/events.jsonl", text);
  std::istringstream lines(text);
  std::vector<std::string> reported;
  for (std::string line; std::getline(lines, line);) {
    Data event = Data::Parse(line);
    std::string name = event["event"].AsText();
    if (name == "game_start") reported.push_back(event["parameters"]["balloon_category"].AsText());
    if (name == "game_exit" || name == "game_done") reported.push_back(name);
  }
  EXPECT_THAT(reported, ElementsAre("shapes", "game_exit", "colors", "game_done"));
}

TEST(BalloonRide, TheWayOutTakesTwoTapsWithinASecond) {
  Rider child("BalloonClassic");
  child.Start("shapes");
  Ref<ExitSystem2> sign = FindFirst<ExitSystem2>();
  child.Tap(sign);
  child.Tap(Vec2{});  // a finger elsewhere ends the try
  child.Tap(sign);
  child.Wait(1.1f);
  child.Tap(sign);  // too late: the first of two again
  child.Step(2);
  ASSERT_TRUE(Balloons());
  EXPECT_TRUE(FindObject("Tapping hand")->IsActiveInHierarchy());
  child.Tap(sign);
  EXPECT_TRUE(child.IdleUntil(IsInGridLobby, 3));
}

TEST(BalloonRide, ANumberShowsWithAsManyStars) {
  Rider child("BalloonClassic");
  child.Start("numbers");
  std::set<std::string> popped;
  while (popped.size() < 3) {
    Ref<ItemBalloon> balloon = child.Await(BalloonType::value);
    std::string number = balloon->dataElement.elementID;
    child.Tap(balloon);
    child.Wait(0.6f);
    size_t stars = FindObject("Counted")->transform->GetAllInChildren<SpriteRenderer>().size();
    EXPECT_EQ(std::to_string(stars), number);
    child.Wait(1);
    popped.insert(number);
  }
}

TEST(BalloonRide, WeatherComesIsHeardAndPasses) {
  struct Case {
    BalloonType type;
    const char *shown, *heard;
  };
  Rider child("BalloonClassic");
  child.Start("numbers");
  for (Case each : {Case{BalloonType::w_rain, "Rain", "fx_raining"},
                    {BalloonType::w_snow, "Snow", "fx_snowing"},
                    {BalloonType::w_candy, "CandyRain", "fx_candyrain"},
                    {BalloonType::w_rainbow, "Rainbow", "fx_tx_rainbow"}}) {
    child.Pop(each.type);
    child.Wait(1);
    Ref<SceneObject> weather = FindObject(each.shown);
    ASSERT_TRUE(weather) << each.shown;
    EXPECT_TRUE(child.Heard(each.heard)) << each.shown;
    child.Idle(10);
    auto particles = weather->GetInChildren<ParticleSystem>();
    EXPECT_TRUE(!weather->IsActive() || (particles && !particles->IsPlaying())) << each.shown;
  }
}

TEST(BalloonRide, PresentsAndFiguresHurryWhenTapped) {
  Rider child("BalloonClassic");
  child.Start("numbers");
  auto wayInAMoment = [&](Ref<Component> thing) {
    Vec3 from = thing->Position();
    child.Step(6);
    return Distance(from, thing->Position());
  };
  auto expectHurry = [&](Ref<Component> thing, const char* sound) {
    ASSERT_TRUE(thing);
    float before = wayInAMoment(thing);
    child.Tap(thing);
    EXPECT_TRUE(child.Heard(sound));
    EXPECT_GT(wayInAMoment(thing), 2 * before);
    EXPECT_TRUE(child.IdleUntil([&] { return !thing->object->IsActive(); }, 10));
  };
  child.Pop(BalloonType::p_gift);
  child.Wait(1.2f);
  expectHurry(FindFirst<ItemPresent>(), "fx_fall");
  child.Pop(BalloonType::p_anim);
  child.Wait(0.3f);
  expectHurry(FindFirst<ItemAnim>(), "fx_turbo");
}

TEST(BalloonRide, ALevelThatCannotBeLoadedLeadsBackToTheLobby) {
  Rider child("BalloonDino");
  auto expectFailure = [&](const char* error) {
    for (auto& entry : GamesOfCatalogue())
      if (entry.Name() == "BalloonDino") OpenFromLobby(child, entry);
    EXPECT_TRUE(child.IdleUntil(IsInGridLobby, 10)) << error;
    EXPECT_THAT(std::exchange(child.errors, {}), testing::Contains(testing::HasSubstr(error)));
    child.Leave();
  };
  Ref<DataBallonGames> ride = Assets::Find<DataBallonGames>("BalloonDino");
  ride->vehicleID = "NoSuchVehicle";
  expectFailure("No Vehicle!");

  const TypeInfo* type = TypeInfo::Of(*ride);
  *static_cast<SceneReference*>(type->FindField("_sceneReference")->address(type->fromObject(&*ride))) =
      SceneReference("NoSuchLevel");
  expectFailure("NoSuchLevel");
}

TEST(BalloonRide, AllThatBalloonsCarryIsNamedAndEveryLittleGameComesSomewhere) {
  Player player;
  player.LoadScene("Stage");
  std::vector<std::string> levels{"letters", "numbers", "shapes", "colors"};
  for (auto& entry : GamesOfCatalogue())
    if (auto ride = entry.tile->ModuleGameData().As<DataBallonGames>(); ride && !ride->vehicleID.empty())
      levels.push_back(ride->SceneName());
  std::set<std::string> games;
  for (auto& id : levels) {
    Ref<DataLevel> level = Assets::Find<DataLevel>("BalloonLevel_" + id);
    ASSERT_TRUE(level) << id;
    for (auto& element : level->arrayElements) EXPECT_TRUE(Assets::Find<AudioClip>(element.sound)) << element.sound;
    games.insert(level->dataMiniGames.begin(), level->dataMiniGames.end());
  }
  EXPECT_EQ(games.size(), 10u);
  for (auto& game : games) EXPECT_TRUE(FindTemplate(game)) << game;
}

TEST(BalloonRide, ABalloonWithoutAnEffectPopsAndAPartyBeginsWithItsFirstSound) {
  Rider child("BalloonClassic");
  child.Start("numbers");
  for (auto& balloon : FindAll<ItemBalloon>(true)) Destroy(Ref<SceneObject>(balloon->transform->Find("Burst")->object));
  const Ref<ItemBalloon> party = child.Await(BalloonType::p_party);
  party->arraySoundClips = {"fx_party", "fx_fall", "fx_turbo", "fx_rocket", "fx_snowing", "fx_raining"};
  child.Tap(party);
  EXPECT_TRUE(child.Heard("fx_party"));
  EXPECT_EQ(party->GetState(), ItemBalloon::State::Popping);
}

TEST(BalloonRide, AColourIsThatOfTheFirstBalloonItMayHave) {
  Rider child("BalloonClassic");
  const Ref<DataLevel> level = Assets::Find<DataLevel>("BalloonLevel_colors");
  for (auto& element : level->arrayElements) element.arrayBalloonColors = {ColorType::cyan, ColorType::grey};
  child.Start("colors");
  const Color cyan = Balloons()->dataGuid->GetColor(ColorType::cyan);
  for (int pops = 0; pops < 3; ++pops) {
    const Ref<ItemBalloon> balloon = child.Await(BalloonType::value);
    EXPECT_EQ(balloon->SR_Body->color, cyan);
    child.Tap(balloon);
    child.Wait(2);
  }
  EXPECT_EQ(FindFirst<ProgressIndicator>()->arrayElements.at(0)->SR->color, cyan);
}

TEST(BalloonRide, AButtonOfItsSceneLeavesItOnce) {
  Rider child("BalloonClassic");
  child.Start("numbers");
  const Ref<BalloonController> controller = FindFirst<BalloonController>();
  controller->OnGameExit();
  controller->OnGameExit();
  ASSERT_TRUE(child.IdleUntil(IsInGridLobby));
  EXPECT_EQ(std::ranges::count(child.sounds, "fx_tx_bye_bye"), 1);
  child.Leave();
}

TEST(BalloonRide, TheGlitterStaysOffUntilTheRideGoesOn) {
  Rider child("BalloonClassic");
  child.Start("numbers");
  auto glitters = [&] {
    child.sounds.clear();
    child.Drag(Vec2{-3, -7}, Vec2{3, -7});
    return child.Heard("fx_sparklesdrag");
  };
  EXPECT_TRUE(glitters());
  Balloons()->DisableSparkle();
  EXPECT_FALSE(glitters());
  Balloons()->SetState(State::Running);
  EXPECT_TRUE(glitters());
}

TEST(BalloonRide, ItsDataFindAnElementAndItsColour) {
  Player player;
  const Ref<DataGuid> data = Assets::Find<DataGuid>("BalloonGuid");
  for (const char* level : {"colors", "numbers"})
    data->arrayLevels.push_back(Assets::Find<DataLevel>("BalloonLevel_" + std::string(level)));
  EXPECT_EQ(data->GetElement("7")->sound, "fx_tx_7");
  EXPECT_EQ(data->GetColor("red"), data->GetColor(ColorType::red));
  EXPECT_EQ(data->GetElement("no such"), nullptr);
  EXPECT_EQ(data->GetColor("no such"), Color::White);
}

TEST(BalloonRide, GetsFasterWithHitsAndFallsBack) {
  Pace pace;
  std::vector<float> told;
  pace.OnSpeedChange.Add([&](float speed) { told.push_back(speed); });
  for (int hit = 0; hit < 15; ++hit) pace.AccelerationRates();
  EXPECT_THAT(told, ElementsAre(testing::FloatEq(1.2f), testing::FloatEq(1.4f), testing::FloatEq(1.6f)));
  EXPECT_FLOAT_EQ(pace.yModifier, 1.7f);
  EXPECT_FLOAT_EQ(pace.speedChange, 1.6f);
  EXPECT_FLOAT_EQ(pace.spawnDelayReducer, 0.1f);
  for (int hit = 0; hit < 1000; ++hit) pace.AccelerationRates();
  EXPECT_NEAR(pace.xModifier, 2, 0.11f);
  EXPECT_NEAR(pace.speedChange, 5.2f, 0.21f);
  for (int second = 0; second < 100; ++second) pace.EnterFrame(1);
  EXPECT_THAT((std::array{pace.xModifier, pace.speedChange, pace.spawnDelayReducer}), ElementsAre(1, 1, 0));
  EXPECT_EQ(told.back(), 1);
}

#ifndef NDEBUG  // only developers have it
TEST(BalloonRide, TheMemoryKeepsTheLastBalloonsOfItsList) {
  Player player;
  Ref<IndicatorMemory> memory = SceneObject::Create("Memory")->Add<IndicatorMemory>();
  const Elements& numbers = Assets::Find<DataLevel>("BalloonLevel_numbers")->arrayElements;
  DataMemory popped;
  popped._numbers = {"7", "2", "4"};
  EXPECT_THROW(memory->Init("numbers", popped, numbers, nullptr), std::invalid_argument);
  popped._levelId = "numbers";
  for (auto [excluded, kept] : {std::pair{0, ""}, {1, "fx_tx_4fx_tx_7"}, {2, "fx_tx_7"}, {3, ""}}) {
    memory->Init("numbers", popped, numbers, nullptr);
    memory->ClearMemory(excluded);
    std::string sounds;
    for (auto& blown : memory->BlownBalloons()) sounds += blown.sound;
    EXPECT_EQ(sounds, kept);
  }
}
#endif

}  // namespace
}  // namespace lumo::BalloonAdventure
