#include "educational/framework/lobby/lobby.h"

#include "educational/framework/items/keepsakes.h"
#include "engine/puppet/puppet.h"
#include "framework/core/manager_time.h"
#include "framework/ui/audio/music.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/popups/loader.h"

namespace lumo::Educational {

REGISTER_TYPE(EducationalGamesLobby)

static constexpr float kViewWidth = 34;
// On a tablet the guide stands below the game instead of beside it, and both are seen from nearer.
static constexpr float kTabletAspect = 1.5f, kTabletWidth = 28.6f, kTabletHeight = 21.4f;
static constexpr Vec2 kTabletRightTop{17.3f, 9.5f};
static bool IsTablet() { return Screen::Aspect() < kTabletAspect; }

static constexpr const char* kButtonsMusic = "music_tropic";
static constexpr float kMusicFade = 0.5f, kMusicVolume = 0.25f;

static void PlayMusic(const std::string& name) { ManagerSounds::PlayBackground(name, kMusicFade, 0, kMusicVolume); }

static void DestroyObjectOf(const Ref<Component>& component) {
  if (component) Destroy(Ref<SceneObject>(component->object));
}

// ---- the buttons

void EducationalGamesLobby::OnWake() {
  FitCamera();
  BuildStacks();
  _exitButtonInner->AddListener({this, &EducationalGamesLobby::Trigger_ButtonClick_OnExitSwipe});
}

void EducationalGamesLobby::OnFirstFrame() {
  PlayMusic(kButtonsMusic);
  PreloadAssets();
}

void EducationalGamesLobby::PreloadAssets() {
  for (auto& game : _lobbyDataList)
    if (game->PreloadAssets) Load(game);
}

void EducationalGamesLobby::OnDestroy() {
  if (_currentGameBase) Guarded([this] { _currentGameBase->Cleanup(); });
  if (!ShowsButtons()) StopSoundsOfGame(true);
  UnloadLobbyData(true);
  Tween::KillAll();
  Sounds::Stop(kButtonsMusic, kMusicFade);
  StopGameBackgroundMusic();
}

void EducationalGamesLobby::FitCamera() {
  const float aspect = Screen::Aspect();
  const bool isNear = IsTablet() && !ShowsButtons();
  const float halfWidth = (isNear ? std::max(kTabletWidth, kTabletHeight * aspect) : kViewWidth) / 2;
  _mainCamera->halfHeight = halfWidth / aspect;
  _mainCamera->SetPosition(isNear ? kTabletRightTop - Vec2{halfWidth, _mainCamera->halfHeight} : Vec2{});
}

Vec3 EducationalGamesLobby::GuidePlace() const {
  return (IsTablet() ? _playerTabletLocation : _playerIdleLocation)->Position();
}

// In front of all that a game has on the ground, so that he crosses no river.
Vec3 EducationalGamesLobby::WayPastTheGame() const {
  constexpr float kFeetInSight = 0.2f;
  const Vec3 way = _playerWalkingLocation->Position();
  return {way.x, std::min(GuidePlace().y, std::max(way.y, _mainCamera->View().y + kFeetInSight))};
}

void EducationalGamesLobby::BuildStacks() {
  size_t games = _lobbyDataList.size(), perStack = static_cast<size_t>(_lobbyGamesStackTemplate->ItemsPerStack);
  size_t needed = (games + perStack - 1) / perStack;
  bool endsWithScenery = games < perStack || games % perStack == 0;
  for (size_t i = 0; i < needed + endsWithScenery; ++i) {
    auto first = _lobbyDataList.begin() + std::min(i * perStack, games);
    auto last = _lobbyDataList.begin() + std::min((i + 1) * perStack, games);
    auto& looks = _lobbyVisualsSequenceList;
    auto& stack = _gameStacksList.emplace_back(Copy(_lobbyGamesStackTemplate, _gamesContentTR));
    stack->OnGameClickedEvent.Set(this, &EducationalGamesLobby::Trigger_ButtonClick_OnGameClicked);
    stack->SetData({first, last}, static_cast<int>(i * perStack), looks.empty() ? "" : looks[i % looks.size()]);
  }
}

std::vector<EducationalGamesLobby::Button> EducationalGamesLobby::Buttons() const {
  std::vector<Button> buttons;
  for (auto& stack : _gameStacksList) std::ranges::copy(stack->ActiveGamesList, std::back_inserter(buttons));
  return buttons;
}

void EducationalGamesLobby::ShowButtons(bool shown) {
  _lobbyContent->SetActive(shown);
  _gameplayCanvas->SetActive(!shown);
  _gameplayProgressBar->SetShown(false);
  shown ? _exitButtonInner->Hide() : _exitButtonInner->Show();
  if (_exitButtonOutter) shown ? _exitButtonOutter->Show() : _exitButtonOutter->Hide();
}

// A child who leaves after several games finds the last one's stack, not that of the first.
void EducationalGamesLobby::ScrollButtonsTo(const Button& game) {
  Ref<ScrollView> row = game->GetInParents<ScrollView>();
  const Rect all = row->content->LocalRect();
  const Vec2 stack = row->content->ToLocal(RectOf(*game->GetInParents<LobbyGamesStack>())->WorldRect().Center());
  const float seen = row->View().Size().x;
  row->SetNormalizedPosition({Clamp01((stack.x - all.x - seen / 2) / std::max(all.width - seen, 1.0f)), 0});
}

void EducationalGamesLobby::Trigger_ButtonClick_OnGameClicked(Button game) {
  if (!ShowsButtons()) return;  // a second finger
  Sounds::Play("fx_successhigh1");
  Sounds::Stop(kButtonsMusic, kMusicFade);
  TryInitializeGameplayElements();
  StartGameBackgroundMusic();
  StartRoutine(WalkToGame(game, true));
}

void EducationalGamesLobby::StartGameBackgroundMusic() {
  _currentBackgroundMusic =
      _gameBackgroundAudiosList.empty() ? "music_lumo_main_theme_2" : Random::Element(_gameBackgroundAudiosList);
  PlayMusic(_currentBackgroundMusic);
}

void EducationalGamesLobby::StopGameBackgroundMusic() { Sounds::Stop(_currentBackgroundMusic, kMusicFade); }

std::function<void()> EducationalGamesLobby::FindWayBack() const {
  if (!_currentLobbyDataAssets) return {};
  return [name = _currentLobbyDataAssets->GameName] {
    Ref<EducationalGamesLobby> lobby = FindFirst<EducationalGamesLobby>();
    for (auto& button : lobby->Buttons())
      if (button->Game()->GameName == name) lobby->Trigger_ButtonClick_OnGameClicked(button);
  };
}

// ---- the walk

void EducationalGamesLobby::TryInitializeGameplayElements() {
  _currentPlayer = Copy(_playerTemplate, transform);
  _currentPlayer->SetData(GuidePlace(), WayPastTheGame(), IsTablet());
  _currentParallax = Copy(_parallaxTemplate, transform);
  _onlookers = _currentParallax->GetInChildren<Onlookers>();
}

Routine EducationalGamesLobby::WalkToGame(Button game, bool startedFromLobby) {
  Game data = game->Game();
  Load(data);
  _gameHistory += (_gameHistory.empty() ? "" : ";") + GameID(*data);
  startedFromLobby ? Greet() : ScrollButtonsTo(game);
  co_await Seconds(startedFromLobby ? 2.2f : PartyTimeLeft());
  _gameplayProgressBar->SetShown(false);

  _currentPlayer->SetWalking(true);
  _currentPlayer->MoveToWalkingPosition(_currentParallax->GroundMoveSpeed() / 2);
  co_await Seconds(0.33f);

  if (data->DataLoadStatus == DataLoadStatus::Started) {
    Loader::Show("TEXT_LOADING");
    co_await WaitForDone(7, [data] { return data->DataLoadStatus != DataLoadStatus::Started; });
    Loader::Hide();
  }
  if (data->DataLoadStatus == DataLoadStatus::Successfull) {
    FindTemplate(data->RuntimeAsset->SceneTemplate);  // its pictures are read from now on
    co_await Until(ArePicturesThere);
    ScrollToGame(game, startedFromLobby);
  } else {
    Log::Error("Assets Are Not Loaded");
    Trigger_ButtonClick_OnExitSwipe();
  }
}

void EducationalGamesLobby::Greet() {
  ShowButtons(false);
  _currentPlayer->PlayGreetingAnimation();
  _currentPlayer->SetPlayerOnIdlePosition();
  bool aboutLetters = _gameType == GameType::ABC || _gameType == GameType::BLENDING;
  Sounds::Play(aboutLetters ? AnyOf("fx_tx_tessa_hello_", 2) : AnyOf("fx_tx_lumo_hello_", 3));
  _currentParallax->SetOnlyLayerActive(PARALLAX_LAYER::SKY);
}

void EducationalGamesLobby::ScrollToGame(const Button& game, bool startedFromLobby) {
  auto leaveLastGame = [this, game] {
    RemoveGame();
    Game last = std::exchange(_currentLobbyDataAssets, nullptr);
    if (last && last != game->Game()) last->UnloadLoadedAssets(false);
    PlayMusic(_currentBackgroundMusic);  // the last game may have had its own
  };
  auto bringGame = [this, game](Ref<Transform> ground) { CreateGame(game->Game(), ground); };
  // From here the guide stands on the ground, which carries it to its place.
  auto standStill = [this] {
    _balloonSystem->DisableSpawn();
    _currentPlayer->SetWalking(false);
    _currentPlayer->MoveToIdlePosition(_currentParallax->GroundMoveSpeed());
  };
  auto arrive = [this, game, startedFromLobby] { StartGame(game, startedFromLobby); };
  if (_currentGameBase) Utils::DOKillChildren(_currentGameBase->transform);  // who dances stays where it is
  _onlookers->StayBehind(_currentParallax->GroundMoveSpeed());
  _currentParallax->Activate(1, {std::abs(GuidePlace().x), 0},
                             {{this, leaveLastGame}, {this, bringGame}, {this, standStill}, {this, arrive}});
}

// ---- the game

void EducationalGamesLobby::CreateGame(const Game& game, const Ref<Transform>& ground) {
  _currentLobbyDataAssets = game;
  LeaveIfItFails([&] {
    if (Ref<SceneObject> original = FindTemplate(game->RuntimeAsset->SceneTemplate)) {
      if (auto root = original->Get<EducationalGames_GameBase>()) _currentGameBase = Copy(root, ground);
      Destroy(original);  // it would keep the game's pictures for the rest of the run
    }
    if (!_currentGameBase) throw std::runtime_error("there is no game in the template of " + game->GameName);
    _currentGameBase->Warmup(game->RuntimeAsset);
  });
}

void EducationalGamesLobby::LeaveIfItFails(const std::function<void()>& step) {
  bool succeeds = false;
  Guarded([&] {
    step();
    succeeds = true;
  });
  if (!succeeds) Trigger_ButtonClick_OnExitSwipe();
}

void EducationalGamesLobby::StartGame(const Button& game, bool startedFromLobby) {
  _currentParallax->SetOnlyLayerActive(PARALLAX_LAYER::SKY);
  _currentParallax->CentreLastGround();
  const LobbyData& data = *game->Game();
  _analytics->GameStarted(GameID(data), AboutTheWalk(startedFromLobby));
  if (data.HasCustomBackgroundMusic) StopGameBackgroundMusic();
  _currentPlayer->HideQuestion(true);
  _currentPlayer->StandInFront(false);
  _currentGameBase->startedFromLobby = startedFromLobby;
  _partyBegins.reset();
  Connect(*_currentGameBase);
  _currentGameBase->onComplete.Set(this, [this, id = game->gameID] { OnGameComplete(id); });
  _isGameRunning = true;
  Speech::ForgetMistakes();  // of a game that was left
  _helperHand->WatchOver(_currentGameBase);
  LeaveIfItFails([&] { _currentGameBase->Activate(data.RuntimeAsset); });
}

void EducationalGamesLobby::Connect(EducationalGames_GameBase& game) {
  const Ref<Player>& guide = _currentPlayer;
  game.SetHelper(_helperHand);
  game.questionPosition = _gameType == GameType::SHAPES ? guide->GetShapePosition() : guide->GetTargetPosition();
  game.questionFontSize = guide->GetTargetFontSize();
  game.onProgressUpdate.Set(_gameplayProgressBar, &BulletProgressBar::SetProgress);
  game.onCorrectAction.Set(guide, &Player::PlayCorrectAnimation);
  game.onWrongAction.Set(guide, &Player::PlayWrongAnimation);
  game.onCelebrate.Set(this, &EducationalGamesLobby::BeginParty);
  game.onParty.Set(_onlookers, &Onlookers::Dance);
  game.onQuestionUpdated.Set(guide, &Player::ShowQuestion);
  game.onQuestionHide.Set(guide.Get(), [guide] { guide->HideQuestion(true); });
  game.ShapeResetEvent.Set(guide, &Player::ResetShape);
  // What the bubble asks is said again, unless the game has an answer of its own.
  game.onWishBubbleTap.Set(&game, [&game] { game.PlayerTapEvent(); });
  game.BubbleTapAnimationEvent.Set(guide, &Player::TryAnimateBubbleContent);
  for (auto& keepsakes : game.GetAllInChildren<Keepsakes>(true)) keepsakes->Follow(game);
  InviteOnlookers(game);
}

void EducationalGamesLobby::InviteOnlookers(EducationalGames_GameBase& game) {
  _onlookers->TakePlaces(game.transform);
  game.onProgressUpdate.Add(_onlookers.Get(),
                            [this](int round, int rounds) { _onlookers->WelcomeAfter(round - 1, rounds); });
  game.onCorrectAction.Add(_onlookers, &Onlookers::Cheer);
}

void EducationalGamesLobby::OnUpdate() {
  FitCamera();
  if (ShowsButtons()) return;
  for (auto& touch : Input::Touches())
    if (touch.phase == TouchPhase::Began) ProcessClick(_mainCamera->ScreenToWorld(touch.position));
}

void EducationalGamesLobby::ProcessClick(Vec2 point) {
  for (auto& collider : Query::AllAt(point)) {
    if (collider->object->tag == "Player") {
      if (_currentGameBase && !_partyBegins) _currentGameBase->PlayerTapEvent();
      _currentPlayer->PlayTapAnimation();
    }
    if (collider == _currentPlayer->BubbleCollider && _currentGameBase) _currentGameBase->onWishBubbleTap();
  }
}

// Who has nothing else to do dances until the curtain.
static void LetAllDance(const EducationalGames_GameBase& game) {
  for (auto& puppet : game.GetAllInChildren<Puppet>(true)) {
    if (puppet->rest != "idle" || !puppet->HasClip("dance")) continue;
    const bool isIdle = puppet->IsResting();
    puppet->rest = "dance";
    if (isIdle) puppet->Rest();
  }
}

// With the game's celebration, or at its end if it has none. The guide waits for all who celebrate.
void EducationalGamesLobby::BeginParty() {
  if (_partyBegins) return;
  constexpr float kLastAnswerFlies = 0.8f;  // into the bubble, in some games
  _partyBegins = Time::Now();
  CallLater(kLastAnswerFlies, {&*_currentPlayer, [guide = _currentPlayer] {
                                 guide->HideQuestion(true);
                                 guide->StandInFront(true);
                               }});
  _currentPlayer->PlayDancingAnimation();
  _gameplayProgressBar->LightAll();  // few games report their last round's end
  _currentGameBase->onParty();
  LetAllDance(*_currentGameBase);
}

float EducationalGamesLobby::PartyTimeLeft() const {
  constexpr double kParty = 4, kLeast = 1;
  return static_cast<float>(std::max(kLeast, *_partyBegins + kParty - Time::Now()));
}

void EducationalGamesLobby::OnGameComplete(int gameID) {
  if (!std::exchange(_isGameRunning, false)) return Log::Warning(_currentGameBase->Name() + " completes twice");
  BeginParty();
  _analytics->GameDone(AboutTheWalk(_currentGameBase->startedFromLobby)
                           .Add("mistakes", _currentGameBase->GetMistakeCount())
                           .Add("balloons_popped", _balloonSystem->poppedBalloonCount));
  _balloonSystem->Activate();
  _currentGameBase->ForceStopHelper();
  _helperHand->WatchOver(nullptr);
  Sounds::Stop("fx_sparklesdrag");
  Sounds::Play("fx_children_chear2");
  _gameplayWinParticles->SetActive(false);
  _gameplayWinParticles->SetActive(true);
  _currentGameBase->onProgressUpdate.Clear();  // a late one would bring the bar back for the walk
  OnNextGameClicked(gameID);
}

void EducationalGamesLobby::OnNextGameClicked(int currentGameID) {
  ++_gameStreak;
  int nextID = (currentGameID + 1) % static_cast<int>(_lobbyDataList.size());
  std::vector<Button> buttons = Buttons();
  auto next = std::ranges::find(buttons, nextID, [](auto& button) { return button->gameID; });
  if (next == buttons.end()) return Trigger_ButtonClick_OnExitSwipe();
  StartRoutine(WalkToGame(*next, false));
}

// ---- leaving

void EducationalGamesLobby::Trigger_ButtonClick_OnExitSwipe() {
  if (ShowsButtons()) return;
  StopRoutines();
  Loader::Hide();
  if (_currentGameBase) Guarded([this] { _currentGameBase->Cleanup(); });
  LogExit();
  RemoveGame();
  StopSoundsOfGame(true);
  Sounds::Stop("fx_children_chear2");
  StopGameBackgroundMusic();
  DestroyObjectOf(_currentParallax);
  DestroyObjectOf(_currentPlayer);
  _gameplayWinParticles->SetActive(false);
  _balloonSystem->Hide(1);
  _balloonSystem->poppedBalloonCount = 0;
  UnloadLobbyData(false);
  _gameStreak = 0;
  _gameHistory.clear();
  ShowButtons(true);
  PlayMusic(kButtonsMusic);
}

void EducationalGamesLobby::RemoveGame() {
  _isGameRunning = false;
  _helperHand->DisableHelper();
  _helperHand->onHelpRequested.Clear();
  if (!_currentGameBase) return;
  DestroyObjectOf(_currentGameBase);
  StopSoundsOfGame(false);
  Assets::FreeUnused();
}

// Whatever loops would go on for ever, and a line would be spoken to nobody.
void EducationalGamesLobby::StopSoundsOfGame(bool linesToo) {
  for (auto& voice : FindAll<ItemAudioSource>()) {
    if (!voice->dataSound || !voice->source) continue;
    const std::string name = voice->dataSound->soundName;
    const AudioClip& clip = *voice->source->Clip();
    if (name == _currentBackgroundMusic || name == kButtonsMusic) continue;
    const bool fades = Speech::IsLine(clip) ? linesToo : Music::IsTune(clip);
    if (fades || voice->source->IsLooping()) Sounds::Stop(name, fades ? kMusicFade : 0);
  }
}

// ---- start data and reports

void EducationalGamesLobby::Load(const Game& game) { ManagerTime::Delay(game->LoadEducationGameStartData(this, {})); }

void EducationalGamesLobby::UnloadLobbyData(bool unloadPreloadedAssets) {
  _currentLobbyDataAssets = nullptr;
  for (auto& game : _lobbyDataList) game->UnloadLoadedAssets(unloadPreloadedAssets);
}

std::string EducationalGamesLobby::GameID(const LobbyData& game) const {
  std::string type = game.ReportedType.empty() ? std::string(EnumName(_gameType)) : game.ReportedType;
  std::string id = type + "_" + game.GameName;
  std::ranges::replace(id, ' ', '_');
  return id;
}

GameParameterBuilder EducationalGamesLobby::AboutTheWalk(bool startedFromLobby) const {
  return GameParameterBuilder()
      .Add("started_from", startedFromLobby ? "lobby" : "next")
      .Add("streak", _gameStreak)
      .Add("history", _gameHistory);
}

void EducationalGamesLobby::LogExit() {
  const Ref<EducationalGames_GameBase>& game = _currentGameBase;
  _analytics->GameExit(AboutTheWalk(!game || game->startedFromLobby)
                           .Add("mistakes", game ? game->GetMistakeCount() : 0)
                           .Add("completion", 0.0)
                           .Add("state", game ? "mid" : "intro")
                           .Add("balloons_popped", _balloonSystem->poppedBalloonCount));
}

}  // namespace lumo::Educational
