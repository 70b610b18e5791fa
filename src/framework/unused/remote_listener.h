#pragma once

#include "framework/core/remote/remote_config_manager.h"

namespace lumo {

// Tells its object whether a remote switch is as it should be.
class RemoteListener : public Component {
  FIELDS(Component, remoteID, targetValue, OnValueEquals, OnValueNotEquals)
  std::string remoteID;
  bool targetValue = false;
  Event<> OnValueEquals, OnValueNotEquals;

  void OnEnable() override;
  void OnDisable() override { RemoteConfigManager::OnLoadFinishedEvent.Remove(this, &RemoteListener::Evaluate); }

 private:
  void Evaluate();
};

}  // namespace lumo
