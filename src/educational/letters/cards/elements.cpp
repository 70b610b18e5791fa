#include "educational/letters/cards/elements.h"

#include "educational/framework/sounds.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(ElementSlot)
REGISTER_TYPE(ElementDrag)
REGISTER_TYPE(InteractableElement)
REGISTER_TYPE(HelpSystem)

void ElementSlot::CompleteSystem() {
  IsCompleted = true;
  Complete();
  if (Ref<CircleCollider> circle = Get<CircleCollider>()) circle->SetEnabled(false);
}

void ElementDrag::OnUpdate() {
  if (IsCompleted) return;
  Ref<Camera> camera = Camera::Main();
  if (_isHeld) {
    const Touch& finger = _finger.Carry();
    return Follow(finger, camera->ScreenToWorld(finger.position));
  }
  for (const Touch& touch : Input::Touches()) {
    const Vec2 point = camera->ScreenToWorld(touch.position);
    if (touch.phase == TouchPhase::Began && !Input::IsOverUi(touch.fingerId) && IsTopmostAt(point))
      return PickUp(touch.fingerId, point);
  }
}

void ElementDrag::Follow(const Touch& finger, Vec2 point) {
  SetPosition(Position() + (point - std::exchange(_previousMousePos, point)));
  if (!IsOver(finger)) return;
  _isHeld = false;
  Settle(1);
  CheckConditions();
}

bool ElementDrag::IsTopmostAt(Vec2 point) const {
  for (auto& collider : Query::AllAt(point))
    if (auto element = collider->Get<ElementDrag>(); element && !element->IsCompleted)
      return collider == _colliderTouch;
  return false;
}

bool ElementDrag::LayAt(Vec2 point) const { return _colliderTouch->Contains(point + Vec2(Position() - Home)); }

void ElementDrag::PickUp(int finger, Vec2 point) {
  _finger.Take(finger);
  _isHeld = true;
  _previousMousePos = point;
  fade->SetLayer(++ZIndex);
  if (!Line.empty()) ManagerSounds::PlayEffect(Line);
  OnSelected(this);
  Settle(1.15f);
}

void ElementDrag::Settle(float scale) {
  Tween::KillTarget(transform);
  transform->SetLocalScale(1);
  transform->SetAngle(0);
  Tween::Scale(this, scale, 0.1f);
}

Ref<ElementSlot> ElementDrag::SlotBelow() const {
  Ref<ElementSlot> nearest;
  for (auto& collider : Query::InRect(_colliderHit->WorldBounds())) {
    Ref<ElementSlot> slot = collider->Get<ElementSlot>();
    if (!slot || slot->IsCompleted || slot->ObjectID != ObjectID) continue;
    if (!nearest || Distance(slot->Position(), Position()) < Distance(nearest->Position(), Position())) nearest = slot;
  }
  return nearest;
}

bool ElementDrag::IsOverSlot() const {
  auto isSlot = [](auto& collider) { return static_cast<bool>(collider->template Get<ElementSlot>()); };
  return std::ranges::any_of(Query::InRect(_colliderHit->WorldBounds()), isSlot);
}

void ElementDrag::CheckConditions() {
  Ref<ElementSlot> slot = SlotBelow();
  if (!slot) {
    if (IsOverSlot()) ManagerSounds::PlayEffect("fx_wrong7");
    Tween::Move(this, Home, 0.5f);
    return OnMissed(this);
  }
  IsCompleted = true;
  _colliderHit->SetEnabled(false);
  _colliderTouch->SetEnabled(false);
  fade->SetLayer(4);
  slot->CompleteSystem();
  Tween::Move(this, slot->Position(), 0.3f);
  OnLanded(this);
}

void InteractableElement::Show(const CardPicture& picture) {
  _line = picture.line;
  _sound = picture.sound;
  _button->onClick.Set(this, &InteractableElement::Interact);
  if (_text) _text->text = picture.word;
  if (_picture) ShowThings(picture);
}

