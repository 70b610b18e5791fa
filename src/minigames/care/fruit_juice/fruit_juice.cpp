#include "minigames/care/fruit_juice/fruit_juice.h"

#include "minigames/care/fruit_juice/sfx_name.h"

namespace lumo::Care {

REGISTER_TYPE(Minigame_FruitJuice)

static constexpr int INDICATOR_COUNT = 4;

void Minigame_FruitJuice::Init() {
  MiniGameBase::Init();
  _blender->Init();
  _blender->CallBack.Add(this, &Minigame_FruitJuice::BlenderReported);
  for (auto& fruit : _fruits) {
    fruit->Init();
    _fruitPlaces.push_back(fruit->Position());
  }
  SC_ProgressIndicator->SetTotalCount(INDICATOR_COUNT, true);
  Shuffle(_children);
}

void Minigame_FruitJuice::OnFirstFrame() {
  Init();
  SC_ChildHelper->CallBackHelpNeeded.Set(this, &Minigame_FruitJuice::ShowHint);
  if (_playBgMusic) ManagerSounds::PlayBackground(SfxName::Background);
  StartRoutine(RunStartup());
}

Routine Minigame_FruitJuice::RunStartup() {
  co_await BuildKitchen();
  for (size_t order = 0; order < INDICATOR_COUNT; ++order) {
    _currentChild = _children[order % _children.size()];
    if (order > 0) {
      co_await Seconds(0.5f);
      StartRoutine(EmplaceFruitsInFridge());
      co_await Seconds(2);
    }
    co_await TakeOrder(order == 0);
    co_await MakeJuice(order + 1 == INDICATOR_COUNT);
    co_await Serve(order);
  }
  ManagerSounds::PlayEffect(SfxName::AllServed);
  End();
}

static Tween SlideIn(const Ref<Transform>& furniture, Vec3 from, const std::string& sound) {
  Vec3 finalPos = furniture->Position();
  furniture->SetPosition(finalPos + from);
  furniture->SetActive(true);
  ManagerSounds::PlayEffect(sound);
  return Tween::Move(furniture, finalPos, 0.5f).SetEase(Ease::Linear);
}

Routine Minigame_FruitJuice::BuildKitchen() {
  SC_TitleText->Announce(SfxName::Intro);
  co_await Seconds(1.5f);
  SC_TitleText->Burst();
  co_await Seconds(1.45f);
  co_await SlideIn(_fridge, {0, -15}, SfxName::FridgeSpawn);
  co_await Seconds(0.7f);
  co_await SlideIn(_table, {Utils::ScreenBorders2D().x + 5, 0}, SfxName::TableSpawn);
  co_await EmplaceFruitsInFridge();
  ManagerSounds::PlayEffect(SfxName::AfterFruitsSpawn);
  co_await Seconds(1.5f);
  co_await _blender->Spawn();
  co_await Seconds(1.05f);
}

// Ends when the last fruit of the order lies in the jar.
Routine Minigame_FruitJuice::TakeOrder(bool isFirst) {
  _blender->RemovePlaceId();
  co_await _currentChild->Spawn();
  _blender->StartTakingFruits();
  co_await Seconds(isFirst ? 2 : 1.5f);
  co_await _glass->Spawn();
  co_await Seconds(isFirst ? 0.73f : 1.3f);
  _demandedFruits = Utils::GetElementsDistinctRandomly(_fruits, Random::Range(3, 5));
  _fruitsRecievedCount = 0;
  for (auto& fruit : _demandedFruits) fruit->MakeDemanded();
  co_await Seconds(_currentChild->GoThinking());
  co_await _messageBox->Show(_demandedFruits);
  childHelper->Playing();
  if (isFirst) {
    co_await Seconds(1);
    ManagerSounds::PlayEffect(SfxName::LetsMakeJuiceTalk);
  }
  _blender->FixPlaceId();
  StartRoutine(_messageBox->ReadAloud());
  co_await Until([this] { return _fruitsRecievedCount == _demandedFruits.size(); });
  SC_ProgressIndicator->AddPoint();
}

void Minigame_FruitJuice::BlenderReported(std::string message, Ref<ItemPlaceBase>) {
  if (message == ItemBlender_FruitJuice::kFruitIsIn) ++_fruitsRecievedCount;
  if (message != ItemBlender_FruitJuice::kFruitEnters) return;
  _messageBox->RecieveFruit(_blender->lastRecivedFruit);
  _currentChild->body->Play("nod");
}

Routine Minigame_FruitJuice::MakeJuice(bool isLast) {
  for (auto& fruit : AliveFruits()) fruit->GetBackToFridgeAfterBlenderIsFull();
  co_await _blender->DemandStartButtonClick();
  _messageBox->Hide();
  if (isLast) After(this, 8, [this] { PopAway(SC_ProgressIndicator); });
  co_await Until([this] { return !_blender->startButton->buttonEnabled; });
  _currentChild->body->LookAt(_blender->transform, 9);
  _currentChild->body->Play("clap");
  co_await _blender->MakeJuice();
}

Routine Minigame_FruitJuice::Serve(size_t order) {
  const bool isLast = order + 1 == INDICATOR_COUNT;  // for the child who was the first, too
  co_await Seconds(1);
  StartRoutine(_blender->Pour(ItemGlass_FruitJuice::kFillTime));
  co_await Seconds(ItemBlender_FruitJuice::kTipTime);
  co_await _glass->Fill(_blender->JuiceColor());
  if (order > 0 && !isLast) Copy(_glass->Tumbler(), _toast.at(order - 1))->SetLocalPosition(Vec3());
  co_await Seconds(0.3f);
  _currentChild->MakeHappy();
  if (!isLast) StartRoutine(_glass->BeDrunkBy(_currentChild));
  co_await Seconds(1.95f);
  if (isLast) {
    Tween::Move(_glass, _toast.back()->Position(), 0.4f);
    Tween::Scale(_glass, _toast.back()->LocalScale(), 0.4f);
    co_return;
  }
  _currentChild->Vanish();
  _glass->SetActive(false);
  _smokeParticles->Play();
}

// A fridge that is still well filled is sorted anew; else only its gaps are filled.
Routine Minigame_FruitJuice::EmplaceFruitsInFridge() {
  constexpr size_t wellFilled = 5;
  Shuffle(_fruits);
  Fruits staying = AliveFruits();
  if (staying.size() >= wellFilled) staying.clear();
  std::vector<Vec2> freePlaces = _fruitPlaces;
  for (auto& fruit : staying) {
    fruit->MakeInteractable();
    std::erase(freePlaces, fruit->PlaceInFrindge());
  }
  Fruits coming = Utils::DistinctSubtractArrays(_fruits, staying);
  constexpr float leaving = 0.15f;
  co_await Seconds(1 - leaving);
  for (auto& fruit : coming) PopAway(fruit, leaving);  // or two would share a place for a moment
  co_await Seconds(leaving);
  for (size_t i = 0; i < coming.size(); ++i) {
    coming[i]->Spawn(freePlaces.at(i));
    co_await Seconds(0.15f);
  }
}

Fruits Minigame_FruitJuice::AliveFruits() const {
  Fruits alive = _fruits;
  std::erase_if(alive, [](auto& fruit) { return fruit->IsBlendered; });
  return alive;
}

void Minigame_FruitJuice::ShowHint() {
  if (_blender->startButton->buttonEnabled) return _blender->ShowButtonHint();
  childHelper->question = SfxName::LetsMakeJuiceTalk;
  Ref<ItemDrag> tapped = std::exchange(_itemDragForHelp, nullptr);
  Fruits wanted = _demandedFruits;
  std::erase_if(wanted, [&](auto& fruit) {
    if (fruit->objectID != _blender->placeID) return true;
    return tapped ? &*fruit != &*tapped : fruit->state != ItemDrag::kReady;
  });
  if (wanted.empty()) return childHelper->Playing();
  childHelper->Activate(RandomElement(wanted)->Position(), Vec3(_blender->HelpPoint()));
}

}  // namespace lumo::Care
