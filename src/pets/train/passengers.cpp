#include "pets/train/passengers.h"

#include "framework/ui/audio/speech.h"
#include "pets/yard/pets_analytics.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/refuse.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Pets {

REGISTER_TYPE(WishBubble_Parallax)
REGISTER_TYPE(RollingStock)
REGISTER_TYPE(Item_Wagon)
REGISTER_TYPE(Item_Pet_Parallax)
REGISTER_TYPE(Item_Parallax)

static constexpr Vec3 kWaitingScale{0.3f, 0.3f, 0.3f}, kSeatedScale{0.4f, 0.4f, 0.4f};

void WishBubble_Parallax::SetBubbleContent(const Content& wished) {
  const Ref<Sprite>& silhouette = wished.ContentSilhouetteSprite;
  ISS_Sizer->SetSprite(silhouette ? silhouette : wished.ContentSprite);
  ISS_Sizer->SetColor(silhouette ? silhouetteColor : Color::White);
}

void WishBubble_Parallax::SetupBubble() {
  Play("fx_cartoonjump1");
  PopUp(this, 0.6f, Ease::OutQuad).OnComplete(this, [this] { StartFloating(GO_bubble); });
}

void WishBubble_Parallax::DisableBubble() {
  PopAway(this, 0.5f).OnComplete(this, [this] { StopFloating(GO_bubble); });
}

