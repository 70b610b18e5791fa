#pragma once

#include "engine/draw/mesh.h"
#include "toolkit/minigame/item_drag.h"

namespace lumo {

// Where a piece belongs. It is unseen, grey while its piece is held over it, and in colour once it is filled.
class SlicePlace : public Component {
 public:
  Ref<MeshRenderer> Picture() const { return Get<MeshRenderer>(); }
  Ref<PolygonCollider> Outline() const { return Get<PolygonCollider>(); }
  bool IsFilled() const { return _isFilled; }
  void Touching();
  void TouchingOut();
  void ShowGray(bool shown);  // silently, as for a hint
  void Fill();

 private:
  bool _touching = false, _isFilled = false;
};

// An outlined part of the picture. It waits small (`defaultScale`) at its DefaultPosition and has its true size in the
// hand. Let go over its place it jumps in; over another it shakes, red, and goes home; elsewhere it just goes home.
class SlicePiece : public ItemDrag {
 public:
  static constexpr int kRestOrder = 30, kHeldOrder = 35;
  enum class Drop { Taken, WrongPlace, Nowhere };

  Ref<SlicePlace> place;
  Vec2 startPosition;  // where it covers its place
  Event<Drop> onDropped;
  Event<Ref<SlicePlace>> onPlaced;  // it has landed and is hidden; the place shows in its stead

  void BelongTo(const Ref<SlicePlace>& own, std::vector<Ref<SlicePlace>> all);
  void OnUpdate() override;
  void TouchDown() override;
  void CheckConditions() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;

 protected:
  // Unless told otherwise any place counts, filled or not, that the piece's box reaches.
  virtual bool LiesOn(const SlicePlace& other) const;
  void ArrivedHome() override;
  Ref<Renderer> Picture() const override { return _picture; }

  float _trailFade = 0;  // of its sound, when it is let go

 private:
  Drop Judge() const;
  void JumpIn();

  Ref<MeshRenderer> _picture;
  std::vector<Ref<SlicePlace>> _places;
};

}  // namespace lumo
