#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/dragplace/feeder_game.h"

// The bee's hive has nine holes. Each piece melts into the hole of its shape; its colour means nothing.

namespace lumo::DragPlace {

class ItemProduct_BuildHive : public FeederPiece {
  FIELDS(FeederPiece)
  ItemProduct_BuildHive() { _manner.plainJump = 0.3f; }
  void SetColor(Color color) { SR_Body->color = color; }
};

class ItemShape_BuildHive : public FeederShape {
  FIELDS(FeederShape, resident)
  Ref<SpriteRenderer> resident;  // a bee
  void Take(const Ref<ItemDrag>& piece) override;

 private:
  void Open() override;
  Routine Merge(Ref<ItemDrag> piece);
};

class ItemBee_BuildHive : public Component {
  FIELDS(Component, TR_Content)
  Ref<Transform> TR_Content;  // bobs

  void Bob();
  void Rise();
  void FlyToPerch();
  void Spin();

 private:
  void HoldStill();
};

class MiniGame_BuildHive : public FeederGame {
  FIELDS(FeederGame, TR_WoodBack, SC_ItemBee, TR_Honey, TR_HoneyDrop, honeyLover)
  Ref<Transform> TR_WoodBack;  // the shelf; it slides to 0
  Ref<ItemBee_BuildHive> SC_ItemBee;
  Ref<Transform> TR_Honey, TR_HoneyDrop;  // the jar is full with the last hole
  Ref<Puppet> honeyLover;                 // comes when it is

  void OnFirstFrame() override;

 private:
  void DealColors();
  Routine Introduce();
  Routine CreateLevel();
  void Deliver(const Ref<FeederPiece>& piece, Vec3 slot) override;
  void Filled(bool isLast) override;
  void LetBeesOut();
  void DripHoney();
  void Bounce(Sequence& steps) override;
};

}  // namespace lumo::DragPlace
