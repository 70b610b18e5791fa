#pragma once

#include "engine/engine.h"

namespace lumo {

// A particle effect from a pool: place it with the three fields, then start it. It goes back by itself.
class VfxObject : public Component {
  FIELDS(Component, initLocalPos, initEulaerAngles, initLocalScale)
  METHODS(Component, Disable, Activate)
  Vec3 initLocalPos, initEulaerAngles, initLocalScale{1, 1, 1};

  // Raises its drawing order by `deltaOrder` for as long as it shows; `period` counts unless it loops.
  void Initialize(int deltaOrder, bool isLooping, float period, std::string sortingOrderName);
  void Disable();
  void Activate(bool activate) { SetActive(activate); }
  void PlayParticles(bool loop);
  void ChangeOrders(int deltaOrder, const std::string& orderName);
  void CheckForParticles();
  void SetValues();
  void ResetValues();
  bool GetIsCurrentlyActive() const { return _isCurrentlyActive; }
  void OnDisable() override;

 private:
  Routine PlayNextFrame(bool isLooping);
  Routine DisableAfter(float period);

  int _deltaOreder = 0;
  bool _isCurrentlyActive = false;
  std::vector<Ref<ParticleSystem>> _paticles;
};

}  // namespace lumo
