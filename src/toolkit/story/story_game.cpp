/*
 * Gives the script-like games their common behaviour: a call for help goes through ShowHint to the
 * game's own OnHelperNeeded, and music plays only where the game wants it. Story items settle
 * their drop through the rules set in their constructor, and AddLanding adds shadow and squash to
 * a fall that the caller builds.
 */
#include "toolkit/story/story_game.h"

namespace lumo {

void StoryGame::InitHelperHandCallback() { SC_ChildHelper->CallBackHelpNeeded.Set(this, &StoryGame::ShowHint); }

void StoryGame::ShowHint() {
  // The exchange empties the field before the game is asked, so one tap is handed over once and a
  // later call gets null.
  OnHelperNeeded(std::exchange(_itemDragForHelp, nullptr));
  if (!SC_ChildHelper->ShownHint()) SC_ChildHelper->Playing();
}

void StoryGame::PlayMusic(const std::string& music) const {
  if (_useBgMusic) ManagerSounds::PlayBackground(music);
}

// ---- an item

StoryDragItem::StoryDragItem() {
  _autoScaleValue = 1.1f;
  _dropRule = {.clicks = true, .onlyPlacesRefuse = true, .isQuiet = true};
  _manner = {.pickUpSound = "", .saysTryAgain = TryAgain::WhenRefused, .sparkle = Sparkle::UntilHome};
}

void StoryDragItem::CheckConditions() {
  LeaveHand();
  JudgeDrop();
}

void StoryDragItem::ToBack(bool anim) {
  if (anim) return Product::ToBack(true);
  if (state == kRejected) ManagerSounds::StopSound(kDragSfx);  // it sparkles on its way home, too
  StopMoving();
  SetState(kHidden);
}

// Without a sorting group its picture keeps the order that the scene gave it, plus this while it is carried.
void StoryDragItem::SetCarried(bool carried) {
  constexpr int raise = 200;
  if (SG) return Product::SetCarried(carried);
  // The order changes only when the flag does: two calls with true raise it by 200 once, and one
  // false takes that back.
  if (Picture() && std::exchange(_isRaised, carried) != carried) Picture()->order += carried ? raise : -raise;
}

void AddLanding(Sequence& fall, const Ref<Transform>& shadow, Vec3 shadowScale, float shadowAt,
                const Ref<Transform>& picture, float squashAt) {
  shadow->SetActive(false);
  shadow->SetLocalScale(0);
  fall.InsertCallback(shadowAt, &*shadow, [shadow] { shadow->SetActive(true); });
  fall.Insert(shadowAt, Tween::Scale(shadow, shadowScale, 0.2f));
  // Measured when the fall is built, not when it plays: a height of 1 goes to 0.9 and, by the
  // second loop, back to 1.
  const float flat = picture->LocalScale().y * 0.9f;
  fall.Insert(squashAt, Tween::ScaleY(picture, flat, 0.08f).SetEase(Ease::Linear).SetLoops(2, LoopType::Yoyo));
}

}  // namespace lumo
