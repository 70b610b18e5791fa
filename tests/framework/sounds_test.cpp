#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

class SoundsTest : public testing::Test {
 protected:
  SoundsTest() {
    EXPECT_TRUE(player.LoadScene("TestMain"));
    DataSoundsLib lib;
    lib.arrayDataSounds.resize(1);
    lib.arrayDataSounds[0].soundName = "fx_pop1";
    lib.arrayDataSounds[0].volume = 0.5f;
    ManagerSounds::AddLib(lib, true, false);
  }
  ~SoundsTest() override { EXPECT_THAT(player.errors, testing::IsEmpty()); }
  Player player;
};

TEST_F(SoundsTest, ANameAskedTwiceAtOncePlaysOnce) {
  struct Step {
    const char* name;
    int framesLater;
    bool stopsAllFirst, plays;
  } steps[] = {
      {"first time", 0, false, true},
      {"same frame", 0, false, false},
      {"next frame", 1, false, false},
      {"two frames after it played", 1, false, true},
      {"all was stopped", 0, true, true},
      {"and still counts as stopped", 1, false, true},
      {"until some time has passed", 2, false, true},
      {"from then on as before", 0, false, false},
  };
  for (auto& step : steps) {
    player.Step(step.framesLater);
    if (step.stopsAllFirst) ManagerSounds::StopAllSounds();
    EXPECT_EQ(static_cast<bool>(ManagerSounds::PlayEffect("fx_pop1")), step.plays) << step.name;
  }
}

TEST(Sounds, OfAnEarlierRunRefuseNothing) {
  for (int frames : {30, 0}) {
    Player player;
    ASSERT_TRUE(player.LoadScene("TestMain"));
    player.Step(frames);
    EXPECT_TRUE(ManagerSounds::PlayEffect("fx_pop1"));
  }
}

TEST_F(SoundsTest, VolumesFadeInRealTimeAndFollowTheSwitches) {
  Time::SetScale(0.1f);
  struct Case {
    const char* name;
    std::function<Ref<ItemAudioSource>()> play;
    float atOnce, halfASecondLater;
  } cases[] = {
      {"its own volume counts", [] { return ManagerSounds::PlayEffect("fx_pop1", 0, 0, true, {}, 0.5f); }, 0.25f,
       0.25f},
      {"fades in", [] { return ManagerSounds::PlayEffect("fx_pop1", 1, 0, true); }, 0, 0.25f},
      {"this very volume", [] { return ManagerSounds::PlayEffect("fx_pop1", -1, 0, true, {}, 0.8f); }, 0.8f, 0.8f},
      {"a background", [] { return ManagerSounds::PlayBackground("fx_pop1", 0.5f); }, 0, 0.5f},
      {"one that plays already",
       [] {
         Ref<ItemAudioSource> first = ManagerSounds::PlayBackground("fx_pop1");
         Ref<Voice> voice = first->source;
         Ref<ItemAudioSource> second = ManagerSounds::PlayBackground("fx_pop1", 1, 0, 0.9f);
         EXPECT_EQ(second->source, voice) << "goes on";
         return second;
       },
       0.5f, 0.7f},
  };
  for (auto& each : cases) {
    Ref<ItemAudioSource> voice = each.play();
    EXPECT_NEAR(voice->source->Volume(), each.atOnce, 0.01f) << each.name;
    player.Wait(0.5f);
    EXPECT_NEAR(voice->source->Volume(), each.halfASecondLater, 0.01f) << each.name;
    ManagerSounds::SetSoundsOn(false);
    EXPECT_EQ(voice->source->Volume(), 0) << each.name;
    ManagerSounds::SetSoundsOn(true);
    EXPECT_NEAR(voice->source->Volume(), each.halfASecondLater, 0.01f) << each.name;
    ManagerSounds::StopAllSounds();
  }
}

TEST_F(SoundsTest, TheCallAtTheEndComesOnceOrNotAtAll) {
  float length = Assets::Find<AudioClip>("fx_pop1")->length;
  struct Case {
    const char* name;
    std::function<void()> act;  // 0.1 seconds after the sound was asked for
    float ends;                 // seconds after it was asked for; 0 never
  } cases[] = {
      {"by itself", [] {}, length + 1.5f},
      {"while the game stands still", [] { Time::SetScale(0); }, length + 1.5f},
      {"faded out", [] { ManagerSounds::StopSound("fx_pop1", 0.3f); }, 0.4f},
      {"faded out, and again for longer",
       [] { ManagerSounds::StopSound("fx_pop1", 0.3f), ManagerSounds::StopSound("fx_pop1", 1); }, 0.4f},
      {"cut", [] { ManagerSounds::StopSound("fx_pop1"); }, 0},
      {"all cut", [] { ManagerSounds::StopAllSounds(); }, 0},
  };
  for (auto& each : cases) {
    int calls = 0;
    ManagerSounds::PlayEffect("fx_pop1", 0, 1, false, [&] {
      ++calls;
      EXPECT_TRUE(ManagerSounds::PlayEffect("fx_page16")) << "its voice is free again";
    });
    player.Wait(0.1f);
    each.act();
    if (each.ends > 0) player.Wait(each.ends - 0.15f);
    EXPECT_EQ(calls, 0) << each.name;
    player.Wait(each.ends > 0 ? 0.1f : 3);
    EXPECT_EQ(calls, each.ends > 0 ? 1 : 0) << each.name;
    Time::SetScale(1);
    player.Wait(3);
    EXPECT_LE(calls, 1) << each.name;
  }
  EXPECT_EQ(FindAll<ItemAudioSource>(true).size(), 4u) << "no voice got lost";
}

