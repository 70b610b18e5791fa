#pragma once

#include "framework/ui/buttons/exit_buttons.h"
#include "modules/occupations/finish_screen.h"
#include "modules/occupations/play_objects.h"
#include "modules/occupations/trade_work.h"
#include "toolkit/effects/balloon_system.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Occupations {

// A handle with the character's face that is pulled along its track, whose end lies further left.
class SwipeBackButton : public Component {
  FIELDS(Component, _initTransform, _destTransform, _slopeUnit, onSwipeFinished)
 public:
  void OnWake() override;

 private:
  void OnDrag(Vec2 currentPos);
  void EndDrag();

  Ref<Transform> _initTransform, _destTransform;
  Vec3 _slopeUnit{1, 0, 0};  // the direction of the track, one unit long
  Event<> onSwipeFinished;
  bool _isFinished = false;
};

// At work: the child drags each tool from the side bar onto its silhouette, where it sets to work. Then the work is
// done among balloons, and the finish screen opens above the party, which goes on.
class PlayGameManager : public Component {
  FIELDS(Component, _place, _animator, initPos, destPos, _placeholderTemplate, objectsCreationSfx,
         _placeSceneObjectPanel, _balloonSystem, _childHelper, _gameFinishScreen, _exitButton, _buttons,
         _confettiParticle, _faces)
  METHODS(Component, BackClicked, OnSwipeFinished)
 public:
  void OnWake() override;
  void OnEnable() override { Listen(true); }
  void OnDisable() override { Listen(false); }
  void BackClicked();
  void OnSwipeFinished();
  Ref<PlayPlaceholderObject> SilhouetteOf(const PlaySceneUiObject& tool) const {
    return _placeHolderObjectList.at(static_cast<size_t>(tool.id));
  }

 private:
  void Listen(bool listens);
  void PrepareSideBar();
  void PrepareBalloons();
  void PrepareWork();
  Routine MoveCharacterIn();
  Routine PopulateSceneWithObjects();
  void OnDragReceived();
  void ObjectPlacedCorrectly();
  void ObjectPlacedWrong();
  void UseTool(size_t tool);
  void OnHelpNeeded();
  void OnCorrectlyPlaced();
  Routine Win();
  void OnExitButtonSwipe();
  void StopPlaying();

  Ref<PlaceView> _place;
  Ref<CharacterSpineAnimator> _animator;
  Vec3 initPos, destPos;
  Ref<PlayPlaceholderObject> _placeholderTemplate;
  std::vector<std::string> objectsCreationSfx;
  Ref<PlaySceneObjectsPanel> _placeSceneObjectPanel;
  Ref<BalloonSystem> _balloonSystem;
  Ref<ChildHelper> _childHelper;
  Ref<FinishScreen> _gameFinishScreen;
  Ref<SwipeExitButton> _exitButton;
  Ref<SceneObject> _buttons;  // with the exit
  Ref<ItemParticleSystem> _confettiParticle;
  std::vector<Ref<Image>> _faces;  // whom the child draws along the tracks at the top
  Ref<CharacterModel> _character;
  Ref<TradeWork> _work;
  std::string _told;  // of the last tool
  std::vector<Ref<PlayPlaceholderObject>> _placeHolderObjectList;
  size_t _itemsPlaced = 0;
};

}  // namespace lumo::Occupations
