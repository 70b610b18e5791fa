#pragma once

#include "educational/framework/sounds.h"
#include "framework/core/json_handler.h"

namespace lumo::Educational::Shapes {

// The line that names what a picture shows: "figure_heart" is a "heart", "solid_shown_cone" a "cone".
inline std::string SpokenNameOf(const Ref<Sprite>& picture) {
  return "fx_tx_" + picture->name.substr(picture->name.rfind('_') + 1);
}

// "TEXT_SIZE_LONGER" asks, "longer" answers.
inline std::string SpokenAnswerTo(const std::string& textKey) {
  return "fx_tx_size_is_" + StringUtils::InLowerCase(textKey.substr(std::string("TEXT_SIZE_").size()));
}

}  // namespace lumo::Educational::Shapes
