#pragma once

#include <string>
#include <string_view>

namespace lumo {

// Texts that the maker's apps on one device share, each under the id of the app that wrote it. They lie encrypted in a
// folder that this user alone can read; LUMO_SHARED names another one.
class SharedTexts {
 public:
  static void Write(std::string_view appId, std::string_view key, std::string_view text);
  static std::string Read(std::string_view appId, std::string_view key, std::string otherwise = "");
};

}  // namespace lumo
