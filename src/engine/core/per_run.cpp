/*
 * Collects the resets that PerRun values register as they are constructed and runs them in that
 * same order.
 */
#include "engine/core/per_run.h"

#include <vector>

namespace lumo {

static std::vector<PerRunReset>& Resets() {
  static auto& resets = *new std::vector<PerRunReset>;  // outlives every static object
  return resets;
}

void KeepForReset(PerRunReset reset) { Resets().push_back(reset); }

void ResetPerRun() {
  for (auto& each : Resets()) each.reset(each.value, each.first);
}

}  // namespace lumo
