#pragma once

#include "engine/engine.h"
#include "engine/puppet/puppet.h"

namespace lumo::Educational {

// Animals that come to watch: another one hops to the lower edge of the screen with each star (in a game without
// them with each right answer), and at the end all dance.
class Onlookers : public Component {
  FIELDS(Component, _animals, _kinds)
  void OnUpdate() override;
  void TakePlaces();  // out of sight, for a new game
  void WelcomeAfter(int rounds, int allRounds);
  void Cheer();
  void Dance();
  void StayBehind(float groundSpeed);  // the guide walks on

 private:
  void Welcome(int count);
  void HopUp(const Ref<Puppet>& animal);
  std::optional<Vec2> NextGap(Vec2 place, float height) const;

  std::vector<Ref<Puppet>> _animals;
  std::vector<std::string> _kinds;        // who lives in this landscape
  std::vector<Rect> _answers, _lastSeen;  // and all else that can be touched
  float _sinceLook = 0, _heads = -1e9f;   // how high these reach, once there is a game
  int _invited = 0, _present = 0;
  bool _comeWithStars = false, _isOver = false;
};

}  // namespace lumo::Educational
