#pragma once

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

  void Activate();
  void OnUpdate() override;

 private:
  void HitPoint(Vec2 p);
  void CreateBalloon();

  SpawnPlaces _spawnPlaces;
  std::vector<Ref<ItemBalloon_NumberBalloons>> _arrayBalloonLive;
  int _creationCounter = 0, _indexValue = 0;
};

// Free play: balloons rise and pop under the finger, and count from 1 to 9.
class MiniGame_NumberBalloons : public MiniGameBase {
  FIELDS(MiniGameBase, SC_BalloonSystem, SC_ProgressIndicator)
  Ref<BalloonSystem_NumberBalloons> SC_BalloonSystem;
  Ref<ProgressIndicator> SC_ProgressIndicator;

  void OnFirstFrame() override;
};

}  // namespace lumo::Care
