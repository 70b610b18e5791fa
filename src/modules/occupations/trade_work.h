#pragma once

#include "engine/engine.h"
#include "engine/puppet/puppet.h"

namespace lumo::Occupations {

// The work that a trade's tools are for. Each does its bit of it once it has come to its place; when all are there, it
// is done. A trade's template of it holds the places, the things to work on, and an animator whose states do it all:
//
//   { "template": "TradeWork", "Animator": { "controller": "TradeCook" }, "TradeWork": { "places": ["Whisk", "Pot"] },
//     "children": [{ "name": "Whisk", "at": [3, -3] }, { "name": "Pot", "at": [-1, -3] }, ...] }
//
// A tool stands with its foot on its place, moves along with it, and sets off the state of the place's name. "Done" is
// the last one. Calls of their clips: [0.5, "Act", "Cat jump"], [0, "Sound", "fx_splash"]. To a tool named in "byHand"
// the worker runs, and keeps a hand on it for two seconds: from the left, or with a `reach` below 0 from the right, and
// with `standsBehind` behind all but what lies below -5 in the default layer. When all is done the worker follows
// `hero`, if there is one: the last clip moves it about and hides it by its scale.
class TradeWork : public Component {
  FIELDS(Component, places, byHand, reach, standsBehind, hero)
  METHODS(Component, Act, Hand, Sing, Sound)
 public:
  std::vector<Ref<Transform>> places;  // in the order of the trade's tools
  std::vector<Ref<Transform>> byHand;
  float reach = 2.6f;
  bool standsBehind = false;
  Ref<Transform> hero;
  Ref<Puppet> worker;

  void OnUpdate() override;  // who waits there is glad of a tap
  void Use(size_t tool);
  void Finish();
  void Act(std::string whoAndWhat);  // a puppet of the template, or "Worker", and its clip
  void Hand(std::string sprite);     // something for the worker to hold; empty: nothing
  void Sing(std::string name);       // with the worker's lips
  void Sound(std::string name);

 private:
  Routine WorkWith(Ref<Transform> tool);
  void LetGo();
  void MoveWorker();
  void FollowHero();

  Ref<Transform> _held;
  std::optional<float> _home;  // where the worker stands, once there is work to do
  bool _isWalking = false, _isDone = false;
};

}  // namespace lumo::Occupations
