#include "educational/maths/classic/fruits_in_basket.h"

#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_FruitsInBasket)

static constexpr int kRounds = 5;

void Game_FruitsInBasket::Activate(const StartData& startData) {
  _arrayRequiredNumbers = StartDataAs<MathGamesStartData>(startData).requiredNumbersList;
  _roundsToPlay = kRounds;
  ListenToTheGuide();
  for (auto& bunch : SC_ArrayItemFruits) {
    bunch->SetDefualtVariables();
    Listen(bunch);
  }
  ReportProgress();
  StartRoutine(StartGame());
}

void Game_FruitsInBasket::DealBunches() {
  _filledBaskets.clear();
  Utils::Shuffle(SC_ArrayItemBaskets);
  Utils::Shuffle(arrayAvailableSprites);
  std::vector<int> numbers =
      Utils::GetElementsDistinctRandomly(_arrayRequiredNumbers, static_cast<int>(SC_ArrayItemFruits.size()));
  for (size_t i = 0; i < SC_ArrayItemFruits.size(); ++i) {
    const DragItem& bunch = SC_ArrayItemFruits[i];
    Unsettle(bunch);
    bunch->ResetItem();
    Ref<PictureGroup> fruits = bunch->GetInChildren<PictureGroup>();
    fruits->Show(arrayAvailableSprites.at(i).sprite, numbers.at(i));
    fruits->Wobble();
    SC_ArrayItemBaskets.at(i)->Number = numbers[i];
    SC_ArrayItemBaskets[i]->Text_Number->text = bunch->ItemID = std::to_string(numbers[i]);
  }
}

Routine Game_FruitsInBasket::StartGame() {
  co_await Seconds(_tweaker.GSStartDelay);
  DealBunches();
  co_await Seconds(_tweaker.GSDelayBeforeIntroAudio);
  for (auto& bunch : SC_ArrayItemFruits) {
    Tween::Scale(bunch, 1, _tweaker.GSFruitAnimationDuration).SetEase(Ease::OutBack);
    Sounds::Play(_tweaker.GSFruitAnimationSound);
    co_await Seconds(_tweaker.GSFruitSpawnDelay);
  }
  co_await BringBaskets();
  if (_roundsPlayed == 0) Sounds::Play(gameIntroductionAudio());
  SetUnplacedDraggable(true);
  SetRoundOpen(true);
}

Routine Game_FruitsInBasket::BringBaskets() {
  if (_roundsPlayed > 0) {
    Sounds::Play(_tweaker.GSBasketSecondaryAnimationSound);
    for (auto& basket : SC_ArrayItemBaskets) Tween::Scale(basket, 1, _tweaker.GSBasketSecondaryAnimationDuration);
    co_await Seconds(_tweaker.GSBasketSecondaryAnimationDuration);
    co_return;
  }
  for (auto& basket : SC_ArrayItemBaskets) {
    basket->JumpIn(_tweaker.GSBasketAnimationJumpHeight, _tweaker.GSBasketAnimationDuration);
    Sounds::Play(_tweaker.GSBasketAnimationSound);
    co_await Seconds(_tweaker.GSBasketAnimationDelay);
  }
}

void Game_FruitsInBasket::ProcessClick(Vec2 point) {
  if (Ref<ItemBasket> basket = ItemAt<ItemBasket>(point)) Sounds::Play(Sounds::Number(basket->Number));
}

// One that a finger holds is left alone, or it would never hear of its drop.
void Game_FruitsInBasket::SetUnplacedDraggable(bool draggable) {
  for (auto& bunch : SC_ArrayItemFruits)
    if (!bunch->IsOnCorrectLocation && !bunch->_itemInteractable->HasDragStarted()) bunch->SetDragEnabled(draggable);
}

void Game_FruitsInBasket::OnDragStart(const DragItem& bunch) {
  Tween::Scale(bunch, 1.2f, 0.15f);
  // Not over the instruction or a number.
  if (!Speech::IsSpeaking())
    Sounds::Play("fx_tx_" + bunch->GetInChildren<PictureGroup>()->Pictures().at(0)->sprite->name);
  SetUnplacedDraggable(false);
}

