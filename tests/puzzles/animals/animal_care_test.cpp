#include <gtest/gtest.h>

#include <sstream>

#include "framework/ui/audio/manager_sounds.h"
#include "puzzles/animals/animals_level.h"
#include "puzzles/animals/care_puzzle.h"
#include "puzzles/islands.h"
#include "toolkit/pieces/pet_pieces.h"

namespace lumo::Puzzles {
namespace {

class AnimalCare : public testing::Test {
 protected:
  void TearDown() override { EXPECT_EQ(child.errors, std::vector<std::string>{}); }

  // A run on this animal, of this kind alone, up to its first question.
  Ref<CarePuzzle> Begin(const std::string& animal, const std::string& puzzleID) {
    std::erase_if(level->PB_arrayPuzzles, [&](auto& kind) { return kind->puzzleID != puzzleID; });
    Ref<CarePuzzle> care = level->PB_arrayPuzzles.at(0).As<CarePuzzle>();
    TapStandOf(child, animal);
    EXPECT_TRUE(child.IdleUntil([&] { return static_cast<bool>(care->Wanted()); }));
    return care;
  }
  void Leave() {
    child.Tap(FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>());
    child.Idle(1.5f);
  }
  bool ReachFinishScreen() {
    return PlayIslandUntil(child, [this] { return finish->_BS_arrayButtonScale[0]->buttonEnabled; });
  }
  std::vector<Data> Events(const std::string& name) {
    child.Idle(1);
    std::string text;
    Files::Read("cloud/events.jsonl", text);
    std::istringstream lines(text);
    std::vector<Data> found;
    for (std::string line; std::getline(lines, line);)
      if (Data event = Data::Parse(line); event["event"].AsText() == name) found.push_back(event["parameters"]);
    return found;
  }

