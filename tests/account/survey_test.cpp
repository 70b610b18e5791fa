#include "account/settings/settings_pop_up.h"
#include "account/survey/survey_pop_up.h"
#include "parent.h"
#include "questions.h"
#include "trouble.h"

namespace lumo {

class Survey : public testing::Test, protected Parent {
 protected:
  Survey() {
    server.pages["/questions"] = {kSurveyQuestions};
    server.pages["/answers"] = {"{}"};
  }
  void Open() {
    SurveyPopUp::Activate(server.Url("/questions"), server.Url("/answers"));
    player.Wait(0.5f);
  }
  void Choose(const std::string& text) {
    for (auto& label : FindAll<Label>())
      if (label->text == text) player.Tap(label);
    player.Wait(0.3f);
  }
};

TEST_F(Survey, GoesOnWhereItWasLeftAndIsSentOnce) {
  user->UpdateUserToken(TokenFor(30));
  Start();
  SettingsPopUp::Activate();
  Press("Survey");
  Press("Submit");
  Press("Next");
  EXPECT_TRUE(Sees("Mother")) << "an answer is required";
  for (auto answer : {"Mother", "Father"}) Choose(answer);
  Press("Next");
  for (auto answer : {"Pets", "Pets"}) Choose(answer);
  Press("Next");
  for (auto answer : {"Colours", "Pets"}) Choose(answer);
  Press("Next");
  Type("Words", "Dragons");
  App::SetPaused(true);  // and the battery is empty
  EXPECT_NE(Preferences::GetString("SurveyAnsweredValues").find("Dragons"), std::string::npos);
  App::SetPaused(false);
  Press("Close");
  EXPECT_TRUE(Sees("A few questions") && FindFirst<SettingsPopUp>()) << "back where it was opened";

  SurveyPopUp::Activate(server.Url("/questions"), server.Url("/answers"));
  FindFirst<SurveyPopUp>()->Trigger_ButtonClick_Close();  // before the questions came
  Open();
  EXPECT_TRUE(Sees("Dragons"));
  EXPECT_FLOAT_EQ(FindObject("Fill")->Get<Image>()->fillAmount, 0.75f);
  Press("Next");
  Choose("10");
  Press("Send");
  EXPECT_TRUE(Sees("Thank you!"));
  ASSERT_EQ(RequestsTo("/answers").size(), 1u);
  EXPECT_EQ(server.Header("Authorization"), "Bearer " + user->rawToken());
  EXPECT_EQ(server.requests.back().body, R"([{"id":"who","type":"radio","answers":["f"],"text":null},)"
                                         R"({"id":"likes","type":"checkbox","answers":["c","p"],"text":null},)"
                                         R"({"id":"words","type":"text","answers":[],"text":"Dragons"},)"
                                         R"({"id":"mark","type":"range","answers":["10"],"text":null}])");
  Press("Close");
  EXPECT_FALSE(Sees("A few questions")) << "the settings offer it no longer";
  Open();
  EXPECT_FALSE(FindFirst<SurveyPopUp>());
  EXPECT_THAT(Events(), testing::IsSupersetOf({testing::StartsWith("survey_exit new 1 0 2 "),
                                               testing::StartsWith("survey_done continue 3 2 ")}));
}

TEST_F(Survey, AsksInTheParentsLanguageAndKeepsLongWordsAndRangesInTheirPlace) {
  Start();
  LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName("de"));
  const std::string words = "Lieblingsspiele und noch etwas ";
  std::string text;
  for (int i = 0; i < 100; ++i) text += words;
  server.pages["/questions"] = {R"([{"id": "a", "type": "range", "range": {"from": 1, "to": 100}, "text": ")" + text +
                                R"("}, {"id": "b", "type": "radio", "answers": [{"id": "1", "text": ")" + text +
                                R"("}]}])"};
  Open();
  EXPECT_EQ(server.Header("Accept-Language"), LocalizationManager::ActiveLanguageUniversalID());
  Press("Submit");
  EXPECT_EQ(FindAll<ItemSurveyAnswer>().size(), 99u);
  auto isInItsPlace = [&] {
    return std::ranges::all_of(FindAll<Label>(), [&](auto& label) {
      const Vec2 spare = RectOf(*label)->LocalRect().Size() - label->TextSize();
      return !label->text.starts_with(words) || (spare.x > -0.1f && spare.y > -0.1f && label->text.ends_with("…"));
    });
  };
  EXPECT_TRUE(isInItsPlace()) << "the question";
  Press("Next");
  EXPECT_TRUE(isInItsPlace()) << "an answer";
}

