#pragma once

#include "balloon/minigames/mini_game_base.h"

namespace lumo::BalloonAdventure {

// Every egg goes into the nest of the bird of its colour.
class Minigame_BirdEggs : public MiniGameBase {
  FIELDS(MiniGameBase)

 private:
  void SetPosition(const WorldBox& bounds) override;
  Routine Arrive() override;
  void Deactivate() override { Finish({.destroy = 3.75f, .effectGone = 5.75f}); }
};

class ItemBirdEgg : public ItemDrag {
  FIELDS(ItemDrag, _sprites)
  void Init() override;

 private:
  std::vector<Ref<Sprite>> _sprites;  // patterns
};

}  // namespace lumo::BalloonAdventure
