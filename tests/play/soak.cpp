#include "soak.h"

#include <gtest/gtest.h>

#include <random>

#include "app/grid_lobby/grid_lobby.h"
#include "app/sea_lobby/lobby_icon.h"
#include "framework/core/localization_manager.h"
#include "framework/ui/popups/loader.h"
#include "game_list.h"
#include "heap.h"
#include "visitor.h"

namespace lumo {

namespace {

constexpr size_t kGamesOfARun = 8, kFewestRounds = 4, kRoundsInDoubt = 10;
constexpr double kHour = 3600;
constexpr double kMostGrowth = 0.5;  // megabytes a round, once every game has been seen twice

class Soaker : public Visitor {
 public:
  explicit Soaker(const AppOptions& options) : Visitor(options), chance_(options.seed) {
    Begin("starting", 120);
    if (!LoadScene("Main")) Fail("the app doesn't start");
    SailToTheGrid();
    if (!errors.empty() || !warnings.empty()) Fail("the start logs " + (errors.empty() ? warnings : errors)[0]);
  }

  void PlayRound(std::vector<ListedGame> games) {
    std::ranges::shuffle(games, chance_);
    for (auto& listed : games) Visit(listed);
    Begin("going home", 120);
    FindFirst<GridLobby>()->OnHome_ButtonClick();
    IdleUntil([] { return !IsInGridLobby(); });
    SailToTheGrid();
  }

  void PassFrame(double seconds) override {
    // Free play expects what each touch does, so it is not disturbed.
    const bool isDisturbed = isPlaying_ && !IsPlayingFreely();
    if (isDisturbed && OneIn(900)) {
      App::SetPaused(true);
      App::SetPaused(false);
    }
    Visitor::PassFrame(isDisturbed && OneIn(200) ? kLongFrame : seconds);
  }

 private:
  bool OneIn(unsigned count) { return chance_() % count == 0; }

  void ClosePopUps() {
    for (auto& popUp : FindAll<PopUpBase>())
      if (!popUp.As<Loader>()) popUp->Trigger_ButtonClick_Close();
  }

  Ref<LobbyIcon> AnyIconInSight() {
    auto icons = FindAll<LobbyIcon>();
    std::erase_if(icons, [](auto& icon) { return !Camera::Main()->View().Contains(icon->centerPosition()); });
    return icons.empty() ? nullptr : icons[chance_() % icons.size()];
  }

  void SailToTheGrid() {
    Idle(1);
    while (!IsInGridLobby()) {
      ClosePopUps();
      if (const Ref<LobbyIcon> icon = AnyIconInSight()) Tap(Vec2(icon->centerPosition()));
      Idle(1);
    }
  }

  void ChangeLanguage() {
    auto& languages = LocalizationManagerConfig::DefaultInstance()->LanguageIdentifierList();
    LocalizationManager::SetActiveLanguage(languages[chance_() % languages.size()]);
  }

  void Visit(const ListedGame& listed) {
    Choose(listed);
    Begin("waiting in the lobby", 60);
    if (OneIn(4)) ChangeLanguage();
    Idle(1);
    ClosePopUps();
    Idle(1);
    sounds = infos = {};
    RememberTheLobby();
    Open();
    isPlaying_ = true;
    if (OneIn(2)) PlayClumsily();
    if (OneIn(4)) {
      PlayUntilFingerIsDown(static_cast<int>(1 + chance_() % 8), static_cast<int>(chance_() % 90));
    } else {
      PlayToTheEnd();
    }
    isPlaying_ = false;
    Leave();
    if (testing::UnitTest::GetInstance()->Failed()) Fail("free play doesn't show what it should");
  }

  std::mt19937_64 chance_;
  bool isPlaying_ = false;
};

std::vector<ListedGame> GamesOfRun(uint64_t seed, uint64_t run) {
  std::vector<ListedGame> all = ListGames(), games;
  std::ranges::shuffle(all, std::mt19937_64(seed));
  for (size_t i = 0; i < kGamesOfARun; ++i) games.push_back(all[(run * kGamesOfARun + i) % all.size()]);
  return games;
}

// The least of its steps: pools, caches and what the graphics driver keeps grow now and then, a leak every time.
double GrowthOfEveryRound(const std::vector<double>& megabytes) {
  double least = INFINITY;
  for (size_t i = 2; i < megabytes.size(); ++i) least = std::min(least, megabytes[i] - megabytes[i - 1]);
  return least;
}

}  // namespace

void Soak(uint64_t seed, uint64_t run) {
  const std::vector<ListedGame> games = GamesOfRun(seed, run);
  const Resolution screen = std::array{kTablet, kWide, kPhone}[(seed + run) % 3];
  AppOptions options = Player::Quiet();
  options.width = screen.width;
  options.height = screen.height;
  options.seed = seed * 10000 + run;
  options.draws = std::ranges::any_of(games, [](auto& game) { return RulesFor(game, false).needsDrawing; });
  Soaker child(options);
  std::vector<double> megabytes;
  auto grows = [&] { return GrowthOfEveryRound(megabytes) > kMostGrowth; };
  while (Time::Real() < kHour || megabytes.size() < (grows() ? kRoundsInDoubt : kFewestRounds)) {
    child.PlayRound(games);
    megabytes.push_back(static_cast<double>(HeapBytes()) / 1e6);
  }
  std::printf("%.2f hours, %zu rounds, %.1f to %.1f MB:", Time::Real() / kHour, megabytes.size(), megabytes[1],
              megabytes.back());
  for (auto& game : games) std::printf(" %s", game.Name().c_str());
  std::puts("");
  if (grows()) throw std::runtime_error("memory grows with every round");
}

}  // namespace lumo
