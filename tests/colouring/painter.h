#pragma once

#include <gmock/gmock.h>

#include "bench/visit.h"
#include "colouring/controller/module_controller.h"
#include "colouring/painting/stroke_painting.h"
#include "engine/player/looking.h"
#include "play/child.h"

// What the tests of colouring do at the desk.
namespace lumo::Colouring {

inline Ref<PaintingBase> System() { return FindFirst<ColoringController>()->SC_ActiveColorSystem; }
inline Rect Sheet() { return FindFirst<ItemArtboard>()->Bounds(); }
inline Vec2 OnSheet(float x, float y) { return Sheet().Min() + Sheet().Size() * Vec2{x, y}; }

inline void Tap(Child& child, const std::string& name) {
  const Ref<SceneObject> button = FindObject(name);
  if (!button) throw std::runtime_error(name + " is not shown");
  child.Tap(button);
}

inline void OpenPage(Child& child, size_t index) {
  child.Idle(1);
  child.Tap(FindFirst<ColoringElementsLobby>()->_arrayLobbyIcons.at(index));
  child.WaitUntil([] { return static_cast<bool>(FindFirst<ItemArtboard>()); }, 2);
  child.Idle(0.7f);  // so soon after the tap on its card the page takes no other
}

// The picture is taken in a few frames, and then it is saved.
inline void LeavePicture(Child& child) {
  TakeWayOut(child);
  child.Wait(0.5f);
  child.Idle(1);
}

// Counted from the top of the column as it stands.
inline Ref<ItemCircle> CircleInView(size_t place) {
  std::vector<Ref<ItemCircle>> circles = FindAll<ItemCircle>();
  std::erase_if(circles, [](auto& circle) { return circle->Position().y > 7.2f; });
  std::ranges::sort(circles, std::greater(), [](auto& circle) { return circle->Position().y; });
  return circles.at(place);
}

// What the screen shows of the sheet.
inline Pixels Look(Child& child) {
  const Ref<Camera> camera = Camera::Main();
  const Ref<RenderTexture> photo = RenderTexture::Create(camera, 320, 200);
  child.Step(3);  // what has changed all over is whole after three frames
  const Rect sheet = Sheet();
  camera->projection = sheet;
  camera->target = photo;
  camera->Render();
  camera->projection.reset();
  camera->target = nullptr;
  const Pixels seen = photo->Read();
  photo->Destroy();
  return seen;
}

inline int Differences(const Pixels& a, const Pixels& b) {
  auto isSame = [](int one, int other) { return std::abs(one - other) <= 3; };  // but for rounding
  int count = 0;
  for (int y = 0; y < a.height; ++y)
    for (int x = 0; x < a.width; ++x) count += !std::equal(a.At(x, y), a.At(x, y) + 3, b.At(x, y), isSame);
  return count;
}

}  // namespace lumo::Colouring
