/*
 * Draws a place by weight: for weights 1 and 3, a random value of 0.5 gives 2, which passes the
 * first and lands in the second.
 */
#include "framework/core/remote/experiment.h"

namespace lumo {

REGISTER_TYPE(SceneObjectExperiment)

int DrawVariant(const std::vector<Variant>& variants) {
  float sum = 0;
  for (auto& variant : variants) sum += variant.Probability();
  float left = sum * Random::Value();
  for (size_t i = 0; i < variants.size(); ++i) {
    if (left < variants[i].Probability()) return static_cast<int>(i);
    left -= variants[i].Probability();
  }
  // Reached when rounding or a random value of 1 leaves a remainder; the last place is taken, or 0
  // for an empty list.
  return std::max(0, static_cast<int>(variants.size()) - 1);
}

}  // namespace lumo
