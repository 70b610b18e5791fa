#pragma once

#include "engine/engine.h"
#include "engine/puppet/puppet.h"

namespace lumo::Educational {

// Animals that come to watch: another one hops to the lower edge of the screen with each star (in a game without
// them with each right answer), and at the end all dance. None sits in front of the game: who finds no free place
// doesn't come, and who sits where something of the game arrives goes.
class Onlookers : public Component {
  FIELDS(Component, _animals, _kinds)
  void OnUpdate() override;
  void TakePlaces(const Ref<Transform>& game);  // out of sight
  void WelcomeAfter(int rounds, int allRounds);
  void Cheer();
  void Dance();
  void StayBehind(float groundSpeed);  // the guide walks on

 private:
  void Welcome(int count);
  void LetAllCome();
  void HopUp(const Ref<Puppet>& animal);
  void LookAtTheGame();
  void KeepFree(const Ref<Renderer>& thing, Vec2 sizeToCome, float touch = 0);
  void MakeWay(const Ref<Puppet>& animal);
  bool IsFree(Vec2 place, Vec2 size, float touch) const;
  std::optional<Vec2> NextGap(Vec2 place, Vec2 size) const;

  static constexpr float kLeft = -4, kRight = 15.6f, kColumn = 0.3f, kNothing = 1e9f;
  static constexpr int kColumns = static_cast<int>((kRight - kLeft) / kColumn) + 1;
  static int ColumnAt(float x);

  std::vector<Ref<Puppet>> _animals;
  std::vector<std::string> _kinds;  // who lives in this landscape
  Ref<Transform> _game;
  std::array<float, kColumns> _lowest;  // how far down the game has reached so far, from left to right
  float _sinceLook = 0;
  int _invited = 0, _present = 0;
  bool _comeWithStars = false, _isOver = false;
};

}  // namespace lumo::Educational