  Child child;
  Ref<PuzzleLevelBase> level = OpenIsland(child, "Map_Care");
  Ref<Animals_FinishScreen> finish = FindFirst<Animals_FinishScreen>();
};

TEST_F(AnimalCare, EveryAnimalIsAskedAboutShownAndToldTheSameFood) {
  struct Meal {
    std::string animal, picture, word;
  };
  for (auto& [animal, picture, word] : std::vector<Meal>{{"monkey", "banana", "bananas"},
                                                         {"giraffe", "herb", "leaves"},
                                                         {"elephant", "animal_care_grass", "grass"},
                                                         {"penguin", "fish", "fish"},
                                                         {"dog", "meat", "meat"},
                                                         {"cat", "fish", "fish"}}) {
    SCOPED_TRACE(animal);
    child.sounds.clear();
    Ref<CarePuzzle> feeding = Begin(animal, "feeding");
    const std::string question = animal == "elephant" ? "fx_tx_what_does_an..." : "fx_tx_what_does_a...";
    EXPECT_TRUE(child.Heard(question));
    for (auto& food : feeding->_array_IDP_draggable)
      EXPECT_EQ(food->GetInChildren<ItemSpriteSizer>()->SR_Sprite->sprite->name == picture, food == feeding->Wanted());
    EXPECT_TRUE(PlayIslandUntil(child, [] { return ScenePuzzle::Instance->isPuzzleComplite; }));
    child.Idle(2);
    EXPECT_EQ(std::ranges::count(child.sounds, "fx_eat1"), 3);
    EXPECT_EQ(std::ranges::count(child.sounds, question), 1) << "the next helpings need none";
    EXPECT_TRUE(child.Heard("fx_tx_animal_care_" + word));
    Leave();
  }
}

TEST_F(AnimalCare, WhoFeedsWhileTheHandAsksAgainHearsNoMoreOfTheQuestion) {
  Ref<CarePuzzle> feeding = Begin("monkey", "feeding");
  auto isAsked = [this] { return child.Heard("fx_tx_what_does_a..."); };
  child.sounds.clear();
  ASSERT_TRUE(child.IdleUntil(isAsked));
  child.Drag(feeding->Wanted(), feeding->currentObject->center, 0.2f);
  ASSERT_FALSE(feeding->Wanted());
  child.Idle(4);
  EXPECT_FALSE(child.Heard("fx_tx_...eat"));
}

TEST_F(AnimalCare, AThumbThatRestsOnAFoodSoonLetsItGo) {
  Ref<CarePuzzle> feeding = Begin("monkey", "feeding");
  child.Press(feeding->Wanted()->Position(), 5);
  child.Idle(11);
  EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource("fx_sparklesdrag"));
  child.Drag(feeding->Wanted(), feeding->currentObject->center);
  EXPECT_FALSE(feeding->Wanted());
}

TEST_F(AnimalCare, AFoodOnWhichAThumbRestsIsGivenAtTheFirstTry) {
  Ref<CarePuzzle> feeding = Begin("monkey", "feeding");
  child.Press(feeding->Wanted()->Position(), 5);
  child.Idle(3);
  child.Drag(feeding->Wanted(), feeding->currentObject->center);
  EXPECT_FALSE(feeding->Wanted());
}

TEST_F(AnimalCare, EveryAnimalGetsCleanAlsoAfterABathThatWasLeftUnderTheShower) {
  std::vector mud = FindFirst<ManagerDirt>()->ID_arrayDirt;
  Begin("dog", "bathing");
  ASSERT_TRUE(PlayIslandUntil(child, [this] { return child.Heard("fx_bath_water"); }));
  Leave();
  for (const char* animal : {"monkey", "giraffe", "elephant", "penguin", "dog", "cat"}) {
    SCOPED_TRACE(animal);
    Ref<CarePuzzle> bath = Begin(animal, "bathing");
    EXPECT_EQ(bath->Wanted()->obj_ID, "soap");
    for (auto& splash : mud) EXPECT_TRUE(splash->Alpha() == 1 && bath->currentObject->OverlapPoint(splash->Position()));
    EXPECT_TRUE(PlayIslandUntil(child, [] { return ScenePuzzle::Instance->isPuzzleComplite; }));
    for (auto& splash : mud) EXPECT_FALSE(splash->object->IsActive());
    Leave();
  }
}

TEST_F(AnimalCare, OnlyAWrongThingOnTheAnimalIsAMistakeAndOneExitReportsIt) {
  Ref<CarePuzzle> bath = Begin("elephant", "bathing");
  auto soap = bath->Wanted(), wrong = bath->_array_IDP_draggable[bath->_array_IDP_draggable[0] == soap ? 1 : 0];
  const Vec2 home = wrong->Position();
  child.Drag(Vec2(soap->Position()), Vec2{8, 5});
  child.Drag(wrong, bath->currentObject->center);
  child.Idle(1);
  EXPECT_LT(Distance(wrong->Position(), home), 0.01f);
  EXPECT_EQ(bath->Wanted(), soap);
  Leave();
  std::vector exits = Events("game_exit");
  ASSERT_EQ(exits.size(), 1u);
  EXPECT_EQ(exits[0]["mistakes"].AsInteger(), 1);
  EXPECT_EQ(exits[0]["state"].AsText(), "bathing");
}

TEST_F(AnimalCare, TheFinishScreenLeadsOnToAnotherAnimalAndTheStreakGoesOn) {
  TapStandOf(child, "cat");
  ASSERT_TRUE(ReachFinishScreen());
  EXPECT_TRUE(child.Heard("fx_tx_pets_so_clean") && child.Heard("fx_eat1"));
  for (auto& button : finish->_BS_arrayButtonScale) EXPECT_NE(button->Name(), "cat");
  const std::string next = finish->_BS_arrayButtonScale[1]->Name();
  child.Tap(finish->_BS_arrayButtonScale[1]);
  child.Idle(1);
  EXPECT_EQ(level->GetCurrentCharacter()->Name(), next);
  ASSERT_TRUE(ReachFinishScreen());
  Leave();
  EXPECT_EQ(FindAll<ItemStand>().size(), 6u);
  EXPECT_TRUE(Events("game_exit").empty());
  ASSERT_EQ(Events("game_done").size(), 1u);
  EXPECT_EQ(Events("game_done")[0]["streak"].AsInteger(), 12);
  EXPECT_EQ(std::ranges::count(Events("animals_exit").at(0)["suggestions"].AsText(), ';'), 5);
}

TEST_F(AnimalCare, LeavingDuringTheCelebrationTakesItsBalloonsAlong) {
  TapStandOf(child, "penguin");
  ASSERT_TRUE(PlayIslandUntil(child, [this] { return child.Heard("fx_children_cheer"); }));
  child.Idle(2);
  ASSERT_FALSE(FindAll<lumo::ItemBalloon>().empty());
  Leave();
  EXPECT_TRUE(FindAll<lumo::ItemBalloon>().empty());
  child.Idle(10);
  EXPECT_FALSE(child.Heard("fx_tx_animal_care_who_is_next"));
}

}  // namespace
}  // namespace lumo::Puzzles
