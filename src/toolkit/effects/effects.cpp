#include "toolkit/effects/effects.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(ParticleElement)
REGISTER_TYPE(ParticlePool)
REGISTER_TYPE(SpriteEffectHue)
REGISTER_TYPE(GraphicColorDimmer)
REGISTER_TYPE(ItemBeat)
REGISTER_TYPE(ItemSwing)
REGISTER_TYPE(AnimationCurveObject)
REGISTER_TYPE(AnimationEventTrigger)
REGISTER_TYPE(AnimatorSounds)
REGISTER_TYPE(AnimTrigger)
REGISTER_TYPE(AnimatorEvents)

Tween PopUp(const Mover& thing, float seconds, Ease ease) {
  constexpr float tiny = 0.01f;
  Tween::KillId(thing.transform, true);  // it may still be leaving, or growing
  const Vec3 size = thing.transform->LocalScale();
  thing.transform->SetActive(true);
  return Tween::Scale(thing, size.x == 0 ? Vec3{1, 1, 1} : size, seconds)
      .SetId(thing.transform)
      .SetFrom(tiny)
      .SetEase(ease);
}

Tween PopAway(const Mover& thing, float seconds) {
  const Ref<Transform> leaving = thing.transform;
  Tween::KillId(leaving, true);  // if it still grows, it has its own size only then
  return Tween::Scale(thing, 0.0f, seconds)
      .SetId(leaving)
      .OnEndedOrKilled(&*leaving, [leaving, size = leaving->LocalScale()] {
        leaving->SetLocalScale(size);
        leaving->SetActive(false);  // a button that was pressed a moment ago then puts itself right
      });
}

// The first puff's end is the second's, too.
void ParticleElement::Play() {
  const bool isAgain = object->IsActive();
  SetActive(true);
  if (isAgain) {  // what still flies is joined by the next
    for (auto& each : GetAllInChildren<ParticleSystem>()) {
      each->StopEmitting();
      each->Play();
    }
  }
  if (anim) anim->SetTrigger("Boom");
  StartRoutine(HideLater());
}

Routine ParticleElement::HideLater() {
  co_await Seconds(time);
  Stop();
}

void ParticleElement::Stop() {
  StopRoutines();
  SetActive(false);
}

Ref<ItemParticleSystem> ParticlePool::Make() {
  Ref<SceneObject> made = CopyAt(ParticleEffect, Vec3(), transform);
  _arrayParticlePool.push_back(made->Get<ItemParticleSystem>());
  made->SetActive(false);
  return _arrayParticlePool.back();
}

void ParticlePool::PrefillParticles() {
  for (int i = 0; i < prefillCount; ++i) Make();
}

Ref<ItemParticleSystem> ParticlePool::GetParticle() {
  _currentTimer = decrementOnIdleTime;
  for (auto& particle : _arrayParticlePool)
    if (!particle->object->IsActive()) return particle;
  return Make();
}

void ParticlePool::OnUpdate() {
  if (_currentTimer <= 0) return;
  _currentTimer -= Time::Delta();
  if (_currentTimer > 0 || _arrayParticlePool.empty()) return;
  Destroy(Ref<SceneObject>(_arrayParticlePool.back()->object));
  _arrayParticlePool.pop_back();
  _currentTimer = decrementOnIdleTime;
}

void SpriteEffectHue::SetColorState(ColorState colorState) {
  for (auto& renderer : arraySR)
    if (renderer) renderer->material = colorState == ColorState::HUE ? colorHue : colorDefault;
}

void GraphicColorDimmer::DimeColor() {
  for (auto& element : _graphicsToDimList) element.Graphic->color = element.DimmedColor;
}

void GraphicColorDimmer::RestoreColor() {
  for (auto& element : _graphicsToDimList) element.Graphic->color = element.OriginalColor;
}

void GraphicColorDimmer::DimeToColor(Color color) {
  for (auto& element : _graphicsToDimList) element.Graphic->color = color;
}

void ItemBeat::OnEnable() { Tween::Scale(this, 1.1f, 0.3f).SetLoops(-1, LoopType::Yoyo); }

void ItemBeat::OnDisable() {
  Tween::KillTarget(transform);
  transform->SetLocalScale(1);
}

void ItemSwing::OnUpdate() {
  if (!active) return;
  float offset = std::sin(_time) * power;
  _time += Time::Delta() * speed;
  SetPosition(Vec3(_defaultPosition + (horizontal ? Vec2{offset, 0} : Vec2{0, offset})));
}

void AnimationEventTrigger::InvokeEvent(int eventIndex) {
  if (eventIndex < 0 || eventIndex >= static_cast<int>(_eventsList.size()))
    return Log::Error("Event index out of range");
  _eventsList[static_cast<size_t>(eventIndex)].Raise();
}

void AnimatorSounds::Trigger_Animation_PlayEffect(std::string soundName) { ManagerSounds::PlayEffect(soundName); }

}  // namespace lumo
