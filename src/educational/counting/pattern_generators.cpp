/*
 * Builds rows of insects or shapes that follow a rule named by a key. The key selects a method,
 * which looks up records by name, gives them colours or sizes, and lays them out, mostly by
 * repeating a short period up to the wanted length. A failed lookup travels through as an empty
 * list, so callers get an empty row rather than a broken one. The helpers also keep state between
 * calls: the shuffled colours, which insect led last, and how far the shapes have been used up.
 */
#include "educational/counting/pattern_generators.h"

#include "educational/framework/items/shape_object.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(PatternGamesStartedData)

using Insects = InsectPatternHelper::Insects;
using Shapes = ShapePatternHelper::Shapes;

std::vector<std::string> SeparateEqualKeys(std::vector<std::string> patternList) {
  // The search looks for two neighbours that differ. If there are none, as in a list of one key
  // repeated or an empty list, no order could separate the keys and the list is returned as it is.
  bool allOfOneKind = std::ranges::adjacent_find(patternList, std::not_equal_to()) == patternList.end();
  return allOfOneKind ? patternList : ShapeObjectHelper::GetUniqueAdjacentElements(patternList);
}

std::string NameOfColor(const std::string& html) {
  static const std::map<std::string, std::string> names = {
      {"#24ffb9", "green"},     {"#dc7dff", "purple"}, {"#ffa248", "orange"}, {"#8896ff", "light_blue"},
      {"#252c9d", "dark_blue"}, {"#fff000", "yellow"}, {"#c74591", "pink"}};
  // The colour must be written exactly as in the table, in lower case and with its #; "#ffa248"
  // gives "fx_tx_color_orange". An unknown one throws.
  return "fx_tx_color_" + names.at(html);
}

// A period of three and a count of 7 give the places 0 1 2 0 1 2 0, so the last period may be cut
// short. An empty period gives an empty row and is never used as a divisor.
template <class T>
static std::vector<T> Repeat(const std::vector<T>& period, int count) {
  std::vector<T> row;
  for (int i = 0; i < count && !period.empty(); ++i) row.push_back(period[i % period.size()]);
  return row;
}

// A coin decides which of the two leads.
template <class T>
static std::vector<T> Alternate(std::vector<T> pair, int count) {
  if (Utils::GetRandomBoolean()) std::ranges::reverse(pair);
  return Repeat(pair, count);
}

// The records with these names; none when one is missing.
template <class T>
static std::vector<T> Named(const std::vector<T>& records, std::string T::* name, const std::vector<std::string>& names,
                            const char* error) {
  // The result follows the order of the names, not of the records. A name given twice yields its
  // record twice, which FillOneByOneUnique relies on.
  std::vector<T> found;
  for (auto& wanted : names) {
    auto record = std::ranges::find(records, wanted, name);
    if (record == records.end()) {
      Log::Error(error);
      return {};
    }
    found.push_back(*record);
  }
  return found;
}

// ---- insects

static Insects InsectsNamed(const Insects& insects, const std::vector<std::string>& names) {
  return Named(insects, &InsectPatternData::InsectName, names, "couldnt find bugs");
}

// Works on a copy, so the shared record is unchanged. The suffix gives two insects of one kind
// different names, and only the head data's size is scaled.
static InsectPatternData InsectConstructor(InsectPatternData insect, std::string color, const char* id, float size) {
  insect.HeadData.InsectBodyPartSize = insect.HeadData.InsectBodyPartSize * size;
  insect.InsectColor = std::move(color);
  insect.InsectName += id;
  return insect;
}

Insects InsectPatternHelper::GetPattern(const std::string& patternType, const Insects& insects, int count,
                                        std::vector<std::string> names) {
  // The growing pattern has its own fixed pair and ignores the names.
  if (patternType == "growing_pattern") return GrowingPattern(insects, count);
  if (patternType == "color_pattern") return ColorSizePattern(insects, true, count, std::move(names));
  if (patternType == "size_pattern") return ColorSizePattern(insects, false, count, std::move(names));
  if (patternType == "one_one") return OneByOnePattern(insects, count, std::move(names));
  Log::Error("couldn't find correct pattern");
  return {};
}

// A B A A B A A A B ...; ladybug and butterfly take turns to lead.
Insects InsectPatternHelper::GrowingPattern(const Insects& insects, int count) {
  Utils::Shuffle(_colorStringList);
  // A coin decides the first time, and the exchange clears the flag as it is read; after that the
  // lead simply flips with each call.
  _firstLadyBug = std::exchange(_isFirstRound, false) ? Utils::GetRandomBoolean() : !_firstLadyBug;
  Insects pair = InsectsNamed(insects, {"ladybug", "butterfly"});
  if (pair.empty()) return {};
  for (size_t i = 0; i < pair.size(); ++i) pair[i].InsectColor = _colorStringList.at(i);
  if (!_firstLadyBug) std::ranges::reverse(pair);
  Insects row;
  // Each run adds one more leader than the last, so the row grows to 2, 5 and then 9 places. For a
  // count of 7 it stops at 9 and is cut to A B A A B A A.
  for (size_t run = 1; std::ssize(row) < count; ++run) {
    row.insert(row.end(), run, pair[0]);
    row.push_back(pair[1]);
  }
  row.resize(count);
  return row;
}

