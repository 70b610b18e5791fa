#pragma once

#include "educational/framework/game_base.h"

namespace lumo::Educational {

// What the child made, and whoever it helped, is there for the party. Most games clear their stage after the last
// answer; what was still in sight by then comes back to where it last stood still. The lobby gives one to each game; a
// template's own says who comes.
class CurtainCall : public Component {
  FIELDS(Component, _who, _without)
  void Follow(EducationalGames_GameBase& game);
  void ComeBack();  // whatever has gone, or is going
  void StayAway(const Ref<Transform>& thing) { _without.push_back(thing); }
  void OnUpdate() override;

 private:
  struct Pose {
    Vec3 place, scale;
    Rotation turn;
    bool isActive = false;
    bool operator==(const Pose&) const = default;
  };
  struct Seen {
    Ref<Transform> thing, parent;
    Pose first, pose;
    float rest = 0, restAtFirst = 0;  // seconds
    std::optional<Pose> atRest;
  };
  void LetAllDance();
  bool IsInBubble(const Transform& thing) const;
  bool IsCalled(const Ref<Transform>& thing) const;
  static bool IsLeaving(const Seen& seen);
  void Return(const Seen& seen);

  std::vector<Ref<Transform>> _who;      // with all below them; unless told the keepsakes, or else the whole game
  std::vector<Ref<Transform>> _without;  // these stay away, with all below them

  Ref<Transform> _bubble;
  std::map<const SceneObject*, Seen> _seen;  // since the last right answer
};

}  // namespace lumo::Educational
