#pragma once

#include "educational/framework/items/shape_object.h"

namespace lumo::Educational {

// Template "AnswerBalloon": a number, a letter or a shape on a floating balloon. Its game finds the tap and judges it.
class ItemAnswerBalloon : public Component {
  FIELDS(Component, SC_HelperGlow, _collider, PS_ExplosionParticles, Text_Number, SR_Visuals, SR_WrongOutline,
         _shapeObject)
  std::string Symbol;
  Event<std::string> onPop;

  void SetDefaultVariables();  // once, in Activate: every round starts from here
  // A balloon of SHAPES carries the shape, whose record keeps the outline colour that goes with the balloon.
  void SetData(const std::string& symbol, const SpriteColorCombo& combo, GameType gameType,
               ShapePropertiesData* shape = nullptr);
  void Pop();  // a shape stays to be seen
  void PlayWrongAnimation();
  void Hide() { Tween::Scale(this, 0.0f, 0.3f); }
  void FlyAway();
  void RotateShape();  // by a quarter
  const Ref<ShapeObject>& GetShape() const { return _shapeObject; }

  static std::vector<SpriteColorCombo> Looks();  // the app's seven balloons

  Ref<HelperGlow> SC_HelperGlow;
  Ref<Collider> _collider;
  Ref<ParticleSystem> PS_ExplosionParticles;
  Ref<Label> Text_Number;
  Ref<SpriteRenderer> SR_Visuals, SR_WrongOutline;
  Ref<ShapeObject> _shapeObject;

 protected:
  Vec3 _startingPosition;

 private:
  void Carry(ShapePropertiesData& shape, Color balloonColor);
};

}  // namespace lumo::Educational