bool Game_FruitsInBasket::IsOver(const DragItem& bunch, const Ref<ItemBasket>& basket) const {
  return !Utils::Contains(_filledBaskets, basket) && Reaches(bunch, basket->Position());
}

void Game_FruitsInBasket::OnDrag(const DragItem& bunch) {
  for (auto& basket : SC_ArrayItemBaskets) basket->SetUpscaled(IsOver(bunch, basket));
}

void Game_FruitsInBasket::OnDragEnd(const DragItem& bunch) {
  Tween::Scale(bunch, 1, 0.15f);
  for (auto& basket : SC_ArrayItemBaskets) basket->SetUpscaled(false);
  SetUnplacedDraggable(true);
  if (IsOver(bunch, BasketFor(bunch))) return Place(bunch, BasketFor(bunch));
  Sounds::Play("fx_cartoonjump1");
  bunch->GetBackToDefaultPosition();
  if (std::ranges::any_of(SC_ArrayItemBaskets, [&](auto& basket) { return IsOver(bunch, basket); })) Mistake();
}

void Game_FruitsInBasket::Place(const DragItem& bunch, const Ref<ItemBasket>& basket) {
  constexpr float kJumpHeight = 2, kJumpTime = 0.5f;
  ForceStopHelper();
  Settle(bunch);
  // The basket may still be enlarged.
  Vec3 place = basket->Position() + basket->TR_FruitLocation->LocalPosition();
  basket->Catch(bunch, place, kJumpHeight, kJumpTime, false);
  Ref<PictureGroup> fruits = bunch->GetInChildren<PictureGroup>();
  fruits->DisableStrokes();
  fruits->MoveInto(ItemBasket::kRow, kJumpTime);
  basket->SC_ParticleSystem->Play();
  Sounds::Play("fx_successhigh1");
  Sounds::Play(Sounds::Number(basket->Number));
  _filledBaskets.push_back(basket);
  if (_filledBaskets.size() < SC_ArrayItemBaskets.size()) return;
  SetRoundOpen(false);
  ++_roundsPlayed;
  ReportProgress();
  StartRoutine(RoundsRemain() ? NextRoundSequence() : FinishGameSequence());
}

Routine Game_FruitsInBasket::FinishGameSequence() {
  onCelebrate();
  co_await Seconds(_tweaker.FGStartDelay);
  Sounds::Play(Line("well_done"));
  co_await Seconds(_tweaker.FGDelayAfterWellDone);
  onComplete();
}

Routine Game_FruitsInBasket::NextRoundSequence() {
  onCorrectAction();
  co_await Seconds(_tweaker.RFStartDelay);
  Sounds::Play(_tweaker.RFWinParticlesSound);
  SC_WinParticles->Play();
  co_await Seconds(_tweaker.RFDelayAfterWinParticles);
  for (auto& bunch : SC_ArrayItemFruits) Tween::Scale(bunch, 0.0f, _tweaker.RFObjectsScaleDownAnimationTime);
  for (auto& basket : SC_ArrayItemBaskets) Tween::Scale(basket, 0.0f, _tweaker.RFObjectsScaleDownAnimationTime);
  co_await Seconds(_tweaker.RFDelayAfterAnimationsStart);
  StartRoutine(StartGame());
}

Ref<ItemBasket> Game_FruitsInBasket::BasketFor(const DragItem& bunch) const {
  return *std::ranges::find_if(SC_ArrayItemBaskets,
                               [&](auto& basket) { return std::to_string(basket->Number) == bunch->ItemID; });
}

std::optional<Move> Game_FruitsInBasket::NextMove() const {
  return MoveFirst(SC_ArrayItemFruits, [this](auto& bunch) { return BasketFor(bunch)->TR_FruitLocation->Position(); });
}

}  // namespace lumo::Educational::Maths
