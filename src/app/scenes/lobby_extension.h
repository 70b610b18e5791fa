#pragma once

#include "framework/core/application_config.h"

namespace lumo {

// A lobby's buttons for one edition of the app. Each lobby holds one set per edition and uses the one that fits.
class LobbyExtension : public Component {
  FIELDS(Component, _applicationConfig)
  virtual void DisableButtons() = 0;
  virtual void UpdateButtonState() {}
  virtual void EnableGeorgianState() = 0;

  const Ref<lumo::ApplicationConfig>& ApplicationConfig() const { return _applicationConfig; }

  // Switches all off but the first one made for the running edition, and returns that; none when there is none.
  static Ref<LobbyExtension> ChooseActive(const std::vector<Ref<LobbyExtension>>& extensions,
                                          const Ref<ApplicationConfigProvider>& provider);

 private:
  Ref<lumo::ApplicationConfig> _applicationConfig;
};

}  // namespace lumo
