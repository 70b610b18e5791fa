#pragma once

#include "engine/puppet/puppet.h"
#include "framework/ui/screen/safe_area.h"

namespace lumo::Instruments {

// They dance as long as somebody plays, and cheer when a whole song is over.
class Listeners : public ScreenFitter {
  FIELDS(Component, standsBehind, applause)
  void Hear();
  void Cheer();
  void OnWake() override;
  void OnUpdate() override;
  void OnDisable() override { _notes = 0; }

 protected:
  void Fit() override;

 private:
  bool standsBehind = false;  // looks over the instrument's edge, as large as the screen has room above it
  Ref<ParticleSystem> applause;
  Vec3 _edge;
  std::vector<Ref<Puppet>> _dancers;
  int _notes = 0;
  float _silence = 0;
};

}  // namespace lumo::Instruments
