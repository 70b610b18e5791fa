#include "educational/maths/classic/harvesting_fruits.h"

#include "toolkit/effects/effects.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_HarvestingFruits)
REGISTER_TYPE(ItemObjectsBasket)

std::vector<int> DrawHarvests(std::vector<int> required, const std::vector<int>& optional, int rounds) {
  std::vector<int> numbers = std::move(required);
  while (std::ssize(numbers) < 2 * rounds) {
    // What came in every round once already could only meet itself.
    std::vector<int> free = optional;
    std::erase_if(free, [&](int number) { return std::ranges::count(numbers, number) >= rounds; });
    numbers.push_back(Random::Element(free));
  }
  Utils::Shuffle(numbers);
  for (size_t a = 0; a + 1 < numbers.size(); a += 2)
    for (size_t b = 0; b + 1 < numbers.size() && numbers[a] == numbers[a + 1]; b += 2)
      if (numbers[b] != numbers[a] && numbers[b + 1] != numbers[a]) std::swap(numbers[a], numbers[b]);
  return numbers;
}

static void AnimateHaningOnTree(const DragItem& fruit) {
  fruit->transform->SetAngle(Random::Range(10.0f, 15.0f));
  Tween::RotateLocal(fruit, {0, 0, Random::Range(-15.0f, -10.0f)}, Random::Range(1.0f, 2.0f))
      .SetEase(Ease::Linear)
      .SetLoops(-1, LoopType::Yoyo);
}

void Game_HarvestingFruits::Activate(const StartData& startData) {
  auto& numbers = StartDataAs<MathGamesStartData>(startData);
  _arrayNumbersToPlay = DrawHarvests(numbers.requiredNumbersList, numbers.optionalNumbersList, _roundsToPlay);
  ListenToTheGuide();
  ReportProgress();
  StartRoutine(RoundStartSequence());
}

void Game_HarvestingFruits::FillTrees() {
  Utils::Shuffle(SC_ArrayBaskets);
  std::vector<SpriteWithStroke> kinds = arrayAvailableSprites;
  for (int tree = 0; tree < std::ssize(SC_ArrayTrees); ++tree) {
    SpriteWithStroke kind = Utils::GetRandomElementAndRemove(kinds);
    std::erase_if(kinds, [&](auto& other) { return other.sprite == kind.evilTwin; });
    int number = _arrayNumbersToPlay.at(static_cast<size_t>(2 * _roundsPlayed + tree));
    SC_ArrayBaskets.at(static_cast<size_t>(tree))->SetData(number, tree, kind.sprite);
    for (auto& slot :
         Utils::GetElementsDistinctRandomly(SC_ArrayTrees[static_cast<size_t>(tree)]->Children(), number)) {
      DragItem fruit = _arrayActiveFruits.emplace_back(CopyAt(GO_ItemFruitObject, slot->Position(), transform));
      Dress(fruit, kind.sprite, tree);
      Listen(fruit);
    }
  }
}

Routine Game_HarvestingFruits::RoundStartSequence() {
  for (auto& fruit : std::exchange(_arrayActiveFruits, {})) Destroy(fruit->object);
  co_await Seconds(_tweaker.GSStartDelay);
  FillTrees();
  for (size_t i = 0; _roundsPlayed == 0 && i < SC_ArrayBaskets.size(); ++i) {
    SC_ArrayBaskets[i]->JumpIn(_tweaker.GSBasketAnimationJumpHeight, _tweaker.GSBasketAnimationDuration);
    Sounds::Play(_tweaker.GSBasketAnimationSound);
    co_await Seconds(_tweaker.GSBasketAnimationDelay);
  }
  co_await Seconds(_tweaker.GSDelayAfterBasketSpawns);
  if (_roundsPlayed == 0) Sounds::Play(gameIntroductionAudio());
  co_await Seconds(_tweaker.GSDelayAfterQuestionAudio);
  for (int index = 0; auto& fruit : _arrayActiveFruits) {
    Tween::Scale(fruit, 1, 0.5f).SetEase(Ease::OutBack);
    AnimateHaningOnTree(fruit);
    if (IsSounded(index++, _tweaker.GSFruitSpawnSoundRate)) Sounds::Play(_tweaker.GSFruitSpawnAudio);
    co_await Seconds(_tweaker.GSFruitSpawnDelay);
  }
  for (auto& fruit : _arrayActiveFruits) fruit->SetDragEnabled(true);
  SetRoundOpen(true);
}

void Game_HarvestingFruits::OnDragStart(const DragItem& fruit) {
  fruit->transform->SetAngle(0);
  Tween::Scale(fruit, 1.25f, 0.25f);
}

void Game_HarvestingFruits::OnDrag(const DragItem&) {
  for (auto& basket : SC_ArrayBaskets)
    basket->SetUpscaled(IsAnyHeld(_arrayActiveFruits, [&](auto& fruit) { return Reaches(fruit, basket->Position()); }));
}

