#pragma once

#include "engine/engine.h"
#include "engine/puppet/puppet.h"

namespace lumo::Pets {

enum class PetType { DOG = 0, CAT = 1 };
enum class SlotType { None, Glasses, Necklaces, Hats, moustache, group, Clothes, Food, Toys };

// How a kind of pet sounds and idles.
class PetsFxActionsSO : public DataAsset {
  FIELDS(DataAsset, IdleAnimationsList, IntroductionFx, HelloAnim, HelloSoundFx, HappySoundFx, SadSoundFx, FoodSoundFx,
         WaterSoundFx, ToySoundFx, BathSoundFx, ClothesNakedSoundFx, NewClothesSoundFx)
  std::vector<std::string> IdleAnimationsList;
  std::string IntroductionFx, HelloAnim, HelloSoundFx, HappySoundFx, SadSoundFx;
  std::string FoodSoundFx, WaterSoundFx, ToySoundFx, BathSoundFx, ClothesNakedSoundFx, NewClothesSoundFx;
};

// One pet, the same in the yard, in the bath and on the train.
class PetProfile : public DataAsset {
  FIELDS(DataAsset, PetID, petType, design, actions, petColor, petColorPattern, HasPattern)
  std::string PetID;
  PetType petType = PetType::DOG;
  Ref<PuppetDesign> design;
  Ref<PetsFxActionsSO> actions;
  Color petColor, petColorPattern;  // of its wagon and its house
  bool HasPattern = false;
};

struct PetsContentDataItem {
  std::string ItemDataID;  // of what is worn: the skin or the attachment
  SlotType slotType = SlotType::None;
  Ref<Sprite> sprite;
  std::string called;              // the line that names it
  bool ShouldChangeXMark = false;  // the mark that takes it off stands at XMarkPosition
  Vec2 XMarkPosition;
  float defaultScale = 1.1f;
  Vec2 ItemPositionOffset;  // in its holder
  bool _isNew = false, _isUsed = false;
  Ref<Sprite> _newLabelSprite;  // none: the holder's own
  Vec2 _newLabelSpriteLocalPosition{-1.1f, 1.05f};
  RECORD(ItemDataID, slotType, sprite, called, ShouldChangeXMark, XMarkPosition, defaultScale, ItemPositionOffset,
         _isNew, _isUsed, _newLabelSprite, _newLabelSpriteLocalPosition)
};

struct PetsContentData {
  std::string PetsContentDataID;
  std::vector<PetsContentDataItem> PetsYardDataItemsList;
  RECORD(PetsContentDataID, PetsYardDataItemsList)
};

class Pets_Yard_Scriptable : public DataAsset {
  FIELDS(DataAsset, Pet, GardenSprite, PetBowlSprite, PetsYardDataList)
  Ref<PetProfile> Pet;
  Ref<Sprite> GardenSprite, PetBowlSprite;
  std::vector<PetsContentData> PetsYardDataList;  // in the order of the side board's buttons
};

struct Content {
  Ref<Sprite> ContentSprite;
  Ref<Sprite> ContentSilhouetteSprite;  // none where the outline doesn't tell it from the others
  std::string contentID;
  std::string called;  // the line that names it
  SlotType type = SlotType::None;
  RECORD(ContentSprite, ContentSilhouetteSprite, contentID, called, type)
};

// Alternatives, of which a ride takes one.
struct ContentClothes {
  std::vector<Content> ContentList;
  RECORD(ContentList)
};

class PetsParallaxScriptable : public DataAsset {
  FIELDS(DataAsset, petType, ItemPetParallaxList, ClothesSpritesList, AccessorySpritesList, FoodSpritesList)
  PetType petType = PetType::DOG;
  std::vector<Ref<PetProfile>> ItemPetParallaxList;
  std::vector<ContentClothes> ClothesSpritesList, AccessorySpritesList;
  std::vector<Content> FoodSpritesList;
};

}  // namespace lumo::Pets
