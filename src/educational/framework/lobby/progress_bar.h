#pragma once

#include "engine/engine.h"

namespace lumo::Educational {

class ItemBulletProgressBar : public Component {
  FIELDS(Component, Image_Background, Sprite_Active, Sprite_Inactive)
  Ref<Image> Image_Background;
  Ref<Sprite> Sprite_Active, Sprite_Inactive;

  void SetIsActive(bool active) { Image_Background->sprite = active ? Sprite_Active : Sprite_Inactive; }
};

// A bullet for each round; those of the finished rounds are lit.
class BulletProgressBar : public Component {
  FIELDS(Component, GO_Content, itemBulletProgressBar)
  Ref<SceneObject> GO_Content;
  Ref<ItemBulletProgressBar> itemBulletProgressBar;

  void SetShown(bool shown) { GO_Content->SetActive(shown); }
  void SetProgress(int currentCount, int maxCount);  // the round now played, from 1
  void LightAll();
};

}  // namespace lumo::Educational
