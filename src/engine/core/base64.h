#pragma once

#include <string>
#include <string_view>

namespace lumo {

// Bytes as plain letters, with padding.
std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // empty when it is no such text

}  // namespace lumo
