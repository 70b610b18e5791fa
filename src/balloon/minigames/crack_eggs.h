#pragma once

#include "balloon/minigames/mini_game_base.h"
#include "framework/ui/buttons/button_physics.h"

namespace lumo::BalloonAdventure {

// Three eggs are tapped until baby dinosaurs hatch; then nests fall from the sky and every baby goes into its own.

class CrackEggs_BabyDino : public ItemDrag {
  FIELDS(ItemDrag)
  void Hatch(std::string sfx);
};

class CrackEggs_Nest : public ItemPlace {
  FIELDS(ItemPlace)
  void Spawn(Vec3 pos, bool inAir, Callback<> onComplete = {}) override;
  Vec2 HelpPoint() const override { return TakePoint(); }

 private:
  void Resize(const Ref<ItemDrag>& baby) override;
  void RecieveDrag(const Ref<ItemDrag>&) override {}  // it counts only after the praise
  Routine Celebrate() override;
};

class CrackedEgg : public ButtonPhysics {
  FIELDS(ButtonPhysics, _hideParticles, _visual, _spawnSfxes, _hideSfxes, _dinoPopSfxes, _tapSfxes, _cracks,
         _crackRenderer, _dino, _nest)
  Ref<CrackEggs_BabyDino> _dino;
  Ref<CrackEggs_Nest> _nest;
  Callback<> onDone;

  void Init(int tapNeedToCrack);
  void Spawn();

 private:
  void RecieveTap();
  void Break();

  Ref<ParticleElement> _hideParticles;
  Ref<Transform> _visual;
  std::vector<std::string> _spawnSfxes, _hideSfxes, _dinoPopSfxes, _tapSfxes;
  std::vector<Ref<Sprite>> _cracks;
  Ref<SpriteRenderer> _crackRenderer;
  int _tapCounter = 0, _tapNeedToCrack = 1;
  size_t _crackCounter = 0;
};

class Minigame_CrackEggs : public MiniGameBase {
  FIELDS(MiniGameBase, _tapNeedToCrack, arrayEggs)
  void Init(bool levelIsAirborne) override;
  void SpawnNests(Callback<> onComplete = {});

 private:
  Routine Arrive() override;
  void EggHatched();
  void RunHelper() override;
  void Deactivate() override { Finish({.hide = 0.4f, .cheer = 1.1f, .destroy = 2.85f, .effectGone = 3.85f}); }

  int _tapNeedToCrack = 1;                 // for each crack
  std::vector<Ref<CrackedEgg>> arrayEggs;  // more than take part; the first ones and their nests mark the spots
  size_t eggCrackDoneCounter = 0;
  bool _nestsAreSpawned = false;
};

}  // namespace lumo::BalloonAdventure
