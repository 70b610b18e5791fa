/*
 * Picks an element by chance in proportion to its Probability(), walking along the summed weights.
 * Elements may be objects or pointers to them.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

struct IProbable {
  virtual ~IProbable() = default;
  virtual float Probability() const = 0;
};

class RandomUtils {
 public:
  // Heavier elements come more often.
  template <class T>
  static const T& GetRandomFrom(const std::vector<T>& probableElementCollection, int* index = nullptr) {
    float sum = 0;
    for (auto& element : probableElementCollection) sum += Weight(element);
    float rest = sum * Random::Value();
    size_t chosen = 0;
    // With weights 1 and 3 and a random 0.5, rest starts at 2, passes the first and ends on the
    // second. The last element is never compared, so rounding can't lead past the end.
    for (; chosen + 1 < probableElementCollection.size(); ++chosen) {
      float weight = Weight(probableElementCollection[chosen]);
      if (rest < weight) break;
      rest -= weight;
    }
    if (index) *index = static_cast<int>(chosen);
    // An empty collection throws std::out_of_range here.
    return probableElementCollection.at(chosen);
  }

 private:
  template <class T>
  static float Weight(const T& element) {
    if constexpr (requires { element->Probability(); }) {
      return element->Probability();
    } else {
      return element.Probability();
    }
  }
};

}  // namespace lumo
