#pragma once

#include <optional>

#include "engine/puppet/puppet.h"
#include "minigames/dragplace/swelling_place.h"

// Three children roll in as snowballs and are tapped free. Santa flies by and drops three gifts, and each goes to the
// child who wears its colour; four rounds.

namespace lumo::DragPlace {

class ItemProduct_Santa1 : public Product {
  FIELDS(Product, Particle_Splash, TR_Glow, GO_Shadow, SR_Toy, toys)
  Ref<ItemParticleSystem> Particle_Splash;
  Ref<Transform> TR_Glow;
  Ref<SceneObject> GO_Shadow;     // once it is given
  Ref<SpriteRenderer> SR_Toy;     // what is in it,
  std::vector<Ref<Sprite>> toys;  // one of these

  ItemProduct_Santa1() { _manner = {.jumpAfterShake = 0.15f, .plainJump = 0.15f, .jumpHeight = 0}; }
  void ShowAt(Vec2 point);
  void Unpack();
  void ToBack(bool anim) override;

 private:
  void StartIdling() override;
  void StopIdling() override;
};

class ItemChar_Santa1 : public SwellingPlace {
  FIELDS(SwellingPlace, TR_Ball, TR_Char, TR_Shadow, PS_SnowBallBlow, Particle_Splash, voiceHello, voiceThanks)
  enum State { kAway = -1, kSnowball = 0, kHatched = 1 };
  Ref<Transform> TR_Ball, TR_Char, TR_Shadow;
  Ref<ItemParticleSystem> PS_SnowBallBlow, Particle_Splash;
  std::string voiceHello, voiceThanks;

  ItemChar_Santa1() {
    _swell = 1.12f;
    _travels = true;
  }
  void Init() override;
  void RollIn(Vec3 from, Vec3 to);
  void Hatch(int number);  // the first, second or third of its round
  void Take(const Ref<ItemDrag>& gift) override;
  void MoveOut(float side);
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 1.7f}; }

 private:
  void Bounce();
  Routine HopOut(int number);
  Routine Receive(Ref<ItemProduct_Santa1> gift);
  Routine Thank();
  void Greet(const std::string& voice, const char* clip);
};

// Drawn flying to the left.
class ItemSanta_Santa1 : public Component {
  FIELDS(Component, TR_Content, TR_Point, xEdge, PS_ParticleTrail)
  Ref<Transform> TR_Content, TR_Point;
  float xEdge = 22;
  Ref<ItemParticleSystem> PS_ParticleTrail;
  std::vector<Vec3> arrayProductPoints;  // left to right

  void AddProducts(const Ref<ItemProduct_Santa1>& gift);
  void MoveIn(int direction);
  void ComeToTheParty(int direction);  // and stay
  void OnUpdate() override;

 private:
  Routine Laugh();
  bool HasPassedNextPoint() const;
  void DropGift();

  std::vector<Ref<ItemProduct_Santa1>> arrayProducts;  // his bag
  bool swinging = false;
  float _timeLine = 0;
  int _indexPoint = -1, _direction = -1, _indexProductSounds = 0;
};

class MiniGame_Santa1 : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, arrayChars, SC_Santa)
  std::vector<Ref<ItemProduct_Santa1>> arrayItemProducts;  // one for each child; the first three tell where gifts drop
  std::vector<Ref<ItemChar_Santa1>> arrayChars;            // the first three tell where children stand
  Ref<ItemSanta_Santa1> SC_Santa;

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  void CreateLevel();
  Routine DelayMove(float delay);
  Routine SnowBallJump();
  void Catch(const Ref<ItemChar_Santa1>& snowball);
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  Routine DelayTryNext();
  void ShowHint() override;

  std::vector<Ref<ItemChar_Santa1>> arrayLiveChars;
  std::vector<Vec3> arrayCharPoints;
  int _levelIndex = 0;  // the round, from 1
  int _addedGift = 0, _directionSanta = -1;
  std::optional<int> _catchCount;  // snowballs opened, while they are to be tapped
  RoutineHandle _cHelp;
};

}  // namespace lumo::DragPlace
