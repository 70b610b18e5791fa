#pragma once

#include "toolkit/education/education_data.h"

// Start data and content that several families share. A game that needs nothing more than its template takes the plain
// EducationalGamesStartData.
namespace lumo::Educational {

class MathGamesStartData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, RoundsToPlay, requiredNumbersList, optionalNumbersList)
  int RoundsToPlay = 3;
  std::vector<int> requiredNumbersList;  // every game uses them
  std::vector<int> optionalNumbersList;
};

struct CountingDataPair {
  int MinimumNumber = 11, MaximumNumber = 20;
  RECORD(MinimumNumber, MaximumNumber)
};

struct ShapeData {
  Ref<Sprite> ShapeImage, StrokeImage;
  RECORD(ShapeImage, StrokeImage)
};

// Pictures of one thing in different sizes.
struct ConnectedSprites {
  std::vector<Ref<Sprite>> SpritesList;
  RECORD(SpritesList)
};

// Picks a set, and of it the widest picture; the narrowest when the others are to be larger.
class SpriteWithBasedGenerator : public GameContentBaseSO {
  FIELDS(GameContentBaseSO, _connectedSpritesList, _spriteCountToGenerate, _generateLarger)
  std::vector<ConnectedSprites> _connectedSpritesList;
  int _spriteCountToGenerate = 2;
  bool _generateLarger = false;

  void Init() override {}
  GameData GenerateContent() override;
};

}  // namespace lumo::Educational
