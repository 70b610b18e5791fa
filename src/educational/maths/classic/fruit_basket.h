#pragma once

#include "educational/framework/drag_items.h"

namespace lumo::Educational::Maths {

// A kind of fruit. Its stroke is drawn from the picture itself.
struct SpriteWithStroke {
  Ref<Sprite> sprite;
  Ref<Sprite> evilTwin;  // too alike to be shown beside it
  RECORD(sprite, evilTwin)
};

// Template "FruitBasket": a wide one, in which five fruits lie side by side.
class ItemBasket : public Component {
  FIELDS(Component, SC_ParticleSystem, TR_FruitLocation, Text_Number, SR_Shadow)
  Ref<ItemParticleSystem> SC_ParticleSystem;
  Ref<Transform> TR_FruitLocation;  // the middle of the row
  Ref<Label> Text_Number;
  Ref<SpriteRenderer> SR_Shadow;
  int Number = 0;  // fruits that it asks for

  static constexpr Vec2 kRow{6.5f, 1.7f};
  void JumpIn(float height, float duration);  // from below the screen
  void SetUpscaled(bool up);                  // while a fruit is within its reach
  // With a jump: before the basket until it falls into it.
  void Catch(const Ref<DraggableItemBase>& fruit, Vec3 place, float height, float duration, bool isLocal);

 private:
  bool _isUpscaled = false;
};

}  // namespace lumo::Educational::Maths
