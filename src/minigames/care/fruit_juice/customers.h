#pragma once

#include "minigames/care/fruit_juice/blender.h"

namespace lumo::Care {

using Fruits = std::vector<Ref<ItemFruit_FruitJuice>>;

// The thought cloud with the order; what the blender has got turns dark.
class ItemMessageBox_FruitJuice : public Component {
  FIELDS(Component, demandedFruitSprites, _cloud, _dot, _floating)
  std::vector<Ref<SpriteRenderer>> demandedFruitSprites;
  Routine Show(Fruits demandedFruits);
  void RecieveFruit(const Ref<ItemFruit_FruitJuice>& fruit);
  void Hide();

 private:
  Ref<Transform> _cloud, _dot;
  Ref<FloatingItem> _floating;
};

class ItemChild_FruitJuice : public Component {
  FIELDS(Component, body, _talkBox, SpawnSfx, Thankiesfx)
  Ref<Puppet> body;
  Routine Spawn();
  void MakeHappy();

 private:
  Ref<Transform> _talkBox;
  std::string SpawnSfx, Thankiesfx;
};

class ItemGlass_FruitJuice : public Component {
  FIELDS(Component, juiceRenderer, _stream, _shadow, _visual, _tube)
  static constexpr float kFillTime = 1.5f;
  Ref<SpriteRenderer> juiceRenderer;
  Routine Spawn();
  Routine Fill(Color juice);  // ends when the straw has landed

 private:
  Ref<SpriteRenderer> _stream;
  Ref<Transform> _shadow, _visual, _tube;
};

}  // namespace lumo::Care
