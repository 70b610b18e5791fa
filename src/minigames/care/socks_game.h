#pragma once

#include "engine/puppet/puppet.h"
#include "framework/ui/buttons/button_scale.h"
#include "minigames/care/fade_object.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/progress_indicator.h"

// Ten socks on two washing lines: tap the two that belong together. Four lines full of socks make a game.

namespace lumo::Care {

class ItemProduct_Sock : public Component {
  FIELDS(Component, TR_Body, TR_Hanger, TR_PointCenter, SR_Body)
  enum State { kBusy = 0, kTappable = 2 };
  int state = kBusy;
  Ref<Transform> TR_Body, TR_Hanger, TR_PointCenter;
  Ref<SpriteRenderer> SR_Body;  // equal within a pair

  void Init();
  void SetData(Vec3 point);
  void ShowHanger();
  void ShowBody();
  void SwingBody();
  void Select(const Ref<SpriteRenderer>& glow);
  void Deselect();
  void Shake();
  void Correct(Vec3 goPoint, Callback<> callback);
  void GoToBasket(int type, Vec3 goPoint, Callback<> callback);
  Vec3 DefaultScale() const { return _defaultScale; }

 private:
  Vec3 _defaultScale{1, 1, 1};
  Ref<SpriteRenderer> SR_Glow;
};

class ItemBasket_Socks : public Component {
  FIELDS(Component, SC_ParticleBasket, TR_Content, GO_Shadow)
  Ref<ItemParticleSystem> SC_ParticleBasket;
  Ref<Transform> TR_Content;
  Ref<SceneObject> GO_Shadow;
  void AddItem(const Ref<ItemProduct_Sock>& sock);
  enum Motion { kComeUp = 0, kHop = 1, kTiltLeft = 2, kTiltRight = 3 };
  void Anim(int kind);
  void OnFirstFrame() override;
};

class ItemChar_Socks : public Component {
  FIELDS(Component, AN_Char, boy, GO_Message, PS_ParticleJump, Button_Play)
  Ref<Animator> AN_Char;  // Jump, Go and Simple
  Ref<Puppet> boy;
  Ref<SceneObject> GO_Message;
  Ref<ParticleElement> PS_ParticleJump;
  Ref<ButtonScale> Button_Play;
  void Activate();
  void SayHello();
  void Jump();
  void PlayJump(Vec3 point);

 private:
  Routine Greet();
  Routine BeIdle();
};

class ItemMessageBox_Socks : public Component {
  FIELDS(Component, SC_Content, SR_1, SR_2)
  Ref<FadeObject> SC_Content;
  Ref<SpriteRenderer> SR_1, SR_2;
  void SetData(const Ref<Sprite>& sprite) { SR_1->sprite = SR_2->sprite = sprite; }
  void SetDataAndShow(const Ref<Sprite>& sprite);
  void Hide() { PopAway(this, 0.1f); }
};

class MiniGame_Socks : public MiniGameBase {
  FIELDS(MiniGameBase, arrayItemProducts, TR_WinGlow, arrayGlows, SC_ProgressIndicator, PS_ParticlesCorrect,
         SC_ParticleDone, SC_Message, SC_Basket, SC_Char, Point_Center, TR_Basket, TR_Rope1, TR_Rope2)
  METHODS(MiniGameBase, Trigger_ButtonClick_StartGame)
  std::vector<Ref<ItemProduct_Sock>> arrayItemProducts;  // ten for each of four levels
  Ref<SpriteRenderer> TR_WinGlow;
  std::vector<Ref<SpriteRenderer>> arrayGlows;  // behind the first and the second sock picked
  Ref<ProgressIndicator> SC_ProgressIndicator;
  Ref<ItemParticleSystem> PS_ParticlesCorrect, SC_ParticleDone;
  Ref<ItemMessageBox_Socks> SC_Message;
  Ref<ItemBasket_Socks> SC_Basket;
  Ref<ItemChar_Socks> SC_Char;
  Ref<Transform> Point_Center, TR_Basket, TR_Rope1, TR_Rope2;

  void OnFirstFrame() override;
  void OnUpdate() override;
  void TriggerGame() override { Trigger_ButtonClick_StartGame(); }
  void Trigger_ButtonClick_StartGame();

 private:
  void CreateLevel(bool isFirst);
  void HangSocks();
  void BeginGame();
  Routine DelayGlow(float delay);
  Routine DelayTutorial();
  Routine DelayTryNext();
  void StartTutorial() { _tutorialDelay = StartRoutine(DelayTutorial()); }
  void StopTutorial();
  bool Tap(const Ref<ItemProduct_Sock>& sock);  // true when a pair is found
  void PairFound(Ref<ItemProduct_Sock> tapped);
  void PairMeets(Ref<ItemProduct_Sock> tapped, Ref<ItemProduct_Sock> picked);
  void InBasket(Ref<ItemProduct_Sock> sock);

  std::vector<Vec3> arrayPoints;
  std::vector<Ref<ItemProduct_Sock>> _arrayLiveProducts;  // not paired yet
  int _levelIndex = -1, _countGoodJob = 0;
  bool _isFirstClicked = false, _isFirst = true;
  bool _locked = false, _animOn = false;  // no taps while a pair flies, or while socks are hung
  RoutineHandle _tutorialDelay;
  Ref<ItemProduct_Sock> _selectedProduct, _tapped;
  double _tapTime = 0;
};

}  // namespace lumo::Care