void Game_HarvestingFruits::OnDragEnd(const DragItem& fruit) {
  for (auto& basket : SC_ArrayBaskets) basket->SetUpscaled(false);
  auto isOver = [&](auto& basket) { return Reaches(fruit, basket->Position()); };
  Ref<ItemObjectsBasket> basket = BasketFor(fruit);
  if (!isOver(basket)) {
    bool isMistake = std::ranges::any_of(SC_ArrayBaskets, isOver);
    ReturnToTree(fruit);
    if (isMistake) Mistake();
    return;
  }
  ForceStopHelper();
  Settle(fruit);
  basket->Take(fruit, _tweaker.DEAnimationJumpHeight, _tweaker.DEAnimationDuration);
  Sounds::Play(_tweaker.DECorrectSound);
  Sounds::Play(Sounds::Number(basket->GetCount()));
  if (!std::ranges::all_of(SC_ArrayBaskets, [](auto& each) { return each->IsFull(); })) return;
  SetRoundOpen(false);
  ++_roundsPlayed;
  ReportProgress();
  StartRoutine(RoundsRemain() ? RoundFinishedSequence() : GameFinishedSequence());
}

void Game_HarvestingFruits::ReturnToTree(const DragItem& fruit) {
  Tween::Scale(fruit, 1, 0.25f);
  Sounds::Play(_tweaker.DEReturningSound);
  fruit->SetDragEnabled(false);
  fruit->SortingBehaviour->SetReturningSort();
  auto hang = [fruit] {
    fruit->SortingBehaviour->SetDefaultSort();
    fruit->SetDragEnabled(true);
    AnimateHaningOnTree(fruit);
  };
  fruit->_itemInteractable->MoveToLocationWithJump(fruit->InitialPosition, _tweaker.DEAnimationJumpHeight,
                                                   _tweaker.DEAnimationDuration, false, hang);
}

Routine Game_HarvestingFruits::RoundFinishedSequence() {
  onCorrectAction();
  co_await Seconds(_tweaker.RFStartDelay);
  Sounds::Play(Praise());
  co_await Seconds(_tweaker.RFDelayAfterSuccessAudio);
  Sounds::Play(_tweaker.RFBasketAnimationSound);
  for (auto& basket : SC_ArrayBaskets) basket->SC_ParticleSystem->Play();
  co_await Seconds(_tweaker.RFDelayAfterBasketAnimation);
  Sounds::Play(_tweaker.RFFruitAnimationSound);
  for (auto& fruit : _arrayActiveFruits) Tween::Scale(fruit, 0.0f, 0.5f);
  co_await Seconds(_tweaker.RFDelayAfterFruitAnimation);
  StartRoutine(RoundStartSequence());
}

Routine Game_HarvestingFruits::GameFinishedSequence() {
  onCelebrate();
  co_await Seconds(_tweaker.FGStartDelay);
  Sounds::Play(Line("well_done"));
  SC_WinParticles->Play();
  Sounds::Play(_tweaker.FGWinParticlesSound);
  co_await Seconds(_tweaker.FGDelayAfterWinParticles + 0.5f);
  onComplete();
}

Ref<ItemObjectsBasket> Game_HarvestingFruits::BasketFor(const DragItem& fruit) const {
  return *std::ranges::find_if(SC_ArrayBaskets, [&](auto& basket) { return basket->FruitID == fruit->ItemID; });
}

std::optional<Move> Game_HarvestingFruits::NextMove() const {
  return MoveFirst(_arrayActiveFruits, [this](auto& fruit) { return BasketFor(fruit)->TR_FruitLocation->Position(); });
}

// ---- a basket

void ItemObjectsBasket::SetData(int number, int id, const Ref<Sprite>& sprite) {
  Number = number;
  FruitID = std::to_string(id);
  _count = 0;
  _neededObject->SetSprite(sprite);
  _neededObject->SR_Sprite->SetAlpha(0.7f);
  _missing->Show(sprite, number);
  for (auto& fruit : _missing->Pictures()) {
    fruit->SetAlpha(0.4f);
    PopUp(fruit, 0.2f);
  }
  Text_Number->text = "";
  if (transform->LocalScale().x > 0) SC_TargetChangeParticles->Play();  // at first it has yet to jump in
}

void ItemObjectsBasket::Take(const DragItem& fruit, float jumpHeight, float duration) {
  constexpr float kFruitSize = 2.5f;
  Arrangement row = Arrangement::Of(Number, kRow, kFruitSize);
  fruit->transform->SetParent(TR_FruitLocation);
  Catch(fruit, Vec3(row.places.at(static_cast<size_t>(_count))), jumpHeight, duration, true);
  Tween::Scale(fruit, row.cell / kFruitSize, duration);
  _missing->Pictures().at(static_cast<size_t>(_count))->SetActive(false);
  _neededObject->SR_Sprite->SetAlpha(1);
  Text_Number->text = std::to_string(++_count);
}

}  // namespace lumo::Educational::Maths
