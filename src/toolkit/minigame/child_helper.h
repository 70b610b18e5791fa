#pragma once

#include "engine/engine.h"

namespace lumo {

// The hand that shows an idle child what to do. It waits, each time a little longer, then asks the game for a hint; the
// game answers with one of the Activate forms, and what is to be done is said again, if nobody speaks. Call Playing
// after everything the child does.
class ChildHelper : public Component {
  FIELDS(Component, TR_Hand, SR_Hand, TR_HandInner, TR_Selection, SR_Selection, totalTimeToWait, timeMove, question)
  Ref<Transform> TR_Hand;
  Ref<SpriteRenderer> SR_Hand;
  Ref<Transform> TR_HandInner;  // taps
  Ref<Transform> TR_Selection;  // the glow under the hand
  Ref<SpriteRenderer> SR_Selection;
  int indexTime = 0;
  std::vector<float> totalTimeToWait{5, 8, 12};  // seconds, first wait to last
  float timeWaitValue = -1;                      // left to wait; 0 once it has asked, -1 switched off
  float timeMove = 1;                            // from start to target
  std::string question;                          // unless told, the last one that was heard

  Event<> CallBackHelpNeeded;
  Event<> OnSingleHelpComplete;  // a hint on an object is over

  void Init();
  void Activate(Vec3 from, Vec3 to);                      // the hand moves
  void PointTheWay(Vec3 from, std::function<Vec3()> to);  // to something that moves itself
  void Activate(Vec3 from);                               // it taps
  void Activate(Vec3 from, Callback<> onComplete);
  void Activate(const Ref<Transform>& parent);  // it pulses on an object and moves with it

  void Playing();       // the child acts: wait anew
  void Upgrade();       // and longer from now on
  void Trigger_Help();  // a hint now
  void Stop();
  void Kill();  // no more hints in this game
  void StopHelperHandCountDown() { _isInAction = true; }
  void ContinueHelperHandCountDown() { _isInAction = false; }
  bool IsInAction() const { return _isInAction; }
  struct Hint {
    Vec3 from, to;  // the same point for a tap
  };
  std::optional<Hint> ShownHint() const;
  void EnterFrame();  // for games that count the time themselves
  void SetLayerSelection(int index, std::string_view layer);

  void OnWake() override;
  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  Routine AskSoon();
  void NextWait();
  void Begin(float fadeTime);
  void PlaceAt(Vec3 point);
  void TapFourTimes(Callback<> atEnd);
  void EndTweens();
  void ReturnHome();

  bool _done = false, _isInAction = false;
  Sequence _s{Tween()};
  Hint _hint;
  Ref<Transform> _parent, _selectionParent;
  Vec3 _handScale{1, 1, 1}, _selectionScale{1, 1, 1};
  float _scaleDefault = 1;
};

}  // namespace lumo
