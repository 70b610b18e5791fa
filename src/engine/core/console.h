#pragma once

namespace lumo {

// Whether the console shows the log's plain lines too; warnings and errors it always shows.
void SetConsoleVerbose(bool verbose);

}  // namespace lumo
