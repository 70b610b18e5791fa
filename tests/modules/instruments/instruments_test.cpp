#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "engine/audio/backend.h"
#include "engine/audio/sound_decoder.h"
#include "engine/test_folder.h"
#include "modules/instruments/instruments_controller.h"
#include "play/game_list.h"
#include "play/visitor.h"

namespace lumo::Instruments {
namespace {

Ref<InstrumentBase> OnStage() { return FindFirst<InstrumentBase>(); }
std::vector<Ref<KeyBase>> Keys() { return OnStage()->_keyBaseComponentList; }

// Below the middle, where no black key lies over a white one.
Vec2 PlaceOf(const Ref<KeyBase>& key) { return key->transform->ToWorld({0, -0.9f, 0}); }

void ChoosePack(Child& child, int pack) {
  if (OnStage()->ActiveDataPackIndex() == pack) return;
  auto toggle = FindObject("Mode");
  child.Tap(toggle ? toggle : FindObject(pack ? "Selector B" : "Selector A"));
}

void PlayEveryKey(Child& child) {
  child.Idle(1.2f);
  for (int pack : {0, 1}) {
    ChoosePack(child, pack);
    EXPECT_EQ(OnStage()->ActiveDataPackIndex(), pack);
    for (auto& key : Keys()) {
      child.sounds.clear();
      child.UseFinger(0, TouchPhase::Began, Camera::Main()->WorldToScreen(Vec3(PlaceOf(key))));
      child.Step();
      EXPECT_TRUE(child.Heard(key->Data().sound->name)) << key->Name() << " is silent in the frame of the touch";
      child.Wait(0.2f);
      child.Release();
    }
    child.Show();
  }
}
HOW_TO_PLAY(MusicalInstrumentController, {.play = PlayEveryKey})

// How strongly the first third of a second holds this note, with A at 440 Hz as 69 (Goertzel's method).
double Strength(const SoundSamples& sound, double note) {
  const size_t channels = static_cast<size_t>(sound.channels);
  const size_t count = std::min(sound.samples.size() / channels, static_cast<size_t>(sound.rate / 3));
  const double twiceCosine = 2 * std::cos(2 * std::numbers::pi * 440 * std::exp2((note - 69) / 12) / sound.rate);
  double last = 0, before = 0;
  const int16_t* sample = sound.samples.data();
  for (size_t i = 0; i < count; ++i, sample += channels) {
    const double next = *sample + twiceCosine * last - before;
    before = last;
    last = next;
  }
  return std::sqrt(last * last + before * before - twiceCosine * last * before);
}

void ExpectNote(const Ref<AudioClip>& clip, int note) {
  SoundDecoder file(Assets::ReadFile(clip->backend->file->path));
  const SoundSamples sound = SoundSamples::From(file);
  ASSERT_GT(sound.rate, 0);
  std::pair<double, int> strongest;
  for (int cents = -200; cents <= 200; cents += 5)
    strongest = std::max(strongest, {Strength(sound, note + cents / 100.0), cents});
  EXPECT_LE(std::abs(strongest.second), 20) << clip->name << " is off by so many cents";
  EXPECT_GT(strongest.first, 2 * Strength(sound, note - 12)) << clip->name << " is an octave too low";
  auto onset = std::ranges::find_if(sound.samples, [](int16_t sample) { return std::abs(sample) > 300; });
  EXPECT_LT(onset - sound.samples.begin(), sound.rate * sound.channels / 30) << clip->name << " begins late";
}

TEST(Instruments, KeysAreInTune) {
  Player player;
  const int stepsAboveC[] = {0, 2, 4, 5, 7, 9, 11, 12, 1, 3, 6, 8, 10};  // white keys, then black ones
  const std::map<std::string, int> lowestNotes{{"PianoNotes", 60},     {"PianoFun", 60},    {"XylophoneNotes", 72},
                                               {"XylophoneFun", 60},   {"FluteNotes", 72},  {"FluteFun", 72},
                                               {"SaxophoneNotes", 60}, {"SaxophoneFun", 60}};
  for (auto& [name, lowest] : lowestNotes) {
    auto pack = Assets::Find<DataSoundPack>("Instruments" + name);
    for (size_t i = 0; i < pack->array.size(); ++i) ExpectNote(pack->array[i].sound, lowest + stepsAboveC[i]);
  }
}

int Sounding(const std::string& part) {
  return static_cast<int>(
      std::ranges::count_if(Audio::Playing(), [&](auto& voice) { return voice->Clip()->name.starts_with(part); }));
}

void Next(Child& child) {
  child.Tap(FindObject("Next instrument"));
  child.Idle(1.2f);
}

TEST(Instruments, TakeSeveralFingersAndAWindNoteEndsWithItsOwn) {
  Visitor child(FindGame("Instruments/InstrumentFlute"), kPhone);
  child.Open();
  child.Idle(1);
  for (int finger : {0, 2, 4})
    child.UseFinger(finger, TouchPhase::Began, Camera::Main()->WorldToScreen(Keys().at(finger)->Position()));
  child.Step();
  EXPECT_EQ(Sounding("fx_instruments_flute"), 3);
  child.Release(2);
  child.Wait(0.5f);
  EXPECT_EQ(Sounding("fx_instruments_flute"), 2);
  EXPECT_EQ(Sounding("fx_instruments_flute_e5"), 0);
}

TEST(Instruments, ASlidingFingerPlaysARunThatRingsOn) {
  Visitor child(FindGame("Instruments/InstrumentPiano"), kPhone);
  child.Open();
  child.Idle(1);
  child.Drag(PlaceOf(Keys()[0]), PlaceOf(Keys()[3]), 0.3f);
  child.Wait(0.6f);
  EXPECT_EQ(Sounding("fx_instruments_piano"), 4);
}

TEST(Instruments, AfterARunOverTheFruitOnlyTheLastIsNamed) {
  Visitor child(FindGame("Instruments/InstrumentXylophone"), kPhone);
  child.Open();
  child.Idle(1);
  ChoosePack(child, 1);
  child.Wait(0.5f);
  for (size_t key : {0, 1, 2}) {
    child.Tap(PlaceOf(Keys()[key]));
    child.Wait(0.15f);
  }
  child.Wait(0.1f);
  EXPECT_EQ(Sounding("fx_tx_"), 1);
  EXPECT_EQ(Sounding("fx_tx_banana"), 1);
  EXPECT_EQ(Sounding("fx_instruments_vibraphone"), 3);
}

TEST(Instruments, ListenersDanceWhileSomebodyPlaysAndCheerAfterASong) {
  Visitor child(FindGame("Instruments/InstrumentXylophone"), kPhone);
  child.Open();
  child.Idle(1);
  auto dancer = FindFirst<Listeners>()->GetInChildren<Puppet>();
  const Vec2 restingMallet = FindFirst<Mallet>()->Position();
  for (size_t notes : {1, 8}) {
    for (size_t key = 0; key < notes; ++key) child.Tap(PlaceOf(Keys()[key]));
    EXPECT_EQ(dancer->ClipName(), "dance");
    EXPECT_NE(Vec2(FindFirst<Mallet>()->Position()), restingMallet);
    child.Idle(2);
    EXPECT_NE(dancer->ClipName(), "dance");
    EXPECT_EQ(child.Heard("cheer_1"), notes == 8);
    EXPECT_LT((Vec2(FindFirst<Mallet>()->Position()) - restingMallet).Length(), 0.01f);
  }
}

TEST(Instruments, ABirdHopsFromKeyToKeyThroughItsSongAndTheNextInstrumentHasAnother) {
  Visitor child(FindGame("Instruments/InstrumentPiano"), kPhone);
  child.Open();
  child.Idle(2);
  auto bird = FindFirst<SongBird>();
  auto sitsOn = [&](size_t key) { return Distance(Vec2(bird->Position()), Vec2(Keys()[key]->Perch())) < 0.5f; };
  const std::string song = OnStage()->ActiveDataPack()->songs.front();
  EXPECT_TRUE(sitsOn(0));
  child.Tap(PlaceOf(Keys()[7]));
  EXPECT_TRUE(sitsOn(0)) << "it waits for its key";
  for (char note : song) {
    const size_t key = static_cast<size_t>(note - '1');
    EXPECT_TRUE(sitsOn(key));
    child.sounds.clear();
    child.Tap(PlaceOf(Keys()[key]));
    child.Wait(0.3f);
  }
  EXPECT_TRUE(child.Heard("cheer_1"));
  Next(child);
  child.Idle(1);
  EXPECT_TRUE(sitsOn(static_cast<size_t>(OnStage()->ActiveDataPack()->songs.at(1).front() - '1')));
}

TEST(Instruments, ComeOneAfterTheOtherOnATabletAndAHastySecondPressIsIgnored) {
  setenv("LUMO_INCHES", "10", 1);
  const char* pictures = std::getenv("LUMO_PICTURES");
  Visitor child(FindGame("Instruments/InstrumentDrums"), kTablet, pictures);
  child.Open();
  unsetenv("LUMO_INCHES");
  ASSERT_EQ(FindAll<InstrumentsPack>(true).size(), 1u);
  EXPECT_EQ(FindFirst<InstrumentsPack>()->Name(), "Tablet");
  for (std::string name : {"Flute", "Saxophone", "Piano", "Xylophone", "Drums"}) {
    child.Tap(FindObject("Next instrument"));
    Next(child);
    ASSERT_EQ(FindAll<InstrumentBase>().size(), 1u);
    EXPECT_EQ(OnStage()->Name(), name);
    auto place = FindObject("Place")->Get<SpriteRenderer>();
    EXPECT_TRUE(place->sprite == OnStage()->_place && place->color.a == 1);
    EXPECT_EQ(static_cast<bool>(FindObject("Mode")), name != "Piano");
    PlayEveryKey(child);
    if (pictures) child.SavePicture(pictures + ("/" + name + ".png"));
  }
  child.Leave();
}

TEST(Instruments, ASelectorThatIsMarkedAsChosenTakesNoTouch) {
  TestFolder folder;
  folder.WriteChanged("modules/instruments/templates/InstrumentsPackSelector.json",
                      {{R"("viewIdle": "Idle")", R"("button": ".", "viewIdle": "Idle")"}});
  Child child(folder.Quiet());
  ASSERT_TRUE(OpenAlone(child, "InstrumentPiano"));
  child.Idle(1);
  auto selector = FindObject("Selector B")->Get<DatapackSelectorButton>();
  selector->Activate();
  child.Tap(selector);
  EXPECT_EQ(OnStage()->ActiveDataPackIndex(), 0);
  selector->Deactivate();
  child.Tap(selector);
  EXPECT_EQ(OnStage()->ActiveDataPackIndex(), 1);
}

TEST(Instruments, OpenWithoutTheAppAfterTheirSplash) {
  Child child;
  child.LoadScene("InstrumentsSplash");
  child.Idle(0.5f);
  EXPECT_FALSE(OnStage());
  ASSERT_TRUE(child.IdleUntil([] { return static_cast<bool>(OnStage()); }, 3));
  EXPECT_FALSE(FindObject("Splash"));
  PlayEveryKey(child);
  EXPECT_TRUE(child.errors.empty());
}

TEST(Instruments, APanelIsStretchedWithTheViewAndTouchedAllOver) {
  Player player;
  player.LoadScene("StretchedPanel");
  const Vec2 size{Camera::Main()->View().width / 2, 3};
  EXPECT_EQ(FindFirst<SpriteRenderer>()->DrawnSize(), size);
  EXPECT_EQ(FindFirst<BoxCollider>()->size, size);
}

TEST(Instruments, APackThatFailsIsSilentKeepsItsSlotAndIsTriedAgain) {
  Child child;
  child.LoadScene("Stage");
  child.LoadScene("Instruments");
  auto piano = FindObject("Piano", true)->Get<InstrumentBase>();
  auto load = [&](const std::string& firstPack) {
    piano->_soundPackReferencesList[0] = firstPack;
    FindFirst<InstrumentsPack>()->StartRoutine(piano->LoadSoundPack());
    child.WaitUntil([&] { return piano->IsLoadFinished(); });
  };
  auto soundOf = [&](int pack) {
    piano->SelectDataPack(pack);
    auto sound = piano->_keyBaseComponentList[0]->Data().sound;
    return sound ? sound->name : "";
  };
  load("Missing");
  EXPECT_EQ(child.errors, std::vector<std::string>{"Failed to load sound pack"});
  EXPECT_EQ(soundOf(1), "fx_instruments_marimba_c4");
  EXPECT_EQ(soundOf(0), "");
  load("InstrumentsPianoNotes");
  EXPECT_EQ(soundOf(0), "fx_instruments_piano_c4");
}

}  // namespace
}  // namespace lumo::Instruments
