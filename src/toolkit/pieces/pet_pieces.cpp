#include "toolkit/pieces/pet_pieces.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(ManagerDirt)
REGISTER_TYPE(AnimationEventHelper)

static constexpr float kClean = 0.1f;  // what is fainter than this counts as gone

void ManagerDirt::Init() {
  _index = 0;
  _alpha = 1;
}

void ManagerDirt::SetDirt(float time) {
  if (_index >= Count()) return;
  _alpha = 1;
  Ref<SpriteRenderer> next = ID_arrayDirt[static_cast<size_t>(_index)];
  Tween::KillTarget(next);
  Tween::Fade(next, 1, time).SetEase(Ease::Linear).OnComplete(this, [this] { ++_index; });
}

void ManagerDirt::UnsetDirt(float alpha, float time) {
  _alpha = alpha;
  for (int i = 0; i < _index; ++i) {
    Tween::Fade(ID_arrayDirt[static_cast<size_t>(i)], alpha, time).OnComplete(this, [this, alpha] {
      if (alpha <= kClean) _index = 0;
    });
  }
}

void ManagerDirt::SetDirtAll() {
  for (auto& dirt : ID_arrayDirt) Utils::SetAlpha(dirt, 1);
  if (Count() > 0) _index = Count();
}

void ManagerDirt::Check() {
  if (_index == Count()) OnDirtyAction(true);
}

void ManagerDirt::SetDirtParent() {
  for (auto& dirt : ID_arrayDirt) {
    dirt->transform->SetParent(transform);
    dirt->transform->SetLocalPosition(Vec3());
    dirt->SetActive(false);
    Tween::KillTarget(dirt->transform);
  }
}

void ManagerDirt::SetDirtNewScene(int index, float alpha) {
  int covered = std::clamp(index, 0, Count());  // it may have been saved with more layers than there are now
  _index = covered;
  if (alpha <= kClean && (covered == 0 || covered == Count())) {
    _index = 0;
    covered = Count();
    OnDirtyAction(false);
  }
  _alpha = alpha;
  for (int i = 0; i < covered; ++i) Tween::Fade(ID_arrayDirt[static_cast<size_t>(i)], alpha, 0.01f);
}

void AnimationEventHelper::MouseEnterFrame() { ManagerSounds::PlayEffect("fx_mouse1"); }
void AnimationEventHelper::mouseExitFrame() { ManagerSounds::PlayEffect("fx_mouse_2"); }
void AnimationEventHelper::BallTouch() {
  ManagerSounds::PlayEffect(Utils::GetRandomElement(_arrayPiu), 0, 0, false, {}, 0.5f);
}

}  // namespace lumo
