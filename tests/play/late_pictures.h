#pragma once

#include <string>

namespace lumo {

// A large picture that is seen in the very frame in which anything first names or shows it is read within that frame,
// and the child sees a hitch. Works without drawing; asked once a frame. Returns its name, or nothing.
std::string FindLatePicture();

}  // namespace lumo
