#include "educational/letters/tracing/dialog.h"

#include "educational/letters/tracing/audio_sources.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(BlackArea)
REGISTER_TYPE(Dialog)

void BlackArea::Show() {
  Ref<SpriteRenderer> veil = Get<SpriteRenderer>();
  SetActive(true);
  veil->SetAlpha(0);
  Tween::Fade(veil, 0.55f, 0.25f);
}

void Dialog::Show() {
  if (std::exchange(visible, true)) return;
  blackArea->Show();
  Tween::KillTarget(panel);
  panel->SetActive(true);
  Tween::Scale(panel, 1, 0.3f).SetFrom(0.0f).SetEase(Ease::OutBack);
}

void Dialog::Hide() {
  if (!std::exchange(visible, false)) return;
  AudioSources::PlayButtonClickSFX();
  blackArea->Hide();
  Tween::KillTarget(panel);
  Tween::Scale(panel, 0, 0.2f).OnComplete(this, [this] {
    panel->SetActive(false);
    onHidden();
  });
}

}  // namespace lumo::Educational::Letters::Tracing
