#include <gtest/gtest.h>

#include "app/grid_lobby/grid_lobby_controller.h"
#include "app/sea_lobby/sea_lobby.h"
#include "framework/ui/audio/audio_manager.h"
#include "framework/ui/audio/item_audio_source.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/popups/pop_up_message_info.h"
#include "minigames/care/socks_game.h"
#include "minigames/dragplace/box_colors.h"
#include "minigames/dragplace/magic_box.h"
#include "minigames/dragplace/numbers_game.h"
#include "minigames/story/fridge_game.h"
#include "play/child.h"
#include "play/heap.h"
#include "test_catalogue.h"

// Plays the app from its start: the sea, the grid lobby, games and back.

namespace lumo {

struct ScreenSize {
  const char* name;
  int width, height;
};
static AppOptions On(const ScreenSize& screen) {
  AppOptions options = Player::Quiet();
  options.width = screen.width;
  options.height = screen.height;
  return options;
}

class LobbyTest : public testing::TestWithParam<ScreenSize> {
 protected:
  explicit LobbyTest(ScreenSize screen = {"", 1280, 720}) : player(On(screen)) {
    UseTestCatalogue();
    DeclineTheInvitation();
    EXPECT_TRUE(player.LoadScene("Main"));
    EXPECT_TRUE(player.WaitUntil([] { return IsOpen<SeaLobby>(); }, 40));
    player.Wait(3);  // the strip sweeps by
  }

  // It shows, and nothing covers it.
  template <class T>
  static bool IsOpen() {
    Ref<T> lobby = FindFirst<T>(true);
    return lobby && lobby->IsActivated() && !IsLoading();
  }
  static bool IsLoading() {
    Ref<Loader> loader = FindFirst<Loader>(true);
    return loader && loader->GetInChildren<Image>();
  }
  static bool IsPlaying() { return FindFirst<MiniGameBase>() && FindFirst<AbstractExitButton>() && !IsLoading(); }

  static std::string GameScene() {
    Ref<MiniGameBase> game = FindFirst<MiniGameBase>();
    return game ? game->object->scene()->name : "no game";
  }

  bool OpenModule(const std::string& name) {
    Ref<ScrollMainLobby> strip = FindFirst<ScrollMainLobby>();
    for (auto& icon : FindAll<LobbyIcon>()) {
      if (icon->ModuleIdentifier()->ModuleData()->ModuleName() != name) continue;
      float x = icon->centerPosition().x, edge = Camera::Main()->View().Max().x - 2;
      strip->SetPosition(Vec2(strip->content()->Position()) + Vec2{std::clamp(x, -edge, edge) - x, 0});
      player.Tap(Vec2(icon->centerPosition()));
    }
    return player.WaitUntil([] { return IsOpen<GridLobbyController>(); }, 5);
  }
  static Ref<ModuleGameGridIcon> TileOf(const std::string& game) {
    for (auto& tile : FindAll<ModuleGameGridIcon>())
      if (std::abs(tile->Position().x) < 7 && tile->ModuleGameViewData()->ModuleGameData()->DisplayName() == game)
        return tile;
    return nullptr;
  }
  bool OpenGame(const std::string& name) {
    player.Wait(0.5f);  // the tiles pop in
    player.Tap(TileOf(name));
    return player.WaitUntil(IsPlaying, 10);
  }
  bool WinGame() {
    std::erase(player.sounds, "fx_children_chear2");
    for (double end = Time::Now() + 600; Time::Now() < end && !player.Heard("fx_children_chear2");)
      player.MoveHelpfully();
    return player.Heard("fx_children_chear2");
  }
  void LeaveGame() {
    player.Tap(FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>());
    EXPECT_TRUE(player.WaitUntil([] { return IsOpen<GridLobbyController>(); }, 10));
  }
  static std::vector<std::string> Loops() {
    std::vector<std::string> names;
    for (auto& voice : Audio::Playing())
      if (voice->IsLooping()) names.push_back(voice->Clip()->name);
    return names;
  }
  void TapHome() { player.Tap(FindObject("Home")->Get<ButtonScale>()); }
  void ExpectNoErrors() { EXPECT_TRUE(player.errors.empty()) << player.errors[0]; }

