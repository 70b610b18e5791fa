#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"

// Three shops: a child comes in and asks for a toy, of which its bubble shows only the shadow.

namespace lumo::DragPlace {

struct DataChar_ShelfToys {
  Ref<PuppetDesign> design;
  std::string soundName;
  RECORD(design, soundName)
};

class ItemProduct_ShelfToys : public Product {
  FIELDS(Product)
  ItemProduct_ShelfToys();
  void Init() override;
  void SetPlant(const Ref<Sprite>& sprite);  // hidden on its shelf; the picture's name is its id

 private:
  Vec2 _shelfPlace;  // its home, except in a child's arms
};

// A customer. Its placeID is the toy's name for as long as it asks for it.
class ShelfKid : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, TR_PointProduct, body, SR_MessageBox, SR_IconProduct, timeMoveIn, SC_ParticleSmoke,
         SC_ParticleWin, toySounds)
  Ref<Transform> TR_Content, TR_PointProduct;
  Ref<Puppet> body;
  Ref<SpriteRenderer> SR_MessageBox, SR_IconProduct;
  float timeMoveIn = 1;
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<ItemParticleSystem> SC_ParticleWin;
  std::string toySounds;  // what it got is tried out: this and the toy's name tell the sound; or none

  void SetData(const DataChar_ShelfToys& look, const Ref<Sprite>& toy);
  void ShowMessage(float scale);
  void Leave();  // in a puff, with its toy

 protected:
  Routine WalkIn(float distance);
  Routine Catch(Ref<ItemDrag> toy, float seconds);
  void Speak();
  void FadeMessage();

 private:
  std::string _soundName;
};

// One child after the other. It tells of each toy, and is finished after the last.
class ItemChar_ShelfToys : public ShelfKid {
  FIELDS(ShelfKid, arrayKids)
  static constexpr const char* kGotToy = "Increment";
  std::vector<DataChar_ShelfToys> arrayKids;  // used in turn
  std::vector<Ref<Sprite>> arrayOrderList;

  Routine NextProduct(bool isFirst);
  void Take(const Ref<ItemDrag>& product) override;

 private:
  Routine Receive(Ref<ItemDrag> toy);
  Routine Cheer();

  size_t _ordersMade = 0;
};

// One of several children who wait side by side.
class ItemChar_ShelfToys3 : public ShelfKid {
  FIELDS(ShelfKid)
  Routine ShowChar(float delay);
  void Take(const Ref<ItemDrag>& product) override;
  void UseToy(const std::string& use);  // "eat", "fly", or the slot where it is worn
  void Cheer();

 private:
  void Wear(const std::string& slot);
  Routine Receive(Ref<ItemDrag> toy);
};

class ShelfGame : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, arraySprites)
  std::vector<Ref<ItemProduct_ShelfToys>> arrayItemProducts;
  std::vector<Ref<Sprite>> arraySprites;  // no two with a like outline

 protected:
  std::vector<Ref<Sprite>> Stock(std::vector<Ref<Sprite>> toys);  // returns what fits on the shelf, shuffled anew
  Routine GrowToys();
  void PutAwayUnsold();
  void CloseShop();  // no toy can be picked up until the shelf is stocked again
};

// A queue of customers at a shelf that is filled once.
class ShelfQueueGame : public ShelfGame {
  FIELDS(ShelfGame, SC_ItemChar)
  Ref<ItemChar_ShelfToys> SC_ItemChar;

 protected:
  void OpenShop(size_t orders);

 private:
  size_t _toysSold = 0;
};

// Six orders, a star for each.
class MiniGame_ShelfToys : public ShelfQueueGame {
  FIELDS(ShelfQueueGame, arrayFriends)
  std::vector<Ref<Puppet>> arrayFriends;  // all customers but the last one, in their order

  void OnFirstFrame() override;

 private:
  Routine DelayGrow();
  Routine ComeBack();  // for the party, each with what it bought
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
};

// Until the shelf is empty.
class MiniGame_ShelfToys2 : public ShelfQueueGame {
  FIELDS(ShelfQueueGame)
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine DelayGrow();
  void PlaceFinished(const Ref<ItemPlaceBase>&) override { End(); }
  void ShowHint() override;
};

// All children at once, four times.
class MiniGame_ShelfToys3 : public ShelfGame {
  FIELDS(ShelfGame, arrayChars, arrayKids, uses)
  std::vector<Ref<ItemChar_ShelfToys3>> arrayChars;  // fewer than toys, so that the last one leaves a choice
  std::vector<DataChar_ShelfToys> arrayKids;         // used in turn
  std::map<std::string, std::string> uses;           // by the toy's name: see ItemChar_ShelfToys3; else it is a hat

  void OnFirstFrame() override;

 private:
  void CreateLevel();
  Routine DelayGrow(float delay);
  Routine DelayTryNext();
  Routine MakeAWave();
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;

  size_t _levelIndex = 0, _kidsWithToysCount = 0;
};

}  // namespace lumo::DragPlace
