#include "educational/shapes/sizes/cat_caring.h"

namespace lumo::Educational::Shapes::Sizes {

REGISTER_TYPE(Game_CatCaring)
REGISTER_TYPE(Item_Cat)
REGISTER_TYPE(ItemCat_CatContainer)

static constexpr float kQuick = 0.4f;

// ---- the rules

void Game_CatCaring::Activate(const StartData& startData) {
  for (auto& cat : _itemCatStartingList) cat->CatClickEvent.Set(this, &Game_CatCaring::OnCatCLicked);
  _dataPairsList = StartDataAs<SizeGamesHeightData>(startData).SizeGamesPairsList;
  Game_SizesBase::Activate(startData);
}

void Game_CatCaring::SetData() {
  _help.idle = _roundsPlayed == kClothes ? Help::Idle::Each : Help::Idle::Never;
  if (_roundsPlayed == kCats) return;
  const LevelQuestions& questions = _levelQuestionsList.at(_roundsPlayed - kClothes);
  SetQuestionValues(questions.BiggerValueQuestion, questions.SmallerValueQuestion);
  _biggerQuestionSfx = questions.BiggerQuestionSfx;
  _smallerQuestionSfx = questions.SmallerQuestionSfx;
  bool bowls = _roundsPlayed == kWater;
  _useSuffix = !bowls;
  bowls ? UseFirst(_itemBowlList) : UseFirst(_catCaringObjectList);
  SizeGamesPairs& set = _dataPairsList.at(_roundsPlayed - kClothes);
  for (size_t i = 0; i < _activeList.size(); ++i) {
    SizeGamesPairsData thing = Utils::GetRandomElementAndRemove(set.SizePairsDataList);
    _activeList[i]->SetID(thing.AnimalHeightValue);
    bowls ? _itemBowlList[i]->ShowWater() : PlaceObject(i, thing, set.PairType == "food");
  }
}

void Game_CatCaring::PlaceObject(size_t index, const SizeGamesPairsData& thing, bool isFood) {
  constexpr float kDownToFloor = 9.57f, kToyShadow = 3.1f;
  const Ref<ItemSizesComparable>& item = _activeList[index];
  item->SetPicture(thing.AnimalSprite, {thing.AnimalScaleMultiplier, isFood ? 1 : thing.AnimalScaleMultiplier});
  item->SetOutline(thing.AnimalOutlineSprite);
  item->ResizeCollider(false);
  item->transform->Find("Thought")->SetActive(_roundsPlayed != kToy);
  Vec3 anchor = Places().at(index)->Position();
  if (_roundsPlayed != kToy) return item->SetPosition(anchor);
  item->SetPositionWithPivot(anchor - Vec3(0, kDownToFloor));
  item->SetShadow(kToyShadow);
}

Routine Game_CatCaring::StartGameSequence() {
  if (_roundsPlayed == kCats) {
    co_await StartGameSequenceCats();
    co_return;
  }
  Routine opening = _roundsPlayed == kWater ? StartGameSequenceBowls() : BringObjects();
  co_await std::move(opening);
  co_await AskQuestion();
  _itemCat->Bark();
  co_await Seconds(0.2f);
  SetRoundOpen(true);
}

Routine Game_CatCaring::StartGameSequenceCats() {
  _sfxToPlay = _gameStartSfx;
  co_await Sounds::Say(_sfxToPlay);
  SetRoundOpen(true);
  for (auto& cat : _itemCatStartingList) cat->EnableCollider(true);
}

Routine Game_CatCaring::BringObjects() {
  const CatCaringTD& td = _tweaker;
  bool isToy = _roundsPlayed == kToy;
  if (!isToy) Tween::Scale(_wishes, 1, kQuick).SetEase(Ease::OutBack);
  co_await Seconds(td.DelayBeforeRoundStart);
  co_await SpawnAll(td.CatCaringItemSpawnSound, td.CatCaringItemSpawnTime, td.CatCaringItemSpawnEase,
                    td.DelayAfterSingleItemSpawn, !isToy, isToy);
}

Routine Game_CatCaring::StartGameSequenceBowls() {
  const CatCaringTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeBowlRoundStart);
  co_await SpawnAll(td.BowlSpawnSound, td.BowlSpawnTime, td.BowlSpawnEase, td.DelayAfterSingleBowlSpawn, false, true);
}

