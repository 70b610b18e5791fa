/*
 * Checks which recording is heard after the language is switched, and how tracks, skip tracks,
 * collections and sequences start, fade and stop. Speak sets the active language; its recordings
 * load while player.Wait lets time pass, so a sound started too early still gets the base
 * recording. The track tests build their assets from JSON: AddTrack registers a named track, and
 * Make creates an object that refers to such tracks by name, so the tracks are added first.
 * Several expectations hold only at a moment between two waits, so the lengths of the waits are
 * part of the tests.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/ui/audio/addressable_audio_manager.h"
#include "framework/ui/audio/audio_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/unused/localized_audio_track.h"
#include "moody_server.h"

// What is spoken follows the language, also when it changes at a bad moment; tracks and their combinations.

namespace lumo {

using testing::ElementsAre;
using testing::IsEmpty;

static void Speak(const std::string& language) {
  LocalizationManager::SetActiveLanguage(Assets::Find<LanguageIdentifier>(language));
}

// The languages are chosen one after the other, faster than anything loads.
struct Change {
  std::vector<std::string> languages;
  std::string line;   // the language of the voice lines
  std::string track;  // that of a track that has Georgian, German and English
};
void PrintTo(const Change& change, std::ostream* out) {
  for (auto& language : change.languages) *out << language << " ";
}

class LanguageChange : public testing::TestWithParam<Change> {
 protected:
  void SetUp() override { ASSERT_TRUE(player.LoadScene("TestMain")); }
  void ChooseLanguages() {
    for (auto& language : GetParam().languages) Speak(language);
  }
  Player player;
};

// Arabic has voice lines but no track of its own, so line is "ar" while track falls back to "en".
// In the rows with several languages the last one counts, so a load that was overtaken by a later
// choice would show up as a wrong result.
INSTANTIATE_TEST_SUITE_P(All, LanguageChange,
                         testing::Values(Change{{"Georgian"}, "ka", "ka"}, Change{{"German"}, "de", "de"},
                                         Change{{"Arabic"}, "ar", "en"}, Change{{"Georgian", "English"}, "en", "en"},
                                         Change{{"Georgian", "German"}, "de", "de"},
                                         Change{{"Georgian", "Arabic"}, "ar", "en"},
                                         Change{{"Georgian", "German", "Georgian"}, "ka", "ka"}));

TEST_P(LanguageChange, ASentenceIsFinishedAndTheNextOneIsInTheNewLanguage) {
  int ends = 0;
  Ref<ItemAudioSource> sentence = ManagerSounds::PlayEffect("fx_tx_welcome", 0, 0, false, [&ends] { ++ends; });
  player.Wait(0.3f);
  Ref<Voice> voice = sentence->source;
  ChooseLanguages();
  player.Wait(0.3f);
  EXPECT_TRUE(voice->IsPlaying());
  // The 0.3 seconds since the change are enough for the new recordings. English has no folder: for
  // "de" the clip is "voice/de/fx_tx_good_job", for "en" plain "fx_tx_good_job".
  EXPECT_EQ(ManagerSounds::PlayEffect("fx_tx_good_job")->dataSound->sound,
            Assets::Find<AudioClip>(GetParam().line == "en" ? "fx_tx_good_job"
                                                            : "voice/" + GetParam().line + "/fx_tx_good_job"));
  player.Wait(6);
  EXPECT_EQ(ends, 1);
  EXPECT_THAT(player.errors, IsEmpty());
}

static Ref<AudioTrackSO> AddTrack(const std::string& name, const std::string& fields = "{}") {
  auto track = std::make_unique<AudioTrackSO>();
  track->name = name;
  Ref<AudioTrackSO> made = track.get();
  Assets::Add(std::move(track));
  // The defaults go in first so that fields can override them. The subtitle equals the name, by
  // which the sequence test tells apart tracks that share one clip.
  Set(made, "{\"_audioClip\": \"fx_tx_welcome\", \"_subtitle\": \"" + name + "\"}");
  Set(made, fields);
  return made;
}

template <class T>
static Ref<T> Make(const std::string& fields) {
  Data data = Data::Parse(fields);
  // The type comes from T, so callers leave it out of their JSON. If the asset made is of another
  // class, the cast gives null.
  data.Set("type", Data(SimpleTypeName<T>()));
  return Ref<T>(dynamic_cast<T*>(Assets::Make(data, "test")));
}

TEST_P(LanguageChange, ATrackIsThatOfTheLanguage) {
  for (auto name : {"en", "ka", "de"}) AddTrack(name);
  auto track = Make<LocalizedAudioTrackSO>(R"({"_defaultAudioTrack": "en", "_localizedTrackDataList": [
      {"_languageIdentifier": "Georgian", "_audioTrackReference": "ka"},
      {"_languageIdentifier": "German", "_audioTrackReference": "de"}]})");
  ChooseLanguages();
  EXPECT_EQ(track->Play()->AudioTrack->name, "en") << "until the right one is there";
  player.Wait(0.3f);
  Ref<AudioSystemSource> voice = track->Play();
  EXPECT_EQ(voice->AudioTrack->name, GetParam().track);
  EXPECT_TRUE(track->IsPlaying());
  // A voice that plays "ka" or "de" is passive right after the switch, while the default "en"
  // plays on. A case that began with Arabic goes to German, since choosing Arabic again would
  // change nothing.
  Speak(GetParam().languages[0] == "Arabic" ? "German" : "Arabic");
  EXPECT_EQ(voice->state == SOURCE_STATE::PASSIVE, GetParam().track != "en")
      << "a released track can't be stopped any more";
}

TEST(VoiceLines, SomeKeepTheirBaseRecording) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  int loads = 0;
  AddressableAudioManager::OnAudioAddressableAssetLoadEndEvent.Add([&loads] { ++loads; });
  Speak("Georgian");
  Ref<AudioClip> base = Assets::Find<AudioClip>("fx_tx_good_job");
  EXPECT_EQ(ManagerSounds::PlayEffect("fx_tx_good_job")->dataSound->sound, base) << "before the first load";
  player.Wait(0.2f);
  EXPECT_EQ(loads, 1);
  // The clip is listed twice and each removal takes out one entry: after the first it still keeps
  // its base recording, after the second it follows the language.
  AddressableAudioManager::SetIgnoreAudioList({base, base});
  AddressableAudioManager::RemoveFromIgnoreAudioList({base});
  EXPECT_EQ(ManagerSounds::PlayEffect("fx_tx_good_job")->dataSound->sound, base);
  AddressableAudioManager::RemoveFromIgnoreAudioList({base});
  ManagerSounds::StopAllSounds();
  player.Wait(0.2f);
  EXPECT_NE(ManagerSounds::PlayEffect("fx_tx_good_job")->dataSound->sound, base);

  EXPECT_EQ(ManagerSounds::PlayEffect("fx_tx_tessa_w")->dataSound->sound->length,
            Assets::Find<AudioClip>("fx_tx_tessa_w")->length)
      << "what teaches English stays English";

  auto clip = std::make_unique<AudioClip>();
  clip->name = "fx_tx_new";
  DataSoundsLib game{.arraySimpleClips = {clip.get()}};
  Assets::Add(std::move(clip));
  ManagerSounds::AddLib(game, true, false);
  player.Wait(0.2f);
  // A sound without a recording in the active language gives null and an error; the base clip does
  // not step in until English is active.
  EXPECT_FALSE(ManagerSounds::PlayEffect("fx_tx_new")) << "nobody recorded it in Georgian";
  Speak("English");
  player.Wait(0.2f);
  EXPECT_EQ(ManagerSounds::PlayEffect("fx_tx_new")->dataSound->sound, game.arraySimpleClips[0]);
  EXPECT_THAT(player.errors, testing::ElementsAre("there is no sound \"fx_tx_new\""));
}

class Tracks : public testing::Test {
 protected:
  void SetUp() override { ASSERT_TRUE(player.LoadScene("TestMain")); }
  Player player;
};

TEST_F(Tracks, FadeInRealTimeAfterTheirDelay) {
  Ref<AudioTrackSO> track = AddTrack("slow");
  track->SetSettings(
      Make<AudioTrackSettingsSO>(R"({"audioTrackSetting": {"Volume": 0.8, "TimeFade": 1, "TimeDelay": 0.5}})"));
  Time::SetScale(0);
  Ref<AudioSystemSource> voice = track->Play();
  EXPECT_FLOAT_EQ(voice->playTime, track->Length() + 1);
  player.Wait(0.5f);
  // The fade counts from Play, not from the end of the delay: after 0.5 of its 1 second the volume
  // is half of 0.8, while the recording, held back for 0.5, is just at its start. Game time stands
  // still, so both run in real time.
  EXPECT_NEAR(voice->source->Volume(), 0.4f, 0.02f);
  EXPECT_NEAR(voice->source->Time(), 0, 0.02f);
  AudioManager::SetSoundOnEffects(false);
  EXPECT_EQ(voice->source->Volume(), 0);
  player.Wait(0.5f);
  // The fade went on while the effects were muted, so the full volume is there at once.
  AudioManager::SetSoundOnEffects(true);
  EXPECT_NEAR(voice->source->Volume(), 0.8f, 0.02f);
  player.Wait(track->Length() + 0.1f);
  EXPECT_FALSE(track->IsPlaying());
}

TEST_F(Tracks, SkipTracksPlayEveryNthTime) {
  AddTrack("line");
  struct Case {
    int skipValue;
    std::vector<int> played;
  };
  // The first call plays, then every third with a value of 3: calls 1, 4 and 7. The sign makes no
  // difference, and 0 plays the first of these seven calls alone. Each case makes a new object, so
  // counting starts afresh.
  for (auto& [skipValue, played] :
       std::vector<Case>{{1, {1, 2, 3, 4, 5, 6, 7}}, {3, {1, 4, 7}}, {-3, {1, 4, 7}}, {0, {1}}}) {
    auto skip = Make<AudioTrackSkipSO>(R"({"AudioTrack": "line", "SkipValue": )" + std::to_string(skipValue) + "}");
    std::vector<int> heard;
    for (int call = 1; call <= 7; ++call)
      if (skip->Play()) heard.push_back(call);
    EXPECT_EQ(heard, played) << skipValue;
  }
}

TEST_F(Tracks, ACollectionThatHoldsItselfPlaysNothing) {
  AddTrack("line");
  auto collection = Make<AudioTrackCollectionSO>(R"({"AudioTracksList": ["line"]})");
  EXPECT_FALSE(collection->IsPlaying());
  EXPECT_TRUE(collection->Play());
  EXPECT_TRUE(collection->IsPlaying());
  // The list still holds a playable line, but one reference to itself makes both Play and
  // IsPlaying answer false, each with its own warning.
  collection->AudioTracksList.push_back(collection);
  EXPECT_FALSE(collection->Play());
  EXPECT_FALSE(collection->IsPlaying());
  EXPECT_THAT(
      player.warnings,
      ElementsAre("You are trying to play the same audio track. This will cause an infinite cycle.",
                  "You are trying to check if the same audio track is playing. This will cause an infinite cycle."));
}

TEST_F(Tracks, SequencesFillTheirGapsAndStartAnewOnlyWhenToldTo) {
  Ref<AudioTrackSO> one = AddTrack("one");
  AddTrack("two");
  for (bool replays : {false, true}) {
    auto sequence =
        Make<AudioTrackSequenceSO>(R"({"_replayIfAlreadyPlaying": )" + std::string(replays ? "true" : "false") +
                                   R"(, "_audioTrackDelayDataList": [
                                                   {"AudioTrack": "one", "AdditionalDelay": 0.5}, {"IsPlaceHolder": true}, {}]})");
    // The placeholder takes "two", the first of the merged tracks, which is why that follows
    // "one".
    sequence->MargeSequence({Assets::Find<AudioTrackSO>("two"), one});
    std::vector<std::string> heard;
    auto play = [&] { sequence->Play([&heard](std::string subtitle) { heard.push_back(subtitle); }); };
    play();
    player.Wait(one->Length() + 0.4f);
    EXPECT_THAT(heard, ElementsAre("one"));
    // This comes 0.4 after the end of "one", inside its additional delay of 0.5. Without replay
    // the call is ignored and "two" starts 0.1 later, within the next wait; with replay "one"
    // begins again.
    play();
    player.Wait(0.2f);
    EXPECT_THAT(heard, ElementsAre("one", replays ? "one" : "two"));
    sequence->Stop();
    EXPECT_FALSE(sequence->IsPlaying());
    // With replay, "two" would have started by the end of this wait if Stop had left the sequence
    // running.
    player.Wait(one->Length() + 1);
    EXPECT_EQ(heard.size(), 2u);
  }
}

}  // namespace lumo
