#include "pets/yard/yard.h"

#include "framework/ui/audio/speech.h"
#include "pets/yard/pets_controller.h"

namespace lumo::Pets {

REGISTER_TYPE(MiniGame_Pets_Yard)

void MiniGame_Pets_Yard::StartGameWithPet(const Ref<Pets_Yard_Scriptable>& pet,
                                          const Ref<AbstractExitButton>& exitButton) {
  _exitButton = exitButton;
  if (_exitButton) _exitButton->AddListener({this, &MiniGame_Pets_Yard::OnGameExit});
  _garden->sprite = pet->GardenSprite;
  _itemPet->Init(pet->Pet);
  _itemBowlFood->SetFrontSprite(pet->PetBowlSprite);
  for (auto& bowl : {_itemBowlFood, _itemBowlWater}) {
    bowl->Init(_itemPet->transform);
    bowl->FoodHelperBowlNew.Add(&*_petsAnimationsYard, &Pets_Animations_Yard::FoodAnimation);
  }
  _petsWishBubble->Init(pet->PetsYardDataList);
  _itemSideBoard->SetActive(true);
  _itemSideBoard->Init(*pet);
  WirePet();
  InitWishBubble();
  WireSideBoard();
  EnableWays(true);
  SpawnBowls(true, true);
  StartSounds();
  _itemPet->SayActions(pet->Pet->actions->IntroductionFx, "", "");
  _childHelper->OnSingleHelpComplete.Add(this, &MiniGame_Pets_Yard::TapComplete);
  _childHelper->CallBackHelpNeeded.Add(this, &MiniGame_Pets_Yard::ShowTutorials);
  _childHelper->Playing();
}

void MiniGame_Pets_Yard::WirePet() {
  WishBubble* bubble = &*_petsWishBubble;
  _petsAnimationsYard->AnimationStateAction.Add(this, &MiniGame_Pets_Yard::OnAnimationState);
  _itemPet->CurrentylPlayingAnimation.Add(this, [this](bool playing) { OnAnimationState(!playing); });
  _itemPet->FoodHelperNew.Add(&*_petsAnimationsYard, &Pets_Animations_Yard::FoodAnimation);
  _itemPet->ToyHelperNew.Add(&*_petsAnimationsYard, &Pets_Animations_Yard::ToyAnimation);
  _itemPet->figure->dirt->OnDirtyAction = {bubble, &WishBubble::SetupBath};
  _itemPet->OnSleep.Add(bubble, &WishBubble::SetDoingAnim);
  _itemPet->OnClothesWearing.Add(bubble, &WishBubble::OnClotherAssignedHelper);
  _itemPet->clothesAssigned.Add(bubble, [bubble] { bubble->ResetSingleTimer(WishBubble::kClothes); });
}

void MiniGame_Pets_Yard::InitWishBubble() {
  WishBubble& bubble = *_petsWishBubble;
  bubble.WishBubbleAppearedAction.Add(this, [this](std::string ID, std::string correctID) {
    _itemPet->SayActions("", ID, correctID);
    _itemSideBoard->ShowWished(correctID);
  });
  bubble.WishBubbleStateAction.Add(&*_itemPet, &ItemPet::WishBubbleState);
  bubble.BathBubbleAppearedAction.Add(&*_itemButtonShower, &ItemButton::ScaleButton);
  bubble.PetSadAction.Add(this, [this](std::string ID) {
    _itemPet->BubbleAction(ID);
    if (ID == "bath") _itemButtonShower->ScaleButton();
  });
  bubble.WishBubbleHideAction.Add(this, [this] {
    _itemSideBoard->ForgetWish();
    SetBubbleSatisfied(true);
  });
  bubble.IncorrectAssignedAction.Add(this, [this] { SetBubbleSatisfied(false); });
}

void MiniGame_Pets_Yard::SetBubbleSatisfied(bool satisfied) {
  _outcome.Stop();
  if (IsActiveAndEnabled()) _outcome = StartRoutine(ShowWishOutcome(satisfied));
}

void MiniGame_Pets_Yard::WireSideBoard() {
  _itemSideBoard->OnAssignedSlot.Add(&*_itemPet, &ItemPet::RemoveClothes);
  _itemSideBoard->FistTapEvent.Add(this, [this](std::string category) {
    SpawnBowls(category == "Food", true);
    if (!_knowsTheTabs) TapComplete();
  });
  _itemSideBoard->DragEndedEvent.Add(this, [this](bool ended) {
    EnableWays(ended && _isAnimationDone);
    if (!ended) _itemPet->WakeUp();
  });
  _itemSideBoard->DraggingAction.Add(&*_childHelper, &ChildHelper::Kill);
}

void MiniGame_Pets_Yard::StartSounds() {
  ManagerSounds::PlayBackground("fx_music_pets2");
  CallRepeating(20, 30, [] { PlayAmbientSound(); });
}

void MiniGame_Pets_Yard::SpawnBowls(bool spawn, bool anim) {
  _itemBowlFood->Spawn(spawn, anim);
  _itemBowlWater->Spawn(spawn, anim);
}

Routine MiniGame_Pets_Yard::ShowWishOutcome(bool satisfied) {
  while (!_isAnimationDone) co_await NextFrame();
  if (!satisfied) co_return _itemPet->figure->PlaySad();
  _itemPet->PlayHappy(0.5f);
  _hearts->SetPosition(_itemPet->Position());
  _hearts->Play();
  co_await Seconds(1.5f);
  _itemPet->figure->puppet->SetTrigger("Happy");
  co_await Seconds(1.5f);
  if (_petsWishBubble->GetBathBubble()) _petsWishBubble->SetupBath(true);
}

void MiniGame_Pets_Yard::OnAnimationState(bool state) {
  _isAnimationDone = state;
  _itemSideBoard->SetLocked(!state);
  EnableWays(state);
}

void MiniGame_Pets_Yard::EnableWays(bool enabled) {
  _itemButtonShower->SetState(enabled);
  _itemButtonParallax->SetState(enabled);
}

// The hand shows that there are tabs, and then that things are dragged to the pet.
void MiniGame_Pets_Yard::ShowTutorials() {
  if (!_knowsTheTabs) return _childHelper->Activate(Ref<Transform>(_itemSideBoard->EC_categories.at(1)->transform));
  const Ref<ScrollableItemHolder> top = _itemSideBoard->SB_scrollableBase->GetActiveContent();
  _childHelper->Activate(top->Position(), _itemPet->Position());
}

void MiniGame_Pets_Yard::TapComplete() {
  _knowsTheTabs = true;
  _childHelper->Playing();
}

void MiniGame_Pets_Yard::OnTubSceneButtonClick() {
  if (!_itemButtonShower->B_shower->buttonEnabled) return;
  _itemButtonShower->Kill();
  Play("fx_page11", 0.7f);
  PetsSceneLoader::LoadTubScene();
}

void MiniGame_Pets_Yard::Trigger_buttonClick_LoadParallax() {
  if (_itemButtonParallax->B_shower->buttonEnabled) PetsSceneLoader::LoadParallaxScene();
}

void MiniGame_Pets_Yard::DeactivateScene() {
  _petsWishBubble->SetSceneChanged(true);
  _itemPet->CancelCalls();
  CancelCalls();
  ManagerSounds::StopAllSounds();
  if (_exitButton) _exitButton->Hide();
  SpawnBowls(true, false);  // as the child will find them
  SetActive(false);
}

void MiniGame_Pets_Yard::ActivateScene(const Ref<ManagerDirt>& dirtFromBath) {
  MiniGame_PetsAnalytics::TrackYard();
  ManagerSounds::StopAllSounds();
  Speech::ForgetQuestion();  // the train's
  StartSounds();
  SetActive(true);
  _itemPet->InvokeHelper();
  _itemPet->WakeUp();
  if (dirtFromBath) _itemPet->figure->dirt->SetDirtNewScene(dirtFromBath->GetIndex(), dirtFromBath->GetAlpha());
  _itemSideBoard->FirstClick();
}

void MiniGame_Pets_Yard::AfterSceneActivation() {
  _petsWishBubble->ResetTimers();
  _petsWishBubble->SetSceneChanged(false);
  // More taps on the way back here aren't meant for it.
  if (_exitButton) CallLater(1.5f, {_exitButton, &AbstractExitButton::Show});
}

void MiniGame_Pets_Yard::OnGameExit() {
  _exitButton->RemoveListener({this, &MiniGame_Pets_Yard::OnGameExit});
  CancelCalls();
  ManagerSounds::StopAllSounds();
  Play("fx_page16");
  GameExitEvent.Raise(MiniGame_PetsAnalytics::GetAnalyticsData());
}

}  // namespace lumo::Pets
