#include "minigames/story/baby_animals.h"

namespace lumo::Story {

REGISTER_TYPE(Minigame_BabyAnimals)
REGISTER_TYPE(BabyAnimals_ItemBabyAnimal)
REGISTER_TYPE(BabyAnimals_ItemParent)
REGISTER_TYPE(BabyAnimals_ItemShadow)
REGISTER_TYPE(Animator_BabyAnimals)

namespace {

constexpr int INDICATOR_COUNT = 10;
constexpr size_t SPAWNED_BABY_COUNT = 3;
constexpr float kHopHeight = 3, kHopTime = 2;

struct SfxName {
  static constexpr const char* Title = "fx_tx_title_baby_animals";
  static constexpr const char* BgMusic = "music_farm1";
  static constexpr const char* PreChildrenCelebration = "fx_successhigh6";
  static constexpr const char* ChildrenCelebrations = "fx_chearing2";
  static constexpr const char* OnSceneExit = "fx_cartoonslip";
  static constexpr std::array JumpInScene{"fx_rubber1", "fx_rubber2", "fx_rubber3"};
  static constexpr std::array DemandBabyTalk{"fx_tx_who_is_the_baby", "fx_tx_find_the_baby"};
  static constexpr std::array OnBabyTake{"fx_cartoonwink1", "fx_cartoonsuccess1"};
  static constexpr std::array BabySpawns{"fx_page15", "fx_page16", "fx_page11"};
  static constexpr std::array Voices{"chicken", "cow",   "duck",    "elephant", "horse",
                                     "lion",    "piggy", "penguin", "sheep",    "lizard"};

