/*
 * Gives experiments three variant types that add nothing to Variant, so that each alias is a class
 * of its own.
 */
#pragma once

#include "framework/core/remote/experiment.h"

namespace lumo {

class FloatVariant : public Variant {
  using Variant::Variant;
};

class IntVariant : public Variant {
  using Variant::Variant;
};

class StringVariant : public Variant {
  using Variant::Variant;
};

using FloatExperiment = Experiment<FloatVariant>;
using IntegerExperiment = Experiment<IntVariant>;
using StringExperiment = Experiment<StringVariant>;

}  // namespace lumo
