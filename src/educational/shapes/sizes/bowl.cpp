#include "educational/shapes/sizes/bowl.h"

namespace lumo::Educational::Shapes::Sizes {

REGISTER_TYPE(Item_Bowl)

static void ShowAt(const Ref<Transform>& layer, float level) {
  layer->SetLocalPosition(Vec2{0, level});
  layer->SetActive(true);
}

static void Drain(const Ref<Transform>& layer, float bottom, float time, Ease ease) {
  Tween::MoveLocalY(layer, bottom, time).SetEase(ease).OnComplete(&*layer, [layer] { layer->SetActive(false); });
}

float Item_Bowl::Level(Vec2 ofSmall, Vec2 ofBig) const {
  if (GetID() != kSmall && GetID() != kBig) return 0;
  const Vec2 range = GetID() == kSmall ? ofSmall : ofBig;
  return Random::Range(range.x, range.y);
}

void Item_Bowl::FillBowlFood(float fillTime, Ease ease) {
  float level = Level({-0.85f, -0.65f}, {0, 0.13f});
  _foodFillParticle->Play();
  Sounds::Play("fx_coinsthrow1");
  ShowAt(_foodContentGO, _foodMinY);
  Tween::MoveLocalY(_foodContentGO, level, fillTime).SetEase(ease).OnComplete(this, [this] {
    _foodFillParticle->Stop(false);
  });
}

float Item_Bowl::WaterLevel() const { return Level({-1, -0.5f}, {-0.2f, 0}); }

void Item_Bowl::ShowWater() { ShowAt(_waterContentGO, WaterLevel()); }

void Item_Bowl::FillBowlWater(float fillTime, Ease ease) {
  _waterFillParticle->Play();
  Sounds::Play("fx_pourwater");
  ShowAt(_waterContentGO, _waterMinY);
  Tween::MoveLocalY(_waterContentGO, WaterLevel(), fillTime).SetEase(ease).OnComplete(this, [this] {
    Sounds::Stop("fx_pourwater");
    _waterFillParticle->Stop(false);
  });
}

void Item_Bowl::DrainBowlFood(float time, Ease ease) {
  _foodParticle->Play();
  Drain(_foodContentGO, _foodMinY, time, ease);
}

void Item_Bowl::DrainBowlWater(float time, Ease ease) {
  _waterParticle->Play();
  Drain(_waterContentGO, _waterMinY, time, ease);
}

void Item_Bowl::RepaintBowl(bool forWater) {
  _boneContentGO->SetActive(forWater);
  _objectRenderer->color = _objectOutlineRenderer->color = forWater ? _bowlRed : _bowlBlue;
  // A red bowl can't flash red after a wrong tap, so its water does.
  if (forWater) _objectOutlineRenderer = _contentRenderer;
}

void Item_Bowl::ResetBowl() {
  _foodContentGO->SetActive(false);
  _waterContentGO->SetActive(false);
}

void Item_Bowl::ShowCorrect() { Tween::Jump(this, Position(), {.power = 0.9f, .duration = 0.6f}); }

void Item_Bowl::StopParticles() {
  _foodParticle->Stop(false);
  _waterParticle->Stop(false);
}

void HopTo(const Ref<Item_Animal>& pet, Vec3 place) {
  pet->_petAnimator->SetTrigger("Jumping");
  Tween::Jump(pet, place, {.power = 1, .duration = 0.7f}).SetEase(Ease::InOutSine);
}

void FinishMeal(const Ref<Item_Animal>& pet) {
  pet->SetPlayingFalse();
  pet->StopAnimalEatingSounds();
  pet->PlayHappy();
}

}  // namespace lumo::Educational::Shapes::Sizes
