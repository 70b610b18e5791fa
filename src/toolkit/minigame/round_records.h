#pragma once

#include "toolkit/minigame/item_drag.h"

// What the scenes of several drag-and-place games are filled with.

namespace lumo {

struct DataColor {
  std::string colorID;  // a product's objectID and its place's placeID
  Color color;
  RECORD(colorID, color)
};

struct DataSpriteSound {
  Ref<Sprite> sprite;
  std::string sound;  // its name, spoken
  RECORD(sprite, sound)
};

// One slot of a shelf that pieces are fed to.
struct DataToyPlace {
  Ref<Transform> TR_Point;
  Ref<ItemDrag> itemDrag;  // the piece that was last sent here
  RECORD(TR_Point, itemDrag)
};

}  // namespace lumo
