#include <gtest/gtest.h>

#include "account/settings/settings_pop_up.h"
#include "app/grid_lobby/grid_lobby_controller.h"
#include "app/sea_lobby/sea_lobby.h"
#include "app/startup/app_controller.h"
#include "engine/player/player.h"
#include "framework/core/remote/remote_config_manager.h"
#include "test_catalogue.h"

// The app's start up to the sea, and a child that plays with the strip of icons there.

namespace lumo {

class SeaLobbyTest : public testing::Test {
 protected:
  SeaLobbyTest() {
    UseTestCatalogue();
    DeclineTheInvitation();
  }

  template <class T>
  static bool Shows() {
    Ref<SceneBase> current = SceneController::CurrentScene();
    return current && current.As<T>() && current->IsActivated();
  }
  void StartApp() {
    ASSERT_TRUE(player.LoadScene("Main"));
    ASSERT_TRUE(player.WaitUntil([] { return Shows<SeaLobby>(); }));
    player.Wait(2);  // the strip has swept by
    strip = FindFirst<ScrollMainLobby>()->content();
  }
  static Ref<LobbyIcon> Icon(size_t index) { return FindAll<LobbyIcon>().at(index); }
  float X() const { return strip->Position().x; }
  float WhereItRests() {
    player.Wait(3);
    float x = X();
    player.Wait(0.5f);
    EXPECT_EQ(X(), x);
    return x;
  }
  static void SetGridLobby(const char* scene) {
    Ref<SeaLobby> sea = FindFirst<SeaLobby>();
    void* field = TypeInfo::Find("SeaLobby")->FindField("_gridLobbyType")->address(&*sea);
    *static_cast<Ref<SceneIdentifierData>*>(field) = Assets::Find<SceneIdentifierData>(scene);
  }
  long Count(const std::string& sound) const { return std::ranges::count(player.sounds, sound); }

