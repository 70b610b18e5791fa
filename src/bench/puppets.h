#pragma once

namespace lumo {

// Ten different members of the cast dance side by side.
void MeasurePuppets();

}  // namespace lumo
