/*
 * Declares a serving game played by dragging: products that can be picked up, a customer that
 * receives one, and the game object that owns the references to both. A single customer object is
 * held, and its look, message and order are set through separate calls, so it can be set up again
 * between visits. The game keeps the products and their pictures in two lists, and gathers the
 * served characters in a third for the closing party.
 */
#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"

// Customers ask for something from the fridge; five are served.

namespace lumo::Story {

class ItemProduct_Fridge : public ItemDrag {
  FIELDS(ItemDrag, SC_ParticleTrail)
  enum FridgeState { kOnShelf = 0, kHeld = 1, kWithCustomer = 2, kPutAway = 3, kGoingBack = 5 };
  std::string productName;
  Ref<ItemParticleSystem> SC_ParticleTrail;

  void Init() override;
  void SetPlant(const Ref<Sprite>& sprite);
  void Grow();
  // Switches the object off at once, with no animation. The inherited overloads are made private
  // further down, so outside code that holds this type can call just this one.
  void Hide() { SetActive(false); }
  void OnUpdate() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;

 protected:
  void ArrivedHome() override;

 private:
  using ItemDrag::Hide;
  void PickUp(Vec2 pointer);
  void Release();
  Ref<Transform> _mainParent;
};

class ItemChar_Fridge : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, body, SR_MessageBox, SR_IconProduct, TR_PointProduct, timeMoveIn, timeMoveOut,
         SC_ParticleCorrect, SC_ParticleElement, whoLikes)
  Ref<Transform> TR_Content;
  Ref<Puppet> body;
  Ref<SpriteRenderer> SR_MessageBox, SR_IconProduct;
  Ref<Transform> TR_PointProduct;  // where a product lands
  float timeMoveIn = 1, timeMoveOut = 0.6f;
  Ref<ItemParticleSystem> SC_ParticleCorrect;
  Ref<ParticleElement> SC_ParticleElement;
  std::map<std::string, std::string> whoLikes;  // the body's skin for each food that may be ordered
  bool canTake = false;

  void SetData(const Ref<Sprite>& sprite);
  enum Message { kHideNow = 0, kShow = 1, kFade = 2 };
  // Takes a plain int, to which the Message values convert without a cast: kShow passes 1 and
  // kFade passes 2.
  void MessageState(int n);
  void NextProduct(bool isFirst, const Ref<ItemDrag>& product);
  void MoveIn(float timeDelay);
  void MoveOut();
  void Take(const Ref<ItemDrag>& product) override;
  // Measured at the body, which is a separate object reference, not at the place itself.
  Vec3 PointForHelpHend() const { return body->Position(); }

 private:
  void OpenOrder();
  Ref<ItemDrag> SC_ItemProduct;
};

class MiniGame_Fridge : public MiniGameBase {
  FIELDS(MiniGameBase, arrayItemProducts, arraySprites, SC_ItemChar, Particle_Trail, arrayParty)
  std::vector<Ref<ItemProduct_Fridge>> arrayItemProducts;  // at least five
  std::vector<Ref<Sprite>> arraySprites;                   // at least as many
  Ref<ItemChar_Fridge> SC_ItemChar;
  Ref<SceneObject> Particle_Trail;
  std::vector<Ref<Puppet>> arrayParty;  // who was served and has left comes back in the end, with what they like

  void OnWake() override;
  void OnFirstFrame() override;

 private:
  void CreateLevel();
  Routine DelayGrow();
  Ref<Sprite> GetFreeSprite();
  Vec3 PointForHelpHend() const;
  void CustomerSays(std::string message, Ref<ItemPlaceBase> customer);
  void OrderDone();
  Routine Party();

  size_t _itemCount = 0;
};

}  // namespace lumo::Story
