#include "framework/core/cloud/cloud_dependency_resolver.h"

#include "framework/core/cloud/cloud_services.h"

namespace lumo {

REGISTER_TYPE(CloudDependencyResolver)

void CloudDependencyResolver::AddInitializationListener(Callback<bool> listener, bool immediate) {
  if (immediate && _isInitializationFinished) listener(_isCloudAvailable);
  _CloudInitializationEvent.Add(std::move(listener));
}

void CloudDependencyResolver::OnFirstFrame() {
  _isCloudAvailable = _isInitializationFinished = false;
  _LoadStatus = CloudLoadState::UNKNOWN;
  FixAndResolveDependencies();
}

void CloudDependencyResolver::FixAndResolveDependencies() {
  try {
    CloudServices::CheckDependencies(
        [](bool available) { _LoadStatus = available ? CloudLoadState::SUCCEEDED : CloudLoadState::FAILED; });
  } catch (...) {
    _LoadStatus = CloudLoadState::FAILED;
  }
}

void CloudDependencyResolver::OnUpdate() {
  CloudLoadState status = _LoadStatus.exchange(CloudLoadState::UNKNOWN);
  if (status == CloudLoadState::FAILED) OnDependenciesFixedFailed();
  if (status == CloudLoadState::SUCCEEDED) OnDependenciesFixedSuccess();
}

void CloudDependencyResolver::OnDependenciesFixedFailed() {
  Log::Info(std::string(CloudServices::kName) + " Dependency Resolver Failed");
  StartRoutine(Report(false));
}

Routine CloudDependencyResolver::Report(bool available) {
  co_await EndOfFrame();
  co_await EndOfFrame();
  SetEnabled(false);
  _isCloudAvailable = available;
  _isInitializationFinished = true;
  _CloudInitializationEvent.Raise(available);
}

}  // namespace lumo
