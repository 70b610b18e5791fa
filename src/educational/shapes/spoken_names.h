#pragma once

#include "educational/framework/sounds.h"
#include "framework/core/json_handler.h"

namespace lumo::Educational::Shapes {

// The line that names what a picture shows: "figure_heart" is a "heart", "solid_shown_cone" a "cone".
inline std::string SpokenNameOf(const Ref<Sprite>& picture) {
  return "fx_tx_" + picture->name.substr(picture->name.rfind('_') + 1);
}

// "TEXT_SIZE_LONGER" and "fx_tx_size_train_longer" both ask; the answer is "longer".
inline std::string SpokenAnswerTo(const std::string& question) {
  return "fx_tx_size_is_" + StringUtils::InLowerCase(question.substr(question.rfind('_') + 1));
}

}  // namespace lumo::Educational::Shapes
