#pragma once

#include "educational/framework/items/shape_object.h"

// What the games with flat shapes share. An id names one drawing, "triangle3"; its kind is "triangle".
namespace lumo::Educational::Shapes::Flat {

inline std::string KindOf(const std::string& id) { return ShapeObjectHelper::GetStringWithoutNumber(id); }
inline std::string SpokenName(const std::string& id) { return "fx_tx_" + KindOf(id); }
inline std::string QuestionAbout(const std::string& prefix, const std::string& id) { return prefix + KindOf(id) + "s"; }
std::string TextKeyOf(const std::string& kind);
Color RandomToyColor();  // one that a child has a name for

ShapePropertiesData Painted(ShapePropertiesData shape, Color fill, Color outline);
ShapePropertiesData Painted(const ShapePropertiesData& shape, Color fill);  // with a darker outline
ShapePropertiesData Colourless(const ShapePropertiesData& shape);           // for questions: only the form counts
void PlayAtVolume(const std::string& sound, float volume, float delay = 0, float fade = 0);

// Every required kind and further draws of them, with equal ones apart where that can be done.
std::vector<std::string> DrawKindsOfRounds(const std::vector<std::string>& required, int rounds);
// `count` drawings of other kinds than the asked one: each optional kind in turn, then some of them again.
std::vector<std::string> DrawOtherShapes(ShapeObjectHelper& shapes, const std::vector<std::string>& optional,
                                         const std::string& asked, size_t count);

}  // namespace lumo::Educational::Shapes::Flat
