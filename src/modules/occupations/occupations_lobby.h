#pragma once

#include "modules/occupations/trade.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Occupations {

// One of the row. The one in the middle is selected, and only a tap on that one chooses.
class CharacterLogic : public Component {
  FIELDS(Component, _animator)
 public:
  Ref<CharacterModel> model;
  void Init(const Ref<CharacterModel>& characterModel);
  void SetSelected(bool selected);
  void SayWho();

 private:
  void OnClick();

  Ref<CharacterSpineAnimator> _animator;
  bool _isSelected = false;
};

// Lines all trades up, and tells how far their row may be scrolled.
class ScenePopulatorLogic : public Component {
  FIELDS(Component, characterTemplate, _characterSpacing)
 public:
  void OnFirstFrame() override { CreateCharacters(); }
  void CreateCharacters();  // anew
  void ClearCharacters();

 private:
  Ref<CharacterLogic> characterTemplate;
  float _characterSpacing = 1;
  std::vector<Ref<CharacterLogic>> _characters;  // from left to right
};

// The finger scrolls the row, and layers behind it follow at their own speeds. Whoever is called comes to the middle.
// There they say who they are.
class ParallaxBackLogic : public Component {
 public:
  struct Layer {
    Ref<Transform> layer;
    float speed = 1;
    RECORD(layer, speed)
  };
  FIELDS(Component, _layers)

  const Ref<CharacterLogic>& SelectedCharacter() const { return _selectedCharacter; }
  void Call(const Ref<CharacterLogic>& character);
  void OnEnable() override { Listen(true); }
  void OnDisable() override { Listen(false); }
  void OnUpdate() override;

 private:
  // It meets whoever has moved up to that place.
  bool IsSecondTap() const { return Time::Now() < _lastCall + Input::kDoubleTap; }
  void Listen(bool listens);
  void SetLeftX(float amount) { _minX = amount; }
  void SetRightX(float amount) { _maxX = amount; }
  float PlaceOfLastChosen() const;
  void ComeToRest();
  void SearchForMiddleCharacter();
  void Introduce(const Ref<CharacterLogic>& character);

  std::vector<Layer> _layers;
  Ref<CharacterLogic> _selectedCharacter, _calledCharacter, _introducedCharacter;
  double _lastCall = -1;
  float _viewX = 0, _minX = 0, _maxX = 0;  // along the row
};

// Where a trade is chosen. It is switched off while that trade's scene is in front.
class OccupationsLobby : public Component {
  FIELDS(Component, _instruction, _hand)
  METHODS(Component, OnCharacterSelectionButtonClick)
 public:
  void OnCharacterSelectionButtonClick(std::string characterType);
  void OnFirstFrame() override;
  void OnEnable() override { StartRoutine(Welcome()); }

 private:
  Routine Welcome();
  std::string _instruction;
  Ref<ChildHelper> _hand;
};

// The row's back button, to the front page.
class IntroMainCanvasHandler : public Component {
  FIELDS(Component)
  METHODS(Component, OnBackClicked)
 public:
  void OnBackClicked();
};

// The front page: one pulsing button, which opens the row.
class MainSceneUIHandler : public Component {
  FIELDS(Component, _occupationsButtonTransform, _instruction)
  METHODS(Component, OccupationsClicked)
 public:
  void OnEnable() override { StartRoutine(Invite()); }
  void OccupationsClicked();

 private:
  Routine Invite();
  Ref<Transform> _occupationsButtonTransform;
  std::string _instruction;
};

}  // namespace lumo::Occupations
