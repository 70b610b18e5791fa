#pragma once

#include "bench/visit.h"
#include "child.h"
#include "ear.h"
#include "hand.h"
#include "leftovers.h"
#include "looks.h"

namespace lumo {

struct Resolution {
  int width, height;
};
constexpr Resolution kTablet{1024, 768}, kWide{1280, 720}, kPhone{1600, 720};

// The child as the tests and the sheets lead it: from the grid lobby into one game and back, as often as they like.
// Whatever goes wrong throws std::runtime_error with what a maker needs to know.
class Visitor : public Child {
 public:
  Visitor(const ListedGame& listed, Resolution screen, bool takesPictures = false);

  void Open();
  void LeaveItLying();  // untouched, until it must be silent
  void PlayToTheEnd();
  void PlayClumsily();  // wild fingers between the moves; moves with two fingers at once, or cancelled half-way
  void PlayUntilFingerIsDown(int presses, int frames);  // and leaves it there
  void PlayOneMove();
  void Leave();  // and looks for what stayed

  bool IsDone();
  bool IsPlayingFreely() const { return static_cast<bool>(how_.play); }
  int64_t Frames() const { return frames_; }
  int Presses() const { return presses_; }
  const std::map<int, Vec2>& FingersDown() const { return fingers_; }  // pixels
  std::function<void()> afterFrame, beforePress, onShow;

  void Show() override;
  void PassFrame(double seconds) override;
  void UseFinger(int finger, TouchPhase phase, Vec2 pixels = {}) override;
  std::string Situation() const;
  [[noreturn]] void Fail(const std::string& what) const;

 protected:
  explicit Visitor(const AppOptions& options);  // before the splash
  void Choose(const ListedGame& listed);
  void RememberTheLobby();
  void Begin(const std::string& doing, float patience);

 private:
  struct BrokenOff {};
  bool MayPressWildly(Vec2 pixels) override;
  void ChooseHand();
  Vec2 PressWithHand(int finger, Vec2 meant);
  void PutFinger(int finger, TouchPhase phase, Vec2 pixels);
  void CompareLooks(const std::string& misleading);
  void Move();
  void LiftFingers(TouchPhase how);
  void ExpectOneEnd();
  void GoToLobby();
  std::vector<std::string> SoundsThatStay();
  std::string WhereItStands() const;

  CatalogueEntry entry_;
  HowToPlay how_;
  std::optional<Hand> hand_;
  std::optional<Leftovers> leftovers_;
  Ear ear_;
  SeenAndWanted looks_;
  size_t heardBefore_ = 0;
  std::set<std::string> lobbyMusic_;
  std::vector<Ref<Voice>> voicesOfGame_;  // that sounded when the child took the way out

  std::string doing_;
  double deadline_ = 0;
  int visits_ = 0, presses_ = 0;
  int64_t frames_ = 0, pressFrame_ = 0, releaseFrame_ = 0;
  std::map<int, Vec2> fingers_;
  Vec2 pressedAt_;
  std::vector<std::string> lastTouches_;
  std::function<bool()> breaksOff_;
  bool isInGame_ = false, isWild_ = false, hasTwinFinger_ = false, playsWell_ = false;
};

// By its name in the catalogue, from a lobby that holds only its module.
bool OpenAlone(Player& player, const std::string& game);

}  // namespace lumo