  static const char* GetBabySpawnSfx(size_t index) {  // the first babies have theirs in order
    return index < BabySpawns.size() ? BabySpawns[index] : Utils::GetRandomElement(BabySpawns);
  }
  static std::string Voice(Minigame_BabyAnimals::IdType kind) { return Voices.at(static_cast<size_t>(kind)); }
  static std::string GetAnimalSpecificSfx(Minigame_BabyAnimals::IdType kind) { return "fx_animals_" + Voice(kind); }
  static std::string BabyName(Minigame_BabyAnimals::IdType kind) { return "fx_tx_baby_" + Voice(kind); }
  static std::string GetAnimalHappySfx(Minigame_BabyAnimals::IdType kind) { return "fx_animals_happy_" + Voice(kind); }
};

}  // namespace

// ---- the game

void Minigame_BabyAnimals::OnFirstFrame() {
  Init();
  StartRoutine(RunStartUp());
  InitHelperHandCallback();
}

void Minigame_BabyAnimals::Init() {
  MiniGameBase::Init();
  SC_ProgressIndicator->SetTotalCount(INDICATOR_COUNT, true);
  _cloudsContainer->Init();
  _cloudsContainer->Move();
  _sun->Init();
  _unspawnedBabies = _babyAnimals;
  for (auto& baby : _babyAnimals) baby->Init();
  for (auto& parent : _parents) {
    parent->Init();
    parent->CallBack.Add(this, &Minigame_BabyAnimals::ParentReports);
  }
}

Routine Minigame_BabyAnimals::RunStartUp() {
  PlayMusic(SfxName::BgMusic);
  SC_TextTitle->Announce(SfxName::Title);
  co_await Pause(1.5f);
  SC_TextTitle->Burst();
  co_await Pause(1.6f);
  for (size_t i = 0; i < SPAWNED_BABY_COUNT; ++i) {
    co_await SpawnNextBaby(_babyPositions.at(i)->Position());
    co_await Pause(0.3f);
  }
  co_await SpawnCurrentParent();
  co_await Seconds(0.4f);
  OnHelperNeeded(nullptr);
}

Routine Minigame_BabyAnimals::SpawnNextBaby(Vec3 spot) {
  auto baby = Utils::GetRandomElementAndRemove(_unspawnedBabies);
  _currentSpawnedBabies.push_back(baby);
  baby->Spawn(spot);
  co_await Until([baby] { return baby->IsSpawned; });
}

Routine Minigame_BabyAnimals::SpawnCurrentParent() {
  co_await Pause(1);
  std::string kind = RandomElement(_currentSpawnedBabies)->objectID;
  auto parent = std::ranges::find_if(_parents, [&](auto& each) { return each->placeID == kind && !each->Baby; });
  if (parent == _parents.end()) throw std::runtime_error("Something went wrong");
  _currentParent = *parent;
  _currentParent->isLast = _currentScore + 1 == INDICATOR_COUNT;
  _currentParent->Spawn();
  co_await Until([this] { return _currentParent->IsSpawned; });
  childHelper->Playing();
}

void Minigame_BabyAnimals::ParentReports(std::string what, Ref<ItemPlaceBase>) {
  if (what == BabyAnimals_ItemParent::kTakes) {
    _releaseBabySpawnPos = _currentParent->Baby->DefaultPosition();
    std::erase(_currentSpawnedBabies, _currentParent->Baby);
  } else if (what == BabyAnimals_ItemParent::kHasIt) {
    _onBabyTakeParticles->Play();
    ManagerSounds::PlayEffect(SfxName::BabyName(_currentParent->Kind()));
    PlayGoodJob();
  } else if (what == BabyAnimals_ItemParent::kLeaves) {
    StartRoutine(ManageLevel());
  }
}

Routine Minigame_BabyAnimals::ManageLevel() {
  SC_ProgressIndicator->AddPoint();
  if (++_currentScore == INDICATOR_COUNT) co_return FinishLevel();
  if (!_unspawnedBabies.empty()) co_await SpawnNextBaby(_releaseBabySpawnPos);
  co_await SpawnCurrentParent();
}

void Minigame_BabyAnimals::FinishLevel() {
  StartRoutine(Celebrate());
  End(SC_ProgressIndicator);
}

Routine Minigame_BabyAnimals::Celebrate() {
  _finalCelebrationConfetti->Play();
  ManagerSounds::PlayEffect(SfxName::PreChildrenCelebration);
  co_await Seconds(0.95f);
  ManagerSounds::PlayEffect(SfxName::ChildrenCelebrations);
  co_await Seconds(2.25f);
  _fireWorksParticles->Play();
}

void Minigame_BabyAnimals::OnHelperNeeded(const Ref<ItemDrag>& tapped) {
  if (!_currentParent || !_currentParent->IsSpawned) return;
  if (tapped && tapped->objectID != _currentParent->placeID) return;
  for (auto& baby : _currentSpawnedBabies)
    if (baby->objectID == _currentParent->placeID && baby->state != ItemDrag::kDragged)
      return childHelper->Activate(baby->HelpPoint(), _currentParent->HelpPoint() + Vec2{0, 1});
}

// ---- a baby

void BabyAnimals_ItemBabyAnimal::Init() {
  objectID = EnumName(_idType);
  _dropRule.clicks = false;
  _posWithParent = Position();
  _shadow->SetParent(transform->Parent());
  _asFloating = Get<FloatingItem>();
  if (!_asFloating) throw std::runtime_error("Can't get reference from ItemFloating component");
  _asFloating->Init();
}

void BabyAnimals_ItemBabyAnimal::Spawn(Vec3 spawnPos) {
  SetDefaultPosition(spawnPos);
  SetPosition(spawnPos + Vec3{0, 4});
  SetActive(true);
  ManagerSounds::PlayEffect(SfxName::GetBabySpawnSfx(_spawneeNumber++), 0, 0.136f);
  Tween::Scale(this, defaultScale, 0.3f).SetFrom(0.0f).SetEase(Ease::OutBack);
  Tween::MoveY(this, spawnPos.y, 0.8f).OnComplete(this, [this] {
    SetState(kReady);
    IsSpawned = true;
    _asFloating->StartFloatingInTheAir();
  });
}

void BabyAnimals_ItemBabyAnimal::SetCarried(bool carried) {
  StoryDragItem::SetCarried(carried);
  carried ? _dragParticles->Play() : _dragParticles->Stop(false);
}

void BabyAnimals_ItemBabyAnimal::StartIdling() {
  Tween::KillTarget(_puppet->transform);
  _asFloating->StartFloatingInTheAir();
}

Sequence BabyAnimals_ItemBabyAnimal::GoToParent(const Ref<Transform>& parentShadow) {
  Sequence jump;
  jump.Append(Tween::Jump(this, _posWithParent, {.power = 3, .duration = 1}));
  jump.InsertCallback(0.6f, this, [this, parentShadow] {
    Vec3 full = _shadow->LocalScale();
    _shadow->SetActive(true);
    Tween::Scale(_shadow, full, 0.4f).SetFrom(full * 0.4f).OnComplete(this, [this, parentShadow] {
      _shadow->SetParent(parentShadow);
    });
  });
  return jump;
}

void BabyAnimals_ItemBabyAnimal::OnParentEnter() {
  SetCarried(false);
  ManagerSounds::StopSound(kDragSfx);
}

// ---- a parent

void BabyAnimals_ItemParent::Init() {
  constexpr float babysWidth = 3;
  _shadow->Init(_visual);
  placeID = EnumName(_idType);
  _posInMiddle = Position();
  _beyondScene =
      Utils::ScreenBounds2D().extents.x + _animator->_parentAnimator->WorldBounds().Size().x / 2 + babysWidth;
  SetOpen(false);
}

void BabyAnimals_ItemParent::SetOpen(bool open) {
  state = open;
  colliderBox->SetEnabled(open);
}

Sequence BabyAnimals_ItemParent::Hop(float toX) {
  float ground = _visual->Position().y;
  Sequence hops;
  hops.Append(Tween::MoveLocalY(_visual, kHopHeight, 0.5f).SetRelative().SetLoops(4, LoopType::Yoyo));
  hops.Join(Tween::MoveX(this, toX, kHopTime).SetEase(Ease::Linear));
  hops.InsertCallback(1, this, [] { ManagerSounds::PlayEffect(Utils::GetRandomElement(SfxName::JumpInScene)); });
  hops.OnUpdate(this, [this, ground] { _shadow->UpdateScale(ground, ground + kHopHeight); });
  return hops;
}

void BabyAnimals_ItemParent::Spawn() {
  SetPosition(Vec2{-_beyondScene, _posInMiddle.y});
  SetActive(true);
  Sequence arrival = Hop(_posInMiddle.x);
  arrival.AppendInterval(0.05f).AppendCallback(this, [this] {
    ManagerSounds::PlayEffect(SfxName::GetAnimalSpecificSfx(_idType));
    _animator->_parentAnimator->Play("call");
  });
  arrival.AppendInterval(0.41f).SetEase(Ease::OutQuad).OnComplete(this, [this] {
    ManagerSounds::PlayEffect(Utils::GetRandomElement(SfxName::DemandBabyTalk));
    SetOpen(true);
    IsSpawned = true;
  });
}

void BabyAnimals_ItemParent::Take(const Ref<ItemDrag>& item) {
  Baby = item->Get<BabyAnimals_ItemBabyAnimal>();
  CallBack.Raise(kTakes, this);
  SetOpen(false);
  Sequence jump = Baby->GoToParent(_shadow->transform);
  jump.InsertCallback(0.85f, this, [] { ManagerSounds::PlayEffect(Utils::GetRandomElement(SfxName::OnBabyTake)); });
  jump.InsertCallback(0.95f, this, [this] { CallBack.Raise(kHasIt, this); });
  jump.OnComplete(this, [this] { StartRoutine(LeaveWithBaby()); });
}

Routine BabyAnimals_ItemParent::LeaveWithBaby() {
  Baby->OnParentEnter();
  Baby->transform->SetParent(_visual);
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect(SfxName::GetAnimalHappySfx(_idType));
  co_await _animator->AnimateOnTake();
  co_await Seconds(0.7f);
  if (isLast) {
    co_await Seconds(kHopTime);
    co_return CallBack.Raise(kLeaves, this);
  }
  ManagerSounds::PlayEffect(SfxName::OnSceneExit);
  Hop(_beyondScene).SetEase(Ease::OutSine).OnComplete(this, [this] {
    CallBack.Raise(kLeaves, this);
    IsSpawned = false;
    SetActive(false);
  });
}

Routine Animator_BabyAnimals::AnimateOnTake() {
  _babyAnimator->SetTrigger("action");
  _parentAnimator->SetTrigger("action");
  co_await Seconds(_parentAnimator->ClipLength());
}

void BabyAnimals_ItemShadow::Init(const Ref<Transform>& originObject) {
  _originObj = originObject;
  _maxScale = transform->LocalScale();
}

void BabyAnimals_ItemShadow::UpdateScale(float minPosY, float maxPosY) {
  float height = std::clamp(Utils::Remap(_originObj->Position().y, minPosY, maxPosY), 0.0f, 1.0f);
  transform->SetLocalScale(_maxScale * (1 - height / 2));
}

}  // namespace lumo::Story
