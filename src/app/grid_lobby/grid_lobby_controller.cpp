#include "app/grid_lobby/grid_lobby_controller.h"

#include "app/scenes/scene_controller.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo {

REGISTER_TYPE(NoInternetValidator)
REGISTER_TYPE(GridLobbyController)

bool NoInternetValidator::Validate(const Ref<ModuleData>& module) {
  if (!CanValidateModule(module) || Device::IsOnline()) return true;
  PopUp_MessageInfo::Activate(MessageInfoType::NoInternet, module->ModuleName());
  return false;
}

void GridLobbyController::Init() {
  if (_isInitialized) return;
  SceneBase::Init();
  // The start of the app does this too, but the lobby may be opened alone.
  Ref<ModuleViewCollection> modules = _moduleSettings->ModuleViewCollectionData();
  modules->Initialize(ApplicationConfigProvider::DefaultInstance()->CurrentConfig());
  _activeInnerLobby = GetActiveInnerLobby(Utils::GetDeviceType());
  _activeInnerLobby->StartModuleGameEvent = {this, &GridLobbyController::OnStartModuleGameEvent};
  _activeInnerLobby->HomeButtonClickEvent = {this, &GridLobbyController::OnHomeButtonClickEvent};
  _activeInnerLobby->Init(modules, false);
}

Ref<GridLobby> GridLobbyController::GetActiveInnerLobby(MobileDeviceType deviceType) {
  if (deviceType == MobileDeviceType::NONE) return nullptr;
  bool isTablet = deviceType == MobileDeviceType::TABLET;
  Destroy(Ref<SceneObject>((isTablet ? _innerLobbyPhone : _innerLobbyTablet)->object));
  return isTablet ? _innerLobbyTablet : _innerLobbyPhone;
}

void GridLobbyController::Activate() {
  SceneBase::Activate();
  _activeInnerLobby->Activate();
  _isInteractable = true;
}

void GridLobbyController::UpdateUI() {
  if (_activeInnerLobby) _activeInnerLobby->UpdateButtonState();
}

void GridLobbyController::OnStartModuleGameEvent(std::shared_ptr<IModuleStartData> start) {
  if (!_isInteractable) return;
  if (start->ModuleGame()->IsComingSoon()) return RefuseComingSoon();
  ManagerSounds::PlayEffect("fx_cartoonsuccess1");
  if (!_noInternetValidator->Validate(start->ModuleIdentifier())) return;
  StartLoadingModuleGame(start);
}

void GridLobbyController::RefuseComingSoon() {
  if (!ManagerSounds::GetPlayingAudioSource("fx_wrong7")) ManagerSounds::PlayEffect("fx_wrong7");
}

void GridLobbyController::OnHomeButtonClickEvent() {
  if (!_isInteractable) return;
  _isInteractable = false;
  ManagerSounds::PlayEffect("fx_page16");
  AnalyticsManager::LogEvent("click_home_button");
  SceneController::LoadAndActivateSceneAsync(_mainLobbyType, {this, &GridLobbyController::OnMainLobbyEnd});
}

void GridLobbyController::OnMainLobbyEnd(bool isOpen, Ref<SceneBase>) {
  if (isOpen) return Loader::Hide();  // the child may have gone home before the carousel was ready
  _isInteractable = true;
}

}  // namespace lumo
