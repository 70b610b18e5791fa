#pragma once

#include "minigames/story/delivery.h"

// Things ride by on three shelves; the child taps the one that is wished for. A bear wants food from the fridge, a girl
// packs her suitcase.

namespace lumo::Story {

class ShelfProduct : public ItemDrag {
  FIELDS(ItemDrag)
  enum ShelfState { kRiding = 0, kCaught = 2, kShaking = 5 };
  void Init() override { objectID = SR_Body->sprite->name; }
  void OnUpdate() override {}  // it is tapped, not dragged
  void ShakeAndBack() override;
  void ToBack(bool anim) override;
};

// An endless row: what leaves at one end comes back at the other.
struct ShelfRow {
  std::vector<Ref<ShelfProduct>> products;  // the one furthest ahead first
  float space = 0;                          // between neighbours, until the first is taken; 0 spreads them evenly
  float direction = 1;
  bool moves = false;

  float Spacing() const;
  void Advance(float distance);
  void Remove(const Ref<ShelfProduct>& product, float gap);  // the others close the gap at that x
};

// Shows a wish and catches what is tapped. Reports "In" as it turns to a wish, "Finished" when a thing has landed, and
// "Out" when it may turn to the next.
class ShelfCustomer : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, Anim_Char, SR_MessageBox, SR_IconProduct, SC_Smoke)
  Ref<Puppet> Anim_Char;
  Ref<SpriteRenderer> SR_MessageBox, SR_IconProduct;
  Ref<ParticleElement> SC_Smoke;
  bool canTake = false;

  void SetData(const Ref<Sprite>& sprite);
  void MoveIn(float timeDelay);
  void Catch(const Ref<ItemDrag>& product, Callback<> onLeavesRow);
  virtual void ShowWish();

 protected:
  virtual void Fly(const Ref<ItemDrag>& product) = 0;
  void FadeWish();

 private:
  int _zIndexProducts = 25;
};

class ShelfRowsGame : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, productSpeed, productSpace1, productSpace2, productSpace3, SC_KanfetiLittle,
         SR_Cupboard)
  std::vector<Ref<ShelfProduct>> arrayItemProducts;  // all different; its height tells the row of each
  float productSpeed = 1.5f;
  float productSpace1 = 0, productSpace2 = 0, productSpace3 = 0;  // of the rows, from the top
  Ref<ItemParticleSystem> SC_KanfetiLittle;
  Ref<SpriteRenderer> SR_Cupboard;  // beside it things are neither seen nor tapped

  void OnUpdate() override;
  Ref<ShelfProduct> Wanted() const;  // none while no order is open
  bool CanHintAtWanted() const;

 protected:
  void Begin(const Ref<ShelfCustomer>& customer);
  void CreateLevel();
  bool NextOrder(size_t total);  // false when all were given
  bool _rowsWaitForHint = false;
  virtual void PlayRightTap() = 0;
  virtual void Caught(int before) = 0;

 private:
  Routine DelayGrow(ShelfRow& row, float delay);
  bool ShowDueHint();
  void ClickIt(Vec2 world);
  void TakeFromRow(const Ref<ShelfProduct>& product);

  Ref<ShelfCustomer> _customer;
  std::array<ShelfRow, 3> _rows;
  std::vector<Ref<Sprite>> _orders;
  size_t _itemCount = 0;
  int _count = 0;
};

// ---- the bear at the fridge

class ItemChar_Fridge2 : public ShelfCustomer {
  FIELDS(ShelfCustomer)
  Routine MoveInFirst(float timeDelay);
  void ShowWish() override;

 private:
  void Fly(const Ref<ItemDrag>& product) override;
};

class MiniGame_Fridge2 : public ShelfRowsGame {
  FIELDS(ShelfRowsGame, SC_ItemChar, SC_fountian, arrayFamily, arrayFriends, whoLikes)
  Ref<ItemChar_Fridge2> SC_ItemChar;
  Ref<ItemParticleSystem> SC_fountian;
  std::vector<Ref<Puppet>> arrayFamily;      // eats all that is in the basket
  std::vector<Ref<Transform>> arrayFriends;  // one comes for each food, who likes it, too
  std::map<std::string, Ref<Sprite>> whoLikes;
  void OnFirstFrame() override { StartRoutine(Intro()); }

 private:
  Routine Intro();
  Routine Feast();
  void MixShelves();  // any food may lie on any shelf
  void PlaceFinished(const Ref<ItemPlaceBase>&) override;
  void PlayRightTap() override;
  void Caught(int before) override;
  void ShowHint() override;
};

// ---- the girl who packs

class ItemChar_Travel : public ShelfCustomer {
  FIELDS(ShelfCustomer, TR_Message, GO_BoxOppened, GO_BoxClosed, arrayPacked, SR_Beach)
  Ref<Transform> TR_Message;  // her hello
  Ref<SceneObject> GO_BoxOppened, GO_BoxClosed;
  std::vector<Ref<SpriteRenderer>> arrayPacked;  // show what lies in the open suitcase
  Ref<SpriteRenderer> SR_Beach;                  // where she goes
  void SayHello();
  void ShowWish() override;
  void Finish();

 private:
  void Fly(const Ref<ItemDrag>& product) override;

  size_t _packed = 0;
};

class MiniGame_Travel : public ShelfRowsGame {
  FIELDS(ShelfRowsGame, SC_ItemChar, TR_Shelfs)
  Ref<ItemChar_Travel> SC_ItemChar;
  MiniGame_Travel() { _rowsWaitForHint = true; }
  Ref<Transform> TR_Shelfs;
  void OnFirstFrame() override { StartRoutine(Intro()); }

 private:
  Routine Intro();
  Routine Close();
  void PlaceFinished(const Ref<ItemPlaceBase>&) override;
  void PlayRightTap() override;
  void Caught(int before) override;
  void ShowHint() override;
};

}  // namespace lumo::Story
