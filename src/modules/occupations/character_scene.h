#pragma once

#include "modules/occupations/character_tools.h"

namespace lumo::Occupations {

// The button that leads on; it bobs until it is tapped.
class PlayButtonMovement : public Component {
  FIELDS(Component, _buttonSpriteRenderer, clickSfx)
 public:
  static constexpr float kPulseSeconds = 0.15f;  // out, and as long back
  void MakeVisible(float time);
  void Clicked();
  void Resume();  // it bobs and can be tapped again

 private:
  Routine ButtonMovement();
  Ref<SpriteRenderer> _buttonSpriteRenderer;
  std::string clickSfx;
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
  FIELDS(Component, _sceneController, _place, _animator, _characterSceneObjects, _playButton, initPos, destPos)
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
  Ref<CharacterModel> _character;
  bool _canPlayIntro = true;
};

}  // namespace lumo::Occupations