TEST_F(Survey, AnswersWaitUntilTheServerTakesThem) {
  Start();
  server.pages["/questions"] = {R"([{"id": "a", "type": "text"}])"};
  server.pages["/answers"].mood = MoodyServer::kError;
  Preferences::SetString("SurveyCompletionValue", "interrupt");
  Preferences::SetInt("SurveyExitPageValue", 7);  // of a longer survey
  Open();
  Press("Send");
  EXPECT_TRUE(SurveyPopUp::IsDone());
  server.pages["/answers"].mood = MoodyServer::kWell;
  for (int start = 0; start < 2; ++start) {
    Destroy(Ref<Component>(SurveyUpload::Instance()));
    SurveyUpload::Instance();
    player.Wait(12);
  }
  auto sent = RequestsTo("/answers");
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(sent[1].body, sent[0].body);
}

TEST_F(Survey, ClosesWhenThereIsNothingToAsk) {
  Start();
  Preferences::SetString("SurveyCompletionValue", "interrupt");
  MoodyServer::Page pages[] = {{"[]"},
                               {""},
                               {"{}"},
                               {"[1, {\"type\": \"radio\"}]"},
                               {kSurveyQuestions, MoodyServer::kBroken},
                               {kSurveyQuestions, MoodyServer::kError}};
  for (auto& page : pages) {
    server.pages["/questions"] = page;
    player.sounds.clear();
    Open();
    EXPECT_TRUE(!FindFirst<SurveyPopUp>() && player.Heard("fx_wrong7")) << page.text;
    EXPECT_TRUE(Sees("There are no questions right now. Please try again later.")) << page.text;
    Press("Close");
  }
  server.Stop();
  Open();
  EXPECT_FALSE(FindFirst<SurveyPopUp>());
  EXPECT_EQ(Preferences::GetString("SurveyCompletionValue"), "interrupt");
}

class SurveyTrouble : public Survey, public testing::WithParamInterface<Trouble> {};

TEST_P(SurveyTrouble, WithoutQuestionsItClosesAndMayComeAgain) {
  Start();
  GetParam().Befall(server, "/questions", kSurveyQuestions);
  Open();
  EXPECT_TRUE(!FindFirst<SurveyPopUp>() && player.Heard("fx_wrong7"));
  EXPECT_FALSE(SurveyPopUp::IsDone());
}

TEST_P(SurveyTrouble, TheParentIsThankedAndUntakenAnswersAreKept) {
  Start();
  server.pages["/questions"] = {R"([{"id": "a", "type": "text"}])"};
  Open();
  Press("Submit");
  Type("Words", "Dragons");
  GetParam().Befall(server, "/answers", "{}");
  Press("Send");
  EXPECT_TRUE(Sees("Thank you!"));
  bool isTaken = GetParam().mood == MoodyServer::kBroken;  // only the status counts
  EXPECT_EQ(Preferences::GetString("SurveyUnsentAnswers").find("Dragons") == std::string::npos, isTaken);
}

INSTANTIATE_TEST_SUITE_P(, SurveyTrouble, testing::ValuesIn(kTroubles), testing::PrintToStringParamName());

}  // namespace lumo