Insects InsectPatternHelper::ColorSizePattern(const Insects& insects, bool useColor, int count,
                                              std::vector<std::string> names) {
  // The names must hold something besides "bee" for a colour pattern, as one is drawn from what is
  // left.
  if (useColor) std::erase(names, "bee");
  Utils::Shuffle(_colorStringList);
  Insects kind = InsectsNamed(insects, {Random::Element(names)});
  if (kind.empty()) return {};
  // A colour pattern keeps both insects at full size and takes two colours. A size pattern takes
  // the first colour for both and makes one of them smaller.
  float size = useColor ? 1 : Random::Range(0.45f, 0.65f);
  return Alternate(Insects{InsectConstructor(kind[0], _colorStringList.at(0), "1", size),
                           InsectConstructor(kind[0], _colorStringList.at(useColor ? 1 : 0), "2", 1)},
                   count);
}

Insects InsectPatternHelper::OneByOnePattern(const Insects& insects, int count, std::vector<std::string> names) {
  // The draw of two distinct names already settles who leads, so no coin is needed.
  return Repeat(InsectsNamed(insects, Utils::GetElementsDistinctRandomly(names, 2)), count);
}

// ---- shapes

Shapes ShapePatternHelper::GetPattern(Families& families, const std::string& type) {
  // The families are passed on as a changeable reference because NextID may shuffle them. An
  // unknown type gives an empty row without a log entry.
  if (type == "one_one") return FillOneByOne(families);
  if (type == "one_two" || type == "two_one") return FillTwoByOne(families, type == "two_one");
  if (type == "one_one_color" || type == "one_one_size") return FillOneByOneUnique(families, type == "one_one_color");
  return {};
}

Shapes ShapePatternHelper::Repeating(const std::vector<std::string>& ids) {
  return Repeat(Colored(ids), _patternElementCount);
}

Shapes ShapePatternHelper::Colored(const std::vector<std::string>& ids) {
  Shapes shapes = Named(_patternShapeList, &PatternShape::PatternShapeID, ids, "couldn't find the right shape");
  Utils::Shuffle(_colorStringList);
  // Colours go by position, so even the same shape listed twice gets two entries of the colour
  // list. That list must be at least as long as the ids.
  for (size_t i = 0; i < shapes.size(); ++i) shapes[i].ShapeColor = _colorStringList.at(i);
  return shapes;
}

Shapes ShapePatternHelper::TwoOfDifferentFamilies(const Families& families) {
  // The second shape comes from a family after the first one, so the two can't be of the same
  // family.
  return Colored(
      {Random::Element(families.at(0).ShapeTypeList), Random::Element(families.at(Random::Range(1, 3)).ShapeTypeList)});
}

Shapes ShapePatternHelper::FillOneByOne(const Families& families) {
  return Alternate(TwoOfDifferentFamilies(families), _patternElementCount);
}

Shapes ShapePatternHelper::FillTwoByOne(const Families& families, bool firstPairTwo) {
  Shapes period = TwoOfDifferentFamilies(families);
  if (period.empty()) return {};
  // The shape from the first family is the one that is doubled. Seven places of "two_one" run A A
  // B A A B A, and of "one_two" B A A B A A B.
  PatternShape twice = period[0], once = period[1];
  return Repeat(firstPairTwo ? Shapes{twice, twice, once} : Shapes{once, twice, twice}, _patternElementCount);
}

static PatternShape AssignPatternShape(PatternShape shape, const char* addID, float size) {
  shape.PatternShapeID += addID;
  shape.ShapeSize = size;
  return shape;
}

// One shape in two colours, or in two sizes.
Shapes ShapePatternHelper::FillOneByOneUnique(Families& families, bool differentColors) {
  std::string id = NextID(families);
  Shapes pair = Colored({id, id});
  if (pair.empty()) return {};
  float size = differentColors ? 1 : Random::Range(0.35f, 0.65f);
  // In two sizes, both take pair[0] and so share its colour; in two colours, the size is 1 for
  // both and pair[1] brings the other colour.
  return Alternate(
      Shapes{AssignPatternShape(pair[0], "1", size), AssignPatternShape(pair[differentColors ? 1 : 0], "2", 1)},
      _patternElementCount);
}

// Every shape of every family has its turn before the first comes again.
std::string ShapePatternHelper::NextID(Families& families) {
  // Shuffled only once, because the indexes count on a fixed order. The shuffle changes the
  // caller's list, so the same list has to be passed each time.
  if (std::exchange(_shuffleArray, false)) Utils::Shuffle(families);
  // With families of two and three shapes, the third call finds the inner index at 2, moves on to
  // the second family and starts at its first shape. After the last family the remainder leads
  // back to the first. Each family needs at least one shape, or the lookup below throws.
  if (_patternTypeInnerIndex >= families.at(_patternTypeIndex).ShapeTypeList.size()) {
    _patternTypeIndex = (_patternTypeIndex + 1) % families.size();
    _patternTypeInnerIndex = 0;
  }
  return families[_patternTypeIndex].ShapeTypeList.at(_patternTypeInnerIndex++);
}

}  // namespace lumo::Educational::Counting
