#pragma once

#include "engine/core/log.h"

namespace lumo {

// Of an asset that is loaded on demand.
enum class LoadStatus { None = 0, Started = 1, Successfull = 2, Failed = 3 };

// Marks it as started; false when it is loaded or on its way already.
inline bool BeginLoad(LoadStatus& status) {
  if (status == LoadStatus::Successfull) Log::Warning("Localized Track Data Loading Already Loaded Successfully");
  if (status == LoadStatus::Started) Log::Warning("Localized Track Data Loading Already Started");
  if (status == LoadStatus::Successfull || status == LoadStatus::Started) return false;
  status = LoadStatus::Started;
  return true;
}

}  // namespace lumo
