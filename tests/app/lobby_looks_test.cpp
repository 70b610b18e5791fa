/*
 * Leads both editions through their first screens in several languages and sizes, has looks taken
 * along the way, and checks that buttons, tiles and popups are where they belong. Further tests
 * compare the catalogue with what the sea and the grid show, and press the buttons of the debug
 * panel. Tests that need games are skipped in a build that has none. Those that go straight to the
 * lobby decline the invitation first, as it would hold up the start.
 */
#include <set>

#include "../account/looks.h"
#include "account/rate/feedback_popups.h"
#include "account/rate/rate_popup.h"
#include "app/editions/transition_popups.h"
#include "app/grid_lobby/grid_lobby_controller.h"
#include "bench/visit.h"
#include "launch.h"

// Walks through both editions' first screens in every language.

namespace lumo {

// The first parameter is the language, set before any scene loads. The destructor looks for
// errors, so each test of this fixture also fails on one it didn't check for itself.
class LobbyLooks : public Looks {
 protected:
  LobbyLooks() {
    player.drawsEveryFrame = false;
    LocalizationManager::SetActiveLanguage(
        LocalizationManagerConfig::DefaultInstance()->GetLanguageFromUniversalID(std::get<0>(GetParam())));
  }
  ~LobbyLooks() override { EXPECT_THAT(player.errors, testing::IsEmpty()); }

