#pragma once

#include "educational/framework/game_base.h"

namespace lumo::Educational {

// A shape and its outline. In the template "ShapeObject" the outline hangs on the shape and so follows it.
class ShapeObject : public Component {
  FIELDS(Component, _shapeObjectRenderer, _shapeObjectOutlineRenderer, _shine, _shapeID)
  Ref<SpriteRenderer> _shapeObjectRenderer, _shapeObjectOutlineRenderer;
  Ref<SpriteRenderer> _shine;  // light on the shape, or none
  std::string _shapeID;        // "circle", "triangle3"

  void Show(const ShapePropertiesData& shape);  // both at once
  // An offset of zero leaves the shape where it is.
  void SetShape(const std::string& shapeID, const Ref<Sprite>& sprite, Color color, Vec2 size, Vec2 offset,
                bool resetRotation);
  void SetShape(const std::string& id, const ShapeProperties& shapeData);
  void SetShapeOutline(const Ref<Sprite>& sprite, Color color, Vec2 size, Vec2 offset);
  void SetShapeOutline(const ShapeProperties& shapeData);
  void ResetShape();

  void Activate(bool activate, bool anim = false, float scale = 1, bool playSound = true);

  // These act on the inner shape.
  void SetStartingData();
  void ResetShapePos();  // as it was at SetStartingData
  Vec3 GetShapeRendererPosition() const { return Inner().LocalPosition(); }
  const Ref<SpriteRenderer>& GetObjectRenderer() const { return _shapeObjectRenderer; }
  void RotateShape(Vec3 rotation, bool anim, bool rotateInner, float time);  // to it when animated, else by it
  void MoveShapeToPosition(Vec3 pos, Vec3 rotation, Vec2 scale, bool anim, float time, Ease ease);
  Vec3 GetCorner(int corner) const;  // in the world: 1 top right, then clockwise

 private:
  Transform& Inner() const { return *_shapeObjectRenderer->transform; }
  Vec3 _defPos;
  float _defScale = 1;
  Tween _showing;
};

// The shapes that a game may show; the template "Shapes" holds all. Triangles and rectangles come in four drawings,
// "triangle1" to "triangle4".
class ShapeObjectHelper : public Component {
  FIELDS(Component, _availableShapeList)
  std::vector<ShapePropertiesData> _availableShapeList;

  ShapePropertiesData* GetShape(const std::string& shapeID);   // the record itself, or none
  std::string GetVariatedShape(const std::string& shapeName);  // each drawing once, then the first
  void RefillArrays() { _rectangleTypesList = _triangleTypesList = AllVariants(); }
  static bool IsEndingWithNumber(const std::string& symbol);
  static std::string GetStringWithoutNumber(const std::string& symbol);

  // Moves equal neighbours apart. What is there three times alternates with one other element; the rest is dropped.
  template <class T>
  static std::vector<T>& GetUniqueAdjacentElements(std::vector<T>& inputList) {
    auto count = [&](const T& element) { return std::ranges::count(inputList, element); };
    auto most = std::ranges::max_element(inputList, {}, count);
    auto times = most == inputList.end() ? 0 : count(*most);
    if (times == 2) GetUniqueOfTwiceOccurrences(inputList);
    if (times == 3) Alternate(inputList, T(*most));
    if (times > 3) Log::Error("couldnt sort unique adjacent");
    return inputList;
  }
  template <class T>
  static std::vector<T>& GetUniqueOfTwiceOccurrences(std::vector<T>& inputList) {
    for (size_t i = 1; i < inputList.size(); ++i)
      if (inputList[i] == inputList[i - 1]) std::swap(inputList[i], inputList[(i + 1) % inputList.size()]);
    return inputList;
  }

 private:
  template <class T>
  static void Alternate(std::vector<T>& list, const T& frequent) {
    std::ranges::sort(list);
    auto found = std::ranges::find_if(list, [&](const T& element) { return element != frequent; });
    T other = found == list.end() ? frequent : *found;
    for (size_t i = 0; i < list.size(); ++i) list[i] = i % 2 == 0 ? frequent : other;
  }
  static std::vector<char> AllVariants() { return {'1', '2', '3', '4'}; }
  std::vector<char> _rectangleTypesList = AllVariants(), _triangleTypesList = AllVariants();
};

// Tiles some images with a pattern that they haven't had yet.
class ShapeTracingPattern : public Component {
  FIELDS(Component, ShapePatternSpriteList, PatternRawImageList)
  std::vector<Ref<Sprite>> ShapePatternSpriteList;
  std::vector<Ref<Image>> PatternRawImageList;

  void SetRandomPattern();
};

}  // namespace lumo::Educational
