/*
 * Small helpers for scenes: one places objects by a shared offset, one plays sounds on an
 * animation's call, and a showcase tries out the buttons and tutorial hands. The showcase dresses
 * its animal with a copy of an item, then each button starts a hint, and the end of the hint
 * resets the buttons for another go.
 */
#include "puzzles/framework/scene_components.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Puzzles {

REGISTER_TYPE(AnimationOffsets)
REGISTER_TYPE(AddOffsetToElements)
REGISTER_TYPE(LoadScene)
REGISTER_TYPE(AnimationEndCallBack)
REGISTER_TYPE(PuzzleButtonShowcase)

void AddOffsetToElements::OnWake() {
  // Positions are set from the stored starts, not added to the current ones. Each transform needs
  // a start of its own, or at() throws.
  for (size_t i = 0; i < arrayTransforms.size(); ++i)
    arrayTransforms[i]->SetPosition(Vec3(arrayStartPositions.at(i) + offset));
}

void AnimationEndCallBack::Trigger_Animation_PlayEffect(std::string sound) { ManagerSounds::PlayEffect(sound); }

void PuzzleButtonShowcase::OnFirstFrame() {
  Ref<ItemObject> item = original->Instantiate();
  item->transform->SetParent(animal->transform, false);
  item->SetAnimationActive(true);
  animal->Init(item);
  arrow->ResetButton();
  canvasSlider->SetCallBack({this, &PuzzleButtonShowcase::ShowWag});
}

void PuzzleButtonShowcase::ShowDrag() {
  ManagerSounds::PlayEffect(tutorial->handShowingSound);
  tutorial->StartHandShowing({-4, 0}, {4, 0}, {this, &PuzzleButtonShowcase::OnHint});
}

void PuzzleButtonShowcase::ShowWag() {
  ManagerSounds::PlayEffect(tutorial->handPointingSound);
  tutorial->StartBackAndForth({3, 0}, {this, &PuzzleButtonShowcase::OnHint});
}

void PuzzleButtonShowcase::OnHint(TutorialState state) {
  // Other states are reported here as well; only the end may hide the hands.
  if (state != TutorialState::TutorialEnd) return;
  tutorial->TR_handShowing->SetActive(false);
  tutorial->TR_handPointing->SetActive(false);
  Ref<GameSequence> again = GameSequence::Create();
  again->AddDelay(0.5f, {arrow, &SlideButton::ResetButton})
      ->AddCallBack({worldSlider, &SwipeButton::Reset})
      ->AddCallBack({again, &GameSequence::Kill})
      ->Play();
}

}  // namespace lumo::Puzzles
