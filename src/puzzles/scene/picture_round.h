#pragma once

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/item_particle_system.h"
#include "puzzles/scene/puzzle_base.h"

namespace lumo::Puzzles {

// The hand of the idle hints. Each gesture ends the one before; wait for it with co_await.
class PuzzleHand : public Component {
  FIELDS(Component)
  Tween Tap(Vec2 at, float angle = 0);
  Tween Rub(Vec2 from, Vec2 to);
  Tween PointAt(Vec2 piece);  // from the side of the screen's middle
  Tween Drag(Vec2 from, Vec2 to, Callback<bool> isOverTarget = {});
  void Stop();

 private:
  void AppearAt(Vec2 at, float angle = 0);
  Tween Keep(Tween gesture);

  Tween _gesture;
  Callback<bool> _isOverTarget;
};

// What the kinds that colour or cut the item's picture share: a round begins once and ends once, and gives the item
// back as it was.
class PictureRound : public PuzzleBase {
  FIELDS(PuzzleBase, handShowing, particle_Stars, particle_Trail, halpingHandtime, handShowingSound)
  static constexpr const char* kTrailSound = "fx_sparklesdrag";

  void StartPuzzle(const Ref<ItemObject>& obj, bool isFirstPuzzle) final;
  void Show() final;
  void Hide() final;
  bool IsPlaying() const { return _stage == Stage::Playing; }

 protected:
  virtual void PrepareElement() {}  // how the item rides in
  virtual void Activate() {}
  virtual void Deactivate() {}

  static float ScaleForScreen();  // of an item that is to fill it
  void ScaleElement(float scale);
  void ReportDone();
  void Reward(Vec2 at, float fadeIn = 0);  // stars and the next tune: up the scale, then down again
  void LeaveTrail(std::optional<Vec2> finger, float fadeIn = 0);
  void SayHint(const std::string& line) const;

  Ref<PuzzleHand> handShowing;
  float halpingHandtime = 5;
  std::string handShowingSound = "fx_tx_can_you_solve_this";

 private:
  enum class Stage { Hidden, Prepared, Playing, Done };
  Ref<ItemParticleSystem> particle_Stars, particle_Trail;
  Stage _stage = Stage::Hidden;
  int _rewards = 0;
  bool _hasTrail = false;
};

}  // namespace lumo::Puzzles
