#include "balloon/minigames/mini_game_base.h"

#include "balloon/content/aspect_ratio.h"
#include "balloon/minigames/child_helper.h"
#include "framework/ui/audio/speech.h"

namespace lumo::BalloonAdventure {

void MiniGameBase::Init(bool levelIsAirborne) {
  _levelIsAirborne = levelIsAirborne;
  if (land) DressFor(*land);
  for (auto& piece : _dragables) {
    piece->gameCamera = gameCamera;
    piece->Init();
  }
  for (auto& place : _places) {
    place->Init();
    place->CallBack.Add(this, &MiniGameBase::CountTake);
  }
  SetActive(false);
}

void MiniGameBase::Activate(const WorldBox& bounds, Callback<> onActivate) {
  SetPosition(bounds);
  if (IsTablet() && minigameID != "dinoeggs" && minigameID != "BirdEggs")
    transform->SetLocalScale(std::min(1.0f, 2 * bounds.extents.x / GetMinigameWidth()));
  SetActive(true);
  onActivate();
  ChildHelper::question = "";
  ChildHelper::Playing();
  StartRoutine(Arrive());
}

// Barrels swim on the sea, and treasure chests stand below it.
void MiniGameBase::DressFor(const DataLevel& level) {
  for (auto& part : GetAllInChildren<SpriteRenderer>(true)) {
    auto look = part->sprite ? level.looks.find(part->sprite->name) : level.looks.end();
    if (look != level.looks.end()) part->sprite = look->second;
  }
}

void MiniGameBase::CountTake(Ref<ItemPlace> place) {
  if (_isOver) return;
  ++_scoreReached;
  if (!GetDeactivationTerm()) return Scored(place);
  _isOver = true;
  Deactivate();
}

void MiniGameBase::Scored(const Ref<ItemPlace>&) { ChildHelper::Playing(); }

// ---- on the screen

bool MiniGameBase::IsTablet() { return AspectRatio({Screen::Size().x, Screen::Size().y}) == AspectRatio::Ratio::_4x3; }

void MiniGameBase::SetPosition(const WorldBox& bounds) {
  transform->SetPosition(Vec3{bounds.center.x, bounds.center.y - bounds.extents.y, 0});
}

template <class Item>
static float WidthOfRow(const std::vector<Ref<Item>>& items) {
  auto [left, right] = std::ranges::minmax(items, {}, [](auto& item) { return item->Position().x; });
  auto widest = std::ranges::max(items, {}, [](auto& item) { return item->ObjectWidthExtents(); });
  return right->Position().x - left->Position().x + 2 * widest->ObjectWidthExtents();
}

float MiniGameBase::GetMinigameWidth() const { return std::max(WidthOfRow(_places), WidthOfRow(_dragables)); }

// ---- dealing

Elements MiniGameBase::DistinctBalloons(size_t atLeast, AreAlike areAlike) const {
  Elements chosen;
  auto offer = [&](const DataElement& element) {
    if (std::ranges::none_of(chosen, [&](auto& other) { return areAlike(element, other); })) chosen.push_back(element);
  };
  for (auto& element : _poppedBalloons) offer(element);
  std::vector spare = levelElements;
  Utils::Shuffle(spare);
  for (auto& element : spare)
    if (chosen.size() < atLeast) offer(element);
  // Even a level with too few elements must let the ride go on.
  for (size_t i = 0; chosen.size() < atLeast; ++i) chosen.push_back(chosen.empty() ? DataElement() : chosen[i]);
  return chosen;
}

Ref<ItemDrag> MiniGameBase::PieceFor(const Ref<ItemPlace>& place) const {
  auto found = std::ranges::find(_dragables, place->placeID, [](auto& piece) { return piece->objectID; });
  return found == _dragables.end() ? nullptr : *found;
}

void MiniGameBase::ShufflePieces() {
  std::vector<Vec3> positions;
  for (auto& piece : _dragables) positions.push_back(piece->Position());
  Utils::Shuffle(positions);
  for (size_t i = 0; i < positions.size(); ++i) _dragables[i]->SetPosition(positions[i]);
}

Routine MiniGameBase::SpawnPlaces(float pause) {
  for (auto& place : _places) {
    place->Spawn(place->Position(), _levelIsAirborne);
    co_await Seconds(pause);
  }
}

Routine MiniGameBase::SpawnDrags(float pause) {
  for (auto& piece : _dragables) {
    piece->Spawn();
    co_await Seconds(pause);
  }
}

Routine MiniGameBase::SpawnRows(float pause) {
  co_await SpawnPlaces(0.25f);
  co_await Seconds(pause);
  ShufflePieces();
  co_await SpawnDrags(0.2f);
  AddCallbackToHelper();
}

// ---- voices and the hint

// Who has found a place for a piece already needs no telling.
void MiniGameBase::PlayIntroduction() {
  static constexpr std::array kLines{"fx_tx_sort_by_color", "fx_tx_sort_by_size", "fx_tx_match_the_silhouettes_de"};
  auto index = static_cast<size_t>(_introType);
  if (index >= kLines.size()) return Log::Error("not a proper type");
  const bool hasBegun = std::ranges::any_of(_dragables, [](auto& piece) { return !piece->colliderProduct->Enabled(); });
  Ask(kLines[index], !hasBegun);
}

void MiniGameBase::Ask(const std::string& question, bool aloud) {
  ChildHelper::question = question;
  if (aloud) ManagerSounds::PlayEffect(question);
  ChildHelper::Playing();
}

void MiniGameBase::AddCallbackToHelper() {
  ChildHelper::CallBackHelpNeeded = Callback<>(this, &MiniGameBase::RunHelper);
  ChildHelper::Playing();  // the count-down may have run out while things arrived
}

void MiniGameBase::RunHelper() {
  if (ItemDrag::IsOneHeld()) return ChildHelper::Playing();
  std::vector<Ref<ItemPlace>> open = _places;
  std::erase_if(open, [](auto& place) { return !place->IsOpen(); });
  if (open.empty()) return;
  const Ref<ItemDrag> tapped = std::exchange(ItemDrag::inQuestion, nullptr);
  auto own = std::ranges::find_if(open, [&](auto& place) { return tapped && place->placeID == tapped->objectID; });
  const Ref<ItemPlace> place = own == open.end() ? open.front() : *own;
  const Ref<ItemDrag> piece = own == open.end() ? PieceFor(place) : tapped;
  if (!piece || !piece->object->IsActive()) return;
  ChildHelper::Activate(piece->HelpPoint(), place->HelpPoint());
  if (place->nameSfx.empty() || Speech::IsNobodyThere()) return;
  ManagerSounds::PlayEffect(place->nameSfx);  // such as its colour
}

// ---- the end

void MiniGameBase::Finish(const Ending& ending) {
  ChildHelper::Playing();
  ChildHelper::CallBackHelpNeeded = nullptr;
  Sequence steps;
  steps.SetTarget(this);
  steps.InsertCallback(ending.hide, this, [this] {
    for (auto& place : _places) place->Hide();
    for (auto& piece : _dragables) {
      piece->state = ItemDrag::kOutOfPlay;
      PopAway(piece);
    }
  });
  steps.InsertCallback(ending.cheer, this, [this, ending] { Cheer(ending.effectGone - ending.cheer); });
  steps.InsertCallback(ending.cheer + 0.25f, this, [this] { ManagerSounds::PlayEffect(_onLevelDoneSecondaryTalk); });
  steps.InsertCallback(ending.cheer + 0.75f, this, &MiniGameBase::RemoveGame);
  steps.InsertCallback(ending.destroy, this, [this] { Destroy(Ref<SceneObject>(object)); });
}

// The confetti outlasts the game, so it clears itself away.
void MiniGameBase::Cheer(float effectSeconds) {
  ManagerSounds::PlayEffect(_onLevelDoneSfx);
  Ref<ItemParticleSystem> effect = _onLevelDoneParticles;
  effect->transform->SetParent(transform->Parent());
  effect->SetPosition(Vec3{effect->Position().x, -1 - Utils::ScreenBounds2D().extents.y, 0});
  effect->Play();
  effect->CallLater(effectSeconds, [effect] { Destroy(Ref<SceneObject>(effect->object)); });
}

void MiniGameBase::RemoveGame() {
  ChildHelper::Playing();
  SetActive(false);
  callback_finish();
}

}  // namespace lumo::BalloonAdventure
