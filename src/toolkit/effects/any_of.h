#pragma once

#include "engine/engine.h"

namespace lumo {

// Of numbered sounds or triggers. "fx_pop", 3: one of "fx_pop1" to "fx_pop3".
inline std::string AnyOf(const std::string& name, int count) {
  return name + std::to_string(Random::Range(1, count + 1));
}

}  // namespace lumo
