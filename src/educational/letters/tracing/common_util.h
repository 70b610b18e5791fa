#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Letters::Tracing {

struct CommonUtil {
  static Ref<Transform> FindChildByTag(const Ref<Transform>& theParent, const std::string& childTag) {
    for (auto& child : theParent->Children())
      if (child->object->tag == childTag) return child;
    return nullptr;
  }
  static void EnableChildern(const Ref<Transform>& theParent) {
    for (auto& child : theParent->Children()) child->SetActive(true);
  }
  static void DisableChildern(const Ref<Transform>& theParent) {
    for (auto& child : theParent->Children()) child->SetActive(false);
  }
  static std::string IntToString(int value) { return (value <= 9 ? "0" : "") + std::to_string(value); }
  static float ShapeAlbumAspectRatio() {
    return static_cast<float>(std::max(Screen::Width(), Screen::Height())) / 1000;
  }
};

}  // namespace lumo::Educational::Letters::Tracing
