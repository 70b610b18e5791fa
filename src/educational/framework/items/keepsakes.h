#pragma once

#include "educational/framework/game_base.h"
#include "toolkit/effects/fireworks.h"

namespace lumo::Educational {

// What a child finds or wins gathers in the scene. Its things are hidden until they come, one after the other, or until
// a number is shown as so many of them; at the end they celebrate, and every animator below gets "Party". The lobby
// lets it follow its game.
class Keepsakes : public Component {
  FIELDS(Component, _things, _sound, _comeWithAnswers, _delay, _comesFrom, _finale, _hop, _spread, _seats, _stage,
         _fireworks, _finaleSound)
  enum class Finale { Hop, Ride, Tumble };

  void OnWake() override;
  void Follow(EducationalGames_GameBase& game);

  // The next thing appears, if there is one: as it is, or as that picture, which may come flying.
  Ref<Transform> Add(const Ref<Sprite>& picture = nullptr, std::optional<Vec3> from = {}, float delay = 0);
  Ref<Transform> Add(const Ref<SpriteRenderer>& won);  // flies from there, in its colour
  void AddAll();
  RoutineHandle Count(int number);  // so many appear one by one, and are counted aloud
  void PutAway();                   // hidden again, for another number
  void BounceLast(int count);
  const std::vector<Ref<Transform>>& Things() const { return _things; }

 private:
  void Party();
  Ref<Transform> Appear(std::optional<Vec3> from = {}, float delay = 0);
  void HopInTurn();
  void TakeSeat(const Ref<Transform>& thing, const Ref<Transform>& seat, double landsIn);
  void HopForJoy(const Ref<Transform>& thing, float delay);
  Routine Ride();
  void Tumble();

  std::vector<Ref<Transform>> _things;  // in the order in which they come
  std::string _sound = "fx_pop1";
  bool _comeWithAnswers = true;  // each right one brings a thing; else the game says when
  float _delay = 0;              // after a right answer
  Vec2 _comesFrom;               // so far beside its place; nowhere else unless told
  Finale _finale = Finale::Hop;
  float _hop = 0.5f;  // how high; 0 stays at rest
  float _spread = 0;  // in a row for the finale: from one to the next; of a ride: the platform's radius
  std::vector<Ref<Transform>> _seats;  // for the finale: the first thing goes to the first one and takes its size
  Ref<Transform> _stage;               // all go there for the finale, and take its size
  Ref<Fireworks> _fireworks;
  Ref<AudioClip> _finaleSound;

  size_t _count = 0;
  double _lastLands = 0;  // game time: the last thing may still be on its way when the party begins
  bool _isOver = false;
};

}  // namespace lumo::Educational
