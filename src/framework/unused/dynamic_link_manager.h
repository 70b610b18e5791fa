#pragma once

#include "engine/engine.h"

namespace lumo {

class DynamicLinkManager {
 public:
  // None: there is no service for short links.
  static std::string CreateDynamicLink(const std::string& url, const std::string& uriPrefix, const std::string& iosID,
                                       const std::string& androidID);
  static void Analytics_InstalledDynamicLink(const std::string& action, const std::string& fromID,
                                             const std::string& testID);
};

}  // namespace lumo
