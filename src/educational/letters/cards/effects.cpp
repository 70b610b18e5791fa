#include "educational/letters/cards/effects.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(FadeEffect)
REGISTER_TYPE(ParticleItem)
REGISTER_TYPE(ParticlesController)

void FadeEffect::InitColor() {
  if (Ref<Label> text = GetInChildren<Label>(true)) {
    _color = text->color;
  } else if (Ref<Renderer> picture = GetInChildren<Renderer>(true)) {
    _color = picture->color;
  }
}

void FadeEffect::SetColor(Color color) {
  _color = color;
  FadeToNoAnim(color.a);
}

// Each as faint as it is by now.
std::vector<Ref<Renderer>> FadeEffect::InItsColor() {
  std::vector<Ref<Renderer>> all = GetAllInChildren<Renderer>(true);
  for (auto& renderer : all) {
    Tween::KillTarget(renderer);
    if (_color) renderer->color = _color->WithAlpha(renderer->color.a);
  }
  return all;
}

void FadeEffect::FadeTo(float alpha) {
  for (auto& renderer : InItsColor()) Tween::Fade(renderer, alpha, time);
}

void FadeEffect::FadeToNoAnim(float alpha) {
  for (auto& renderer : InItsColor()) renderer->SetAlpha(alpha);
}

void FadeEffect::SetLayer(int order) {
  if (Ref<SortingGroup> group = Get<SortingGroup>()) {
    group->order = order;
  } else {
    for (auto& renderer : GetAllInChildren<Renderer>(true)) renderer->order = order;
  }
}

void ParticleItem::Play(Vec2 position, float scale, const std::string& symbol) {
  SetPosition(position);
  transform->SetLocalScale(scale);
  SetActive(true);
  _system->Play();
  StartRoutine(RecycleWhenOver());
  if (!_text) return;
  _text->text = symbol;
  Tween::MoveLocalY(_text, 3, 0.8f).SetFrom(0.0f);
  Tween::Fade(_text, 0, 0.8f).SetFrom(1.0f).SetEase(Ease::InCubic);
}

Routine ParticleItem::RecycleWhenOver() {
  co_await Seconds(0.9f);
  co_await Until([this] { return !_system->IsPlaying(); });
  SetActive(false);
}

void ParticlesController::ShowParticle(Vec2 position, const std::string& particleID, float scale,
                                       const std::string& symbol) {
  for (auto& item : _instance->_arrayParticles)
    if (item->ParticleID == particleID && item->IsReady()) return item->Play(position, scale, symbol);
}

void ParticlesController::ShowSpriteParticle(Vec2 position, float scale) {
  ManagerSounds::PlayEffect("fx_smoke1");
  ShowParticle(position, "smoke", scale);
}

static Tween Fade(const Ref<Component>& screen, float alpha) {
  constexpr float kSeconds = 0.2f;
  const Ref<CanvasGroup> all = screen->Get<CanvasGroup>();
  Tween::KillTarget(all);
  return Tween::Fade(all, alpha, kSeconds);
}

void FadeIn(const Ref<Component>& screen) {
  screen->SetActive(true);
  Fade(screen, 1).SetFrom(0.0f);
}

void FadeOut(const Ref<Component>& screen) {
  Fade(screen, 0).OnComplete(&*screen, [screen] { screen->SetActive(false); });
}

}  // namespace lumo::Educational::Letters
