#include "educational/framework/items/shape_object.h"

namespace lumo::Educational {

REGISTER_TYPE(ShapeObject)
REGISTER_TYPE(ShapeObjectHelper)
REGISTER_TYPE(ShapeTracingPattern)

static void Paint(SpriteRenderer& renderer, const Ref<Sprite>& sprite, Color color, Vec2 size) {
  renderer.sprite = sprite;
  renderer.color = color;
  renderer.transform->SetLocalScale(Vec3(size));
}

void ShapeObject::Show(const ShapePropertiesData& shape) {
  SetShape(shape.CardID, shape.ShapeData);
  SetShapeOutline(shape.ShapeOutlineData);
}

void ShapeObject::SetShape(const std::string& shapeID, const Ref<Sprite>& sprite, Color color, Vec2 size, Vec2 offset,
                           bool resetRotation) {
  _shapeID = shapeID;
  if (resetRotation) Inner().SetAngles({});
  Paint(*_shapeObjectRenderer, sprite, color, size);
  if (_shine) _shine->sprite = sprite;
  if (offset != Vec2{}) Inner().SetLocalPosition(Vec3(offset));
}

void ShapeObject::SetShape(const std::string& id, const ShapeProperties& shapeData) {
  SetShape(id, shapeData.ShapeSprite, shapeData.ShapeColor, shapeData.ShapeSize, shapeData.ShapeOffset, true);
}

void ShapeObject::SetShapeOutline(const Ref<Sprite>& sprite, Color color, Vec2 size, Vec2 offset) {
  Paint(*_shapeObjectOutlineRenderer, sprite, color, size);
  _shapeObjectOutlineRenderer->transform->SetLocalPosition(Vec3(offset));
}

void ShapeObject::SetShapeOutline(const ShapeProperties& shapeData) {
  SetShapeOutline(shapeData.ShapeSprite, shapeData.ShapeColor, shapeData.ShapeSize, shapeData.ShapeOffset);
}

void ShapeObject::ResetShape() {
  for (auto& renderer : {_shapeObjectRenderer, _shapeObjectOutlineRenderer}) {
    renderer->sprite = nullptr;
    renderer->color = Color::White;
    renderer->transform->SetLocalScale(1);
    renderer->transform->SetLocalPosition(Vec3());
  }
  if (_shine) _shine->sprite = nullptr;
}

void ShapeObject::Activate(bool activate, bool anim, float scale, bool playSound) {
  _showing.Kill();  // else the end of a hiding would hide what was shown since
  if (!anim) return SetActive(activate);
  if (playSound) Sounds::Play("fx_cartoonjump1");
  if (activate) {
    transform->SetLocalScale(0);
    SetActive(true);
  }
  _showing = Tween::Scale(this, activate ? scale : 0, 0.4f).SetEase(Ease::OutSine).OnComplete(this, [this, activate] {
    SetActive(activate);
  });
}

void ShapeObject::SetStartingData() {
  _defPos = Inner().LocalPosition();
  _defScale = Inner().LocalScale().y;
}

void ShapeObject::ResetShapePos() {
  Inner().SetLocalPosition(_defPos);
  Inner().SetLocalScale(_defScale);
}

void ShapeObject::RotateShape(Vec3 rotation, bool anim, bool rotateInner, float time) {
  if (anim) Tween::KillTarget(&Inner());
  if (!rotateInner) return;
  if (!anim) return Inner().SetLocalRotation(Inner().LocalRotation() * Rotation::FromAngles(rotation));
  Tween::RotateLocal(&Inner(), rotation, time);
}

void ShapeObject::MoveShapeToPosition(Vec3 pos, Vec3 rotation, Vec2 scale, bool anim, float time, Ease ease) {
  if (!anim) return;
  Tween::RotateLocal(&Inner(), rotation, time);
  Tween::Scale(&Inner(), Vec3(scale), time);
  Tween::Move(&Inner(), pos, time).SetEase(ease);
}

Vec3 ShapeObject::GetCorner(int corner) const {
  const Sprite& sprite = *_shapeObjectRenderer->sprite;
  Vec2 min = sprite.Area(sprite.Size()).Min(), max = sprite.Area(sprite.Size()).Max();
  if (_shapeID == "triangle3") return Inner().ToWorld({min.x / 2 + 0.25f, min.y / 2 - 0.5f});
  if (_shapeID == "triangle4") return Inner().ToWorld({min.x / 2, max.y});
  if (corner < 1 || corner > 4) return {};
  return Inner().ToWorld({corner <= 2 ? max.x : min.x, corner == 1 || corner == 4 ? max.y : min.y});
}

ShapePropertiesData* ShapeObjectHelper::GetShape(const std::string& shapeID) {
  auto found = std::ranges::find(_availableShapeList, shapeID, &ShapePropertiesData::CardID);
  return found == _availableShapeList.end() ? nullptr : &*found;
}

std::string ShapeObjectHelper::GetVariatedShape(const std::string& shapeName) {
  if (shapeName != "triangle" && shapeName != "rectangle") return shapeName;
  std::vector<char>& left = shapeName == "triangle" ? _triangleTypesList : _rectangleTypesList;
  return shapeName + (left.empty() ? '1' : Utils::GetRandomElementAndRemove(left));
}

bool ShapeObjectHelper::IsEndingWithNumber(const std::string& symbol) {
  return !symbol.empty() && Utils::Contains(AllVariants(), symbol.back());
}

std::string ShapeObjectHelper::GetStringWithoutNumber(const std::string& symbol) {
  return IsEndingWithNumber(symbol) ? symbol.substr(0, symbol.size() - 1) : symbol;
}

void ShapeTracingPattern::SetRandomPattern() {
  Ref<Sprite> pattern = Utils::GetRandomElementAndRemove(ShapePatternSpriteList);
  for (auto& image : PatternRawImageList) {
    image->sprite = pattern;
    image->mode = DrawMode::Tiled;
    image->SetActive(true);
  }
}

}  // namespace lumo::Educational