void Game_CatCaring::OnCatCLicked(Ref<Item_Cat> chosen) {
  if (_itemCat) return;
  _itemCat = chosen;
  chosen->SetChosen();
  SetRoundOpen(false);
  onWrongAction.Add(chosen, &Item_Cat::PlaySad);
  Sounds::Play("fx_smoke1");
  for (auto& cat : _itemCatStartingList) {
    if (cat == chosen) continue;
    Ref<ParticleElement> smoke = Copy(_smokeParticle->object, transform)->Get<ParticleElement>();
    smoke->SetPosition(cat->BodyPoint());
    smoke->Play();
    cat->Hide();
  }
  StartRoutine(RoundEndSequence());
}

std::optional<Move> Game_CatCaring::NextMove() const {
  if (_itemCat) return Game_SizesBase::NextMove();
  return Move{.from = _itemCatStartingList.at(0)->BodyPoint()};
}

void Game_CatCaring::Cleanup() {
  if (_itemCat) _itemCat->StopAnimalEatingSounds();
}

// ---- what the cat does with each thing

Routine Game_CatCaring::RoundEndSequence() {
  co_await Ending();
  co_await LeaveRound(_tweaker.DelayAfterRoundEnd);
}

Routine Game_CatCaring::Ending() {
  switch (_roundsPlayed) {
    case kCats: return WelcomeCat();
    case kClothes: return Dress();
    case kFood: return Feed();
    case kToy: return PlayWithToy();
    default: return Drink();
  }
}

Routine Game_CatCaring::WelcomeCat() {
  const CatCaringTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeCatRoundEnd);
  _itemCat->PlayHappy();
  co_await Seconds(td.DelayBeforeCatJumpToCenter);
  _itemCat->JumpToPos(_catCenterTR, td.JumpPower, td.JumpTime, td.JumpEase);
  co_await Seconds(td.DelayAfterCatJumpToCenter);
}

Routine Game_CatCaring::Dress() {
  const CatCaringTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeClothesRoundEnd);
  HideWrongObject(td.WrongClothesHideTime, td.WrongClothesHideEase);
  HideWishes();
  Sounds::Play(td.CorrectClotheSound);
  Toss(td.CorrectClothesScaleValue, td.CorrectClothesScaleEase, _itemCat->BodyPoint(),
       {.power = td.CorrectClothesJumpPower, .duration = td.CorrectClothesJumpTime}, td.CorrectClothesJumpEase);
  co_await Seconds(td.DelayAfterClothesJump);
  CorrectItem()->HideAtOnce();
  _itemCat->GetDressed();
  co_await Seconds(td.DelayAfterCatGetsDressed);
  _itemCat->PlayHappy();
  co_await Seconds(td.DelayAfterCatPlaysHappyAnimation);
}

Routine Game_CatCaring::Feed() {
  co_await Seconds(1.2f);
  HideWrongObject(kQuick, Ease::OutSine);
  HideWishes();
  Sounds::Play("fx_tinyjump");
  Toss(0.3f, Ease::OutQuad, _itemCat->GetMouthTr()->Position(), {.power = 2, .duration = kQuick}, Ease::InSine);
  co_await Seconds(kQuick);
  CorrectItem()->HideAtOnce();
  _starsParticle->SetPosition(CorrectItem()->Position());
  _starsParticle->Play();
  co_await Seconds(0.1f);
  _itemCat->Eat();
  co_await Seconds(2.1f);
  FinishMeal(_itemCat);
  co_await Seconds(1.4f);
  _itemCat->JumpToPos(_catBackgroundTR, 2, 0.5f, Ease::InSine);
}

