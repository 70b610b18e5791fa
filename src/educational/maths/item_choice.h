#pragma once

#include "educational/framework/game_base.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Maths {

// Template "ChoiceCard": something to tap, on a face that tells how it was judged.
class ItemChoice : public Component {
  FIELDS(Component, _backgroundImage, _normalBackgroundSprite, _wrongBackgroundSprite, _correctBackgroundSprite,
         _correctParticles, _helperGlow)

  void SetNormal() { SetFace(_normalBackgroundSprite); }
  void SetWrong() { SetFace(_wrongBackgroundSprite); }
  void SetCorrect();
  void PlayWrongAnimation();  // blinks twice

  Ref<HelperGlow> _helperGlow;

 protected:
  void SetFace(const Ref<Sprite>& face);
  Ref<SpriteRenderer> _backgroundImage;
  Ref<Sprite> _normalBackgroundSprite, _wrongBackgroundSprite, _correctBackgroundSprite;
  Ref<ItemParticleSystem> _correctParticles;

 private:
  Routine Blink();
  RoutineHandle _blink;
};

}  // namespace lumo::Educational::Maths
