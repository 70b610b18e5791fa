#include "minigames/story/sort_toys.h"

namespace lumo::Story {

REGISTER_TYPE(Minigame_SortToys)
REGISTER_TYPE(SortToys_ItemToy)
REGISTER_TYPE(SortToys_ItemBasket)
REGISTER_TYPE(SittingCat_SortToys)
REGISTER_TYPE(StandingCat_SortToys)

namespace {

constexpr int INDICATOR_COUNT = 5;
constexpr size_t TOY_COUNT_PER_STAGE = 3;

struct SfxName {
  static constexpr const char* Title = "fx_tx_toysorting";
  static constexpr const char* Background = "music_spaceshort";
  static constexpr const char* AfterSpawnToysTalk = "fx_tx_sort_by_type";
  static constexpr const char* ToySpawn = "fx_pop1";
  static constexpr const char* BasketHide = "fx_smoke1";
  static constexpr const char* CatHide = "fx_smoke1";
  static constexpr const char* CatShow = "fx_smoke1";
  static constexpr const char* OnStageToStageCelebration = "fx_successhigh3";
  static constexpr const char* FinalCelebration = "fx_chearing2";
  static constexpr const char* MIAU = "fx_miau";
  static constexpr std::array BasketSpawn{"fx_piu1", "fx_piu2"};
  static constexpr std::array ToyEmplaceSounds{"fx_successhigh2", "fx_successhigh5"};
};

// The smoke stays when its owner goes, and comes back to it when it is over.
void PuffAt(const Ref<ParticleElement>& smoke, const Ref<Transform>& owner, const char* sound) {
  ManagerSounds::PlayEffect(sound);
  if (!smoke) return;
  smoke->transform->SetParent(owner->Parent());
  smoke->Play();
  ManagerTime::Delay(1, {&*smoke, [smoke, owner] { smoke->transform->SetParent(owner); }});
}

}  // namespace

// ---- the game

void Minigame_SortToys::OnFirstFrame() {
  Init();
  StartRoutine(RunStartUp());
  InitHelperHandCallback();
}

void Minigame_SortToys::Init() {
  MiniGameBase::Init();
  for (auto& basket : _baskets) {
    basket->Init();
    basket->CallBack.Add(this, &Minigame_SortToys::ToySettled);
  }
  Utils::Shuffle(_baskets);
  ChooseKinds();
  SC_ProgressIndicator->SetActive(false);
  PlayMusic(SfxName::Background);
}

void Minigame_SortToys::ChooseKinds() {
  Utils::Shuffle(kinds);
  for (size_t i = 0; i < _baskets.size(); ++i) {
    const std::vector<Ref<Sprite>>& its = kinds.at(i).toys;
    for (size_t sign = 0; sign < _baskets[i]->signs.size(); ++sign) _baskets[i]->signs[sign]->sprite = its.at(sign);
    for (size_t next = 0; auto& toy : _toys)
      if (toy->objectID == _baskets[i]->placeID) toy->ShowAs(its.at(next++));
  }
  for (size_t i = 0; i < _playedWith.size(); ++i) _playedWith[i]->sprite = kinds.at(i % _baskets.size()).toys.at(i);
}

Routine Minigame_SortToys::RunStartUp() {
  SC_TextTitle->Announce(SfxName::Title);
  co_await Pause(1.5f);
  SC_TextTitle->Burst();
  co_await Seconds(1);
  _sittingCat->Hide();
  co_await Until([this] { return _sittingCat->IsHidden; });
  co_await Pause(0.4f);
  co_await Seconds(_standingCat->Show());
  StartRoutine(SpawnBaskets());
  co_await Pause(3);
  SC_ProgressIndicator->SetTotalCount(INDICATOR_COUNT, true);
  co_await SpawnToys();
  co_await Seconds(0.4f);
  ManagerSounds::PlayEffect(SfxName::AfterSpawnToysTalk);
}

Routine Minigame_SortToys::SpawnBaskets() {
  std::vector<Vec3> positions;
  for (auto& basket : _baskets) positions.push_back(basket->Position());
  Utils::Shuffle(positions);
  for (size_t i = 0; i < _baskets.size(); ++i) {
    _baskets[i]->Spawn(positions[i], SfxName::BasketSpawn.at(i));
    co_await Seconds(0.8f);
  }
}

Routine Minigame_SortToys::SpawnToys() {
  if (_toyDropPlaces.size() < TOY_COUNT_PER_STAGE) throw std::runtime_error("tempPlace is null");
  Utils::Shuffle(_toyDropPlaces);
  for (size_t i = 0; i < TOY_COUNT_PER_STAGE; ++i) {
    ActiveToys.push_back(Utils::GetRandomElementAndRemove(_toys));
    ActiveToys.back()->Spawn(_toyDropPlaces[i]);
    co_await Pause(0.15f);
  }
}

void Minigame_SortToys::ToySettled(std::string, Ref<ItemPlaceBase> basket) {
  std::erase_if(ActiveToys, [&](auto& toy) { return toy->object == basket->currentItemProduct->object; });
  bool isTidy = ++_placedToysCount == TOY_COUNT_PER_STAGE;
  _standingCat->Enjoy(isTidy);
  if (!isTidy) return;
  _placedToysCount = 0;
  SC_ProgressIndicator->AddPoint();
  if (++_currentScore == INDICATOR_COUNT) return FinishLevel();
  StartRoutine(ManageLevel());
}

Routine Minigame_SortToys::ManageLevel() {
  co_await Seconds(1);
  RunSimpleCelebration();
  co_await Pause(1);
  PlayGoodJob();
  co_await Seconds(1);
  co_await SpawnToys();
}

void Minigame_SortToys::RunSimpleCelebration() {
  ManagerSounds::PlayEffect(SfxName::OnStageToStageCelebration);
  _celebrateStageParticles->Play();
}

void Minigame_SortToys::FinishLevel() {
  StartRoutine(Celebrate());
  End(SC_ProgressIndicator);
}

Routine Minigame_SortToys::Celebrate() {
  co_await Seconds(1.9f);
  RunSimpleCelebration();
  co_await Seconds(0.7f);
  ManagerSounds::PlayEffect(SfxName::FinalCelebration);
  _finalCelebrationParticles->Play();
}

void Minigame_SortToys::OnHelperNeeded(const Ref<ItemDrag>& tapped) {
  auto lying = ActiveToys;
  std::erase_if(lying, [](auto& toy) { return !toy->colliderProduct->Enabled(); });
  if (lying.empty()) return;
  Ref<ItemDrag> toy = tapped;
  if (!toy) toy = RandomElement(lying);
  for (auto& basket : _baskets)
    if (basket->placeID == toy->objectID) return childHelper->Activate(toy->HelpPoint(), basket->HelpPoint());
}

// ---- a toy

void SortToys_ItemToy::Spawn(Vec3 placePos) {
  SetPosition(placePos);
  SetDefaultPoint();
  ManagerSounds::PlayEffect(SfxName::ToySpawn);
  PopUp(this, 0.15f).OnComplete(this, [this] { SetState(kReady); });
}

void SortToys_ItemToy::SetCarried(bool carried) {
  StoryDragItem::SetCarried(carried);
  _shadow->SetActive(!carried);
  carried ? _dragTrail->Play() : DisableTrail();
}

void SortToys_ItemToy::DisableTrail() {
  _dragTrail->Stop(false);
  ManagerSounds::StopSound(kDragSfx);
}

void SortToys_ItemToy::OnBasketEnter(int sortingOrderChange) {
  StoryDragItem::SetCarried(false);
  _visualRender->order += sortingOrderChange * Utils::RandomDirection();
}

// ---- a basket

void SortToys_ItemBasket::Spawn(Vec3 pos, const std::string& spawnSfx) {
  Vec3 rest = _visual->LocalPosition();
  SetPosition(pos);
  _visual->SetLocalPosition(rest + Vec3{0, 15});
  SetActive(true);
  Sequence fall;
  fall.Append(Tween::MoveLocal(_visual, rest, 0.7f).SetEase(Ease::InQuint));
  fall.InsertCallback(0.659f, this, [spawnSfx] { ManagerSounds::PlayEffect(spawnSfx); });
  AddLanding(fall, _shadow, _shadow->LocalScale(), 0.56f, _visual, 0.665f);
  fall.OnComplete(this, [this] { state = 1; });
}

void SortToys_ItemBasket::Hide(bool) {
  PuffAt(_hideParticles, transform, SfxName::BasketHide);
  SetActive(false);
}

void SortToys_ItemBasket::Touching() {
  HighlightPlace(_touching, this, 1.18f, 0.1f);
  _lighting->SetActive(true);
}

void SortToys_ItemBasket::TouchingOut(bool anim) {
  ItemPlaceBase::TouchingOut(anim);
  _lighting->SetActive(false);
}

void SortToys_ItemBasket::Take(const Ref<ItemDrag>& item) {
  Ref<SortToys_ItemToy> toy = item->Get<SortToys_ItemToy>();
  size_t index = _toyPointsIndex++;  // at once: the next toy may come while this one still flies
  Ref<Transform> point = _toyPoints.at(index);
  toy->SetState(ItemDrag::kHidden);
  toy->colliderProduct->SetEnabled(false);
  toy->transform->SetParent(_toysContainer);
  Sequence jump;
  jump.Append(Tween::JumpLocal(toy, point->LocalPosition(), {.power = 3, .duration = 0.7f}));
  jump.Join(Tween::Scale(toy, point->LocalScale(), 0.3f));
  jump.InsertCallback(0.3f, this, [toy, index] { toy->OnBasketEnter(static_cast<int>(index)); });
  jump.InsertCallback(0.5f, this,
                      [] { ManagerSounds::PlayEffect(Utils::GetRandomElement(SfxName::ToyEmplaceSounds)); });
  jump.InsertCallback(0.65f, this, [this, toy] {
    _onTakeParticles->Play();
    toy->DisableTrail();
  });
  jump.OnComplete(this, [this, toy] {
    currentItemProduct = toy;
    CallBack.Raise("", this);
  });
}

// ---- the cats

void Cat_SortToys::Hide() {
  ManagerSounds::PlayEffect(SfxName::MIAU);
  _animator->Play("jump", {this, &Cat_SortToys::Dissapear});
}

void Cat_SortToys::Dissapear() {
  PuffAt(Smoke(), transform, SfxName::CatHide);
  SetActive(false);
  CallLater(1, {this, [this] { IsHidden = true; }});
}

float StandingCat_SortToys::Show() {
  PuffAt(_hideParticles, transform, SfxName::CatShow);
  PopUp(this, 0.06f).SetDelay(0.02f);
  CallLater(0.48f, {this, [this] {
                      ManagerSounds::PlayEffect(SfxName::MIAU);
                      _animator->Play("wave");
                    }});
  return _hideParticles->time;
}

}  // namespace lumo::Story
