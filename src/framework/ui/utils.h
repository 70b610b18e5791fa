/*
 * Collects static helpers without state of their own, for lists, scene objects, screen and world
 * boxes, small sums and device size. The list helpers build on one another: a pick from a pool
 * less some exclusions filters with DistinctSubtractArrays, which asks Contains, and then draws
 * through GetRandomElement. Both plain shuffles end in ShuffleWith, which takes its generator from
 * outside, so a caller can bring its own. Elements are compared with ==, and picks are handed out
 * as copies.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

enum class MobileDeviceType { NONE = 0, PHONE = 1, TABLET = 2 };

// A box in the world, around its centre.
struct WorldBox {
  Vec3 center;
  Vec3 extents;
};

// What every game leans on. Picks come from the app's shared generator; each shuffle has one of its own.
class Utils {
 public:
  template <class List>
  static auto GetRandomElement(const List& container) {
    return Random::Element(container);
  }
  template <class T>
  static T GetRandomElementAndRemove(std::vector<T>& container) {
    auto index = static_cast<size_t>(Random::Range(0, static_cast<int>(container.size())));
    // The copy has to be taken before erase, which closes the gap and keeps the others in order.
    // On an empty list at() throws std::out_of_range.
    T element = container.at(index);
    container.erase(container.begin() + static_cast<std::ptrdiff_t>(index));
    return element;
  }
  template <class T>
  static T GetRandomUniqueFromLists(const std::vector<T>& arrayPool, const std::vector<T>& arrayExclude) {
    // The filtered list is a temporary, which is fine because GetRandomElement returns by value. A
    // value that stands twice in the pool has twice the chance.
    return GetRandomElement(DistinctSubtractArrays(arrayPool, arrayExclude));
  }
  // As many different elements as there are, at the most.
  template <class T>
  static std::vector<T> GetElementsDistinctRandomly(const std::vector<T>& targetList, int count) {
    std::vector<T> rest = targetList, found;
    while (static_cast<int>(found.size()) < count && !rest.empty()) {
      found.push_back(GetRandomElement(rest));
      // Removes every copy of the pick, so no value comes twice: from {1, 1, 2} with count 3 only
      // two elements are found. Working on a copy leaves the caller's list whole.
      std::erase(rest, found.back());
    }
    return found;
  }
  template <class List>
  static void Shuffle(List& list) {
    RandomGenerator generator(Random::NewSeed());
    ShuffleWith(generator, list);
  }
  // For one more turn through it: what came last doesn't come again at once.
  template <class List>
  static void ShuffleAgain(List& list) {
    // The list must not be empty, as back() and front() need an element. The last one is copied
    // because the shuffle moves it.
    const auto last = list.back();
    Shuffle(list);
    if (list.front() == last) std::swap(list.front(), list.back());
  }
  template <class List>
  static void ShuffleWith(RandomGenerator& generator, List& list) {
    // Fills the list from the back: each round swaps a random element of the first n into place n
    // - 1 and then leaves it alone. With three elements, k is drawn from 0 to 2, then from 0 to 1.
    // k may equal n - 1, so an element can also stay where it is.
    for (int n = static_cast<int>(list.size()); n > 1; --n) {
      int k = generator.Range(0, n);
      std::swap(list[static_cast<size_t>(k)], list[static_cast<size_t>(n - 1)]);
    }
  }

  template <class List, class Action>
  static void MyForeach(const List& myContainer, Action action) {
    for (auto& element : myContainer) action(element);
  }
  template <class T>
  static std::vector<T> DistinctSubtractArrays(const std::vector<T>& baseList, const std::vector<T>& listToSubstract) {
    std::vector<T> rest;
    // Keeps the order and the repeats of the base list: {1, 2, 2, 3} less {3} gives {1, 2, 2}.
    // Each element costs a linear search.
    for (auto& element : baseList)
      if (!Contains(listToSubstract, element)) rest.push_back(element);
    return rest;
  }
  template <class T>
  static std::vector<T> GetMergedArray(std::vector<T> arr1, const std::vector<T>& arr2) {
    // arr1 is taken by value, so the caller's list stays as it was. Repeats are kept.
    arr1.insert(arr1.end(), arr2.begin(), arr2.end());
    return arr1;
  }
  template <class Key, class Value>
  static void Add(std::map<Key, Value>& dictionary, const std::pair<const Key, Value>& pair) {
    // insert leaves an existing entry untouched, so a second value for a key throws instead of
    // replacing the first.
    if (!dictionary.insert(pair).second) throw std::invalid_argument("the key is there already");
  }
  template <class T>
  static bool Contains(const std::vector<T>& list, const T& element) {
    return std::find(list.begin(), list.end(), element) != list.end();
  }
  static std::vector<Ref<Transform>> GetChildrenInRange(const Ref<Transform>& parent, int start, int end);
  static void DestroyChildren(const Ref<Transform>& parent);
  static void DOKillChildren(const Ref<Transform>& root);  // its own tweens, too

  static void Enable(const Ref<SceneObject>& object) { object->SetActive(true); }
  static void Disable(const Ref<SceneObject>& object) { object->SetActive(false); }
  static void SetAlpha(const Ref<Renderer>& renderer, float alpha) { renderer->SetAlpha(alpha); }

  static WorldBox ScreenBounds2D();      // what the main camera sees, taken as centred on the origin
  static WorldBox ScreenBounds2DSafe();  // without what the device's frame covers
  static Vec2 ScreenBorders2D();         // half the visible width and height
  static Rect GetWorldRect(const Ref<RectTransform>& rect) { return rect->WorldRect(); }
  static WorldBox GetBounds(const Ref<Renderer>& renderer);
  static WorldBox GetBoundsWithCollider(const Ref<Collider>& collider);
  static Vec2 GetRandomPoint(const WorldBox& bounds);
  static Vec3 GetRandomVectorInRange(Vec3 minValue, Vec3 maxValue);
  // The cast comes before the division; in whole numbers 25 / 100 would be 0 and not 0.25.
  static Vec3 GetPercent(Vec3 vector, int percent) { return vector * (static_cast<float>(percent) / 100); }
  static void LookToward(const Ref<Transform>& objToRotate, const Ref<Transform>& targetObj);

  // Gives the place of value between from1 and to1: 5 between 0 and 10 is 0.5. Nothing is clamped,
  // so 15 gives 1.5, and the two ends must differ.
  static float Remap(float value, float from1, float to1) { return (value - from1) / (to1 - from1); }
  // In C++ the remainder takes the sign of x, so m is added to a negative one: Mod(-1, 5) is 4,
  // which suits wrapping an index. m must be positive.
  static int Mod(int x, int m) { return x % m < 0 ? x % m + m : x % m; }
  static bool IsEven(int number) { return (number & 1) == 0; }
  static bool IsEmpty(std::string_view text) { return text.empty(); }
  static bool GetRandomBoolean() { return Random::Range(0, 2) == 0; }
  static int RandomDirection() { return Random::Range(0, 2) == 1 ? -1 : 1; }

  // Swings away to a random offset and back, once or for ever.
  static void ShakePositionXY(const Ref<Transform>& tr, float maxX, float maxY, float time, bool looping);
  static void ShakeRotationXY(const Ref<Transform>& tr, float maxX, float maxY, float time, bool looping);

  static float DeviceDiagonalSizeInInches();
  static MobileDeviceType GetDeviceType();
};

}  // namespace lumo
