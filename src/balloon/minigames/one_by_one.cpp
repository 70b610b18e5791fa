#include "balloon/minigames/one_by_one.h"

#include "balloon/minigames/child_helper.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(Minigame_Boxes)
REGISTER_TYPE(Minigame_Numbers)
REGISTER_TYPE(Minigame_Shapes)
REGISTER_TYPE(NamedPiece)
REGISTER_TYPE(PassingBox)
REGISTER_TYPE(ItemShapePlace)

static constexpr int kShapesInPlay = 3;
static constexpr int kInFlight = 500;  // added to the drawing order: a box jumps in before the pieces

// ---- the games

void OneByOneGame::Init(bool levelIsAirborne) {
  MiniGameBase::Init(levelIsAirborne);
  ShufflePieces();
  std::ranges::sort(_dragables, {}, [](auto& piece) { return piece->Position().x; });
}

Routine OneByOneGame::Arrive() {
  Ref<ItemPlace> first = _places.front();
  _boxPos = first->Position();
  first->Spawn(_boxPos, _levelIsAirborne);
  co_await Until([first] { return first->IsOpen(); });
  co_await Seconds(_levelIsAirborne ? 0.5f : 1.25f);
  co_await SpawnDrags(0.2f);
  PlayIntroduction();
  AddCallbackToHelper();
}

void OneByOneGame::Scored(const Ref<ItemPlace>&) { StartRoutine(BringNextBox()); }

Routine OneByOneGame::BringNextBox() {
  co_await Seconds(_nextBoxDelay);
  _places.erase(_places.begin());
  if (!_places.empty()) _places.front()->Spawn(_boxPos, _levelIsAirborne, ChildHelper::Playing);
}

void OneByOneGame::Deal(const Elements& things) {
  for (size_t i = 0; i < _places.size(); ++i) {
    _places[i]->Get<PassingBox>()->SetPicture(things.at(i).sprite);
    Ref<NamedPiece> piece = PieceFor(_places[i])->Get<NamedPiece>();
    piece->SetPicture(things[i].sprite);
    piece->_iconNameSfx = things[i].sound;
  }
}

void Minigame_Boxes::Init(bool levelIsAirborne) {
  OneByOneGame::Init(levelIsAirborne);
  if (!land) return;
  Elements neighbours = land->arrayElements;
  Utils::Shuffle(neighbours);
  Deal(neighbours);
}

void Minigame_Numbers::Init(bool levelIsAirborne) {
  OneByOneGame::Init(levelIsAirborne);
  Deal(DistinctBalloons(_places.size()));
}

void Minigame_Shapes::Init(bool levelIsAirborne) {
  _nextBoxDelay = 3.5f;
  std::vector<Vec3> spots;
  for (auto& shape : _dragables) {
    spots.push_back(shape->Position());
    shape->SetActive(false);
  }
  for (auto& basket : _places) basket->SetActive(false);
  _dragables = Utils::GetElementsDistinctRandomly(_dragables, kShapesInPlay);
  for (size_t i = 0; i < _dragables.size(); ++i) _dragables[i]->SetPosition(spots[i]);
  std::erase_if(_places, [this](auto& basket) { return !PieceFor(basket); });
  Utils::Shuffle(_places);
  OneByOneGame::Init(levelIsAirborne);
}

// ---- their things

void NamedPiece::OnPlaceEnter() {
  ItemDrag::OnPlaceEnter();
  if (!_iconNameSfx.empty()) CallLater(_nameDelay, [this] { ManagerSounds::PlayEffect(_iconNameSfx); });
}

void PassingBox::SpawnOnGround(Vec3 pos, Callback<> onComplete) {
  SetPosition(pos);
  GrowShadow(0.2f, 0.45f, Ease::OutQuad);
  SetPosition(Vec3{Utils::ScreenBounds2D().extents.x + 3, 0, 0});
  SetActive(true);
  ShiftSortingOrder(kInFlight);
  Sequence jump;
  jump.SetTarget(this);
  jump.Append(Tween::Jump(this, pos, {.power = 4.5f, .duration = 0.7f}));
  jump.InsertCallback(0.2f, this, [this] { ManagerSounds::PlayEffect(_spawnStartSfx); });
  jump.InsertCallback(0.65f, this, [this] { PlayOneOf(_spawnEndSfxes); });
  jump.OnComplete(this, [this, onComplete] {
    ShiftSortingOrder(-kInFlight);
    PlayApart(_spawnParticles);
    Land(0.9f, onComplete);
  });
}

void PassingBox::ShiftSortingOrder(int by) {
  for (auto& part : _visualBody->GetAllInChildren<SpriteRenderer>(true)) part->order += by;
}

void PassingBox::Take(const Ref<ItemDrag>& product) {
  _isInAir = false;  // full, it floats no more
  ItemBox::Take(product);
}

Routine PassingBox::Celebrate() {
  PlayOneOf(_takeCelebrationSfxes);
  co_await Seconds(_leaveDelay);
  Hide();
}

Routine ItemShapePlace::Celebrate() {
  _recievedShape->SetActive(true);
  PlayApart(_onShapeRecievedParticles);
  co_await NameThenCelebrate();
  co_await Seconds(_leaveDelay);
  Hide();
}

}  // namespace lumo::BalloonAdventure
