#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/text_title_animator.h"

// A rabbit hides in one of three boxes that change places: find it ten times.

namespace lumo::DragPlace {

class ItemBox_Magicbox : public Component {
  FIELDS(Component, TR_Content, rabbit, AN_Box, PS_Smoke, SR_Light, SC_ParticleCorrect, colliderBox)
  enum State { kHidden = 0, kShown = 1, kTappable = 2, kShaking = 3 };
  Ref<Transform> TR_Content;
  Ref<Puppet> rabbit;    // behind the front
  Ref<Animator> AN_Box;  // Play1 for a wrong tap, Play2 for a hint, Jump for a right one
  Ref<ParticleElement> PS_Smoke;
  Ref<SpriteRenderer> SR_Light;
  Ref<ItemParticleSystem> SC_ParticleCorrect;
  Ref<Collider> colliderBox;
  int state = kHidden;

  void Init();
  void Show();
  void SetState(int newState) { state = newState; }
  void Vanish();
  void ShakeBox();
  void WrongBox();
  void TouchJump();
  void LightBlink();
  void ShowEars();  // of the rabbit, which is too big for its box
  void HideEars();
  void PeekOut();  // the rabbit, once its gift is out of the way

 private:
  Sequence ShineFor(float hold, Callback<> whenLit);
};

// A toy that pops out of a box and flies to its place in the scene.
class ItemProduct_Magicbox : public Component {
  FIELDS(Component, scaleFrom, objectNameSound, objectExtraSound, SG, GO_Shadow)
  float scaleFrom = 1;  // while it hovers over the box
  std::string objectNameSound, objectExtraSound;
  Ref<SortingGroup> SG;
  Ref<SceneObject> GO_Shadow;

  void Init();
  void Hide() { SetActive(false); }
  void Show(Vec3 p);
  void JumpOnStage(std::optional<size_t> toy);  // without a number it is the rabbit

 private:
  float _scaleFinal = 1;
  int _zIndexFinal = 0;
  Vec3 _pFinal;
};

class ItemWand_MagicBox : public Component {
  FIELDS(Component, TR_Content, SR, PS_Sparks)
  Ref<Transform> TR_Content;
  Ref<SpriteRenderer> SR;
  Ref<ItemParticleSystem> PS_Sparks;

  void PlayMagic(const Ref<ItemBox_Magicbox>& box, Callback<> callBack);
  void PlayMagic_2(Vec3 p, Callback<> callBack);  // and it stays
  void Hide() { SetActive(false); }

 private:
  Sequence Strike(Vec3 p, Callback<> downStroke);
};

class MiniGame_Magicbox : public MiniGameBase {
  FIELDS(MiniGameBase, itemProductBunny, arrayItemProducts, arrayBoxes, SC_Title, itemMagicBox, SC_ParticleDone,
         SC_ItemWand, AN_Bunny, SC_ProgressIndicator, arrayDoves)
  METHODS(MiniGameBase, Trigger_BunnyAnimation_CallBack)
  Ref<ItemProduct_Magicbox> itemProductBunny;
  std::vector<Ref<ItemProduct_Magicbox>> arrayItemProducts;  // at least nine
  std::vector<Ref<ItemBox_Magicbox>> arrayBoxes;             // by the place they stand in
  Ref<TextTitleAnimator> SC_Title;
  Ref<ItemBox_Magicbox> itemMagicBox;  // the one with the rabbit
  Ref<ItemParticleSystem> SC_ParticleDone;
  Ref<ItemWand_MagicBox> SC_ItemWand;
  Ref<Animator> AN_Bunny;  // Play1 greets, Play2 hides in the magic box
  Ref<ProgressIndicator> SC_ProgressIndicator;
  std::vector<Ref<Transform>> arrayDoves;  // one for each box

  void OnFirstFrame() override;
  void OnUpdate() override;
  void Trigger_BunnyAnimation_CallBack() { itemMagicBox->LightBlink(); }

 private:
  Routine StartGame();
  Routine DelayShuffle(int count, float time, float delay);
  Routine DelayHint();
  Routine NextOne();
  Routine GrandFinale();
  static std::vector<size_t> GetRandValues();
  void SwitchBoxes(size_t boxIndex1, size_t boxIndex2, float time);
  void PopObject(const Ref<ItemBox_Magicbox>& itemBox);
  void TapAt(Vec2 point);
  void FoundAt(Ref<ItemBox_Magicbox> box);
  void SetBoxes(int state);

  int _levelIndex = 0, _hmCounter = 0, _whatsNextCounter = 0;
  bool _firstOne = true;
  std::vector<Ref<ItemProduct_Magicbox>> _found;
  RoutineHandle _c;
};

}  // namespace lumo::DragPlace
