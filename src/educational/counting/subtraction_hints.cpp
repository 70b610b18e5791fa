#include "educational/counting/subtraction_hints.h"

#include "framework/ui/utils.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(HintLightBulbs)
REGISTER_TYPE(SubtractWithFruitHint)
REGISTER_TYPE(SubtractWithPictureHint)

static constexpr float kScaleTime = 0.2f, kPause = 0.5f, kBetweenTakings = 0.2f;

template <class T>
static Routine ScaleFirst(std::vector<Ref<T>> things, size_t count, float scale) {
  for (size_t i = 0; i < count; ++i) Tween::Scale(things.at(i), scale, kScaleTime);
  co_await Seconds(kPause);
}

template <class T>
static std::vector<Ref<Transform>> TransformsOf(const std::vector<Ref<T>>& things) {
  std::vector<Ref<Transform>> transforms;
  for (auto& thing : things) transforms.emplace_back(thing->transform);
  return transforms;
}

// ---- bulbs

void HintLightBulbs::OnWake() {
  for (auto& bulb : _lightSRs) bulb->transform->SetLocalScale(0);
}

void HintLightBulbs::SetRandomColors() {
  for (size_t i = 0; i < _lightSRs.size(); ++i) {
    const ColorsForLights& colors = Random::Element(_colorDataList);
    _lightSRs[i]->color = colors.MainColor;
    _LightingSRs.at(i)->color = colors.LightingColor;
  }
}

Routine HintLightBulbs::AnimateHintIntro(int minNumber, int difference, Ref<AudioClip>) {
  for (auto& bulb : _lightSRs) bulb->sprite = _colorLight;
  SetRandomColors();
  co_await ScaleFirst(_lightSRs, minNumber, 1);
  for (int i = difference; i < minNumber; ++i) {
    _lightSRs[i]->sprite = _colorlessLight;
    _lightSRs[i]->color = Color::White;
    _LightingSRs[i]->SetAlpha(0);
    co_await Seconds(kBetweenTakings);
  }
}

Routine HintLightBulbs::AnimateHintOutro(Ref<AudioClip>) { co_await ScaleFirst(_lightSRs, _lightSRs.size(), 0); }

std::vector<Ref<Transform>> HintLightBulbs::Things() const { return TransformsOf(_lightSRs); }

// ---- fruits

void SubtractWithFruitHint::OnWake() {
  for (auto& fruit : _animateFruits) {
    _fruitInitialPositions.push_back(fruit->LocalPosition());
    fruit->SetLocalScale(0);
  }
}

void SubtractWithFruitHint::AnimateFalling(const Ref<Transform>& objToAnimate) {
  constexpr float kGround = -5, kFallTime = 0.5f;
  Tween::MoveLocalY(objToAnimate, kGround + Random::Range(-0.5f, 0.5f), kFallTime);
}

Routine SubtractWithFruitHint::AnimateHintIntro(int minNumber, int difference, Ref<AudioClip>) {
  Ref<Sprite> kind = Utils::GetRandomElementAndRemove(_fruitSpritesList);
  for (auto& picture : _pointFruitSRsList) picture->sprite = kind;
  Utils::Shuffle(_animateFruits);
  co_await ScaleFirst(_animateFruits, minNumber, 1);
  for (int i = difference; i < minNumber; ++i) {
    AnimateFalling(_animateFruits[i]);
    co_await Seconds(kBetweenTakings);
  }
}

Routine SubtractWithFruitHint::AnimateHintOutro(Ref<AudioClip>) {
  co_await ScaleFirst(_animateFruits, _animateFruits.size(), 0);
  for (size_t i = 0; i < _animateFruits.size(); ++i) _animateFruits[i]->SetLocalPosition(_fruitInitialPositions[i]);
}

// ---- pictures

Routine SubtractWithPictureHint::AnimateHintIntro(int minNumber, int difference, Ref<AudioClip> introSound) {
  Ref<Transform> board = _expandableSpriteContainer->transform;
  _expandableSpriteContainer->ClearData();
  Sounds::Play(introSound);
  int kind = Random::Range(0, static_cast<int>(_spritesForBoard.size()));
  Ref<Sprite> picture = _spritesForBoard.at(kind), crossedOut = _spritesStroke.at(kind);
  _spritesForBoard.erase(_spritesForBoard.begin() + kind);
  _spritesStroke.erase(_spritesStroke.begin() + kind);

  board->SetLocalScale(1);  // to be measured
  _expandableSpriteContainer->SetData(minNumber, picture);
  board->SetLocalPosition(Vec2{-_expandableSpriteContainer->GetBounds() / 2, board->LocalPosition().y});
  Tween::Scale(board, 1, kPause).SetFrom(0.0f);
  co_await Seconds(kPause);
  co_await ShowHint(difference, crossedOut);
}

Routine SubtractWithPictureHint::ShowHint(int changeSpritesAfterThisIndex, Ref<Sprite> crossedOut) {
  co_await Seconds(1);
  Sounds::Play("fx_bite");
  auto& pictures = _expandableSpriteContainer->SpawnedSpritesList;
  for (size_t i = changeSpritesAfterThisIndex; i < pictures.size(); ++i) pictures[i]->SetSprite(crossedOut);
}

Routine SubtractWithPictureHint::AnimateHintOutro(Ref<AudioClip> outroSound) {
  Tween::Scale(_expandableSpriteContainer, 0.0f, kPause);
  Sounds::Play(outroSound);
  co_await Seconds(kPause);
}

std::vector<Ref<Transform>> SubtractWithPictureHint::Things() const {
  return TransformsOf(_expandableSpriteContainer->SpawnedSpritesList);
}

}  // namespace lumo::Educational::Counting
