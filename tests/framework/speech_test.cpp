#include "framework/ui/audio/speech.h"

#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/ui/audio/manager_sounds.h"
#include "play/recorded.h"

namespace lumo {

namespace {

enum class Then { Said, SaidAfterTouch, Faded, Stopped, Answered, Mistaken, TookAnother };
struct Step {
  float at;
  std::string line;
  Then then = Then::Said;
};

// What a listener writes down: "question~ answer": the question was cut short; "thanks+thanks": both at once.
class Listener {
 public:
  void Listen() {
    for (auto& voice : Audio::Playing())
      if (voice->HasBegun() && !std::ranges::count(heard_, voice)) Begin(voice);
  }
  std::string Notes() const {
    std::string notes;
    for (size_t i = 0; i < heard_.size(); ++i) {
      notes += heard_[i]->Clip()->name.substr(6);
      if (ends_[i] < heard_[i]->Length() - 0.2f) notes += "~";
      if (i + 1 < heard_.size()) notes += overlaps_[i + 1] ? "+" : " ";
    }
    return notes;
  }
  void Pass() {
    for (size_t i = 0; i < heard_.size(); ++i)
      if (heard_[i]->IsPlaying()) ends_[i] = heard_[i]->Time();
  }

 private:
  void Begin(const Ref<Voice>& voice) {
    constexpr float fade = 0.11f;
    overlaps_.push_back(std::ranges::any_of(heard_, [&](auto& other) {
      return other->IsPlaying() && other->Volume() > 0.99f && other->Length() - other->Time() > fade;
    }));
    heard_.push_back(voice);
    ends_.push_back(0);
  }

