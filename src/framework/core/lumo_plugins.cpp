#include "framework/core/lumo_plugins.h"

namespace lumo {

REGISTER_TYPE(LumoPlugins)

void LumoPlugins::OnAppPause(bool paused) {
  if (!_IsBrowserOpen) return;
  if (paused) return BrowserLoadedEvent.Raise();
  _IsBrowserOpen = false;
  BrowserCloseEvent.Raise();
}

}  // namespace lumo
