#pragma once

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/text_title_animator.h"

// What every drag-and-place game is made of: places and products appear, the child drags each product to the place of
// its id, the place tells Told::kFinished, the game counts, praises and brings the next round, and in the end it is
// won.

namespace lumo {

// A thing to drag. It sparkles and swells in the hand, and goes home after a miss.
class Product : public ItemDrag {
  FIELDS(ItemDrag)
  static constexpr const char* kDragSfx = "fx_sparklesdrag";
  Product() { _autoScaleValue = 1.3f; }

  void Init() override;  // where it stands is its home, how big it is its defaultScale
  void Grow(float time = 0.3f, Ease ease = Ease::OutBounce);  // from nothing, at home; then it is ready
  void TouchDown() override;
  void CheckConditions() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;
  void SetSortingOrder(int orderId) override;  // of its group, or else of its body

 protected:
  enum class Sparkle { None, InHand, UntilHome };  // the last is ended by the place, if one takes it
  enum class TryAgain { Never, WhenRefused, Always };
  // What kinds of products differ in; each sets it in its constructor.
  struct Manner {
    std::string pickUpSound = "fx_drag2";  // or none
    int restOrder = 30, heldOrder = 31;
    float shake = 0.22f, jumpAfterShake = 0.3f, plainJump = 0.5f;  // seconds of the way home
    bool flashesRed = true;
    TryAgain saysTryAgain = TryAgain::Always;
    float jumpHeight = 2;  // with 0 it slides home
    Sparkle sparkle = Sparkle::InHand;
  } _manner;

  virtual void SetCarried(bool carried);  // from the touch until it is home again; it lies in front meanwhile
  virtual void StartIdling() {}           // ready at home: it may sway or float
  virtual void StopIdling() {}            // picked up; the tweens of its own transform are ended anyway
  void ArrivedHome() override;
  void LeaveHand();                      // the sparkle ends, and it shrinks back
  void StopMoving();                     // in the hand or on its way: there it stays
  void HopHome();                        // without a word
  void FloatInAir(float height = 0.2f);  // about its home, until it is picked up
};

// Tilts it to and fro, until its tweens are ended.
void Wobble(const Ref<Transform>& thing, float degrees);

void EatUp(const Ref<Transform>& food);  // in three bites, within a second

Routine Pause(float seconds);  // the game takes its time, not the child: the hint hand waits anew after it

class RoundGame : public MiniGameBase {
  FIELDS(MiniGameBase, SC_ProgressIndicator, SC_ParticleDone, SC_TextTitle, backMusic, audioGameTitle)
  Ref<ProgressIndicator> SC_ProgressIndicator;  // none in a game without stars
  Ref<ItemParticleSystem> SC_ParticleDone;
  Ref<TextTitleAnimator> SC_TextTitle;
  std::string backMusic, audioGameTitle;

 protected:
  // First thing in OnFirstFrame: Init of all products and places, the hint hand, the music, no stars yet.
  template <class Products, class Places>
  void StartUp(const Products& products, const Places& places) {
    _products.assign(products.begin(), products.end());
    _places.assign(places.begin(), places.end());
    StartUp();
  }
  void StartUp();  // of a game without things to drag
  virtual void PlaceFinished(const Ref<ItemPlaceBase>& place) {}

  // From the product that was tapped, or else a ready one, to the HelpPoint of its place.
  virtual void ShowHint();
  enum class HintOrder { FirstPlace, FirstProduct, LastProduct } _hintOrder = HintOrder::FirstPlace;
  Ref<ItemPlaceBase> PlaceOf(const Ref<ItemDrag>& product) const;  // the first shown one of its id, or none

  Routine Say(std::string line);             // and waits for its end
  Routine ShowTitle(float shownFor = 1.5f);  // or longer, until audioGameTitle is said; ends as the letters fly apart
  void After(float seconds, std::function<void()> action);
  void PraiseRound();  // a star and a good word
  void Win();
  void WinWithPraise();  // a good word in place of the confetti

 private:
  Ref<ItemDrag> ProductToShow() const;

  std::vector<Ref<ItemDrag>> _products;
  std::vector<Ref<ItemPlaceBase>> _places;
};

}  // namespace lumo
