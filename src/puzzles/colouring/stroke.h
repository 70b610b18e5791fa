#pragma once

#include "engine/draw/command_list.h"
#include "engine/engine.h"

namespace lumo::Puzzles {

// The way of the finger, frame by frame.
class Stroke {
 public:
  // Where it has passed since the last frame, in the world and close together; none while it rests or is lifted.
  std::vector<Vec2> Advance();
  std::optional<Vec2> Finger() const;  // none while a thumb only holds the tablet
  void End() { _finger.reset(); }

 private:
  int _id = -1;  // whose way it is
  std::optional<Vec2> _finger;
};

// Adds round stamps to a texture that covers `area` of the world.
void Stamp(const Ref<RenderTexture>& texture, const Rect& area, const std::vector<Vec2>& points, float radius,
           Color color = Color::White);

}  // namespace lumo::Puzzles
