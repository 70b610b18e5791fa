#pragma once

#include "engine/puppet/puppet.h"

namespace lumo::Educational {

// The guide among the buttons: greets with a wave, says what to do, and is glad of a tap.
class LobbyHost : public Component {
  FIELDS(Component, _figure, _invitation)
  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void StandBetweenTheTrees();

  Ref<Puppet> _figure;
  std::string _invitation;
};

}  // namespace lumo::Educational
