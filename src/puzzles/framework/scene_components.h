#pragma once

#include "puzzles/animals/item_object_animals.h"
#include "puzzles/framework/game_sequence.h"
#include "puzzles/framework/puzzle_buttons.h"
#include "toolkit/effects/animation_offsetter.h"

namespace lumo::Puzzles {

class AnimationOffsets : public AnimationOffsetter {
  FIELDS(AnimationOffsetter)
};

// Shifts a group of objects by one value of the scene's file.
class AddOffsetToElements : public Component {
  FIELDS(Component, arrayTransforms, arrayStartPositions, offset)
  std::vector<Ref<Transform>> arrayTransforms;
  std::vector<Vec2> arrayStartPositions;
  Vec2 offset;
  void OnWake() override;
};

// Brings a second scene along with its own.
class LoadScene : public Component {
  FIELDS(Component, puzzleScene)
  std::string puzzleScene;
  void OnWake() override { Scenes::Load(puzzleScene); }
};

// For the calls of an animation.
class AnimationEndCallBack : public Component {
  FIELDS(Component, animatonEndEvent)
  METHODS(Component, Trigger_Animation_PlayEffect, EndAnimation)
  Event<> animatonEndEvent;
  void SetEndCalback(Callback<> action) { animatonEndEvent.Add(std::move(action)); }
  void Trigger_Animation_PlayEffect(std::string sound);
  void EndAnimation() { animatonEndEvent(); }
};

// Shows the buttons, the sequence and the hands that no island uses: each button starts one of the hints.
class PuzzleButtonShowcase : public Component {
  FIELDS(Component, tutorial, arrow, canvasSlider, worldSlider, original, animal)
  METHODS(Component, ShowDrag, ShowWag)
  void ShowDrag();
  void ShowWag();
  void OnFirstFrame() override;

 private:
  void OnHint(TutorialState state);
  Ref<GameTutorial> tutorial;
  Ref<SlideButton> arrow;
  Ref<SwipeableButton> canvasSlider;
  Ref<SwipeButton> worldSlider;
  Ref<ItemObject> original;
  Ref<ItemObject_Animals> animal;
};

}  // namespace lumo::Puzzles
