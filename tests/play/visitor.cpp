#include "visitor.h"

#include "drops.h"
#include "framework/ui/audio/data_sound.h"
#include "game_list.h"
#include "late_pictures.h"

namespace lumo {

static std::string LastOf(const std::vector<std::string>& lines, size_t most, const std::string& before) {
  std::string text;
  for (size_t i = lines.size() - std::min(most, lines.size()); i < lines.size(); ++i) text += before + lines[i];
  return text;
}

static std::string Rounded(double number) {
  char text[32];
  std::snprintf(text, sizeof text, "%.1f", number);
  return text;
}

static Vec2 InWorld(Vec2 pixels) { return Camera::Main() ? Vec2(Camera::Main()->ScreenToWorld(pixels)) : pixels; }
static std::string Written(Vec2 world) { return "(" + Rounded(world.x) + ", " + Rounded(world.y) + ")"; }

static AppOptions OptionsFor(const ListedGame& game, Resolution screen, bool takesPictures) {
  AppOptions options = Player::Quiet();
  options.width = screen.width;
  options.height = screen.height;
  options.draws = takesPictures || RulesFor(game, false).needsDrawing;
  const char* seed = std::getenv("SEED");
  options.seed = (seed ? std::strtoull(seed, nullptr, 10) * 10000 : 0) + static_cast<uint64_t>(screen.width);
  return options;
}

Visitor::Visitor(const AppOptions& options) : Child(options) { drawsEveryFrame = false; }

Visitor::Visitor(const ListedGame& listed, Resolution screen, bool takesPictures)
    : Visitor(OptionsFor(listed, screen, takesPictures)) {
  Choose(listed);
  KeepOnlyModule(entry_.module);
  Begin("opening the lobby", 60);
  if (!OpenGridLobby(*this)) Fail("the grid lobby doesn't open");
  errors.clear();  // the app's start has tests of its own
  warnings.clear();
  RememberTheLobby();
}

void Visitor::Choose(const ListedGame& listed) {
  game = listed;
  for (auto& entry : GamesOfCatalogue())
    if (entry.ModuleName() == game.module && entry.Name() == game.tile) entry_ = entry;
}

void Visitor::RememberTheLobby() {
  for (auto& voice : Audio::Playing()) lobbyMusic_.insert(voice->Clip()->name);
  leftovers_.emplace();
}

void Visitor::Begin(const std::string& doing, float patience) {
  isTracing_ = false;  // a stroke may have been broken off
  doing_ = doing;
  deadline_ = Time::Real() + patience;
}

std::string Visitor::Situation() const {
  const AppOptions& options = App::Options();
  return game.Name() + " on " + std::to_string(options.width) + "x" + std::to_string(options.height) + ", visit " +
         std::to_string(visits_) + (hand_ ? ", held by " + hand_->Name() : "") +
         ", SEED=" + std::to_string(options.seed / 10000);
}

void Visitor::Fail(const std::string& what) const {
  throw std::runtime_error(Situation() + ", " + doing_ + ", at " + Rounded(Time::Real()) + " s:\n  " + what);
}

std::string Visitor::WhereItStands() const {
  return "\n  " + std::to_string(presses_) + " touches so far" + (presses_ ? "; the last ones:" : "") +
         LastOf(lastTouches_, 5, "\n    ") + "\n  last heard:" + LastOf(sounds, 8, " ") +
         "\n  `make sheet GAME=" + game.Name() +
         "` shows the helpful child's play, stuck or not; tests/play/child.h, how a game says how it is played";
}

void Visitor::PassFrame(double seconds) {
  if (isInGame_) hand_->PassFrame();
  Player::PassFrame(seconds);
  ++frames_;
  if (playsWell_ && frames_ == releaseFrame_ + 2)
    CompareLooks(looks_.Hear(std::span(sounds).subspan(std::min(heardBefore_, sounds.size()))));
  if (afterFrame) afterFrame();
  if (visits_ > 0 && !errors.empty()) Fail("an error is logged: " + errors[0] + WhereItStands());
  if (visits_ > 0 && !warnings.empty()) Fail("a warning is logged: " + warnings[0] + WhereItStands());
  if (std::string fault = ear_.Listen(seconds, isInGame_); visits_ > 0 && !fault.empty()) Fail(fault + WhereItStands());
  if (isInGame_)
    if (std::string late = FindLatePicture(); !late.empty())
      Fail(late + " is shown in the frame in which it is first named" + WhereItStands());
  if (Time::Real() > deadline_) Fail("the child is stuck" + WhereItStands());
  if (isInGame_ && !ends_ && IsInGridLobby())
    Fail("the game was left before its end; if by a button of its own, name that in `waysOut`" + WhereItStands());
  if (breaksOff_ && breaksOff_()) throw BrokenOff();
}

// What is deaf only while it moves isn't deaf.
Vec2 Visitor::PressWithHand(int finger, Vec2 meant) {
  const Vec2 at = hand_->Press(finger, meant);
  if (hand_->Deaf().empty()) return at;
  Idle(1);
  const Vec2 later = hand_->Press(finger, meant);
  if (!hand_->Deaf().empty()) Fail(hand_->Deaf() + WhereItStands());
  return later;
}

// The child means the middle of things; its hand does the rest. A wild finger and a stroke go where they go.
void Visitor::UseFinger(int finger, TouchPhase phase, Vec2 pixels) {
  const bool isThere = phase == TouchPhase::Began || phase == TouchPhase::Moved;
  if (isThere && !Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(pixels))
    Fail("finger " + std::to_string(finger) + (phase == TouchPhase::Began ? " presses at " : " moves to ") +
         Written(InWorld(pixels)) + ", outside the screen, which shows " + Written(InWorld({})) + " to " +
         Written(InWorld(Screen::Size())) + WhereItStands());
  if (isWild_ || isTracing_ || !isInGame_) return PutFinger(finger, phase, pixels);
  if (phase == TouchPhase::Began) pixels = PressWithHand(finger, pixels);
  if (phase == TouchPhase::Moved) pixels = hand_->Move(finger, pixels);
  if (phase == TouchPhase::Ended)
    for (Vec2 at : hand_->BeforeRelease(finger)) PutFinger(finger, TouchPhase::Moved, at), Step();
  PutFinger(finger, phase, pixels);
  if (!isThere) hand_->Release(finger, phase == TouchPhase::Ended && isInGame_ && !IsPlayingFreely());
}

// Games in which more than looks says what is right: a sum, a sound, the place in a picture or a row.
static const std::set<std::string> kAnswerIsElsewhere = {"SumGame",       "TeacherSums", "Trampoline",
                                                         "PicturePuzzle", "MagicRabbit", "MagicHat"};

void Visitor::CompareLooks(const std::string& misleading) {
  if (misleading.empty() || kAnswerIsElsewhere.contains(game.Name())) return;
  Fail("what is seen or heard misleads the child:" + misleading);
}

void Visitor::PutFinger(int finger, TouchPhase phase, Vec2 pixels) {
  constexpr int twin = 20;
  if (phase == TouchPhase::Began && beforePress) beforePress();
  if (phase == TouchPhase::Began && playsWell_ && fingers_.empty()) CompareLooks(looks_.Press(InWorld(pixels)));
  const Touch* seen = Input::Find(finger);  // none after a pause: what it held is gone
  if (phase == TouchPhase::Ended && playsWell_ && seen && !IsOver(*seen)) {
    CompareLooks(looks_.Release(InWorld(fingers_[finger])));
    releaseFrame_ = frames_;
    heardBefore_ = sounds.size();
    if (std::string found = FindPlacesTooClose(); !found.empty())
      Fail("what lies on one place is taken, or lit up for, by another:" + found);
    if (std::string found = FindAnswersByTap(InWorld(fingers_[finger]) - InWorld(pressedAt_)); !found.empty())
      Fail("a tap is enough to put it on its place:" + found);
  }
  if (phase == TouchPhase::Began) pressedAt_ = pixels;
  if (phase == TouchPhase::Began || phase == TouchPhase::Moved) {
    fingers_[finger] = pixels;
  } else if (auto lifted = fingers_.extract(finger); lifted && fingers_.empty() && !lastTouches_.empty()) {
    lastTouches_.back() += ", lifted at " + Written(InWorld(lifted.mapped()));
  }
  if (phase == TouchPhase::Began) {
    ++presses_;
    pressFrame_ = frames_;
    std::string touch = Rounded(Time::Real()) + " s: " + Written(InWorld(pixels));
    for (auto& collider : Query::AllAt(InWorld(pixels))) touch += " on \"" + collider->Name() + "\"";
    lastTouches_.push_back(touch);
  }
  Player::UseFinger(finger, phase, pixels);
  if (hasTwinFinger_) Player::UseFinger(finger + twin, phase, pixels);
}

void Visitor::LiftFingers(TouchPhase how) {
  while (!fingers_.empty()) UseFinger(fingers_.begin()->first, how);
}

static bool Covers(const SceneObject& way, Vec2 point) {
  auto isAt = [&](auto& part) { return part->WorldBounds().Contains(point); };
  return std::ranges::any_of(way.GetAllInChildren<Graphic>(), isAt) ||
         std::ranges::any_of(way.GetAllInChildren<Collider>(), isAt);
}

bool Visitor::MayPressWildly(Vec2 pixels) {
  auto isAt = [&](auto& way) { return way && Covers(*way, InWorld(pixels)); };
  return std::ranges::none_of(WaysOut(), isAt) && !(how_.waysOut && std::ranges::any_of(how_.waysOut(), isAt));
}

void Visitor::Show() {
  if (onShow) onShow();
}

// In the cases of each game, a thumb rests on the tablet, and at the last visit a finger taps twice on the phone.
void Visitor::ChooseHand() {
  const AppOptions& options = App::Options();
  const int screen = options.width <= kTablet.width ? 0 : options.width <= kWide.width ? 1 : 2;
  const uint64_t turn = options.seed / 10000 + static_cast<uint64_t>(screen + visits_);
  hand_.emplace(static_cast<Hand::Habit>(turn % Hand::kHabits), options.seed + std::hash<std::string>()(game.Name()),
                [this](int finger, TouchPhase phase, Vec2 pixels) { Player::UseFinger(finger, phase, pixels); });
}

void Visitor::Open() {
  ++visits_;
  ChooseHand();
  ends_ = presses_ = 0;
  lastTouches_.clear();
  looks_ = {};
  Begin("opening it", 120);
  if (!OpenFromLobby(*this, entry_)) Fail("its tile was tapped, but its controller doesn't raise StartGameplayEvent");
  isInGame_ = true;
  if (auto open = RulesFor(game, false).open) open(*this);
  presses_ = 0;
  how_ = RulesFor(game, true);
  if (!how_.watch && !how_.isDone && !how_.play)
    Fail("nothing tells when it is done: its test file needs HOW_TO_PLAY with `watch`, `isDone` or `play`");
  if (how_.needsDrawing && !App::Options().draws) Fail("`needsDrawing` can be said only for a name or a controller");
  if (how_.watch) how_.watch(*this);
}

bool Visitor::IsDone() {
  if (!ends_ && how_.isDone && how_.isDone(*this)) Done();
  return ends_ > 0;
}

// A move that finds nothing to do lets time pass, which is most of a game's time.
void Visitor::Move() {
  int64_t before = frames_;
  if (!how_.play) {
    how_.move(*this);
    if (frames_ == before) IdleUntil([this] { return IsDone(); }, 0.3f);
    return;
  }
  how_.play(*this);
  ends_ = 1;
}

void Visitor::ExpectOneEnd() {
  Idle(1.5f);
  if (ends_ > 1) Fail("it ended " + std::to_string(ends_) + " times" + WhereItStands());
}

// A bird may sing now and then, and an engine hum, but nobody speaks.
void Visitor::LeaveItLying() {
  constexpr float untilItIsSilent = 200, listens = 40;
  constexpr size_t nowAndThen = 2;
  Begin("nobody is there", untilItIsSilent + listens + 10);
  Idle(untilItIsSilent);
  const size_t before = sounds.size();
  Idle(listens);
  const auto heard = std::span(sounds).subspan(before);
  const bool speaks = std::ranges::any_of(heard, [](auto& sound) { return sound.starts_with("fx_tx_"); });
  if (speaks || heard.size() > nowAndThen) Fail("left lying, it still sounds:" + LastOf(sounds, heard.size(), " "));
}

void Visitor::PlayToTheEnd() {
  Begin("the helpful child plays", how_.patience);
  playsWell_ = true;
  while (!IsDone()) Move();
  playsWell_ = false;
  ExpectOneEnd();
}

void Visitor::PlayOneMove() {
  Begin("the helpful child makes a move", how_.patience);
  for (int before = presses_; presses_ == before && !IsDone();) Move();
}

void Visitor::PlayUntilFingerIsDown(int presses, int frames) {
  Begin("the helpful child is interrupted", how_.patience);
  presses += presses_;
  breaksOff_ = [=, this] { return presses_ > presses || (presses_ == presses && frames_ >= pressFrame_ + frames); };
  try {
    while (!IsDone()) Move();
  } catch (const BrokenOff&) {
  }
  breaksOff_ = nullptr;
}

void Visitor::PlayClumsily() {
  constexpr int wildTurns = 8, turns = 30;
  auto playWildly = [&](float seconds, int turn) {
    Begin("the wild child plays", seconds + 10);
    breaksOff_ = [this] { return frames_ % 4 == 0 && IsDone(); };
    try {
      isWild_ = true;
      PlayWildly(seconds, App::Options().seed + static_cast<uint64_t>(turn));
    } catch (const BrokenOff&) {
      LiftFingers(TouchPhase::Ended);
    }
    isWild_ = false;
    breaksOff_ = nullptr;
  };
  playWildly(how_.play ? 30 : 12, turns);
  for (int turn = 0; turn < turns && !how_.play && !IsDone(); ++turn) {
    if (turn % 3 == 1) {
      PlayUntilFingerIsDown(1, 3 + turn % 2 * 12);
      LiftFingers(TouchPhase::Cancelled);
      Step();
    }
    hasTwinFinger_ = turn % 4 != 3;
    PlayOneMove();
    LiftFingers(TouchPhase::Ended);
    hasTwinFinger_ = false;
    if (turn < wildTurns && !IsDone()) playWildly(2.5f, turn);
  }
}

void Visitor::GoToLobby() {
  Begin(fingers_.empty() ? "leaving it" : "leaving it with a finger down", 40);
  isInGame_ = false;
  voicesOfGame_.clear();
  while (!IsInGridLobby()) {
    std::vector<Ref<Voice>> voices = Audio::Playing();
    int before = presses_;
    how_.leave(*this);
    if (presses_ > before) voicesOfGame_ = voices;
    IdleUntil(IsInGridLobby, presses_ > before ? 1 : 0.3f);
  }
}

// The app's own sounds, such as the goodbye, may ring out, and the lobby's music comes back.
std::vector<std::string> Visitor::SoundsThatStay() {
  size_t asked = sounds.size();
  LiftFingers(TouchPhase::Cancelled);
  if (hand_) hand_->LetGo();
  Idle(1);
  const auto ofTheApp = Assets::Find<MainSoundsLib>("MainSoundsLib")->dataSoundsLib.arrayClipsFromRes;
  std::vector<std::string> found;
  for (auto& voice : Audio::Playing()) {
    const std::string& name = voice->Clip()->name;
    bool mayRingOut = std::ranges::count(ofTheApp, name) > 0;
    bool isOfGame =
        voice->IsLooping() || (!mayRingOut && std::ranges::find(voicesOfGame_, voice) != voicesOfGame_.end());
    if (isOfGame && !lobbyMusic_.contains(name)) found.push_back("sound \"" + name + "\", still playing");
  }
  voicesOfGame_.clear();
  for (size_t i = asked; i < sounds.size(); ++i)
    if (!lobbyMusic_.contains(sounds[i])) found.push_back("sound \"" + sounds[i] + "\", begun in the lobby");
  return found;
}

void Visitor::Leave() {
  GoToLobby();
  std::vector<std::string> sounding = SoundsThatStay(), found = leftovers_->Find();
  found.insert(found.end(), sounding.begin(), sounding.end());
  if (!found.empty()) Fail("back in the lobby, this stays of it:" + LastOf(found, 30, "\n    "));
}

bool OpenAlone(Player& player, const std::string& game) {
  const std::vector<CatalogueEntry> games = GamesOfCatalogue();
  const auto entry = std::ranges::find(games, game, &CatalogueEntry::Name);
  if (entry == games.end()) return false;
  KeepOnlyModule(entry->module);
  return (IsInGridLobby() || OpenGridLobby(player)) && OpenFromLobby(player, *entry);
}

}  // namespace lumo
