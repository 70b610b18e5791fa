#pragma once

#include "framework/ui/popups/popup_manager.h"

namespace lumo {

// A pop-up that a game may have in its own scene, dressed as it likes. Where none has, the pop-up manager's serves.
template <class T>
class ScenePopUp : public PopUpBase {
 public:
  void OnWake() override {
    if (GetInParents<PopupManager>()) return;
    if (!_Instance) _Instance = static_cast<T*>(this);
    Init();
  }

 protected:
  static void WithInstance(std::function<void(Ref<T>)> use) {
    _Instance ? use(_Instance) : PopupManager::GetPopup<T>(std::move(use));
  }
  static inline Ref<T> _Instance;  // a scene's own
};

}  // namespace lumo
