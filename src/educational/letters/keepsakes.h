#pragma once

#include "engine/engine.h"
#include "toolkit/effects/fireworks.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Letters {

// What was found gathers in the scene, each thing at its place, and has a finale of its own at the end of the game.
class Keepsakes : public Component {
  FIELDS(Component, _things, _finale, _hopHeight, _spread, _stage, _fireworks, _finaleSound)
  enum class Finale { Hop, Ride, Tumble, Rest };

  // It comes flying as a picture, or appears as the one that it has.
  Ref<ItemSpriteSizer> Add(const Ref<Sprite>& picture, Vec3 from, float delay = 0);
  Ref<ItemSpriteSizer> Appear(const std::string& text);
  bool HasRoom() const { return _count < _things.size(); }
  void BounceLast(int count);
  void Celebrate();  // as long as the game is in sight
  void OnUpdate() override;

  static void Write(const Ref<ItemSpriteSizer>& thing, const std::string& text);

 private:
  Ref<ItemSpriteSizer> Next() { return _things.at(_count++); }
  void GoTo(size_t index, Vec3 place);
  void Hop(size_t index);
  void Ride(size_t index);
  void Tumble();

  std::vector<Ref<ItemSpriteSizer>> _things;  // hidden, in the order in which they come
  Finale _finale = Finale::Hop;
  float _hopHeight = 0.8f;
  float _spread = 0;      // of a finale in a row: from one to the next; of a ride: the platform's radius
  Ref<Transform> _stage;  // all go there for the finale, and take its size
  Ref<Fireworks> _fireworks;
  Ref<AudioClip> _finaleSound;

  size_t _count = 0;
  float _danced = -1;  // seconds
  std::vector<Vec3> _places;
};

}  // namespace lumo::Educational::Letters
