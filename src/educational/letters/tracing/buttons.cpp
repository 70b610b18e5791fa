#include "educational/letters/tracing/buttons.h"

#include "educational/letters/tracing/audio_sources.h"
#include "framework/ui/buttons/button_physics.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(Booster)
REGISTER_TYPE(Pencil)
REGISTER_TYPE(TracingButtons)

void Booster::SetValue(int helps) {
  value = helps;
  if (number) number->text = std::to_string(value);
}

void TracingButtons::Serve(ITracingExtension& game, const Ref<Tracer>& tracer) {
  IResumable = &game;
  _tracer = tracer;
  renewHelpBoosterDialog->onHidden.Add(this, [this] { booster->ResetValue(); });
  for (Ref<Pencil> pencil : pencils->GetAllInChildren<Pencil>(true))
    pencil->Get<ButtonPhysics>()->onClick.Add(this, [this, pencil] { PencilClickEvent(pencil); });
}

void TracingButtons::OnUpdate() {
  const bool isTraced = browses && IsRunning() && _tracer->shape && _tracer->shape->completed;
  browseButtons->SetActive(isTraced);
  // They come back with the next shape: a second tap on the arrow would pick the one that lies there.
  if (IsRunning()) pencils->SetActive(!isTraced);
}

void TracingButtons::NextClickEvent() {
  if (IResumable) IResumable->Trigger_ButtonClick_NextShape(true);
}

void TracingButtons::PreviousClickEvent() {
  if (IResumable) IResumable->Trigger_ButtonClickPreviousShape(true);
}

void TracingButtons::SpeechClickEvent() {
  if (IsRunning()) IResumable->Spell();
}

void TracingButtons::ResetShapeClickEvent() {
  if (IsRunning()) IResumable->ResetShape();
}

void TracingButtons::PencilClickEvent(const Ref<Pencil>& pencil) {
  if (renewHelpBoosterDialog->visible) return;
  AudioSources::PlayButtonClickSFX();
  for (auto& each : pencils->GetAllInChildren<Pencil>(true)) each->DisableSelection();
  pencil->EnableSelection();
  _tracer->SetBrushColor(pencil->color);
}

void TracingButtons::HelpUserBoosterClick() {
  if (!IsRunning() || !_tracer->HasStrokesLeft()) return;
  if (booster->GetValue() > 0) {
    booster->DecreaseValue();
    return _tracer->HelpUser();
  }
  AudioSources::PlayLockedSFX();
  ShowRenewHelpBoosterDialog();
}

void TracingButtons::ShowRenewHelpBoosterDialog() {
  _tracer->Pause();
  renewHelpBoosterDialog->Show();
}

void TracingButtons::RenewHelpBooster() {
  if (!renewHelpBoosterDialog->visible) return;
  _tracer->Resume();
  renewHelpBoosterDialog->Hide();
}

}  // namespace lumo::Educational::Letters::Tracing
