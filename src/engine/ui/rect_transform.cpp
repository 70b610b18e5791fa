#include "engine/ui/rect_transform.h"

#include "engine/draw/renderer.h"
#include "engine/scene/world.h"

namespace lumo {

REGISTER_TYPE(RectTransform)

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
  if (anchorMin_ == min && anchorMax_ == max) return;
  anchorMin_ = min;
  anchorMax_ = max;
  Refresh();
}

void RectTransform::SetPivot(Vec2 pivot) {
  if (pivot_ == pivot) return;
  pivot_ = pivot;
  Refresh();
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
  anchored_ = position;
  Transform::SetLocalPosition(Vec3(AnchorPoint() + position, localPosition_.z));
}

void RectTransform::SetSizeDelta(Vec2 size) {
  if (sizeDelta_ == size) return;
  sizeDelta_ = size;
  Refresh();
}

void RectTransform::SetSize(Vec2 size) { SetSizeDelta(size - (anchorMax_ - anchorMin_) * ParentRect().Size()); }

Rect RectTransform::ParentRect() const {
  auto* parent = dynamic_cast<const RectTransform*>(Parent().Get());
  return parent ? parent->LocalRect() : Rect{};
}

// Where in the parent the pivot lies when nothing moves it away.
Vec2 RectTransform::AnchorPoint() const {
  Rect parent = ParentRect();
  return parent.Min() + parent.Size() * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);
}

Rect RectTransform::LocalRect() const {
  Vec2 size = sizeDelta_;
  if (anchorMin_ != anchorMax_) size += (anchorMax_ - anchorMin_) * ParentRect().Size();
  size = {std::max(size.x, 0.0f), std::max(size.y, 0.0f)};
  return {-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
}

Rect RectTransform::WorldRect() const { return BoundsOf(World(), LocalRect()); }

bool IsInside(const Transform& transform, const Rect& local, Vec2 worldPoint) {
  const Affine& world = transform.World();
  if (std::abs(Cross(world.axisX, world.axisY)) < 1e-9f) return false;  // squeezed to nothing
  return local.Contains(world.ApplyInverse(worldPoint));
}

void RectTransform::SetLocalPosition(Vec3 local) {
  anchored_ = local - AnchorPoint();
  Transform::SetLocalPosition(local);
}

void RectTransform::Refresh() {
  SetAnchoredPosition(anchored_);
  for (int i = 0; i < ChildCount(); ++i)
    if (auto* child = dynamic_cast<RectTransform*>(Child(i).Get())) child->Refresh();
}

Ref<RectTransform> CreateUi(std::string name, const Ref<Transform>& parent) {
  lumo::World& world = lumo::World::Get();
  SceneObject* object = world.NewObject(std::move(name), true);
  auto* rect = static_cast<RectTransform*>(object->transform);
  world.Place(object, parent.Get(), parent ? parent->object->scene() : Scenes::Active());
  rect->Refresh();
  world.Wake({object});
  return rect;
}

Rect LocalRectOf(const Component& component) {
  auto* rect = dynamic_cast<const RectTransform*>(component.transform);
  return rect ? rect->LocalRect() : Rect{};
}

namespace {

struct Anchors {
  Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
};

// One or two of the words listed at RectTransform.
bool ReadAnchorWords(std::string_view words, Anchors& anchors) {
  bool stretches = false, fixedX = false, fixedY = false;
  while (!words.empty()) {
    std::string_view word = words.substr(0, words.find(' '));
    words.remove_prefix(std::min(words.size(), word.size() + 1));
    if (word == "left" || word == "right") {
      anchors.min.x = anchors.max.x = word == "right" ? 1.0f : 0.0f;
      fixedX = true;
    } else if (word == "top" || word == "bottom") {
      anchors.min.y = anchors.max.y = word == "top" ? 1.0f : 0.0f;
      fixedY = true;
    } else if (word == "stretch") {
      stretches = true;
    } else if (word != "center") {
      return false;
    }
  }
  if (stretches && !fixedX) anchors.min.x = 0, anchors.max.x = 1;
  if (stretches && !fixedY) anchors.min.y = 0, anchors.max.y = 1;
  return true;
}

class RectReader {
 public:
  RectReader(RectTransform& rect, const std::string& file) : rect_(rect) { context_.file = file; }

  void Read(const Data& data) {
    if (!data.IsObject()) Fail(data, "a rect looks like {\"anchor\": \"top left\", \"at\": [1, -1], \"size\": [2, 1]}");
    // The anchors come first: all else is measured from them.
    if (const Data* anchor = data.Find("anchor")) ReadAnchor(*anchor, !data.Find("size"));
    for (auto& [key, value] : data.Members()) {
      if (key == "pivot") {
        rect_.SetPivot(ReadPair(value));
      } else if (key == "at") {
        rect_.SetAnchoredPosition(ReadPair(value));
      } else if (key == "size") {
        rect_.SetSizeDelta(ReadPair(value));
      } else if (key != "anchor") {
        Fail(value, "a rect has no \"" + key + "\"");
      }
    }
  }

 private:
  [[noreturn]] void Fail(const Data& at, const std::string& why) const {
    context_.Fail(at, "\"" + rect_.object->name + "\": " + why);
  }

  Vec2 ReadPair(const Data& data) {
    if (!data.IsList() || data.Size() != 2) Fail(data, "two numbers are wanted");
    Vec2 pair;
    ReadPlain(pair, data, context_);
    return pair;
  }

  void ReadAnchor(const Data& data, bool fills) {
    Anchors anchors;
    if (data.IsText()) {
      if (!ReadAnchorWords(data.AsText(), anchors)) Fail(data, "there is no anchor \"" + data.AsText() + "\"");
    } else if (data.IsObject()) {
      anchors = {ReadPair(data["min"]), ReadPair(data["max"])};
    } else {
      anchors.min = anchors.max = ReadPair(data);
    }
    rect_.SetAnchors(anchors.min, anchors.max);
    if (!fills) return;
    Vec2 size = rect_.SizeDelta();
    rect_.SetSizeDelta({anchors.min.x < anchors.max.x ? 0 : size.x, anchors.min.y < anchors.max.y ? 0 : size.y});
  }

  RectTransform& rect_;
  ReadContext context_;
};

}  // namespace

void ReadRect(Component& rectTransform, const Data& data, const std::string& file) {
  RectReader(dynamic_cast<RectTransform&>(rectTransform), file).Read(data);
}

}  // namespace lumo
