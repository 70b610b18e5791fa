#pragma once

#include "balloon/content/ride_data.h"

namespace lumo::BalloonAdventure {

// A pale picture of an element until that is collected.
class IndicatorElement : public Component {
  FIELDS(Component, SR)
  Ref<SpriteRenderer> SR;
  bool active = false;

  void SetData(const Ref<Sprite>& sp, Vec2 box);
  void Activate(Color color);  // it keeps its first colour
};

// The row at the top of the screen, a slot for each element of the level.
class ProgressIndicator : public Component {
  FIELDS(Component, arrayElements, SR_Back, spBalloon)
  std::vector<Ref<IndicatorElement>> arrayElements;

  // So many are lit already. An Arabic alphabet begins at the right.
  void SetData(const Elements& arrayData, float diffX, size_t lastIndexValue, bool fromRight);
  void Show() { StartRoutine(SlideIn()); }
  void Hide() { SetActive(false); }
  Vec3 GetPosition(size_t index) const { return arrayElements.at(index)->Position(); }
  void Activate(size_t index, Color color);
  std::vector<Ref<SpriteRenderer>> LetGo(const Ref<Transform>& to);  // its pictures, which have a life of their own now

 private:
  float ElementSize() const;
  float PictureHeight(const Elements& arrayData, float diffX) const;
  Routine SlideIn();

  Ref<SpriteRenderer> SR_Back;
  Ref<Sprite> spBalloon;  // for colours, which have no picture
  size_t _count = 0;
  float _aspectScale = 1;
};

}  // namespace lumo::BalloonAdventure