void RollingStock::FloatContent() {
  for (auto& part : Utils::GetMergedArray({TR_movingContent}, _wheels)) {
    Tween::KillTarget(part);
    Tween::MoveLocalY(part, -_floatY, 0.7f).OnComplete(this, [part, floatY = _floatY] {
      Tween::MoveLocalY(part, floatY, 0.7f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
    });
  }
  for (auto& wheel : _wheels)
    Tween::Rotate(wheel, {0, 0, -360}, 0.5f, TurnMode::Add).SetEase(Ease::Linear).SetLoops(-1);
}

void RollingStock::KillContentAnimation() {
  for (auto& part : Utils::GetMergedArray({TR_movingContent}, _wheels)) {
    Tween::KillTarget(part);
    Tween::MoveLocalY(part, 0, 0.7f);
  }
  for (auto& wheel : _wheels) Tween::Rotate(wheel, Vec3(), 0.5f);
}

void Item_Wagon::SetContent(const Ref<PetProfile>& pet) {
  if (!owner) {
    owner = pet;
    _SR_wagonRenderer->color = pet->petColor;
  }
  _SR_wagonPattern->color = pet->petColorPattern;
  _SR_wagonPattern->SetActive(pet->HasPattern);
}

void Item_Wagon::TouchingState(bool touched) {
  Tween::KillTarget(transform);
  Tween::Scale(this, _defScale * (touched ? 1.2f : 1), 0.1f);
  if (!SR_Glow) return;
  SR_Glow->SetActive(touched);
  if (touched) Play("fx_pop1");
}

void Item_Draggable_parallax::OnInteractMove(Vec2 point) {
  PetsDraggable::OnInteractMove(point);
  Highlight(Target());
}

void Item_Draggable_parallax::Highlight(const Ref<Item_Wagon>& target) {
  if (target == _touched) return;
  if (_touched) _touched->TouchingState(false);
  _touched = target;
  if (_touched) _touched->TouchingState(true);
}

void Item_Draggable_parallax::CheckCollision() {
  Ref<Item_Wagon> target = Target();
  Highlight(nullptr);
  if (target) return DropOn(target);
  StartRoutine(Return(false, nullptr));
}

void Item_Draggable_parallax::Mistake(const Ref<Renderer>& picture) {
  Speech::NoteMistake();
  Play("fx_tx_try_again");
  MiniGame_PetsAnalytics::IncreaseMistakes();
  StartRoutine(Return(true, picture));
}

Routine Item_Draggable_parallax::Return(bool shakes, Ref<Renderer> picture) {
  _state = State::RETURNING;
  if (shakes) co_await Refuse(this, {picture});
  co_await JumpHome();
  _state = State::IDLE;
  ArrivedHome();
}

void Item_Draggable_parallax::Praise(float delay) {
  Speech::ForgetMistakes();  // the same praise may still be waiting, and isn't asked for twice
  static const std::array<const char*, 4> praise{"fx_tx_nice", "fx_tx_smart", "fx_tx_good_job", "fx_tx_great"};
  Play(Utils::GetRandomElement(praise), 1, delay);
}

void Item_Pet_Parallax::WaitAt(const Ref<Transform>& place) {
  _state = State::Waiting;
  transform->SetParent(place, false);
  transform->SetLocalScale(_defScale = kWaitingScale);
}

void Item_Pet_Parallax::DropOn(const Ref<Item_Wagon>& target) {
  if (target->owner != figure->profile) return Mistake(nullptr);
  SitIn(target, true);
  Praise(1.5f);
}

void Item_Pet_Parallax::SitIn(const Ref<Item_Wagon>& target, bool anim) {
  _state = State::SNAPPED;
  seat = target;
  seat->Get<Collider>()->SetEnabled(false);  // nobody else fits in
  Tween::KillTarget(transform);
  transform->SetParent(seat->TR_petHolder, anim);
  _defScale = kSeatedScale;
  if (!anim) {
    transform->SetLocalScale(_defScale);
    return ArrivedHome();
  }
  seat->IPS_particle->Play();
  Tween::Scale(this, _defScale, 0.5f);
  Tween::JumpLocal(this, Vec3(), {.power = 1, .duration = 0.5f}).SetEase(Ease::Linear).OnComplete(this, [this] {
    Lower();
    ArrivedHome();
    Play("fx_cartoonslip");
    OnSnapped.Raise();
  });
}

void Item_Pet_Parallax::OnPointerClick(PointerEvent&) {
  const bool isOnlyTapped = _state == State::DRAGGING && deltaSum.Length() < 0.3f;  // the same touch has picked it up
  if ((isOnlyTapped || _state == State::SNAPPED) && !isEating) figure->PlayHappy(0.5f);
}

void Item_Parallax::SetContent(const Content& newContent, const Ref<Item_Pet_Parallax>& meantFor) {
  content = newContent;
  pet = meantFor;
  _state = State::Waiting;
}

void Item_Parallax::PickedUp() {
  StopFloating(ISS_sizer->transform);
  Play(content.called);
}

void Item_Parallax::Spawn() {
  Play("fx_page11");
  transform->SetLocalPosition(Vec3());
  SetActive(true);
  ISS_sizer->SetSprite(content.ContentSprite);
  _defScale = Vec3{1, 1, 1} * (content.type == SlotType::Food ? 0.86f : 1);
  Tween::Scale(this, _defScale, 0.3f).SetFrom(0.0f).SetEase(Ease::OutBounce);
  ArrivedHome();
}

Ref<Item_Wagon> Item_Parallax::Target() const {
  constexpr float rim = 1.3f;  // a hat that is put on a head has its middle above it
  Ref<Item_Pet_Parallax> below = NearestBelow<Item_Pet_Parallax>();
  if (!below) below = NearestBelow<Item_Pet_Parallax>(rim);
  return below ? below->seat : nullptr;
}

void Item_Parallax::DropOn(const Ref<Item_Wagon>& target) {
  if (target != pet->seat || !_canTake) {
    auto sitting = target->GetInChildren<Item_Pet_Parallax>();
    if (!sitting->isEating) sitting->figure->PlaySad();
    return Mistake(ISS_sizer->SR_Sprite);
  }
  _state = State::SNAPPED;
  _canTake = false;
  Play("fx_cartoonslip");
  target->IPS_particle->Play();
  target->WB_P_WishBubble->DisableBubble();
  pet->StartRoutine(content.type == SlotType::Food ? BeEaten() : BeWorn());  // this one hides meanwhile
  Praise(1);
}

Routine Item_Parallax::BeWorn() {
  pet->figure->Wear(content.type, content.contentID);
  SetActive(false);
  Lower();
  co_await Seconds(0.6f);
  OnSnapped.Raise();
}

Routine Item_Parallax::BeEaten() {
  pet->isEating = true;
  Tween::KillTarget(transform);
  Tween::Scale(this, _defScale / 5, 0.5f).SetEase(Ease::InSine);
  co_await Hop(this, pet->figure->Mouth(), 3.4f, 0.5f);
  SetActive(false);
  Play("fx_page17", 0.5f);
  Play("fx_eat1");
  co_await pet->figure->WaitBeforeAnim("Eating");
  pet->isEating = false;
  ManagerSounds::StopSound("fx_eat1");
  OnSnapped.Raise();
}

}  // namespace lumo::Pets
