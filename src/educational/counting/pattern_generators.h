#pragma once

#include "educational/framework/start_data.h"

// The rows of the pattern games. A key names the kind of row; one that can't be made is an error, and empty.
namespace lumo::Educational::Counting {

// The keys of a game's rounds, with equal ones moved apart.
std::vector<std::string> SeparateEqualKeys(std::vector<std::string> patternList);

// What a child calls a color of the patterns: a spoken line.
std::string NameOfColor(const std::string& html);
inline std::string NameOfSize(bool isBig) { return isBig ? "fx_tx_big" : "fx_tx_small"; }

struct InsectPatternBodyPartData {
  Ref<Sprite> InsectBodyPartSprite;
  Vec2 InsectBodyPartOffset, InsectBodyPartSize{1, 1};
  RECORD(InsectBodyPartSprite, InsectBodyPartOffset, InsectBodyPartSize)
};

struct InsectPatternData {
  std::string InsectName;                        // two variants of one kind end in "1" and "2"
  InsectPatternBodyPartData HeadData, BodyData;  // the body is tinted, and hangs on the head
  std::string InsectColor;
  RECORD(InsectName, HeadData, BodyData, InsectColor)
};

class InsectPatternHelper {
 public:
  using Insects = std::vector<InsectPatternData>;
  void FillColorList(std::vector<std::string> colorList) { _colorStringList = std::move(colorList); }
  // "growing_pattern", "color_pattern", "size_pattern" or "one_one".
  Insects GetPattern(const std::string& patternType, const Insects& insects, int count, std::vector<std::string> names);

 private:
  Insects GrowingPattern(const Insects& insects, int count);
  Insects ColorSizePattern(const Insects& insects, bool useColor, int count, std::vector<std::string> names);
  static Insects OneByOnePattern(const Insects& insects, int count, std::vector<std::string> names);

  std::vector<std::string> _colorStringList;
  bool _firstLadyBug = false, _isFirstRound = true;
};

struct PatternShape {
  Ref<Sprite> PatternShapeSprite, PatternShapeOutlineSprite;
  std::string PatternShapeID, ShapeColor;
  float ShapeSize = 1;
  RECORD(PatternShapeSprite, PatternShapeOutlineSprite, PatternShapeID, ShapeColor, ShapeSize)
};

// A family of shapes; the shapes of a row come from different ones.
struct PatternShapeType {
  std::vector<std::string> ShapeTypeList;
  RECORD(ShapeTypeList)
};

class PatternGamesStartedData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, GameIntroAudio, GamePatternType, UseDefaultPlaces, UniqueShapePatternCount,
         PatternShapeList, PlayableShapeTypesList, PatternSequenceList)
  enum class PatternType { SIZE, COLOR, GROWING };  // what the question is about; GROWING: the things themselves
  Ref<AudioClip> GameIntroAudio;
  PatternType GamePatternType = PatternType::SIZE;
  bool UseDefaultPlaces = true;     // else a faint copy of the row marks the places
  int UniqueShapePatternCount = 2;  // in a row that is copied: 2 or 3
  std::vector<PatternShape> PatternShapeList;
  std::vector<PatternShapeType> PlayableShapeTypesList;
  std::vector<std::string> PatternSequenceList;  // a key for each round
};

class ShapePatternHelper {
 public:
  using Shapes = std::vector<PatternShape>;
  using Families = std::vector<PatternShapeType>;
  // These add to what was handed in before.
  void SetPatternShape(const Shapes& patternShapeList) {
    std::ranges::copy(patternShapeList, std::back_inserter(_patternShapeList));
  }
  void SetColorList(const std::vector<std::string>& colorStringList) {
    std::ranges::copy(colorStringList, std::back_inserter(_colorStringList));
  }
  // Six shapes: "one_one", "one_two", "two_one", "one_one_color" or "one_one_size". It may reorder the families.
  Shapes GetPattern(Families& families, const std::string& type);
  // Six shapes that repeat those of the ids, each in a colour of its own.
  Shapes Repeating(const std::vector<std::string>& ids);

 private:
  Shapes Colored(const std::vector<std::string>& ids);
  Shapes TwoOfDifferentFamilies(const Families& families);
  Shapes FillOneByOne(const Families& families);
  Shapes FillTwoByOne(const Families& families, bool firstPairTwo);
  Shapes FillOneByOneUnique(Families& families, bool differentColors);
  std::string NextID(Families& families);

  static constexpr int _patternElementCount = 6;
  Shapes _patternShapeList;
  std::vector<std::string> _colorStringList;
  size_t _patternTypeIndex = 0, _patternTypeInnerIndex = 0;
  bool _shuffleArray = true;
};

}  // namespace lumo::Educational::Counting
