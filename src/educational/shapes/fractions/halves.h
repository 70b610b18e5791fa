#pragma once

#include "educational/shapes/one_right_card.h"
#include "engine/puppet/puppet.h"
#include "toolkit/layout/item_sprite_sizer.h"

// The same treat lies on every card, cut up; on one of them into equal halves, thirds or quarters. As many friends wait
// for it, and each gets a part.
namespace lumo::Educational::Shapes::Fractions {

struct CutLine {
  Vec2 From, To;  // from the middle of the picture; what lies outside it isn't seen
  RECORD(From, To)
};
using Cut = std::vector<CutLine>;

struct CutVersions {
  int CutCount = 2;   // parts
  std::string Parts;  // the group of pictures that shows them, each through a mask
  Cut CorrectCut;
  std::vector<Cut> IncorrectCutsList;
  RECORD(CutCount, Parts, CorrectCut, IncorrectCutsList)
};

struct ShapeData {
  std::vector<Ref<Sprite>> AvailableSpritesList;  // all with one outline
  std::vector<CutVersions> CutVersionsList;
  RECORD(AvailableSpritesList, CutVersionsList)
};

struct FractionsHalvesTD {
  float SGDelayBetweenSpawnAnimation = 0.2f, SGCardAnimationDuration = 0.3f, SGCardAnimationDelay = 0.15f;
  float SGCutDelay = 1, RFCardAnimationDelay = 0.6f, RFDelayBeforeIncorrectHides = 0.2f;
  float RFCardAnimationDuration = 0.5f, RFCardHideAnimationDelay = 0.2f, RFCorrectCardAnimationDuration = 0.4f;
  float RFDelayBeforeAnimationScales = 0.5f, RFCorrectCardSizeIncrement = 1.4f, RFRestartGameDelay = 0.6f;
  Ref<AudioClip> SGCardAnimationSound, RFCardAnimationSound, RFCardMoveAnimationSound;
  RECORD(SGDelayBetweenSpawnAnimation, SGCardAnimationDuration, SGCardAnimationDelay, SGCutDelay, SGCardAnimationSound,
         RFCardAnimationDelay, RFCardAnimationDuration, RFCorrectCardAnimationDuration, RFCorrectCardSizeIncrement,
         RFDelayBeforeIncorrectHides, RFDelayBeforeAnimationScales, RFRestartGameDelay, RFCardAnimationSound,
         RFCardMoveAnimationSound, RFCardHideAnimationDelay)
};

class ItemCard : public OneRightCard {
  FIELDS(OneRightCard, _picture, _mask, _cutGO, _lines, _mainSpriteSizer, _mainSprite)
  void OnWake() override { _initialLocalPosition = transform->LocalPosition(); }
  void SetData(const Ref<Sprite>& cardSprite, const Cut& cut, bool isCorrect);
  void SetMainSprite();
  void ShowCutObjects() { _cutGO->SetActive(true); }
  void ShowCorrect() override;
  void ShowWrong() override;

  Ref<SpriteRenderer> _picture;
  Ref<SpriteMask> _mask;
  Ref<SceneObject> _cutGO;
  std::vector<Ref<SpriteRenderer>> _lines;  // as many as the longest cut needs
  Ref<ItemSpriteSizer> _mainSpriteSizer;    // the box of the picture, if it is to fit into one
  Ref<Sprite> _mainSprite;                  // shown in place of the round's picture
};

class Game_Halves : public OneRightCardGame {
  FIELDS(OneRightCardGame, _tweaker, _middlePoint, _shapeDatasList, _questionSprites, _parts, _friends)

 private:
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;
  void PlayQuestionAudio() override;
  void CallFriends();
  void ShareOut(const ItemCard& treat);

  FractionsHalvesTD _tweaker;
  Ref<Transform> _middlePoint;
  std::vector<ShapeData> _shapeDatasList;     // each round takes one out
  std::vector<Ref<Sprite>> _questionSprites;  // halves, thirds, quarters: for the guide's bubble
  int _cutCount = 2;
  Ref<Transform> _parts;  // the groups
  std::string _partsOfRound;
  std::vector<Ref<Puppet>> _friends;
};

}  // namespace lumo::Educational::Shapes::Fractions
