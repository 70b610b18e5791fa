#include <SDL2/SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <thread>

#include "engine/audio/audio.h"
#include "engine/audio/output.h"
#include "engine/audio/played_sound.h"
#include "test_folder.h"

namespace lumo {

static std::string Number(uint32_t value, int bytes) {
  return std::string(reinterpret_cast<char*>(&value), static_cast<size_t>(bytes));
}

// A WAV file with one tone.
static std::string Tone(float seconds, float hertz) {
  constexpr int kRate = 8000;
  std::string samples;
  for (int i = 0; i < static_cast<int>(seconds * kRate); ++i)
    samples += Number(
        static_cast<uint32_t>(static_cast<int>(16000 * std::sin(6.2831853f * hertz * static_cast<float>(i) / kRate))),
        2);
  std::string format =
      Number(1, 2) + Number(1, 2) + Number(kRate, 4) + Number(2 * kRate, 4) + Number(2, 2) + Number(16, 2);
  uint32_t size = static_cast<uint32_t>(samples.size());
  return "RIFF" + Number(36 + size, 4) + "WAVEfmt " + Number(16, 4) + format + "data" + Number(size, 4) + samples;
}

class AudioTest : public testing::Test {
 protected:
  AudioTest() {
    folder.Write("content/sounds.json",
                 R"({"fx_pop": {"file": "pop.wav", "length": 0.5}, "music_farm": {"file": "none.ogg", "length": 10}})");
    folder.Write("content/voice/en.json",
                 R"([["fx_tx_cat", "en.wav", 1, "name"], ["fx_tx_spoken", "pop.wav", 0.5, "name"],
                        ["fx_tx_recorded", "pop.wav", 0.5, "name", 0.25]])");
    folder.Write("content/voice/ka.json", R"([["fx_tx_cat", "ka.wav", 3, "name"]])");
    folder.Write("content/voice/de.json", "never read, since nobody speaks German here");
    folder.Write("content/pop.wav", Tone(0.5f, 1000));
    player = std::make_unique<Player>(folder.Quiet());
  }
  TestFolder folder;
  std::unique_ptr<Player> player;
};

TEST_F(AudioTest, TimesOfAVoice) {
  struct Case {
    const char* what;
    PlayOptions options;
    float after;  // seconds
    bool isPlaying;
    float time;
  };
  for (auto& [what, options, after, isPlaying, time] : std::vector<Case>{
           {"plain", {}, 0.25f, true, 0.25f},
           {"over", {}, 0.5f, false, 0.5f},
           {"delay counts as playing", {.delay = 1}, 0.75f, true, 0},
           {"after its delay", {.delay = 1}, 1.25f, true, 0.25f},
           {"over after its delay", {.delay = 1}, 1.5f, false, 0.5f},
           {"goes round", {.loop = true}, 1.75f, true, 0.25f},
           {"half as fast", {.pitch = 0.5f}, 0.5f, true, 0.25f},
       }) {
    Ref<Voice> voice = Audio::Play("fx_pop", options);
    ASSERT_TRUE(voice);
    EXPECT_EQ(voice->Clip()->name, "fx_pop");
    EXPECT_FLOAT_EQ(voice->Length(), 0.5f);
    player->Wait(after);
    EXPECT_EQ(voice->IsPlaying(), isPlaying) << what;
    EXPECT_NEAR(voice->Time(), time, 0.001f) << what;
  }
}

TEST_F(AudioTest, PauseStopAndJump) {
  Ref<Voice> voice = Audio::Play("fx_pop", {.delay = 0.5f});
  player->Wait(0.25f);
  voice->Pause();
  EXPECT_FALSE(voice->IsPlaying());
  player->Wait(1);
  voice->Resume();
  player->Wait(0.5f);
  EXPECT_TRUE(voice->IsPlaying());
  EXPECT_NEAR(voice->Time(), 0.25f, 0.001f);
  App::SetPaused(true);
  player->Wait(1);
  App::SetPaused(false);
  EXPECT_NEAR(voice->Time(), 0.25f, 0.001f) << "voices wait while the app is paused";
  voice->SetTime(0.1f);
  player->Wait(0.1f);
  EXPECT_NEAR(voice->Time(), 0.2f, 0.001f);
  voice->Stop();
  EXPECT_FALSE(voice->IsPlaying());
  voice->Resume();
  EXPECT_FALSE(voice->IsPlaying()) << "a stopped voice stays over";
  EXPECT_TRUE(Audio::Playing().empty());
  EXPECT_TRUE(voice) << "it can be read as long as somebody keeps it";
}

