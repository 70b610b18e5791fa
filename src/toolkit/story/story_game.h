#pragma once

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/text_title_animator.h"

// What the games have in common that are played as one script: a title, characters that come one by one, rounds.

namespace lumo {

class StoryGame : public MiniGameBase {
  FIELDS(MiniGameBase, _useBgMusic, SC_TextTitle, SC_ProgressIndicator)

 protected:
  void InitHelperHandCallback();
  // `tapped` is the item that the child has just tapped, if any. Where no hint is shown, the hand asks again later.
  virtual void OnHelperNeeded(const Ref<ItemDrag>& tapped) { (void)tapped; }

  void PlayMusic(const std::string& music) const;
  Routine Pause(float seconds);  // the child isn't idle meanwhile

  bool _useBgMusic = true;
  Ref<TextTitleAnimator> SC_TextTitle;
  Ref<ProgressIndicator> SC_ProgressIndicator;
};

// Grows in the hand, is judged where it is let go, and jumps back to its DefaultPosition unless a place takes it.
class StoryDragItem : public ItemDrag {
  FIELDS(ItemDrag)
  static constexpr int kRaise = 200;  // of the drawing order, while it is carried
  static constexpr const char* kDragSfx = "fx_sparklesdrag";

  void TouchDown() override;
  void CheckConditions() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;
  std::vector<Ref<ItemPlaceBase>> PlacesBelow() const;

 protected:
  virtual void SetCarried(bool carried) { (void)carried; }  // from the touch until it is home again
  virtual bool IsWrongDrop() const { return !PlacesBelow().empty(); }
  bool LiesOnAnything() const;
  void ScaleBack();
  void ArrivedHome() override;

  Ref<Renderer> _tinted;  // red after a wrong drop
  std::string _dropSfx = "fx_drop2";
  float _shakenJumpTime = 0.3f, _backJumpTime = 0.5f;
};

// A thing hits the ground: its shadow grows from nothing, and its picture is squashed for a moment.
void AddLanding(Sequence& fall, const Ref<Transform>& shadow, Vec3 shadowScale, float shadowAt,
                const Ref<Transform>& picture, float squashAt);

}  // namespace lumo
