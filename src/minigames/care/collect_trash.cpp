#include "minigames/care/collect_trash.h"

#include "minigames/care/care_pieces.h"

namespace lumo::Care {

REGISTER_TYPE(MiniGame_CollectTrash)
REGISTER_TYPE(ItemBucket_CollectTrash)
REGISTER_TYPE(ItemTrash_CollectTrash)

static constexpr int kInBin = 2, kCarried = 32;  // drawing orders

template <class Item>
static std::vector<ISpawnable*> AsSpawnables(const std::vector<Ref<Item>>& items) {
  std::vector<ISpawnable*> spawnables;
  for (auto& item : items) spawnables.push_back(&*item);
  return spawnables;
}

// ---- the game

void MiniGame_CollectTrash::OnFirstFrame() {
  Init();
  StartRoutine(RunStartup());
}

void MiniGame_CollectTrash::Init() {
  MiniGameBase::Init();
  InitHelperHandCallback();
  _clouds->Init();
  _sun->Init();
  _bear->Init();
  SC_TextTitle->Announce("fx_tx_title_clean_nature");
  SC_ProgressIndicator->SetTotalCount(_indicatorCount, _useAnimation);
  for (auto& [bucket, pieces] : _arrayDataGarbage) {
    bucket->Init();
    bucket->CallBack.Add(this, &MiniGame_CollectTrash::PieceBinned);
    for (auto& piece : pieces) {
      piece->objectID = bucket->placeID;
      piece->Init();
    }
  }
}

Routine MiniGame_CollectTrash::RunStartup() {
  ManagerSounds::PlayBackground("music_clouds", 0, 0, 0.7f);
  _clouds->Move();
  co_await Seconds(1.7f);
  SC_TextTitle->Burst();
  co_await Pause(0.7f);
  _bear->JumpFromScreen();
  co_await Until([this] { return _bear->HasJumped(); });
  co_await RunStage();
  co_await Seconds(1);
  SayOnce("fx_tx_lets_collect_trash");
}

Routine MiniGame_CollectTrash::RunStage() {
  GetSpawningItems(_bucketPositions.size());
  for (auto& piece : _arraySpawnedGarbages) piece->colliderProduct->SetEnabled(false);
  StartRoutine(SpawnItems(AsSpawnables(_arraySpawnedGarbages), _garbagePositions, 0.5f));
  co_await Pause(1.05f);
  StartRoutine(SpawnItems(AsSpawnables(_arraySpawnedBuckets), _bucketPositions, 0.75f));
  co_await Pause(1.75f);
  for (auto& piece : _arraySpawnedGarbages) piece->colliderProduct->SetEnabled(true);
}

void MiniGame_CollectTrash::GetSpawningItems(size_t count) {
  Shuffle(_arrayDataGarbage);
  _arraySpawnedBuckets.clear();
  _arraySpawnedGarbages.clear();
  for (size_t i = 0; i < count; ++i) {
    _arraySpawnedBuckets.push_back(_arrayDataGarbage.at(i).bucket);
    _arraySpawnedGarbages.push_back(_arrayDataGarbage[i].RandomTrash());
  }
  Shuffle(_arraySpawnedGarbages);
}

Routine MiniGame_CollectTrash::SpawnItems(std::vector<ISpawnable*> spawnables, std::vector<Vec2> endPositions,
                                          float delayBetweenSpawn) {
  for (size_t i = 0; i < endPositions.size(); ++i) {
    spawnables.at(i)->Spawn(endPositions[i], static_cast<int>(i) + 1);
    co_await Seconds(delayBetweenSpawn);
  }
}

void MiniGame_CollectTrash::PieceBinned(std::string, Ref<ItemPlaceBase>) {
  if (++_trashDroppedCount < _arraySpawnedBuckets.size()) return;
  _trashDroppedCount = 0;
  PlayGoodJob();
  StartRoutine(RestartStage());
}

Routine MiniGame_CollectTrash::RestartStage() {
  co_await Seconds(1.1f);
  for (auto& bucket : _arraySpawnedBuckets) {
    bucket->Disappear();
    co_await Seconds(0.5f);
  }
  SC_ProgressIndicator->AddPoint();
  StartRoutine(Bloom());
  if (++_stageDoneCount == _indicatorCount) co_return PlayFinalConfetti();
  co_await Pause(0.8f);
  for (auto& bucket : _arraySpawnedBuckets) bucket->SetActive(false);
  co_await RunStage();
}

Routine MiniGame_CollectTrash::Bloom() {
  for (auto& flower : _flowers.at(_stageDoneCount)->Children()) {
    PopUp(flower);
    ManagerSounds::PlayEffect("fx_pop1");
    co_await Seconds(0.15f);
  }
}

void MiniGame_CollectTrash::PlayFinalConfetti() {
  _sun->Satisfy();
  PopAway(_bear);  // he may just be looking in, where balloons rise
  ManagerSounds::PlayEffect("fx_chearing2");
  CelebrateWin(SC_ProgressIndicator, PS_FinalConfetti);
}

void MiniGame_CollectTrash::OnHelperNeeded(const Ref<ItemDrag>& tapped) {
  for (auto& bucket : _arraySpawnedBuckets) {
    if (tapped ? bucket->placeID != tapped->objectID : bucket->state != ItemBucket_CollectTrash::kOpen) continue;
    for (auto& piece : _arraySpawnedGarbages)
      if (piece->objectID == bucket->placeID) return childHelper->Activate(piece->HelpPoint(), bucket->HelpPoint());
  }
}

// ---- a piece of trash

void ItemTrash_CollectTrash::Init() {
  _manner.pickUpSound = "fx_take1";
  _manner.plainJump = 0.3f;
  _manner.heldOrder = kCarried;
  _trParent = transform->Parent();
  _defaultShadowScale = TR_Shadow->LocalScale();
}

void ItemTrash_CollectTrash::Spawn(Vec2 fallPos, int fallenNumber) {
  ManagerSounds::PlayEffect(fallenNumber == 1 ? "fx_swoosh1" : "fx_swoosh3", 0, 0.1f);
  transform->SetParent(_trParent);
  transform->SetLocalScale(defaultScale);
  SetSortingOrder(_manner.restOrder);
  SetPosition(fallPos);
  SetDefaultPoint();
  SetState(kHidden);
  SetActive(true);
  SR_Body->transform->SetLocalPosition(Vec2{fallPos.x > 0 ? 17.0f : -17.0f, 0});
  Sequence flight;
  flight.Append(Tween::JumpLocal(SR_Body, {}, {.power = 5, .duration = 0.35f}));
  AddLanding(flight, TR_Shadow, _defaultShadowScale, 0.28f, SR_Body->transform, 0.32f);
  flight.OnComplete(this, [this] { SetState(kReady); });
}

void ItemTrash_CollectTrash::SetCarried(bool carried) {
  StoryDragItem::SetCarried(carried);
  TR_Shadow->SetActive(!carried);
}

void ItemTrash_CollectTrash::CheckConditions() {
  auto isBin = [](const Ref<Collider>& other) { return bool(other->Get<ItemPlaceBase>()); };
  if (std::ranges::count_if(Query::InRect(colliderProduct->WorldBounds()), isBin) < 2)
    return StoryDragItem::CheckConditions();
  LeaveHand();  // between two bins it isn't clear which one was meant
  MiniGameBase::TouchUpSimpleProduct();
  ToBack(true);
}

void ItemTrash_CollectTrash::ToBack(bool anim) {
  StoryDragItem::ToBack(anim);
  if (!anim) Hide(false);
}

// ---- a bin

void ItemBucket_CollectTrash::Spawn(Vec2 fallPos, int fallenNumber) {
  SetPosition(fallPos);
  SetActive(true);
  TouchingOut(false);
  state = kFalling;
  TR_Bucket->SetActive(true);
  TR_Bucket->SetLocalPosition(Vec2{0, 12});
  Sequence fall;
  fall.Append(Tween::MoveLocal(TR_Bucket, {}, 0.7f).SetEase(Ease::InQuint));
  fall.InsertCallback(0.56f, this, [=] { ManagerSounds::PlayEffect("fx_impact" + std::to_string(fallenNumber)); });
  AddLanding(fall, TR_Shadow, _defaultShadowScale, 0.56f, TR_Bucket, 0.665f);
  fall.OnComplete(this, [this] { state = kOpen; });
}

void ItemBucket_CollectTrash::Take(const Ref<ItemDrag>& product) {
  if (state != kOpen) return product->ToBack(true);
  state = kFull;
  PS_TrailParticles->transform->SetParent(product->transform, false);
  PS_TrailParticles->Play();
  product->SetState(ItemDrag::kTaken);
  product->transform->SetParent(transform);
  ManagerSounds::PlayEffect("fx_page11");
  ManagerSounds::PlayEffect("fx_successhigh2", 0, 0.5f);
  TouchingOut(true);
  Tween::ShakeScale(this, {.duration = 0.25f, .strength = 0.1f, .vibrato = 5, .randomness = 0}).SetDelay(0.7f);
  Sequence jump;
  jump.Append(Tween::JumpLocal(product, {0, 0.6f}, {.power = 4, .duration = 0.6f}));
  jump.Join(Tween::Scale(product, product->transform->LocalScale() * 0.8f, 0.5f).SetEase(Ease::Linear));
  jump.InsertCallback(0.3f, this, [product] { product->SetSortingOrder(kInBin); });
  jump.OnComplete(this, [this, product] { Swallow(product); });
}

void ItemBucket_CollectTrash::Swallow(const Ref<ItemDrag>& product) {
  ManagerSounds::StopSound(StoryDragItem::kDragSfx);
  PS_TrailParticles->transform->SetParent(transform, false);
  PS_TrailParticles->Stop(false);
  ManagerSounds::PlayEffect("fx_correct9");
  PS_Correct->Play();
  product->SetActive(false);
  CallBack.Raise(Told::kDone, this);
}

void ItemBucket_CollectTrash::Disappear() {
  TR_Shadow->SetActive(false);
  TR_Bucket->SetActive(false);
  PS_SmokeParticles->Play();
  ManagerSounds::PlayEffect("fx_smoke1");
}

}  // namespace lumo::Care
