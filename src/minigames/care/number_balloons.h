#pragma once

#include <set>

#include "minigames/care/care_pieces.h"
#include "toolkit/effects/item_balloon.h"
#include "toolkit/layout/spawn_places.h"

namespace lumo::Care {

// Carries a picture, or a number that is said when it pops.
class ItemBalloon_NumberBalloons : public ItemBalloon {
  FIELDS(ItemBalloon, Text_Value)
  Ref<Label> Text_Value;
  int value = 0;  // 0 with a picture

  void SetBalloonValue(int number, Color color);
  void SetPicture(const Ref<Sprite>& picture);
  void Pop();
};

class BalloonSystem_NumberBalloons : public Component {
  FIELDS(Component, arrayIcons, speedMin, speedMax, minCreationValue, maxCreationValue, spawnTimer, arrayValueColors,
         arrayBalloonLibs, TR_PointTop, TR_PointLeft)
  std::vector<Ref<Sprite>> arrayIcons;
  float speedMin = 2, speedMax = 3;
  int minCreationValue = 2, maxCreationValue = 4;  // every so many balloons one has a number; never the maximum
  DataTimer spawnTimer;
  std::vector<Color> arrayValueColors;
  std::vector<Ref<ItemBalloon_NumberBalloons>> arrayBalloonLibs;  // those at rest
  Ref<Transform> TR_PointTop, TR_PointLeft;                       // where they leave, where they start
  Event<Ref<ItemBalloon_NumberBalloons>> onPopped;

  void Activate();
  void OnUpdate() override;

 private:
  void HitPoint(Vec2 p);
  void CreateBalloon();

  SpawnPlaces _spawnPlaces;
  std::vector<Ref<ItemBalloon_NumberBalloons>> _arrayBalloonLive;
  int _creationCounter = 0, _indexValue = 0;
};

// Free play: balloons rise and pop under the finger, and count from 1 to 9. Out of each number fly as many birds or
// bees, and it lights its pennant; all nine are a reason to cheer.
class MiniGame_NumberBalloons : public MiniGameBase {
  FIELDS(MiniGameBase, SC_BalloonSystem, SC_ProgressIndicator, pennants, audience, PS_Cheer, SR_Flyer, SR_Cloud, flyers)
  Ref<BalloonSystem_NumberBalloons> SC_BalloonSystem;
  Ref<ProgressIndicator> SC_ProgressIndicator;
  std::vector<Ref<SpriteRenderer>> pennants;  // from 1
  std::vector<Ref<Puppet>> audience;
  Ref<ItemParticleSystem> PS_Cheer;
  Ref<SpriteRenderer> SR_Flyer, SR_Cloud;  // the cloud keeps the balloons apart from what is counted
  std::vector<Ref<Sprite>> flyers;         // from 1

  void OnFirstFrame() override;

 private:
  struct Perch {  // in the sky, for one swarm
    float x;
    double takenUntil = 0;
    int visits = 0;
  };
  void Light(const Ref<ItemBalloon_NumberBalloons>& balloon);
  Perch& FindPerch(float x);
  Routine Release(int number, Vec2 from);
  void AskForNext();  // the first pennant that is missing beckons
  Routine Cheer();

  std::array<Perch, 3> _perches{{{-6}, {0}, {6}}};
  Tween _asking;
  Color _unlit;
  std::set<int> _lit;
};

}  // namespace lumo::Care
