#pragma once

#include "minigames/care/care_pieces.h"

namespace lumo::Care {

class ItemProduct_Egg : public Component {
  FIELDS(Component, SR_Body, SC_Smoke)
  Ref<SpriteRenderer> SR_Body;
  Ref<ParticleElement> SC_Smoke;
  bool isReady = false;  // it wobbles and can be tapped

  void SetData(const Ref<Sprite>& sprite);
  void MoveIn();
  void Open();
  void MoveOut();
  void Shake();
  void Correct() { SR_Body->order = 15; }  // before the others, until the next SetData

 private:
  void Wobble();
};

// The big egg that takes the place of the right one and hatches in the middle of the screen.
class ItemEggHelper : public Component {
  FIELDS(Component, SR_Glow, SR_RoundGlow, EggBreaker, SR_EggTop, SR_EggBottom, SR_EggSimple, SC_ParticleSystemSelected,
         Point_Center)
  Routine Rise(Ref<Sprite> egg, Vec3 from);
  Routine Break();
  Routine FadeAway();

 private:
  Ref<SpriteRenderer> SR_Glow, SR_RoundGlow, SR_EggTop, SR_EggBottom, SR_EggSimple;
  Ref<Animator> EggBreaker;
  Ref<ItemParticleSystem> SC_ParticleSystemSelected;
  Ref<Transform> Point_Center;
};

// A hatchling; the scene has it at its place in the row.
class ItemChar_Eggs : public Component {
  FIELDS(Component, SR_Body, GO_Shadow)
  Ref<SpriteRenderer> SR_Body;
  Ref<SceneObject> GO_Shadow;
  void PopOut(Vec3 egg);
  void BackToPlace();

 private:
  Vec3 _defaultPosition;
};

class ItemMessageBox_Eggs : public Component {
  FIELDS(Component, SR_Egg, _floating)
  Ref<SpriteRenderer> SR_Egg;
  void OnWake() override { _floating->Init(); }
  void SetEgg(const Ref<Sprite>& sprite) { SR_Egg->sprite = sprite; }
  void Show();
  void Hide();

 private:
  Ref<FloatingItem> _floating;
};

// Tap the egg that the thought bubble shows, and somebody hatches from it.
class MiniGame_Eggs1 : public MiniGameBase {
  FIELDS(MiniGameBase, arrayItemProducts, arrayChars, arraySpriteChars, arraySpriteEggs, SC_ProgressIndicator,
         SC_Message, SC_ItemEggHelper, arrayHelloVoice, _farmer)
  std::vector<Ref<ItemProduct_Egg>> arrayItemProducts;
  std::vector<Ref<ItemChar_Eggs>> arrayChars;  // one for each level
  std::vector<Ref<Sprite>> arraySpriteChars, arraySpriteEggs;
  Ref<ProgressIndicator> SC_ProgressIndicator;
  Ref<ItemMessageBox_Eggs> SC_Message;
  Ref<ItemEggHelper> SC_ItemEggHelper;
  std::vector<std::string> arrayHelloVoice;
  Ref<Puppet> _farmer;

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine CreateLevel(float delay);
  Routine Hatch();
  void DropProducts();
  void ShowHint();

  Ref<ItemProduct_Egg> _wanted;
  size_t _levelIndex = 0;
  bool _animOn = true;  // taps count only while the bubble shows
};

}  // namespace lumo::Care
