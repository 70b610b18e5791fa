#pragma once

#include "puzzles/scene/picture_round.h"
#include "toolkit/slicing/slicer.h"

namespace lumo::Puzzles {

// A piece that bobs in its slot.
class SliceItemDrag : public SlicePiece {
 public:
  SliceItemDrag() { _trailFade = 0.3f; }
  void SetSlot(Vec2 slot, std::vector<Rect>& taken, Vec2 scale);  // on or beside it, where there is room
  Tween JumpToSlot(float seconds, float secondsToGrow);
  void Rest();
  void Swell() { Tween::Scale(this, _restingScale * 1.2f, 0.1f); }
  void TouchDown() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;
  std::string called;  // the line that names it in the hand

 private:
  bool LiesOn(const SlicePlace& other) const override;
  void ArrivedHome() override;

  Vec3 _restingScale{1, 1, 1};
};

// The item rides in unseen, and is cut on its way.
class CutRound : public PictureRound {
  FIELDS(PictureRound, slicer, scale)
  const std::vector<Ref<SliceItemDrag>>& Pieces() const { return _pieces; }
  Ref<SliceItemDrag> NextPiece() const;  // the first whose place waits for it
  void OnUpdate() override;

 protected:
  std::vector<Slicer::Ring> RenderAndGetRings(size_t pattern);
  void DrawPieces();
  void Deactivate() override;
  Routine StartTutorial();

  Ref<Slicer> slicer;
  float scale = 0.7f;  // of the pieces while they wait
  std::vector<Ref<SliceItemDrag>> _pieces;

 private:
  void IncressScore(Ref<SlicePlace> place);
  int _currentScore = 0;
};

// All pieces lie around the item's grey picture, and each has to go to its spot.
class Puzzle_ShapePieces : public CutRound {
  FIELDS(CutRound)

 private:
  void PrepareElement() override;
  void Activate() override;
  Routine ShowGrayRenderQuad();
};

// One shape is missing from the picture; of those that are offered, one fits.
class CutOutSliceSystem : public CutRound {
  FIELDS(CutRound)
  void OnLateUpdate() override;

 private:
  void PrepareElement() override;
  void Activate() override;
  Routine DealCandidates();
  void SendOthersAway(SlicePiece::Drop drop);

  Ref<SlicePlace> _activeItemPlace;
  Vec2 _candidateScale;  // while they wait
  bool _aCandidateHasLanded = false;
};

}  // namespace lumo::Puzzles
