#include "toolkit/scenery/space_scenery.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/floating_item.h"

namespace lumo {

REGISTER_TYPE(ItemPlanet_RocketAdventurePart2)
REGISTER_TYPE(ItemUfoShip_RocketAdventurePart2)

static constexpr Vec2 kUfoAway{5, 5};

void ItemPlanet_RocketAdventurePart2::StartRotating() {
  Tween::RotateLocal(this, {0, 0, -360}, _rotationDuration, TurnMode::Add)
      .SetEase(Ease::Linear)
      .SetLoops(-1, LoopType::Incremental);
}

void ItemUfoShip_RocketAdventurePart2::Init() {
  _inAirPos = Position();
  SetPosition(_inAirPos + kUfoAway);
}

void ItemUfoShip_RocketAdventurePart2::Spawn() {
  Tween::Move(this, _inAirPos, 2).OnComplete(this, [this] { StartFloatingInAir(); });
}

void ItemUfoShip_RocketAdventurePart2::StartFloatingInAir() {
  constexpr float sway = 0.4f, seconds = 4;
  SwingForEver(transform, seconds, Ease::InOutQuad,
               [this](float side, float time) { return Tween::MoveX(this, _inAirPos.x + sway * side, time); });
  SwingForEver(transform, seconds, Ease::Linear,
               [this](float side, float time) { return Tween::MoveY(this, _inAirPos.y + sway * side, time); });
}

void ItemUfoShip_RocketAdventurePart2::FlyOver() {
  StopFloatingInAir();
  PlayFlySfx(0);
  float beyondLeftEdge = std::min(-19.0f, -Utils::ScreenBorders2D().x - 2);
  Tween::Jump(this, {beyondLeftEdge, 0}, {.power = 4, .duration = 1.5f}).OnComplete(this, [this] {
    SetPosition(_inAirPos + kUfoAway);
    Spawn();
  });
}

void ItemUfoShip_RocketAdventurePart2::PlayFlySfx(float delay) { ManagerSounds::PlayEffect("fx_spaceship", 0, delay); }

}  // namespace lumo
