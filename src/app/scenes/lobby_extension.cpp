#include "app/scenes/lobby_extension.h"

namespace lumo {

Ref<LobbyExtension> LobbyExtension::ChooseActive(const std::vector<Ref<LobbyExtension>>& extensions,
                                                 const Ref<ApplicationConfigProvider>& provider) {
  for (auto& extension : extensions) extension->SetEnabled(false);
  for (auto& extension : extensions) {
    if (extension->ApplicationConfig() != provider->CurrentConfig()) continue;
    extension->SetEnabled(true);
    return extension;
  }
  return nullptr;
}

}  // namespace lumo
