#pragma once

#include "engine/engine.h"
#include "framework/ui/item_particle_system.h"
#include "framework/ui/utils.h"
#include "toolkit/minigame/child_helper.h"
#include "toolkit/minigame/item_drag.h"
#include "toolkit/minigame/item_place_base.h"

namespace lumo {

// The game of a scene, and the referee of its drags: items tell it where they are, it lights up the place they cover
// and tells a tap from a drop. Who has won calls End.
class MiniGameBase : public Component {
  FIELDS(Component, gameCamera, SC_ParticleTrail, SC_ChildHelper, isDistanceBasedTouch, rightLines, namesThings)
  METHODS(Component, Trigger_ButtonClick_Back)
  Ref<Camera> gameCamera;           // Init finds both in the game's scene,
  Ref<ChildHelper> SC_ChildHelper;  // unless the scene names others
  Event<std::string> CallBack_OnGameEnd;
  static constexpr const char *kWin = "Win", *kBack = "Back";
  Ref<ItemParticleSystem> SC_ParticleTrail;  // follows a dragged item
  bool isDistanceBasedTouch = false;         // only the nearest of several places counts
  std::string rightLines;   // what is put right is named by the line of this and its id: "fx_tx_color_"; or by none
  bool namesThings = true;  // what is picked up in silence, unless what is put right is named

  static inline Ref<ChildHelper> childHelper;
  static Ref<MiniGameBase> Instance() { return _instance; }

  virtual void Init();
  virtual void RemoveGame();
  virtual void TriggerGame() {}
  virtual void TouchDownProductDetails(Vec2 point) { (void)point; }
  virtual void TouchUpProductDetails(const Ref<ItemDrag>& itemDrag) { (void)itemDrag; }
  virtual Routine StartMiniGame() { co_return; }        // before the exit button shows
  virtual Routine WaitForAssetPreload() { co_return; }  // first of all

  static void TouchDownProduct(Vec2 point, const Ref<ItemDrag>& itemDrag);
  static void TouchMoveProduct(Vec2 point, const Ref<ItemDrag>& itemDrag);
  enum ReleaseKind { kNoGame = -1, kTap = 0, kDrop = 1 };
  static int TouchUpProduct(const Ref<ItemDrag>& itemDrag);  // not accepted
  static void TouchUpSimpleProduct();                        // accepted
  static void SayOnce(const std::string& instruction);       // the hand doesn't repeat it
  static void SayWhatIsRight(const std::string& id);
  // In silence: "fx_tx_star" for a "christmas_star", if there is such a name.
  static void SayNameOf(const std::string& picture);
  void TouchTry(const Ref<ItemDrag>& itemDrag);
  void TouchClear();

  // Praise in turn, shuffled after each round.
  static void PlayGoodJob(const std::string& name = "");
  static void PlayGoodJobSimple();

  template <class List>
  static auto RandomElement(const List& list) {
    return Utils::GetRandomElement(list);
  }
  template <class List>
  static void Shuffle(List& list) {
    Utils::ShuffleWith(SharedGenerator(), list);
  }

  void OnWake() override { Init(); }
  void Trigger_ButtonClick_Back() { CallBack_OnGameEnd.Raise(kBack); }
  void DisableCamera();

 protected:
  // How every game ends: no more hints, the stars leave once the last was seen, and kWin.
  void End(const Ref<Component>& stars = nullptr);
  // The usual way there, with confetti.
  void CelebrateWin(const Ref<Component>& stars, const Ref<ItemParticleSystem>& confetti);

  Ref<ItemDrag> _itemDragForHelp;  // tapped without being moved: the child asks where it belongs

 private:
  using LitPlace = std::pair<Ref<ItemDrag>, Ref<ItemPlaceBase>>;
  static RandomGenerator& SharedGenerator();  // of all shuffles of the games
  void NameThing(const ItemDrag& item) const;
  void PlaceTrail(Vec2 point);
  void EndDrag();

  static inline Ref<MiniGameBase> _instance;
  std::vector<Ref<ItemPlaceBase>> _touchSet;
  std::vector<LitPlace> _touchedItems;  // one for each item
};

}  // namespace lumo
