#pragma once

#include "educational/framework/classic_game.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/framework/items/matching_card.h"
#include "educational/framework/items/shape_object.h"
#include "educational/maths/classic/picture_group.h"
#include "engine/puppet/puppet.h"
#include "toolkit/effects/effects.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Maths {

struct MatchingAmountTD {
  std::string GSCardSpawnSound = "fx_pop1", GSCardShowSound = "fx_page15", GSHideCardSound = "fx_page17";
  std::string HCWrongHideCardsSound = "fx_page17", SRShowPairSound = "fx_page15", SRHideCardSound = "fx_page17";
  float GSStartDelay = 0.3f, GSDelayBeforeCardShow = 0.5f, GSDelayBeforeIntroAudio = 0.5f, GSDelayBeforeCardHide = 2.5f;
  float GSDelayAfterHideCard = 0.5f, RFStartDelay = 0.8f, GFStartDelay = 2, SRDelayAfterShowCard = 1.5f;
  float HCStartDelay = 0.5f, HCDelayAfterMatchParticlesSound = 0.7f, HCDelayAfterWrongAnimation = 0.5f;
  RECORD(GSCardSpawnSound, GSCardShowSound, GSHideCardSound, HCWrongHideCardsSound, SRShowPairSound, SRHideCardSound,
         GSStartDelay, GSDelayBeforeCardShow, GSDelayBeforeIntroAudio, GSDelayBeforeCardHide, GSDelayAfterHideCard,
         RFStartDelay, GFStartDelay, SRDelayAfterShowCard, HCStartDelay, HCDelayAfterMatchParticlesSound,
         HCDelayAfterWrongAnimation)
};

// The different symbols of each round. Each required one comes once or twice; too few of them make fewer rounds.
std::vector<std::vector<std::string>> DealPairs(const std::vector<std::string>& required, size_t rounds, size_t pairs,
                                                bool inOrder);

class ABCGameItemMatchingCard;

// The memory game, with amounts, letters or shapes.
class Game_MatchingAmount : public ClassicGame {
  FIELDS(ClassicGame, _tweaker, SC_ParticlePool, SC_ArrayItemMatchingCards, _playInOrder, _availableSpritesList,
         _hidden, _hiddenKinds, _picnic, _harvest)
  Game_MatchingAmount() { _help = {.idle = Help::Idle::Each, .hand = 0, .wordAfter = 0.6f}; }
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;
  void CallHelper(bool) override { StartRoutine(ShowPair()); }
  bool AsksAgainAtOnce() const override { return false; }  // pairs that don't match are part of the play
  void OnUpdate() override;

 private:
  using Card = Ref<ItemMatchingCardBase>;
  std::vector<Ref<Sprite>> DrawPictures(size_t pairs);
  void DealCards();
  Routine GameStartSequence();
  void ProcessClick(Vec2 point) override;
  void NameCard(const Card& card);
  Routine Match(Card first, Card second);
  void Harvest(const Ref<ABCGameItemMatchingCard>& card);
  Routine Mismatch(Card first, Card second);
  Routine RoundFinishedSequence();
  Routine LayPicnic();
  Routine ShowPair();
  Card OpenCard() const;  // the one that is turned, else any that waits
  Card PartnerOf(const Card& card) const;
  void ReportRound();
  void HideAnimal();
  void ShowAnimal();

  MatchingAmountTD _tweaker;
  Ref<ParticlePool> SC_ParticlePool;
  std::vector<Card> SC_ArrayItemMatchingCards;
  bool _playInOrder = false;
  std::vector<Ref<Sprite>> _availableSpritesList;  // for amounts: as many of each kind as a round has pairs
  size_t _firstKind = 0;
  Ref<Puppet> _hidden;  // behind the cards, another one each round; or nobody
  std::vector<std::string> _hiddenKinds;
  Ref<Keepsakes> _picnic;   // at the end all of them are served, where there is one
  Ref<Keepsakes> _harvest;  // each pair lets one ripen, with its letter; or none

  std::vector<std::vector<std::string>> _deals;
  std::vector<Card> _arrayActiveCards;  // turned up and not judged yet
  size_t _correctMatchCount = 0;
  float _timeSinceLastCardShow = 0;
};

class MathGameItemMatchingCard : public ItemMatchingCardBase {
  FIELDS(ItemMatchingCardBase, _pictures)
  Ref<PictureGroup> _pictures;

  using ItemMatchingCardBase::SetData;
  void SetData(const std::string& cardID, const Ref<Sprite>& sprite) override;
};

struct MatchingCardSymbolData {
  std::string CardID;
  Ref<lumo::Sprite> Sprite;
  lumo::Color Color;
  RECORD(CardID, Sprite, Color)
};

// A letter, and something that begins with it.
class ABCGameItemMatchingCard : public ItemMatchingCardBase {
  FIELDS(ItemMatchingCardBase, _arrayAvailableSymbolsList, _cardSymbolText, _cardSymbolHintRenderer)
  std::vector<MatchingCardSymbolData> _arrayAvailableSymbolsList;
  Ref<Label> _cardSymbolText;
  Ref<ItemSpriteSizer> _cardSymbolHintRenderer;

  using ItemMatchingCardBase::SetData;
  void SetData(const std::string& cardID) override;
};

class ShapesMatchingCard : public ItemMatchingCardBase {
  FIELDS(ItemMatchingCardBase, _shapes, _cardShapeObject)
  Ref<ShapeObjectHelper> _shapes;
  Ref<ShapeObject> _cardShapeObject;

  using ItemMatchingCardBase::SetData;
  void SetData(const std::string& cardID) override;
  void PlayCardSound() override;
};

}  // namespace lumo::Educational::Maths
