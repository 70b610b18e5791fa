#pragma once

#include <set>

#include "engine/engine.h"

namespace lumo {

std::string Describe(const Ref<Object>& object);  // its class and its path in the scene

// Remembers what there is in the lobby, and later names what a game has added to that.
class Leftovers {
 public:
  Leftovers();
  std::vector<std::string> Find() const;

 private:
  void FindObjects(std::vector<std::string>& found) const;
  void FindActivities(std::vector<std::string>& found) const;
  void FindTextures(std::vector<std::string>& found) const;

  std::set<std::string> scenes_;
  std::multiset<std::string> objects_, textures_;
  std::set<std::pair<std::string, uint64_t>> activities_;
  Vec2 screen_;
};

}  // namespace lumo
