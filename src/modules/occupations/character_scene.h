#pragma once

#include "modules/occupations/character_tools.h"

namespace lumo::Occupations {

// The button that leads on; it bobs until it is tapped.
class PlayButtonMovement : public Component {
  FIELDS(Component, _buttonSpriteRenderer, clickSizeChangeFactor, clickSizeEffectPeriod, clickSfx,
         oscilationAmplitudeFactor, olscilationPeriod, clickVfx, clickVfxScaleFactor, DelayBeforeMoving,
         ButtonClickEase)
 public:
  float GetResizeClickPeriod() const { return std::max(2 * clickSizeEffectPeriod, 0.5f); }
  void MakeVisible(float time);
  void MakeInvisible();
  void Clicked();
  void Resume();  // it bobs and can be tapped again

 private:
  Routine ButtonMovement();
  Ref<SpriteRenderer> _buttonSpriteRenderer;
  float clickSizeChangeFactor = 1.2f, clickSizeEffectPeriod = 0.15f;  // seconds of the pulse out, and as long back
  std::string clickSfx;
  float oscilationAmplitudeFactor = 0.35f, olscilationPeriod = 0.45f;  // units to the right, and seconds of each way
  VfxName clickVfx = VfxName::StarsMultiColourSplash;
  float clickVfxScaleFactor = 1;
  float DelayBeforeMoving = 0.8f;  // seconds of rest between two bobs
  Ease ButtonClickEase = Ease::Linear;
};

// Puts the scene's content away, and brings it back.
class SceneController : public Component {
  FIELDS(Component, _sceneGO, _tutorialLogic)
  METHODS(Component, ActivateScene, DeActivateScene)
 public:
  Callback<> SceneActivatedAction;
  void ActivateScene();
  void DeActivateScene();

 private:
  Ref<SceneObject> _sceneGO;
  Ref<CharacterSceneTutorialLogic> _tutorialLogic;
};

// The chosen character comes in, says who it is and shows its tools. The play button, or hearing of every tool, leads
// to its work; the back button to the row of all trades.
class CharacterScene : public Component {
  FIELDS(Component, _sceneController, _place, _animator, _characterSceneObjects, _playButton, initPos, destPos,
         vfxScaleFactor)
  METHODS(Component, BackClicked)
 public:
  void OnFirstFrame() override;
  void OnEnable() override;
  void OnDisable() override;
  void BackClicked();

 private:
  Routine PlayCharacterMoveInAnimation();
  void Greet();
  void OnClick();
  void OnObjectsCreationCompleted();
  void OnSceneActivated();
  void LetsPlayClicked();
  void GoToPlayScene();
  void SilenceTools();

  Ref<SceneController> _sceneController;
  Ref<PlaceView> _place;
  Ref<CharacterSpineAnimator> _animator;
  Ref<CharacterSceneObjectsParent> _characterSceneObjects;
  Ref<PlayButtonMovement> _playButton;
  Vec3 initPos, destPos;
  float vfxScaleFactor = 1;  // of the stars where the character is tapped
  Ref<CharacterModel> _character;
  bool _canPlayIntro = true;
};

}  // namespace lumo::Occupations
