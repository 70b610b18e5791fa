#include "minigames/dragplace/feed_animals.h"

#include "framework/ui/audio/speech.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemProduct_FeedAnimals)
REGISTER_TYPE(ItemAnimal_FeedAnimals)
REGISTER_TYPE(MiniGame_FeedAnimals)

static constexpr int kRounds = 4;

// ---- the game

void MiniGame_FeedAnimals::OnFirstFrame() {
  for (auto& animal : arrayProductRows.at(0).arrayPlaces) _arrayBoxPositions.push_back(animal->Position());
  for (auto& food : arrayProductRows[0].arrayProducts) _arrayProductPositions.push_back(food->Position());
  StartUp(GetAllInChildren<ItemProduct_FeedAnimals>(true), GetAllInChildren<ItemAnimal_FeedAnimals>(true));
  Shuffle(arrayProductRows);
  CreateLevel();
  StartRoutine(Introduce());
}

Routine MiniGame_FeedAnimals::Introduce() {
  co_await Seconds(0.1f);
  co_await ShowTitle(1.7f);
  SC_ProgressIndicator->SetTotalCount(kRounds, true);
  co_await DelayGrow(1.3f);
  ManagerSounds::PlayEffect("fx_tx_feed_the_animals");
}

void MiniGame_FeedAnimals::CreateLevel() {
  _boxesCount = 0;
  _row = arrayProductRows.at(_levelIndex);
  Shuffle(_row.arrayPlaces);
  Shuffle(_row.arrayProducts);
  for (size_t i = 0; i < _row.arrayPlaces.size(); ++i) {
    _row.arrayPlaces[i]->SetPosition(_arrayBoxPositions.at(i));
    _row.arrayProducts.at(i)->SetDefaultPosition(_arrayProductPositions.at(i));
  }
}

Routine MiniGame_FeedAnimals::DelayGrow(float delay) {
  co_await Pause(delay);
  for (auto& animal : _row.arrayPlaces) {
    animal->Show(true);
    co_await Pause(1.5f);
  }
  co_await Pause(0.2f);
  for (auto& food : _row.arrayProducts) {
    ManagerSounds::PlayEffect("fx_pop1");
    food->Grow();
    co_await Pause(0.08f);
  }
  co_await Pause(0.2f);
}

void MiniGame_FeedAnimals::PlaceFinished(const Ref<ItemPlaceBase>&) {
  if (++_boxesCount < _row.arrayPlaces.size()) return;
  After(0.28f, [this] { PraiseRound(); });
  if (++_levelIndex == kRounds) return After(0.9f, [this] { Win(); });
  StartRoutine(DelayTryNext());
}

Routine MiniGame_FeedAnimals::DelayTryNext() {
  co_await Pause(1.2f);
  co_await Speech::Silence();  // nobody leaves while it is told what they eat
  for (auto& animal : _row.arrayPlaces) animal->Hide(true);
  co_await Pause(1.5f);
  for (auto& animal : _row.arrayPlaces) {
    animal->SetActive(false);
    animal->TR_Content->SetLocalScale(1);  // it comes back for the party
  }
  CreateLevel();
  co_await DelayGrow(0);
}

// ---- a food

void ItemProduct_FeedAnimals::StartIdling() {
  TR_Shadow->SetActive(true);
  Wobble(TR_Content, 4);
}

void ItemProduct_FeedAnimals::StopIdling() {
  TR_Shadow->SetActive(false);
  Tween::KillTarget(TR_Content);
  TR_Content->SetAngle(0);
}

// ---- an animal

void ItemAnimal_FeedAnimals::Init() {
  SetActive(false);
  GO_Item->SetActive(false);
}

void ItemAnimal_FeedAnimals::Show(bool) {
  SetActive(true);
  TR_Content->SetLocalScale(0);
  ManagerSounds::PlayEffect("fx_page15");
  Tween::Scale(TR_Content, 1.0f, 0.2f).OnComplete(this, [this] {
    ManagerSounds::PlayEffect(soundAnimalName);
    An_Animal->Play("happy");
    canTake = true;
  });
}

void ItemAnimal_FeedAnimals::Hide(bool) {
  TouchingOut(false);
  ManagerSounds::PlayEffect("fx_smoke1");
  SC_ParticleSmoke->Play();
  Tween::Scale(TR_Content, 0.0f, 0.1f);
}

void ItemAnimal_FeedAnimals::Take(const Ref<ItemDrag>& food) {
  if (!Accept(food)) return;
  TouchingOut(false);  // it takes its food where it stands, not where it has swollen to
  colliderBox->SetEnabled(false);
  food->colliderProduct->SetEnabled(false);
  Tween::KillTarget(food);
  Ref<Transform> landing = GO_Item->transform->Find("Sprite");
  if (!landing) landing = GO_Item->transform;
  Tween::Scale(food, landing->WorldScale().y, 0.3f);
  Tween::Rotate(food, landing->Angles(), 0.3f);
  Tween::Jump(food, landing->Position(), {.power = 4, .duration = 0.3f}).OnComplete(this, [this] { Eat(); });
}

void ItemAnimal_FeedAnimals::Eat() {
  ManagerSounds::PlayEffect(currentItemProduct->Get<ItemProduct_FeedAnimals>()->soundProductName);
  ManagerSounds::PlayEffect(soundAnimal, 0, 0.7f);
  ManagerSounds::PlayEffect("fx_successhigh2");
  currentItemProduct->SetActive(false);
  GO_Item->SetActive(true);
  EatUp(GO_Item->transform);
  An_Animal->Play("eat");
  SC_ParticleWin->Play();
  CallBack.Raise(Told::kFinished, this);
}

}  // namespace lumo::DragPlace
