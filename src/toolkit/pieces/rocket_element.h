#pragma once

#include "engine/engine.h"

// What the rocket builder knows of a thing that is cut into pieces.
namespace lumo::RocketAdventure {

enum class Maps { Rockets = 0 };

struct Shape {
  std::vector<Vec2> arrayPoints;  // the outline of one slice
  float defaultSize = 0;
  RECORD(arrayPoints, defaultSize)
};

// One way to cut it.
struct Pattern {
  Vec2 createPosition, CreateLocalScale;
  std::vector<Shape> arrayShapes;
  float Difficulty = 1;
  RECORD(createPosition, CreateLocalScale, arrayShapes, Difficulty)
};

class ElementData : public DataAsset {
  FIELDS(DataAsset, AssetName, arrayPatterns)
  std::string AssetName;
  std::vector<Pattern> arrayPatterns;
};

class ItemObject : public Component {
  FIELDS(Component, arraySounds, elementName, elementData, scale, positiion, SR_Shadow, objectMap, indexInPuzzleArray)
  std::vector<std::string> arraySounds;
  std::string elementName;
  Ref<ElementData> elementData;
  Vec3 scale{1, 1, 1};
  Vec2 positiion{0, -5.6f};
  Ref<SpriteRenderer> SR_Shadow;
  Maps objectMap = Maps::Rockets;
  int indexInPuzzleArray = 0;

  std::string GetSoundName() const;  // one of its sounds, or an empty text
  void DisableShadow() { ShowShadow(false); }
  void EnableShadow() { ShowShadow(true); }

 private:
  void ShowShadow(bool shown) {
    if (SR_Shadow) SR_Shadow->SetActive(shown);
  }
};

}  // namespace lumo::RocketAdventure
