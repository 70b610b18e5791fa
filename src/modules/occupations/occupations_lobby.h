#pragma once

#include "modules/occupations/trade.h"

namespace lumo::Occupations {

// One of the row. The one in the middle is selected, and only a tap on that one chooses.
class CharacterLogic : public Component {
  FIELDS(Component, _animator)
 public:
  Ref<CharacterModel> model;
  void Init(const Ref<CharacterModel>& characterModel, Callback<> onChosen);
  void SetSelected(bool selected);

 private:
  Ref<CharacterSpineAnimator> _animator;
  bool _isSelected = false;
};

// All trades in a row that the finger scrolls, before layers that follow at their own speeds.
class OccupationsLobby : public Component {
 public:
  struct Layer {
    Ref<Transform> layer;
    float speed = 1;
    RECORD(layer, speed)
  };
  FIELDS(Component, characterTemplate, _row, _characterSpacing, _layers, _instruction)

  const Ref<CharacterLogic>& SelectedCharacter() const { return _selectedCharacter; }
  void OnWake() override;
  void OnEnable() override { StartRoutine(Welcome()); }
  void OnUpdate() override;

 private:
  Routine Welcome();
  float Dragged();
  void SearchForMiddleCharacter();
  void LoadCharacterScene();

  Ref<CharacterLogic> characterTemplate, _selectedCharacter;
  Ref<Transform> _row;
  float _characterSpacing = 1;
  std::vector<Layer> _layers;
  std::string _instruction;
  std::vector<Ref<CharacterLogic>> _characters;
  float _viewX = 0, _leftX = 0, _rightX = 0;  // along the row
  std::optional<float> _fingerX;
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
