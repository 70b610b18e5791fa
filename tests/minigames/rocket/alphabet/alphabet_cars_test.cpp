#include "minigames/rocket/alphabet/alphabet_cars.h"

#include <gtest/gtest.h>

#include "minigames/rocket/alphabet/plain_answer_button.h"
#include "play/child.h"

namespace lumo::AlphabetCars {

// Goes by the letters that are to be seen.
static void TapALetter(Child& child) {
  for (auto& balloon : FindAll<ItemBalloon_AlphabetCars>())
    if (balloon->letter && std::abs(balloon->Position().x) < 6) return child.Tap(balloon), child.Idle(0.3f);
  for (auto& circle : FindAll<ItemQuestion_AlphabetCars>())
    for (auto& balloon : FindAll<ButtonAnswerNew_AlphabetCars>())
      if (!circle->isUsed && balloon->buttonEnabled && balloon->Text_Value->text == circle->Text_Value->text)
        return child.Tap(balloon);
}
HOW_TO_PLAY(MiniGame_AlphabetCars, {.move = TapALetter})

static Letters AlphabetOf(const std::string& language) {
  Letters letters;
  for (auto& item : Assets::Find<DataLocalPack>("Letters" + language)->arrayItems) letters.push_back(item->id);
  return letters;
}

class AlphabetCarsRules : public testing::Test {
 protected:
  Ref<MiniGame_AlphabetCars> Open(const std::string& language) {
    EXPECT_TRUE(child.LoadScene("Stage"));
    LocalizationManager::SetActiveLanguage(Assets::Find<LanguageIdentifier>(language));
    EXPECT_TRUE(child.LoadScene("AlphabetCars"));
    return FindFirst<MiniGame_AlphabetCars>();
  }
  // A fresh copy of the game in Georgian, for which only the packs of these languages are there.
  Ref<MiniGame_AlphabetCars> OpenWithPacksOf(const std::vector<std::string>& languages) {
    auto first = Open("Georgian");
    auto game = Copy(first);
    first->SetActive(false);
    game->_arrayLanguageData = {{LocalizationManager::Georgian(), "NoSuchLetters"}};
    for (auto& language : languages)
      game->_arrayLanguageData.push_back({Assets::Find<LanguageIdentifier>(language), "Letters" + language});
    return game;
  }
  bool WaitForAnswers() {
    return child.IdleUntil([] {
      auto balloon = FindFirst<ButtonAnswerNew_AlphabetCars>();
      return balloon && balloon->buttonEnabled;
    });
  }
  Child child;
};

TEST_F(AlphabetCarsRules, EveryLevelCanBeAnsweredInEveryLanguage) {
  for (std::string language : {"English", "German", "Georgian", "Arabic"}) {
    Letters alphabet = AlphabetOf(language);
    for (int draw = 0; draw < 800; ++draw) {
      int level = draw % kLevels + 1;
      Letters text = TextOf(level, alphabet, language == "Georgian");
      for (auto& letter : text) ASSERT_TRUE(Utils::Contains(alphabet, letter)) << language << " " << letter;
      if (level % 3 == 0) ASSERT_EQ(text.size(), 3u);
      if (level == 1 && language != "Georgian") ASSERT_EQ(text.size(), 1u);
      ASSERT_LE(text.size(), 5u);
      Letters answers = AnswersFor(text, alphabet);
      ASSERT_EQ(answers.size(), 6u);
      for (auto& letter : text) ASSERT_EQ(std::ranges::count(answers, letter), std::ranges::count(text, letter));
      for (auto& letter : answers)
        ASSERT_TRUE(Utils::Contains(text, letter) || std::ranges::count(answers, letter) == 1);
    }
  }
}

TEST_F(AlphabetCarsRules, EveryEnglishWordIsSaidAndHasAPictureToRide) {
  auto game = Open("English");
  const Letters alphabet = AlphabetOf("English");
  for (int draw = 0; draw < 1000; ++draw) {
    const Letters text = TextOf(3, alphabet, false);
    std::string word;
    for (auto& letter : text) word += letter;
    EXPECT_TRUE(game->wordPictures.contains(word)) << word;
    EXPECT_TRUE(Assets::Find<AudioClip>("fx_tx_word_" + EnglishWord(text))) << word;
  }
}

TEST_F(AlphabetCarsRules, AGermanChildHearsNoEnglishWord) {
  auto game = Open("German");
  ASSERT_TRUE(WaitForAnswers());
  for (int move = 0; move < 600 && game->SC_ProgressIndicator->AddedCount() < 3; ++move) {
    TapALetter(child);
    child.Idle(0.3f);
  }
  for (auto& sound : child.sounds) EXPECT_FALSE(sound.starts_with("fx_tx_word_")) << sound;
}

TEST(AlphabetCarsAnswers, SpellNoRudeWord) {
  for (const char* rude : {"DICK", "SEX", "SAU"}) {
    Letters alphabet;  // six letters, so that each is always among the balloons
    for (char letter : std::string(rude) + "BLO") alphabet.push_back({letter});
    alphabet.resize(kAnswers);
    for (int draw = 0; draw < 2000; ++draw) {
      std::string row;
      for (auto& letter : AnswersFor({alphabet[0]}, alphabet)) row += letter;
      ASSERT_EQ(row.find(rude), std::string::npos) << row;
    }
  }
}

TEST_F(AlphabetCarsRules, IsWonInGeorgianLetters) {
  bool won = false;
  Open("Georgian")->CallBack_OnGameEnd.Add([&](std::string end) { won = end == "Win"; });
  ASSERT_TRUE(WaitForAnswers());
  EXPECT_GE(FindAll<ItemQuestion_AlphabetCars>().size(), 4u);
  EXPECT_TRUE(Utils::Contains(AlphabetOf("Georgian"), FindFirst<ItemQuestion_AlphabetCars>()->letter));
  for (int move = 0; move < 600 && !won; ++move) {
    TapALetter(child);
    child.Idle(0.3f);
  }
  EXPECT_TRUE(won);
  EXPECT_TRUE(child.Heard("fx_tx_alphabet_1"));  // nearly every word has the first letter
}

TEST_F(AlphabetCarsRules, ACancelledTouchLetsGoAndIsNoTap) {
  auto game = Open("English");
  ASSERT_TRUE(WaitForAnswers());
  auto circle = FindFirst<ItemQuestion_AlphabetCars>();
  auto balloon = game->SC_PanelAnswers->GetButton(circle->letter);
  child.Press(balloon->Position());
  Input::Cancel(0);
  child.Wait(0.3f);
  EXPECT_FALSE(circle->isUsed);
  child.Tap(balloon, 1);
  EXPECT_TRUE(circle->isUsed);
}

TEST_F(AlphabetCarsRules, AThumbAtRestOnALetterKeepsNobodyFromTappingIt) {
  auto game = Open("English");
  ASSERT_TRUE(WaitForAnswers());
  auto circle = FindFirst<ItemQuestion_AlphabetCars>();
  auto balloon = game->SC_PanelAnswers->GetButton(circle->letter);
  child.Press(balloon->Position(), 1);
  child.Wait(2);
  child.Tap(balloon);
  EXPECT_TRUE(circle->isUsed);
}

TEST_F(AlphabetCarsRules, APlainButtonAnswersOnceItHasGrownAndFlashes) {
  Open("English");
  ASSERT_TRUE(WaitForAnswers());
  auto model = Copy(FindFirst<ButtonAnswerNew_AlphabetCars>());
  model->SetEnabled(false);
  model->SetPosition(Vec3{});
  auto button = model->object->Add<ButtonAnswerLatters_AlphabetCars>();
  button->TR_Content = model->Tr_Balloon;
  button->SR_Inner = model->SR_Body;
  button->Text_Value = model->Text_Value;
  button->Particle = model->Particle;
  button->onClick = {button, &ButtonAnswerLatters_AlphabetCars::PlayWrong};
  button->SetData("A");
  button->Activate(1);
  child.Tap(button);
  EXPECT_EQ(button->SR_Inner->color, button->colorIdle);
  child.Wait(1.2f);
  child.Tap(button);
  EXPECT_EQ(button->SR_Inner->color, button->colorWrong);
  child.Wait(0.5f);
  EXPECT_EQ(button->SR_Inner->color, button->colorIdle);
}

TEST_F(AlphabetCarsRules, BalloonsPopByTheirLetterAndTheLastCarDoesNotReport) {
  auto game = Open("English");
  child.Wait(0.5f);
  auto letters = Assets::Find<DataLocalPack>("LettersEnglish")->arrayItems;
  auto group = Copy(game->arrayBalloons.at(1));
  auto car = Copy(game->arrayVehicles.at(0));
  std::string report;
  car->Init([&](std::string event) { report = event; });
  group->AddVehicle(car);
  group->SetData({letters[0], letters[1]}, game->arrayBalloonColors);
  group->Activate({0, 3});
  group->arrayBalloons[1]->balloonType = 1;
  child.Wait(0.3f);
  EXPECT_EQ(group->arrayBalloons[0]->GO_Content->transform->LocalPosition().y, 0);
  EXPECT_NE(group->arrayBalloons[1]->GO_Content->transform->LocalPosition().y, 0);
  EXPECT_TRUE(group->TryPop("A"));
  EXPECT_FALSE(group->TryPop("A"));
  EXPECT_TRUE(group->TryPop("B"));
  child.Wait(1.5f);
  EXPECT_EQ(car->Position().y, ManagerPoints::GROUND_Y());
  car->MoveOut(true);
  child.Wait(1.5f);
  EXPECT_GT(std::abs(car->Position().x), ManagerPoints::Edge_X_OUT());
  EXPECT_EQ(report, "");
}

TEST_F(AlphabetCarsRules, TakesOtherLettersWhenItsOwnDontLoad) {
  OpenWithPacksOf({"English"});
  ASSERT_TRUE(WaitForAnswers());
  EXPECT_TRUE(Utils::Contains(AlphabetOf("English"), FindFirst<ItemQuestion_AlphabetCars>()->letter));
}

TEST_F(AlphabetCarsRules, LeavesWhenNoLettersLoad) {
  std::string end;
  OpenWithPacksOf({})->CallBack_OnGameEnd.Add([&](std::string how) { end = how; });
  child.Wait(2);
  EXPECT_EQ(end, "Back");
}

}  // namespace lumo::AlphabetCars
