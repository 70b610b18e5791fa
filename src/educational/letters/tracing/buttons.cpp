#include "educational/letters/tracing/buttons.h"

#include "educational/framework/sounds.h"
#include "framework/ui/buttons/button_physics.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(Booster)
REGISTER_TYPE(Pencil)
REGISTER_TYPE(TracingButtons)

void Booster::SetValue(int helps) {
  value = helps;
  number->text = std::to_string(value);
}

void Pencil::SetSelected(bool selected) {
  Tween::KillTarget(picture->transform);
  Tween::Scale(picture->transform, selected ? 1.25f : 1, 0.25f).SetEase(Ease::OutBack);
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
  pencils->SetActive(!isTraced);
}

void TracingButtons::SpeechClickEvent() {
  if (IsRunning()) IResumable->Spell();
}

void TracingButtons::ResetShapeClickEvent() {
  if (IsRunning()) IResumable->ResetShape();
}

void TracingButtons::PencilClickEvent(const Ref<Pencil>& pencil) {
  if (renewHelpBoosterDialog->visible) return;
  Sounds::Play("fx_click4");
  for (auto& each : pencils->GetAllInChildren<Pencil>(true)) each->SetSelected(each == pencil);
  _tracer->SetBrushColor(pencil->color);
}

void TracingButtons::HelpUserBoosterClick() {
  if (!IsRunning() || !_tracer->HasStrokesLeft()) return;
  if (booster->GetValue() > 0) {
    booster->DecreaseValue();
    return _tracer->HelpUser();
  }
  Sounds::Play(kLockedSound);
  _tracer->Pause();
  renewHelpBoosterDialog->Show();
}

void TracingButtons::RenewHelpBooster() {
  if (!renewHelpBoosterDialog->visible) return;
  _tracer->Resume();
  renewHelpBoosterDialog->Hide();
}

}  // namespace lumo::Educational::Letters::Tracing
