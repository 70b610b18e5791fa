#pragma once

#include "minigames/dragplace/swelling_place.h"
#include "toolkit/minigame/round_records.h"

// What the hive and the Christmas tree share: silhouettes appear on a tree, pieces are fed one by one onto a shelf,
// and the child drags each to its silhouette until all are filled.

namespace lumo::DragPlace {

class FeederPiece : public Product {
  FIELDS(Product)
  FeederPiece() {
    _manner.restOrder = 35;
    _manner.heldOrder = 36;
    _manner.shake = _manner.jumpAfterShake = 0.2f;
  }
  void Init() override;
  void SetState(int newState) override;
  void JumpToShelf(Vec3 from, Vec3 to);
};

class FeederShape : public SwellingPlace {
  FIELDS(SwellingPlace, SC_ParticleWin, SR_Main)
  Ref<ItemParticleSystem> SC_ParticleWin;
  Ref<SpriteRenderer> SR_Main;  // the silhouette

  void Init() override { TR_Content->SetActive(false); }
  void Show(bool anim) override;

 protected:
  virtual void Open() { canTake = true; }
  void Win();
};

class FeederGame : public RoundGame {
  FIELDS(RoundGame, arrayPlacePoints, arrayItemProducts, arrayPlaces, TR_Tree)
  std::vector<DataToyPlace> arrayPlacePoints;       // the slots of the shelf
  std::vector<Ref<FeederPiece>> arrayItemProducts;  // still to be fed; one for each silhouette
  std::vector<Ref<FeederShape>> arrayPlaces;
  Ref<Transform> TR_Tree;

 protected:
  FeederGame() { _hintOrder = HintOrder::FirstProduct; }
  Routine ShowSilhouettes();  // the tree wiggles, they come with a rising tune, the tree bounces
  void StartFeeder(float delay);

  virtual void Deliver(const Ref<FeederPiece>& piece, Vec3 slot) = 0;
  virtual void Filled(bool isLast) = 0;
  virtual void Bounce(Sequence& steps) = 0;  // the tree's other way to be glad

  float _feedInterval = 0.75f, _wiggleBack = 0.1f;  // seconds
  int _levelIndex = 0;                              // silhouettes filled

 private:
  enum TreeMove { kWiggle = 1, kBounce = 2 };
  void TreeAnimation(int state);
  Routine PlayNewShape(float delay);
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;

  Sequence _s{Tween()};
  RoutineHandle _c;
};

}  // namespace lumo::DragPlace