  std::vector<Ref<Voice>> heard_;
  std::vector<float> ends_;
  std::vector<bool> overlaps_;
};

// Here a line takes as long as its kind does.
Ref<AudioClip> LineOfKnownLength(const std::string& name) {
  const std::string kind = Assets::Find<AudioClip>(name)->kind;
  const bool isQuestion = kind == "question" || kind == "instruction";
  return RecordedFor(isQuestion || kind == "closing" ? 2.5f : kind == "correction" ? 1.5f : 0.8f, name);
}

}  // namespace

TEST(Speech, OneMouthSpeaksAtATime) {
  const std::string question = "fx_tx_count_the_objects", instruction = "fx_tx_feed_the_animals";
  struct Case {
    const char* rule;
    std::vector<Step> steps;
    std::string heard;
  } cases[] = {
      {"a line waits for the one before it", {{0, question}, {0.5f, "fx_tx_7"}}, "count_the_objects 7"},
      {"lines begin in the order in which they are due",
       {{0, "fx_tx_watermelon"}, {0.1f, "fx_tx_7"}, {0.2f, "fx_tx_red"}},
       "watermelon 7 red"},
      {"praise cuts a question short", {{0, question}, {0.5f, "fx_tx_great"}}, "count_the_objects~ great"},
      {"but lets a name be heard", {{0, "fx_tx_watermelon"}, {0.1f, "fx_tx_great"}}, "watermelon great"},
      {"comes before names asked for with it", {{0, "fx_tx_7"}, {0, "fx_tx_great"}}, "great 7"},
      {"and before one that waits for the end of the question",
       {{0, question}, {0.1f, "fx_tx_7"}, {0.5f, "fx_tx_great"}},
       "count_the_objects~ great 7"},
      {"who is quick hears what was right before the next praise",
       {{0, "fx_tx_great"}, {0, "fx_tx_watermelon"}, {0.3f, "fx_tx_well_done"}, {0.3f, "fx_tx_7"}},
       "great watermelon 7"},
      {"also in the breath between the two",
       {{0, "fx_tx_great"}, {0, "fx_tx_watermelon"}, {0.9f, "fx_tx_well_done"}},
       "great watermelon"},
      {"and isn't denied it for what comes next",
       {{0, "fx_tx_watermelon"}, {0.01f, "fx_tx_7"}, {0.3f, "fx_tx_well_done"}, {1.6f, "fx_tx_red"}},
       "watermelon well_done 7 red"},
      {"nor does praise follow praise at once",
       {{0, "fx_tx_great"}, {1.2f, "fx_tx_well_done"}, {1.3f, "fx_tx_7"}, {1.9f, "fx_tx_wow"}},
       "great 7 wow"},
      {"what is to follow a long \"Well done!\" is heard, too",
       {{0, "fx_tx_lumo_well_done"}, {0, "fx_tx_h"}, {0.6f, "fx_tx_word_hen"}},
       "lumo_well_done h word_hen"},
      {"a question that is stopped takes nothing with it",
       {{0, question}, {0.5f, question, Then::Stopped}, {0.5f, "fx_tx_7"}, {0.5f, "fx_tx_great"}},
       "count_the_objects~ great 7"},
      {"a line that fades is said again when it is asked for again",
       {{0, question}, {0.5f, question, Then::Faded}, {0.6f, question}},
       "count_the_objects~ count_the_objects"},
      {"who has begun to play isn't talked over",
       {{0, question}, {0.5f, "fx_tx_7", Then::SaidAfterTouch}},
       "count_the_objects~ 7"},
      {"what belongs to a question doesn't cut it, though the child has just touched something",
       {{0, question, Then::SaidAfterTouch}, {0.1f, "fx_tx_7"}},
       "count_the_objects 7"},
      {"of questions that wait, the newest is said, and nothing that belongs to an older one",
       {{0, question}, {0.1f, instruction}, {0.2f, "fx_tx_7"}, {0.3f, "fx_tx_sort_the_food"}},
       "count_the_objects sort_the_food"},
      {"a question that still waits isn't asked when the child has answered it",
       {{0, "fx_tx_watermelon"}, {0.1f, question}, {0.3f, "fx_tx_great", Then::SaidAfterTouch}, {0.3f, "fx_tx_7"}},
       "watermelon great 7"},
      {"nor when it was asked since the last touch, and the round ends",
       {{0, "fx_tx_watermelon"}, {0.1f, question}, {0.3f, question, Then::Answered}},
       "watermelon"},
      {"a correction waits for the question",
       {{0, question}, {0.5f, "fx_tx_try_again"}},
       "count_the_objects try_again"},
      {"and lapses with the right answer",
       {{0, "fx_tx_watermelon"}, {0.1f, "fx_tx_try_again"}, {0.2f, "fx_tx_great", Then::SaidAfterTouch}},
       "watermelon great"},
      {"also when it has just begun",
       {{0, "fx_tx_try_again"}, {0.2f, "fx_tx_great", Then::SaidAfterTouch}},
       "try_again~ great"},
      {"praise that still waits isn't said to who is wrong meanwhile",
       {{0, "fx_tx_watermelon"}, {0.1f, "fx_tx_great"}, {0.3f, "", Then::Mistaken}, {0.3f, "fx_tx_try_again"}},
       "watermelon try_again"},
      {"who is wrong and right at once hears the name of what is right",
       {{0, "fx_tx_red"}, {0, "", Then::Mistaken}, {0, "fx_tx_great"}, {0, "fx_tx_7"}, {0, "fx_tx_well_done"}},
       "great 7"},
      {"who is right and wrong at once, and then right, doesn't hear the name of what was wrong",
       {{0, "fx_tx_watermelon"},
        {0.1f, "fx_tx_great"},
        {0.1f, "", Then::Mistaken},
        {0.1f, "fx_tx_red"},
        {0.3f, "fx_tx_well_done"}},
       "watermelon well_done"},
      {"who takes something else isn't told the name of the last thing, unless it is being said",
       {{0, "fx_tx_watermelon"}, {0.1f, "fx_tx_7"}, {0.3f, "", Then::TookAnother}, {0.3f, "fx_tx_red"}},
       "watermelon red"},
      {"a line that is being said isn't said again", {{0, question}, {1, question}}, "count_the_objects"},
      {"a name that has just answered a touch isn't said again at once",
       {{0, "fx_tx_7", Then::SaidAfterTouch}, {0.9f, "fx_tx_7"}, {0.9f, "fx_tx_red"}, {2.5f, "fx_tx_7"}},
       "7 red 7"},
      {"but every touch is answered",
       {{0, "fx_tx_7", Then::SaidAfterTouch}, {0.9f, "fx_tx_7", Then::SaidAfterTouch}},
       "7 7"},
      {"thanks may sound in chorus",
       {{0, "fx_tx_thanks2_boy"}, {0.1f, "fx_tx_thanks2_girl"}},
       "thanks2_boy+thanks2_girl"},
  };
  for (auto& each : cases) {
    Player player;
    ASSERT_TRUE(player.LoadScene("TestMain"));
    std::vector<Ref<AudioClip>> lines;
    for (auto& step : each.steps)
      if (!step.line.empty()) lines.push_back(LineOfKnownLength(step.line));
    Listener listener;
    float time = 0;
    auto listenUntil = [&](float end) {
      for (; time < end; time += 1 / 60.0f) {
        player.Step();
        listener.Listen();
        listener.Pass();
      }
    };
    for (auto& [at, line, then] : each.steps) {
      listenUntil(at);
      if (then == Then::SaidAfterTouch) player.Tap(Vec2{});
      if (then == Then::Said || then == Then::SaidAfterTouch)
        ManagerSounds::PlayEffect(line);
      else if (then == Then::Answered)
        Speech::CutQuestion();
      else if (then == Then::Mistaken)
        Speech::NoteMistake();
      else if (then == Then::TookAnother)
        Speech::DropNames();
      else
        ManagerSounds::StopSound(line, then == Then::Faded ? 0.3f : 0);
    }
    listenUntil(12);
    EXPECT_EQ(listener.Notes(), each.heard) << each.rule;
  }
}

TEST(Speech, WhatTakesTheVoiceOfAStoppedQuestionIsHeardOut) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  ManagerSounds::PlayEffect("fx_tx_count_the_objects");
  player.Wait(0.3f);
  ManagerSounds::StopSound("fx_tx_count_the_objects");
  Ref<ItemAudioSource> cheer = ManagerSounds::PlayEffect("fx_children_chear2");
  Speech::CutQuestion();
  player.Wait(0.3f);
  EXPECT_TRUE(cheer->Plays("fx_children_chear2"));
}

TEST(Speech, WhoWaitsForALineGetsItsRealEnd) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  ManagerSounds::PlayEffect("fx_tx_watermelon");
  bool isOver = false;
  auto voice = ManagerSounds::PlayEffect("fx_tx_7", 0, 0, false, Callback<>([&] { isOver = true; }));
  player.Wait(voice->SecondsLeft() - 0.1f);
  EXPECT_TRUE(voice->source->IsPlaying());
  player.Wait(0.15f);
  EXPECT_FALSE(voice->source->IsPlaying());
  player.Wait(0.5f);
  EXPECT_TRUE(isOver);
}

}  // namespace lumo
