#pragma once

namespace lumo {

// Of an asset that is loaded on demand.
enum class LoadStatus { None = 0, Started = 1, Successfull = 2, Failed = 3 };

}  // namespace lumo
