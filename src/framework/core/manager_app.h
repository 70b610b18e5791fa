#pragma once

#include "framework/core/application_config.h"
#include "framework/core/singleton.h"

namespace lumo {

// Sets the app up for the run and gives its configuration.
class ManagerApp : public GenericSingletonClass<ManagerApp> {
 public:
  static inline PerRun<int64_t> GoOutTimeSnap = 0;  // when the rate pop-up sent the user away, Unix seconds; or 0

  static Ref<ApplicationConfig> Config() { return Instance()->GetConfig(); }
  Ref<ApplicationConfig> GetConfig();

  void OnInstanceAwake() override;
  void OnAppPause(bool paused) override;
  void OnAppFocus(bool focused) override { OnAppPause(!focused); }  // all that a desktop's browser takes
  void OnDisable() override { StopRoutines(); }

 private:
  Ref<ApplicationConfig> _managerAppConfig;
};

}  // namespace lumo
