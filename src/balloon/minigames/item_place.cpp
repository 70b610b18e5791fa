#include "balloon/minigames/item_place.h"

#include "balloon/minigames/mini_game_base.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(ItemPlace)
REGISTER_TYPE(ItemSlot)
REGISTER_TYPE(ItemBox)

// ---- coming and going

void ItemPlace::Init() {
  colliderBox->SetEnabled(false);
  _startScale = _visualBody->LocalScale();
  SetActive(false);
}

void ItemPlace::Spawn(Vec3 pos, bool, Callback<> onComplete) {
  SetPosition(pos);
  PlayOneOf(_spawnEndSfxes);
  PopUp(this, 0.15f).OnComplete(this, [this, onComplete] { Open(onComplete); });
}

void ItemPlace::DropIn(Vec3 pos, float height, Callback<> onComplete) {
  SetPosition(pos);
  GrowShadow(0.3f, 0.65f, Ease::InQuint);
  SetPosition(pos + Vec3{0, height, 0});
  SetActive(true);
  Sequence fall;
  fall.SetTarget(this);
  fall.Append(Tween::Move(this, pos, 1).SetEase(Ease::InQuint));
  fall.InsertCallback(0.85f, this, [this] { PlayOneOf(_spawnEndSfxes); });
  fall.OnComplete(this, [this, onComplete] { Land(0.87f, onComplete); });
}

void ItemPlace::GrowShadow(float delay, float seconds, Ease ease) {
  _shadow->SetParent(transform->Parent());
  PopUp(_shadow, seconds, ease).SetDelay(delay);
}

void ItemPlace::Land(float squash, Callback<> onComplete) {
  Tween::ScaleY(this, transform->LocalScale().y * squash, 0.08f)
      .SetLoops(2, LoopType::Yoyo)
      .SetEase(Ease::Linear)
      .OnComplete(this, [this, onComplete] {
        _shadow->SetParent(transform);
        Open(onComplete);
      });
}

void ItemPlace::Open(Callback<> onComplete) {
  colliderBox->SetEnabled(true);
  if (_isInAir) Utils::StartFloatingInTheAir(_visualBody);
  onComplete();
}

void ItemPlace::Hide() {
  if (!object->IsActive() || Tween::IsTweening(transform)) return;  // it has left, or is leaving
  colliderBox->SetEnabled(false);
  Utils::StopFloatingInAir(_visualBody);
  ManagerSounds::PlayEffect(_hideSfx);
  PlayApart(_hideParticles);
  PopAway(this);  // while the smoke still grows
}

// ---- a piece over it

void ItemPlace::Touching(bool fits) {
  if (std::exchange(_touching, true)) return;
  _shine->SetActive(fits);
  ManagerSounds::PlayEffect("fx_page17");
  Utils::StopFloatingInAir(_visualBody);
  Tween::Scale(_visualBody, _startScale * 1.18f, 0.1f).SetFrom(_startScale);
}

void ItemPlace::TouchingOut() {
  _shine->SetActive(false);
  if (std::exchange(_touching, false)) Relax();
}

void ItemPlace::Relax(Callback<> onComplete) {
  Tween::KillTarget(_visualBody);
  Tween::Scale(_visualBody, _startScale, 0.1f).OnComplete(this, [this, onComplete] {
    onComplete();
    if (_isInAir) Utils::StartFloatingInTheAir(_visualBody);
  });
}

// ---- taking it

void ItemPlace::Take(const Ref<ItemDrag>& product) {
  product->state = ItemDrag::kOutOfPlay;
  product->colliderProduct->SetEnabled(false);
  colliderBox->SetEnabled(false);
  PlayOneOf(_takeSfxes);
  Resize(product);
  Sequence jump;
  jump.SetTarget(this);
  jump.Append(Tween::Jump(product, TakePoint(), {.power = 3, .duration = 1}));
  jump.InsertCallback(0.25f, product, &ItemDrag::OnPlaceEnter);
  jump.OnComplete(this, [this, product] {
    PlayApart(_takeParticles);
    product->transform->SetParent(transform);
    RecieveDrag(product);
    StartRoutine(Celebrate());
  });
}

void ItemPlace::Resize(const Ref<ItemDrag>& product) {
  if (_takenScale == 1) return;
  Tween::KillTarget(product);
  Tween::Scale(product, product->defaultScale * _takenScale, 0.4f);
}

void ItemPlace::RecieveDrag(const Ref<ItemDrag>&) { CallBack(this); }

Routine ItemPlace::Celebrate() {
  PlayOneOf(_takeCelebrationSfxes);
  co_await Seconds(0.5f);
  if (nameSfx.empty()) {
    lumo::MiniGameBase::PlayGoodJob();
  } else {
    ManagerSounds::PlayEffect(nameSfx);
  }
}

Routine ItemPlace::NameThenCelebrate() {
  if (!nameSfx.empty()) ManagerSounds::PlayEffect(nameSfx);
  co_await Seconds(0.5f);
  PlayOneOf(_takeCelebrationSfxes);
}

// ---- a slot

void ItemSlot::SetPicture(const Ref<Sprite>& sprite) {
  for (auto& renderer : {_outline, _finalShape}) ShowFitted(renderer, sprite, _pictureSize);
}

void ItemSlot::RecieveDrag(const Ref<ItemDrag>& product) {
  ItemPlace::RecieveDrag(product);
  product->Hide();
  _outline->SetActive(false);
  _filled->SetActive(true);
  PlayApart(_onDragRecievedParticles);
}

// ---- a box

void ItemBox::Spawn(Vec3 pos, bool inAir, Callback<> onComplete) {
  _isInAir = inAir;
  _shadow->SetActive(!inAir);
  if (inAir) return ItemPlace::Spawn(pos, inAir, std::move(onComplete));
  SpawnOnGround(pos, std::move(onComplete));
}

void ItemBox::SetColor(Color color) {
  for (auto& part : _renderers) part->color = color;
}

// It holds still, and stays wide open, while the piece jumps.
void ItemBox::Take(const Ref<ItemDrag>& product) {
  Utils::StopFloatingInAir(_visualBody, _visualBody->LocalPosition());
  ItemPlace::Take(product);
}

void ItemBox::RecieveDrag(const Ref<ItemDrag>& product) {
  ItemPlace::RecieveDrag(product);
  Relax({this, [this, product] { product->transform->SetParent(_visualBody); }});
}

}  // namespace lumo::BalloonAdventure