TEST_F(AudioTest, NobodyNeedsToKeepAVoice) {
  Audio::Play("fx_pop");
  EXPECT_EQ(Audio::Playing().size(), 1u);
  player->Wait(1);
  EXPECT_TRUE(Audio::Playing().empty());
  EXPECT_FALSE(Audio::Play("fx_nothing"));
  EXPECT_FALSE(Audio::Play(Ref<AudioClip>()));
}

TEST_F(AudioTest, VoiceLinesAreEnglishUnlessAnAddressSaysOtherwise) {
  EXPECT_EQ(Assets::Find<AudioClip>("fx_tx_cat")->length, 1);
  Ref<AudioClip> georgian = Assets::Find<AudioClip>("voice/ka/fx_tx_cat");
  EXPECT_EQ(georgian->length, 3);
  EXPECT_EQ(georgian->name, "fx_tx_cat");
}

TEST_F(AudioTest, ARecordingIsBroughtToTheLoudnessOfTheOthers) {
  auto loudness = [&](const char* line) {
    Audio::Spectrum(128);
    Ref<Voice> voice = Audio::Play(line);
    player->Wait(0.2f);
    float heard = Audio::Spectrum(128)[6];
    voice->Stop();
    return heard;
  };
  float spoken = loudness("fx_tx_spoken");
  EXPECT_GT(spoken, 0.1f);
  EXPECT_NEAR(loudness("fx_tx_recorded") / spoken, 0.25f, 0.02f);
}

static size_t Loudest(const std::vector<float>& bands) {
  return static_cast<size_t>(std::max_element(bands.begin(), bands.end()) - bands.begin());
}

TEST_F(AudioTest, TheSpectrumShowsWhatIsHeard) {
  Ref<AudioClip> low = AudioClip::FromBytes(Tone(2, 1000), "low"), high = AudioClip::FromBytes(Tone(2, 3000), "high");
  ASSERT_TRUE(low);
  EXPECT_FLOAT_EQ(low->length, 2);
  EXPECT_FALSE(AudioClip::FromBytes("no sound at all", "broken"));
  constexpr int kBands = 128;  // of 172 Hz
  auto listen = [&] {
    std::vector<float> bands;
    for (int i = 0; i < 12; ++i) player->Step(), bands = Audio::Spectrum(kBands);
    return bands;
  };
  EXPECT_EQ(listen()[0], 0);
  Ref<Voice> voice = Audio::Play(low);
  std::vector<float> bands = listen();
  EXPECT_EQ(Loudest(bands), 6u);
  EXPECT_GT(bands[6], 0.1f);
  voice->SetVolume(0);
  EXPECT_LT(listen()[6], 0.01f);
  voice->Stop();
  player->Wait(2);  // nobody listens: nothing is mixed
  Audio::Play(high, {.loop = true});
  player->Wait(2);
  EXPECT_EQ(Loudest(listen()), 17u);
}

TEST_F(AudioTest, ASoundIsHeardFromItsFirstMoment) {
  Audio::Spectrum(1);
  Audio::Play(AudioClip::FromBytes(Tone(0.016f, 1000), "knock"));  // over within a frame
  float loudest = 0;
  for (int i = 0; i < 12; ++i) player->Step(), loudest = std::max(loudest, std::ranges::max(Audio::Spectrum(128)));
  EXPECT_GT(loudest, 0.02f);
  EXPECT_THAT(Audio::Playing(), testing::IsEmpty());
}

TEST_F(AudioTest, WhatIsOverIsSilent) {
  auto loudestAfter = [&](float seconds) {
    float loudest = 0;
    for (int i = 0; i < 60 * seconds; ++i) player->Step(), loudest = std::ranges::max(Audio::Spectrum(128));
    return loudest;
  };
  const Ref<AudioClip> tale = AudioClip::FromBytes(Tone(5, 1000), "tale");
  for (const float jump : {4.0f, 4.999f}) {
    Ref<Voice> voice = Audio::Play(tale);
    EXPECT_GT(loudestAfter(0.5f), 0.02f);
    voice->SetTime(jump);
    EXPECT_LT(loudestAfter(5.5f - jump), 0.001f) << jump;
    EXPECT_LT(loudestAfter(0.5f), 0.001f) << jump;
  }
}

