#pragma once

#include "educational/framework/items/shape_object.h"
#include "engine/puppet/puppet.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational {

enum class ANIMATION_STATE { Idle, Greeting, Walking, Dissapointed, Happy, Dancing };

// The guide: it greets, walks, feels with the child, and shows the game's question in its bubble.
class Player : public Component {
  FIELDS(Component, BubbleCollider, _arrayQuestionObjs, _placesBesideHead, _animator, Text_Question, Text_Caption,
         Text_Dots, _questionImageSizer, GO_AudioIcon, _audioIconParts, _shapeObject, _bubbleSoundVolume, _bubbleTime)
  Ref<Collider> BubbleCollider;

  void SetData(Vec3 idlePosition, Vec3 walkingPosition, bool bubbleIsBeside);
  void SetPlayerOnIdlePosition() { SetPosition(_targetPosition = _idlePosition); }
  void MoveToWalkingPosition(float moveSpeed) { MoveTo(_walkingPosition, moveSpeed); }
  void MoveToIdlePosition(float moveSpeed) { MoveTo(_idlePosition, moveSpeed); }

  void SetWalking(bool value);
  void StandInFront(bool value);  // of the game's things, too: at its end he walks past them
  void PlayGreetingAnimation() { _animator->SetTrigger("SetGreeting"); }
  void PlayCorrectAnimation() { _animator->SetTrigger("SetHappy"); }
  void PlayDancingAnimation() { _animator->SetTrigger("SetDance"); }
  void PlayWrongAnimation();
  void PlayTapAnimation();
  ANIMATION_STATE State() const;  // of the clip that it plays

  void ShowQuestion(LumoQuestion question);
  void HideQuestion(bool animate);
  void ResetShape();
  void TryAnimateBubbleContent();  // the loudspeaker of a spoken question
  Ref<Transform> GetTargetPosition() const { return Text_Question->transform; }
  Ref<Transform> GetShapePosition() const { return _shapeObject ? _shapeObject->transform : nullptr; }
  float GetTargetFontSize() const { return Text_Question->fontSize; }

  void OnWake() override;
  void OnUpdate() override;

 private:
  void MoveTo(Vec3 target, float moveSpeed);
  void SpeakNewestLine();
  void FillBubble(const LumoQuestion& question);
  void StopBubble();
  Routine ScaleBubble(bool show, float partSeconds);
  Routine PulseAudioIcon();

  std::vector<Ref<Transform>> _arrayQuestionObjs;  // the bubble's parts, from the guide outwards
  std::vector<Vec3> _placesBesideHead;             // theirs where a game stands above the guide
  Ref<Puppet> _animator;
  Ref<Label> Text_Question;
  Ref<Label> Text_Caption;  // a word below its picture
  Ref<Label> Text_Dots;     // below a number: as many as it says
  Ref<ItemSpriteSizer> _questionImageSizer;
  Ref<SceneObject> GO_AudioIcon;
  std::vector<Ref<Transform>> _audioIconParts;
  Ref<ShapeObject> _shapeObject;  // may be missing
  float _bubbleSoundVolume = 1, _bubbleTime = 0.2f;

  std::vector<Vec3> _defQuestionPositionsList;
  bool _isBubbleShown = false;  // or on its way there
  RoutineHandle _bubbleScaling, _iconPulse;
  Ref<Voice> _spoken;
  Vec3 _targetPosition, _idlePosition, _walkingPosition;
  float _moveSpeed = 0;
};

}  // namespace lumo::Educational
