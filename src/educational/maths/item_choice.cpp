#include "educational/maths/item_choice.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(ItemChoice)

void ItemChoice::SetFace(const Ref<Sprite>& face) {
  _blink.Stop();
  _backgroundImage->sprite = face;
}

void ItemChoice::SetCorrect() {
  SetFace(_correctBackgroundSprite);
  _correctParticles->Play();
}

void ItemChoice::PlayWrongAnimation() {
  _blink.Stop();
  _blink = StartRoutine(Blink());
}

Routine ItemChoice::Blink() {
  for (int step = 0; step < 4; ++step) {
    _backgroundImage->sprite = step % 2 == 0 ? _wrongBackgroundSprite : _normalBackgroundSprite;
    co_await Seconds(0.1f);
  }
}

}  // namespace lumo::Educational::Maths
