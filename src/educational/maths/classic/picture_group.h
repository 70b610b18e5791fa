#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Maths {

// Places for things to be counted: centred rows of five at most, as large as the box allows. No two cells overlap.
struct Arrangement {
  std::vector<Vec2> places;  // in reading order
  float cell = 0;
  static Arrangement Of(int count, Vec2 box, float largestCell);
  void Turn(float degrees, Vec2 box);  // smaller where it wouldn't fit any more
};

// Of things that pop in one by one, every `rate`-th has a sound; with 0, the first alone.
inline bool IsSounded(int index, int rate) { return (rate > 0 ? index % rate : index) == 0; }

// An amount, shown as so many equal pictures.
class PictureGroup : public Component {
  FIELDS(Component, box, largestCell, tilt, order, _strokeTemplate)
  Vec2 box{5, 5};
  float largestCell = 3;
  float tilt = 0;  // degrees; the same amount looks different then
  int order = 11;

  void Show(const Ref<Sprite>& sprite, int count);
  void Wobble();
  void DisableStrokes();
  void MoveInto(Vec2 otherBox, float duration);  // ends the wobble
  const std::vector<Ref<SpriteRenderer>>& Pictures() const { return _pictures; }

 private:
  Arrangement LayOut(int count, Vec2 into) const;
  Ref<SpriteRenderer> _strokeTemplate;  // if there is one, a copy lies behind each picture
  float _cell = 1;
  std::vector<Ref<SpriteRenderer>> _pictures;
};

}  // namespace lumo::Educational::Maths
