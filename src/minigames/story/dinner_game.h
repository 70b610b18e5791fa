#pragma once

#include "minigames/story/delivery.h"
#include "toolkit/minigame/round_records.h"

// Two tables, two dishes: each goes to the table with as many children as it has portions. They eat, counted aloud, and
// leave a coin. In the end all come back for cake.

namespace lumo::Story {

// A seat, and the child on it.
class ItemKid_Dinner : public Component {
  FIELDS(Component, AN_Kid, arrayKids, PS_Smoke, position)
  Ref<Puppet> AN_Kid;
  std::vector<Ref<PuppetDesign>> arrayKids;  // in the order of their voices
  Ref<ParticleElement> PS_Smoke;             // in which it hides; or none
  int position = 1;                          // 0: it faces either side, by chance
  size_t indexKid = 0;

  void Activate(size_t index, bool anim = true);
  void Hide(bool anim);
  void SayHello();
  void SayThanks();

 private:
  Routine DelayAnims();
};

// Its objectID is the number of its portions.
class ItemProduct_Dinner : public Cargo {
  FIELDS(Cargo, arrayFood)
  std::vector<Ref<SpriteRenderer>> arrayFood;

  void SetData(const DataSpriteSound& food, size_t count);
  Routine DelayEatFood(std::vector<Ref<ItemKid_Dinner>> kids);

 private:
  void StartIdling() override { FloatInAir(); }
  std::string _eatingSound;
};

// Reports "Done" when it is served and "Finished" when its coin is taken. Its placeID is the number of its children.
class ItemTable_Dinner : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Table, arrayKids, SP_Smoke, SC_ParticleDinnerServed, SC_ParticleBlast, TR_Money, PS_Money)
  enum TableState { kIdle = 0, kHungry = 1, kServed = 2, kCoinShown = 3 };
  Ref<Transform> TR_Table, TR_Money;
  std::vector<Ref<ItemKid_Dinner>> arrayKids;
  Ref<ParticleElement> SP_Smoke;
  Ref<ItemParticleSystem> SC_ParticleDinnerServed, SC_ParticleBlast, PS_Money;

  void Activate(const std::vector<size_t>& kidIndexes);             // on seats of their own choice
  void Seat(const std::vector<std::optional<size_t>>& kidIndexes);  // from the left
  std::vector<Ref<ItemKid_Dinner>> Kids() const;                    // from the left
  void Touching() override;
  void Take(const Ref<ItemDrag>& dish) override;
  void HideKids(bool anim);  // for a coin; or only the dish is put away
  void OnUpdate() override;
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 2.5f}; }

 private:
  void MoneyTake();
  Tween Hop();
};

class MiniGame_Dinner : public RoundGame {
  FIELDS(RoundGame, arrayTables, arrayProducts, arrayFoodSprites)
  std::vector<Ref<ItemTable_Dinner>> arrayTables;
  std::vector<Ref<ItemProduct_Dinner>> arrayProducts;
  std::vector<DataSpriteSound> arrayFoodSprites;
  void OnFirstFrame() override;

 private:
  Routine Intro();
  Routine PlayLevel();
  Routine SeatAndServe();
  Routine EatInTurn();
  Routine DelayFinishTables();
  void InviteAll();
  void PlaceFinished(const Ref<ItemPlaceBase>&) override;
  void ShowHint() override;

  std::vector<Ref<ItemTable_Dinner>> _served;  // in this level, in their order
  int _levelIndex = 0;
  size_t _finishedTableCount = 0;
};

}  // namespace lumo::Story
