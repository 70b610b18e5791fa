#pragma once

#include "minigames/care/fruit_juice/blender.h"

namespace lumo::Care {

using Fruits = std::vector<Ref<ItemFruit_FruitJuice>>;

// The thought cloud with the order; what the blender has got turns dark.
class ItemMessageBox_FruitJuice : public Component {
  FIELDS(Component, demandedFruitSprites, _cloud, _dot, _floating)
  std::vector<Ref<SpriteRenderer>> demandedFruitSprites;
  Routine Show(Fruits demandedFruits);
  Routine ReadAloud();  // one fruit after the other
  void RecieveFruit(const Ref<ItemFruit_FruitJuice>& fruit);
  void Hide();

 private:
  Ref<Transform> _cloud, _dot;
  Ref<FloatingItem> _floating;
};

enum class GenderAndNum { Boy, GirlOne, GirlTwo };  // whose voice a child has

class ItemChild_FruitJuice : public Component {
  FIELDS(Component, body, _talkBox, _genderAndNum)
  Ref<Puppet> body;
  Routine Spawn();
  float GoThinking() { return body->PlayFor("think", 0.65f); }  // for so many seconds
  void MakeHappy();
  void Vanish();

 private:
  Ref<Transform> _talkBox;
  GenderAndNum _genderAndNum = GenderAndNum::Boy;
};

class ItemGlass_FruitJuice : public Component {
  FIELDS(Component, juiceRenderer, _stream, _shadow, _visual, _tube)
  static constexpr float kFillTime = 1.5f;
  Ref<SpriteRenderer> juiceRenderer;
  Routine Spawn();
  Routine Fill(Color juice);  // ends when the straw has landed
  Routine BeDrunkBy(Ref<ItemChild_FruitJuice> child);
  const Ref<Transform>& Tumbler() const { return _visual; }  // with juice and straw

 private:
  Routine ShowTube();

  Ref<SpriteRenderer> _stream;
  Ref<Transform> _shadow, _visual, _tube;
};

}  // namespace lumo::Care