TEST(PlayedSoundTest, IsMixedAsItIsSteered) {
  auto steady = [](int channels) {
    return std::make_shared<SoundSamples>(
        SoundSamples{.rate = 1000, .channels = channels, .samples = std::vector<int16_t>(1000u * channels, 16384)});
  };
  struct Case {
    const char* what;
    int channels;
    PlayedSound::State state;
    double from;  // seconds
    int until;    // frames at twice its rate; its end is sudden
    float level;
  };
  for (auto& [what, channels, state, from, until, level] : std::vector<Case>{
           {"stereo", 2, {}, 0, 2000, 0.5f},
           {"mono, spread over both sides", 1, {}, 0, 2000, 0.298f},
           {"half as loud", 2, {.volume = 0.5f}, 0, 2000, 0.25f},
           {"twice as fast", 2, {.pitch = 2}, 0, 1000, 0.5f},
           {"from its middle", 2, {}, 0.5, 1000, 0.5f},
           {"goes round", 2, {.loops = true}, 0.5, 3000, 0.5f},
       }) {
    PlayedSound sound(steady(channels), from, state);
    std::vector<float> heard(6000);
    sound.MixInto(heard, 2000);
    EXPECT_EQ(sound.IsOver(), until < 3000) << what;
    const auto silent = std::ranges::find(heard, 0.0f) - heard.begin();
    EXPECT_NEAR(static_cast<double>(silent) / 2, until, 2) << what;
    EXPECT_NEAR(heard[100], level, 0.001f) << what;
    EXPECT_NEAR(heard[101], level, 0.001f) << what;
  }

  PlayedSound sound(steady(2), 0, {.loops = true});
  std::vector<float> heard(1200);
  sound.Set({.loops = true, .isPaused = true});
  sound.MixInto(heard, 2000);
  EXPECT_GT(heard[2], 0.45f) << "it fades, so that nothing clicks";
  EXPECT_EQ(heard.back(), 0);
  EXPECT_FALSE(sound.IsOver());
  sound.End();
  sound.MixInto(heard, 2000);
  EXPECT_TRUE(sound.IsOver());
}

TEST(PlayedSoundTest, ALongSoundIsDecodedWhileItPlaysAsIfItWereAllThere) {
  Player player(Player::Quiet());
  const auto file =
      std::make_shared<SoundDecoder>(Assets::ReadFile(Assets::Find<AudioClip>("music_menu")->backend->file->path));
  const SoundSamples whole = SoundSamples::From(*file);
  ASSERT_GT(whole.rate, 0);
  const SoundSamples coming{.rate = whole.rate, .channels = whole.channels, .decoder = file};
  const PlayedSound::State state{.pitch = 1.1f, .loops = true};
  const double nearItsEnd = static_cast<double>(whole.samples.size()) / 2 / whole.rate - 1;
  PlayedSound one(std::make_shared<SoundSamples>(whole), nearItsEnd, state);
  PlayedSound other(std::make_shared<SoundSamples>(coming), nearItsEnd, state);
  for (const double jump : {7.5, 3.0}) {
    std::vector<float> heard(2 * 2 * 44100), expected(heard.size());
    one.MixInto(expected, 44100);
    other.MixInto(heard, 44100);
    EXPECT_GT(std::ranges::max(expected), 0.05f);
    EXPECT_EQ(heard, expected) << jump;
    one.JumpTo(jump);
    other.JumpTo(jump);
  }
}

class AudioAlone : public AudioTest {};  // the window library reads its settings once in a process

TEST_F(AudioAlone, ASoundServerThatComesLateIsFound) {
  setenv("SDL_AUDIODRIVER", "none", 1);
  SoundOutput output(true);
  auto isTold = [&](const std::vector<std::string>& log, const char* what) {
    return std::ranges::any_of(log, [&](auto& line) { return line.starts_with(what); });
  };
  auto waitFor = [&](const std::vector<std::string>& log, const char* what) {
    for (int i = 0; i < 500 && !isTold(log, what); ++i) {
      output.Advance(0.1);
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return isTold(log, what);
  };
  ASSERT_TRUE(waitFor(player->warnings, "no sound card"));
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  EXPECT_TRUE(waitFor(player->infos, "there is a sound card"));
}

TEST_F(AudioAlone, TouchesArriveHoweverOftenNoSoundServerIsFound) {
  setenv("SDL_AUDIODRIVER", "none", 1);
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);  // as the window does
  SoundOutput output(true);
  for (int i = 0; i < 100; ++i) {
    output.Advance(0.1);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  EXPECT_TRUE(SDL_WasInit(SDL_INIT_EVENTS));
}

}  // namespace lumo
