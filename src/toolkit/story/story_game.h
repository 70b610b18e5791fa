#pragma once

#include "toolkit/minigame/round_game.h"

// What the games have in common that are played as one script: a title, characters that come one by one, rounds.

namespace lumo {

class StoryGame : public RoundGame {
  FIELDS(RoundGame, _useBgMusic)
  void OnWake() override {}  // its Init needs the whole scene, and comes in the first frame

 protected:
  void InitHelperHandCallback();
  // `tapped` is the item that the child has just tapped, if any. Where no hint is shown, the hand asks again later.
  virtual void OnHelperNeeded(const Ref<ItemDrag>& tapped) = 0;

  void PlayMusic(const std::string& music) const;

 private:
  void ShowHint() final;
  bool _useBgMusic = true;
};

// A product of gentler manners: a miss is no mistake, only a wrong place refuses it, and it sparkles until it is home.
// The place that it is handed to decides what becomes of it.
class StoryDragItem : public Product {
  FIELDS(Product)
  StoryDragItem();
  void Init() override {}  // it gets its home when it comes in
  void CheckConditions() override;
  void ToBack(bool anim) override;  // without a jump it stays where it is, out of reach

 protected:
  void SetCarried(bool carried) override;

 private:
  bool _isRaised = false;
};

// A thing hits the ground: its shadow grows from nothing, and its picture is squashed for a moment.
void AddLanding(Sequence& fall, const Ref<Transform>& shadow, Vec3 shadowScale, float shadowAt,
                const Ref<Transform>& picture, float squashAt);

}  // namespace lumo