  // Presses each button for parents and checks that its popup appears only after the gate. The
  // lobby has to be open, and it is free of popups again afterwards.
  void UseTheButtonsForParents() {
    const std::pair<const char*, const char*> ways[] = {
        {"SettingsButton", "SettingsPopUp"}, {"ShareButton", "SharePopup"}, {"RateButton", "RatePopup"}};
    for (auto [button, name] : ways) {
      // Looks afresh at each call and compares only the beginning of the name. It gives null while
      // no such popup is there.
      auto shown = [&] {
        auto popups = FindAll<PopUpBase>();
        auto found = std::ranges::find_if(popups, [&](auto& popup) { return popup->Name().starts_with(name); });
        return found == popups.end() ? nullptr : *found;
      };
      Press(button);
      EXPECT_FALSE(shown()) << name << " opens without the gate";
      Look("gate");
      PassTheGate();
      ASSERT_TRUE(shown()) << name;
      // The qualified name calls the base class's Hide even where a popup overrides it.
      shown()->PopUpBase::Hide(false);
    }
    EXPECT_FALSE(FindObject("SignIn")) << "there is no server";
  }
};

TEST_P(LobbyLooks, TheToddlerEdition) {
  // Winter is tried in one language only, so the other runs show that nothing of it appears
  // without the setting.
  bool isWinter = std::get<0>(GetParam()) == "de";
  Preferences::SetInt("winter_mode_state", isWinter);
  StartEdition(player, "toddler");
  LookAndPress("invitation", "Close");
  player.Wait(4.5f);
  Look("sea");
  for (auto thing : {"Snow", "Sleigh", "Snowman"}) EXPECT_EQ(static_cast<bool>(FindObject(thing)), isWinter) << thing;
  UseTheButtonsForParents();
  EXPECT_FALSE(FindObject("Sleigh"));
  // The bool counts as 1 or 0: the voice is heard exactly once in winter and otherwise not at all.
  EXPECT_EQ(std::ranges::count(player.sounds, "fx_voice_hohoho"), isWinter);
}

TEST_P(LobbyLooks, TheMiniGamesEdition) {
  // Fills fifteen places by going round the catalogue: with four games, place 4 takes game 0
  // again. The list is used only if the edition's own is shorter than fifteen.
  std::vector<Ref<ModuleViewGameData>> games;
  UseTestCatalogue();
  for (auto all = GamesOfCatalogue(); games.size() < 15;) games.push_back(all[games.size() % all.size()].tile);
  // A build of some folders has only some of the fifteen.
  if (Assets::Find<ModuleViewData>("SmallEditionView")->ModuleViewGameDataList().size() < 15) ListInSmallEdition(games);
  StartEdition(player, "minigames");
  player.Wait(6);
  LookAndPress("start", "StartButton");
  player.Wait(2);
  Look("tiles");
  for (auto& tile : FindAll<ItemCategoryElement>()) EXPECT_GT(RectOf(*tile)->WorldRect().Size().y, 2.5f);
  UseTheButtonsForParents();

  // Up to here there was no server and so no sign-in button. With the address set, fetching the
  // data has to bring the button without a restart.
  Set(Assets::Find<ServerEnvironmentData>("ProductionServers"),
      "{\"_configUrlSchema\": \"" + server.Url("/{0}.json") + "\"}");
  FindFirst<ServerDataLoadManager>()->StartFetchingData();
  ASSERT_TRUE(player.WaitUntil([] { return static_cast<bool>(FindObject("SignIn")); }, 5));
  Look("tiles_with_account");
  SetAddressesInScene();
  // The popups for the hand-over are opened directly, one for each state, as a single launch would
  // meet only one of them.
  for (std::string state : {"Welcome", "Shared", "Invite", "Old", "None"}) {
    KW1ToPWPopup::Activate(Assets::Find<KW1ToPWData>("HandOver" + state), false);
    LookAndPress("hand_over_" + state, "Continue");
    EXPECT_FALSE(FindObject("Continue"));
  }
}

TEST_P(LobbyLooks, EveryModuleOfTheCatalogue) {
  if (GamesOfCatalogue().empty()) GTEST_SKIP() << "this build has no games";
  ASSERT_TRUE(OpenGridLobby(player));
  Ref<GridLobbyController> lobby = FindFirst<GridLobbyController>();
  for (auto& panel : FindFirst<GridLobby>()->GridItemList()) {
    // The lobby is switched off while its module changes, then on again to show the new one.
    lobby->Deactivate();
    lobby->SetSelectedModule(panel->ModuleIdentifier());
    lobby->Activate();
    std::string name = panel->ModuleIdentifier()->ModuleData()->ModuleName();
    Look("module_" + name);
    Rect screen = Camera::Main()->View();
    for (auto& tile : panel->GetAllInChildren<ModuleGameGridIcon>()) {
      Rect area = RectOf(*tile)->WorldRect();
      // Two opposite corners in sight mean that the whole upright rectangle is.
      EXPECT_TRUE(screen.Contains(area.Min()) && screen.Contains(area.Max())) << name;
      EXPECT_GE(area.height, 2) << name;
    }
  }
}

TEST_P(LobbyLooks, TheSeaLeadsToTheLastModule) {
  if (GamesOfCatalogue().empty()) GTEST_SKIP() << "this build has no games";
  DeclineTheInvitation();
  ASSERT_TRUE(player.LoadScene("Main"));
  ASSERT_TRUE(player.WaitUntil(LobbyShows<SeaLobby>));
  player.Wait(4);
  auto icons = FindAll<LobbyIcon>();
  // Two units inside the right edge of the view; an icon left of this line counts as reached.
  float edge = Camera::Main()->View().Max().x - 2;
  // At most one swipe for each icon, so a strip that doesn't move ends in a failed check and not
  // in an endless loop.
  for (size_t swipe = 0; swipe < icons.size() && icons.back()->centerPosition().x > edge; ++swipe) {
    player.Drag(Vec2{edge, -2}, Vec2{-edge, -2}, 1.5f);
    Look("sea_" + std::to_string(swipe));
  }
  EXPECT_LT(icons.back()->centerPosition().x, edge);
}

// Four languages by two sizes make eight runs of each test, with names such as en720.
INSTANTIATE_TEST_SUITE_P(Everywhere, LobbyLooks,
                         testing::Combine(testing::Values("en", "de", "ka", "ar"), testing::Values(720, 1200)),
                         [](auto& at) { return std::get<0>(at.param) + std::to_string(std::get<1>(at.param)); });

TEST(Catalogue, EveryModuleAndEveryTileLooksLikeNoOther) {
  Player player;
  std::set<std::string> seen;
  // insert reports false for a text already in the set. The word in front keeps the kinds apart,
  // so an icon and a tile may share a name, but two tiles may not.
  auto expectOwn = [&](const std::string& what) { EXPECT_TRUE(seen.insert(what).second) << what << " is used twice"; };
  for (auto& module : *Assets::Find<ModuleViewSettings>("ModuleViewSettings")->ModuleViewCollectionData()) {
    module->InitializeViewData(nullptr);
    expectOwn("icon " + module->LobbyIconTemplate()->Name());
    expectOwn("small picture " + module->ModuleSprite()->Name());
    expectOwn("title " + module->DescriptionText());
    EXPECT_THAT(Texts::Get(module->DescriptionText()), testing::HasSubstr(" - ")) << "it needs a subtitle";
    for (auto& tile : module->ModuleViewGameDataList()) {
      EXPECT_FALSE(tile->IsComingSoon()) << tile->GameSprite()->Name();
      expectOwn("tile " + tile->GameSprite()->Name());
    }
  }
}

TEST(Catalogue, EachIconOfTheSeaLeadsToTheGamesOfItsModule) {
  Player player;
  if (GamesOfCatalogue().empty()) GTEST_SKIP() << "this build has no games";
  player.drawsEveryFrame = false;
  DeclineTheInvitation();
  ASSERT_TRUE(player.LoadScene("Main"));
  ASSERT_TRUE(player.WaitUntil(LobbyShows<SeaLobby>));
  player.Wait(4);  // the strip has swept by
  // Each round begins and ends at the sea: the home button at the end leads back, and the next
  // round waits until the lobby shows.
  for (auto& module : *Assets::Find<ModuleViewSettings>("ModuleViewSettings")->ModuleViewCollectionData()) {
    SCOPED_TRACE(module->ModuleData()->ModuleName());
    ASSERT_TRUE(player.WaitUntil(LobbyShows<SeaLobby>));
    player.Wait(0.5f);
    // The icons are fetched anew in each round, since the scene may have changed in between.
    auto icons = FindAll<LobbyIcon>();
    auto icon = std::ranges::find(icons, module, &LobbyIcon::ModuleIdentifier);
    ASSERT_NE(icon, icons.end());
    float edge = Camera::Main()->View().Max().x - 2;
    // Each swipe draws the strip 8 units to the left. After three the tap is tried anyway, and the
    // wait for the grid lobby fails if the icon was out of reach.
    for (int swipe = 0; swipe < 3 && (*icon)->centerPosition().x > edge; ++swipe) {
      player.Drag(Vec2{4, -2}, Vec2{-4, -2}, 1);
      player.Wait(1);
    }
    player.Tap(Vec2((*icon)->centerPosition()));
    ASSERT_TRUE(player.WaitUntil(IsInGridLobby, 5));
    player.Wait(0.5f);

    Rect screen = Camera::Main()->View();
    auto shown = FindAll<ModuleGameGridIcon>();
    for (auto& game : module->ModuleViewGameDataList()) {
      // A tile counts if it belongs to this very game and its position is in view. Exactly one
      // must: none means a missing game, two a doubled one.
      auto isInSight = [&](auto& tile) {
        return tile->ModuleGameViewData() == game && screen.Contains(Vec2(tile->transform->Position()));
      };
      EXPECT_EQ(std::ranges::count_if(shown, isInSight), 1) << game->GameSprite()->Name();
    }
    FindFirst<GridLobbyController>()->OnHomeButtonClickEvent();
  }
  EXPECT_THAT(player.errors, testing::IsEmpty());
}

TEST(DebugTools, ThePanelSpeedsUpAndSchedules) {
  Parent developer;
  DeclineTheInvitation();
  StartEdition(developer.player, "toddler");
  ASSERT_TRUE(developer.player.LoadScene("DebugTools"));
  // The order matters: Cancel clears what was scheduled before, so just the one notification from
  // Schedule remains.
  for (auto button : {"FrameRate", "Speed", "Cancel", "Schedule", "HandOver"}) developer.Press(button);
  EXPECT_EQ(Time::Scale(), 2);
  EXPECT_EQ(DeviceServices::ScheduledNotifications().size(), 1u);
  EXPECT_THAT(developer.player.errors, testing::IsEmpty());
}

TEST(DebugTools, ThePanelChangesLanguageAndGateAndOpensWhatRemindersLeadTo) {
  Parent developer;
  DeclineTheInvitation();
  StartEdition(developer.player, "toddler");
  ASSERT_TRUE(developer.player.LoadScene("DebugTools"));
  // Set to 1 so that ForgetHandOver has something to undo. The check below also uses 1 as its
  // default, so a value that was merely deleted would not pass for 0.
  Preferences::SetInt("isKW1PopupUsed", 1);
  for (auto button : {"FrameRate", "NextLanguage", "Gate", "ForgetHandOver", "LoyalStart", "ReviewStart"})
    developer.Press(button);
  EXPECT_EQ(FindObject("NextLanguage")->transform->Find("Flag")->Get<Image>()->sprite->Name(), "flag_de");
  EXPECT_EQ(Preferences::GetInt("isKW1PopupUsed", 1), 0);
  EXPECT_TRUE(FindFirst<RatePanelInteractive>());
  EXPECT_TRUE(FindFirst<PopUp_ThankAndReport>());
  bool passed = false;
  // Nothing waits between this call and the check, so with the gate switched off the action has to
  // run within Activate itself.
  ParentalController::Activate({}, [&] { passed = true; });
  EXPECT_TRUE(passed);
  EXPECT_THAT(developer.player.errors, testing::IsEmpty());
}

}  // namespace lumo
