#include "balloon/minigames/bird_eggs.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(Minigame_BirdEggs)
REGISTER_TYPE(ItemBirdEgg)

void Minigame_BirdEggs::SetPosition(const WorldBox& bounds) {
  MiniGameBase::SetPosition(bounds);
  if (!IsTablet()) transform->SetPosition(Position() - Vec3{0.7f, 0, 0});
}

Routine Minigame_BirdEggs::Arrive() {
  for (size_t i = 0; i < _dragables.size(); ++i)
    _dragables[i]->SetPosition(Vec2{_places.at(i)->Position().x, _dragables[i]->Position().y});
  co_await SpawnRows(1);
  PlayIntroduction();
}

void ItemBirdEgg::Init() {
  ItemDrag::Init();
  _renderers.front()->sprite = Utils::GetRandomElement(_sprites);
}

}  // namespace lumo::BalloonAdventure
