#include "pets/train/train.h"

#include "framework/ui/audio/speech.h"
#include "pets/yard/pets_controller.h"
#include "toolkit/effects/dancing.h"
#include "toolkit/effects/effects.h"

namespace lumo::Pets {

REGISTER_TYPE(MiniGamePetsParallax)

using State = PetsDraggable::State;
static constexpr float kRideTime = 9.5f, kBetweenStops = 78.4f;

void MiniGamePetsParallax::InitData(const Ref<PetProfile>& yardPet,
                                    const Ref<PetsParallaxScriptable>& parallaxScriptable) {
  _parallaxScriptable = parallaxScriptable;
  PopulateWagons(yardPet);
  auto wire = [this](Item_Draggable_parallax& thing) {
    thing.OnSnapped.Add(this, [this] { ++_objectSnappedCount; });
    thing.OnFinishedDrag.Add(this, &MiniGamePetsParallax::ActivateHelper);
  };
  for (auto& pet : _petsActiveList) wire(*pet);
  for (auto& item : _parallaxDraggableItemList) wire(*item);
  _childHelper->CallBackHelpNeeded.Add(this, &MiniGamePetsParallax::HelpNeeded);
  _backButton->AddListener({this, [this] { Trigger_ButtonClick_Unload(true); }});
  CallRepeating(1, 30, [] { PlayAmbientSound(); });
}

void MiniGamePetsParallax::PopulateWagons(const Ref<PetProfile>& yardPet) {
  auto pets = Utils::DistinctSubtractArrays(_parallaxScriptable->ItemPetParallaxList, {yardPet});
  Utils::Shuffle(pets);
  pets.insert(pets.begin(), yardPet);
  Utils::Shuffle(_petsPositionArray);
  auto& houses = yardPet->petType == PetType::CAT ? _petHouses_cat : _petHouses_dog;
  for (size_t i = 0; i < kPets; ++i) {
    _petsActiveList[i]->figure->Become(pets.at(i));
    const Ref<Item_Wagon> wagon = _itemVehicle->WagonsList[i];
    wagon->SetContent(pets[i]);
    // The wagon swells below what is held over it, and would lift its wish out of sight.
    wagon->WB_P_WishBubble->transform->SetParent(_itemVehicle->transform);
    _petHousesList.push_back(Copy(Utils::GetRandomElement(houses), _petHouseTransformList[i]));
    _petHousesList[i]->SetContent(pets[i]);
    if (i > 0) _petsActiveList[i]->WaitAt(_petsPositionArray[i - 1]);
  }
  _petsActiveList[0]->SitIn(_itemVehicle->WagonsList[0], false);
  Ref<Transform> first = _petsActiveList[0]->figure->transform;
  first->SetLocalScale(Vec3{-first->LocalScale().x, first->LocalScale().y, 1});
}

void MiniGamePetsParallax::ActivateScene() {
  ManagerSounds::PlayBackground("music_farm1");
  StartRoutine(MainGameStages());
  MiniGame_PetsAnalytics::StartRun(MiniGame_PetsAnalytics::kTrain);
}

static std::vector<Content> CLothesListSeparator(const std::vector<ContentClothes>& groups) {
  std::vector<Content> chosen;
  for (auto& group : groups) chosen.push_back(Utils::GetRandomElement(group.ContentList));
  return chosen;
}

Routine MiniGamePetsParallax::MainGameStages() {
  co_await Board();
  co_await GiveItems(CLothesListSeparator(_parallaxScriptable->ClothesSpritesList), "fx_tx_pets_train_dress");
  co_await GiveItems(CLothesListSeparator(_parallaxScriptable->AccessorySpritesList), "fx_tx_pets_train_wish");
  co_await GiveItems(_parallaxScriptable->FoodSpritesList, "fx_tx_pets_train_feed");
  co_await GoHome();
  co_await EndStage();
}

Routine MiniGamePetsParallax::Board() {
  co_await Seconds(0.5f);
  co_await _itemVehicle->EnterFrame(1);
  _petsActiveList[0]->figure->PlayTalk();
  co_await Seconds(2);
  Play("fx_tx_lets_start");
  co_await Seconds(2);
  co_await Ride();
  for (auto& pet : _petsActiveList)
    if (!pet->seat) pet->figure->puppet->SetTrigger(pet->figure->IsCat() ? "Jumping" : "Happy2");
  co_await Seconds(2);
  for (auto& pet : _petsActiveList)
    if (!pet->seat) pet->_state = State::IDLE;
  Play("fx_tx_pets_train_board");
  co_await FinishLevel(kPets - 1);
}

// Item i is meant for pet i.
std::vector<Ref<Item_Parallax>> MiniGamePetsParallax::PopulateContent(std::vector<Content> arrayContent) {
  std::vector<Ref<Item_Parallax>> items = _parallaxDraggableItemList;
  Utils::Shuffle(arrayContent);
  Utils::Shuffle(items);
  for (size_t i = 0; i < kPets; ++i) items[i]->SetContent(arrayContent.at(i), _petsActiveList[i]);
  return items;
}

Routine MiniGamePetsParallax::ActivateWish(Ref<Item_Parallax> item, float openingSeconds) {
  const Ref<WishBubble_Parallax> bubble = item->pet->seat->WB_P_WishBubble;
  bubble->SetBubbleContent(item->content);
  bubble->SetupBubble();
  co_await Seconds(openingSeconds);
  item->_canTake = true;
  while (item->_canTake) co_await NextFrame();
}

// The pets are served in the order of their wagons.
Routine MiniGamePetsParallax::GiveItems(std::vector<Content> content, std::string instruction) {
  co_await RideToNextStop();
  const std::vector<Ref<Item_Parallax>> items = PopulateContent(std::move(content));
  co_await Seconds(1.1f);
  for (size_t i = kPets; i-- > 0;) {
    _parallaxDraggableItemList[i]->Spawn();
    co_await Seconds(0.5f);
  }
  Play(instruction);
  co_await Seconds(0.8f);
  for (auto& item : items) item->_state = State::IDLE;
  ActivateHelper(true);
  for (auto& item : items) co_await ActivateWish(item, item == items.front() ? 0 : 0.6f);
  co_await FinishLevel(kPets);
}

Routine MiniGamePetsParallax::GoHome() {
  co_await RideToNextStop();
  co_await Seconds(1);
  Play("fx_tx_pets_train_home");
  for (auto& pet : _petsActiveList) {
    Tween::Scale(pet, pet->transform->LocalScale() * 1.1f, 0.2f).SetLoops(2, LoopType::Yoyo);
    co_await Seconds(0.2f);
    pet->_state = State::IDLE;
  }
  co_await FinishLevel(kPets);
}

Routine MiniGamePetsParallax::FinishLevel(size_t targets) {
  ActivateHelper(true);
  while (_objectSnappedCount < targets) co_await NextFrame();
  _objectSnappedCount = 0;
  MiniGame_PetsAnalytics::IncreaseRound();
  ActivateHelper(false);
}

Routine MiniGamePetsParallax::RideToNextStop() {
  co_await Seconds(1);
  PlayConfetti();
  co_await Seconds(2);
  _petsActiveList[0]->figure->PlayTalk();
  co_await Seconds(2);
  co_await Ride();
}

Routine MiniGamePetsParallax::Ride() {
  _cloudSystem->ChangeSpeed(12);
  _itemVehicle->MovingContentFloat();
  float nextStop = _parallaxMovingContent->Position().x - kBetweenStops;
  co_await Tween::MoveX(_parallaxMovingContent, nextStop, kRideTime).SetEase(Ease::Linear);
  _cloudSystem->ChangeSpeed(1);
  _itemVehicle->StopMovingContentFloat();
  _petsActiveList[0]->figure->PlayTalk();
}

Routine MiniGamePetsParallax::EndStage() {
  for (auto& pet : _petsActiveList) pet->figure->PlayHappy(0.5f, pet == _petsActiveList[0]);
  co_await Seconds(1);
  co_await _itemVehicle->ExitFrame(1, Ease::Linear);
  co_await Seconds(0.5f);
  PlayConfetti();
  PopUp(_party, 0.8f);
  StartRoutine(KeepCheering());
  co_await Until([] { return Speech::SilentFor() > 1; });  // so soon after other praise it wouldn't be said
  Play("fx_tx_wow");
  co_await Seconds(0.7f);
  _balloonSystem->SetActive(true);
  _balloonSystem->Activate();
  Play("fx_children_cheer");
  co_await Seconds(8);
  Leave(true, false);  // the balloons go with the scene, once it is covered
}

void MiniGamePetsParallax::PlayConfetti() {
  _confettiParticle->Play();
  Play("fx_cartoonsuccess2");
}

void MiniGamePetsParallax::ActivateHelper(bool active) {
  _childHelper->Playing();
  if (!active) _childHelper->StopHelperHandCountDown();
}

void MiniGamePetsParallax::HelpNeeded() {
  const Vec3 chest{0, 1.2f, 0};  // a pet stands on its object's place
  for (auto& item : _parallaxDraggableItemList)
    if (item->_canTake) return _childHelper->Activate(item->Position(), item->pet->Position() + chest);
  std::vector<size_t> waiting;
  for (size_t i = 0; i < kPets; ++i)
    if (_petsActiveList[i]->_state == State::IDLE) waiting.push_back(i);
  if (waiting.empty()) return ActivateHelper(true);
  size_t i = Utils::GetRandomElement(waiting);
  Ref<Item_Wagon> target = _petsActiveList[i]->seat ? _petHousesList[i] : _itemVehicle->WagonsList[i];
  _childHelper->Activate(_petsActiveList[i]->Position() + chest, target->TR_petHolder->Position() + chest);
}

void MiniGamePetsParallax::Leave(bool isDone, bool playSound) {
  if (PetsSceneLoader::IsSwitching()) return;
  if (playSound) Play("fx_page11", 0.7f);
  MiniGame_PetsAnalytics::EndRun(isDone);
  PetsSceneLoader::UnloadParallaxScene();
  StopRoutines();
}

}  // namespace lumo::Pets
