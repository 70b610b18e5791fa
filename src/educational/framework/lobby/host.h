#pragma once

#include "engine/puppet/puppet.h"
#include "framework/ui/audio/item_audio_source.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Educational {

// The guide among the buttons: greets with a wave, says what to do, and is glad of a tap.
class LobbyHost : public Component {
  FIELDS(Component, _figure, _invitation, _hand)
  void OnFirstFrame() override;
  void OnEnable() override { StartRoutine(Greet()); }
  void OnUpdate() override;
  void OnDisable() override;

 private:
  Routine Greet();
  Ref<Transform> GameInTheMiddle() const;
  void StandBetweenTheTrees();

  Ref<Puppet> _figure;
  std::string _invitation;
  Ref<ChildHelper> _hand;
  Ref<ItemAudioSource> _spoken;
};

}  // namespace lumo::Educational