  template <class T>
  static T& FieldOf(const Ref<Object>& owner, const char* name) {
    const TypeInfo* type = TypeInfo::Of(*owner);
    return *static_cast<T*>(type->FindField(name)->address(type->fromObject(&*owner)));
  }

  Child player;
};

class LobbyOnScreens : public LobbyTest {
 protected:
  LobbyOnScreens() : LobbyTest(GetParam()) {}
};

TEST_P(LobbyOnScreens, AChildWinsTenGamesInARow) {
  for (const char* first : {"MagicBox", "SumGame"}) {
    ASSERT_TRUE(OpenModule("Helpers"));
    ASSERT_TRUE(OpenGame(first));
    std::set<std::string> played;
    for (int i = 0; i < 5; ++i) {
      ASSERT_TRUE(player.WaitUntil(IsPlaying, 20)) << "game " << i + 1;
      played.insert(GameScene());
      EXPECT_LE(Loops().size(), 1u) << "only its own music plays in " << GameScene();
      ASSERT_TRUE(WinGame()) << GameScene();
      player.Wait(2);
    }
    EXPECT_EQ(played.size(), 5u);
    EXPECT_TRUE(player.WaitUntil([] { return IsOpen<GridLobbyController>(); }, 20));
    EXPECT_THAT(Loops(), testing::ElementsAre("music_clouds"));
    TapHome();
    EXPECT_TRUE(player.WaitUntil([] { return IsOpen<SeaLobby>(); }, 3));
  }
  ExpectNoErrors();
}

INSTANTIATE_TEST_SUITE_P(Screens, LobbyOnScreens,
                         testing::Values(ScreenSize{"Phone", 1600, 720}, ScreenSize{"Tablet", 1024, 768}),
                         [](const auto& screen) { return std::string(screen.param.name); });

// A desktop's window is dragged wide and narrow while the lobbies are open.
TEST_F(LobbyTest, TheLobbiesFollowAWindowThatChangesItsShape) {
  auto isCovered = [](const char* what) {
    const Rect sky = FindObject(what)->Get<Renderer>()->WorldBounds(), view = Camera::Main()->View();
    return sky.x <= view.x && sky.Max().x >= view.Max().x;
  };
  auto canReachBothEnds = [this] {
    Ref<ScrollMainLobby> strip = FindFirst<ScrollMainLobby>();
    const std::vector<Ref<LobbyIcon>> icons = FindAll<LobbyIcon>();
    for (auto [icon, way] : {std::pair{icons.front(), 200.0f}, std::pair{icons.back(), -200.0f}}) {
      strip->SetPosition(Vec2(strip->content()->Position()) + Vec2{way, 0});
      player.Wait(3);  // it springs back
      const Rect view = Camera::Main()->View();
      EXPECT_GT(icon->centerPosition().x, view.x + 1);
      EXPECT_LT(icon->centerPosition().x, view.Max().x - 1);
    }
  };
  for (int width : {960, 1600, 1280, 960}) {
    Screen::SetSize(width, 720);
    player.Wait(0.1f);
    EXPECT_TRUE(isCovered("Sky")) << width;
    canReachBothEnds();
  }
  ASSERT_TRUE(OpenModule("Helpers"));
  player.Wait(1);
  const Ref<ModuleGameGridIcon> tile = TileOf("MagicBox");
  for (int width : {960, 1600, 1280}) {
    Screen::SetSize(width, 720);
    player.Wait(0.5f);
    EXPECT_NEAR(tile->GetInParents<ModuleGridPanel>()->Position().x, 0, 1)
        << width << ": the module in front stays there";
    EXPECT_EQ(TileOf("MagicBox"), tile) << width;
  }
  ASSERT_TRUE(OpenGame("MagicBox"));
  ExpectNoErrors();
}

TEST_F(LobbyTest, WhatCouldNotBeSavedIsToldOnceAndNeverOverAGame) {
  const std::string told = Texts::Get("TEXT_NOT_SAVED_INFO");
  auto isTold = [&] { return std::ranges::any_of(FindAll<Label>(), [&](auto& label) { return label->text == told; }); };
  ASSERT_TRUE(OpenModule("Helpers"));
  ASSERT_TRUE(OpenGame("MagicBox"));
  Files::ReportLoss();
  player.Wait(3);
  EXPECT_FALSE(isTold());
  LeaveGame();
  player.Wait(1);
  EXPECT_TRUE(isTold());
  player.Tap(FindFirst<PopUp_MessageInfo>()->GetInChildren<ErrorMessagePanel>()->transform->Find("Submit"));
  player.Wait(1);
  Files::ReportLoss();
  player.Wait(5);
  EXPECT_FALSE(isTold());
}

TEST_F(LobbyTest, StandsAWildChildForAnHourAndNothingIsLeftOfTheGames) {
  AudioManager::Instance();  // else the first pop-up that a wild child opens would bring it
  size_t objects = 0, tweens = 0, bytes = 0;
  for (int visit = 0; visit < 4; ++visit) {
    player.PlayWildly(visit ? 1200 : 30, static_cast<uint64_t>(visit) + 1);
    player.Wait(25);
    if (FindFirst<MiniGameBase>()) LeaveGame();
    if (IsOpen<GridLobbyController>()) TapHome();
    ASSERT_TRUE(player.WaitUntil([] { return IsOpen<SeaLobby>(); }, 5));
    ASSERT_TRUE(OpenModule("Numbers"));
    ASSERT_TRUE(OpenGame(visit % 2 ? "SumGame" : "FridgeGame"));
    LeaveGame();
    player.Wait(3);
    size_t voices = FindAll<ItemAudioSource>(true).size();  // as many as ever sounded at once
    size_t popUps = FindFirst<PopupManager>()->GetAllInChildren<Transform>(true).size();  // all that were ever opened
    size_t objectsNow = FindAll<Transform>(true).size() - voices - popUps;
    size_t tweensNow = static_cast<size_t>(Tween::RunningCount());
    player.sounds.clear();
    player.infos.clear();
    size_t bytesNow = HeapBytes();
    if (visit > 1) EXPECT_LT(bytesNow, bytes + 200'000);  // now and then something is heard or seen for the first time
    EXPECT_EQ(Scenes::Loaded().size(), 2u);
    if (visit) EXPECT_LE(objectsNow, objects);
    if (visit) EXPECT_LE(tweensNow, tweens);
    objects = objectsNow;
    bytes = bytesNow;
    tweens = tweensNow;
  }
  ExpectNoErrors();
}

TEST_F(LobbyTest, TheCarouselRestsWhereItWasHoweverOftenItIsLeft) {
  std::vector<float> places;
  for (int visit = 0; visit < 4; ++visit) {
    ASSERT_TRUE(OpenModule("Numbers"));
    TapHome();
    ASSERT_TRUE(player.WaitUntil([] { return IsOpen<SeaLobby>(); }, 5));
    places.push_back(FindFirst<CarouselScroll>(true)->Content()->Position().x);
  }
  EXPECT_THAT(places, testing::Each(testing::FloatNear(places[0], 0.01f)));
}

TEST_F(LobbyTest, ThePageStaysWhenTheAppComesBack) {
  ASSERT_TRUE(OpenModule("Numbers"));
  for (int turned = 0; turned < 6; ++turned) {
    player.Drag(Vec2{5, -5.8f}, Vec2{-5, -5.8f});
    player.Wait(1);
  }
  const Ref<CarouselScroll> carousel = FindFirst<CarouselScroll>();
  const Ref<ScrollElement> page = carousel->ElementInFront();
  const float place = page->position().x;
  App::SetPaused(true);
  App::SetPaused(false);
  for (int i = 0; i < 10; ++i) {
    player.Wait(0.1f);
    EXPECT_NEAR(page->position().x, place, 0.01f);
  }
  EXPECT_EQ(carousel->ElementInFront(), page);
}

TEST_F(LobbyTest, HomeIsTappedWhileTheSeaStillUnloads) {
  for (int frames : {0, 1, 2, 3, 5, 10}) {
    for (auto& icon : FindAll<LobbyIcon>())
      if (std::abs(icon->centerPosition().x) < 6) player.Tap(Vec2(icon->centerPosition()));
    ASSERT_TRUE(player.WaitUntil(
        [] { return FindFirst<GridLobbyController>() && FindFirst<GridLobbyController>()->IsActivated(); }, 5));
    player.Step(frames);
    for (int i = 0; i < 5 && FindObject("Home"); ++i) TapHome();
    ASSERT_TRUE(player.WaitUntil([] { return IsOpen<SeaLobby>(); }, 3)) << "after " << frames;
    EXPECT_EQ(FindAll<SeaLobby>(true).size(), 1u);
    player.Wait(1);
  }
  ExpectNoErrors();
}

TEST_F(LobbyTest, WaysOutStandBesideThePhonesCamera) {
  constexpr float cutOff = 100;  // pixels
  Screen::SetSafeArea({cutOff, 0, Screen::Size().x - cutOff, Screen::Size().y});
  auto leftEdge = [&](const Ref<ButtonScale>& button) {
    player.Wait(0.5f);
    return Camera::Main()->WorldToScreen(RectOf(*button)->WorldRect().Min()).x;
  };
  EXPECT_GE(leftEdge(FindObject("SettingsButton")->Get<ButtonScale>()), cutOff);
  ASSERT_TRUE(OpenModule("Colours"));
  EXPECT_GE(leftEdge(FindObject("Home")->Get<ButtonScale>()), cutOff);
  ASSERT_TRUE(OpenGame("BoxColors"));
  EXPECT_GE(leftEdge(FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>()), cutOff);
  ExpectNoErrors();
}

TEST_F(LobbyTest, ATileShowsTheHeaderOfItsGame) {
  ASSERT_TRUE(OpenModule("Colours"));
  player.Wait(0.5f);
  Ref<ModuleGameGridIcon> tile = TileOf("BoxColors");
  EXPECT_FALSE(tile->GetInChildren<Label>());
  tile->ModuleGameViewData()->SetHasLobbyHeader(true);
  tile->ModuleGameViewData()->SetLobbyHeaderText("TEXT_LOADING");
  tile->UpdateTextHeader();
  ASSERT_TRUE(tile->GetInChildren<Label>());
  EXPECT_EQ(tile->GetInChildren<Label>()->text, Texts::Get("TEXT_LOADING"));
  ExpectNoErrors();
}

TEST_F(LobbyTest, TheFirstWordIsLeftToAGameThatSaysItsName) {
  ASSERT_TRUE(OpenModule("Colours"));
  for (std::string game : {"SocksGame", "MagicBox"}) {
    player.sounds.clear();
    ASSERT_TRUE(OpenGame(game));
    player.Wait(0.5f);
    EXPECT_EQ(player.Heard("fx_tx_good_one"), game == "SocksGame") << game;
    LeaveGame();
  }
  ExpectNoErrors();
}

TEST_F(LobbyTest, WhoTapsAGameOfTheNextPageIsNotToldThisPagesName) {
  ASSERT_TRUE(OpenModule("Colours"));
  player.Wait(3);
  player.sounds.clear();
  const float edge = Camera::Main()->View().Max().x;
  auto panelOf = [](auto& tile) { return tile->template GetInParents<ModuleGridPanelBase>(); };
  auto tiles = FindAll<ModuleGameGridIcon>();
  std::erase_if(tiles, [&](auto& tile) {
    return panelOf(tile)->ScrollElement() == FindFirst<GridLobby>()->Carousel()->ElementInFront() ||
           std::abs(tile->Position().x) > edge;
  });
  ASSERT_FALSE(tiles.empty());
  auto& scene = FieldOf<SceneReference>(panelOf(tiles.front())->ModuleIdentifier()->ModuleData(), "_sharedScene");
  const SceneReference real = std::exchange(scene, SceneReference("NoSuchScene"));  // so that the lobby stays a while
  player.Tap(tiles.front());
  player.Wait(2);
  scene = real;
  EXPECT_TRUE(player.Heard("fx_cartoonsuccess1")) << "it was opened";
  EXPECT_FALSE(player.Heard("fx_tx_lobby_colours"));
}

TEST_F(LobbyTest, APageSaysItsNameWhenTheChildComesToIt) {
  auto isSaid = [this](const char* page) {
    player.Wait(2);
    bool said = player.Heard(std::string("fx_tx_lobby_") + page);
    player.sounds.clear();
    return said;
  };
  ASSERT_TRUE(OpenModule("Colours"));
  EXPECT_TRUE(isSaid("colours"));
  player.Wait(20);
  EXPECT_FALSE(isSaid("colours")) << "nobody nags";
  ASSERT_TRUE(OpenGame("SocksGame"));
  LeaveGame();
  EXPECT_FALSE(isSaid("colours")) << "the child knows this page";
  player.Tap(FindObject("Description"));
  EXPECT_TRUE(isSaid("colours"));

  constexpr int thumb = 1;
  player.Press(Vec2{-13, 7.3f}, thumb);          // it rests on the screen
  player.Drag(Vec2{4, -5.8f}, Vec2{-4, -5.8f});  // on the name's card
  player.Wait(2);
  player.Release(thumb);
  EXPECT_FALSE(player.Heard("fx_tx_lobby_colours"));
  EXPECT_EQ(std::ranges::count_if(player.sounds, [](auto& sound) { return sound.starts_with("fx_tx_lobby_"); }), 1);
  TapHome();
  ASSERT_TRUE(player.WaitUntil([] { return IsOpen<SeaLobby>(); }, 5));
  player.sounds.clear();
  ASSERT_TRUE(OpenModule("Colours"));
  EXPECT_TRUE(isSaid("colours"));
  ExpectNoErrors();
}

TEST_F(LobbyTest, WhatCannotStartLeavesTheLobbyUsable) {
  ASSERT_TRUE(OpenModule("Colours"));
  player.Wait(0.5f);
  Ref<ModuleData> module = Assets::Find<ModuleData>("TestColours");

  player.Tap(TileOf("Painting"));
  EXPECT_TRUE(player.Heard("fx_wrong7")) << "it is still to come";

  auto& scene = FieldOf<SceneReference>(module, "_sharedScene");
  scene = SceneReference("NoSuchScene");
  player.Tap(TileOf("BoxColors"));
  player.Wait(1);
  EXPECT_FALSE(player.errors.empty()) << "that it could not be loaded";
  player.errors.clear();
  scene = SceneReference("TwoPlayers");  // which has no such game
  player.Tap(TileOf("BoxColors"));
  player.Wait(2);
  EXPECT_TRUE(IsOpen<GridLobbyController>());
  player.errors.clear();
  scene = SceneReference("MiniGames");

  FieldOf<std::vector<Ref<ModuleData>>>(FindFirst<NoInternetValidator>(), "_moduleDataList").push_back(module);
  Device::PretendOffline(true);
  player.Tap(TileOf("BoxColors"));
  player.Wait(0.5f);
  EXPECT_FALSE(FindFirst<GameControllerBase>());
  EXPECT_TRUE(FindFirst<PopUp_MessageInfo>()) << "tells why";
  Device::PretendOffline(false);
  FindFirst<PopUp_MessageInfo>()->Trigger_ButtonClick_Close();

  auto& seaScene = FieldOf<SceneReference>(Assets::Find<SceneIdentifierData>("SeaLobbyScene"), "_sceneReference");
  seaScene = SceneReference("NoSuchSea");
  TapHome();
  player.Wait(1);
  EXPECT_TRUE(IsOpen<GridLobbyController>());
  seaScene = SceneReference("SeaLobby");
  player.errors.clear();

  player.sounds.clear();
  player.Press(TileOf("BoxColors")->Position(), 0);
  player.Press(TileOf("SocksGame")->Position(), 1);
  player.Release(0);
  player.Release(1);
  EXPECT_TRUE(player.WaitUntil(IsPlaying, 10));
  EXPECT_EQ(GameScene(), "BoxColors") << "the first of two taps counts";
  EXPECT_EQ(std::ranges::count(player.sounds, "fx_tx_good_one"), 1);
  ExpectNoErrors();
}

}  // namespace lumo
