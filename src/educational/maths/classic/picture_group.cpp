#include "educational/maths/classic/picture_group.h"

#include "framework/ui/utils.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(PictureGroup)

static constexpr int kLongestRow = 5;
static constexpr float kFilledShare = 0.92f;  // of a cell; the rest is room to wobble

static float ScaleFor(float cell, const Ref<Sprite>& sprite) {
  return ItemSpriteSizer::GetScale(Vec2(cell, cell) * kFilledShare, sprite);
}

Arrangement Arrangement::Of(int count, Vec2 box, float largestCell) {
  Arrangement best;
  int rows = 0;
  for (int tried = 1; tried <= count; ++tried) {
    int columns = (count + tried - 1) / tried;
    float cell = std::min({box.x / static_cast<float>(columns), box.y / static_cast<float>(tried), largestCell});
    if (columns > kLongestRow || cell <= best.cell) continue;
    best.cell = cell;
    rows = tried;
  }
  auto fromMiddle = [&](int index, int of) { return static_cast<float>(2 * index - of + 1) / 2 * best.cell; };
  for (int row = 0; row < rows; ++row) {
    int length = (count + row) / rows;  // the longer rows lie below
    for (int i = 0; i < length; ++i) best.places.emplace_back(fromMiddle(i, length), -fromMiddle(row, rows));
  }
  return best;
}

void Arrangement::Turn(float degrees, Vec2 box) {
  const float angle = degrees * kDegToRad, sine = std::sin(angle), cosine = std::cos(angle);
  Vec2 reach;
  for (Vec2& place : places) {
    place = {place.x * cosine - place.y * sine, place.x * sine + place.y * cosine};
    reach = {std::max(reach.x, std::abs(place.x)), std::max(reach.y, std::abs(place.y))};
  }
  const float fits = std::min({1.0f, box.x / (2 * reach.x + cell), box.y / (2 * reach.y + cell)});
  for (Vec2& place : places) place = place * fits;
  cell *= fits;
}

Arrangement PictureGroup::LayOut(int count, Vec2 into) const {
  Arrangement arrangement = Arrangement::Of(count, into, largestCell);
  if (tilt != 0) arrangement.Turn(tilt, into);
  return arrangement;
}

void PictureGroup::Show(const Ref<Sprite>& sprite, int count) {
  for (auto& picture : std::exchange(_pictures, {})) Destroy(picture->object);
  Arrangement arrangement = LayOut(count, box);
  _cell = arrangement.cell;
  for (Vec2 place : arrangement.places) {
    Ref<SpriteRenderer> picture = SceneObject::Create("Picture", transform)->Add<SpriteRenderer>();
    picture->sprite = sprite;
    picture->layer = "Game";
    picture->order = order;
    picture->transform->SetLocalPosition(place);
    picture->transform->SetLocalScale(ScaleFor(_cell, sprite));
    if (_strokeTemplate) Copy(_strokeTemplate, picture->transform)->sprite = sprite;
    _pictures.push_back(picture);
  }
}

void PictureGroup::Wobble() {
  float room = _cell * (1 - kFilledShare);
  for (auto& picture : _pictures) Utils::ShakePositionXY(picture->transform, room, room, 2, true);
}

void PictureGroup::DisableStrokes() {
  for (auto& picture : _pictures) Utils::DestroyChildren(picture->transform);
}

void PictureGroup::MoveInto(Vec2 otherBox, float duration) {
  Arrangement arrangement = LayOut(static_cast<int>(_pictures.size()), otherBox);
  for (size_t i = 0; i < _pictures.size(); ++i) {
    Tween::KillTarget(_pictures[i]->transform);
    Tween::MoveLocal(_pictures[i], Vec3(arrangement.places[i]), duration);
    Tween::Scale(_pictures[i], ScaleFor(arrangement.cell, _pictures[i]->sprite), duration);
  }
}

}  // namespace lumo::Educational::Maths
