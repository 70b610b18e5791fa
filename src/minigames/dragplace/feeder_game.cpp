#include "minigames/dragplace/feeder_game.h"

namespace lumo::DragPlace {

// ---- the game

Routine FeederGame::ShowSilhouettes() {
  constexpr size_t kNotes = 9;
  TreeAnimation(kWiggle);
  for (size_t i = 0; i < arrayPlaces.size(); ++i) {
    arrayPlaces[i]->Show(true);
    ManagerSounds::PlayEffect("fx_colortune" + std::to_string(i < kNotes ? i + 1 : kNotes - 1));
    co_await Pause(0.2f);
  }
  TreeAnimation(kBounce);
}

void FeederGame::StartFeeder(float delay) {
  _c.Stop();
  _c = StartRoutine(PlayNewShape(delay));
}

Routine FeederGame::PlayNewShape(float delay) {
  co_await Pause(delay);
  while (!arrayItemProducts.empty()) {
    auto slot = std::ranges::find_if(
        arrayPlacePoints, [](auto& place) { return !place.itemDrag || place.itemDrag->state == ItemDrag::kTaken; });
    if (slot == arrayPlacePoints.end()) co_return;
    Ref<FeederPiece> piece = Utils::GetRandomElementAndRemove(arrayItemProducts);
    slot->itemDrag = piece;
    Deliver(piece, slot->TR_Point->Position());
    co_await Pause(_feedInterval);
  }
}

void FeederGame::PlaceFinished(const Ref<ItemPlaceBase>&) {
  After(0.4f, [this] {
    TreeAnimation(Random::Range(1, 3));
    PlayGoodJob();
  });
  bool isLast = ++_levelIndex == std::ssize(arrayPlaces);
  Filled(isLast);
  if (!isLast) StartFeeder(0.5f);
}

void FeederGame::TreeAnimation(int state) {
  _s.Complete();
  _s = Sequence();
  _s.SetTarget(TR_Tree);
  if (state == kBounce) return Bounce(_s);
  _s.Append(Tween::Rotate(TR_Tree, {0, 0, 5}, 0.1f));
  _s.Append(Tween::Rotate(TR_Tree, {0, 0, -5}, _wiggleBack));
  _s.Append(Tween::Rotate(TR_Tree, {}, 0.1f));
}

// ---- a piece

void FeederPiece::Init() {
  Product::Init();
  SetActive(false);
}

void FeederPiece::SetState(int newState) {
  state = newState;
  if (state == kTaken) SetSortingOrder(_manner.restOrder);
}

void FeederPiece::JumpToShelf(Vec3 from, Vec3 to) {
  SetState(kRejected);  // out of reach while it flies
  SetActive(true);
  SetDefaultPosition(to);
  SetPosition(from);
  Tween::Jump(this, to, {.power = 4, .duration = 0.5f}).OnComplete(this, [this] { ArrivedHome(); });
}

// ---- a silhouette

void FeederShape::Show(bool) {
  TR_Content->SetActive(true);
  TR_Content->SetLocalScale(0);
  Tween::Scale(TR_Content, 1.0f, 0.2f).SetEase(Ease::OutBounce).OnComplete(this, [this] { Open(); });
}

void FeederShape::Win() {
  SC_ParticleWin->Play();
  CallBack.Raise(Told::kFinished, this);
}

}  // namespace lumo::DragPlace
