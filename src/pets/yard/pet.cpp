#include "pets/yard/pet.h"

namespace lumo::Pets {

REGISTER_TYPE(ItemPet)

static constexpr float kSecondsUntilSleep = 15;

void ItemPet::Init(const Ref<PetProfile>& profile) {
  figure->Become(profile);
  figure->dirt->Init();
  ScalePet();
  SetActive(true);
  InvokeHelper();
}

void ItemPet::ScalePet() {
  SetPosition(IsNarrowScreen() ? TR_tabletPosition : Vec3{-1.42f, 0.14f, 0});
  if (IsNarrowScreen()) transform->SetLocalScale(Screen::Aspect() > 1.6f ? 0.83f : 0.75f);
}

void ItemPet::InvokeHelper() {
  CancelCalls();
  CallRepeating(15, 20, {this, [this] {
                           if (!IsActiveAndEnabled() || _sleeping || PetisPlaying || !figure->puppet->IsResting())
                             return;
                           figure->puppet->SetTrigger(Utils::GetRandomElement(figure->Actions().IdleAnimationsList));
                         }});
}

void ItemPet::OnUpdate() {
  if (_sleeping || PetisPlaying || _wishBubbleAppeared) return;
  _sleepTime += Time::Delta();
  if (_sleepTime <= kSecondsUntilSleep) return;
  _sleepTime = 0;
  _sleeping = true;
  _fallingAsleep = StartRoutine(FallAsleep());
}

Routine ItemPet::FallAsleep() {
  co_await Seconds(0.3f);
  co_await figure->WaitForRest();
  figure->puppet->SetTrigger("Sleeping");
  OnSleep.Raise(true);
}

void ItemPet::WakeUp() {
  _sleepTime = 0;
  OnSleep.Raise(false);
  _fallingAsleep.Stop();
  figure->puppet->SetTrigger(std::exchange(_sleeping, false) ? "Waking" : "Idle");
}

void ItemPet::CheckIfSleeping() {
  if (_sleeping) WakeUp();
}

void ItemPet::SetPlaying(bool playing) {
  PetisPlaying = playing;
  _sleepTime = 0;
  if (playing) _saying.Stop();
}

void ItemPet::OnPlayAnimation(const std::string& anim, int playTimes) {
  if (!PetisPlaying) StartRoutine(WaitBeforeAnim(anim, playTimes));
}

Routine ItemPet::WaitBeforeAnim(std::string anim, int playTimes) {
  co_await figure->WaitForRest();
  if (PetisPlaying) co_return;  // another reaction has begun meanwhile
  CurrentylPlayingAnimation.Raise(true);
  SetPlaying(true);
  co_await figure->WaitBeforeAnim(anim, playTimes);
  SetPlaying(false);
  CurrentylPlayingAnimation.Raise(false);
}

void ItemPet::OnPointerClick(PointerEvent&) {
  if (!PetisPlaying) PlayHappy(0.5f);
}

void ItemPet::PlayHappy(float delay) {
  _saying.Stop();
  if (_sleeping) return WakeUp();
  _sleepTime = 0;
  figure->PlayHappy(delay);
}

void ItemPet::SayActions(const std::string& fx, const std::string& ID, const std::string& correctID) {
  _activeBubbleId = correctID;
  CheckIfSleeping();  // a wish may come up just as it dozes off
  _saying.Stop();
  _saying = StartRoutine(Say(fx, ID));
}

Routine ItemPet::Say(std::string fx, std::string ID) {
  const PetsFxActionsSO& actions = figure->Actions();
  co_await Seconds(0.3f);
  while (PetisPlaying || !figure->puppet->IsResting()) co_await NextFrame();
  figure->puppet->SetTrigger(actions.HelloAnim);
  co_await Seconds(0.7f);
  Play(actions.HelloSoundFx, figure->IsCat() ? 0.5f : 1);
  if (!figure->IsCat()) {
    co_await Seconds(0.65f);
    Play(actions.HelloSoundFx);
  }
  co_await Seconds(1);
  if (Ref<Voice> voice = Play(fx)) figure->puppet->Say(voice);
  if (ID.empty()) co_return;
  BubbleAction(ID);
  if (_wishVoice) co_await Until([voice = _wishVoice] { return !voice->IsPlaying(); });
  figure->PlaySad();
}

void ItemPet::BubbleAction(const std::string& ID) {
  const PetsFxActionsSO& actions = figure->Actions();
  std::map<std::string, std::string> voices{
      {"clothes", _worn[SlotType::Clothes] ? actions.NewClothesSoundFx : actions.ClothesNakedSoundFx},
      {"food", actions.FoodSoundFx},
      {"water", actions.WaterSoundFx},
      {"toys", actions.ToySoundFx},
      {"bath", actions.BathSoundFx}};
  _wishVoice = Play(voices[ID]);
  if (_wishVoice) figure->puppet->Say(_wishVoice);
}

void ItemPet::PutOn(const Ref<ScrollableItem>& item, bool invokeAssigned) {
  SlotType type = item->data.slotType;
  SendBack(type);
  _worn[type] = item;
  item->SetActive(false);
  figure->Wear(type, item->data.ItemDataID);
  OnClothesWearing.Raise(true, item);
  const bool isWished = _activeBubbleId == item->data.ItemDataID, isOutfit = type == SlotType::Clothes;
  if (isWished && (invokeAssigned || !isOutfit)) clothesAssigned.Raise();
  if (invokeAssigned && (isWished || !isOutfit)) OnClothesAssigned.Raise(item);
  if (invokeAssigned) Play(isOutfit ? "fx_take1" : "fx_page17");
  WakeUp();
}

void ItemPet::RemoveClothes(SlotType type) {
  figure->Wear(type, "");
  SendBack(type);
  if (!IsHeard(_clothesSound)) _clothesSound = Play(type == SlotType::Clothes ? "fx_take1" : "fx_page17");
}

void ItemPet::SendBack(SlotType type) {
  Ref<ScrollableItem> item = std::exchange(_worn[type], nullptr);
  if (!item) return;
  item->Return(true);
  OnClothesWearing.Raise(false, item);
}

}  // namespace lumo::Pets
