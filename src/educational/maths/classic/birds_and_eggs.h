#pragma once

#include "educational/framework/classic_game.h"
#include "educational/framework/fair_draw.h"
#include "educational/maths/classic/picture_group.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Maths {

struct NestData {
  Ref<Sprite> Back, Front, Egg, Chick;
  std::vector<int> EggCounts;
  RECORD(Back, Front, Egg, Chick, EggCounts)
};

struct BirdData {
  Ref<Sprite> NormalVisuals, SeatedVisuals;
  NestData Nest;
  RECORD(NormalVisuals, SeatedVisuals, Nest)
};

struct BirdsAndEggsTD {
  std::string GSBirdAnimationSound = "fx_cartoonjump1", GSNestEggsAnimationSound = "fx_pop1";
  std::string RFBirdAnimationSound = "fx_swoosh1", RFBirdHideAnimationSound = "fx_page15";
  std::string GFSuccessSound = "fx_successhigh1";
  float GSNestSpawnAnimationDuration = 0.35f, GSBirdAnimationDuration = 0.35f, GSNestEggsAnimationDuration = 0.35f;
  float RFBirdAnimationDuration = 0.35f, RFBirdHideAnimationDuration = 0.35f, RFNestEggsHideAnimationDuration = 0.3f;
  float RFDelayNestEggsHideAnimation = 0.3f;
  float GSDelayBeforeBirdAnimation = 0.4f, GSNestAnimationDelay = 0.5f, RFStartDelay = 0.2f;
  float RFDelayAfterEggCountSound = 0.9f, RFDelayAfterSuccessSound = 1.6f, RFDelayAfterBirdHideAnimation = 0.3f;
  float RFNestEggsHideAnimationDelay = 0.3f, GFDelayAfterSuccessSound = 2;
  RECORD(GSBirdAnimationSound, GSNestEggsAnimationSound, RFBirdAnimationSound, RFBirdHideAnimationSound, GFSuccessSound,
         GSNestSpawnAnimationDuration, GSBirdAnimationDuration, GSNestEggsAnimationDuration, RFBirdAnimationDuration,
         RFBirdHideAnimationDuration, RFNestEggsHideAnimationDuration, RFDelayNestEggsHideAnimation,
         GSDelayBeforeBirdAnimation, GSNestAnimationDelay, RFStartDelay, RFDelayAfterEggCountSound,
         RFDelayAfterSuccessSound, RFDelayAfterBirdHideAnimation, RFNestEggsHideAnimationDelay,
         GFDelayAfterSuccessSound)
};

class ItemNest : public Component {
  FIELDS(Component, Eggs, BirdSeatingTR, _normalEggColor, _wrongEggColor, _helperGlow, _back, _front)
  Ref<PictureGroup> Eggs;
  Ref<Transform> BirdSeatingTR;
  Color _normalEggColor, _wrongEggColor;
  Ref<HelperGlow> _helperGlow;

  void SetData(const NestData& nest, int count, float growingTime);
  int Count() const { return static_cast<int>(Eggs->Pictures().size()); }
  void PlayWrongAnimation();
  void Hatch();

 private:
  Ref<SpriteRenderer> _back, _front;
  Ref<Sprite> _chick;
};

class ItemBird : public Component {
  FIELDS(Component, _content, _sizer, _startingLocation, _shadowObj, _correctParticles)
  void Appear(const BirdData& bird, float duration);
  void MoveToLocation(Vec3 position, float growingTime);
  void FlyBack();  // to see what has hatched
  void Vanish(float duration) { Tween::Scale(_content, 0.0f, duration); }

 private:
  Ref<Transform> _content, _startingLocation, _shadowObj;
  Ref<ItemSpriteSizer> _sizer;
  Ref<ItemParticleSystem> _correctParticles;
  BirdData _currentBirdData;
};

// Which nest has more eggs? And, from the third round on, which has fewer?
class Game_BirdsAndEggs : public ClassicGame {
  FIELDS(ClassicGame, _tweaker, _moreQuestionAudio, _fewerQuestionAudio, _itemBird, _nestsList, _birdSequenceList)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  Routine StartSequence();
  Routine RoundFinishedSequence();
  void LayEggs(const BirdData& bird);
  void ProcessClick(Vec2 point) override;
  void PlayQuestionAudio() override;
  bool IsMore() const;
  const std::string& Question() const { return IsMore() ? _moreQuestionAudio : _fewerQuestionAudio; }

  BirdsAndEggsTD _tweaker;
  std::string _moreQuestionAudio, _fewerQuestionAudio;
  Ref<ItemBird> _itemBird;
  std::vector<Ref<ItemNest>> _nestsList;
  std::vector<BirdData> _birdSequenceList;
  Ref<ItemNest> _correctNest;
  FairDraw<Ref<ItemNest>> _rightNest;
};

}  // namespace lumo::Educational::Maths
