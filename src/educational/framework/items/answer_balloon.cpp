#include "educational/framework/items/answer_balloon.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational {

REGISTER_TYPE(ItemAnswerBalloon)

static constexpr float kFloatingScale = 0.85f;

std::vector<SpriteColorCombo> ItemAnswerBalloon::Looks() {
  constexpr std::pair<const char*, const char*> kColors[] = {
      {"red", "#ff6b57"},  {"orange", "#ff9a3c"}, {"yellow", "#ffc530"}, {"green", "#62cc4e"},
      {"blue", "#3fb8f5"}, {"purple", "#9b7bff"}, {"pink", "#ff85b8"}};
  std::vector<SpriteColorCombo> looks;
  for (auto [name, html] : kColors)
    Color::TryParse(html, looks.emplace_back(Assets::Find<Sprite>(std::string("answer_balloon_") + name)).color);
  return looks;
}

void ItemAnswerBalloon::SetDefaultVariables() {
  _startingPosition = Position();
  if (_shapeObject) _shapeObject->SetStartingData();
}

void ItemAnswerBalloon::SetData(const std::string& symbol, const SpriteColorCombo& combo, GameType gameType,
                                ShapePropertiesData* shape) {
  Tween::KillTarget(transform);  // it may still be flying away
  Symbol = symbol;
  SetPosition(_startingPosition);
  transform->SetAngles({});
  bool carriesShape = gameType == GameType::SHAPES;
  if (carriesShape && shape) Carry(*shape, combo.color);
  Text_Number->text = symbol;
  Text_Number->SetActive(!carriesShape);
  _collider->SetEnabled(true);
  SR_Visuals->sprite = combo.sprite;
  SR_Visuals->SetEnabled(true);
  PS_ExplosionParticles->colors = {combo.color};
  Tween::Scale(this, kFloatingScale, 0.3f);
  Utils::ShakePositionXY(transform, 0.25f, 0.25f, 2, true);
  Utils::ShakeRotationXY(transform, 15, 15, 2, true);
}

void ItemAnswerBalloon::Carry(ShapePropertiesData& shape, Color balloonColor) {
  _shapeObject->ResetShapePos();
  shape.ShapeOutlineData.ShapeColor = Darker(balloonColor, 0.3f);
  _shapeObject->Show(shape);
  _shapeObject->Activate(true);
}

void ItemAnswerBalloon::Pop() {
  Tween::KillTarget(transform);
  SC_HelperGlow->Disable();
  _collider->SetEnabled(false);
  Sounds::Play(AnyOf("fx_balloons", 3));
  Sounds::Play("fx_successhigh1");
  Text_Number->SetActive(false);
  PS_ExplosionParticles->Play();
  SR_Visuals->SetEnabled(false);
  onPop(Symbol);
}

void ItemAnswerBalloon::PlayWrongAnimation() { WobbleInStroke(this, SR_WrongOutline, kFloatingScale); }

void ItemAnswerBalloon::FlyAway() {
  constexpr float kAboveTheScreen = 25;
  StopRoutines();
  Tween::KillTarget(transform);
  Tween::KillTarget(Text_Number->transform);
  Tween::MoveY(this, kAboveTheScreen, 2);
}

void ItemAnswerBalloon::RotateShape() {
  if (_shapeObject) _shapeObject->RotateShape({0, 0, 90}, false, true, 0);
}

}  // namespace lumo::Educational
