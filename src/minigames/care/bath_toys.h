#pragma once

#include "minigames/care/care_pieces.h"

namespace lumo::Care {

// A soap bubble with a toy in it.
class ItemBubble_NumberBalloons : public Component {
  FIELDS(Component, TR_Content, TR_Bubble, SR_Toy, GO_Water, colliderBalloon, PS_Blow, PS_Splash, audioClip)
  Ref<Transform> TR_Content, TR_Bubble;
  Ref<SpriteRenderer> SR_Toy;
  Ref<SceneObject> GO_Water;  // rings around the toy in the tub
  Ref<Collider> colliderBalloon;
  Ref<ItemParticleSystem> PS_Blow, PS_Splash;  // the first may be missing
  std::string audioClip;

  void Activate(Vec3 to);
  void Pop(Vec3 p);
  void Wrong();
  void SinkToy();
};

// The child in the tub.
class ItemTub_Tub : public Component {
  FIELDS(Component, TR_MessageBox, SR_IconToy, AN_Kid, _landingPoints)
  Ref<Transform> TR_MessageBox;
  Ref<SpriteRenderer> SR_IconToy;
  Ref<Puppet> AN_Kid;
  Ref<Sprite> wishedToy;  // none between two wishes

  void Waiting();
  void Show(const Ref<Sprite>& toy);
  void Finish();
  Vec3 GetRandPoint();  // where no toy floats yet

 private:
  std::vector<Ref<Transform>> _landingPoints, _freePoints;
};

// The child wishes for one toy after the other; a tap on its bubble drops it into the water.
class MiniGame_Tub : public MiniGameBase {
  FIELDS(MiniGameBase, SC_Title, SC_ParticleDone, SC_ParticleFinish, SC_ProgressIndicator, arrayBubblesLib, SC_ItemTub)
  Ref<TextTitleAnimator> SC_Title;
  Ref<ItemParticleSystem> SC_ParticleDone, SC_ParticleFinish;
  Ref<ProgressIndicator> SC_ProgressIndicator;
  std::vector<Ref<ItemBubble_NumberBalloons>> arrayBubblesLib;  // the first five stand on the bubbles' places
  std::vector<Ref<ItemBubble_NumberBalloons>> arrayBubblesActive, arrayBubblesFinished;
  Ref<ItemTub_Tub> SC_ItemTub;

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine Open();
  Routine CreateLevel();
  Routine DelayPlay();
  void NeedToy();
  Routine NameWish(Ref<Sprite> toy);
  void Found(Ref<ItemBubble_NumberBalloons> bubble);
  void Missed(const Ref<ItemBubble_NumberBalloons>& bubble);
  Routine NextToy();
  Routine NextGame();
  void ShowHint();

  std::vector<Vec3> _arrayDefaultBubblePositions;
  std::vector<std::string> _arrayChearing = {"fx_chearing5",        "fx_chearing6",  "fx_child_laughting1",
                                             "fx_child_laughting2", "fx_child_wow1", "fx_tx_thanks1_boy"};
  RoutineHandle _nextToy;
  int _wrongTaps = 0;
  bool _Clicked = false;  // a wrong tap counts once until a finger lifts
  bool _isFirst = true;
};

}  // namespace lumo::Care
