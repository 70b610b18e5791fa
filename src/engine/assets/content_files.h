#pragma once

#include <string>

namespace lumo {

// Where content is looked for. A folder given by hand comes before the project's own, and what the content build made
// before what it was made from: both have a "sprites.json", and the app wants the list of finished pictures.
void FindContentFolders(const std::string& given);

}  // namespace lumo
