#pragma once

#include "engine/engine.h"

// What the balloons of a ride carry and how they look. The values lie in content/balloon/content/data.

namespace lumo::BalloonAdventure {

enum class ColorType { purple, red, cyan, yellow, green, orange, brown, blue, pink, grey, white, black };
enum class ShapeType { simple, star, heart, stars, simplenew };
enum class ValueType { numchar, pic, color };

// What a balloon does when it is popped: d_ daytime, w_ weather, p_ fun, v_ a trick of the vehicle.
enum class BalloonType {
  value,  // carries an element of the level that is being learnt
  d_sun,
  d_moon,
  w_rain,
  w_rainbow,
  p_gift,
  p_anim,
  p_star,
  p_party,
  p_music,
  p_smile,
  none,
  w_snow,
  w_candy,
  v_boost,
  v_flip,
  secondary,  // carries something that lives in the landscape
  v_dance
};

// One thing that a balloon can carry. Letters, digits and shapes are white, to be tinted; a colour has no `sprite`.
struct DataElement {
  std::string elementID;
  Ref<Sprite> sprite, sprite_little;
  std::string sound;  // the line that names it
  ColorType colorSprite = ColorType::purple;
  std::vector<ColorType> arrayBalloonColors;  // what a balloon that carries it may be
  RECORD(elementID, sprite, sprite_little, sound, colorSprite, arrayBalloonColors)
};
using Elements = std::vector<DataElement>;

// Their pictures come in any size: this shows one as large as fits into the box.
void ShowFitted(const Ref<SpriteRenderer>& renderer, const Ref<Sprite>& sprite, Vec2 box);

struct DataColor {
  ColorType colorType = ColorType::white;
  Color color;
  RECORD(colorType, color)
};

struct DataShape {
  ShapeType shapeType = ShapeType::simple;
  Ref<Sprite> stroke, body, cover;
  RECORD(shapeType, stroke, body, cover)
};

struct DataBalloon {
  BalloonType balloonType = BalloonType::none;
  std::vector<ColorType> arrayBalloonColors;
  RECORD(balloonType, arrayBalloonColors)
};

using DataMiniGames = std::vector<std::string>;  // templates of little games

class DataLevel : public DataAsset {
  FIELDS(DataAsset, valueType, arrayElements, spaceX, minigameCount, dataMiniGames, looks)
  ValueType valueType = ValueType::pic;
  Elements arrayElements;
  float spaceX = 1;       // between the slots of the progress row
  int minigameCount = 0;  // pops between two little games
  DataMiniGames dataMiniGames;
  std::map<std::string, Ref<Sprite>> looks;  // what takes the place of a little game's picture in this landscape
};

// All that the rides share.
class DataGuid : public DataAsset {
  FIELDS(DataAsset, arrayColors, arrayShapes, arrayBalloons, arrayGifts, arraySimplePopSounds, arraySmileFaces,
         arrayLevels)
  std::vector<DataColor> arrayColors;
  std::vector<DataShape> arrayShapes;
  std::vector<DataBalloon> arrayBalloons;
  std::vector<Ref<Sprite>> arrayGifts, arraySmileFaces;
  std::vector<std::string> arraySimplePopSounds;
  std::vector<Ref<DataLevel>> arrayLevels;  // where GetElement looks

  const DataBalloon* GetDataBalloon(BalloonType type) const;
  const DataShape* GetDataShape(ShapeType type) const;
  const DataElement* GetElement(const std::string& elementId) const;
  Color GetColor(ColorType type) const;                // white for one that isn't listed
  Color GetColor(const std::string& elementId) const;  // of the last level that has it
};

}  // namespace lumo::BalloonAdventure