// Rows of equal pictures, filling one square on the mat and no more.
void InteractableElement::ShowThings(const CardPicture& picture) {
  constexpr float kShareOfMat = 0.84f, kShareOfCell = 0.93f;
  const float side = kShareOfMat * transform->Find("Mat")->Get<SpriteRenderer>()->size.x;
  const int columns = static_cast<int>(std::ceil(std::sqrt(picture.count)));
  const float cell = side / static_cast<float>(columns);
  _picture->sprite = Assets::Find<Sprite>(picture.sprite);
  const Vec2 size = _picture->sprite->Size();
  _picture->transform->SetLocalScale(kShareOfCell * cell / std::max(size.x, size.y));
  for (int i = 0; i < picture.count; ++i) {
    Ref<SpriteRenderer> thing = i == 0 ? _picture : Copy(_picture, _picture->transform->Parent());
    _things.push_back(thing);
    thing->transform->SetLocalPosition(picture.PlaceOf(i, columns) * cell);
  }
}

void InteractableElement::Interact() {
  constexpr float afterItsName = 0.7f;
  if (!Enabled()) return;
  SayName();
  if (!_sound.empty()) ManagerSounds::PlayEffect(_sound, 0, afterItsName);
}

void InteractableElement::SayName() {
  if (!Enabled()) return;
  OnInteracted();
  ManagerSounds::PlayEffect(_line);
  Tween::KillTarget(_button->transform, true);
  Tween::JumpLocal(_button, {}, {.power = 0.5f, .duration = 0.4f});
}

Routine InteractableElement::CountAloud() {
  constexpr float kHop = 0.5f, kHeight = 0.7f;
  for (size_t i = 0; i < _things.size(); ++i) {
    const Ref<Transform> thing = _things[i]->transform;
    Tween::JumpLocal(thing, thing->LocalPosition(), {.power = kHeight, .duration = kHop});
    co_await Sounds::Say(SymbolLine(std::to_string(i + 1)));
  }
}

void InteractableElement::SetDimmed(bool dimmed) {
  _fade->FadeTo(dimmed ? kDimmed : 1);
  _button->SetButtonEnabled(!dimmed);
  if (!dimmed) ParticlesController::ShowParticle(Position(), "ConfettiExp", 0.7f);
}

void HelpSystem::InitHelper() {
  StopHelp();
  timeIndex = 0;
}

void HelpSystem::OnUpdate() {
  if (!_locked && timeForHelp > 0 && (timeForHelp -= Time::Delta()) <= 0) CallBackHelpNeeded();
  if (TR_Object) LetChildTakeOver();
}

// A child reaches for where the piece lay, while the hand has it elsewhere.
void HelpSystem::LetChildTakeOver() {
  for (const Touch& touch : Input::Touches()) {
    const Vec2 point = Camera::Main()->ScreenToWorld(touch.position);
    if (touch.phase != TouchPhase::Began || Input::IsOverUi(touch.fingerId) || !TR_Object->LayAt(point)) continue;
    TR_Object->SetPosition(TR_Object->Home);
    return TR_Object->PickUp(touch.fingerId, point);
  }
}

void HelpSystem::StartHelp(const Ref<ElementDrag>& element, Vec3 to) {
  if (_locked) return;
  StopHelp();
  TR_Object = element;
  timeIndex = std::min(timeIndex + 1, times.size() - 1);
  StartRoutine(Demonstrate(to));
}

Routine HelpSystem::Demonstrate(Vec3 to) {
  for (Vec3 from = TR_Object->Home;;) {
    TR_Hand->SetPosition(from);
    TR_Hand->SetActive(true);
    co_await Seconds(0.45f);
    Tween::Move(TR_Hand, to, 1.5f);
    Tween::Move(TR_Object, to, 1.5f);
    co_await Seconds(1.95f);
    TR_Hand->SetActive(false);
    Tween::Move(TR_Object, from, 0.2f);
    co_await Seconds(0.85f);
  }
}

// A hand that is on its way goes: nobody could stop it any more.
void HelpSystem::Lock() {
  if (TR_Object) StopHelp();
  _locked = true;
}

void HelpSystem::StopHelp(Ref<ElementDrag> takenByChild) {
  if (_locked) return;
  StopRoutines();
  Tween::KillTarget(TR_Hand);
  TR_Hand->SetActive(false);
  timeForHelp = -1;
  Ref<ElementDrag> shown = std::exchange(TR_Object, nullptr);
  if (!shown || shown == takenByChild) return;
  Tween::KillTarget(shown->transform);
  Tween::Move(shown, shown->Home, 0.1f);
}

}  // namespace lumo::Educational::Letters
