#include "modules/tales/fairy_tales_controller.h"

#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "framework/core/shared_scene_resources.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo::Tales {

REGISTER_TYPE(FairyTalesController)

void FairyTalesController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  Ref<ModuleConfig> catalogue = _remoteModuleConfig;
  auto find = [&] {
    return std::ranges::find(catalogue->fairyTales, _activeModuleGame->DisplayName(), &FairyTaleCustomData::id);
  };
  if (!catalogue->isLoaded() || find() == catalogue->fairyTales.end()) catalogue = _localModuleConfig;
  auto found = find();
  if (found == catalogue->fairyTales.end()) {
    Log::Error("No fairy tale data found for " + _activeModuleGame->DisplayName());
    return UnloadLevel(RequestStatus::Failed, {});
  }
  FinishLoadingSceneEvent.Raise(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::GameStart(_activeModuleGame);
  CallLater(_loadGameDelay, {this, [this, tale = *found, catalogue] { LoadFairyTalesGame(tale, catalogue); }});
}

void FairyTalesController::LoadFairyTalesGame(const FairyTaleCustomData& tale, const Ref<ModuleConfig>& catalogue) {
  SharedSceneResources::SetPhysicsRaycasterActive(true);
  auto player = FindFirst<MiniGame_VideoPlayer>();
  StartGameplayEvent.Raise(_activeModuleGame, _moduleData);
  player->_moduleConfig = catalogue;
  player->CallBack_GameExit.Add(this, &FairyTalesController::OnGameExit);
  player->Initialize(tale);
}

void FairyTalesController::OnGameExit(GameParameterBuilder builder, RequestStatus status) {
  if (status == RequestStatus::Failed) {
    auto why = Device::IsOnline() ? MessageInfoType::SomethingWentWrong : MessageInfoType::NoInternet;
    PopUp_MessageInfo::Activate(why, "fairy_tales");
  }
  UnloadLevel(status, builder);
}

static Routine AfterUnload(std::function<void()> unloaded, RequestStatus status, GameParameterBuilder builder) {
  if (status == RequestStatus::Success) ManagerSounds::PlayEffect("fx_tx_bye_bye");
  SharedSceneResources::SetPhysicsRaycasterActive(false);
  ModuleGameAnalytics::GameExit(builder);
  co_await EndOfFrame();
  unloaded();
  Assets::FreeUnused();
}

void FairyTalesController::UnloadLevel(RequestStatus status, GameParameterBuilder builder) {
  ExitFromGameplayEvent.Raise(_activeModuleGame, _moduleData, builder);  // the overlay shows before the picture is gone
  SceneLoader::UnloadScene(_moduleData->SharedScene(), AfterUnload(TakeUnloadEvent(), status, builder));
}

}  // namespace lumo::Tales
