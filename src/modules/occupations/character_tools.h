#pragma once

#include "modules/occupations/trade.h"

namespace lumo::Occupations {

// A tool that tells what it is for.
class CharacterSceneObject : public Component {
  FIELDS(Component, _renderer, _shadow, _clickSfxName)
 public:
  Callback<> AfterDescriptionFinishedAction;
  CharacterObjectInfo info;
  bool HasFinishedDescription = false;

  void Initialize(const CharacterObjectInfo& toolInfo);
  void Select() { _description = StartRoutine(Describe()); }
  void Interrupt();  // what was being said doesn't count
  bool IsDescribing() const { return _description.IsRunning(); }

 private:
  Routine Describe();
  void ShowVfx();
  void DisableVfx();
  void Hop(bool hops);
  void ScaleTo(float factor);

  Ref<SpriteRenderer> _renderer, _shadow;
  Ref<VfxObject> selectedVfx;
  std::string _clickSfxName;
  RoutineHandle _description;
};

// The hand that taps on a tool when the child hasn't for a while.
class CharacterSceneTutorialLogic : public Component {
  FIELDS(Component, handTransform, handRenderer, clickPeriod)
 public:
  void Begin(std::vector<Ref<CharacterSceneObject>> tools);
  void ObjectClicked();
  void EnableTrackingTime();
  void DisableTutorial();
  void OnUpdate() override;

 private:
  void HideHand();
  Routine HandTutorialRoutine();

  Ref<Transform> handTransform;
  Ref<SpriteRenderer> handRenderer;
  float clickPeriod = 4;
  std::vector<Ref<CharacterSceneObject>> _tools;
  Ref<CharacterSceneObject> _selectedObject;
  bool _canTrackIdleTime = false, _hasPressedObject = false;
  float _idleTimePassed = 0;
};

// Pops the tools in and lets one speak at a time.
class CharacterSceneObjectsParent : public Component {
  FIELDS(Component, CharacterSceneObjectTemplate, _tutorial, objectScalePeriod, objectCreationSfxName)
 public:
  Callback<> OnAllDescribed;
  bool canPlayObjectSound = false;

  void OnEnable() override { Listen(true); }
  void OnDisable() override { Listen(false); }
  void OnCharacterClick();
  void Silence();  // for good
  void CreateObjectsWithoutAnimation(const Ref<CharacterSceneObject>& objectTemplate,
                                     const std::vector<CharacterObjectInfo>& infos);

 private:
  void ObjectClickSfxHelper();
  void Listen(bool listens);
  void PopulateSceneWithObjects();  // once, however often it is asked
  Routine CreateObjectsWithAnimation(Ref<CharacterModel> character);
  const Ref<CharacterSceneObject>& CreateObject(const Ref<CharacterSceneObject>& objectTemplate,
                                                const CharacterObjectInfo& info);
  void ObjectClicked(CharacterSceneObject& tool);
  void OnSingleDescriptionFinished();

  Ref<CharacterSceneObject> CharacterSceneObjectTemplate;
  Ref<CharacterSceneTutorialLogic> _tutorial;
  float objectScalePeriod = 0.3f;
  std::string objectCreationSfxName;
  std::vector<Ref<CharacterSceneObject>> _characterSceneObjectList;
  bool _sceneObjectsCreated = false;
};

}  // namespace lumo::Occupations
