#pragma once

#include "engine/engine.h"

namespace lumo {

// What the child made, and those it helped, are there at the party and hop until the curtain: each of them that leaves
// the stage with the last round appears again where it last stood still, as it was, with all that it carried. Of
// several that stood at one place only the last comes back, unless there are seats. Puppets cheer by themselves,
// without a hop.
class PartyGuests : public Component {
  FIELDS(Component, guests, seats, sound, hop)
  std::vector<Ref<Transform>> guests;
  std::vector<Ref<Transform>> seats;  // for the last ones that were helped; they take a seat's size, too
  std::string sound = "fx_pop1";      // or none
  float hop = 0.3f;                   // units; 0 for what has to stand still

  void OnFirstFrame() override;
  void OnUpdate() override;
  void Remember(const Ref<Transform>& guest);  // as it is now, though it hasn't stood still

 private:
  struct Part {
    Ref<Transform> transform, parent;
    bool isActive;
    Vec3 position, scale;
    Rotation rotation;
    Ref<Renderer> renderer;
    Color color;
    Ref<Sprite> sprite;
  };
  struct Memory {
    Ref<Transform> guest, home;
    std::vector<Part> parts;   // as it last stood still
    std::vector<Part> latest;  // as it was a moment ago; it counts if nothing sends it away at once
    Vec3 place, middle;        // where that was; its middle when it was last looked at
    float time = 0;
  };
  static std::optional<Vec2> Middle(const Ref<Transform>& guest);  // none while it is out of sight
  static void Add(std::vector<Part>& parts, const Ref<Transform>& transform);
  static void Restore(const std::vector<Part>& parts);
  void Look(Memory& memory) const;
  void Keep(Memory& memory, std::vector<Part> parts) const;
  void ChooseGuests();
  Routine Welcome();
  Routine Seat(const Memory& memory, Ref<Transform> seat);
  Routine HopInPlace(Ref<Transform> guest) const;

  std::vector<Memory> _memories;
  float _now = 0, _nextLook = 0;
  bool _isParty = false;
};

}  // namespace lumo
