#include "framework/ui/utils.h"

namespace lumo {

std::vector<Ref<Transform>> Utils::GetChildrenInRange(const Ref<Transform>& parent, int start, int end) {
  std::vector<Ref<Transform>> children;
  for (int i = start; i < end; ++i) children.push_back(parent->Child(i));
  return children;
}

void Utils::DestroyChildren(const Ref<Transform>& parent) {
  for (auto& child : parent->Children()) Destroy(Ref<SceneObject>(child->object));
}

void Utils::DOKillChildren(const Ref<Transform>& root) {
  Tween::KillTarget(root);
  for (auto& child : root->GetAllInChildren<Transform>()) Tween::KillTarget(child);
}

static Vec3 ToWorld(Vec2 pixels) {
  Ref<Camera> camera = Camera::Main();
  return camera ? camera->ScreenToWorld(pixels) : Vec3();
}

WorldBox Utils::ScreenBounds2D() {
  return {{}, ToWorld({static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())})};
}

WorldBox Utils::ScreenBounds2DSafe() {
  Rect safe = Screen::SafeArea();
  return {ToWorld(safe.Center()), ToWorld(safe.Max())};
}

Vec2 Utils::ScreenBorders2D() {
  Ref<Camera> camera = Camera::Main();
  return camera ? Vec2{camera->halfHeight * Screen::Aspect(), camera->halfHeight} : Vec2();
}

static WorldBox BoxOf(const Rect& rect) { return {rect.Center(), rect.Size() / 2}; }
WorldBox Utils::GetBounds(const Ref<Renderer>& renderer) { return BoxOf(renderer->WorldBounds()); }
WorldBox Utils::GetBoundsWithCollider(const Ref<Collider>& collider) { return BoxOf(collider->WorldBounds()); }

Vec2 Utils::GetRandomPoint(const WorldBox& bounds) {
  Vec3 point = GetRandomVectorInRange(bounds.center - bounds.extents, bounds.center + bounds.extents);
  return point;
}

Vec3 Utils::GetRandomVectorInRange(Vec3 minValue, Vec3 maxValue) {
  float x = Random::Range(minValue.x, maxValue.x);
  float y = Random::Range(minValue.y, maxValue.y);
  return {x, y, minValue.z == maxValue.z ? minValue.z : Random::Range(minValue.z, maxValue.z)};
}

void Utils::LookToward(const Ref<Transform>& objToRotate, const Ref<Transform>& targetObj) {
  Vec2 direction = targetObj->Position() - objToRotate->Position();
  objToRotate->SetAngles({0, 0, std::atan2(-direction.x, direction.y) * kRadToDeg});
}

void Utils::ShakePositionXY(const Ref<Transform>& tr, float maxX, float maxY, float time, bool looping) {
  Vec3 start = tr->LocalPosition();
  Vec3 away{start.x + Random::Range(0.0f, maxX), start.y + Random::Range(0.0f, maxY), start.z};
  Tween::MoveLocal(tr, away, time / 2).OnComplete(&*tr, [=] {
    Tween::MoveLocal(tr, start, time / 2).OnComplete(&*tr, [=] {
      tr->SetLocalPosition(start);
      if (looping) ShakePositionXY(tr, maxX, maxY, time, true);
    });
  });
}

void Utils::ShakeRotationXY(const Ref<Transform>& tr, float maxX, float maxY, float time, bool looping) {
  Vec3 start = tr->LocalAngles();
  Vec3 away{start.x + Random::Range(0.0f, maxX), start.y + Random::Range(0.0f, maxY), start.z};
  Tween::RotateLocal(tr, away, time / 2).OnComplete(&*tr, [=] {
    Tween::RotateLocal(tr, start, time / 2).OnComplete(&*tr, [=] {
      tr->SetLocalAngles(start);
      if (looping) ShakeRotationXY(tr, maxX, maxY, time, true);
    });
  });
}

float Utils::DeviceDiagonalSizeInInches() {
  return Vec2{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}.Length() /
         Screen::DotsPerInch();
}

MobileDeviceType Utils::GetDeviceType() {
  int longSide = std::max(Screen::Width(), Screen::Height()), shortSide = std::min(Screen::Width(), Screen::Height());
  bool isTablet = DeviceDiagonalSizeInInches() > 6.5f && longSide / shortSide < 2;
  return isTablet ? MobileDeviceType::TABLET : MobileDeviceType::PHONE;
}

}  // namespace lumo
