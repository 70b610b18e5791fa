#include <gmock/gmock.h>

#include <filesystem>

#include "app/startup/auto_module_starter.h"
#include "bench/visit.h"
#include "engine/draw/picture.h"
#include "engine/player/looking.h"
#include "framework/core/localization_manager.h"
#include "framework/moody_server.h"
#include "framework/reports.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/pop_up_message_info.h"
#include "modules/tales/fairy_tales_controller.h"
#include "modules/tales/network_assets_manager.h"
#include "play/child.h"

namespace lumo::Tales {

using namespace std::chrono_literals;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

static Ref<VideoPlayer> Film() { return FindFirst<VideoPlayer>(); }
static bool IsFinished() { return FindObject("Finished") != nullptr; }

static void Press(Child& child, const char* name) {
  child.Tap(FindObject(name));
  child.Step(3);
}

// From wherever the wild child left it: to the start, through every page, and on to the suggestions. On a tablet
// "Pause" comes where "Once more" was, and a second tap there at once is half of a double tap.
static void LeafThrough(Child& child) {
  while (!FindObject("Paused")) {
    Press(child, IsFinished() ? "Once more" : "Pause");
    child.Idle(Input::kDoubleTap);
  }
  Press(child, "From the start");
  for (int page = 0; page < 7 && FindObject("Next page"); ++page) {
    child.Idle(page % 3 ? 0.3f : 2);
    if (page % 3 == 0) child.Show();
    Press(child, "Next page");
  }
  Press(child, "Pause");
  child.Show();
  Press(child, "Go on");
  child.Tap(Vec2(FindObject("Progress")->transform->Position()) + Vec2{6.3f, 0});
  EXPECT_TRUE(child.IdleUntil(IsFinished, 5));
  child.Show();
}
HOW_TO_PLAY(FairyTalesController, {.play = LeafThrough})

// The server has the app's own films, and may be slow with them or break off.
class TalesTest : public testing::Test {
 protected:
  TalesTest() {
    server.Get("/(.*)", [this](auto& request, auto& answer) {
      auto file = files.find(request.matches[1]);
      if (file == files.end()) return void(answer.status = 404);
      const bool isLate = !request.ranges.empty() && request.ranges[0].first > 1'000'000;
      while (isLate && isStalled) std::this_thread::sleep_for(2ms);
      answer.set_content_provider(file->second.size(), "video/mp4", [this, file](size_t at, size_t most, auto& sink) {
        return at < breaksAt && sink.write(file->second.data() + at, std::min<size_t>(most, 16384));
      });
    });
    url = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1")) + "/";
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  ~TalesTest() override {
    isStalled = false;
    child = nullptr;
    server.stop();
    thread.join();
  }

  void Start(bool stepped = true) {
    AppOptions options = Player::Quiet();
    options.stepped = stepped;
    child = std::make_unique<Child>(options);
    for (auto& entry : GamesOfCatalogue())
      if (entry.Name() == "TaleTurnip") turnip = entry;
    KeepOnlyModule(turnip.module);
    ASSERT_TRUE(OpenGridLobby(*child));
    child->errors.clear();
    child->warnings.clear();
    files = {{"film", Assets::ReadFile("films/TaleTurnip.mp4")},
             {"voice", Assets::ReadFile("films/TaleTurnip.en.mp3")},
             {"thumb", Pixels::From(4, 2, std::vector<uint8_t>(32, 255)).ToPng()}};
    tales = {{"TaleTurnip", "Turnip", "", url + "voice", url + "film", {"0", "00:00:12.5", "0.00:00:30"}},
             {"Other", "Other", url + "thumb", url + "voice", url + "film?other", {}}};
  }
  void Serve() {
    auto catalogue = Assets::Find<ModuleConfig>("ModuleConfig");
    ASSERT_TRUE(catalogue->TryDeserializeJsonFromServer(R"({"modules": [{}], "fairyTales": [{}]})"));
    catalogue->fairyTales = tales;
    catalogue->SaveDataToMemory();
  }
  void Open() {
    ASSERT_TRUE(OpenFromLobby(*child, turnip));
    ASSERT_TRUE(PlaysBeyond(0.5));
  }
  bool PlaysBeyond(double seconds) {
    return child->WaitUntil([=] { return Film()->Time() > seconds && !Film()->IsWaiting(); });
  }
  void Tap(const char* name) { Press(*child, name); }
  void SlideTo(double seconds) {
    FindFirst<MiniGame_VideoPlayer>()->Trigger_Slider_OnPageSliderChanged(
        static_cast<float>(seconds / Film()->Length()));
    child->Step(2);
  }
  static Ref<Voice> Narration() {
    for (auto& voice : Audio::Playing())
      if (voice->IsPlaying() && (voice->Clip()->name == "narration" || voice->Clip()->name.ends_with("/voice")))
        return voice;
    return nullptr;
  }
  static void ExpectBothAt(double seconds) {
    EXPECT_NEAR(Film()->Time(), seconds, 0.3);
    ASSERT_TRUE(Narration());
    EXPECT_NEAR(Narration()->Time(), Film()->Time(), 0.1);
  }

  httplib::Server server;
  std::thread thread;
  std::string url;
  std::map<std::string, std::string> files;
  std::atomic<bool> isStalled = false;
  std::atomic<size_t> breaksAt = SIZE_MAX;
  std::unique_ptr<Child> child;
  CatalogueEntry turnip;
  std::vector<FairyTaleCustomData> tales;
};

TEST(TalesScene, OpenedAloneShowsItsShelfAndPlaysATale) {
  Child child{WithDrawing()};
  child.drawsEveryFrame = true;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("FairyTales"));
  PlayModuleAlone();
  child.Wait(1);
  const Ref<ModuleGameGridIcon> tale = FindFirst<ModuleGameGridIcon>();
  const Vec2 place(tale->Position());
  const Color picture = SeenAt(place);
  tale->transform->SetLocalScale(0);
  child.Step();
  EXPECT_NE(SeenAt(place), picture) << "it lay behind the theatre";
  tale->transform->SetLocalScale(1);
  child.Tap(tale);
  EXPECT_TRUE(child.WaitUntil([] { return Film() && Film()->Time() > 0.5; }));
}

TEST_F(TalesTest, PagesTurnAndTheVoiceGoesAlong) {
  Start();
  Serve();
  Reports reports;
  Open();
  const std::tuple<double, const char*, double> turns[] = {{20, "Previous page", 12.5},
                                                           {13, "Previous page", 0},
                                                           {5, "Previous page", 0},
                                                           {20, "Next page", 30},
                                                           {31, "Next page", 31}};
  for (auto [from, button, to] : turns) {
    SCOPED_TRACE(std::to_string(from) + " " + button);
    SlideTo(from);
    ExpectBothAt(from);
    Tap(button);
    ExpectBothAt(to);
  }
  Tap("Pause");
  child->Idle(3);
  EXPECT_FALSE(Narration());
  Tap("Page buttons");
  Tap("Go on");
  ExpectBothAt(31.2);
  EXPECT_FALSE(FindObject("Next page"));

  FindFirst<MiniGame_VideoPlayer>()->DebugSkipVideo();
  ASSERT_TRUE(child->WaitUntil(IsFinished));
  auto boxes = FindAll<MiniGame_VideoPlayerSuggestionBox>();
  ASSERT_EQ(boxes.size(), 1u);
  EXPECT_EQ(boxes[0]->Image_Thumbnail->sprite->texture->width, 4);
  child->Step(2);
  child->Tap(boxes[0]);
  ASSERT_TRUE(child->WaitUntil([] { return !IsFinished() && Film()->Time() > 1; }));
  ExpectBothAt(1);

  TakeWayOut(*child);
  ASSERT_TRUE(child->WaitUntil(IsInGridLobby));
  EXPECT_TRUE(child->Heard("fx_tx_bye_bye"));
  EXPECT_THAT(reports.lines,
              Contains(HasSubstr("pause_count=1 back_count=3 next_count=1 watch_history=Turnip;Other settings=1")));
  EXPECT_THAT(child->errors, IsEmpty());
}

TEST_F(TalesTest, TheVoiceOrTheFilmIsHeardAndNeitherWhenSoundIsOff) {
  Start();
  Device::PretendOffline(true);
  Open();
  for (float voice : {0.f, 1.f}) {
    for (auto* button : {"Pause", "Narrator", "Go on"}) Tap(button);
    EXPECT_EQ(Narration()->Volume(), voice);
    EXPECT_EQ(Film()->volume, 1 - voice);
  }
  ManagerSounds::SetSoundsOn(false);
  child->Step();
  EXPECT_EQ(Narration()->Volume() + Film()->volume, 0);
}

TEST_F(TalesTest, PausedAtItsEndItBeginsAnewWithItsVoice) {
  Start();
  Open();
  FindFirst<MiniGame_VideoPlayer>()->Trigger_Slider_OnPageSliderChanged(1);
  FindFirst<MiniGame_VideoPlayer>()->Trigger_ButtonClick_PauseGame(true);
  Tap("Go on");
  child->Wait(2);
  ExpectBothAt(2);
}

TEST_F(TalesTest, ThePageButtonsFadeThoughAThumbHoldsTheTablet) {
  Start();
  Open();
  child->Press({-9.5f, 0});
  child->Idle(8);
  EXPECT_LT(FindObject("Pages")->Get<CanvasGroup>()->alpha, 0.3f);
}

TEST_F(TalesTest, EveryTaleIsReadInEveryLanguage) {
  Start();
  for (auto& tale : Assets::Find<BuiltInModuleConfig>("BuiltInTales")->fairyTales) {
    std::set<std::string> readings;
    auto languages = LocalizationManagerConfig::DefaultInstance()->LanguageIdentifierList();
    for (auto& language : languages)
      readings.insert(Assets::ReadFile("films/" + tale.id + "." + language->UniversalLanguageID() + ".mp3"));
    EXPECT_EQ(readings.size(), languages.size());
  }
}

class TalesThatFail : public TalesTest, public testing::WithParamInterface<std::string> {};
INSTANTIATE_TEST_SUITE_P(Films, TalesThatFail,
                         testing::Values("Missing", "Garbled", "CutOff", "LocalFile", "FileAddress", "Offline"),
                         [](auto& info) { return info.param; });

TEST_P(TalesThatFail, EndWithAMessage) {
  Start();
  const std::string fault = GetParam(), ownFilm = Assets::FullPath("films/TaleTurnip.mp4");
  if (fault == "Missing" || fault == "Offline") files.erase("film");
  if (fault == "Garbled") std::ranges::reverse(files["film"]);
  if (fault == "CutOff") breaksAt = 400'000;
  if (fault == "LocalFile") tales[0].video = ownFilm;
  if (fault == "FileAddress") tales[0].video = "file://" + ownFilm;
  Device::PretendOffline(fault == "Offline");
  Serve();
  ASSERT_TRUE(OpenFromLobby(*child, turnip));
  ASSERT_TRUE(child->IdleUntil([] { return !FindFirst<FairyTalesController>(true); }, 80));
  child->Idle(1);
  ASSERT_TRUE(FindFirst<ErrorMessagePanel>());
  EXPECT_EQ(FindFirst<ErrorMessagePanel>()->messageInfoType(),
            fault == "Offline" ? MessageInfoType::NoInternet : MessageInfoType::SomethingWentWrong);
  EXPECT_FALSE(child->Heard("fx_tx_bye_bye"));
  EXPECT_FALSE(Narration());
  EXPECT_TRUE(IsInGridLobby());

  Assets::Find<ModuleConfig>("ModuleConfig")->LoadDataFromMemory();  // as when the server has gone
  FindFirst<PopUp_MessageInfo>()->Trigger_ButtonClick_Close();
  child->Idle(1);
  Open();  // the app's own film
}

TEST_F(TalesTest, TheVoiceWaitsForASlowFilm) {
  Start(false);
  Serve();
  isStalled = true;
  Open();
  SlideTo(90);
  child->Wait(2);
  EXPECT_TRUE(Film()->IsWaiting());
  EXPECT_FALSE(Narration());
  isStalled = false;
  ASSERT_TRUE(PlaysBeyond(90.2));
  ExpectBothAt(90.2);
}

TEST_F(TalesTest, WithoutItsVoiceTheFilmPlaysOn) {
  Start();
  tales[0].audio = "films/TaleTurnip.en.mp3";  // a server may not name our files
  tales[1].thumb = url + "gone";
  Serve();
  Open();
  Tap("Next page");
  EXPECT_LT(Film()->Time(), 2);
  EXPECT_FALSE(Narration());
  EXPECT_FALSE(child->errors.empty());
  EXPECT_THAT(child->warnings, ElementsAre("the server answers 404", "No audio clip loaded"));
}

TEST_F(TalesTest, WhatTheServerDoesNotListIsPlayedFromTheApp) {
  Start();
  tales[0].id = "Unknown";
  Serve();
  Open();
  EXPECT_THAT(FindFirst<MiniGame_VideoPlayer>()->_moduleConfig->Name(), "BuiltInTales");
}

TEST_F(TalesTest, WithoutItsTaleTheLobbyGoesOn) {
  Start();
  Assets::Find<BuiltInModuleConfig>("BuiltInTales")->fairyTales.clear();
  tales[0].id = "Unknown";
  Serve();
  EXPECT_FALSE(OpenFromLobby(*child, turnip));
  EXPECT_THAT(child->errors, ElementsAre("No fairy tale data found for TaleTurnip"));
  EXPECT_FALSE(FindFirst<FairyTalesController>(true));
  tales[0].id = "TaleTurnip";
  Serve();
  Open();
}

TEST(TalePictureCache, KeepsWhatIsUsedAndMendsWhatIsBroken) {
  using LumoTV::NetworkAssetsManager;
  MoodyServer server;
  server.pages["/a"].text = Pixels::From(4, 2, std::vector<uint8_t>(32, 255)).ToPng();
  Child child;
  auto fetch = [&](const char* path) {
    int width = 0;
    NetworkAssetsManager::GetTexture2D(server.Url(path), [&](Ref<Texture> texture) { width = texture->width; });
    child.Wait(0.2f);
    return width;
  };
  EXPECT_EQ(fetch("/a"), 4);
  const std::string file = "LumoTV/" + Files::List("LumoTV").at(0);
  auto comeBackAfter = [&](int days) {
    const auto onDisk = std::filesystem::path(Files::DataFolder()) / file;
    last_write_time(onDisk, last_write_time(onDisk) - days * 24h);
    Destroy(Ref<SceneObject>(NetworkAssetsManager::Instance->object));
    return fetch("/a");
  };
  EXPECT_EQ(comeBackAfter(6), 4);
  EXPECT_EQ(comeBackAfter(6), 4);
  EXPECT_EQ(server.requests.size(), 1u);
  EXPECT_EQ(comeBackAfter(8), 4);
  EXPECT_EQ(server.requests.size(), 2u);

  Files::Write(file, "no picture");
  EXPECT_EQ(fetch("/a"), 4);
  EXPECT_EQ(fetch("/a"), 4);
  EXPECT_EQ(server.requests.size(), 3u);
  EXPECT_EQ(fetch("/gone"), 0);
  EXPECT_EQ(Files::List("LumoTV").size(), 1u);
}

}  // namespace lumo::Tales
