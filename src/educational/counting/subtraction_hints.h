#pragma once

#include "educational/framework/items/expandable_sprite_container.h"
#include "educational/framework/sounds.h"

// Pictures of a subtraction: `minNumber` things come, and all but `difference` of them are taken away.
namespace lumo::Educational::Counting {

class HintContainerBase : public Component {
  FIELDS(Component)
  virtual void ResetScale() {}
  virtual Routine AnimateHintIntro(int minNumber, int difference, Ref<AudioClip> introSound) = 0;
  virtual Routine AnimateHintOutro(Ref<AudioClip> outroSound) = 0;
  virtual std::vector<Ref<Transform>> Things() const = 0;  // those that are left come first
};

struct ColorsForLights {
  Color MainColor, LightingColor;
  RECORD(MainColor, LightingColor)
};

// Bulbs go dark.
class HintLightBulbs : public HintContainerBase {
  FIELDS(HintContainerBase, _lightSRs, _LightingSRs, _colorLight, _colorlessLight, _colorDataList)
  std::vector<Ref<SpriteRenderer>> _lightSRs, _LightingSRs;  // the bulbs, and the glow of each
  Ref<Sprite> _colorLight, _colorlessLight;
  std::vector<ColorsForLights> _colorDataList;

  void SetUpLights() { SetRandomColors(); }
  void SetRandomColors();  // of every bulb and its glow
  Routine AnimateHintIntro(int minNumber, int difference, Ref<AudioClip> introSound) override;
  Routine AnimateHintOutro(Ref<AudioClip> outroSound) override;
  std::vector<Ref<Transform>> Things() const override;
  void OnWake() override;
};

// Fruits fall from a tree; another kind each time.
class SubtractWithFruitHint : public HintContainerBase {
  FIELDS(HintContainerBase, _pointFruitSRsList, _fruitSpritesList, _animateFruits)
  std::vector<Ref<SpriteRenderer>> _pointFruitSRsList;
  std::vector<Ref<Sprite>> _fruitSpritesList;
  std::vector<Ref<Transform>> _animateFruits;

  static void AnimateFalling(const Ref<Transform>& objToAnimate);
  Routine AnimateHintIntro(int minNumber, int difference, Ref<AudioClip> introSound) override;
  Routine AnimateHintOutro(Ref<AudioClip> outroSound) override;
  std::vector<Ref<Transform>> Things() const override { return _animateFruits; }
  void OnWake() override;

 private:
  std::vector<Vec3> _fruitInitialPositions;
};

// Pictures are crossed out; another kind each time.
class SubtractWithPictureHint : public HintContainerBase {
  FIELDS(HintContainerBase, _expandableSpriteContainer, _spritesForBoard, _spritesStroke)
  Ref<ExpandableSpriteContainer> _expandableSpriteContainer;
  std::vector<Ref<Sprite>> _spritesForBoard, _spritesStroke;  // the pictures, and each crossed out

  void ResetScale() override { _expandableSpriteContainer->transform->SetLocalScale(0); }
  Routine AnimateHintIntro(int minNumber, int difference, Ref<AudioClip> introSound) override;
  Routine AnimateHintOutro(Ref<AudioClip> outroSound) override;
  std::vector<Ref<Transform>> Things() const override;

 private:
  Routine ShowHint(int changeSpritesAfterThisIndex, Ref<Sprite> crossedOut);
};

}  // namespace lumo::Educational::Counting
