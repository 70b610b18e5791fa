#pragma once

#include "framework/core/game_controller_base.h"
#include "modules/tales/tale_player.h"

namespace lumo::Tales {

// Plays the tale whose id is the tapped game's name: from the server's catalogue, or if it isn't there from the app's
// own.
class FairyTalesController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase, _remoteModuleConfig, _localModuleConfig)
  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;

 private:
  void LoadFairyTalesGame(const FairyTaleCustomData& tale, const Ref<ModuleConfig>& catalogue);
  void OnGameExit(GameParameterBuilder builder, RequestStatus status);
  void UnloadLevel(RequestStatus status, GameParameterBuilder builder);

  Ref<ModuleConfig> _remoteModuleConfig;
  Ref<BuiltInModuleConfig> _localModuleConfig;
};

}  // namespace lumo::Tales
