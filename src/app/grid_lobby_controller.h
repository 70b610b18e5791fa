#pragma once

#include "app/module_view_data.h"
#include "app/scene_base.h"

namespace lumo {

// The second lobby: a panel of games for each module.
class GridLobbyController : public SceneBase {
  FIELDS(SceneBase)
  void SetSelectedModule(const Ref<ModuleViewData>& module) { _selectedModule = module; }

 private:
  Ref<ModuleViewData> _selectedModule;
};

}  // namespace lumo
