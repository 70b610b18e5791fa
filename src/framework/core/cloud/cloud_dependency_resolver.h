#pragma once

#include <atomic>

#include "engine/engine.h"

namespace lumo {

enum class CloudLoadState { UNKNOWN = 0, FAILED = 1, SUCCEEDED = 2 };

// Checks once, at the start, whether the cloud services can be used, and tells all who wait for it.
class CloudDependencyResolver : public Component {
 public:
  static bool IsCloudAvailable() { return _isCloudAvailable; }
  static bool IsInitializationFinished() { return _isInitializationFinished; }  // either way
  // At once, too, when the answer is there already.
  static void AddInitializationListener(Callback<bool> listener, bool immediate);
  static void RemoveInitializationListener(const Callback<bool>& listener) {
    _CloudInitializationEvent.Remove(listener);
  }

  void FixAndResolveDependencies();
  void OnDependenciesFixedSuccess() { StartRoutine(Report(true)); }
  void OnDependenciesFixedFailed();
  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnDisable() override { StopRoutines(); }

 private:
  Routine Report(bool available);

  static inline PerRun<bool> _isCloudAvailable = false, _isInitializationFinished = false;
  static inline PerRun<Event<bool>> _CloudInitializationEvent;
  static inline std::atomic<CloudLoadState> _LoadStatus = CloudLoadState::UNKNOWN;  // written by a worker
};

}  // namespace lumo
