#pragma once

#include "educational/framework/game_base.h"

namespace lumo::Educational {

// What the rounds of a game add up to. Its things are hidden until they are won, one after the other, or until a number
// is shown as so many of them; at the end they hop for joy, and every animator below gets "Party". The lobby lets it
// follow its game.
class Keepsakes : public Component {
  FIELDS(Component, _things, _sound, _comeWithAnswers, _takePictures, _hop, _endsWithLastStar, _comesFrom, _delay)
  void OnWake() override;
  void Follow(EducationalGames_GameBase& game);
  void Add(const Ref<SpriteRenderer>& won = nullptr);  // the next one appears
  void Add(const Ref<Sprite>& picture);                // with that look
  void AddAll();
  void Count(int number);  // so many appear one by one, with rising notes
  void PutAway();          // hidden again, for another number
  void Party();

  static std::string Note(size_t step);  // of a scale that goes up

 private:
  Routine AddOneByOne(int number);
  void Appear(const Ref<SpriteRenderer>& won);
  void HopForJoy(const Ref<Transform>& thing, Vec3 place, float delay);

  std::vector<Ref<Transform>> _things;
  std::string _sound = "fx_pop1";
  bool _comeWithAnswers = true;  // each right one brings a thing; else the game says when
  bool _takePictures = false;    // each thing is a copy of what was won, and flies to its place from there
  float _hop = 0.5f;
  bool _endsWithLastStar = true;  // else the game still counts something before it celebrates
  Vec2 _comesFrom;                // so far beside its place; nowhere else unless told
  float _delay = 0;               // after a right answer
  size_t _count = 0;
  bool _isOver = false;
};

}  // namespace lumo::Educational