TEST_F(SoundsTest, WhatHasNotBegunWhenTheAppIsLeftIsHeardWhenTheChildIsBack) {
  for (std::string name : {"fx_pop1", "fx_tx_great"}) {
    bool isOver = false;
    Ref<Voice> voice = ManagerSounds::PlayEffect(name, 0, 1, false, [&] { isOver = true; })->source;
    App::SetPaused(true);
    player.Wait(10);
    App::SetPaused(false);
    EXPECT_FALSE(isOver) << name;
    player.Wait(1 + voice->Length() + 0.6f);
    EXPECT_EQ(voice->Time(), voice->Length()) << name;
    EXPECT_TRUE(isOver) << name;
  }
}

TEST_F(SoundsTest, AGamesOwnSoundsGoWithIt) {
  ManagerSounds::UnloadTempAudio();
  Ref<ItemAudioSource> known = ManagerSounds::PlayEffect("fx_page16", 0, 0, true);
  Ref<ItemAudioSource> unlisted = ManagerSounds::PlayBackground("music_toys");
  ASSERT_TRUE(player.LoadScene("GameSounds"));
  EXPECT_EQ(FindAll<ManagerSounds>(true).size(), 1u);
  Ref<ItemAudioSource> own = ManagerSounds::PlayEffect("fx_pop1", 0, 0, true);
  ManagerSounds::UnloadTempAudio();
  EXPECT_EQ(known->state, SOURCE_STATE::ACTIVE);
  EXPECT_EQ(own->state, SOURCE_STATE::PASSIVE);
  EXPECT_EQ(unlisted->state, SOURCE_STATE::PASSIVE);
}

TEST_F(SoundsTest, OneTunePlaysAtATimeAndTheOneThatGaveWayComesBack) {
  using Volumes = std::map<std::string, float>;
  auto play = [](const char* name, float volume) { return [=] { ManagerSounds::PlayBackground(name, 0, 0, volume); }; };
  auto stop = [](const char* name) { return [=] { ManagerSounds::StopSound(name, 0.2f); }; };
  struct Step {
    const char* name;
    std::function<void()> act;
    Volumes heard;  // a second later
  } steps[] = {
      {"a screen opens", play("music_toys", 0.5f), {{"music_toys", 0.5f}}},
      {"an engine is no tune", play("fx_engine1", 0.25f), {{"music_toys", 0.5f}, {"fx_engine1", 0.25f}}},
      {"and stops", stop("fx_engine1"), {{"music_toys", 0.5f}}},
      {"another screen over the first", play("music_party", 0.25f), {{"music_party", 0.25f}}},
      {"gets louder", play("music_party", 1), {{"music_party", 1}}},
      {"closes", stop("music_party"), {{"music_toys", 0.5f}}},
      {"two more open", [&] { play("music_farm1", 1)(), play("music_sea", 1)(); }, {{"music_sea", 1}}},
      {"the lower one closes", stop("music_farm1"), {{"music_sea", 1}}},
      {"the first is back in front", play("music_toys", 0.75f), {{"music_toys", 0.75f}}},
      {"and closes too", stop("music_toys"), {}},
      {"two are open", [&] { play("music_toys", 1)(), play("music_sea", 1)(); }, {{"music_sea", 1}}},
      {"the game ends", ManagerSounds::UnloadTempAudio, {}},
      {"nothing of it comes back", stop("music_sea"), {}},
  };
  for (auto& step : steps) {
    step.act();
    player.Wait(1);
    Volumes heard;
    for (auto& voice : Audio::Playing()) heard[voice->Clip()->name] += voice->Volume();
    EXPECT_EQ(heard, step.heard) << step.name;
  }
}

TEST_F(SoundsTest, AMissingSoundIsAnError) {
  EXPECT_FALSE(ManagerSounds::PlayEffect("fx_nope"));
  EXPECT_FALSE(ManagerSounds::PlayBackground("music_nope"));
  EXPECT_FALSE(Audio::Play("nope"));
  EXPECT_THAT(std::exchange(player.errors, {}),
              testing::ElementsAre("there is no sound \"fx_nope\"", "there is no sound \"music_nope\"",
                                   "there is no sound \"nope\""));
}

TEST_F(SoundsTest, NoSoundIsCutToMakeRoom) {
  std::vector<Ref<Voice>> voices;
  for (auto name : {"fx_pop1", "fx_balloons1", "fx_page16", "fx_page17", "fx_wrong7", "fx_drag2"})
    voices.push_back(ManagerSounds::PlayEffect(name, 0, 0, true)->source);
  player.Wait(1);
  for (auto& voice : voices) EXPECT_TRUE(voice->IsPlaying());
}

}  // namespace lumo
