/*
 * Puts guards in front of the framework's random picks and adds small helpers for curves, children
 * and floating. The base is inherited privately, so that callers reach the unguarded versions only
 * where a using line lets them through. Picks with a check here hand on to the base once their
 * list is known to be fit.
 */
#pragma once

#include "framework/ui/utils.h"

namespace lumo::BalloonAdventure {

// The balloon games' own helpers. Some share their names with those of lumo::Utils and are kinder: nothing is drawn
// from an empty list. All shuffles share one generator.
class Utils : private lumo::Utils {
 public:
  using lumo::Utils::Add;
  using lumo::Utils::Disable;
  using lumo::Utils::Enable;
  using lumo::Utils::MyForeach;
  using lumo::Utils::ScreenBounds2D;

  // An empty list gives a default value, such as an empty string for a list of names.
  template <class T>
  static T GetRandomElement(const std::vector<T>& container) {
    return container.empty() ? T() : lumo::Utils::GetRandomElement(container);
  }
  template <class T>
  static T GetRandomElementAndRemove(std::vector<T>& container) {
    return container.empty() ? T() : lumo::Utils::GetRandomElementAndRemove(container);
  }
  // Fewer when elements repeat themselves.
  template <class T>
  static std::vector<T> GetElementsDistinctRandomly(const std::vector<T>& targetList, int count) {
    // Checked on the whole list first, then again without the empty references, so that the
    // message tells which of the two was short.
    if (count > static_cast<int>(targetList.size()))
      throw std::invalid_argument("Not enough members in the list, loop will infinite");
    std::vector<T> present;
    for (auto& element : targetList)
      if (!IsNone(element)) present.push_back(element);
    if (count > static_cast<int>(present.size()))
      throw std::invalid_argument("Too many null references in the list, loop will infinite");
    return lumo::Utils::GetElementsDistinctRandomly(present, count);
  }
  template <class List>
  static void Shuffle(List& list) {
    ShuffleWith(SharedGenerator(), list);
  }

  static Ref<Camera> MainCamera() { return Camera::Main(); }
  static Ref<SceneObject> SelectedUiObject() { return EventSystem::Selected(); }
  // Time of the last key, so the keys must be in order of time and there must be at least one.
  static float GetFullTime(const Curve& curve) { return curve.keys.at(curve.keys.size() - 1).time; }
  // Cuts off the fraction: a value of 0.37 with a precision of 10 gives 3.
  static int GetRandomInt(int precision) { return static_cast<int>(Random::Value() * static_cast<float>(precision)); }
  static bool FlipCoin() { return GetRandomBoolean(); }
  // One of each direct child that has it.
  template <class T>
  static std::vector<Ref<T>> GetAllChildOfType(const Ref<Transform>& parent) {
    std::vector<Ref<T>> found;
    for (auto& child : parent->Children())
      if (Ref<T> component = child->Get<T>()) found.push_back(component);
    return found;
  }

  static void StartFloatingInTheAir(const Ref<Transform>& obj);
  static void StopFloatingInAir(const Ref<Transform>& obj, Vec3 localPosition = {});

 private:
  static RandomGenerator& SharedGenerator();
  template <class T>
  static bool IsNone(const T& element) {
    // Tests only class types that turn into a bool, such as references. Numbers and strings count
    // as present, so a 0 in a list can still be drawn.
    if constexpr (std::is_class_v<T> && std::is_constructible_v<bool, const T&>) {
      return !static_cast<bool>(element);
    } else {
      return false;
    }
  }
};

}  // namespace lumo::BalloonAdventure