  Player player;
  Ref<Transform> strip;
};

TEST_F(SeaLobbyTest, TheAppOpensTheSeaAfterItsSplash) {
  ASSERT_TRUE(player.LoadScene("Main"));
  ASSERT_TRUE(player.WaitUntil([] { return Shows<SplashLobby>(); }, 1));
  player.Wait(1);
  EXPECT_EQ(Preferences::GetString("saved_map_name"), "") << "no lobby was chosen yet";
  EXPECT_TRUE(RemoteConfigManager::IsLoadFinished());
  EXPECT_FALSE(Scenes::IsLoaded("SeaLobby")) << "the splash is still on";
  EXPECT_TRUE(player.Heard("music_clouds"));

  ASSERT_TRUE(player.WaitUntil([] { return Shows<SeaLobby>(); }, 3));
  player.Wait(0.5f);
  EXPECT_FALSE(Scenes::IsLoaded("Splash"));
  EXPECT_EQ(std::ranges::count_if(FindAll<Camera>(), [](auto& camera) { return !camera->target; }), 1);
  EXPECT_EQ(FindAll<EventSystem>().size(), 1u);
  EXPECT_TRUE(player.Heard("fx_tx_welcome"));
  EXPECT_THAT(player.warnings, testing::IsEmpty()) << "no server is set, so none fails";
  EXPECT_THAT(player.errors, testing::IsEmpty());
}

TEST_F(SeaLobbyTest, AFirstLobbyThatCannotBeLoadedIsToldAndTriedAgainOnRequest) {
  Ref<SceneIdentifierData> sea = Assets::Find<SceneIdentifierData>("SeaLobbyScene");
  auto& scene = *static_cast<SceneReference*>(TypeInfo::Of(*sea)->FindField("_sceneReference")->address(&*sea));
  scene = SceneReference("NoSuchSea");
  ASSERT_TRUE(player.LoadScene("Main"));
  player.Wait(30);
  EXPECT_EQ(std::ranges::count(player.errors, "Failed To Load Scene named: NoSuchSea"), 1);
  scene = SceneReference("SeaLobby");
  ASSERT_TRUE(FindObject("Submit"));
  player.Tap(FindObject("Submit"));
  EXPECT_TRUE(player.WaitUntil([] { return Shows<SeaLobby>(); }, 3));
}

TEST_F(SeaLobbyTest, TheAppGoesOnWithoutRemoteValues) {
  Ref<SceneObject> silent = SceneObject::Create("A service that never answers");
  silent->SetActive(false);
  silent->Add<RemoteConfigManager>();
  RemoteConfigManager::Instance();
  ASSERT_TRUE(player.LoadScene("Main"));
  EXPECT_FALSE(player.WaitUntil([] { return Shows<SeaLobby>(); }, 19.5f));
  EXPECT_TRUE(player.WaitUntil([] { return Shows<SeaLobby>(); }, 1.5f));
  EXPECT_EQ(std::ranges::count(player.warnings, "Remote Config is not loaded"), 1);
}

TEST_F(SeaLobbyTest, TheStripGlidesAsFarOnAFasterMonitor) {
  StartApp();
  auto glide = [this](float direction, int frames) {
    const float start = WhereItRests();
    player.Press({0, 0});
    for (float way = 0; way <= 2; way += 0.5f) player.MoveTo({direction * way, 0});
    player.Release();
    for (int i = 0; i < frames; ++i) player.Running().Step(0.5 / frames);
    return std::abs(X() - start);
  };
  const float usual = glide(-1, 30);
  EXPECT_GT(usual, 3) << "it was dragged by two";
  EXPECT_NEAR(glide(1, 45), usual, 0.1f);
}

TEST_F(SeaLobbyTest, AThumbThatHasSlidOnTheStripAndRestsKeepsNobodyFromMovingIt) {
  StartApp();
  player.Press({-12, 0}, 1);
  for (float x : {-12.5f, -13.0f, -13.5f}) player.MoveTo({x, 0}, 1);
  const float held = WhereItRests();
  player.Drag({5, 0}, {0, 0});
  EXPECT_LT(X(), held - 3);
}

TEST_F(SeaLobbyTest, TheStripFollowsStretchesAndSpringsBack) {
  StartApp();
  float first = WhereItRests();

  player.Press({0, 0});
  for (float x = 0; x <= 10; x += 0.5f) player.MoveTo({x, 0}), player.Step();
  float stretched = X() - first;
  EXPECT_GT(stretched, 2);
  EXPECT_LT(stretched, 8) << "beyond its end it follows less and less";
  player.Press({0, -5}, 1);
  player.MoveTo({-10, -5}, 1);
  player.Step(3);
  EXPECT_NEAR(X() - first, stretched, 0.01f) << "it listens to one finger";
  player.Release(1);
  player.Step(2);
  player.Release();
  float leftEnd = WhereItRests();

  player.Drag({12, 0}, {4, 0}, 0.15f);
  float released = X();
  EXPECT_LT(released, leftEnd - 5);
  EXPECT_LT(WhereItRests(), released - 1) << "it glides on after a fling";

  for (int i = 0; i < 8; ++i) player.Drag({14, 0}, {-14, 0}, 0.2f);
  WhereItRests();
  Ref<LobbyIcon> last = FindAll<LobbyIcon>().back();
  Rect view = Camera::Main()->View();
  EXPECT_TRUE(view.Contains(last->centerPosition())) << "the last icon stays on the screen";
  EXPECT_GT(last->centerPosition().x, 0);

  player.Drag({4, 0}, {12, 0}, 0.15f);
  player.Press({0, 0});
  const float pressed = X();
  player.Wait(0.5f);
  EXPECT_EQ(X(), pressed) << "a finger stops it";
}

TEST_F(SeaLobbyTest, WhoSwimsThereIsNamedAtATapAndNeverInTheWayOfADrag) {
  StartApp();
  const Ref<Transform> chick = FindObject("Chick")->transform;
  player.Tap(Vec2(chick->Position()));
  player.Wait(0.3f);
  EXPECT_TRUE(player.Heard("fx_tx_chick"));
  EXPECT_GT(chick->LocalPosition().y, -0.5f) << "it hops";
  player.Wait(1);
  EXPECT_NEAR(chick->LocalPosition().y, -0.54f, 0.01f);
  EXPECT_TRUE(Shows<SeaLobby>());

  const float before = X();
  const Vec2 from = chick->Position();
  player.Drag(from, from - Vec2{6, 0});
  EXPECT_LT(X(), before - 4);
}

TEST_F(SeaLobbyTest, AChildWhoHesitatesIsShownAnIslandButNotWhileAParentIsThere) {
  StartApp();
  player.Wait(5);
  EXPECT_EQ(Count("fx_tx_lumo_pick_a_game"), 1);
  const auto hint = FindFirst<ChildHelper>()->ShownHint();
  ASSERT_TRUE(hint);
  SettingsPopUp::Activate();
  player.Wait(40);
  EXPECT_EQ(Count("fx_tx_lumo_pick_a_game"), 1);
  FindFirst<SettingsPopUp>()->Hide(false);
  player.Wait(0.5f);
  player.Tap(Vec2(hint->from));
  EXPECT_TRUE(player.WaitUntil([] { return Shows<GridLobbyController>(); }, 5)) << "what it points at opens";
}

TEST_F(SeaLobbyTest, AHiddenStripForgetsTheFinger) {
  StartApp();
  player.Press({0, 0});
  player.MoveTo({-5, 0});
  player.Step(2);
  Ref<SeaLobby> sea = FindFirst<SeaLobby>();
  sea->Deactivate();
  player.Release();
  player.Step(2);
  sea->Activate();
  float before = X();
  player.Drag({0, 0}, {-6, 0});
  EXPECT_LT(X(), before - 4);
}

TEST_F(SeaLobbyTest, QuickTapsOpenOneModuleAndTheWayHomeLeadsBackToThatPlace) {
  StartApp();
  player.Drag({6, 0}, {0, 0});
  float place = WhereItRests();
  Ref<ModuleViewData> module = Icon(1)->ModuleIdentifier();
  Vec2 second = Icon(1)->centerPosition(), third = Icon(2)->centerPosition();
  player.Tap(second);
  player.Tap(third);
  player.Tap(second);
  EXPECT_EQ(Count("fx_successhigh2"), 2) << "one belongs to the splash";
  ASSERT_TRUE(player.WaitUntil([] { return Shows<GridLobbyController>(); }, 5));

  // At once, while the sea is still unloading.
  SceneController::GetScene<GridLobbyController>()->OnHomeButtonClickEvent();
  ASSERT_TRUE(player.WaitUntil([] { return Shows<SeaLobby>(); }, 5));
  player.Wait(1);
  strip = FindFirst<ScrollMainLobby>()->content();
  EXPECT_NEAR(X(), place, 0.1f);
  EXPECT_EQ(FindAll<SeaLobby>(true).size(), 1u);
  player.Tap(Icon(0)->centerPosition());
  EXPECT_TRUE(player.WaitUntil([] { return Shows<GridLobbyController>(); }, 5));
}

TEST_F(SeaLobbyTest, TheSeaStaysUsableWhenTheNextLobbyCannotBeLoaded) {
  StartApp();
  SetGridLobby("NoSuchScene");
  player.Tap(Icon(0)->centerPosition());
  player.Wait(2);
  EXPECT_TRUE(Shows<SeaLobby>());
  EXPECT_TRUE(std::ranges::count(player.errors, "Failed To Load Scene named: NoSuchScene"));

  SceneController::LoadAndActivateSceneAsync(Assets::Find<SceneIdentifierData>("NoSuchScene"));
  player.Wait(1);
  EXPECT_FALSE(SceneController::SetActiveScene(Assets::Find<SceneIdentifierData>("NoSuchScene")));
  EXPECT_TRUE(Shows<SeaLobby>());

  SetGridLobby("GridLobbyScene");
  player.Tap(Icon(1)->centerPosition());
  EXPECT_TRUE(player.WaitUntil([] { return Shows<GridLobbyController>(); }, 5));
}

TEST_F(SeaLobbyTest, AModuleChosenBeforeTheSeaShowsOpensAtOnce) {
  StartApp();
  Ref<AppController> app = FindFirst<AppController>();
  app->CanShowNewGamePopups = false;
  app->GameToJump = Assets::Find<ModuleViewData>("TestKitchenView");
  app->ShowOtherPopups(false);
  ASSERT_TRUE(player.WaitUntil([] { return Shows<GridLobbyController>(); }, 5));
  player.Wait(1.5f);
  EXPECT_NEAR(FindFirst<GridLobby>()->GetScrollElement(app->GameToJump)->position().x, 0, 0.01f);
  EXPECT_TRUE(player.Heard("fx_tx_lets_play"));

  app->ShowOtherPopups(false);
  EXPECT_EQ(player.errors.back(), "SeaLobby is null");
}

TEST_F(SeaLobbyTest, EveryScreenShowsItsShareOfTheSea) {
  struct Case {
    int width, height;
    float halfHeight;
  } cases[] = {{1024, 768, 12.44f}, {1280, 720, 9.7668f}, {1600, 720, 7.68f}};
  for (auto& each : cases) {
    Screen::SetSize(each.width, each.height);
    ASSERT_TRUE(player.LoadScene("SeaLobby"));
    EXPECT_NEAR(Camera::Main()->halfHeight, each.halfHeight, 0.001f) << each.width;
    EXPECT_EQ(FindAll<LobbyIcon>().size(), 6u);
    SceneController::UnloadScene(Assets::Find<SceneIdentifierData>("SeaLobbyScene"));
    player.Step(2);
  }
}

}  // namespace lumo
