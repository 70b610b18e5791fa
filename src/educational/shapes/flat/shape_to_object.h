#pragma once

#include "educational/framework/classic_game.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/framework/items/sliding_fingers.h"
#include "educational/shapes/flat/shape_kinds.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Shapes::Flat {

// A thing, and how its shape lies on it.
struct ShapeItem {
  Ref<Sprite> ShapeSprite;
  bool ShouldRotate = false;  // the balloon shows the shape upright
  Vec2 Scale{3, 3};
  Vec3 Rotation;
  RECORD(ShapeSprite, ShouldRotate, Scale, Rotation)
};

struct ShapeAssociatedItem {
  std::string ShapeID;
  std::vector<ShapeItem> ShapeItemsList;  // those not yet shown
  RECORD(ShapeID, ShapeItemsList)
};

// Shows the things, each once.
class ShapeAssociatedObject : public Component {
  FIELDS(Component, _objectPicture, ObjectSpriteSizer, _shapeAssociatedItemsList)
  void GetCorrectRandomSprite(const std::string& shapeID);
  void Activate(bool activate, float time, Ease ease);
  void MoveShapeToObject(ShapeObject& shape, float time, Ease ease) const;
  bool GetShouldRotate() const { return _currentShapeItem.ShouldRotate; }
  const SpriteRenderer& Picture() const { return *_objectPicture; }

 private:
  Transform& Thing() const { return ObjectSpriteSizer ? *ObjectSpriteSizer->transform : *_objectPicture->transform; }

  Ref<SpriteRenderer> _objectPicture;
  Ref<ItemSpriteSizer> ObjectSpriteSizer;  // the box of that picture, if it is to fit into one
  std::vector<ShapeAssociatedItem> _shapeAssociatedItemsList;
  ShapeItem _currentShapeItem;
};

struct ShapeToObjectTD {
  std::string ShapeObjectSpawnSound = "fx_page11", BalloonSpawnSound = "fx_pop1", ShapeObjectHideSound = "fx_page15";
  float DelayBeforeRoundStart = 0.2f, ShapeObjectSpawnTime = 0.3f, DelayAfterShapeObjectSpawn = 0.5f;
  float DelayAfterBalloonSpawned = 0.5f, DelayAfterAllBalloonSpawned = 0.5f;
  float DelayBeforeRoundEnd = 0.4f, DelayAfterBalloonHide = 0.5f, ShapeMoveTime = 0.4f, DelayBeforeObjectHide = 1.3f;
  float ShapeObjectHideTime = 0.3f, DelayAfterShapeObjectHide = 0.6f;
  float DelayBeforeSuccessAnimation = 0.4f, DelayBeforeSuccessSounds = 0.5f, DelayBeforeGameEnd = 1;
  Ease ShapeObjectSpawnEase = Ease::InSine, ShapeMoveEase = Ease::OutQuad, ShapeObjectHideEase = Ease::InSine;
  RECORD(ShapeObjectSpawnSound, BalloonSpawnSound, ShapeObjectHideSound, DelayBeforeRoundStart, ShapeObjectSpawnTime,
         DelayAfterShapeObjectSpawn, DelayAfterBalloonSpawned, DelayAfterAllBalloonSpawned, DelayBeforeRoundEnd,
         DelayAfterBalloonHide, ShapeMoveTime, DelayBeforeObjectHide, ShapeObjectHideTime, DelayAfterShapeObjectHide,
         DelayBeforeSuccessAnimation, DelayBeforeSuccessSounds, DelayBeforeGameEnd, ShapeObjectSpawnEase, ShapeMoveEase,
         ShapeObjectHideEase)
};

// What shape is this thing? The shape of the popped balloon flies onto it.
class Game_ShapeToObject : public ClassicGame {
  FIELDS(ClassicGame, _tweaker, _ArrayAnswersList, _shapeObjectHelper, _shapeColor, _CorrectParticles,
         _shapeAssociatedItem, _keepsakes)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;
  void OnUpdate() override;

 private:
  Routine StartGameSequence();
  Routine ShowBalloons();
  Routine RoundEndSequence();
  Routine FinishGameSequence();
  void TouchAt(Vec2 point, int finger);

  ShapeToObjectTD _tweaker;
  std::vector<Ref<ItemAnswerBalloon>> _ArrayAnswersList;
  Ref<ShapeObjectHelper> _shapeObjectHelper;
  Color _shapeColor;
  Ref<ItemParticleSystem> _CorrectParticles;
  Ref<ShapeAssociatedObject> _shapeAssociatedItem;
  Ref<Keepsakes> _keepsakes;  // the things whose shape was found
  std::vector<std::string> _arraySymbolsToPlay;
  std::string _currentAnswer;
  Ref<ItemAnswerBalloon> _rightBalloon;
  SlidingFingers _fingers;
};

}  // namespace lumo::Educational::Shapes::Flat