Routine Game_CatCaring::PlayWithToy() {
  const CatCaringTD& td = _tweaker;
  Ref<ItemSizesComparable> toy = CorrectItem();
  co_await Seconds(td.DelayBeforeToyRoundEnd);
  HideWrongObject(td.WrongToysHideTime, td.WrongToysHideEase);
  Sounds::Play(td.CorrectToySound);
  Toss(0.8f, td.CorrectToyScaleEase, _toyTransform->Position(),
       {.power = td.CorrectToyJumpPower, .duration = td.CorrectToyJumpTime}, td.CorrectToyJumpEase);
  co_await Seconds(td.DelayAfterCorrectToyJump);
  _itemCat->PlayPlaying();
  Tween::PunchRotation(toy->GetContentTransform(), {0, 0, 60},
                       {.duration = td.DelayAfterCatPlayinAnimation, .vibrato = 3});
  co_await Seconds(td.DelayAfterCatPlayinAnimation);
  _itemCat->SetPlayingFalse();
  _itemCat->PlayHappy();
  co_await Seconds(td.DelayAfterCatPlaysHappyAnimation);
  Sounds::Play(td.CorrectToyHideSound);
  toy->Hide(td.CorrectToyHideTime, td.CorrectToyHideEase);
  co_await Seconds(td.DelayAfterCorrectToyHide);
}

Routine Game_CatCaring::Drink() {
  const CatCaringTD& td = _tweaker;
  Ref<Item_Bowl> bowl = CorrectItem().As<Item_Bowl>();
  HopTo(_itemCat, bowl->PetPlace());
  co_await Seconds(td.DelayBeforeWaterRundEnd);
  bowl->DrainBowlWater(td.DrainBowlWaterTime, td.DrainBowlWaterEase);
  co_await Seconds(td.DelayBeforeCatStartsDrinking);
  _itemCat->Drink();
  co_await Seconds(td.DrainBowlWaterTime);
  FinishMeal(_itemCat);
  bowl->StopParticles();
  co_await Seconds(td.DelayAfterCatPlaysHappyAnimation);
  HopTo(_itemCat, _catBackgroundTR->Position());
  co_await HideAll(td.BowlHideSound, td.BowlHideTime, td.BowlHideEase, td.DelayAfterSingleBowlHide);
}

void Game_CatCaring::HideWrongObject(float time, Ease ease) {
  for (auto& item : _activeList)
    if (item != CorrectItem()) item->Hide(time, ease);
}

void Game_CatCaring::HideWishes() { Tween::Scale(_wishes, 0.0f, kQuick).SetEase(Ease::InBack); }

void Game_CatCaring::Toss(float scale, Ease scaleEase, Vec3 to, JumpOptions jump, Ease jumpEase) {
  CorrectItem()->Scale(scale, kQuick, scaleEase);
  Tween::Jump(CorrectItem(), to, jump).SetEase(jumpEase);
}

// ---- a cat

void Item_Cat::OnPointerClick(PointerEvent& event) {
  _isChosen ? Item_Animal::OnPointerClick(event) : CatClickEvent(this);
}

void Item_Cat::JumpToPos(const Ref<Transform>& place, float jumpPower, float jumpTime, Ease jumpEase) {
  _isPetPlaying = true;
  _petAnimator->SetTrigger("Jumping");
  Tween::Jump(this, place->Position(), {.power = jumpPower, .duration = jumpTime})
      .SetEase(jumpEase)
      .OnComplete(this, [this] { SetPlayingFalse(); });
}

static constexpr const char *kNaked = "Naked", *kShirt = "Pink Shirt";

void Item_Cat::GetDressed() { _petAnimator->SetSkin(kShirt); }

void Item_Cat::ResetPet() {
  _isChosen = _isPetPlaying = false;
  transform->SetLocalPosition(_defPos);
  transform->SetLocalScale(1);
  SetActive(true);
  if (_petAnimator) _petAnimator->SetSkin(kNaked);
}

void ItemCat_CatContainer::OnDisable() {
  for (auto& cat : _catList) cat->ResetPet();
}

void Item_Cat::PlayPlaying() {
  _isPetPlaying = true;
  _petAnimator->SetTrigger("Playing");
}

}  // namespace lumo::Educational::Shapes::Sizes
