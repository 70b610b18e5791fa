#pragma once

#include "balloon/minigames/mini_game_base.h"

namespace lumo::BalloonAdventure {

// Three games in which the pieces float in a row while boxes come one by one, each asking for one of them.
class OneByOneGame : public MiniGameBase {
  FIELDS(MiniGameBase)
  void Init(bool levelIsAirborne) override;

 protected:
  Routine Arrive() override;
  void Deal(const Elements& things);  // one for each box, and for the piece that belongs in it
  float _nextBoxDelay = 2.5f;         // after a take

 private:
  void Scored(const Ref<ItemPlace>& place) override;
  Routine BringNextBox();

  Vec3 _boxPos;
};

// Every balloon goes into the box that shows the shadow of its picture: things that live in the landscape.
class Minigame_Boxes : public OneByOneGame {
  FIELDS(OneByOneGame)
  void Init(bool levelIsAirborne) override;

 private:
  void Deactivate() override { Finish({.hide = 2, .cheer = 2, .destroy = 3.75f, .effectGone = 5.75f}); }
};

// The boxes ask for the numbers that were just popped, in their order.
class Minigame_Numbers : public OneByOneGame {
  FIELDS(OneByOneGame)
  void Init(bool levelIsAirborne) override;

 private:
  void Deactivate() override { Finish({.hide = 2, .cheer = 2, .destroy = 5.25f, .effectGone = 7.25f}); }
};

// Three shapes out of many, and their baskets in any order.
class Minigame_Shapes : public OneByOneGame {
  FIELDS(OneByOneGame)
  void Init(bool levelIsAirborne) override;

 private:
  void Deactivate() override { Finish({.hide = 2.1f, .cheer = 2.1f, .destroy = 3.85f, .effectGone = 5.85f}); }
};

// Says its name on the way into its box.
class NamedPiece : public ItemDrag {
  FIELDS(ItemDrag, _iconNameSfx, _nameDelay)
  std::string _iconNameSfx;
  void OnPlaceEnter() override;

 private:
  float _nameDelay = 0;
};

// Jumps in from the right, and leaves with its piece.
class PassingBox : public ItemBox {
  FIELDS(ItemBox, _spawnStartSfx, _spawnParticles, _picture, _pictureSize, _leaveDelay)
  void SetPicture(const Ref<Sprite>& sprite) { ShowFitted(_picture, sprite, _pictureSize); }
  void Take(const Ref<ItemDrag>& product) override;

 protected:
  Routine Celebrate() override;
  float _leaveDelay = 1;  // after the celebration

 private:
  void SpawnOnGround(Vec3 pos, Callback<> onComplete) override;
  void ShiftSortingOrder(int by);

  std::string _spawnStartSfx;
  Ref<ParticleElement> _spawnParticles;
  Ref<SpriteRenderer> _picture;  // what it asks for
  Vec2 _pictureSize;
};

// A basket: it shows and names the shape that it got.
class ItemShapePlace : public PassingBox {
  FIELDS(PassingBox, _recievedShape, _onShapeRecievedParticles)

 private:
  Routine Celebrate() override;

  Ref<SpriteRenderer> _recievedShape;
  Ref<ItemParticleSystem> _onShapeRecievedParticles;
};

}  // namespace lumo::BalloonAdventure
