/*
 * Lets a group of puppets dance while notes arrive, and ends the dance after 1.5 seconds of
 * silence. Hear counts the notes and restarts the silence that OnUpdate measures; eight notes or
 * more earn a Cheer, fewer only a Rest.
 */
#include "modules/instruments/listeners.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Instruments {

REGISTER_TYPE(Listeners)

void Listeners::Hear() {
  _silence = 0;
  if (_notes++ > 0) return;
  for (auto& dancer : _dancers) dancer->Loop("dance");
}

void Listeners::OnUpdate() {
  constexpr float pause = 1.5f;
  constexpr int notesOfASong = 8;
  ScreenFitter::OnUpdate();
  if (_notes == 0) return;
  _silence += Time::Delta();
  if (_silence < pause) return;
  if (_notes >= notesOfASong) return Cheer();
  _notes = 0;
  for (auto& dancer : _dancers) dancer->Rest();
}

void Listeners::Cheer() {
  _notes = 0;
  for (auto& dancer : _dancers) dancer->Play("happy");
  applause->Play();
  ManagerSounds::PlayEffect("cheer_1", 0, 0, false, {}, 0.5f);
}

void Listeners::OnWake() {
  _dancers = GetAllInChildren<Puppet>();
  _edge = transform->LocalPosition();
}

void Listeners::Fit() {
  constexpr float upToTheHead = 4.7f, sky = 0.5f, smallest = 0.5f, largest = 1.25f, besideTheInstrument = 1.6f;
  if (!standsBehind || !Camera::Main()) return;
  const float instrument = transform->Parent()->WorldScale().y;
  // Measures from the remembered place, as an earlier Fit may have lowered the group already.
  transform->SetLocalPosition(_edge);
  const float room = Camera::Main()->View().Max().y - sky - Position().y;
  // The limits must not cross, so the instrument's scale has to be at least 0.5 / 1.6 = 0.3125.
  const float scale = std::clamp(room / upToTheHead, smallest, std::min(largest, besideTheInstrument * instrument));
  transform->SetLocalScale(scale / instrument);
  // With 1.85 of room the scale stays at 0.5, and 2.35 - 1.85 = 0.5 is hidden.
  const float hidden = std::max(upToTheHead * scale - room, 0.0f);  // on a long phone only the heads look over it
  SetPosition(Position() - Vec3{0, hidden, 0});
}

}  // namespace lumo::Instruments
