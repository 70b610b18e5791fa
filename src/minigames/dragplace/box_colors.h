#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/dragplace/swelling_place.h"

// Colour boxes: every toy goes into the box of its colour, five rounds. Other games of dragging things to their places
// are built like this one.

namespace lumo::DragPlace {

struct DataColorCustom {
  std::string colorID;  // a toy's objectID and its box's placeID
  Color color;
  std::vector<Ref<Sprite>> arraySprites;  // toys of this colour
  RECORD(colorID, color, arraySprites)
};

class ItemProduct_BoxColors : public Product {
  FIELDS(Product)
  void Init() override;
  void SetPlant(const DataColorCustom& data);
  void SetData(Vec2 point);
  virtual void Appear();

 private:
  Ref<Transform> _mainParent;
};

class ItemBox_BoxColors : public SwellingPlace {
  FIELDS(SwellingPlace, SC_ParticleSmoke, SC_ParticleWin, SR_Boxes, leastHeight)
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<ItemParticleSystem> SC_ParticleWin;
  std::vector<Ref<SpriteRenderer>> SR_Boxes;  // painted in the box's colour
  float leastHeight = 0;                      // of a toy that sinks in all the way; a lower one would not be seen

  void SetData(const DataColorCustom& data);
  void SetData(Vec3 point);
  void Show(bool anim) override;
  void Hide(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 2.5f}; }

 protected:
  void Win();
  float _shownScale = 0.8f;
};

class MiniGame_BoxColors : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, arrayBoxes, arrayDataColor, owner, SR_Rainbow)
  std::vector<Ref<ItemProduct_BoxColors>> arrayItemProducts;
  std::vector<Ref<ItemBox_BoxColors>> arrayBoxes;  // as many as toys
  std::vector<DataColorCustom> arrayDataColor;     // at least as many as boxes
  Ref<Puppet> owner;                               // whose toys these are, if anybody is there
  Ref<SpriteRenderer> SR_Rainbow;                  // or none; each round paints it brighter

  void OnFirstFrame() override;

 protected:
  static constexpr int kRounds = 5;
  virtual void CreateLevel();
  virtual Routine DelayGrow(float delay);
  virtual void Reward(bool isLastRound);
  Routine ShowBoxes(float delay);

  int _levelIndex = 0;  // rounds done

 private:
  void TouchDownProductDetails(Vec2 point) override;
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  Routine DelayTryNext();

  size_t _boxesCount = 0;
};

}  // namespace lumo::DragPlace
