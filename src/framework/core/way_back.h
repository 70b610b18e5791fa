#pragma once

#include <functional>

namespace lumo {

// Of a scene that leads on to more than its first picture: once a developer has reloaded the content, and so opened the
// scene anew, it leads back to where the child was.
class WayBack {
 public:
  virtual ~WayBack() = default;
  virtual std::function<void()> FindWayBack() const = 0;  // called in the new scene
};

}  // namespace lumo
