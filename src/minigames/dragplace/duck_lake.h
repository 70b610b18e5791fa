#pragma once

#include "minigames/dragplace/swelling_place.h"

// Three ducks swim in, and each goes into the basket of its colour; four rounds.

namespace lumo::DragPlace {

struct DataDuck {
  std::string colorID;
  Color color;
  std::string colorSound;  // the colour's name, spoken
  RECORD(colorID, color, colorSound)
};

class ItemProduct_DuckLake : public Product {
  FIELDS(Product, animatorDuck, Particle_Splash)
  Ref<Animator> animatorDuck;
  Ref<ItemParticleSystem> Particle_Splash;
  DataDuck dataDuck;

  ItemProduct_DuckLake();
  void SetData(const DataDuck& data);
  void MoveIn();
  void SetState(int newState) override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;
  void SitInBasket();

 private:
  void SplashIn(float seconds);
};

class ItemBasket_DuckLake : public SwellingPlace {
  FIELDS(SwellingPlace, SR_BodyPart1, SR_BodyPart2, Particle_ConfettiBlow, Particle_Smoke)
  Ref<SpriteRenderer> SR_BodyPart1, SR_BodyPart2;
  Ref<ItemParticleSystem> Particle_ConfettiBlow;
  Ref<ParticleElement> Particle_Smoke;
  DataDuck dataDuck;

  void SetData(const DataDuck& data);
  void Show(bool anim) override;
  void Take(const Ref<ItemDrag>& duck) override;
  void Win();  // it leaves with its duck
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 1.5f}; }

 private:
  void Correct();
};

class MiniGame_DuckLake1 : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, arrayBaskets, arrayDataDuck, isWinter)
  std::vector<Ref<ItemProduct_DuckLake>> arrayItemProducts;
  std::vector<Ref<ItemBasket_DuckLake>> arrayBaskets;  // as many as ducks
  std::vector<DataDuck> arrayDataDuck;                 // at least as many
  bool isWinter = false;

  void OnFirstFrame() override;

 private:
  void CreateLevel();
  Routine DelayMove(float delay);
  Routine Quack();
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  Routine DelayTryNext();

  int _levelIndex = 0;  // the round, from 1
  size_t _addedDucks = 0;
};

}  // namespace lumo::DragPlace
