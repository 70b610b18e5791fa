/*
 * Compares a remote boolean with targetValue on enabling and after each finished load, then raises
 * one of two events. Without a finished load or a value, neither is raised.
 */
#include "framework/unused/remote_listener.h"

namespace lumo {

REGISTER_TYPE(RemoteListener)

void RemoteListener::OnEnable() {
  RemoteConfigManager::OnLoadFinishedEvent.Add(this, &RemoteListener::Evaluate);
  Evaluate();
}

void RemoteListener::Evaluate() {
  bool value = false;
  if (!RemoteConfigManager::IsLoadFinished() || !RemoteConfigManager::TryGetBool(remoteID, value)) return;
  (value == targetValue ? OnValueEquals : OnValueNotEquals).Raise();
}

}  // namespace lumo
