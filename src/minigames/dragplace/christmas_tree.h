#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/dragplace/feeder_game.h"

// A gift box throws ten decorations onto a shelf; each is hung on its silhouette, where a light goes on behind it.
// Below the star hang other things each time. Now and then Santa flies by.

namespace lumo::DragPlace {

class ItemProduct_ChristmasTree : public FeederPiece {
  FIELDS(FeederPiece)
  ItemProduct_ChristmasTree() {
    _manner.plainJump = 0.2f;
    _manner.jumpHeight = 0;
  }
  void AnimConent();  // it bobs
  void WinAnim();

 private:
  void StartIdling() override { AnimConent(); }
  void StopIdling() override;
};

class ItemShape_ChristmasTree : public FeederShape {
  FIELDS(FeederShape, SR_Light)
  Ref<SpriteRenderer> SR_Light;
  void Take(const Ref<ItemDrag>& product) override;

 private:
  void LightUp();
};

class ItemBox_ChristmasTree : public Component {
  FIELDS(Component, TR_Box, PS_Sparks)
  Ref<Transform> TR_Box;
  Ref<ItemParticleSystem> PS_Sparks;
  void Push();
};

// Santa in his sleigh, drawn flying to the right.
class ItemSantaCard : public Component {
  FIELDS(Component, animator, TR_AtTheParty)
  Ref<Puppet> animator;
  Ref<Transform> TR_AtTheParty;  // beside the tree
  void MoveIn(bool always);      // he laughs always, or on every other flight by chance
  void ComeToTheParty();         // and stay

 private:
  void FlyIn(float direction, bool laughs);
};

class MiniGame_ChristmasTree : public FeederGame {
  FIELDS(FeederGame, SC_Box, SC_ItemSantaCard, TR_TreeShadow, TR_Rack, pictures)
  Ref<ItemBox_ChristmasTree> SC_Box;
  Ref<ItemSantaCard> SC_ItemSantaCard;
  Ref<Transform> TR_TreeShadow;
  Ref<Transform> TR_Rack;                       // makes room for the finished tree
  std::map<std::string, Ref<Sprite>> pictures;  // what can hang below the star; no two with a like outline

  MiniGame_ChristmasTree() {
    _feedInterval = 1.5f;
    _wiggleBack = 0.2f;
  }
  void OnFirstFrame() override;

 private:
  void ChooseDecorations();
  Routine CreateLevel();
  void TreeLanded();
  void Deliver(const Ref<FeederPiece>& piece, Vec3 slot) override;
  void Filled(bool isLast) override;
  void Bounce(Sequence& steps) override;

  int _correctCount = 0;  // decorations delivered
  Vec3 _positionTreeDefault;
};

}  // namespace lumo::DragPlace
