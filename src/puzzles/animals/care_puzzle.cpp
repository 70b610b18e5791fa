#include "puzzles/animals/care_puzzle.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo::Puzzles {

using State = ItemDraggable_Puzzle::State;

void CarePuzzle::Init() {
  for (auto& thing : _array_IDP_draggable) {
    thing->Init();
    thing->OnOverlap.Set(this, &CarePuzzle::Judge);
  }
  _hintHand->CallBackHelpNeeded.Set(this, &CarePuzzle::ShowHint);
}

void CarePuzzle::StartPuzzle(const Ref<ItemObject>& itemObject, bool isFirstPuzzle) {
  constexpr float size = 0.8f, ground = -7.1f;
  currentObject = itemObject;
  _firstDelay = isFirstPuzzle;
  itemObject->transform->SetLocalScale(size);
  itemObject->SetDefScale(size);
  itemObject->SetPosition(Vec2{itemObject->Position().x, ground});
}

void CarePuzzle::Show() {
  currentObject->AN_Main->SetEnabled(true);
  currentObject->PlayIdleAnimation();
  StartRoutine(Play());
}

Routine CarePuzzle::BringIn(std::vector<PuzzleContent> contents) {
  Utils::Shuffle(contents);
  for (size_t i = 0; i < _array_IDP_draggable.size(); ++i) {
    _array_IDP_draggable[i]->PopUp();
    _array_IDP_draggable[i]->SetContent(contents.at(i), currentObject);
    co_await Seconds(0.6f);
  }
}

Routine CarePuzzle::AwaitDrop(std::string wantedID) {
  for (auto& thing : _array_IDP_draggable) {
    thing->SetState(State::IDLE);
    if (thing->obj_ID == wantedID) _wanted = thing;
  }
  _hintHand->Playing();
  while (_wanted) {
    if (Input::IsChildBusy()) _hintHand->Playing();
    co_await NextFrame();
  }
}

void CarePuzzle::Judge(Thing thing) {
  static constexpr std::array correctSounds{"fx_tx_nice", "fx_tx_smart", "fx_tx_good_job", "fx_tx_great"};
  if (thing != _wanted) {
    OnMistakeMade();
    return thing->ShakeAndBack();
  }
  _given = std::exchange(_wanted, nullptr);
  _hintHand->Stop();
  thing->SetState(State::SNAPPED);
  ManagerSounds::PlayEffect(Random::Element(correctSounds));
  for (auto& other : _array_IDP_draggable)
    if (other != thing) other->ShrinkAway(0.5f);
}

void CarePuzzle::ShowHint() {
  if (_wanted) _hintHand->Activate(_wanted->Position(), currentObject->center->Position());
}

Routine CarePuzzle::PlayActionAfterSequence() {
  _given->Reset();
  ManagerSounds::PlayEffect(currentObject->GetSoundName());
  currentObject->PlayActionAnimation();
  _IPS_confettiParticle->Play();
  co_await Seconds(2.5f);
}

void CarePuzzle::Hide() {
  StopRoutines();
  _wanted = nullptr;
  _hintHand->Stop();
  for (auto& thing : _array_IDP_draggable) thing->Reset();
}

void CarePuzzle::Clear() {
  Hide();
  _IPS_confettiParticle->Hide();
}

}  // namespace lumo::Puzzles
