#pragma once

#include "minigames/care/care_pieces.h"
#include "minigames/care/fade_object.h"

namespace lumo::Care {

// Raises its CallBack with the objectType of the place that it has landed on.
class ItemProduct_DogWash : public Product {
  FIELDS(Product, An_Dog, SC_Dirt, SC_Foam, barkSound)
  Ref<Puppet> An_Dog;
  Ref<FadeObject> SC_Dirt, SC_Foam;

  ItemProduct_DogWash();
  void MoveIn(Vec2 carpet);
  void SetState(int newState) override;
  void TouchDown() override;
  Vec2 HelpPoint() const override { return colliderProduct->WorldBounds().Center(); }
  void Clean1();  // the mud goes
  void Clean2();  // the foam goes, and it stands on the ground
  void Bark();
  void ShowShadow(bool shown) { An_Dog->SetAttachment("shadow", shown ? "" : "none"); }
  void KeepJumping();
  void RunOutToDance(Vec3 place);

 private:
  Ref<Renderer> Picture() const override { return An_Dog; }
  Routine Jumps();
  std::string barkSound;
  RoutineHandle _sHappy;
};

class ItemBone_DogWash : public Product {
  FIELDS(Product, SR_Shadow)
  Ref<SpriteRenderer> SR_Shadow;
  ItemBone_DogWash();
  void Show(bool anim) override;
  void Hide(bool anim) override;
  void ShowShadow(bool shown) { SR_Shadow->SetActive(shown); }  // while it lies on the ground
  void ComeAlong(Vec3 dog);                                     // it lies before its paws

 private:
  void SetCarried(bool carried) override;
};

// What is dropped on it jumps to its TR_Point; it takes one thing.
class ItemPlace_DogWash : public CarePlace {
  FIELDS(CarePlace, TR_Content, PS_Canfeti, _showSound)
  void Show(bool anim) override;
  void Hide(bool anim) override;
  void Take(const Ref<ItemDrag>& item) override;
  Vec2 HelpPoint() const override { return colliderBox->WorldBounds().Center(); }

 protected:
  static constexpr float kJumpTime = 0.6f;
  virtual Routine Receive(Ref<ItemDrag> item) = 0;  // runs from the drop on
  void Seat(const Ref<ItemProduct_DogWash>& dog);

  Ref<Transform> TR_Content;
  Ref<ItemParticleSystem> PS_Canfeti;
  std::string _showSound = "fx_take1";
  struct {
    float seconds = 0.1f;
    Ease ease = Ease::OutBack;
    float delay = 0;
  } _growth;
};

class ItemTashti_DogWash : public ItemPlace_DogWash {  // a tub
  FIELDS(ItemPlace_DogWash, _foam, SC_ParticleSoup, SC_ParticleClean, SC_ParticleBubbles)
  void Show(bool anim) override;
  void Scrub();
  Routine DelayClean();

 private:
  Routine Receive(Ref<ItemDrag> item) override;
  void SoupOn();
  Ref<Transform> _foam;
  Ref<ItemParticleSystem> SC_ParticleSoup, SC_ParticleClean, SC_ParticleBubbles;
  Ref<ItemProduct_DogWash> _dog;
};

class ItemCarpet_DogWash : public ItemPlace_DogWash {
 public:
  ItemCarpet_DogWash() { _growth.ease = Ease::InCubic; }

 private:
  Routine Receive(Ref<ItemDrag> item) override;
};

class ItemHome_DogWash : public ItemPlace_DogWash {  // a kennel
  FIELDS(ItemPlace_DogWash, TR_Flag, PE_Smoke)
  ItemHome_DogWash() { _growth = {.ease = Ease::OutBounce, .delay = 0.1f}; }
  const Ref<ItemProduct_DogWash>& Dog() const { return _dog; }
  void Show(bool anim) override;
  void Feed();

 private:
  Routine Receive(Ref<ItemDrag> item) override;
  Ref<Transform> TR_Flag;
  Ref<ParticleElement> PE_Smoke;
  Ref<ItemProduct_DogWash> _dog;
};

class ItemMessage_DogWash : public ItemPlace_DogWash {  // the wish for a bone, over a kennel
  FIELDS(ItemPlace_DogWash, TR_ContentInner, SR_MessageBox)
  ItemMessage_DogWash() { _growth = {.seconds = 0.2f, .ease = Ease::InCubic}; }
  void Show(bool anim) override;
  void Touching() override;
  void TouchingOut(bool anim) override;

 private:
  Routine Receive(Ref<ItemDrag> item) override;
  Ref<Transform> TR_ContentInner;
  Ref<SpriteRenderer> SR_MessageBox;
};

// Hops across the screen and leaves bubbles.
class ItemSoap : public Component {
  FIELDS(Component, TR_Content)
  Ref<Transform> TR_Content;
  void Play();
};

// Three muddy dogs each get the tub, the carpet, the kennel and the bone of their size.
class MiniGame_DogWash : public MiniGameBase {
  FIELDS(MiniGameBase, arrayDogs, arrayCoats, arrayBones, arrayTashti, arrayCarpets, arrayHomes, arrayMessages,
         SC_ParticleDone, SC_ItemSoap)
  std::vector<Ref<ItemProduct_DogWash>> arrayDogs;
  std::vector<std::string> arrayCoats;  // skins of the dogs
  std::vector<Ref<ItemBone_DogWash>> arrayBones;
  std::vector<Ref<ItemTashti_DogWash>> arrayTashti;
  std::vector<Ref<ItemCarpet_DogWash>> arrayCarpets;
  std::vector<Ref<ItemHome_DogWash>> arrayHomes;
  std::vector<Ref<ItemMessage_DogWash>> arrayMessages;
  Ref<ItemParticleSystem> SC_ParticleDone;
  Ref<ItemSoap> SC_ItemSoap;

  void OnFirstFrame() override;

 private:
  Routine RunStages();
  Routine DelayAction1();
  Routine DelayAction11();
  Routine DelayAction3();
  Routine DelayAction4();
  Routine DelayAction5();
  Routine AllPlaced(std::string instruction);
  Routine Praise(float before, float between, float after);
  void ShowHint();

  size_t _count = 0;  // placed in this stage
};

}  // namespace lumo::Care
