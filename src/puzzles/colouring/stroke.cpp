#include "puzzles/colouring/stroke.h"

#include "puzzles/scene/touch_input.h"
#include "toolkit/painting/game_utility.h"

namespace lumo::Puzzles {

std::vector<Vec2> Stroke::Advance() {
  using Touches = CrossPlatformInputRoreDiziro;
  constexpr float spacing = 0.2f;
  Vec2 to = Touches::InputWorldPosition;
  if (std::exchange(_id, Touches::ActiveFingerID()) != Touches::ActiveFingerID()) End();
  if (!Touches::InputClick && !Touches::InputHold) return {};
  if (Touches::InputClick || !_finger) return {_finger.emplace(to)};  // it may have rubbed before the picture was there
  Vec2 from = *std::exchange(_finger, to);
  float steps = std::ceil(Distance(from, to) / spacing);
  std::vector<Vec2> points;
  for (float step = 1; step <= steps; ++step) points.push_back(Lerp(from, to, step / steps));
  return points;
}

std::optional<Vec2> Stroke::Finger() const { return Input::IsChildBusy() ? _finger : std::nullopt; }

void Stamp(const Ref<RenderTexture>& texture, const Rect& area, const std::vector<Vec2>& points, float radius,
           Color color) {
  if (points.empty()) return;
  std::vector<Affine> poses;
  for (Vec2 point : points) poses.push_back(StampAt(point));
  CommandList stamps;
  stamps.DrawStamps(GameUtility::GenerateMesh(radius, false), poses, Assets::Find<Material>("brush"),
                    std::vector<Color>(poses.size(), color));
  stamps.Run(texture, {}, area);
}

}  // namespace lumo::Puzzles
